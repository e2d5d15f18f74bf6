/*
 * Draws the forward, up and right axes of its node as arrows and, if lookAt is set, keeps the node
 * turned towards it. OnFrame does the turning; OnLate hands three arrows to its own Gizmos and
 * shows them, which has to happen anew each frame because Show empties the list.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>Shows where a node is and how it is turned, and turns it towards another one.</summary>
[Bench(60, "Axes", "Where a node is and how it is turned")]
public sealed class GizmosHelpRenderer : Component
{
    public Colour forwardColor = new(0, 0, 1, 1), upColor = new(0, 1, 0, 1), rightColor = new(1, 0, 0, 1);
    public float drawScale = 1;
    public Node? lookAt;

    internal readonly Gizmos Gizmos = new();

    /// <summary>
    /// A goal that is missing or destroyed leaves the node turned as it is.
    /// </summary>
    protected override void OnFrame() { if (lookAt.IfAlive() is { } goal) Node.LookAt(goal.Position); }

    protected override void OnLate()
    {
        var place = Node.Position;
        DrawArrow(place, place + Node.Forward * drawScale, forwardColor);
        DrawArrow(place, place + Node.Up * drawScale, upColor);
        DrawArrow(place, place + Node.Right * drawScale, rightColor);
        Gizmos.Show();
    }

    /// <summary>
    /// Without this the last arrows would stay on the screen, since only Show updates them.
    /// </summary>
    protected override void OnDisabled() => Gizmos.Hide();

    internal void DrawArrow(Vector3 from, Vector3 to, Colour color)
    {
        // The head starts at four fifths of the shaft and reaches a tenth of drawScale to either
        // side.
        var (neck, side) = (from + (to - from) * 0.8f, Node.Right * drawScale * 0.1f);
        Gizmos.Draw(from, to, color);
        Gizmos.Draw(neck - side, to, color);
        Gizmos.Draw(neck + side, to, color);
    }
}
