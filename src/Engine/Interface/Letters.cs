using System.Globalization;

namespace Velmora.Engine;

/// <summary>
/// What people see as one letter may be many characters: an emoji of a family has eleven. Whatever players write is cut between letters.
/// </summary>
public static class Letters
{
    /// <summary>As many letters of the beginning as there is room for.</summary>
    public static string Beginning(this string text, int room) => text.Length <= room ? text : text[..Start(text, room)];

    /// <summary>As many letters of the end as there is room for.</summary>
    public static string Ending(this string text, int room)
    {
        var from = text.Length - room;
        if (from <= 0) return text;
        return text[(Start(text, from) is var start && start < from ? End(text, start) : from)..];
    }

    /// <summary>Where the letter begins that stands at this place.</summary>
    internal static int Start(string text, int place)
    {
        var start = 0;
        while (start < place && End(text, start) is var next && next <= place) start = next;
        return start;
    }

    /// <summary>Where a letter ends that begins here.</summary>
    internal static int End(string text, int start) => start + StringInfo.GetNextTextElementLength(text, start);
}
