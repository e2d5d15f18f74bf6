using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

/// <summary>Who is led into a battle, and what it is said to have brought.</summary>
public sealed class EntryTests : Crew
{
    [Fact]
    public void TeamsAreReadInBothForms()
    {
        Put(new RankNpcHeroTable { id = 701, data = [Old, Mira] });
        (string Team, int[] Heroes, int Captain, int Force)[] cases =
        [
            ("[[701, 7, 40]]", [Old, Mira], Old, 0),
            ("[[702, 7, 40]]", [], 0, 0),
            // Three heroes are no ranked team.
            ($"[[[{Mira}, [5, 7]], [{Bo}, [6, 7]], [{Old}, [7, 7]]], [], {Bo}, 1234]", [Mira, Bo, Old], Bo, 1234),
            ($"[[[{Mira}, [5, 7]]]]", [Mira], 0, 0),
            ("[]", [], 0, 0),
        ];
        foreach (var (json, heroes, leader, power) in cases)
        {
            var team = BattleShareData.ParseTeamData(JsonText.Read(json), out var captain, out var force);
            Assert.Equal((string.Join(' ', heroes), leader, power), (string.Join(' ', team.Select(hero => hero.ID)), captain, force));
        }
        Assert.Equal([40, 40], BattleShareData.ParseNpcTeamActors(JsonText.Read("[[701, 7, 40]]"))!.Select(hero => hero.Level));
    }

    [Fact]
    public void ACheckedStageIsFoughtWithTheServersCopyOfTheCrew()
    {
        Put(new SceneTable { id = 7, Items = By((701, Stage(1)), (702, Stage(2))) });
        Player.FellowInventory.SyncFellowList(JsonValue.ListOf(new[] { Mira, Bo }
            .Select(id => JsonValue.List(id, 0, 5, 2, 0, 1, JsonValue.List(1, 0, 0, 1), JsonValue.List(), JsonValue.List()))));
        static JsonValue Place(int hero, int captain) =>
            [hero, captain, JsonValue.List(), JsonValue.List(), JsonValue.List(), JsonValue.List(), JsonValue.List()];
        Player.FightTeamData.SyncTeamInfo([[0, "Watch", 1, [Place(Bo, 1), Place(Mira, 0)]]]);
        var own = Player.TeamMembers;
        JsonValue Copy(int level, int captain) =>
            [JsonValue.ListOf(own.Select(hero => hero.ToJson())), own[0].ShipDataToJson(), captain, level];

        foreach (var (stage, offline, change, complaint) in new (int, bool, Action<JsonValue>, string)[]
        {
            (702, false, _ => { }, ""),
            (702, false, team => team[2] = Mira, $"local captain {Bo}, server captain {Mira} not match!"),
            // Then nobody looks at the captain any more.
            (702, false, team => (team[0][1][1][0], team[2]) = (9, Mira), "attribute not match!"),
            (702, false, team => team[0] = [team[0][0].Copy()], ""),
            (701, false, _ => { }, "unchecked"), (702, true, _ => { }, "unchecked"),
        })
        {
            using var log = new Said();
            var told = Copy(5, Bo);
            change(told);
            BattleShareData.LastVerifyServerTeamData = JsonText.Read(told.ToString());
            var info = new LogicBattleStartInfo(7, stage, offline);
            BattleShareData.CheckSelfTeamData(info);
            if (complaint == "unchecked") { Assert.Null(info.overrideLeftFighters); continue; }
            Assert.Equal(told[0].Select(hero => (hero.Int(0), hero.Int(0) == told.Int(2))),
                info.overrideLeftFighters!.Select(fighter => (fighter.actor.ID, fighter.isCaptain)));
            Assert.Equal(told[0][0][1].Int(0), info.overrideLeftFighters![0].actor.Level);
            if (complaint.Length > 0) Assert.Contains(complaint, log.Text); else Assert.DoesNotContain("not match", log.Text);
            Assert.Equal(complaint.Length > 0 ? 1 : 0, log.Text.Split("not match!").Length - 1);
        }

        static stSceneItem Stage(int check) => new()
        {
            DungeonID = 700 + check, Type = 1, Turn = check, CheckLevel = check,
            DropList = [], ShowMonster = [], StarJudgement = [], SweepExp = [], Waves = [], ShowEnemyMonster = [], ShowEnemyBoss = [],
            ShowEnemyBossIntro = [],
        };
    }

    [Fact]
    public void OnlyTheLoftIsASpecialScene()
    {
        var battles = Player.BattleStartEndMgr;
        void Refused(Action act, params string[] words)
        {
            using var log = new Said();
            act();
            foreach (var word in words) Assert.Contains(word, log.Text);
        }
        Refused(() => battles.SetCurrentDungeonSpecial(0), "Current Scene not exist!");
        Refused(() => battles.SetCurrentSceneSpecial(SceneData.SCENE_ID_ARENA), "No Scenes found!");
        Put(new SceneSettingTable { id = SceneData.SCENE_ID_ARENA, type = 9, Chest = [] });
        Put(new SceneTable { id = SceneData.SCENE_ID_ARENA, Items = By([.. Enumerable.Range(1, 3).Select(turn => (turn, new stSceneItem
        {
            DungeonID = turn, Type = 9, Turn = turn, DropList = [], ShowMonster = [], StarJudgement = [], SweepExp = [], Waves = [],
            ShowEnemyMonster = [], ShowEnemyBoss = [], ShowEnemyBossIntro = [],
        }))]) });
        Refused(() => battles.SetCurrentSceneSpecial(90002), "Scene ID Error!", "No Scenes found!");
        Assert.Null(Player.SceneMgr.CurSceneItem);
        battles.SetCurrentSceneSpecial(SceneData.SCENE_ID_ARENA);
        Assert.Equal((SceneData.SCENE_ID_ARENA, 1), (Player.SceneMgr.CurSceneItem!.Id, Player.SceneMgr.CurSceneItem.CurrentDungeon!.Id));
        Refused(() => battles.SetCurrentDungeonSpecial(7), "Dungeon Index over array bound!");
        Assert.Equal(3, Player.SceneMgr.CurSceneItem.CurrentDungeon!.Id);
        battles.SetEnemy(0, [PlayerActor.CreatePlayerActor(Mira)]);
        Assert.Equal(Mira, new LogicBattleStartInfo().GetRightStartFighters().Single().actor.ID);
    }

    [Fact]
    public void WhoeverHasNobodyToSendHasLost()
    {
        using var log = new Said();
        var record = BattleShareData.SimulateBattle(0, 1, [], [PlayerActor.CreatePlayerActor(Mira)], 0, 0);
        Assert.False(BattleShareData.IsBattleRecordWin(record));
        Assert.Contains("one side has nobody", log.Text);
        // One star within the last second is a victory too.
        Assert.Equal([true, false, false], new[] { 99999, 0, -5 }.Select(code => BattleShareData.IsBattleRecordWin(JsonValue.List(code))));
    }

    [Fact]
    public void GainsAreWhatTheNewTotalsAdd()
    {
        (Player.Level, Player.CurrentExp, Player.Gold, Player.ShipFame) = (10, 900, 500, 30);
        Player.FellowInventory.AddFellow(Mira);
        ProtoFellowInfo[] heroes = [new() { fellow_id = Mira, lv = 3, exp = 20 }, new() { fellow_id = Bo, lv = 1, exp = 50 }];
        Player.BattleResult.UpdateResult(new(1), 2, 12, 50, 740, [new(30011, (int)EItemType.CONSUMABLE, 3)], heroes, 0, null, null);
        var result = Player.BattleResult;
        // Two whole levels lie between the two numbers.
        Assert.Equal((10000 - 900 + 11000 + 50, 2, 240, 0, 2),
            (result.DeltaExp, result.DeltaLevel, result.DeltaGolds, result.DeltaShipFame, result.Star));
        Assert.Equal((3, Mira), (Assert.Single(result.Rewards).Value.Count, Assert.Single(result.FellowExps).Id));
    }
}
