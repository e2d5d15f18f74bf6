using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class EffectUtility
{
    public void ShowEffectNewAsync(Node? parentGO, UIEffectCfg? effectCfg, string effectName, int sortingOrder, bool isShow)
    {
        if (parentGO.IfAlive()?.Find(effectName) is not null || !isShow)
            ShowEffectNewSync(parentGO, effectCfg, effectName, sortingOrder, isShow);
        else if (effectName.Length > 0) effectCfg?.ShowEffectAsync(effectName, parentGO, sortingOrder);
    }

    public void ShowPurpleOrOrangeEffect(Node? parentGo, VirtualItem? item, UIEffectCfg? effectCfg, string[] effectNames,
        int sortingOrder, bool addCanvas)
    {
        if (effectNames.Length == 2 && Prepare(parentGo, item, effectCfg, effectNames, sortingOrder, addCanvas)
            && ByQuality(item!, effectNames) is { } name)
            ShowEffectNewSync(parentGo, effectCfg, name, sortingOrder, true);
    }

    public void ShowOrangeEffect(Node? parentGo, VirtualItem? item, UIEffectCfg? effectCfg, string effectName,
        int sortingOrder, bool isShow)
    {
        if (item is { Quality: >= 5 }) ShowEffectNewSync(parentGo, effectCfg, effectName, sortingOrder, isShow);
    }

    /// <summary>The same for any number of effects, as long as their page lives.</summary>
    public void ShowUIEffectWithOutLimite(UIBasePage page, Node? go, float time)
    {
        if (!go.IsAlive()) return;
        page.Run(Steps());
        IEnumerator Steps()
        {
            Sound(go);
            go.Active = true;
            yield return Wait.Seconds(time);
            if (go.IsAlive) go.Active = false;
        }
    }

    /// <summary>Shows a copy of an effect for a time.</summary>
    public Node? ShowEffectByCreate(Node? orige, UIBasePage? page, float time)
    {
        if (!orige.IsAlive() || page is null) return null;
        var copy = orige.Copy(orige.Parent, active: true);
        copy.Add(new DestroyTimed { time = time });
        return copy;
    }
}
