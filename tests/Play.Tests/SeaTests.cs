using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class SeaTests() : Playing(level: 40)
{
    const string seas = "ExpeditionChooseBattlefieldUIPage/", setSail = seas + "GrpBottomBar/BtnGo";
    const string fight = "ExpeditionChooseShipUIPage/GrpBottom/BtnBattle", skip = "ExpeditionChooseShipUIPage/GrpBottom/BtnSkipBattle";
    const string gains = "QuickBattlePopupGet", seasToday = "GrpExpedition/GrpFunction/LblTimeText/LblTime";

    static ExpeditionData Expedition => Player.ExpeditionMgr;
    static int Won() => Expedition.CurrentBattleField!.DungeonItems.Count(stage => stage.State == ExpeditionDungeonItem.Won);

    void ToTheShips() => Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("DailyActivityUIPage/GrpTap/Tab1"),
        Hand.Tap("GrpExpedition/GrpFunction/ButtonGo"), Hand.Tap(setSail), Hand.See(fight));

    /// <summary>To a sea where nobody is a match for this captain.</summary>
    void ToAnEasySea(bool withAWreck = false)
    {
        ToTheShips();
        var sea = Expedition.CurrentBattleField!.SceneID;
        var other = Player.Ship.UnlockShips.First(ship => ship.ID != Expedition.CurrentShip?.ID);
        WhileAway(kept =>
        {
            var voyage = kept["expedition"]["seas"][$"{sea}"];
            voyage["level"] = 1;
            if (!withAWreck) return;
            // One ship has gone down, and one of two free repairs is used up.
            voyage["fleet"][$"{other.ShipID}"] = JsonValue.List(0, 0, JsonValue.Map());
            kept["expedition"]["counts"][0] = 1;
        });
        ToTheShips();
        Assert.Equal((sea, 0), (Expedition.CurrentBattleField!.SceneID, Won()));
    }

    /// <summary>Wins the next fight without watching it, and sees what it has brought.</summary>
    void WinNext()
    {
        var before = Won();
        Play(Hand.Tap(fight), Until(() => Won() > before), Seen());

        static IEnumerator Seen()
        {
            yield return Hand.See(gains);
            // As after a fight that is watched.
            yield return Until(() => Hand.Find(gains)!.Below<Label>().Any(label => label.Text?.Contains("Expedition points") == true));
            while (Hand.Find(gains) is { } page)
            {
                page.Get<Button>()?.Click();
                yield return Wait.Seconds(0.3f);
            }
        }
    }

    [Fact]
    public void TheDoorOfTheTradeFollowsAShipThatIsAtSea()
    {
        BeginAs("Ottilie");
        const string goods = "Mid/Group1/List/Item0";
        int OnTheQuay() => int.Parse(Text(goods + "/ImgFellow/Level"));
        // Whoever might come along is known at the first visit.
        Play(Hand.Tap("GrpBuilding/BtnTrade"), Until(() => Player.Ship.ShipTrade.AllHelper.Count > 0), Hand.See(goods));
        var offered = OnTheQuay();
        Play(Hand.Tap(goods), Until(() => Player.Ship.ShipTrade.CurrentGoods.Count > 0));
        // What is in the hold no longer lies on the quay.
        Assert.Equal(offered - Player.Ship.ShipTrade.CurrentGoods[0].Count, OnTheQuay());
        Play(Hand.Tap("ShipSailUIPart/Bottom/BtnGo"), Hand.Tap("PopupAgainOK/GrpFrame/BtnOK"), Hand.See("ShipSeaUIPage/GrpShip/Ship"));
        // A page over the sea doesn't hold her up.
        TimeSpan Left() => TimeSpan.Parse("0:" + Text("ShipSeaUIPage/Top/LblTime")[^5..]);
        var left = Left();
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_DUNGEON_SELECT_TEAM);
        Play(Hand.See(UIPageIDs.PAGE_ID_DUNGEON_SELECT_TEAM));
        PassTime(TimeSpan.FromSeconds(20));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_DUNGEON_SELECT_TEAM);
        Play(Hand.See(UIPageIDs.PID_SHIP_TRADE_SEA));
        Assert.InRange((left - Left()).TotalSeconds, 19, 60);
        // What the sea brings is told on its page, and goes into the log.
        Player.Ship.ShipTrade.LuckyEvent = new(2);
        Player.Ship.ShipTrade.AddLuckyGoods();
        Assert.Null(Player.Ship.ShipTrade.LuckyEvent);
        // Another flagship changes nothing about who carries the goods.
        var carries = Player.Ship.ShipTrade.TradeShip!;
        var other = Player.Ship.UnlockShips.First(ship => ship != carries);
        Play(Hand.Tap("ShipSeaUIPage/Top/Image"), Hand.Home());
        UIManager.Instance.OpenPage(UIPageIDs.PID_SHIP_DETAIL, new() { ["shipItemID"] = other.ID });
        Play(Hand.Tap("GrpMid/BtnResolve"), Until(() => Player.Ship.ActiveShip == other));
        Assert.Equal(carries.ID, Player.Ship.ShipTrade.TradeShip!.ID);
        // Whoever comes back sees from the quay how far she has come. That she was robbed is still news if he leaves without a look.
        WhileAway(kept => kept["trade"]["robberies"][0].Add(
            JsonValue.List(1, 0, 1, "Mira", JsonValue.List(), "Ottilie", JsonValue.List(), 0)));
        Play(Hand.See("MainCityUIScreen/GrpBuilding/Voyage"));
        End();
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"), Hand.Tap("GrpBuilding/BtnTrade"), Hand.See("ShipSeaUIPage/GrpShip/Ship"));
        Assert.True(RedPointMgr.Lit(ERedPointIDs.ERD_SHIP_ADVENTURE_LOG));

        // Whoever comes back late reads that she waits in port. On a slow machine she may be there already.
        const string sign = "GrpActivityTrade/ImgPaint/ImgTrade/State";
        Play(Hand.Tap("ShipSeaUIPage/Top/Image"), Hand.Tap("GrpEvent/BtnToday"),
            Until(() => Text(sign) == "At sea" || Player.Ship.ShipTrade.IsInPort));
        Ahead += TimeSpan.FromHours(3);
        // She has room, and money for whatever the port makes.
        WhileAway(kept => (kept["trade"]["hold"], kept["trade"]["chits"]) = (JsonValue.List(), 5000));
        Play(Hand.Tap("GrpEvent/BtnToday"), Until(() => Text(sign) == "In port"));

        // One press buys all that is cheap there.
        Play(Hand.Home(), Hand.Tap("GrpBuilding/BtnTrade"), Hand.Tap("ShipSailUIPart/Mid/Group2/GrpItemL/BtnSell"),
            Until(() => Player.Ship.ShipTrade.CurrentGoods.Exists(goods => goods.GoodsBuyIsland == ShipTradeData.FirstIsland)));

        // In the last port another sells whatever was lent, even on a day without a profit: at home it brings nothing.
        const int wax = 11105;
        var plain = Enumerable.Range(0, 1000).First(day =>
            TradeMarket.Factor(DataTableMgr.Instance, day, ShipTradeData.LastIsland, wax) == ShipGoodsItem.TablePrice);
        WhileAway(kept => (kept["trade"]["state"], kept["trade"]["priced"], kept["trade"]["hold"]) =
            (ShipTradeData.LastIsland, plain, JsonValue.List(JsonValue.List(wax, 6, ShipTradeData.AtHome))));
        Play(Hand.Tap("GrpBuilding/BtnTrade"), Hand.Tap("ShipSailUIPart/Mid/Group2/GrpItemR/BtnSell"),
            Until(() => Player.Ship.ShipTrade is { GetState: true, CurrentGoods.Count: 0 }));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverWasTooLateToBoardAShipStillLooksAtHerWhenSomebodyBoardsHim()
    {
        BeginAs("Ottilie");
        using var mira = Meet("mira");
        const string goods = "Mid/Group1/List/Item0";
        Play(Hand.Tap("GrpBuilding/BtnTrade"), Hand.See(goods), Hand.Tap(goods),
            Until(() => Player.Ship.ShipTrade.CurrentGoods.Count > 0), Hand.Tap("ShipSailUIPart/Bottom/BtnGo"),
            Hand.Tap("PopupAgainOK/GrpFrame/BtnOK"), Hand.See("ShipSeaUIPage/GrpShip/Ship"));
        // She has just come to port, and he hasn't heard of it.
        var (trade, id) = (Player.Ship.ShipTrade, mira.Record.Int("id"));
        trade.SeeTradeShip = TradeShipItemData.Of(new() { Player = id, Ship = 6001, Level = 1, Name = "Mira" });
        trade.ShipsInChannel.Add(trade.SeeTradeShip);
        UIManager.Instance.OpenPage(UIPageIDs.PID_SHIP_TRADE_ROB, new() { ["overlap"] = true });
        Play(Hand.Tap("ShipRobUIPage/ImgFrame/BtnGo"), Until(() => Toasted("That ship has reached port. You keep your try.") > 0));

        var candles = mira.Call("shipping_trade_first_fresh_goods_list")[1][0].Int(1);
        Assert.Equal(0, mira.Call("shipping_trade_go", [JsonValue.List(JsonValue.List(candles, 1)), 0, 1]).Int(0));
        Assert.Equal(0, mira.Call("shipping_trade_rob", Player.ID).Int(0));
        Play(Until(() => trade.RobLogList.Exists(log => log.Count > 0)));
        PassTime(TimeSpan.FromSeconds(2));
        Assert.True(UIManager.Instance.FindPage(UIPageIDs.PID_SHIP_TRADE_ROB));
        Assert.Empty(Failures);
    }

    [Fact]
    public void AStoppedExpeditionGoesOnTheNextDayWhereItWas()
    {
        BeginAs("Ysa");
        ToTheShips();
        // One fight is watched, the next one skipped; then the game is ended. Who waits there
        // changes with the day, so both may be lost, and the ship with them.
        Play(Hand.Tap(fight), Until(() => BattleShareData.IsInBattle), Hand.Tap("SailingBattleEndPage"), Hand.See(fight));
        var sea = Expedition.CurrentBattleField!;
        (int, int, string)[] States() =>
            [.. Expedition.CurrentBattleField!.DungeonItems.Select(fight => (fight.State, fight.RestBlood, fight.EnemyInfo!.Name))];
        if (!Expedition.CurrentShip!.IsDead)
        {
            var before = States();
            Play(Hand.Tap(skip), Hand.Tap(fight), Until(() => !States().SequenceEqual(before)),
                Until(() => UIManager.Instance.CurrentPage is UIQuickBattlePopupGetPage { IsShow: true }));
        }
        var (ship, left, states) = (Expedition.CurrentShip.ID, Expedition.CurrentShip.Endurance, States());

        End();
        Ahead += TimeSpan.FromDays(1);
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"), Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("DailyActivityUIPage/GrpTap/Tab1"),
            Hand.Tap("GrpExpedition/GrpFunction/ButtonGo"));
        Play(Until(() => Expedition.GetSceneItem(sea.SceneID) is { IsUnderWay: true }));
        Expedition.CurrentBattleField = Expedition.GetSceneItem(sea.SceneID);
        Play(Hand.Tap(setSail), Hand.See(fight), Until(() => Expedition.CurrentShip is not null));
        Assert.Equal((ship, left), (Expedition.CurrentShip!.ID, Expedition.CurrentShip.Endurance));
        Assert.Equal(states, States());
        Assert.Empty(Failures);
    }

    [Fact]
    public void AWholeSeaIsWonAndSoIsWhatItsShipsAreWorth()
    {
        BeginAs("Odile");
        ToAnEasySea(withAWreck: true);
        // The last free repair floats the ship that has gone down, and nobody is asked for money.
        Play(Until(() => Expedition.ShipList.Exists(ship => ship.IsDead)));
        Assert.Equal(1, Expedition.RestRepairNumber);
        var sunk = Expedition.ShipList.FindIndex(ship => ship.IsDead);
        Play(Hand.Tap($"ExpeditionChooseShipUIPage/Mask/List/GrpShipItem{sunk}/BtnRepair"),
            Until(() => Expedition.RestRepairNumber == 0));
        var (last, gulls) = (Expedition.CurrentBattleField!.DungeonItems.Length - 1, Player.Gold);
        // The end of a fight that is watched afterwards leads back here.
        Play(Hand.Tap(skip), Hand.Tap(fight), Until(() => Won() > 0), Hand.Tap(gains + "/Buttons/BtnReplay"),
            Until(() => BattleShareData.IsInBattle), Hand.See(fight));
        // So does the way out of one that is not watched to its end.
        Play(Hand.Tap(fight), Until(() => Won() > 1), Hand.Tap(gains + "/Buttons/BtnReplay"), Hand.Tap("GrpLeft/ImgPause"),
            Hand.Tap("GrpButton/BtnQuit"), Hand.See(fight));
        while (Won() < last) WinNext();
        // The captain takes along what courage he has left.
        var courage = LogicBattleRecorder.LastBattleLeftRage;
        Play(Hand.Tap(skip), Hand.Tap(fight), Hand.Fighting());
        Assert.Equal(courage, BattleSystemNew.Instance!.Battle!.FighterMgr.LeftCaptain!.StartInfo!.startRage);
        Play(Hand.Tap("SailingBattleEndPage"), Hand.Tap("ExpeditionSceneEndPage/BtnClose"),
            Hand.Tap(seas + "TopMenu/BtnBack"), Until(() => Text(seasToday) == "1/2"));
        Assert.True(Expedition.CurrentBattleField.IsWon);
        Assert.True(Player.ExpeditionScore > 500);
        Assert.True(Player.Gold >= gulls + 6 * 50 * Player.Level);
        // Scripts outside the city enter a sea by its place.
        const int other = 2;
        GameMgr.Instance.LuaMgr!.Run($"ExpWorldMgr:GetInstance():SwitchExpMap(98,{other})");
        Assert.Equal(other, Expedition.CurrentBattleField.Index);
        Assert.Empty(Failures);
    }

    [Fact]
    public void AfterTheLastFightOfAnOlderVoyageTodaysOwnWaits()
    {
        BeginAs("Lorcan");
        ToAnEasySea();
        Play(Hand.Tap(skip));
        while (Won() < Expedition.CurrentBattleField!.DungeonItems.Length - 1) WinNext();
        End();
        // On Friday this sea is open again.
        Ahead += TimeSpan.FromDays(2);
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"));
        ToTheShips();
        WinNext();
        var (sea, glints) = (Expedition.CurrentBattleField!, Player.Credit);
        Assert.True(sea.IsWon);
        Play(Until(() => Text(fight + "/Text") == "Home again"), Hand.Tap(fight), Hand.Tap("ExpeditionSceneEndPage/BtnClose"));

        // The sea tells its days, as before any voyage, and Today counts it.
        Play(Until(() => Text($"{seas}GrpBattlefield/Battlefield{sea.Index}/BgImg/OpenTime") == "Mon, Wed, Fri, Sun"));
        Play(Hand.Tap(seas + "TopMenu/BtnBack"), Until(() => Text(seasToday) == "2/2"), Hand.Tap("GrpExpedition/GrpFunction/ButtonGo"),
            Until(() => Text(setSail + "/Text") == "Set sail"), Hand.Tap(setSail), Until(() => Text(fight + "/Text") == "Into the fight"));
        Assert.Equal((sea, 0, glints), (Expedition.CurrentBattleField, Won(), Player.Credit));
        Assert.Empty(Failures);
    }

    void ToTheFreight() => Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("DailyActivityUIPage/GrpTap/Tab1"),
        Hand.Tap("GrpCrossServiceResource/GrpFunction/ButtonGo"));
    void SendAShip()
    {
        ToTheFreight();
        // The first crate of the second port: whoever mixes them up sends her elsewhere.
        Play(Hand.Tap("CrossServiceResourceDifficultyUIPage/Mid/Masktab/GrpTab/tab1"),
            Hand.Tap("CrossServiceResourceDifficultyUIPage/Mid/Mask/List/TaskItem0/BtnGo"),
            Hand.Tap("CrossServiceResourceUISeaPage/GrpPort/GrpShipChoose/ship1/shipImg"));
        Play(Hand.Tap("CrossServiceResourceUISeaPage/GrpPort/BtnGo"), Until(() => Player.CrossServiceResourceMgr.IsSailing));
    }

    [Fact]
    public void AShipThatIsHurriedHomeIsUnloadedThere()
    {
        BeginAs("Hasty");
        SendAShip();
        var (captain, sea) = (Player.ID, Path.Combine(Kept, "freight.json"));
        WhileAway(_ =>
        {
            const int almostAll = 6000;
            var ships = JsonText.Read(File.ReadAllBytes(sea), sea);
            ships[$"{captain}"]["end"] = ships[$"{captain}"].Long("end") - almostAll;
            File.WriteAllText(sea, ships.ToString());
        });
        var gulls = Player.Gold;
        ToTheFreight();
        Play(Hand.Tap("CrossServiceResourceUISeaPage/GrpSailing/GrpSailingShipInfo/GrpShip/ImgWay"));
        Play(Hand.Tap("CrossServiceResourceShipInfoUIPage/ImgFrame/GrpAccelerate/BtnBtnAccelerate"));
        Play(Until(() => Player.Gold > gulls));
        Assert.Null(Player.CrossServiceResourceMgr.CurrentShip);
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverWatchesTheFreightForHoursSeesOthersSetSail()
    {
        BeginAs("Gaze");
        ToTheFreight();
        Play(Hand.Tap("CrossServiceResourceDifficultyUIPage/Mid/BtnRob"), Hand.See("GrpShipList/ship0"));
        PassTime(TimeSpan.FromHours(3));
        Play(Until(() => Player.CrossServiceResourceMgr.EnemyShipList is [_, ..] ships && ships.TrueForAll(ship => ship.RestSeconds > 0)));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverReadsTheShipsLogSeesWhoComesAlongsideMeanwhile()
    {
        BeginAs("Dun");
        SendAShip();
        using var tib = Meet("tib");
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_BATTLEFIELD_REPORT);
        Play(Hand.See("CrossServiceResourceBattlefieldReportUIPage/ImgFrame/LblNothing"));
        JsonValue stage = [19, 19001, 1900101], crew = [9001, 0, 0, 0, 0];
        var token = tib.Call("freight_start_fight", [.. stage, crew, 101, Player.ID, 6001, 0])[1].Text(0);
        Assert.Equal(0, tib.Call("freight_end_fight", [.. stage, 0, token, JsonValue.Null]).Int(0));
        Play(Hand.See("reportItem0"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void AShipThatWasRobbedWhileNobodyWasThereIsToldOfAtTheNextStart()
    {
        BeginAs("Dun");
        SendAShip();
        var (ship, gulls, role) = (Player.CrossServiceResourceMgr.CurrentShip!.ID, Player.Gold,
            Path.Combine(Kept, "players", $"{Player.ID}.json"));
        var robberies = Player.CrossServiceResourceMgr.RestRobNumber;

        // Somebody comes for the cargo, and takes some. He himself has robbed others, and may do so once more today.
        End();
        var kept = Engine.JsonText.Read(File.ReadAllBytes(role), role);
        const int soonAfter = 600;
        kept["freight"]["log"] = JsonValue.List(JsonValue.List(1, kept["freight"].Long("told") + soonAfter, ship, 10_190_003L, 1760, 0));
        kept["freight"]["counts"][0] = robberies - 1;
        File.WriteAllText(role, kept.ToString());
        Ahead += TimeSpan.FromHours(3);
        Start();
        Play(Hand.See("FreightNewsUIPage/ImgFrame/GrpLog/Item0"), Hand.Tap("FreightNewsUIPage/ImgFrame/BtnUnload"),
            Until(() => Player.Gold > gulls));
        Assert.Null(Player.CrossServiceResourceMgr.CurrentShip);

        // News that comes when she is empty offers nothing to unload.
        var pages = UIManager.Instance;
        Play(Hand.See("PopupGet/ImgOBJList"));
        pages.OpenWhenIdle(UIPageIDs.PAGE_ID_FREIGHT_NEWS,
            new() { ["overlap"] = true, ["news"] = JsonValue.Live(new FreightNews { IsHome = true, Port = 1, Ship = ship }) });
        var soon = World.Clock.Real + 2;
        Play(Until(() => World.Clock.Real > soon));
        Assert.DoesNotContain(pages.UIRoot.Children, page => page.IsActive && page.Name == nameof(UIFreightNewsPage));

        // With the last try he fetches back what was taken.
        var freight = Player.CrossServiceResourceMgr;
        pages.OpenPage(UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_BATTLEFIELD_REPORT);
        Play(Until(() => freight.ReportList.Count > 0));
        var lost = freight.ReportList.FindIndex(report => !report.IsWon);
        Play(Hand.Tap($"reportItem{lost}/BtnGo"), Until(() => freight.RestRobNumber == 0));
        Assert.Empty(Failures);
    }

    [Fact]
    public void ACardIsTurnedAndASailOnTheNextOneIsFought()
    {
        const string board = "ExploreBoardUIPage/GrpCards/", won = "BattleEndVictoryPage/BtnBack",
            lost = "BattleEndDefeatPage/GrpButton/BtnBack";
        const int first = 4, next = 7;
        void ToTheCards()
        {
            Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpActivityExplore/GrpFunction/ButtonGo"));
            Play(Hand.Tap("ExploreUIPage/Above/BtnCards"), Hand.See($"{board}card{first}"));
        }

        BeginAs("Cora");
        ToTheCards();
        WhileAway(kept => (kept["sea cards"]["cards"][first], kept["sea cards"]["cards"][next]) = (ExploreData.Type_Chest,
            ExploreData.Type_Pirate_Ship));
        ToTheCards();
        var gulls = Player.Gold;
        Play(Hand.Tap($"{board}card{first}"), Hand.Tap("ExploreCardUIPage/Card"), Hand.Tap("ExploreCardUIPage/GrpReward/BtnOK"),
            Hand.See($"{board}card{first}/Ship"));
        Assert.Equal((first, gulls + 40 * Player.Level), (Player.Explore.CurExploreItem.ID, Player.Gold));

        Play(Hand.Tap($"{board}card{next}"), Hand.Tap("ExploreTeamUIPage/GrpFrame/BtnGo"), Until(() => BattleShareData.IsInBattle));
        Play(Until(() => Hand.Find(won) is not null || Hand.Find(lost) is not null));
        // Won or lost, he is back at the board, one card on or with a hole more.
        Play(Hand.Tap(Hand.Find(won) is null ? lost : won), Hand.See($"{board}card{next}"));
        Assert.True(Player.Explore is { CurExploreItem.ID: next, CurDurability: 5 } or { CurExploreItem.ID: first, CurDurability: 4 });
        Play(Hand.Tap("ExploreBoardUIPage/TopMenu/BtnBack"), Hand.Tap("ExploreUIPage/Above/TopMenu/BtnBack"),
            Hand.See("DailyActivityUIPage/GrpTap"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void TheCaptainIsCalledToTheRollingTableAndThrows()
    {
        const string table = "DiceUIPage/", frame = table + "ImgFrame/";
        var game = TreasureShipGameData.Instance;
        BeginAs("Rolf");
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_TREASURE_SHIP_GAME);
        Play(Until(() => game.gameInfo.currentDiceCount > 0));
        // Since noon more dice lie there for free.
        var dice = game.gameInfo.currentDiceCount;
        Play(Hand.Tap(frame + "BtnGet"), Until(() => game.gameInfo.currentDiceCount > dice));
        Play(Hand.Tap(frame + "BtnCaptain"), Hand.Tap("DiceBossComingUIPage/ImgBlack"));
        // The next news of the table tells nothing of it any more.
        Play(Hand.Tap(frame + "GrpLeft/BtnOne"), Until(() => game.gameInfo.oppoEveryTime is [TreasureShipGameData.Captain]),
            Hand.Tap(table + "SpineBG"), Hand.See(table + "GrpGet/ImgFrame"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverTapsOnThroughTenThrowsDoesNotPayForTenMore()
    {
        const string table = "DiceUIPage/";
        BeginAs("Odo");
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_TREASURE_SHIP_GAME);
        Play(Hand.Tap(table + "ImgFrame/GrpRight/BtnTen"), Hand.Tap("GrpFrame/BtnOK"), Hand.See(table + "SpineBG"));
        var (glints, again) = (Player.Credit, Hand.Find(table + "ImgFrame")!.Parent!.Find("GrpGetTen/ImgFrame/BtnPlayAgain")!);
        Play(TapOn(again, 40));
        Assert.Equal((true, glints), (again.IsActive, Player.Credit));
        Assert.Empty(Failures);
    }

    [Fact]
    public void TheChartIsCrossedToItsEdge()
    {
        BeginAs("Emil");
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpActivityExplore/GrpFunction/ButtonGo"),
            Hand.See("ExploreUIPage/Start/ImgFrame/BtnGo"));
        const int fight = 0, chest = 3, mystery = 4;
        static int Event(string name) => DataTableMgr.Instance.Rows<ExploreEventTable>().First(row => row.EventName == name).id;
        (int, int)[] way = [(fight, Event(ChartRules.Foe)), (chest, Event(ChartRules.WoodenChest)), (mystery, Event(ChartRules.Mystery))];
        WhileAway(kept => { foreach (var (point, found) in way) kept["chart"]["map"][point][0] = found; });
        // After a fight the chart is open without a harbour behind it. What it has brought is seen first.
        static IEnumerator ToToday()
        {
            while (Hand.Find("DailyActivityUIPage/GrpTap") is null)
            {
                (Hand.Find("PopupGet") ?? Hand.Find("ExploreUIPage/Above/TopMenu/BtnBack"))?.Get<Button>()?.Click();
                yield return Wait.Seconds(0.5f);
            }
        }
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpActivityExplore/GrpFunction/ButtonGo"),
            Hand.Tap("ExploreUIPage/Start/ImgFrame/BtnGo"), Hand.Tap($"ExploreUIPage/GrpPoint/{fight}"),
            Until(() => BattleShareData.IsInBattle), Until(() => WorldExploreData.Instance.CurrentPoint != ChartRules.Start),
            ToToday(), Hand.Tap("GrpActivityExplore/GrpFunction/ButtonGo"));
        // Whoever taps on through what the free look has brought doesn't pay for another one.
        const string open = "ExploreChestUIPage/GrpBox/btn/BtnBuyTen";
        Play(Hand.Tap($"ExploreUIPage/GrpPoint/{chest}"), Until(() => Hand.Find(open)?.Get<Button>() is { Usable: true }));
        var glints = Player.Credit;
        Play(TapOn(Hand.Find(open)!, 20));
        Assert.Equal(glints, Player.Credit);
        // He is still told what the sea gives or takes behind it.
        Play(Hand.Tap("ExploreChestUIPage/BtnBack"), Hand.Tap($"ExploreUIPage/GrpPoint/{mystery}"), Hand.See("ExploreUIPage/Above/Tale"));
        while (Hand.Find("ExploreUIPage/Finish/Btn") is null) Play(ChartStops.GoOn());
        Assert.Equal((WorldExploreData.end_point, 1),
            (WorldExploreData.Instance.CurrentPoint, WorldExploreData.Instance.TodayExploredCount));
        // Another one begins at the other edge.
        Play(Hand.Tap("ExploreUIPage/Finish/Btn/Image/Button/BtnGo"),
            Until(() => WorldExploreData.Instance.CurrentPoint == WorldExploreData.start_point));
        Assert.Empty(Failures);
    }
}
