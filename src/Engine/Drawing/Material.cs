using System.Numerics;

namespace Velmora.Engine;

/// <summary>
/// How a surface looks: a shader and its properties by name. Unknown names are ignored, with one message each.
/// </summary>
public sealed class Material : Asset
{
    readonly Dictionary<string, object> values = [];

    public Material() { }
    public Material(string shader) => Shader = shader;

    /// <summary>"Figure" draws everything solid; the others are told by <see cref="Shaders"/>.</summary>
    public string Shader { get; set; } = "Figure";
    /// <summary>Grows with every change, so that whoever draws with it knows when to draw anew.</summary>
    public int Version { get; private set; }

    public bool Has(string property) => values.ContainsKey(property) || Shaders.Knows(Shader, property);

    public float Number(string property) => Get<float>(property);
    /// <summary>A colour or any four numbers.</summary>
    public Vector4 Colour(string property) => Get<Vector4>(property);
    public Matrix4x4 Matrix(string property) => Get<Matrix4x4>(property);
    public Texture? Texture(string property) => values.GetValueOrDefault(property) as Texture;

    T Get<T>(string property) where T : struct =>
        values.GetValueOrDefault(property) is T value ? value : Shaders.Default(Shader, property) is T usual ? usual : default;

    public void Set(string property, float value) => Put(property, value);
    public void Set(string property, Vector4 value) => Put(property, value);
    public void Set(string property, Matrix4x4 value) => Put(property, value);
    public void Set(string property, Texture? value) => Put(property, value);

    void Put(string property, object? value)
    {
        if (!Shaders.Knows(Shader, property)) { Journal.WarnOnce($"Shader {Shader} has no property \"{property}\""); return; }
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

/// <summary>The shaders and the properties each one understands, with their values at rest.</summary>
public static class Shaders
{
    static readonly Dictionary<string, object> common = new()
    {
        ["_Color"] = Vector4.One, ["_MainTex"] = "", ["_UseGreyScale"] = 0f,
    };
    static readonly Dictionary<string, Dictionary<string, object>> known = new()
    {
        ["Figure"] = new(common)
        {
            // A hit shows the effect colour while this is above 0.
            ["_BeHited"] = 0f, ["_EffectColor"] = Vector4.One,
            // A dead figure burns away as the cutoff goes from 0 to 1.
            ["_BeDead"] = 0f, ["_AlphaCutoff"] = 0f,
            ["_RimColor"] = Vector4.Zero, ["_RimColor1"] = Vector4.Zero, ["_diffuse"] = "", ["_VertexOffset"] = 0f,
        },
        ["Glow"] = new(common) { ["_TintColor"] = Vector4.One },
        ["Sprite"] = common,
    };

    public static bool Exists(string shader) => known.ContainsKey(shader);
    public static bool Knows(string shader, string property) => (known.GetValueOrDefault(shader) ?? known["Figure"]).ContainsKey(property);
    internal static object? Default(string shader, string property) => (known.GetValueOrDefault(shader) ?? known["Figure"]).GetValueOrDefault(property);
}
