using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// An effect that a page shows at this node: <c>&lt;UIEffect alias="Glow" asset="EFX_levelup_glow" attach="true"/&gt;</c>.
/// The page waits for its effects before it is set up.
/// </summary>
public sealed class UIEffect : Component
{
    /// <summary>The name by which code asks for it.</summary>
    public string Alias { get; set; } = "";
    /// <summary>Its template in the package of the page effects; usually of the same name.</summary>
    public string Asset { get => field ?? Alias; set; }
    /// <summary>Others that code shows somewhere else on the page, to be at hand in time.</summary>
    public string[] Needs { get; set; } = [];
    public Vector3 Pos { get; set; }
    /// <summary>It is there from the start.</summary>
    public bool Attach { get; set; }
    /// <summary>With <see cref="Attach"/>: it is seen at once.</summary>
    public bool Shown { get; set; } = true;
    /// <summary>How far above its surface it is drawn when code names no order.</summary>
    public int Above { get; set; } = 1;
    /// <summary>A sound of the pages that begins with it.</summary>
    public string Sound { get; set; } = "";

    internal Node? Instance { get; set; }
    internal IEnumerable<string> Assets => Alias.Length > 0 ? [Asset, .. Needs] : Needs;
}

/// <summary>Keeps what is drawn below a node at a distance from its surface in the order of drawing.</summary>
[Scripted]
public sealed class SyncRenderSortingOrderWithCanvas : Component
{
    int last = int.MinValue;
    public int orderDiff { get; set; } = 1;
    /// <summary>Off, only the renderer on this node keeps to it.</summary>
    public bool includeChildren { get; set; } = true;
    /// <summary>The surface that counts; without one, that on which it lies.</summary>
    public Surface? canvas { get; set; }

    protected override void OnEnabled() => last = int.MinValue;

    protected override void OnLate()
    {
        if ((canvas.IfAlive() ?? Surface.Of(Node)) is not { } surface || surface.Order + orderDiff is var order && order == last) return;
        last = order;
        foreach (var renderer in Node.Below<Renderer>(inactive: true).Where(renderer => includeChildren || renderer.Node == Node))
            renderer.Order = order;
    }
}
