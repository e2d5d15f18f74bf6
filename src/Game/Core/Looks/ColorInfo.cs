namespace Velmora.Game;

/// <summary>The colours of names, numbers and outlines.</summary>
[Scripted]
public static class ColorInfo
{
    public static string transparent = "#ffffff00", black = "#000000ff", white = "#fffad0", brown = "#614323FF", green = "#a8ee39",
        blue = "#39caee", purple = "#a863c8",
        orange = "#e4ab3e", red = "#f43e35", grayYellow = "#CC9433FF", yellow = "#fbdb54";

    /// <summary>From quality 1 to 6.</summary>
    public static string[] rank = [white, green, blue, purple, orange, red];
    /// <summary>Of ship parts: two qualities share a colour.</summary>
    public static string[] shipRank = [.. rank.SelectMany(colour => new[] { colour, colour })];

    public static string shipTradeOtherPeople = "#dac7aaff", shipTradeRobMePeople = "#e12a0cff";
    public static string trainingPirate = "#e85344ff", trainingSeaMonster = "#28cb7dff", trainingSavage = "#e8ae4eff",
        trainingNavy = "#55a4e8ff";

    public static Colour whiteOutLine = Of(46, 46, 46), greenOutLine = Of(28, 43, 26), blueOutLine = Of(26, 30, 43),
        purpleOutLine = Of(37, 28, 42), orangeOutLine = Of(43, 30, 26);
    public static Colour[] outLineColor = [whiteOutLine, greenOutLine, blueOutLine, purpleOutLine, orangeOutLine];
    public static Colour DisActiveGemAttrOutline = Of(55, 25, 14), ActiveGemAttr = Of(255, 252, 222), DisActiveGemAttr = Of(172, 169, 132);

    /// <summary>The text in the colour of a quality; beyond 1 and 6 in that of the last one.</summary>
    public static string QualityString(string s, int quality) => $"<color={rank[Math.Clamp(quality, 1, 6) - 1]}>{s}</color>";

    static Colour Of(int red, int green, int blue) => new(red / 255f, green / 255f, blue / 255f);
}

/// <summary>The colours of item names.</summary>
public static class FontColorInfo
{
    public const string White = "#ffffff", Black = "#000000", Green = "#a8ee39", Red = "#f43e35", Blue = "#39caee", Purple = "#a863c8",
        Orange = "#e4ab3e", Normal = "#2A1B04", Yellow = "#fbdb54";
    /// <summary>From quality 1 to 6.</summary>
    public static readonly string[] ColorQualitiy = [White, Green, Blue, Purple, Orange, Red];
    public static string Of(int quality) => ColorQualitiy[Math.Clamp(quality, 1, 6) - 1];
    internal static string Coloured(string text, string colour) => $"<color={colour}>{text}</color>";
}

/// <summary>The sprites of the common buttons.</summary>
public static class CommonAtlasInfo
{
    public const string NewCommonPackageName = "res/atlas_newcommon", NewButtonNormal = "btn_normal", NewButtonRed = "btn_red",
        NewButtonYellow = "btn_yellow", NewButtonGrey = "btn_grey";
}

/// <summary>What table rows say that differ by platform.</summary>
public static class PlatformType
{
    public const int ForNone = -1, ForEditor = 0, ForAndroid = 1, ForIos = 2;
}
