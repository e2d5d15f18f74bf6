using System.Numerics;

namespace Velmora.Game;

// For those who look for a fault: the way that lies ahead of him.
partial class AgentComponent
{
    public bool showGizmo { get; set; }
    public bool showPath { get; set; }
    public Colour gizmoColorPath { get; set; } = new(0, 0, 1, 1);

    Gizmos? drawn;

    protected override void OnLate()
    {
        if (!showGizmo || !showPath || agent.path.Count == 0)
        {
            drawn?.Hide();
            drawn = null;
            return;
        }
        drawn ??= new();
        var (from, above) = (Node.Position, new Vector3(0, knees, 0));
        // Where nothing is rounded off yet, it is pale.
        var pale = new Colour(1 - gizmoColorPath.R, 1 - gizmoColorPath.G, 1 - gizmoColorPath.B, 0.1f);
        foreach (var (i, place) in agent.path.Index())
        {
            drawn.Draw(from + above, place + above, i < stepsToSmooth - 1 ? gizmoColorPath : pale);
            from = place;
        }
        drawn.Show();
    }
}
