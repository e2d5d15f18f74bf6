namespace Velmora.Engine;

/// <summary>The named layers of nodes. Cameras, lights and rays choose by masks of them.</summary>
public static class Layers
{
    static readonly string?[] names = new string?[32];

    /// <summary>Gives a number its name. The game does this once, at its start.</summary>
    public static void Name(int layer, string name) => names[layer] = name;
    public static string NameOf(int layer) => (uint)layer < 32 ? names[layer] ?? "" : "";
    /// <summary>The number of a layer, -1 when no layer has that name.</summary>
    public static int Number(string name) => Array.IndexOf(names, name);
    /// <summary>The mask of these layers; unknown names count for nothing.</summary>
    public static int Mask(params ReadOnlySpan<string> layers)
    {
        var mask = 0;
        foreach (var layer in layers) if (Number(layer) is >= 0 and var number) mask |= 1 << number;
        return mask;
    }
}
