using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

// The ways into the fights, with whatever keeps chance out of them.
partial class WayOutTests
{
    /// <summary>What has led into the fight.</summary>
    static string pressed = "";

    static IEnumerator Press(params string[] way)
    {
        pressed = way[^1];
        return Hand.Press(0, way);
    }
    static IEnumerator Then(IEnumerator first, params string[] way)
    {
        yield return first;
        yield return Press(way);
    }
    static IEnumerator Today(string poster, params string[] way) =>
        Press(["GrpEvent/BtnToday", "DailyActivityUIPage/GrpTap/Tab0", poster + "/GrpFunction/ButtonGo", .. way]);
    static IEnumerator Abroad(string poster, params string[] way) =>
        Press(["GrpEvent/BtnToday", "DailyActivityUIPage/GrpTap/Tab1", poster + "/GrpFunction/ButtonGo", .. way]);
    static IEnumerator Heard() => Until(() => !Haste.Waits);

    /// <summary>Against these, a fight that is decided before it is shown goes the way that is tried.</summary>
    PlayerActor[] Rivals() => way switch
    {
        Way.Skipped => Player.TeamMembers,
        Way.Lost => [.. Player.TeamMembers.Select(hero => PlayerActor.CreatePlayerActor(hero.ID, 200))],
        _ => [PlayerActor.CreatePlayerActor(Player.TeamMembers[0].ID, 1)],
    };

    static IEnumerator Practise()
    {
        var fights = Player.BattleStartEndMgr;
        fights.SetCurrentSceneSpecial(SceneData.SCENE_ID_ARENA);
        fights.SetEnemy(0, [.. Tables.Steps.Foes(1).Select(PlayerActor.Npc).OfType<PlayerActor>()]);
        fights.Practise("Ottie", PAGE_ID_FRIEND_LIST);
        yield break;
    }

    IEnumerator GreatLoft()
    {
        // The boxes of the last victory would be offered first.
        Change(session => { if (session.Role.Has("great loft")) session.Role["great loft"]["next box"] = 0; });
        return Abroad("GrpCrossServiceArena", rung);
    }

    IEnumerator Raid()
    {
        yield return Today("GrpActivityGem", "ImgEquipment/ImgNoHave0");
        yield return Hand.See("GridContent/GrpFellow0/BtnGo");
        yield return Heard();
        // With a full star a victory brings the part.
        Change(session => session.Role["snatch"]["star"] = SnatchRules.FullStar);
        yield return Press("GridContent/GrpFellow0/BtnGo");
    }

    static IEnumerator Room()
    {
        yield return PickingStops.Door();
        yield return Press(PickingStops.Room + "BtnChallenge", crew);
    }

    /// <summary>From the end of one fight into the next.</summary>
    IEnumerator NextLanding()
    {
        yield return Press("GrpBuilding/BtnBeacon", "GrpClimb/BtnClimb");
        yield return Until(() => BattleShareData.IsFighting);
        yield return Fell(own: false);
        yield return Hand.See("BattleEndVictoryPage/BtnNext");
        begun = 0;
        yield return Press("BattleEndVictoryPage/BtnNext");
    }

    static IEnumerator Island()
    {
        yield return IsleStops.Chart();
        yield return IsleStops.Island();
        yield return Then(IsleStops.Stage(), "AdventureDetailUIPage/ImgFrame/Mask/BtnGo");
    }

    IEnumerator Duel()
    {
        // There are more ways out than answers in a day.
        Change(session => { if (session.Role.Has("letters of war")) session.Role["letters of war"]["answered"] = 0; });
        yield return DuelStops.Letters();
        yield return Then(DuelStops.Letter(), "MissonDetailUIPage/GrpDetail/BtnChange");
    }

    IEnumerator Boarding()
    {
        var resumed = SeaBattleManager.Instance.IsUnderWay;
        yield return Duel();
        if (!resumed)
        {
            yield return Until(() => Cannons is not null);
            Pass(BroadsideRules.LeastUndecided);
            // One of his heroes has to sit down.
            Cannons!.LeftShip.Hurt(int.MaxValue);
            Cannons.Duel.Step(Cannons.Duel.Length);
            yield return Pull();
        }
        yield return Press("ShipWarUIPage/ImgFrame/GrpBottom/ImgBG/BtnGo");
        // The clock tells what is left of 90 seconds.
        yield return Until(() => Battle?.CurrentBattleField is { FightingTime: > 1 });
        if (Text("Sea1V1UIPage/ImgFrame/Up/Time") is var clock && !clock.StartsWith("01:2")) Wrong($"its clock tells {clock}");
    }

    /// <summary>One of the others has nobody to face. A hero is pulled there, and stays though he is dropped at the edge.</summary>
    IEnumerator Pull()
    {
        yield return Hand.See(PAGE_ID_SEA_BATTLE_START_COMBAT);
        var free = Hand.Find("OwnEmpty")!;
        var (hero, place) = (Interface.OnCanvas(Hand.Find("OwnPaint")!), Interface.OnCanvas(free));
        var edge = place.Left + 5;
        foreach (var (kind, x, y) in ((TouchKind, float, float)[])
            [(TouchKind.Down, hero.MidX, hero.MidY), (TouchKind.Move, edge, place.MidY), (TouchKind.Up, edge, place.MidY)])
        {
            World.Input.Post(new InputEvent.Touch(kind, new(x, Drawing.Height - y)));
            yield return null;
        }
        yield return null;
        if (free.IsActive) Wrong("the hero has fallen back");
    }

    static IEnumerator Cave()
    {
        yield return DarkIsleStops.Isles();
        yield return Then(DarkIsleStops.Caves(), "TreasureOutputUIPage/ImgFrame/GrpGo/BtnGo");
    }

    /// <summary>On the first isle, which he has passed. No door stands there.</summary>
    IEnumerator KnownCave()
    {
        Change(session => session.Role["dark isles"]["isles"]["1"] = new IsleState { Isle = 1, IsPassed = true });
        oil = Player.Energy;
        Scenes.TreasurePlaySceneMgr.CurrentTreasureScene = Scenes.TreasurePlaySceneMgr.GetIsland(1);
        yield return Cave();
        yield return Press("PopupAgainOK/GrpFrame/BtnCancel");
    }

    IEnumerator Card()
    {
        Player.Explore.RequestBoard();
        yield return Heard();
        Change(session => session.Role["sea cards"]["cards"] =
            JsonValue.ListOf(session.Role["sea cards"]["cards"].Select(_ => (JsonValue)CardRules.Navy)));
        yield return Today("GrpActivityExplore", "ExploreUIPage/Above/BtnCards");
        yield return Hand.Follow(0, "ExploreBoardUIPage/GrpCards");
        yield return Heard();
        var card = Player.Explore.AllExploreItems.First(Player.Explore.CanTurn);
        yield return Press($"ExploreBoardUIPage/GrpCards/card{card.ID}", "ExploreTeamUIPage/GrpFrame/BtnGo");
    }

    IEnumerator Point()
    {
        Chart.RequestWorldExploreMap();
        yield return Heard();
        var foe = DataTableMgr.Instance.Rows<ExploreEventTable>().First(row => row.EventName == ChartRules.Foe).id;
        ahead = ChartRules.WaysFrom(Chart.CurrentPoint).First(Chart.CanMove);
        Change(session => session.Role["chart"]["map"][ahead][0] = foe);
        yield return Today("GrpActivityExplore");
        if (!Chart.HasStart) yield return Press("ExploreUIPage/Start/ImgFrame/BtnGo");
        yield return Press($"ExploreUIPage/GrpPoint/{ahead}");
    }

    IEnumerator Voyage()
    {
        yield return Abroad("GrpExpedition");
        yield return Hand.See("ExpeditionChooseBattlefieldUIPage/GrpBottomBar/BtnGo");
        yield return Heard();
        Player.ExpeditionMgr.RequestGetSceneInfo(Player.ExpeditionMgr.CurrentBattleField!.SceneID);
        yield return Heard();
        // Nobody on this sea is a match for him.
        Change(session => Sailed(session)["level"] = 1);
        Player.ExpeditionMgr.IsSkipBattle = way == Way.Unseen;
        yield return Press("ExpeditionChooseBattlefieldUIPage/GrpBottomBar/BtnGo", "ExpeditionChooseShipUIPage/GrpBottom/BtnBattle");
    }

    readonly HashSet<long> robbed = [];

    IEnumerator Robbery()
    {
        const string rob = "CrossServiceResourceShipInfoUIPage/ImgFrame/BtnRob";
        const int farFromHome = 1200;
        var freight = Player.CrossServiceResourceMgr;
        Change(session => Freight.Kept(session.Role)["counts"][Freight.Robberies] = 0);
        yield return FreightStops.Ambush();
        freight.EnemyShip = freight.EnemyShipList.First(ship => ship.RestSeconds > farFromHome && robbed.Add(ship.EnemyInfo.Cid));
        freight.IsSkipBattle = way == Way.Unseen;
        Pages.OpenPage(PAGE_ID_CROSS_SERVICE_RESOURCE_SHIP_INFO, new() { ["overlap"] = true, ["isMyShip"] = false });
        yield return Hand.See(rob);
        yield return Heard();
        Array.Clear(freight.EnemyShip.TeamFellows);
        Rivals().CopyTo(freight.EnemyShip.TeamFellows, 0);
        yield return Press(rob);
    }

    static IEnumerator Hall()
    {
        yield return Press("GrpBuilding/BtnGuildHall");
        if (Player.GuildID == 0) yield return Press("GuildJoin/Mask/List/GuildInfo0/BtnRequest");
        yield return Press("GuildHallUIPage/GrpBuildings/Scene");
        yield return Until(() => Hand.Find("ImgOpenBG/BtnOK") is not null || Hand.Find("GuildDungeonUIPage") is not null);
        if (Hand.Find("ImgOpenBG/BtnOK") is not null) yield return Press("ImgOpenBG/BtnOK");
        yield return Press("GrpLevelSet/Grplevel0", "GrpPopup/GrpThreat/BtnFighting", crew);
    }

    JsonValue boat = [];

    JsonValue Rigged(JsonValue answer)
    {
        if (Code(answer) == 0) answer[1][0] = boat.Copy();
        return answer;
    }

    IEnumerator Race()
    {
        const string water = "GuildFightBattleUIPage/GrpMiddle/Own";
        var start = Noon.Date.Date.AddDays(1).AddHours(20);
        var early = ServerTime.Date < start;
        if (early) Pass((int)(start - ServerTime.Date).TotalSeconds - 600);
        yield return Press("GrpBuilding/BtnGuildHall", "GuildHallUIPage/GrpBuildings/Fight");
        yield return Until(() => War.EnemyGuildItem is not null);
        yield return Hand.Follow(0, "GrpBattle/BtnGO", water);
        if (early) Pass((int)(start - ServerTime.Date).TotalSeconds);
        boat = JsonValue.ListOf(Rivals().Select(hero => hero.ToJson()));
        // Whoever was sunk needn't wait for the shipwright.
        if (!War.MySelf.Alive) Change(session => Course(session)[session.Player]!["state"] = Server.Course.Free);
        while (Hand.Find(water) is not null)
        {
            // The others fight each other, so the first choice may be busy by now.
            if (Array.Find(War.EnemyGuildItem!.Members, other => other.State == Server.Course.Free) is { } rival)
                War.RequestStartFight(rival.ID);
            yield return Wait.Seconds(1);
            yield return Heard();
        }
    }

    static Course Course(Server.Session session) => Server.Race.Water(session, Server.Race.Today(session));

    /// <summary>A winner is free again as soon as the server has heard of his end.</summary>
    IEnumerator BeAttacked()
    {
        yield return Hand.See(PAGE_ID_GUILDBATTLE_RESULT);
        yield return Attack();
        yield return SailBack();
        yield return Until(() => !BattleShareData.IsInBattle && BattleSystemNew.Instance is null && !Haste.Waits);
        yield return Attack();
        yield return SailBack();
    }

    IEnumerator Attack()
    {
        var (first, others) = (Battle, War.EnemyGuildItem!.Members);
        Change(session =>
        {
            var (course, own) = (Course(session), People.Muster(session.Role));
            var rival = others.First(other => course[other.ID]!.Int("state") == Server.Course.Free).ID;
            var chance = course.Fight(rival, session.Player, [boat.Copy(), JsonValue.List(), 0], own);
            course.Decide(rival, chance, won: false);
            course.Show(rival);
        });
        yield return Until(() => Battle != first && BattleShareData.IsFighting);
    }
}
