namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

/// <summary>Folders by platform, and whether a file is there.</summary>
public static class FileSys
{
    public static string GetAssetbundlesPath() => Platform.BaseAssetBundlePath;
    public static string GetAssetbundlesURL() => Platform.BaseAssetBundleUrl;
    public static string GetAssetbundlesWWWURL() => Platform.BaseAssetBundleUrl;
    public static string GetUserDocumentPath() => GetAndroidDocumentsPath();
    public static string GetAndroidDocumentsPath() => Platform.DocumentPath;
    /// <summary>Beside the application, whose folder has an ending of five letters.</summary>
    public static string GetiPhoneDocumentsPath() => FileUtils.ExtractParent(Platform.DataPath[..^5], out var beside)
        ? beside + "/Library/" : throw new ArgumentException($"{Platform.DataPath} lies in no folder");
    public static string GetWindowsDocumentsPath() => Platform.DataPath + "/../";
    public static bool Exists(string? file_path) => File.Exists(file_path);
}

/// <summary>Cuts paths; "\" counts as "/".</summary>
public static class FileUtils
{
    static string Plain(string path) => path.Replace('\\', '/');

    /// <summary>The files of a folder that fit a pattern and whose extension occurs in a list such as ".png.jpg".</summary>
    public static string[] TraverseFiles(string dir, string filter, string option) =>
        Files(dir, filter, option, SearchOption.TopDirectoryOnly);
    public static string[] TraverseAllFiles(string dir, string filter, string option) =>
        Files(dir, filter, option, SearchOption.AllDirectories);
    static string[] Files(string dir, string filter, string option, SearchOption depth) =>
        [.. Directory.GetFiles(dir, filter, depth)
            .Where(file => option.Length == 0 || option.Contains(Path.GetExtension(file).ToLowerInvariant()))];

    public static string ExtractAssetRelativePath(string filePath) =>
        Plain(filePath) is var path && path.IndexOf("Assets", StringComparison.Ordinal) is >= 0 and var start ? path[start..] : "";
    public static string RemoveExtension(string fileName) =>
        Plain(fileName) is var name && name.LastIndexOf('.') is >= 0 and var end ? name[..end] : name;
    public static string ExtractPureName(string filePath) => Plain(filePath) is var path ? path[(path.LastIndexOf('/') + 1)..] : "";
    public static bool ExtractParent(string filePath, out string? dir) =>
        (dir = Plain(filePath) is var path && path.LastIndexOf('/') is >= 0 and var end ? path[..end] : null) is not null;
    public static string RemoveParent(string parent, string filePath) =>
        Plain(filePath) is var path && path.Contains(parent) ? path[parent.Length..] : path;
}

/// <summary>Versions of single packages. Where none is known, that of the client counts.</summary>
public sealed class ResVersion
{
    public static ResVersion Instance { get; } = new();
    readonly Dictionary<string, int> mResVersionPair = [];
    public int GetVersion(string packageName) => mResVersionPair.TryGetValue(packageName, out var version) ? version
        : Constants.GetVersionNumber();
}
