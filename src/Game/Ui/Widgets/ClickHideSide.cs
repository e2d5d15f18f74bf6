using System.Numerics;

namespace Velmora.Game;

/// <summary>A panel at the edge that a touch slides out of sight and back.</summary>
[Scripted]
public sealed class ClickHideSide : Component
{
    /// <summary>Where it hides, seen from its place, y up.</summary>
    public Vector2 HidePos { get; set; }
    public bool IsShow { get; set; } = true;
    public float MoveTime { get; set; } = 0.5f;

    Vector2 shown;
    Routine? moving;

    protected override void OnStart()
    {
        shown = Node.NeedBox().Place;
        Node.Need<Button>().Clicked.Set(OnClick);
        if (!IsShow) Node.Box!.Place = shown + HidePos;
    }

    public void OnClick()
    {
        IsShow = !IsShow;
        // Touched on its way, it turns back from there.
        var (from, to) = (Node.NeedBox().Place, IsShow ? shown : shown + HidePos);
        moving?.Stop();
        moving = Tween.Run(this, MoveTime, share => Node.Box!.Place = Vector2.Lerp(from, to, share), real: false);
    }

    // Hidden on its way, it is found at its end.
    protected override void OnDisabled() { if (moving is { Ended: false }) Node.NeedBox().Place = IsShow ? shown : shown + HidePos; }
}
