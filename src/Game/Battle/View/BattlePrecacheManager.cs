using static Velmora.Tables.Buff_Function_Type;

namespace Velmora.Game;

/// <summary>Brings what a battle will show and play before the fight, and gives copies of it during it.</summary>
public sealed partial class BattlePrecacheManager
{
    public delegate void EffectReadyCallback(int id);

    public const string bullet_asset_package_name = "fight-effect", monster_asset_package_prefix = "monster/";

    public static BattlePrecacheManager Instance { get; } = new();
    public ResLoaderHelper LoaderHelper { get; } = new(enableShortName: true);
    public bool IsLoading => LoaderHelper.IsLoading;
    public void Clear() => LoaderHelper.Clear();

    /// <summary>Everything that a list of assets names.</summary>
    public void Precache(BattleAssets assets)
    {
        PreloadSounds(assets.Sounds);
        PrecacheAssets(bullet_asset_package_name, assets.Templates);
        PrecacheEffects([.. assets.Effects]);
        PrecacheMonsterPrefabGo([.. assets.Models, .. assets.CameraClips]);
    }
    static void PreloadSounds(IEnumerable<string> names) =>
        MusicMgr.Instance?.PreloadFightSound([.. names.Where(name => name.Length > 0)]);

    public void PrecacheEffects(int[] ids)
    {
        var effects = Array.ConvertAll(ids, EffectData.Of);
        PreloadSounds(effects.Select(effect => effect.sound));
        PrecacheAssets(bullet_asset_package_name, effects.Select(effect => effect.effect));
    }
    /// <summary>Answers always, inside the call where nothing has to be loaded.</summary>
    public void PrecacheEffect(int id, EffectReadyCallback cb)
    {
        if (IsEffectReady(id)) { cb(id); return; }
        LoaderHelper.LoadGameObject(bullet_asset_package_name, EffectData.Of(id).effect, copy =>
        {
            copy?.DestroyNow();
            cb(id);
        }, autoCacheRef: true);
    }
    public bool IsEffectReady(int id) =>
        EffectData.Of(id).effect is var name && (name.Length == 0 || LoaderHelper.HasCachedAsset(bullet_asset_package_name, name));

    public EffectData PopEffectData(int id, bool autoPrecache)
    {
        if (autoPrecache && !IsEffectReady(id)) PrecacheEffects([id]);
        return EffectData.Of(id);
    }

    public void PrecacheAssets(string packageName, IEnumerable<string> assetNames)
    {
        foreach (var name in assetNames) if (name.Length > 0 && !LoaderHelper.HasCachedAsset(packageName, name))
            LoaderHelper.CacheAsset(packageName, name);
    }
    public Node? GetAsset(string assetName) => LoaderHelper.GetCachedAsset(assetName);
    /// <summary>A new copy that is switched off; none while its template isn't there.</summary>
    public Node? PopAssetGo(string assetName) => GetAsset(assetName)?.Copy(active: false);

    static string PackageOf(string monster) => (monster_asset_package_prefix + monster).ToLowerInvariant();
    public void PrecacheMonsterPrefabGo(string[] prefabNames)
    {
        foreach (var name in prefabNames) LoaderHelper.LoadOneInstanceGameObject(PackageOf(name), name, null, autoCacheRef: false);
    }
    public void LoadMonsterPrefabGo(string prefabName, ResMgr.GameObjectLoaderCallback callback) =>
        LoaderHelper.LoadGameObject(PackageOf(prefabName), prefabName, callback, autoCacheRef: true);
    public Node? GetMonsterPrefabGo(string prefabName) => LoaderHelper.GetOneInstanceGo(PackageOf(prefabName), prefabName);
}
