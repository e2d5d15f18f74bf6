namespace Velmora.Game;

/// <summary>The folders that every path of the game begins with.</summary>
[Scripted]
public static class Platform
{
    static Folders Folders => World.Current.Platform.Folders;

    /// <summary>What came with the program.</summary>
    public static string DataPath => Folders.BuiltIn;
    public static string StreamingAssetsPath => Folders.BuiltIn;
    /// <summary>What the program may write.</summary>
    public static string PersistentDataPath => Folders.Saved;

    /// <summary>The root of everything that is written; ends in "/".</summary>
    public static string DocumentPath => PersistentDataPath.TrimEnd('/', '\\') + "/";
    /// <summary>Where the built-in packages lie.</summary>
    public static string BaseAssetBundlePath => DataPath;
    public static string BaseAssetBundleUrl => StreamingAssetsPath;
    /// <summary>Where packages of an update lie.</summary>
    public static string PatchPath => DocumentPath + "Patch";

    public static void Initialize() => Journal.WarnOnce($"Hello Platform: {DataPath} / {PersistentDataPath} / {StreamingAssetsPath}");
}
