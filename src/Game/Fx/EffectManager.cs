namespace Velmora.Game;

/// <summary>Shows the effects of the tables.</summary>
[Awaits("the effects of battles")]
public partial class EffectManager
{
    public static EffectManager Instance { get; } = new();

    /// <summary>Loads the effect first if need be.</summary>
    public void PlayUnloadEffect(int effectid, Node selfTransform, Node? targetTransform, Node? bulletTransform, bool ignoreTimescale, bool fixFloor, int lookType, bool mirrorable, string? forceLayer) { }
}
