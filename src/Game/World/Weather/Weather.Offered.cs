namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class LightmapPath
{
    public Colour ambientColor { get; set; }
    public float ambientIntensity { get; set; }
    public float indirectIntensity { get; set; }
    public float bounceBoost { get; set; }
}

partial class SceneLightmapCfg
{
    public Material? GetSkyMat(string type) => Of(type)?.skyMat;
    public Air? GetLightProbesSetting(string type) => Of(type)?.lightProbes;
}

// What a maker takes over from the scene and from a material that he likes.
partial class SceneSetting
{
    public void RetrieveCurrentRenderSettings() => renderSettings = scene.Now;
    public void RetrieveMaterialShaderSettting(Material m, string[] names, ShaderArg[] types) => shaderConfig = Taken(m, names, types);
    public void RetriveHighMaterialShaderSetting(Material m, string[] names, ShaderArg[] types) =>
        highShaderConfig = Taken(m, names, types);

    private protected static SceneLook? Present => Top?.scene;

    public enum ShaderArg { Float, Colour }

    static ShaderConfig Taken(Material m, string[] names, ShaderArg[] types)
    {
        var config = new ShaderConfig { name = m.Shader };
        foreach (var (name, type) in names.Zip(types))
            if (type == ShaderArg.Float) config.floatArgs[name] = m.Number(name);
            else if (m.Colour(name) is var c) config.colorArgs[name] = new(c.X, c.Y, c.Z, c.W);
        return config;
    }
}

partial class PrefabSceneSetting
{
    public new static SceneRenderSettings? RetrieveCurrentRenderSettings() => Present?.Now;
    /// <summary>Until something changes the look again.</summary>
    public static void SetRenderSettings(SceneRenderSettings settings) => Present?.Show(settings);
}
