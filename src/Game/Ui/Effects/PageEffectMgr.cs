namespace Velmora.Game;

/// <summary>
/// Effects that a page shows and takes away again by their names: <c>glows.ShowEffect("Rays")</c>, later <c>glows.StopEffect("Rays")</c>.
/// </summary>
/// <param name="nodeName">Where they appear when no other place is given.</param>
public sealed class PageEffectMgr(UIBasePage page, string nodeName) : IDisposable
{
    readonly Dictionary<string, Node> mEffects = [];

    /// <summary>Shows an effect from its start.</summary>
    /// <param name="aliveTime">Seconds until it goes by itself; 0 keeps it.</param>
    /// <param name="initOrderDiff">How far above the page a new one is drawn.</param>
    public Node? ShowEffect(string efxName, Node? parent = null, float aliveTime = 0, int initOrderDiff = 1)
    {
        if (mEffects.GetValueOrDefault(efxName).IfAlive() is not { } effect)
        {
            effect = page.ShowEffect(efxName, parent ?? page.FindElementGo(nodeName));
            if (effect is null) return null;
            effect.Need<SyncRenderSortingOrderWithCanvas>().orderDiff = initOrderDiff;
        }
        mEffects.Remove(efxName);
        if (aliveTime > 0) page.ReActiveGoForTime(effect, aliveTime);
        else
        {
            mEffects[efxName] = effect;
            effect.Active = false;
            effect.Active = true;
        }
        return effect;
    }

    public void StopEffect(string efxName) { if (mEffects.Remove(efxName, out var effect)) effect.IfAlive()?.Destroy(); }
    public void HideEffect(string efxName) => mEffects.GetValueOrDefault(efxName).IfAlive()?.Active = false;
    public void Dispose() => mEffects.Clear();
}
