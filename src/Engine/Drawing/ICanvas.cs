using SkiaSharp;

namespace Velmora.Engine;

/// <summary>
/// Something drawn with Skia between effects and figures: a page of the interface. The component that implements it
/// adds itself to <see cref="Drawing.Canvases"/> while it is enabled. Renderers on nodes below it belong to the interface too
/// and share its orders.
/// </summary>
public interface ICanvas
{
    Node Node { get; }
    /// <summary>The higher one lies on top. Canvases of one order follow their order in the tree.</summary>
    int Order { get; }
    /// <summary>
    /// What looks different since the last <see cref="Draw"/>, in canvas units; empty when nothing does.
    /// A calm canvas is kept as a picture and costs next to nothing.
    /// </summary>
    SKRect Changed { get; }
    /// <summary>Where there is anything at all, in canvas units; the rest of a calm canvas need not be shown again and again.</summary>
    IReadOnlyList<SKRect> Covered => [new(0, 0, Drawing.Width, Drawing.Height)];
    /// <summary>
    /// Draws it in canvas units: 1280 × 720, from the upper left corner, y down. The clip may be as small as what has changed;
    /// what lies outside may be left out.
    /// </summary>
    void Draw(SKCanvas canvas);
}
