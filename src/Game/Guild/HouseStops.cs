using System.Collections;

namespace Velmora.Game;

/// <summary>The tour of the guild's houses, for a captain who sits down at somebody else's table.</summary>
static class HouseStops
{
    const int place = 3500;
    static UIManager Pages => UIManager.Instance;
    static GuildItem? Guild => GameMgr.Player.GuildMgr.CurGuildItem;

    /// <summary>Through the door of a house, as a player would.</summary>
    static IEnumerator Enter(string house, int page)
    {
        if (Hand.IsLost) yield return Hand.Home();
        while (Pages.CurrentPage is not { PageID: PAGE_ID_GUILD, IsShow: true })
        {
            if (Pages.CurrentPage is { PageID: not PAGE_ID_GUILD } top) top.Close();
            else if (Pages.CurrentPage is null) Pages.OpenPage(PAGE_ID_GUILD);
            yield return Wait.Seconds(0.3f);
        }
        yield return Hand.Tap($"{houses}/{house}");
        yield return Hand.See(page);
        yield return Wait.Seconds(1.5f);
    }

    const string sit = "GuildJoin/Mask/List/GuildInfo0/BtnRequest", houses = "GuildHallUIPage/GrpBuildings";
    /// <summary>Whoever sits at a table already sees no others.</summary>
    [Stop(place, "tables")] internal static IEnumerator Tables() =>
        Hand.FromPage(PAGE_ID_GUILD, GameMgr.Player.GuildID == 0 ? sit : houses);
    [Stop(place + 1, "sat-down")] internal static IEnumerator Join() =>
        Hand.Follow(2, GameMgr.Player.GuildID == 0 ? [sit, houses] : [houses]);
    /// <summary>The same cove after some months of gifts.</summary>
    [Stop(place + 30, "four-months")]
    internal static IEnumerator Grown()
    {
        const int everything = 8100;
        yield return Enter("Mission", PAGE_ID_GUILD_TASK);
        Pages.CurrentPage!.Close();
        yield return Wait.Seconds(1.5f);
        foreach (var building in Guild!.BuildingData.Buildings) building.SetInfo(everything);
        EventMgr.Raise(EID_Get_Building_Info, 0);
        yield return Wait.Seconds(0.5f);
    }
    [Stop(place + 31, "back-door")] internal static IEnumerator BackDoor() => Enter("Shop", PAGE_ID_SHOP);
    [Stop(place + 2, "company")] internal static IEnumerator Company() => Enter("MemberHall", PAGE_ID_MANAGE_MEMBER);
    /// <summary>Late in the week, when two of everybody's tasks are done and one of his own.</summary>
    [Stop(place + 3, "board-all")]
    internal static IEnumerator Board()
    {
        yield return Enter("Mission", PAGE_ID_GUILD_TASK);
        foreach (var task in Guild!.HonourGuildTask.Take(2))
        {
            task.CurValue = task.Target;
            Guild.EffortValue += task.Score;
        }
        foreach (var (score, chest) in Guild.HonourBoxs) if (score <= Guild.EffortValue) chest.State = BoxData.BoxCanOpen;
        Guild.HonourBoxs.Values.First().State = BoxData.BoxOpening;
        EventMgr.Raise(EID_GUILD_GUILD_TASK_FRESH, 0);
        yield return Wait.Seconds(0.5f);
    }
    [Stop(place + 4, "board-own")]
    internal static IEnumerator Own()
    {
        yield return Hand.Press(1.2f, "GuildQuestUIPage/GrpTap/Tab1");
        var done = Guild!.HonourPersonalTask[0];
        done.CurValue = done.Target;
        EventMgr.Raise(EID_GUILD_PERSONAL_TASK_FRESH, 0);
        yield return Wait.Seconds(0.5f);
    }
    [Stop(place + 5, "board-hall")] internal static IEnumerator OfTheHall() => Hand.Press(1.2f, "GuildQuestUIPage/GrpTap/Tab3");
    [Stop(place + 10, "yard")] internal static IEnumerator Yard() => Enter("TrainingCamp", PAGE_ID_GUILD_TRAIN_CAMP);
    [Stop(place + 11, "yard-choose")]
    internal static IEnumerator Choose() => Hand.Press(2.4f, "Mid/GrpSFellow/BG/Mask/List/Item0/NoHero/Plus");
    [Stop(place + 12, "yard-partners")]
    internal static IEnumerator Partners()
    {
        yield return Hand.Press(1.2f, "GuildChangeUIPage/ImgFrame/Right/Sparring");
    }
    [Stop(place + 13, "yard-ready")]
    internal static IEnumerator Ready()
    {
        while (Pages.CurrentPage is not { PageID: PAGE_ID_TRAINING_FELLOW_CHANGE })
        {
            Pages.CurrentPage?.Close();
            yield return Wait.Seconds(0.3f);
        }
        yield return Hand.Press(1.2f, "GuildChangeUIPage/ImgFrame/Mask/List/Item0/GrpFellow");
    }
    [Stop(place + 15, "yard-help")]
    internal static IEnumerator Help()
    {
        while (Pages.CurrentPage is not { PageID: PAGE_ID_GUILD_TRAIN_CAMP })
        {
            Pages.CurrentPage?.Close();
            yield return Wait.Seconds(0.3f);
        }
        yield return Hand.Press(1.2f, "GuildTrainUIPage/Bottom/Speed");
        for (var helped = 0; helped < 3; helped++) yield return Hand.Press(0.5f, $"Scroll/List/Member{helped}/Image/FellowBG/BtnSpeed");
        yield return Wait.Seconds(5);
    }

    [Stop(place + 20, "hall-depths")] internal static IEnumerator Depths() => Enter("Scene", PAGE_ID_GUILD_INSTANCE_OPEN);
    [Stop(place + 21, "hall")]
    internal static IEnumerator Hall()
    {
        yield return Hand.Tap("ImgOpenBG/BtnOK");
        yield return Hand.See(PAGE_ID_GUILD_INSTANCE_GO);
        yield return Wait.Seconds(1.5f);
    }
    [Stop(place + 22, "hall-room")] internal static IEnumerator Room() => Hand.Press(1.2f, "GrpLevelSet/Grplevel0");
    [Stop(place + 23, "hall-fight", 60)]
    internal static IEnumerator Fight()
    {
        yield return Hand.Tap("GrpPopup/GrpThreat/BtnFighting");
        yield return Hand.Tap("GrpHeroListBattle/BtnBattleBegain");
        yield return Hand.Fighting(3);
    }
    [Stop(place + 24, "hall-end", 200)] internal static IEnumerator Ended() => Hand.Follow("GuildDungeonUIPage/GrpPopup/GrpEniding");
    [Stop(place + 25, "hall-after")] internal static IEnumerator After() => Hand.Press(1.2f, "GuildDungeonUIPage/BtnBack");
    /// <summary>By the evening the others have been there too.</summary>
    [Stop(place + 26, "hall-harm")]
    internal static IEnumerator Harm()
    {
        yield return Hand.Press(1.2f, "GrpForm/BtnHarmRanking");
        var hall = Guild!.GulidDungeons.First(hall => hall.HarmRank.Count > 0);
        var best = Guild.AllMember.OrderByDescending(member => member.CombatPower).Take(6).ToArray();
        var (own, at) = (hall.HarmRank[0].Harm, Math.Max(Array.FindIndex(best, member => member.ID == GameMgr.Player.ID), 0));
        hall.HarmRank = [.. best.Select((member, place) => new HarmRankItem
        {
            Rank = place + 1, Player = member.ID, Harm = own * (26 - place * 3) / (26 - at * 3), Nick = member.Name,
            Level = member.Level, IconId = member.IconId, FramId = member.FrameId,
        })];
        hall.CurrentRoom!.Schedule = 4500;
        EventMgr.Raise(EID_GET_GUILD_DUNGEON_INFO, 0);
        EventMgr.Raise(EID_GET_GUILD_DUNGEON_RANK, 0);
    }
}
