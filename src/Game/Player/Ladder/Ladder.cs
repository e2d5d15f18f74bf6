namespace Velmora.Game;

/// <summary>The order in which the game opens: what is new since the captain was last told, and what comes next.</summary>
[Scripted]
public static class Ladder
{
    const int together = 4;

    // The level up to which everything has been announced.
    static readonly Stored<int> told = new("told_functions_{id}", 1);

    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>The captain's level from which a function is open.</summary>
    internal static int Level(FunctionItem item) =>
        item.UnLockCondition.Where(need => need.type == ConditionKind.PlayerLevel).Select(need => need.argument).DefaultIfEmpty(1).Max();

    /// <summary>What has opened and wasn't announced, lowest first: no more than fits on a page, and never half a level.</summary>
    internal static FunctionItem[] News()
    {
        var since = told.Value;
        var news = Player.FunctionOpen.AllData.Values.Where(item => Level(item) > since && Level(item) <= Player.Level && item.UnLocked()
            && !Found(item)).OrderBy(Level).ToArray();
        return [.. news.Take(together).Where(item => news.Length <= together || Level(item) < Level(news[together]))];
    }

    /// <summary>The captain has made use of it already.</summary>
    static bool Found(FunctionItem item) => item.ID switch
    {
        FunctionID.TeamPos4 => Player.TeamMembers.Length > 3,
        FunctionID.TeamPos5 => Player.TeamMembers.Length > 4,
        _ => false,
    };

    internal static void Tell(FunctionItem[] news) => told.Value = Math.Max(told.Value, news.Select(Level).DefaultIfEmpty(1).Max());

    /// <summary>All that is open is news again.</summary>
    internal static void Forget() => told.Value = 1;
    /// <summary>And none of it any more.</summary>
    internal static void TellAll() => told.Value = Player.Level;

    /// <summary>Announces what has opened. True when there was something.</summary>
    public static bool Announce()
    {
        // Somebody who comes from another device knows his harbour.
        if (!told.Exists) TellAll();
        Remind();
        if (News() is not { Length: > 0 } news || UIManager.Instance.ExistPage) return false;
        return UIManager.Instance.OpenPageWithRet(PAGE_ID_NEW_FUNCTION, Level(news[^1])) is not null;
    }

    /// <summary>A new level has been read, or a part of the news: what else has opened is told at once, wherever the captain is.</summary>
    internal static void Follow()
    {
        if (News() is { Length: > 0 } news) UIManager.Instance.OpenWhenIdle(PAGE_ID_NEW_FUNCTION, Level(news[^1]));
    }

    /// <summary>Once a day, to somebody who comes home: there is a gift.</summary>
    static void Remind()
    {
        if (!Player.FunctionOpen.CheckFunction(FunctionID.FirstGifts) || !WeekMarks.HasGift
            || !Player.AutoShowDoubleBackTime()) return;
        Player.SetShowDoubleBackTime();
        UIManager.Instance.MessagePopUp(KeywordsMgr.T("CITY_NEW_DAY"));
    }

    /// <summary>What opens next, with its level. At the end of the ladder it is what is best today.</summary>
    public static string Next() => Player.FunctionOpen.TryGetShowTip() is { } next
        ? KeywordsMgr.T("CITY_NEXT_OPENS").Fill(Level(next), next.Name) : KeywordsMgr.T($"TODAY_BEST_{TimeInfo.GameWeekday}");
}
