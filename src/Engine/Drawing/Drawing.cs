namespace Velmora.Engine;

/// <summary>Draws the world. Without a window the empty form stands here, which accepts everything and draws nothing.</summary>
public interface IPainter : IDisposable
{
    /// <summary>Draws one frame; false when it would look like the one before.</summary>
    bool Draw(Drawing drawing);
    /// <summary>Draws what one camera sees into its target.</summary>
    void Draw(Drawing drawing, Camera camera);
    /// <summary>The picture that was drawn last, as a PNG file; null when there is none.</summary>
    byte[]? Capture();
    /// <summary>Lets go of what the last second has not shown.</summary>
    /// <param name="programs">Also of what was compiled for it. The next picture takes longer then.</param>
    void Forget(bool programs);
}

/// <summary>All that can be seen, and who draws it.</summary>
public sealed class Drawing
{
    /// <summary>The canvas measures this many units however large the window is; what is left over stays black.</summary>
    public const int Width = 1280, Height = 720;
    /// <summary>Canvas units in one unit of the world, where the interface is drawn.</summary>
    public const float UnitsPerWorld = 360;
    /// <summary>The depth at which the interface is drawn while no camera has the task.</summary>
    public const float InterfaceDepth = 10;

    /// <summary>The canvases that are switched on, in any order.</summary>
    public List<ICanvas> Canvases { get; } = [];
    public List<Camera> Cameras { get; } = [];
    public List<Renderer> Renderers { get; } = [];
    public List<Light> Lights { get; } = [];
    /// <summary>Fog and the light that comes from everywhere.</summary>
    public Air Air { get; set; } = new();
    /// <summary>Light that somebody has baked into pictures, for the things that name it: colour, and where from.</summary>
    public IReadOnlyList<(Texture? Colour, Texture? Direction)> LightMaps { get; set; } = [];
    public IPainter Painter { get; set; } = Nobody;
    public bool IsSeen => Painter != Nobody;
    /// <summary>Somebody waits for what comes on top of everything: its first picture needn't wait for the rest.</summary>
    public bool IsAwaited { get; set; }

    /// <summary>Those that want all behind them to lie out of focus.</summary>
    internal List<OutOfFocus> OutOfFocus { get; } = [];

    /// <summary>Frames that nobody has drawn, because they had to follow each other quickly.</summary>
    internal int Missed { get; private set; }
    internal void Miss() => Missed++;
    /// <returns>Whether there is a new picture.</returns>
    internal bool Draw(bool hurry)
    {
        if (hurry) Miss();
        return !hurry && Painter.Draw(this);
    }

    internal static readonly IPainter Nobody = new EmptyPainter();
    sealed class EmptyPainter : IPainter
    {
        public bool Draw(Drawing drawing) => false;
        public void Draw(Drawing drawing, Camera camera) { }
        public byte[]? Capture() => null;
        public void Forget(bool programs) { }
        public void Dispose() { }
    }
}

partial class World
{
    public Drawing Drawing { get; } = new();
}
