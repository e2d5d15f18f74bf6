using System.Numerics;

namespace Velmora.Game;

/// <summary>A panel at the edge that a touch slides out of sight and back.</summary>
[Scripted]
public sealed class ClickHideSide : Component
{
    /// <summary>Where it stands and where it hides, seen from its place on the page, y up.</summary>
    public Vector2 ShowPos { get; set; }
    public Vector2 HidePos { get; set; }
    public bool IsShow { get; set; } = true;
    public float MoveTime { get; set; } = 0.5f;

    Vector2 home;
    Routine? moving;

    Vector2 End => home + (IsShow ? ShowPos : HidePos);

    protected override void OnStart()
    {
        home = Node.NeedBox().Place;
        Node.Need<Button>().Clicked.Set(OnClick);
        Node.Box!.Place = End;
    }

    public void OnClick()
    {
        // Touched on its way, it begins the way back at once at its end.
        var from = End;
        IsShow = !IsShow;
        var to = End;
        moving?.Stop();
        moving = Tween.Run(this, MoveTime, share => Node.Box!.Place = Vector2.Lerp(from, to, share), real: false);
    }

    // Hidden on its way, it is found at its end.
    protected override void OnDisabled() { if (moving is { Ended: false }) Node.NeedBox().Place = End; }
}
