using System.Numerics;

namespace Velmora.Art;

/// <summary>What a surface looks like: a colour, how shiny it is and how much it glows by itself (both 0 to 1).</summary>
public readonly record struct Paint(Vector3 Colour, float Shine = 0, float Glow = 0)
{
    public static Paint Hex(uint rgb, float shine = 0, float glow = 0)
    {
        var colour = new Vector3((rgb >> 16) & 255, (rgb >> 8) & 255, rgb & 255) / 255f;
        return new Paint(colour, shine, glow);
    }

    /// <summary>A darker and slightly cooler version, for seams, soles and linings.</summary>
    public Paint Darker(float amount = 0.35f)
    {
        var shade = Colour * new Vector3(1 - amount, 1 - amount * 0.95f, 1 - amount * 0.8f);
        return this with { Colour = shade };
    }

    public Paint Lighter(float amount = 0.25f) => this with { Colour = Vector3.Lerp(Colour, Vector3.One, amount) };

    public Paint Mix(Paint other, float amount) => this with { Colour = Vector3.Lerp(Colour, other.Colour, amount) };
}
