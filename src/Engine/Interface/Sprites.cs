namespace Velmora.Engine;

/// <summary>Finds sprites by name: the drawings of the kit, then whatever the packages have.</summary>
public static class Sprites
{
    /// <summary>Asks the opened packages: package (empty when the name has none) and name.</summary>
    public static Func<string, string, Sprite?> Source { get; set; } = (_, _) => null;

    /// <summary>A sprite by its name, or by "package:name".</summary>
    public static Sprite? Find(string name)
    {
        if (name.Length == 0) return null;
        var colon = name.IndexOf(':');
        return colon < 0 ? Kit.Current.Look(name) ?? Source("", name) : Source(name[..colon], name[(colon + 1)..]);
    }
}

/// <summary>A sprite of a package that may be opened later. It draws nothing until then.</summary>
sealed class PromisedSprite(string name) : Sprite
{
    Sprite? found;
    public Sprite? Found => found.IfAlive() ?? (found = Sprites.Find(name));
    public override SkiaSharp.SKSize Size => Found?.Size ?? default;
    internal override void Draw(SkiaSharp.SKCanvas canvas, SkiaSharp.SKRect place, SkiaSharp.SKPaint paint, float scale) =>
        Found?.Draw(canvas, place, paint, scale);
    internal override void DrawAnew(SkiaSharp.SKCanvas canvas, SkiaSharp.SKRect place, SkiaSharp.SKPaint paint) =>
        Found?.DrawAnew(canvas, place, paint);
}
