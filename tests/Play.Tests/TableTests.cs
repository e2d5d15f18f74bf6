using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Two captains at one table: what one does, the other sees without asking.</summary>
public sealed class TableTests() : Playing(level: 60)
{
    const int ballroom = 1, ankleDeep = 80001, makeKeeper = 13, table = 1;

    static GuildItem Guild => Player.GuildMgr.CurGuildItem!;
    static GuildDungeonItem? Hall => Guild.GulidDungeons.Find(hall => hall.Type == ballroom);

    [Fact]
    public void WhoeverLeftAGuildLastEveningReadsHowLongHerOwnHasToWait()
    {
        BeginAs("Wren");
        var left = (long)TimeSync.ServerTimeSeconds - 25 * 1800;
        WhileAway(role =>
        {
            (role["record"]["credits"], role["record"]["alliance"]) = (0, JsonValue.List(0, "", 0, left));
            role["guild"] = new() { ["id"] = 0, ["left"] = left, ["asked"] = JsonValue.List(), ["honour"] = 0 };
        });
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildUIPage/TabAll/Tab2"),
            Hand.Write("GuildCreate/GrpGuildName/ImgNameBG/Name", "Whelks"), Hand.Tap("GuildCreate/BtnFresh"),
            Until(() => Toasted("You can join or found a guild in 11:") > 0));
        Assert.Empty(Failures);
    }

    [Fact]
    public void APatronFoundsAGuildAndLetsSomebodyIn()
    {
        BeginAs("Wilma");
        WhileAway(role => (role["record"]["vip_level"], role["record"]["credits"]) = (3, 600));
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildUIPage/TabAll/Tab2"),
            Hand.Write("GuildCreate/GrpGuildName/ImgNameBG/Name", "Whelks"));
        // A founder may choose an emblem to which a guild could change only later, and it can be dyed from the first day on.
        for (var step = 0; step < 5; step++) Play(Hand.Tap("GrpGuildLogo/Emblem/Btn_ Right"));
        Play(Hand.Tap("GuildCreate/BtnFresh"), Hand.Tap("GrpFrame/BtnOK"),
            Hand.See("GuildHallUIPage/GrpBuildings"), Until(() => Player.GuildMgr.CurGuildItem is { MemberNum: 1 }));
        Assert.Equal(("Whelks", 100, GuildMemberData.Pos_Boss), (Guild.Name, Player.Credit, Guild.CurrentMember.Position));

        // The board of a new guild is read at once: it may light a dot at the door.
        Play(Until(() => Guild.HonourPersonalTask.Count > 0 && Guild.TrainingData.GuildTrainingInfos.Count > 0));

        // Another colour, from the guild's papers.
        const int blue = 105;
        Play(Hand.Tap("GuildInfoOn/BtnPapers"), Hand.Tap("GrpLogoSet/ImgNowBG/ImgFrame"),
            Hand.Tap("GuildBadgeUIPage/ImgFrame/Mask/List/Item4"), Hand.Tap("GrpLogoSet/ImgNowBG/BtnOK"),
            Until(() => Guild.ColorId == blue), Hand.See("GuildHallUIPage/GrpBuildings"));

        // The guild's own shop is new, and sells only what needs no larger one.
        const string goods = "GridItemContent/shopItem";
        UIManager.Instance.OpenOverlapPage(UIPageIDs.PAGE_ID_SHOP, new() { ["shopType"] = ShopData.TypeGuild });
        Play(Hand.See(goods + 0));
        foreach (var (place, good) in Player.Shop.GetShopItems(ShopData.TypeGuild)!.Index())
        {
            var level = Tables.DataTableMgr.Instance.GetAllianceShopItemConditionTable(good.ShopItemID)?.ShopBuildLevel ?? 1;
            if (Hand.Find($"{goods}{place}/BtnBuy")?.Get<Button>() is { } buy) Assert.Equal(level <= 1, buy.Interactable);
        }
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_SHOP);

        // Somebody knocks, and whoever looks at the door sees it.
        Play(Until(() => Guild.RequestSetGuild(GuildItem.SET_TYPE_LIMITE, GuildItem.JoinTypeLimite, 5) == 0),
            Until(() => Guild.JoinType == GuildItem.JoinTypeLimite));
        using var ottie = Meet("Ottie");
        var other = ottie.Record.Long("id");
        // The list of captains has a pot of paint as well.
        Play(Hand.Tap("GrpBuildings/MemberHall"), Hand.Tap("GrpMember/GuildInfoOn/BtnChange"),
            Hand.Tap("GrpLogo/ImgFrame/Color/Btn_ Right"), Hand.Tap("GrpLogo/ImgFrame/BtnGO"), Until(() => Guild.ColorId == blue + 1));
        Play(Hand.Tap("GrpBottom/BtnApply"), Hand.See("GrpApply/ImgFrame/LblNothing"));
        ottie.Call("alliance_req", Guild.Id);
        Play(Until(() => Hand.Find("GrpApply/ImgFrame/LblNothing") is null && Guild.GetRequestMember(other) is not null));
        // However often she looks, he stands there once.
        Play(Until(() => Guild.RequestJoinList() == 0), Until(() => !Guild.IsRequesting));
        Assert.Single(Guild.GetRequestMemberList());
        Play(Until(() => Guild.RequestAudit(other, 1) == 0), Until(() => Guild.GetMember(other) is not null));
        Assert.Equal(2, ottie.Call("alliance_info")[1][3].Count);
        Assert.Contains("sync_multicast [3,4]", ottie.Pushes);
        // Nobody waits any more, and no dot says so.
        Assert.False(Guild.AwaitsAnswer);

        // Whoever leads cannot simply go.
        Play(Until(() => Guild.RequestAssignPos(MemberFunctionData.FuncTypeSetBoss, other) == 0),
            Until(() => Guild.CurrentMember.Position == GuildMemberData.Pos_Normal));
        ottie.Call("alliance_clean", [Player.ID]);
        Play(Until(() => Player.GuildMgr.CurGuildItem is null), Hand.See("MainCityUIScreen/Dock"));

        // The door was open when she read the list. Now somebody has to say yes, and she is told so.
        const string found = "GuildFind/Mask/List/GuildInfo0/";
        ottie.Call("alliance_setting", [2, GuildItem.JoinTypeFree, 10]);
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildUIPage/TabAll/Tab1"),
            Hand.Write("GuildFind/ImgNameBG/Name", "Whelks"), Hand.Tap("GuildFind/BtnNameFind"), Hand.See(found + "BtnRequest"));
        ottie.Call("alliance_setting", [2, GuildItem.JoinTypeLimite, 10]);
        Play(Hand.Tap(found + "BtnRequest"), Hand.See(found + "BtnRequesting"));
        Assert.False(Player.GuildMgr.HasJoinedGuild());
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverIsSentAwayInAFightComesToTheHarbourAndIsTold()
    {
        BeginAs("Wilma");
        using var ottie = Meet("Ottie");
        var guild = ottie.Call("alliance_list", [1])[1][0][0].Long(0);
        ottie.Call("alliance_req", guild);
        ottie.Call("alliance_open_scene", [ballroom, ankleDeep]);
        Play(Until(() => Player.GuildMgr.RequestJionGuild(guild) == 0), Hand.Tap("GrpBuilding/BtnGuildHall"),
            Hand.Tap("GuildHallUIPage/GrpBuildings/Scene"), Until(() => Hall?.GuildDungeonInfo.Count > 0),
            Hand.Tap("GrpLevelSet/Grplevel0"), Hand.See("GrpPopup/GrpThreat/BtnFighting"));
        var left = Player.CurrentStamina - int.Parse(Text("GrpThreat/ImgConsumeBG/CurrencyNum"));
        Play(Hand.Tap("GrpPopup/GrpThreat/BtnFighting"), Hand.Tap("GrpHeroListBattle/BtnBattleBegain"), Hand.Fighting());
        // It has cost what was said. A little may have come back since.
        Assert.InRange(Player.CurrentStamina, left, left + 1);
        ottie.Call("alliance_clean", [Player.ID]);
        Play(Until(() => Player.GuildMgr.CurGuildItem is null));
        BattleSystemNew.Instance!.Skip();
        var told = KeywordsMgr.T("MSG_DISPATCH_KICK_GUILD");
        Play(Hand.See("MainCityUIScreen/Dock"), Until(() => UIManager.Instance.UIRoot.Below<Label>().Any(label => label.Text == told)));
        // Whoever was still choosing his crew gets no fight.
        Player.BattleStartEndMgr.StartBattle();
        Assert.Empty(Failures);
    }

    [Fact]
    public void TwoTrainInOneYardAndHelpEachOther()
    {
        const string rings = "GrpSFellow/BG/Mask/List/Item", help = "DonatePart/ImgFrame/";
        BeginAs("Wilma");
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"),
            Hand.Tap("GuildHallUIPage/GrpBuildings/TrainingCamp"), Hand.See(rings + "3/Lock"), Hand.Tap(rings + "0/NoHero/Plus"),
            Hand.Tap("GuildChangeUIPage/ImgFrame/Mask/List/Item0/GrpFellow"), Hand.See(rings + "0/GrpFellow"));
        // Another partner doesn't send the chosen hero away.
        Guild.TrainingData.GuildTrainingInfos[0].RequestGetTrainingNPC();
        Play(Hand.Tap("GuildTrainUIPage/Bottom/BtnGo"),
            Until(() => Guild.TrainingData.GuildTrainingInfos[0].TrainingState == GuildTrainingData.State_Doing_Training));
        Assert.Null(Hand.Find(rings + "0/Lock"));

        // Whoever is helped may still help as often as before.
        using var ottie = Meet("Ottie");
        var other = ottie.Record.Long("id");
        ottie.Call("alliance_req", Guild.Id);
        Assert.Equal(0, ottie.Call("fellow_training_speed_up", Player.ID).Int(0));
        Play(Hand.Tap("GuildTrainUIPage/Bottom/Speed"), Until(() => Guild.TrainingData.SpeedUpRecords.Exists(help => help.Cid == other)));
        var all = KeywordsMgr.T("MSG_GUILD_TRAIN_ACCELERATED_COUNT").Fill(Tables.GuildRules.MostHelp);
        Play(Until(() => Text(help + "item0/Text") == all));
        // She sees at once who else begins to train.
        var hero = ottie.Call("get_active_team_common_info", other)[1][0][7][1][0].Int(0);
        Assert.Equal(0, ottie.Call("fellow_training_start", [hero, 1]).Int(0));
        Play(Until(() => Guild.TrainingData.TrainingMember.Exists(member => member.ID == other)));

        // News of others may have the yard ask for its own rings while she opens the list.
        Play(Hand.Tap(help + "BtnClose"));
        Guild.TrainingData.TrainingMember.Clear();
        Guild.TrainingData.IsRequesting = true;
        Play(Hand.Tap("GuildTrainUIPage/Bottom/Speed"), Hand.See(help + "item0/Text"));
        Guild.TrainingData.IsRequesting = false;
        Guild.TrainingData.RequestTrainingState();
        Play(Until(() => Guild.TrainingData.TrainingMember.Exists(member => member.ID == other)));
        Assert.Empty(Failures);
    }

    [Fact]
    public void TwoAtOneTableSeeEachOther()
    {
        BeginAs("Wilma");
        // She reads how many sit there, and is one more.
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.See("GuildJoin/Mask/List/GuildInfo0/BtnRequest"));
        var taken = Text("GuildInfo0/LblGuildPeople/GuildPeople");
        Play(Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"),
            Hand.See("GuildHallUIPage/GrpBuildings"), Until(() => Player.GuildMgr.CurGuildItem is not null));
        Assert.Equal((GuildMemberData.Pos_Vice_Boss, taken),
            (Guild.CurrentMember.Position, $"{Guild.MemberNum - 1}/{Guild.MaxMemberNum}"));

        using var ottie = Meet("Ottie");
        var other = ottie.Record.Long("id");
        int Ask(string method, JsonValue args) => ottie.Call(method, args) is { Kind: JsonKind.List } answer ? answer.Int(0) : 0;
        Assert.Equal(0, Ask("alliance_req", Guild.Id));
        Play(Until(() => Guild.GetMember(other) is not null));

        // Promoted here, told there.
        Play(Until(() => Guild.RequestAssignPos(makeKeeper, other) == 0),
            Until(() => ottie.Call("alliance_info")[1][3].First(card => card.Long(0) == other).Int(8) == GuildMemberData.Pos_Admin));
        Assert.Contains("sync_multicast [3,3]", ottie.Pushes);

        // A gift from there, seen here.
        var built = Guild.BuildingData.GetBuild(table)!.ContributionValue;
        Assert.Equal(0, Ask("alliance_alms", [table, 1]));
        Play(Until(() => Guild.BuildingData.GetBuild(table)!.ContributionValue == built + 10));

        // The same host for both: what he has lost there, he has lost here.
        Play(Hand.Tap("GuildHallUIPage/GrpBuildings/Scene"), Hand.Tap("ImgOpenBG/BtnOK"), Hand.See("GuildDungeonUIPage/ImgDungeonMap0"),
            Until(() => Hall?.GuildDungeonInfo.Count > 0));
        var host = Hall!.GuildDungeonInfo[0];
        var crew = JsonValue.ListOf(ottie.Call("get_active_team_common_info", other)[1][0][7][1].Select(hero => hero[0].Copy()));
        var token = ottie.Call("alliance_enter_scene", [ballroom, ankleDeep, ankleDeep * 100 + 1, crew])[1];
        Assert.Equal(0, Ask("alliance_end_scene", [ballroom, ankleDeep, ankleDeep * 100 + 1, 1, crew, token, 5000, 9500, 9500,
            JsonValue.List(JsonValue.List(host.BossID, 9500)), 0]));
        Play(Until(() => Hall!.GuildDungeonInfo[0].Schedule == 9500));

        // He goes, and his chair is free.
        Assert.Equal(0, Ask("alliance_leave", JsonValue.Null));
        Play(Until(() => Guild.GetMember(other) is null));
        Assert.Empty(Failures);
    }
}
