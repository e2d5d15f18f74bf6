/*
 * Gives scripts the same requests as game code, with a table that is handed back as the first
 * argument of the callback. Object requests are wrapped by For and passed to the overloads without
 * a table; sounds, textures, sprites and controllers go to One and Many directly. Scene and
 * preload requests go to Start, with Then as the step that calls the script and afterwards
 * releases the package. CancelLoadTasks drops what is still waiting and leaves a callback for the
 * cancellation.
 */
using System.Collections;

namespace Velmora.Game;

// What a script gets back comes behind the table that it gave along.
public delegate void LuaGoLoaderCallback(LuaTable? self, Node? go);
/// <summary>
/// The array has one place for each name asked for, in the same order, with null where there is no
/// object.
/// </summary>
public delegate void LuaMultiGoLoaderCallback(LuaTable? self, Node?[] gos);
public delegate void LuaAudioLoaderCallback(LuaTable? self, Sound? clip);
public delegate void LuaMultiAudioLoaderCallback(LuaTable? self, Sound?[] clips);
public delegate void LuaMultiTextureCallback(LuaTable? self, Texture?[] textures);
public delegate void LuaMultiSpriteCallback(LuaTable? self, Sprite?[] sprites);
public delegate void LuaMultiAnimCtrlCallback(LuaTable? self, Controller?[] controllers);
public delegate void LuaLevelCallback(LuaTable? self);

partial class ResMgr
{
    /// <summary>
    /// Keeps null as null, so that To, further down, makes no copies for nobody. The closure holds
    /// the table until the request has let go of the callback; a null table is passed on as it is.
    /// </summary>
    static GameObjectLoaderCallback? For(LuaTable? self, LuaGoLoaderCallback? cb) => cb is null ? null : go => cb(self, go);
    static MultiGameObjectLoaderCallback? For(LuaTable? self, LuaMultiGoLoaderCallback? cb) => cb is null ? null : gos => cb(self, gos);

    public int LoadGameObjectAsset(string packageName, string assetName, LuaTable? self, LuaGoLoaderCallback? cb) =>
        LoadGameObjectAsset(packageName, assetName, For(self, cb));
    public int LoadMonsterAsset(string assetName, bool cache, LuaTable? self, LuaGoLoaderCallback? cb) =>
        LoadMonsterAsset(assetName, For(self, cb));
    public int LoadMultiGameObjectAsset(string packageName, string[]? assetName, LuaTable? self, LuaMultiGoLoaderCallback? cb) =>
        LoadMultiGameObjectAsset(packageName, assetName, For(self, cb));
    /// <summary>
    /// Hands out the templates themselves, so the script must copy them before it changes anything.
    /// </summary>
    public int LoadMultiGameObjectAssetRef(string packageName, string[]? assetNames, LuaTable? self, LuaMultiGoLoaderCallback? cb) =>
        LoadMultiGameObjectAssetRef(packageName, assetNames, For(self, cb));
    public int LoadResourceMultiGameObjectAsset(string[]? assetNames, LuaTable? self, LuaMultiGoLoaderCallback? cb) =>
        LoadMultiGameObjectAsset("", assetNames, For(self, cb));
    /// <summary>
    /// Goes to One directly, since a sound needs no conversion and the table can be put in front in
    /// a single lambda.
    /// </summary>
    public int LoadAudioAsset(string packageName, string assetName, LuaTable? self, LuaAudioLoaderCallback? cb) =>
        One<Sound>(packageName, assetName, cb is null ? null : clip => cb(self, clip));
    public int LoadMultiAudioAsset(string packageName, string[]? assetName, LuaTable? self, LuaMultiAudioLoaderCallback? cb) =>
        Many<Sound>(packageName, assetName, cb is null ? null : clips => cb(self, clips));
    /// <summary>
    /// The table among the arguments picks the script overload of LoadAudioAsset, not the one for
    /// game code.
    /// </summary>
    public int LoadResourceAudioAsset(string assetName, LuaTable? self, LuaAudioLoaderCallback? cb) =>
        LoadAudioAsset("", assetName, self, cb);
    public int LoadResourceMultiAudioAsset(string[]? assetNames, LuaTable? self, LuaMultiAudioLoaderCallback? cb) =>
        LoadMultiAudioAsset("", assetNames, self, cb);
    public int LoadMultiTextureAsset(string packageName, string[]? assetName, LuaTable? self, LuaMultiTextureCallback? cb) =>
        Many<Texture>(packageName, assetName, cb is null ? null : textures => cb(self, textures));
    public int LoadMultiSpriteAsset(string packageName, string[]? assetName, LuaTable? self, LuaMultiSpriteCallback? cb) =>
        Many<Sprite>(packageName, assetName, cb is null ? null : sprites => cb(self, sprites));
    public int LoadResourceMultiAnimCtrlAsset(string[]? assetNames, LuaTable? self, LuaMultiAnimCtrlCallback? cb) =>
        Many<Controller>("", assetNames, cb is null ? null : controllers => cb(self, controllers));

    /// <summary>Replaces the loaded scenes by one of the program's own.</summary>
    public void LoadLevelAsync(string name, LuaTable? self, LuaLevelCallback? cb) => LoadLevel("", name, beside: false, self, cb);
    /// <summary>Replaces the loaded scenes by one from a package, which is closed afterwards.</summary>
    public void LoadLevelAsync(string package, string name, LuaTable? self, LuaLevelCallback? cb) =>
        LoadLevel(package.ToLowerInvariant(), name, beside: false, self, cb);
    /// <summary>
    /// Differs from LoadLevelAsync only in beside, which leaves the loaded scenes in place.
    /// </summary>
    public void LoadLevelAdditiveAsync(string name, LuaTable? self, LuaLevelCallback? cb) => LoadLevel("", name, beside: true, self, cb);
    /// <summary>Adds a scene from a package, which is closed afterwards.</summary>
    public void LoadLevelAdditiveAsync(string package, string name, LuaTable? self, LuaLevelCallback? cb) =>
        LoadLevel(package.ToLowerInvariant(), name, beside: true, self, cb);

    /// <summary>
    /// Expects the package name in lower case already. The same string opens the package and later
    /// releases it, and ReleasePackage finds a package only under its exact name.
    /// </summary>
    void LoadLevel(string package, string name, bool beside, LuaTable? self, LuaLevelCallback? cb) =>
        Start(package, [new LoadLevelAssetTask(this, package, name, beside)], Then(package, self, cb), track: false);

    /// <summary>Brings what a template lists into memory; the package of the template is closed afterwards.</summary>
    public void LoadPreLoadAssets(string package, string name, LuaTable? self, LuaLevelCallback? cb) =>
        Start(package.ToLowerInvariant(), [new LoadPreLoadAssetTask(this, package.ToLowerInvariant(), name)],
            Then(package.ToLowerInvariant(), self, cb), track: false);

    /// <summary>
    /// Built when the request is made but run when it has ended, so package and self are those of
    /// this request even if others have started since.
    /// </summary>
    Action? Then(string package, LuaTable? self, LuaLevelCallback? cb) => cb is null ? null : () =>
    {
        // The script is called while the package is still open and can load more from it. The
        // finally closes the package even if the script fails, and the exception then goes on to
        // whoever ran the action. ReleasePackage looks among the kept packages too, so one of
        // those is closed as well.
        try { cb(self); }
        finally { ReleasePackage(package); }
    };

    /// <summary>Takes back all waiting requests. Running ones with several parts still answer.</summary>
    public void CancelLoadTasks(LuaTable? self, LuaLevelCallback? cb)
    {
        // The flag and the callback are set before DropWishes, so they are in place while the
        // requests are dropped.
        mbTryReleaseTask = true;
        // Only stored here, not called. A second cancellation replaces the callback of the first,
        // and one without a callback clears it.
        scriptCancelled = cb is null ? null : () => cb(self);
        DropWishes();
    }
}
