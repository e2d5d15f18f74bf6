namespace Velmora.Game;

partial class UIUtility
{
    /// <summary>Fills a format with the values of a list. A format that does not suit them comes back as it is.</summary>
    public static string FormatString(string strFormat, LuaTable valsTbl) => strFormat.Fill([.. valsTbl.As<List<object>>()]);

    /// <summary>From "#RRGGBB" or "#RRGGBBAA", whatever follows; white when it is neither.</summary>
    public static Colour StringToColor(string? colorStr) =>
        colorStr is { Length: 7 or >= 9 } && Colour.TryParse("#" + colorStr[1..Math.Min(9, colorStr.Length)], out var colour)
            ? colour : Colour.White;

    /// <summary>From 0xRRGGBBAA.</summary>
    public static Colour IntToColor(uint intValue) =>
        new((intValue >> 24) / 255f, (intValue >> 16 & 255) / 255f, (intValue >> 8 & 255) / 255f, (intValue & 255) / 255f);

    /// <summary>Gives every bare colour tag the colour of a quality.</summary>
    public static string? TransformTextColorTag(string? text, int quality) =>
        text?.Replace("<color>", $"<color={FontColorInfo.Of(quality)}>");

    public static void SetTextColorWithShadow(Label? lbl, Colour clr)
    {
        if (!lbl.IsAlive()) return;
        lbl.Colour = clr;
        lbl.Node.Get<GradientWithShadow>()?.SetTopAndBottomColor(clr);
    }

    public static void SetFormatTextFieldValues(Node? t, string? path, string[] vals) => At<FormatTextField>(t, path)?.Show(vals);
    public static void SetFormatTextFieldValues(Node? t, string? path, LuaTable valsTbl) =>
        SetFormatTextFieldValues(t, path, [.. valsTbl.As<List<string>>()]);

    /// <summary>A field for a name takes no more letters than one may have, and says so.</summary>
    public static void LimitName(Field field, int longest)
    {
        field.Limit = longest;
        FillText(field.Hint, "", KeywordsMgr.T("NAME_HINT").Fill(longest));
    }

    /// <summary>From Monday 1 to Sunday 7.</summary>
    public static int GetDayofWeek() => TimeInfo.Weekday;
}

/// <summary>Keeps a format for the label beside it, so that code only has to hand over values.</summary>
[Scripted]
public sealed class FormatTextField : Component
{
    public string formatString { get; set; } = "";
    public string[]? args { get; set; }

    public void Show(string[] values) { args = values; ValidateArgs(); }
    public void ValidateArgs() { if (args is not null && Node.Get<Label>() is { } label) label.Text = formatString.Fill([.. args]); }
}
