using System.Collections.Concurrent;

namespace Velmora.Game;

/// <summary>
/// The manager of all asset packages: knows where they lie, opens them with what they need, loads from them and closes them.
/// </summary>
[Scripted]
public sealed partial class ResMgr : Component
{
    public const string TAG = "ResMgr";
    public const string suffix = Wire.Mapping.Suffix;

    /// <summary>Null before the game has begun and while it is torn down for an update.</summary>
    public static ResMgr Instance { get; private set; } = null!;
    public static bool IsValid => Instance is not null;

    protected override void OnCreated()
    {
        Platform.Initialize();
        Instance = this;
        World.Scenes.Source = FindScene;
        Sprites.Source = FindSprite;
    }

    protected override void OnFixedStep() { if (Instance == this) CacheResPoolMgr.Step(); }

    protected override void OnFrame()
    {
        if (Instance != this) return;
        Admit();
        StepTasks();
        StepPackages();
        if (mbTryReleaseTask) Forget(mPriorLoadTasks, mLoadTasks);
        StepWishes();
        AssetLoaderProxy.Begin(this);
    }

    protected override void OnLate()
    {
        if (Instance != this) return;
        EndCancel();
        ReleaseDestroyed();
    }

    protected override void OnDestroyed() => Dispose();

    /// <summary>Ends everything that is on its way and closes all packages. Loaded objects stay usable.</summary>
    public void Dispose()
    {
        if (Instance != this) return;
        Instance = null!;
        StopRoutines();
        Forget(mPriorLoadTasks, mLoadTasks, mProcessingTasks);
        mAssetbundleLoadTasks.Clear();
        mInLoadingPackage.Clear();
        foreach (var package in m_SavedAssetBundles.Values.Concat(m_TempAssetBundles.Values)) package.Close(withObjects: false);
        m_SavedAssetBundles.Clear();
        m_TempAssetBundles.Clear();
        StepWishes();
    }

    /// <summary>A picture that a template names. Its package is opened if need be, and the picture appears then.</summary>
    Sprite? FindSprite(string package, string name)
    {
        package = NameOf(package);
        if (GetAssetBundle(package) is { } open) return open.Load<Sprite>(name);
        if (wantedPictures.TryAdd(package, true)) World.Post(() =>
        {
            // One that cannot be opened is not tried again in every frame.
            if (Instance == this) Open(package, opened => { if (opened is not null) wantedPictures.TryRemove(package, out _); });
        });
        return null;
    }
    readonly ConcurrentDictionary<string, bool> wantedPictures = [];

    static void Fail(string text) => Journal.Write(Severity.Error, text);
}
