using System.Collections.Concurrent;

namespace Velmora.Game;

partial class ResMgr
{
    // Kept packages stay open until they are released by name; temporary ones go with the next clean-up.
    // Templates that are read on worker threads look up their pictures here.
    readonly ConcurrentDictionary<string, Package> m_SavedAssetBundles = [], m_TempAssetBundles = [];
    readonly Dictionary<string, LoadAssetbundleTask> mInLoadingPackage = [];
    readonly List<LoadAssetbundleTask> mAssetbundleLoadTasks = [];

    static readonly string[] kept = ["ui/comm/", "ui/icon/", "ui/anim/", "res/", "monster/anim/", "effect-ui"];
    static bool IsKept(string package) => package is not "res/fight-sound"
        && (package == BuiltInAssets || kept.Any(folder => package.StartsWith(folder, StringComparison.Ordinal)));

    /// <summary>A package that is being opened, and who waits for it.</summary>
    sealed class LoadAssetbundleTask(string package, string[] first)
    {
        public string Package => package;
        /// <summary>What has to be open before it.</summary>
        public string[] First => first;
        public List<Action<Package?>> Waiting { get; } = [];
        public Operation<Package>? Request;
        /// <summary>Opened whole for the whole game.</summary>
        public bool Common;
        /// <summary>A package it needs that cannot be opened.</summary>
        public string? Lacks;
    }

    public Package? GetAssetBundle(string name) =>
        m_SavedAssetBundles.GetValueOrDefault(name) ?? m_TempAssetBundles.GetValueOrDefault(name);

    /// <summary>
    /// Hands over a package: at once if it is open, else when it and what it needs have been opened. None if that fails.
    /// </summary>
    internal void Open(string package, Action<Package?> then)
    {
        if (GetAssetBundle(package) is { } open) then(open);
        else NotifyLoadAssetbundle(package).Waiting.Add(then);
    }

    LoadAssetbundleTask NotifyLoadAssetbundle(string package)
    {
        if (mInLoadingPackage.TryGetValue(package, out var running)) return running;
        var needed = Needs(package);
        // Packages that need each other are opened both, and neither waits for the other.
        var task = new LoadAssetbundleTask(package, [.. needed.Where(other => !Reaches(other, package, []))]);
        mInLoadingPackage[package] = task;
        foreach (var other in needed) if (GetAssetBundle(other) is null) NotifyLoadAssetbundle(other);
        mAssetbundleLoadTasks.Add(task);
        return task;
    }

    List<string> Needs(string package) => Mapping.Packages.TryGetValue(package, out var info) ? info.Dependency : [];
    bool Reaches(string from, string to, HashSet<string> seen) =>
        from == to || seen.Add(from) && Needs(from).Any(next => Reaches(next, to, seen));

    void StepPackages()
    {
        for (var i = 0; i < mAssetbundleLoadTasks.Count; i++)
        {
            var task = mAssetbundleLoadTasks[i];
            if (task.Request is null)
            {
                if (!IsReady(task)) continue;
                if (task.Lacks is not null) Fail($"Package {task.Package} cannot be opened without {task.Lacks}");
                if (task.Lacks is not null || PackageFile(task.Package) is not { } file) { End(task, null); continue; }
                task.Request = Package.OpenLater(task.Package, file);
            }
            if (task.Request.Done) End(task, task.Request.Result);
        }
        mAssetbundleLoadTasks.RemoveAll(task => mInLoadingPackage.GetValueOrDefault(task.Package) != task);
    }

    bool IsReady(LoadAssetbundleTask task)
    {
        if (task.Lacks is not null) return true;
        var ready = true;
        foreach (var other in task.First)
        {
            if (GetAssetBundle(other) is not null) continue;
            // Somebody may have closed it since.
            NotifyLoadAssetbundle(other);
            ready = false;
        }
        return ready;
    }

    void End(LoadAssetbundleTask task, Package? package)
    {
        mInLoadingPackage.Remove(task.Package);
        if (package is null)
        {
            foreach (var other in mAssetbundleLoadTasks) if (other.First.Contains(task.Package)) other.Lacks ??= task.Package;
        }
        else if (GetAssetBundle(task.Package) is { } open)
        {
            package.Close(withObjects: false);
            package = open;
        }
        else (task.Common || IsKept(task.Package) ? m_SavedAssetBundles : m_TempAssetBundles)[task.Package] = package;
        foreach (var then in task.Waiting) Guard(() => then(package));
    }

    static void Guard(Action call)
    {
        try { call(); }
        catch (Exception problem) { Journal.Exception(problem, TAG); }
    }

    /// <summary>
    /// Scenes lie in packages as templates below "scenes/". Their children are the
    /// roots; what the template itself carries gets a root of its own.
    /// </summary>
    IReadOnlyList<Node>? FindScene(string name)
    {
        foreach (var package in m_TempAssetBundles.Values.Concat(m_SavedAssetBundles.Values))
        {
            if (ScenePath(package, name) is not { } path || package.Load<Template>(path)?.Root is not { } scene) continue;
            if (scene.Components.Count == 0) return scene.Children;
            var bare = scene.Copy(Node.Template(name));
            foreach (var child in bare.Children.ToArray()) child.DestroyNow();
            return [bare, .. scene.Children];
        }
        return null;
    }

    static string? ScenePath(Package package, string name) => package.Paths.FirstOrDefault(path =>
        path.StartsWith("scenes/", StringComparison.OrdinalIgnoreCase)
            && Path.GetFileNameWithoutExtension(path).Equals(name, StringComparison.OrdinalIgnoreCase));
}
