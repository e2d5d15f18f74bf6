namespace Velmora.Game;

// Effects are known by the name of their template, which is that of the asset.
partial class CacheResPoolMgr
{
    string mUIEffectPackageName = "effect-ui";
    readonly List<string> mNeedCacheUIEffectSet = [];

    /// <summary>An instance of a held effect; none if it has not been loaded.</summary>
    public Node? LoadUIEffect(string assetName) => effects.Find(assetName)?.Copy();

    /// <summary>Gives a new instance of an effect; inside the call if it is held.</summary>
    public void LoadUIEffectAsync(string assetName, ResMgr.GameObjectLoaderCallback? callBack)
    {
        if (callBack is null) return;
        if (LoadUIEffect(assetName) is { } held) { callBack(held); return; }
        effects.Wait(assetName, template => { if (template is not null) callBack(New(template, assetName)); });
        Fetch(assetName);
    }

    public void PreloadUIEffect(string assetName) { if (!HasUIEffect(assetName)) Fetch(assetName); }

    /// <summary>Loads all of these that are not held.</summary>
    public void PreloadUIEffect(IEnumerable<string>? assetNames)
    {
        foreach (var name in (assetNames ?? []).Distinct()) PreloadUIEffect(name);
    }

    void Fetch(string effect) =>
        Load.Asset<Template>(mUIEffectPackageName, effect).For(this, template => effects.Answer(effect, template?.Root, keep: true));

    public bool HasUIEffect(string assetName) => effects.Has(assetName);
    public bool UIEffectCanCache(string uiEffectName) => mNeedCacheUIEffectSet.Contains(uiEffectName);

    public void UnloadUIEffect(string assetName)
    {
        effects.Answer(assetName, null);
        if (!UIEffectCanCache(assetName)) effects.Remove(assetName);
    }
    public void UnloadUIEffect(IEnumerable<string> assetNames) { foreach (var name in assetNames) UnloadUIEffect(name); }
}
