namespace Velmora.Game;

/// <summary>
/// A place in a list: the first three on gold, silver and bronze, the best ones in letters, all others as a plain number.
/// </summary>
static class Places
{
    public const int Medals = 3;
    const int lettered = 10;

    public static void Ground(Picture? row, int place) =>
        Looks.Put(row, "res/atlas_arenalist", $"arena_rankbg_{Math.Min(place, Medals + 1)}", null);

    /// <param name="row">Holds the picture of the letters and the label of the
    /// number; one of them is shown, and none for a place below 1.</param>
    /// <param name="last">The last place in letters.</param>
    public static void Fill(Node? row, int place, string letters = "ImgRank", string number = "LblRank", int last = lettered)
    {
        var best = place > 0 && place <= last;
        row?.Find(letters)?.Active = best;
        row?.Find(number)?.Active = place > last;
        row?.Find<Label>(number)?.Text = $"{place}";
        if (best) UIUtility.FilleGuildRankImg(row?.Find<Picture>(letters),
            "arena_num_" + place switch { 1 => "1st", 2 => "2nd", 3 => "3rd", _ => $"{place}" });
    }

    /// <summary>
    /// A place as the prizes group it: "4-10" or "2", and behind the last of them only that.
    /// </summary>
    public static string Told(int place, IEnumerable<PrizeBand> bands)
    {
        if (place < 1) return KeywordsMgr.T("ADVENTURE_SHOW_SELF_NOT_RANK");
        var last = 0;
        foreach (var band in bands)
        {
            if (band.Holds(place)) return band.First == band.Last ? $"{place}" : $"{band.First}-{band.Last}";
            last = Math.Max(last, band.Last);
        }
        return place > last ? KeywordsMgr.T("MSG_RANK_AFTER_MAX").Fill(last) : $"{place}";
    }
}
