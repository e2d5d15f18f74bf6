using System.Globalization;

namespace Velmora.Game;

public static class Format
{
    /// <summary>Fills {0}, {1} … A text that does not fit its arguments is shown as it is.</summary>
    public static string Fill(this string text, params ReadOnlySpan<object?> args)
    {
        if (args.Length == 0) return text;
        try { return string.Format(CultureInfo.InvariantCulture, text, args); }
        catch (FormatException) { return text; }
    }

    /// <summary>Seconds for which words stay that go by themselves: a child that reads slowly manages twelve letters in one.</summary>
    public static float ReadingTime(this string words, float least) => Math.Max(least, words.Length / 12f);
}
