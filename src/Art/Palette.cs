using SkiaSharp;

namespace Velmora.Art;

/// <summary>The colours of the game that pictures use.</summary>
public static class Palette
{
    static SKColor Hex(string hex) => SKColor.Parse(hex);

    public static readonly SKColor Ink = Hex("081822"), Cream = Hex("FFFAD0"), Brass = Hex("F5B335"), Coral = Hex("E2482F");

    static readonly (SKColor, SKColor, SKColor)[] qualities =
    [
        (Hex("F4F7F2"), Hex("B9C7C8"), Hex("5E7278")), (Hex("B5F07A"), Hex("55BE4B"), Hex("1F6B3A")),
        (Hex("8FDCFF"), Hex("3A9BEB"), Hex("1D4C9A")),
        (Hex("E0A8FF"), Hex("A95BEF"), Hex("57268F")), (Hex("FFD27A"), Hex("FB8F25"), Hex("9A4310")),
        (Hex("FF9C8A"), Hex("EE3B3B"), Hex("8A1426")),
    ];

    /// <summary>The tones of a quality: 1 white, 2 green, 3 blue, 4 purple, 5 orange, 6 red.</summary>
    public static (SKColor Light, SKColor Base, SKColor Dark) Quality(int quality) => qualities[Math.Clamp(quality, 1, 6) - 1];
}
