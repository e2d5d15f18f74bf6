namespace Velmora.Game;

/// <summary>Moves a popup above or below the spot that it explains. The movement of its template calls <see cref="Relocate"/>.</summary>
public sealed class UIPopupObjInfo : Component
{
    const float overlap = 60;
    public Node? root { get; set; }
    /// <summary>It lies below the spot.</summary>
    public bool down { get; set; }

    public void Relocate()
    {
        var way = Node.NeedBox().Height / 2 - overlap;
        if (root.IsAlive()) root.LocalPosition = root.LocalPosition with { Y = down ? -way : way };
        (Node.Get<Surface>() ?? root.IfAlive()?.Get<Surface>())?.Enabled = true;
    }
}
