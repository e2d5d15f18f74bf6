using System.Collections.Concurrent;
using System.Text;

namespace Velmora.ContentBuilder;

/// <summary>The folder that everything is made of. Paths within it have "/" and no folder above.</summary>
public sealed class Content(string root)
{
    readonly ConcurrentDictionary<string, byte[]> read = new();

    readonly ConcurrentDictionary<string, Lazy<object>> once = new();

    public string Root { get; } = Path.GetFullPath(root);

    /// <summary>The files below a folder whose names fit, in a fixed order; none when there is no such folder.</summary>
    public IReadOnlyList<string> Files(string folder, string pattern = "*", bool deep = true) =>
        !Directory.Exists(Path.Combine(Root, folder)) ? [] :
        [.. Directory.EnumerateFiles(Path.Combine(Root, folder), pattern, deep ? SearchOption.AllDirectories
            : SearchOption.TopDirectoryOnly)
            .Select(file => Path.GetRelativePath(Root, file).Replace('\\', '/')).Order(StringComparer.Ordinal)];

    public bool Has(string path) => File.Exists(Path.Combine(Root, path));
    public byte[] Bytes(string path) => read.GetOrAdd(path, path => File.ReadAllBytes(Path.Combine(Root, path)));
    public string Text(string path) => Encoding.UTF8.GetString(Bytes(path)).TrimStart('\uFEFF');
    /// <summary>What is wrong in it is told with its place there: "tables/crew/heroes.json[0].camp should be …".</summary>
    public JsonValue Json(string path) => new JsonValue { [path] = JsonText.Read(Bytes(path), path) }[path];
    /// <summary>A recipe whose messages name its file.</summary>
    public Recipe Recipe(string path) => Art.Recipe.Parse(Text(path), path);

    /// <summary>For a message: the file with the first line in which these words stand between quotes.</summary>
    public string Place(string path, string words) =>
        Array.FindIndex(Text(path).Split('\n'), line => line.Contains($"\"{words}\"")) is >= 0 and var at
            ? $"{path}, line {at + 1}" : path;

    /// <summary>What several files are made of and takes long to make.</summary>
    public T Once<T>(string name, Func<T> make) where T : class => (T)once.GetOrAdd(name, _ => new(make)).Value;

    /// <summary>The name of a file without folders and extension.</summary>
    public static string Name(string path) => Path.GetFileNameWithoutExtension(path);
    public static string Folder(string path) => Path.GetDirectoryName(path)!.Replace('\\', '/');
}
