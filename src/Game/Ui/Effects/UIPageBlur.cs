namespace Velmora.Game;

/// <summary>Shows as a backdrop what was on screen when the page appeared.</summary>
public sealed class UIPageBlur : Component
{
    protected override void OnStart()
    {
        if (Node.Get<Picture>() is { } picture && World.Drawing.Painter.Capture() is { } seen) picture.Texture = new(seen);
    }
}
