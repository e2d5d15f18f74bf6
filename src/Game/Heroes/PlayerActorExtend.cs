using System.Numerics;

namespace Velmora.Game;

/// <summary>Loads the dressed-up models of heroes that pages show.</summary>
[Scripted]
public static class PlayerActorExtend
{
    static readonly Vector4 plain = new(0.5f, 0.5f, 0.5f, 1), rim = new(0.23f, 0.16f, 0.07f, 1);

    public static string GetModelPackageName(PlayerActor actor) => Package(actor.AvatarData?.prefab);
    public static string GetHeroShowPrefabName(PlayerActor actor) => actor.GetHeroShowPrefabName();
    public static string GetModelPackageName(int fellowId) => Package(PlayerActorUtil.Avatar(fellowId)?.AvatarPrefab);
    public static string GetHeroShowPrefabName(int fellowId) => PlayerActorUtil.GetHeroShowPrefabName(fellowId);
    public static int[]? GetInitEffects(int fellowId) => StringUtil.split2Int(PlayerActorUtil.Avatar(fellowId)?.Effects, ',');
    static string Package(string? prefab) => string.IsNullOrEmpty(prefab) ? "" : "monster/" + prefab;

    /// <summary>Calls back with a new instance; not at all when there is no such model.</summary>
    public static void LoadHeroShowAssets(PlayerActor actor, int pageId, ResMgr.GameObjectLoaderCallback? callback) =>
        CacheResPoolMgr.Instance.LoadModel(GetModelPackageName(actor), GetHeroShowPrefabName(actor),
            model => OnHeroShowLoaded(model, pageId, callback, actor.AvatarData?.initEffects));
    public static void LoadHeroShowByID(int fellowid, ResMgr.GameObjectLoaderCallback? cb) => LoadHeroShowByID(fellowid, 0, cb);
    public static void LoadHeroShowByID(int fellowid, int pageId, ResMgr.GameObjectLoaderCallback? cb) =>
        CacheResPoolMgr.Instance.LoadModel(GetModelPackageName(fellowid), GetHeroShowPrefabName(fellowid),
            model => OnHeroShowLoaded(model, pageId, cb, GetInitEffects(fellowid)));

    public static void OnHeroShowLoaded(Node? go, int pageId, ResMgr.GameObjectLoaderCallback? callback, int[]? effects)
    {
        if (!go.IsAlive()) return;
        if (GameSettings.Instance.GraphicLevel != GameSettings.GraphicLevelHigh)
        {
            foreach (var figure in go.Below<Figure>(inactive: true)) Light(figure.Material, "_RimColor1");
            foreach (var prop in go.Below<Prop>(inactive: true)) Light(prop.Material, "_RimColor");
        }
        // A model that brings no voice of its own speaks as its number says.
        if (go.Get<HeroVoice>() is null && int.TryParse(go.Name.AsSpan(go.Name.AsSpan().TrimEnd("0123456789").Length), out var hero))
            go.Add(new HeroVoice { voices = HeroCall.Lines(hero) });
        AvatarSizeData.SetAvatarScale(pageId, go.Name, go);
        foreach (var effect in effects ?? [])
            EffectManager.Instance.PlayUnloadEffect(effect, go, null, null, false, false, 0, false, "HeroShow");
        callback?.Invoke(go);
    }

    static void Light(Material material, string edge)
    {
        material.Set("_MainTex", material.Texture("_diffuse"));
        material.Set("_Color", plain);
        material.Set(edge, rim);
    }

    /// <summary>The player has tapped the model: it speaks and moves again.</summary>
    public static void ReplayHeroVoice(Node? go)
    {
        if (!go.IsAlive()) return;
        go.Get<HeroVoice>()?.PlaySound();
        go.Get<Animator>()?.Fade("Showidle", 0.2f);
        foreach (var hiding in go.Below<AutoHideObjects>(inactive: true).Where(hiding => hiding.Enabled).ToArray())
        {
            hiding.Enabled = false;
            hiding.Enabled = true;
        }
    }
}
