/*
 * Offers the typed load requests of game code and turns each into a call of One, Many or Start.
 * What differs between them is the result: templates pass through Copy or AsIs on their way to the
 * callback, while textures, sprites, sounds and controllers are handed on as they arrive.
 * LoadMonsterAsset can also answer without a request, from the resident pool. The additive scene
 * load only passes on that it has ended and does not release its package.
 */
namespace Velmora.Game;

partial class ResMgr
{
    public delegate void GameObjectLoaderCallback(Node? go);
    public delegate void GameObjectLoaderCallbackEx(string package, string name, Node? go);
    public delegate void MultiGameObjectLoaderCallback(Node?[] gos);
    public delegate void MaterialLoaderCallback(Material? material);
    public delegate void TextureLoaderCallback(Texture? texture);
    public delegate void MultiTextureCallback(Texture?[] textures);
    public delegate void MultiSpriteCallback(Sprite?[] sprites);
    public delegate void AudioLoaderCallback(Sound? clip);
    public delegate void MultiAudioLoaderCallback(Sound?[] clips);
    public delegate void MultiAnimCtrlCallback(Controller?[] controllers);
    public delegate void LevelCallback();

    /// <summary>
    /// Null for a template that is missing or destroyed, so callbacks must expect null. The node is
    /// the template's own, and a change to it shows in copies made later.
    /// </summary>
    static Node? AsIs(Template? template) => template.IfAlive()?.Root;
    internal static Node? Copy(Template? template) => template.IfAlive()?.Root.Copy();

    /// <summary>
    /// A missing callback stays null instead of being wrapped, so that make never runs and no copy
    /// is left without an owner.
    /// </summary>
    static Action<Template?>? To(GameObjectLoaderCallback? cb, Func<Template?, Node?> make) =>
        cb is null ? null : template => cb(make(template));
    /// <summary>
    /// ConvertAll keeps length and order: result i belongs to name i, and a part that failed is a
    /// null in its place.
    /// </summary>
    static Action<Template?[]>? To(MultiGameObjectLoaderCallback? cb, Func<Template?, Node?> make) =>
        cb is null ? null : templates => cb(Array.ConvertAll(templates, template => make(template)));

    // "Ref" hands over the template itself, to be copied by the caller; the others a new instance.
    public int LoadGameObjectAsset(string packageName, string assetName, GameObjectLoaderCallback? cb) =>
        One(packageName, assetName, To(cb, Copy));
    public int LoadPriorGameObjectAsset(string packageName, string assetName, GameObjectLoaderCallback? cb) =>
        One(packageName, assetName, To(cb, Copy), prior: true);
    /// <summary>
    /// The package comes back in lower case but the asset as it was given: a request for "UI/Icon"
    /// is answered with "ui/icon", so compare accordingly.
    /// </summary>
    public int LoadGameObjectRefAsset(string packageName, string assetName, GameObjectLoaderCallbackEx? cb) =>
        One<Template>(packageName, assetName,
            cb is null ? null : template => cb(packageName.ToLowerInvariant(), assetName, AsIs(template)));
    public int LoadMultiGameObjectAsset(string packageName, string[]? assetName, MultiGameObjectLoaderCallback? cb) =>
        Many(packageName, assetName, To(cb, Copy));
    public int LoadMultiGameObjectAssetRef(string packageName, string[]? assetNames, MultiGameObjectLoaderCallback? cb) =>
        Many(packageName, assetNames, To(cb, AsIs));

    /// <summary>A copy of a model, at once and with the result 0 where its template is at hand.</summary>
    public int LoadMonsterAsset(string assetName, GameObjectLoaderCallback? cb)
    {
        // The model's name serves as folder and asset alike: "wolf" is looked for as "wolf" in the
        // package "monster/wolf".
        if (CacheResPoolMgr.Instance.GetCachePrefab("monster/" + assetName, assetName) is not { } template)
            return LoadGameObjectAsset("monster/" + assetName, assetName, cb);
        // Runs before the method returns, so the callback cannot count on the caller having the
        // result yet. An exception in it goes straight to the caller.
        cb?.Invoke(template.Copy());
        return 0;
    }

    /// <summary>
    /// The lambda is needed because delegate types with the same signature do not convert into each
    /// other. The type argument is written out since a conditional of null and a lambda gives
    /// nothing to infer it from.
    /// </summary>
    public int LoadMultiTextureAsset(string packageName, string[]? assetName, MultiTextureCallback? cb) =>
        Many<Texture>(packageName, assetName, cb is null ? null : textures => cb(textures));
    public int LoadMultiSpriteAsset(string packageName, string[]? assetName, MultiSpriteCallback? cb) =>
        Many<Sprite>(packageName, assetName, cb is null ? null : sprites => cb(sprites));
    public int LoadAudioAsset(string packageName, string assetName, AudioLoaderCallback? cb) =>
        One<Sound>(packageName, assetName, cb is null ? null : clip => cb(clip));
    public int LoadMultiAudioAsset(string packageName, string[]? assetName, MultiAudioLoaderCallback? cb) =>
        Many<Sound>(packageName, assetName, cb is null ? null : clips => cb(clips));
    public int LoadResourceAudioAsset(string assetName, AudioLoaderCallback? cb) => LoadAudioAsset("", assetName, cb);
    public int LoadResourceMultiAudioAsset(string[]? assetNames, MultiAudioLoaderCallback? cb) => LoadMultiAudioAsset("", assetNames, cb);

    /// <summary>
    /// Passes an empty package name and otherwise goes the way of LoadMultiGameObjectAsset, so each
    /// result is a copy.
    /// </summary>
    public int LoadResourceMultiGameObjectAsset(string[]? assetNames, MultiGameObjectLoaderCallback? cb) =>
        LoadMultiGameObjectAsset("", assetNames, cb);

    /// <summary>Animators only read their controller, so all callers get the same one.</summary>
    public int LoadResourceMultiAnimCtrlAsset(string[]? assetNames, MultiAnimCtrlCallback? cb) =>
        Many<Controller>("", assetNames, cb is null ? null : controllers => cb(controllers));

    /// <summary>Adds a scene from a package to the loaded ones. It answers also when there is no such scene.</summary>
    public void LoadLevelAdditiveAsync(string package, string name, LevelCallback? cb) =>
        Start(package.ToLowerInvariant(), [new LoadLevelAssetTask(this, package.ToLowerInvariant(), name, beside: true)],
            cb is null ? null : () => cb());
}
