using System.Numerics;
using System.Text.RegularExpressions;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class TutorialButton
{
    public int BtnId { get; set; }
    public bool IsBackButton { get; set; }
    public Vector2 FlagOffset { get; set; }
    public Vector3 FlagRotation { get; set; }
}

partial class UIFrameMovie
{
    public void RegisterMovieEvent(int frame, delegateMovieEvent evt)
    {
        if (events.TryGetValue(frame, out var list)) list.Add(evt); else events[frame] = [evt];
    }

    public void UnregisterMovieEvent(int frame, delegateMovieEvent evt) => events.GetValueOrDefault(frame)?.Remove(evt);
}

partial class UIPopupObjInfo
{
    public void Relocate()
    {
        var way = Node.NeedBox().Height / 2 - overlap;
        if (root.IsAlive()) root.LocalPosition = root.LocalPosition with { Y = down ? -way : way };
        (Node.Get<Surface>() ?? root.IfAlive()?.Get<Surface>())?.Enabled = true;
    }
}

partial class UITextHref
{
    /// <summary>A link was tapped; the value is its target.</summary>
    public Signal<string> onHrefClick => Label.LinkClicked;
}
