using System.Numerics;

namespace Velmora.Game;

/// <summary>A map element that can be dragged, too. Whoever drags doesn't click.</summary>
public sealed class MapDragAndClickHelper : MapClickHelper, IDragged
{
    public void Drag(PointerEvent touch) => EventMgr.Raise(EID_MAP_DRAG, touch);
}

/// <summary>Passes on how it is dragged, the end of that by event 205, and where each finger lies.</summary>
public class DragHelper : MapDragHelper, IPressed, IDragged
{
    protected static bool Busy => UIManager.IsValid && UIManager.Instance.OpeningPage
        || GameMgr.Instance is { PlayingMainCityOnAnim: true };

    readonly HashSet<int> own = [];
    static Vector3 Point(PointerEvent touch) => new(touch.Place, touch.Finger);

    public void Down(PointerEvent touch)
    {
        own.Add(touch.Finger);
        InputAgent.Instance.PushPoint(Point(touch));
    }
    public void Up(PointerEvent touch)
    {
        own.Remove(touch.Finger);
        InputAgent.Instance.PopPoint(Point(touch));
    }
    public override void Drag(PointerEvent touch)
    {
        InputAgent.Instance.RefreshPoint(Point(touch));
        base.Drag(touch);
    }
    public void EndDrag(PointerEvent touch) { if (!Busy) EventMgr.Raise(EID_MAP_END_DRAG, touch); }

    // It may vanish under the finger.
    protected override void OnDisabled()
    {
        foreach (var finger in own) InputAgent.Instance.PopPoint(new(0, 0, finger));
        own.Clear();
    }
}

/// <summary>A model that tells by event 3 that it was touched, and can be dragged. Both ends of a drag are told.</summary>
public sealed class ClickModel : DragHelper, IClicked, IDragged
{
    public int Id { get; set; }

    public void PlaySound() => MusicMgr.Instance?.PlayUISound("Btn_Click");
    void IDragged.BeginDrag(PointerEvent touch) => EventMgr.Raise(EID_MAP_END_DRAG, touch);
    void IDragged.EndDrag(PointerEvent touch) => EventMgr.Raise(EID_MAP_END_DRAG, touch);
    void IClicked.Click(PointerEvent touch) { if (!Busy) EventMgr.Raise(EID_MODLE_CLICK, Id); }
}

/// <summary>Drags the camera of a map along one axis.</summary>
public sealed class DragCameraHelper : Component, IDragged
{
    const float farthest = -24;
    public float mSpeed { get; set; } = 0.033f;
    Camera? mCamera;

    protected override void OnStart() => mCamera = Node.Root.Tree().FirstOrDefault(node => node.Name == "MapCamera")?.Get<Camera>();

    public void Drag(PointerEvent touch)
    {
        if (mCamera.IfAlive()?.Node is not { } eye) return;
        eye.LocalPosition = eye.LocalPosition with { Z = Math.Clamp(eye.LocalPosition.Z - touch.Delta.X * mSpeed, farthest, 0) };
    }
}
