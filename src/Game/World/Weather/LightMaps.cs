namespace Velmora.Game;

// Light that somebody has baked into pictures, for props that name one. The scenes of this game have theirs in their points.
partial class SceneSetting
{
    /// <summary>Colours and directions, by the index of the light map.</summary>
    public Texture?[] lightMaps { get; set; } = [];
    public Texture?[] nearLightMaps { get; set; } = [];

    void PutLightMaps()
    {
        var count = Math.Max(lightMaps.Length, nearLightMaps.Length);
        if (count > 0) World.Drawing.LightMaps =
            [.. Enumerable.Range(0, count).Select(i => (lightMaps.ElementAtOrDefault(i), nearLightMaps.ElementAtOrDefault(i)))];
    }
}

/// <summary>Several skies with their baked light, by name.</summary>
[Scripted]
public sealed partial class SceneLightmapCfg : Component
{
    public sealed record stLightmapCfg(string type, Material? skyMat, Air? lightProbes, Texture[] lightMappingTextures);

    public List<stLightmapCfg> lightmapCfgs { get; } = [];

    stLightmapCfg? Of(string type) => lightmapCfgs.Find(known => known.type == type);

    /// <summary>A second one of the same name replaces the first.</summary>
    public void AddSkyMat(string type, Material? skyMat, Air? probes, Texture[] textures)
    {
        var (place, added) = (lightmapCfgs.FindIndex(known => known.type == type), new stLightmapCfg(type, skyMat, probes, textures));
        if (place < 0) lightmapCfgs.Add(added); else lightmapCfgs[place] = added;
    }

    public void ApplySettingByType(string type)
    {
        if (Of(type) is not { } wanted) return;
        if (wanted.skyMat is not null) foreach (var sky in World.Scenes.All<Sky>()) sky.SharedMaterial = wanted.skyMat;
        if (wanted.lightProbes is { } air) World.Drawing.Air = air;
        if (wanted.lightMappingTextures is { Length: > 0 } maps)
            World.Drawing.LightMaps = [.. maps.Select(map => ((Texture?)map, (Texture?)null))];
    }
}

/// <summary>What a maker notes about baked light.</summary>
public sealed partial class LightmapPath : Component
{
    public string type { get; set; } = "";
    public Material? skyMat { get; set; }
}
