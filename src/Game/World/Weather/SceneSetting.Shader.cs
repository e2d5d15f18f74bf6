using System.Numerics;

namespace Velmora.Game;

/// <summary>A shader and values of its properties; in data "Figure _RimColor=#2c4058 _BeHited=0.2".</summary>
public sealed class ShaderConfig
{
    public string name { get; set; } = "";
    public Dictionary<string, float> floatArgs { get; } = [];
    public Dictionary<string, Colour> colorArgs { get; } = [];

    public static ShaderConfig Parse(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var config = new ShaderConfig { name = parts[0] };
        foreach (var part in parts.Skip(1))
        {
            if (part.Split('=') is not [var property, var value]) throw new FormatException($"\"{part}\" has no value");
            if (Colour.TryParse(value, out var colour)) config.colorArgs[property] = colour;
            else config.floatArgs[property] = float.Parse(value, System.Globalization.CultureInfo.InvariantCulture);
        }
        return config;
    }

    public void Apply(Material material)
    {
        material.Shader = name;
        foreach (var (property, value) in floatArgs) material.Set(property, value);
        foreach (var (property, value) in colorArgs) material.Set(property, new Vector4(value.R, value.G, value.B, value.A));
    }
}

partial class SceneSetting
{
    const int middling = 3;

    /// <summary>How models look that come into the scene, and how on the highest graphic level.</summary>
    public ShaderConfig? shaderConfig { get; set; }
    public ShaderConfig? highShaderConfig { get; set; }

    ShaderConfig? Config => (World.Platform.Device.Quality > middling ? highShaderConfig ?? shaderConfig : shaderConfig) is { } config
        && Shaders.Exists(config.name) ? config : null;

    /// <summary>Gives a material the look that the scene wants; false when it wants none.</summary>
    public bool SetConfigShader(Material material)
    {
        Config?.Apply(material);
        return Config is not null;
    }

    /// <summary>Gives a model the look that the scene wants; false when it wants none.</summary>
    public bool SetConfigShader(Node t, bool skinOnly)
    {
        if (Config is not { } config) return false;
        if (!skinOnly) foreach (var prop in t.Below<Prop>()) config.Apply(prop.Material);
        foreach (var figure in t.Below<Figure>(inactive: true)) config.Apply(figure.Material);
        return true;
    }
}
