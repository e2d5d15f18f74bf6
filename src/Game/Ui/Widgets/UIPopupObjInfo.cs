namespace Velmora.Game;

/// <summary>Moves a popup above or below the spot that it explains. The movement of its template calls <see cref="Relocate"/>.</summary>
public sealed partial class UIPopupObjInfo : Component
{
    const float overlap = 60;
    public Node? root { get; set; }
    /// <summary>It lies below the spot.</summary>
    public bool down { get; set; }
}
