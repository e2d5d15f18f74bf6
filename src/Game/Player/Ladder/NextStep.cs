namespace Velmora.Game;

/// <summary>What is worth doing now: a symbol, a few words and the page on which it is done.</summary>
[Scripted]
public sealed record Step(string Icon, string Text, int Page);

/// <summary>
/// Tells a captain in one look how to go on. What is quickly done comes first, then the story, then what fills the time until it goes on.
/// </summary>
[Scripted]
public static class NextStep
{
    // The last two are pages of the scripts.
    const int common = SceneData.SCENE_TYPE_COMMON, places = 5, chalkboard = 616, secondDay = 5033;
    // So many stages long nothing leads away from the story.
    const int firstStages = 3;

    static LocalPlayerInfoData Player => GameMgr.Player;
    static string T(string key, params ReadOnlySpan<object?> values) => KeywordsMgr.T(key).Fill(values);
    static bool Open(int function) => Player.FunctionOpen.CheckFunction(function);

    /// <summary>Null while the chapters are not known.</summary>
    public static Step? Find()
    {
        if (Player.SceneMgr.GetSceneCount(common) == 0) return null;
        var (story, stage) = Story();
        if (Player.SceneMgr.Lost && Growth() is { } help) return help;
        return stage && Player.SceneMgr.CommonTurn <= firstStages ? story : Errand() ?? story;
    }

    /// <summary>What makes a crew stronger at once.</summary>
    static Step? Growth() => RedPointMgr.Lit(ERD_TEAM_TOP) ? new("sword", T("CITY_NEXT_WEAR"), PAGE_ID_DUNGEON_SELECT_TEAM)
        : RedPointMgr.Lit(ERD_FELLOW_TOP) || Array.Exists(Player.TeamMembers, hero => RedPointMgr.Lit(ERD_FELLOW_ITEM_LIST_GREW, hero.ID))
        ? new("crew", T("CITY_NEXT_HERO"), PAGE_ID_FELLOW)
        : Open(FunctionID.Tavern) && RedPointMgr.Lit(ERD_MAIN_CITY_BUILDING_PUB)
        ? new("food", T("CITY_NEXT_TAVERN"), PAGE_ID_DRAW_CARD) : null;

    static Step? Errand()
    {
        if (Player is { GotVorn: false, PlayerRegisterTime: > 0, VornBackTime: <= 0 }) return new("crew", T("VORN_WAITS"), secondDay);
        if (Open(FunctionID.FirstGifts) && WeekMarks.HasGift) return new("gift", T("GIFT_WAITS"), PAGE_ID_SIGN_IN);
        if (UrsinaCard.Instance.Round > 0 && Open(FunctionID.SortingTable)) return new("scroll", T("SORT_OPEN"), UISortingTablePage.Id);
        if (Enumerable.Range(0, places).Any(place => RedPointMgr.Lit(ERD_TEAM_BATTLE_TEAM, place)))
            return new("crew", T("CITY_NEXT_TEAM"), PAGE_ID_DUNGEON_SELECT_TEAM);
        if (Open(FunctionID.Task) && RedPointMgr.Lit(ERD_TASK_TOP)) return new("quest", T("CITY_NEXT_CLAIM"), chalkboard);
        if (RedPointMgr.Lit(ERD_EMAIL_TOP)) return new("mail", T("CITY_NEXT_MAIL"), PAGE_ID_MAIL);
        return null;
    }

    /// <summary>The next stage, or what to do until it can be played.</summary>
    internal static (Step Step, bool IsStage) Story()
    {
        var scenes = Player.SceneMgr;
        var chapter = scenes.GetSceneItem(common, scenes.GetLastSceneID());
        var next = chapter?.GetDungeonByTurn(scenes.CommonTurn);
        if (next is not null && Player.CurrentStamina >= next.Stamina)
            return (new("compass", T("CITY_NEXT_STAGE", chapter!.Id % 100, chapter.GetDungeonIndex(next.Id) + 1, next.Name),
                PAGE_ID_DUNGEON_SCENE), true);
        // What fills the time, as soon as there is something.
        var today = Open(FunctionID.CoinResourceDungeon) ? PAGE_ID_DAILY_ACTIVITY : next is null ? PAGE_ID_DUNGEON_SCENE
            : PAGE_ID_BUY_STAMINA;
        if (next is not null) return (new("wind", T("CITY_NEXT_WIND"), today), false);
        var number = (chapter?.Id ?? 0) % 100 + 1;
        if (DataTableMgr.Instance.GetSceneSettingTable((chapter?.Id ?? 0) + 1) is not { } after)
            return (new("star", T("CITY_NEXT_TODAY"), today), false);
        if (after.LowLevel <= Player.Level) return (new("compass", T("CITY_NEXT_CHAPTER", number), PAGE_ID_DUNGEON_SCENE), true);
        return (CanRise ? new("compass", T("CITY_NEXT_RISE", after.LowLevel), PAGE_ID_DUNGEON_SCENE)
            : new("wind", T("CITY_NEXT_WIND"), today), false);
    }

    /// <summary>He has wind to win an old stage again. Nothing on Today brings the captain levels.</summary>
    internal static bool CanRise => Player.MaxExp > 0
        && Player.SceneMgr.GetSceneItem(common, SceneData.FirstChapter)?.DungeonItems is [{ HasPassed: > 0 } won, ..]
        && Player.CurrentStamina >= won.Stamina;
}
