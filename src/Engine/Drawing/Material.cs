using System.Numerics;

namespace Velmora.Engine;

/// <summary>
/// How a surface looks: a shader and its properties by name. Unknown names are ignored, with one message each.
/// </summary>
[Scripted]
public sealed class Material : Asset
{
    readonly Dictionary<string, object> values = [];

    public Material(string shader = Shaders.Figure) => Shader = shader;

    /// <summary>One of <see cref="Shaders"/>; an unknown one changes nothing.</summary>
    public string Shader { get; set { if (Shaders.Exists(value)) { field = value; Version++; } } } = Shaders.Figure;
    /// <summary>Grows with every change, so that whoever draws with it knows when to draw anew.</summary>
    public int Version { get; private set; }

    public bool Has(string property) => Shaders.Usual(Shader, property) is not null;

    public float Number(string property) => Get<float>(property);
    /// <summary>A colour or any four numbers.</summary>
    public Vector4 Colour(string property) => Get<Vector4>(property);
    public Texture? Texture(string property) => values.GetValueOrDefault(property) as Texture;

    T Get<T>(string property) where T : struct =>
        values.GetValueOrDefault(property) is T value ? value : Shaders.Usual(Shader, property) is T usual ? usual : default;

    public void Set(string property, float value) => Put(property, value);
    public void Set(string property, Vector4 value) => Put(property, value);
    public void Set(string property, Texture? value) => Put(property, value);

    void Put(string property, object? value)
    {
        if (!Has(property)) { Journal.WarnOnce($"Shader {Shader} has no property \"{property}\""); return; }
        if (value is null) values.Remove(property); else values[property] = value;
        Version++;
    }

    /// <summary>Where the main texture begins, as a share of its size.</summary>
    public Vector2 Offset { get; set { field = value; Version++; } }

    /// <summary>A material of its own with the same values.</summary>
    public Material Copy()
    {
        var copy = new Material(Shader) { Name = Name, Offset = Offset };
        foreach (var (property, value) in values) copy.values[property] = value;
        return copy;
    }
}

/// <summary>Materials that need no file.</summary>
public static class Materials
{
    /// <summary>What a renderer has until it gets another.</summary>
    public static readonly Material Usual = new() { Name = "Usual" };
}

/// <summary>The shaders by name, with the properties each understands and their values at rest.</summary>
public static class Shaders
{
    public const string Figure = "Figure", Picture = "Picture", Water = "FX/SimpleWater";

    static readonly Vector4 half = new(0.5f, 0.5f, 0.5f, 1);

    static readonly Dictionary<string, object> figure = new()
    {
        // Half strength shows the colours of the mesh as they are.
        ["_Color"] = half, ["_MainTex"] = none, ["_diffuse"] = none, ["_UseGreyScale"] = 0f,
        // A hit shows the effect colour while this is above 0.
        ["_BeHited"] = 0f, ["_EffectColor"] = Vector4.One,
        // The dead fade as the cutoff sinks.
        ["_BeDead"] = 0f, ["_AlphaCutoff"] = 1f,
        ["_RimColor"] = Vector4.Zero, ["_RimColor1"] = Vector4.Zero, ["_VertexOffset"] = Vector4.Zero,
        // Water glitters where this light falls.
        ["_WorldLightDir"] = Vector4.Zero,
    };
    static readonly Dictionary<string, object> picture = new() { ["_Color"] = Vector4.One, ["_MainTex"] = none, ["_UseGreyScale"] = 0f };
    const string none = "";

    static readonly Dictionary<string, Dictionary<string, object>> known = new()
    {
        [Figure] = figure, ["Custom/DoubleRimLight"] = figure,
        [Water] = new(figure)
        {
            ["WaveSpeed"] = Vector4.Zero, ["_WaveScale"] = 1f, ["_WaveOffset"] = Vector4.Zero, ["_WaveScale4"] = Vector4.One,
            ["_FresnelFactor"] = 0f,
        },
        [Picture] = picture, ["Custom/MaskGrey"] = picture, ["Sprites/RectMask"] = picture,
    };

    public static bool Exists(string shader) => known.ContainsKey(shader);
    internal static object? Usual(string shader, string property) => known[shader].GetValueOrDefault(property);
}
