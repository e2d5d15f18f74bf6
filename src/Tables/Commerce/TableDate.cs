using System.Globalization;

namespace Velmora.Tables;

/// <summary>Dates in tables: 14 digits from the year to the second. Those that begin with the month hold for every year.</summary>
public static class TableDate
{
    const int dated = 14;

    /// <summary>An empty text is the beginning of time.</summary>
    /// <param name="year">For dates without one.</param>
    public static DateTime Read(string? text, int year) => string.IsNullOrEmpty(text) ? default
        : Find(text, year) ?? throw new FormatException($"\"{text}\" is no date of the form yyyyMMddHHmmss");

    public static DateTime? Find(string? text, int year) =>
        DateTime.TryParseExact(text?.Length < dated ? $"{year:0000}{text}" : text?[..dated], "yyyyMMddHHmmss",
            CultureInfo.InvariantCulture, DateTimeStyles.None, out var time)
            ? time : null;

    /// <summary>Below 0 while the moment lies ahead. An unreadable one counts as passed.</summary>
    public static int Compare(DateTime now, string? text) =>
        string.IsNullOrEmpty(text) ? now.CompareTo(default) : Find(text, now.Year) is { } time ? now.CompareTo(time) : 1;
}
