using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A picture that cameras draw into and that widgets and surfaces show.</summary>
public sealed class Target(int width, int height) : Texture(width, height)
{
    SKImage? image;

    /// <summary>Null until a camera has drawn into it. Later frames show by themselves.</summary>
    public override SKImage? Image => image;

    /// <summary>Nobody will draw into it or show it again; its memory is free soon after.</summary>
    public void Drop() => End();

    internal void Show(SKImage? picture)
    {
        image?.Dispose();
        image = picture;
    }
}
