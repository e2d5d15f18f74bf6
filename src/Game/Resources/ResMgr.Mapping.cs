using System.Collections;
using Velmora.Wire;

namespace Velmora.Game;

partial class ResMgr
{
    /// <summary>What is known of all packages; empty until it has been loaded.</summary>
    public Mapping Mapping { get; private set; } = new();
    bool mIsLoadedResMapping, mIsLoadingResMapping;
    /// <summary>A mapping was looked for and there is none: nothing will ever load.</summary>
    internal bool IsWithoutMapping => !mIsLoadedResMapping && mappingFailed && !mIsLoadingResMapping;
    bool mappingFailed;

    /// <summary>Reads the mapping of the patch folder, or the built-in one where that is missing or unreadable.</summary>
    public IEnumerator LoadResMapping()
    {
        if (mIsLoadingResMapping)
        {
            while (mIsLoadingResMapping) yield return null;
            yield break;
        }
        mIsLoadingResMapping = true;
        try
        {
            Mapping = new();
            var patched = Path.Combine(Platform.PatchPath, Mapping.FileName);
            if (File.Exists(patched))
            {
                yield return Read(patched, "Load AssetsMapping Failed.");
                if (Mapping.Packages.Count > 0) yield break;
            }
            yield return Read(Path.Combine(Platform.BaseAssetBundleUrl, Mapping.FileName), "Load AssetsMapping from main assets failed.");
        }
        finally
        {
            mIsLoadingResMapping = false;
            mIsLoadedResMapping |= Mapping.Packages.Count > 0;
            mappingFailed = Mapping.Packages.Count == 0;
        }
    }

    IEnumerator Read(string file, string failure)
    {
        var reading = Operation<Mapping>.Run(() => Mapping.Read(File.ReadAllText(file)), file);
        yield return reading;
        if (reading.Result is { Packages.Count: > 0 } mapping) Take(mapping);
        else Fail($"[{TAG}]: {failure}");
    }

    void Take(Mapping mapping)
    {
        foreach (var package in mapping.Packages.Values) Mapping.Add(package);
        Mapping.Version = mapping.Version;
        Constants.SetAssetBundleVersion(mapping.Patch);
    }

    public uint GetAssetLocation(string package) =>
        Mapping.Packages.TryGetValue(package, out var info) ? info.LocationFlag ?? Constants.RES_IN_STREAMINGASSET
            : Constants.RES_IN_STREAMINGASSET;

    /// <summary>
    /// The file of a package: in the patch folder if the mapping says so and it is there, else built in. Null for a name that is none.
    /// </summary>
    string? PackageFile(string package)
    {
        if (GetAssetLocation(package) == Constants.RES_IN_PERSIST && Disk.Inside(Platform.PatchPath, package + suffix) is { } patched
            && File.Exists(patched)) return patched;
        return Disk.Inside(Platform.BaseAssetBundlePath, package + suffix);
    }
}
