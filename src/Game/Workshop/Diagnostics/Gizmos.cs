/*
 * Draws lines in space as thin flat pictures on a panel. Draw and Cube only collect into Lines;
 * Show projects them through a camera, lays a picture along each and empties the list, so callers
 * must give their lines again before every Show. The pictures are kept and used again until Hide
 * destroys the panel.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>Lines and cubes in space that only developers see. They are given anew for each frame.</summary>
sealed class Gizmos
{
    const float width = 2;
    /// <summary>
    /// Pairs of corner numbers that differ in one bit: four edges along x (bit 0), four along y
    /// (bit 1) and four along z (bit 2).
    /// </summary>
    static readonly (int, int)[] edges = [(0, 1), (2, 3), (4, 5), (6, 7), (0, 2), (1, 3), (4, 6), (5, 7), (0, 4), (1, 5), (2, 6), (3, 7)];

    /// <summary>
    /// Grows to the largest number of lines shown at once. The pictures hang below the panel, so
    /// Hide must drop both together.
    /// </summary>
    readonly List<Picture> shown = [];
    ToolPanel? panel;

    public readonly record struct Line(Vector3 From, Vector3 To, Colour Colour);
    public List<Line> Lines { get; } = [];

    public void Draw(Vector3 from, Vector3 to, Colour colour) => Lines.Add(new(from, to, colour));

    public void Cube(Vector3 middle, float edge, Colour colour)
    {
        // Each bit picks a side: corner 5, binary 101, lies at (0.5, -0.5, 0.5) times the edge
        // from the middle.
        Vector3 Corner(int i) => middle + new Vector3((i & 1) - 0.5f, (i >> 1 & 1) - 0.5f, (i >> 2) - 0.5f) * edge;
        foreach (var (from, to) in edges) Draw(Corner(from), Corner(to), colour);
    }

    /// <summary>Shows what was given since the last time, as the camera sees it.</summary>
    /// <param name="through">Without one, it is the camera of the scene.</param>
    public void Show(Camera? through = null)
    {
        // If no camera is found at all, every picture is hidden and the lines are still dropped.
        var camera = through ?? World.Current.Scenes.FindActive("CameraContainer")?.Find<Camera>("Camera") ?? Camera.Main;
        panel ??= new("Gizmos");
        var used = 0;
        foreach (var line in Lines)
        {
            if (camera is null) break;
            // A line with even one end behind the camera is left out whole, not cut.
            var (from, to) = (camera.ToViewport(line.From), camera.ToViewport(line.To));
            // Behind the camera.
            if (from.Z <= 0 || to.Z <= 0) continue;
            if (used == shown.Count) shown.Add(new Node("Line", panel.Node).Add(new Picture { Plain = true }));
            Place(shown[used++], new(from.X, from.Y), new(to.X, to.Y), line.Colour);
        }
        // With five pictures and three lines, the last two pictures are switched off.
        for (var i = 0; i < shown.Count; i++) shown[i].Node.Active = i < used;
        Lines.Clear();
    }

    static void Place(Picture picture, Vector2 from, Vector2 to, Colour colour)
    {
        var screen = new Vector2(Drawing.Width, Drawing.Height);
        var (middle, way) = ((from + to) / 2 * screen, (to - from) * screen);
        picture.Colour = colour;
        // The box lies flat around the line's middle and is then turned; y is flipped because
        // viewport heights count from below. On a screen of 1000 by 500, a line from (0.2, 0.5) to
        // (0.6, 0.5) gives a box at (200, 249), 400 long and 2 high.
        picture.Box.PlaceAt(middle.X - way.Length() / 2, screen.Y - middle.Y - width / 2, way.Length(), width);
        picture.Node.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
    }

    public void Hide()
    {
        panel?.Destroy();
        panel = null;
        shown.Clear();
        Lines.Clear();
    }
}
