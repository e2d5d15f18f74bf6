using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.ERedPointIDs;

namespace Velmora.Tests;

public sealed class TeamTests : Crew
{
    FightTeamData Teams => Player.FightTeamData;
    FightTeamPrefab Team => Teams.CurrentActiveTeamPrefab!;
    PlayerActor Of(int id) => Player.FellowInventory.GetFellow(id)!;

    public TeamTests() =>
        Player.FellowInventory.SyncFellowList(JsonValue.ListOf(new[] { Mira, Bo, Old }
            .Select(id => JsonValue.List(id, 0, 5, 2, 0, 1, JsonValue.List(1, 0, 0, 1), JsonValue.List(), JsonValue.List()))));

    static JsonValue Place(int hero, bool captain = false, params int[][] cabins) =>
        JsonValue.List(hero, captain ? 1 : 0, JsonValue.List(), JsonValue.List(), JsonValue.List(), JsonValue.List(),
            JsonValue.ListOf(cabins.Select(cabin => JsonValue.List(cabin[0], cabin[1]))));
    static JsonValue Line(int sails, params JsonValue[] places) => JsonValue.List(0, "Watch", sails, JsonValue.List(places));

    /// <summary>Who stands where, who serves whom, and the state of everybody.</summary>
    string Told() =>
        string.Join(' ', Team.TeamActors.Select(member => $"{member?.ActorId ?? 0}{(member is { IsCaptain: true } ? "!" : "")}"
        + $"({string.Join(',', member?.Actor?.AdjutantData!.CurAdjutantCabinItems!.Select(cabin => $"{cabin?.AdjutantFellowID}/{cabin?.Level}") ?? [])})"))
        + " | " + string.Join(' ', new[] { Mira, Bo, Old }
            .Select(id => $"{Of(id).FellowState}{(Of(id).PrepareFight ? "+" : "")}{(Of(id).IsCaptain ? "!" : "")}"));

    [Fact]
    public void APlaceKeepsCabinsAndCommandWhoeverStandsInIt()
    {
        Teams.SyncTeamInfo([Line(1, Place(Bo, captain: true, [Old, 3], [0, 2]), Place(0), Place(0))]);
        const string start = "9002!(9003/3,0/2) 0() 0() 0() 0() | 0 2+! 1";
        Assert.Equal(start, Told());

        // A look at a change leaves no trace, also when it calls an adjutant out of his cabin.
        var (before, masters) = (Team.CompareCombatPower, Of(Bo).AdjutantData!.CurrentTrainMasterLevel);
        Assert.NotEqual(0, Team.GetAnalogCalculation(Of(Old), Of(Bo)));
        Assert.Equal((start, before, masters), (Told(), Team.CompareCombatPower, Of(Bo).AdjutantData!.BeforeTrainMasterLevel));

        Team.SwitchMember(Old, Bo);
        Assert.Equal("9003!(0/3,0/2) 0() 0() 0() 0() | 0 0 2+!", Told());
        Assert.Equal(0, Of(Bo).AdjutantData!.GetAttributeAddValue(5));
        // Bo comes back into an empty place, with cabins of his own.
        Team.SwitchMember(Bo, 0);
        Assert.Equal("9003!(0/3,0/2) 9002(0/1,0/1) 0() 0() 0() | 0 2+ 2+!", Told());
        Team.SetCaptain(Bo, true);
        Team.SwitchMember(0, Old);
        Assert.Equal("9002!(0/1,0/1) 0() 0() 0() 0() | 0 2+! 0", Told());
        // Mira's mark is too low for a captain.
        Team.SwitchMember(Mira, Bo);
        Assert.Equal("9001(0/1,0/1) 0() 0() 0() 0() | 2+ 0 0", Told());
    }

    [Fact]
    public void WhoeverLeavesACabinIsMissedThere()
    {
        Teams.SyncTeamInfo([Line(1, Place(Bo, captain: true, [Old, 3]), Place(Mira))]);
        var (before, promised) = (Team.CompareCombatPower, Team.GetAnalogCalculation(Of(Old), Of(Mira)));
        Assert.NotEqual(Of(Old).CompareCombatPower - Of(Mira).CompareCombatPower, promised);
        Team.SwitchMember(Old, Mira);
        Assert.Equal(before + promised, Team.CompareCombatPower);
    }

    [Fact]
    public void AnotherListReplacesTheLineUpWholeOrNotAtAll()
    {
        Teams.SyncTeamInfo([Line(0, Place(Old)), Line(1, Place(Bo, captain: true, [Old, 2]), Place(Mira))]);
        Assert.Equal((1, "Watch", Player.TeamCaptain), (Team.TeamIndex, Team.Name, Of(Bo)));
        Assert.Equal(Of(Bo).CompareCombatPower + Of(Mira).CompareCombatPower, Player.FightPower);
        var told = Told();
        Assert.Throws<JsonException>(() => Teams.SyncTeamInfo([Line(1, Place(Mira)), Line(0, "nobody")]));
        Assert.Equal(told, Told());
        // Nobody sails, so the first does. Whoever is out is free, and so is who has served him.
        Teams.SyncTeamInfo([Line(0, Place(Mira, false, [0, 2], [Old, 1]))]);
        Assert.Equal("9001(0/2,9003/1) 0() 0() 0() 0() | 2+ 0 1", Told());
    }

    [Fact]
    public void TheWeakestCabinDecidesOverTheLadders()
    {
        Teams.SyncTeamInfo([Line(1, Place(Bo, captain: true, [Old, 3], [Mira, 2]))]);
        var mates = Of(Bo).AdjutantData!;
        Assert.Equal((1, 2), (mates.CurrentTrainMasterLevel, mates.CurrentStarMasterLevel));
        // Two cabins and a rung; two rungs as shares.
        Assert.Equal((300 + 200 + 100, 0.03f), (mates.GetAttributeAddValue(5), mates.GetAttributeAddProportion(5)));
        mates.CurAdjutantCabinItems![1]!.Level = 3;
        Assert.Equal((1, 2), (mates.BeforeTrainMasterLevel, mates.CurrentTrainMasterLevel));
        Assert.Equal((750, 0), (mates.GetAttributeAddValue(5), mates.GetAttributeAddValue(7)));
        // Of a rung the first bonus counts; the sums have all.
        Assert.Equal((150, 30),
            (FellowAdjutant.TrainMasterAtt![2]![5].AttributeValue, FellowAdjutant.TrainMasterAtt[2]![7].AttributeValue));
        // Shares are shown in whole per cent, each rung by itself.
        Assert.Equal([" +2%"], AdjutantMaster.GetAttributeCountList(2, mates.StarMasterList));

        // Two adjutants change places; one who leaves is free.
        var (first, second) = (mates.CurAdjutantCabinItems[0]!, mates.CurAdjutantCabinItems[1]!);
        first.SwitchAdjutant(Mira);
        Assert.Equal((Mira, Old, first, second), (first.AdjutantFellowID, second.AdjutantFellowID, Of(Mira).Cabin, Of(Old).Cabin));
        first.SwitchAdjutant(Bo);
        first.SwitchAdjutant(0);
        Assert.Equal((0, 0, 0, 2),
            (first.AdjutantFellowID, Of(Mira).FellowState, mates.CurrentStarMasterLevel, mates.BeforeStarMasterLevel));
        second.Level = 2;
        Assert.Equal((500, "30011 2", 10, true), (second.NeedMoney!.Count, string.Join(' ', second.NeedMaterial.Select(item => item.ID)),
            second.NextNeedLevel, second.IsEvolution));
    }

    [Fact]
    public void APieceIsWornOnceAndALookAtItLeavesItWhereItIs()
    {
        const int hat = 101, coat = 102;
        Rows.Put([.. DataTableMgr.Instance.Rows<ItemTable>(), .. new[] { hat, coat }.Select(id => new ItemTable
        {
            id = id, Name = "", ItemType = (int)EItemType.EQUIP, Quality = id - 98, MaxCount = 1, Location = [], ChangeList = [],
        })]);
        Rows.Put([.. new[] { hat, coat }.Select(id => new EquipTable
        {
            id = id, Pos = 1, Quality = id - 98, BaseAttr = [[5, (id - 100) * 100, 0]], HiddenAttr = [], ExclusiveAttr = [],
            CrystalAttrType = [], BaseBreakAttributes = [], DeltaBreakAttributes = [],
        })]);
        Player.Equip.SyncEquipItemList([JsonValue.List(1, hat, 0, 1, 0, 0), JsonValue.List(2, coat, Mira, 1, 0, 0)]);
        var mira = Place(Mira);
        (mira[2], mira[3]) = (JsonValue.List(2), JsonValue.List(coat));
        Teams.SyncTeamInfo([Line(1, Place(Bo, captain: true), mira)]);
        string Worn() =>
            string.Join(' ', Player.Equip.AllEquipItem.OrderBy(piece => piece.EquipID).Select(piece => piece.WearFellow)) + " | "
            + string.Join(' ', Team.TeamActors.OfType<TeamMember>()
                .Select(member => string.Join(',', member.Equipments.Select(piece => piece?.EquipID ?? 0))
                    == string.Join(',', member.Actor!.EquipmentNew!.CurEquipItem.Select(piece => piece?.EquipID ?? 0))
                    ? member.Equipments.Sum(piece => piece?.EquipID ?? 0) : -1));
        Assert.Equal("0 9001 | 0 2", Worn());
        var slot = Player.Equip.GetEquipItemByEquipID(1)!.EquipSeq;
        Assert.Equal((true, false, true),
            (RedPointMgr.Lit(ERD_TEAM_FELLOW, Bo), RedPointMgr.Lit(ERD_TEAM_FELLOW, Mira), RedPointMgr.Lit(ERD_TEAM_BATTLE_TEAM, 2)));

        // Mira would lose as much as Bo gains.
        var power = Player.FightPower;
        Assert.Equal(0, Teams.GetFightChange(Bo, 2, 0));
        Assert.True(Teams.GetFightChange(Bo, 1, 0) > 0);
        Assert.Equal(("0 9001 | 0 2", power), (Worn(), Player.FightPower));

        Team.SwitchActorEquipment(Bo, 2, 0);
        Assert.Equal("0 9002 | 2 0", Worn());
        Team.SwitchActorEquipment(Bo, 1, 2);
        Assert.Equal(("9002 0 | 1 0", slot), (Worn(), Array.FindIndex(Team.TeamActors[0]!.Equipments, piece => piece is not null) + 1));
        // What was to go has gone meanwhile, as the server may see it.
        Team.SwitchActorEquipment(Bo, 2, 99);
        Assert.Equal("0 9002 | 2 0", Worn());
        Team.SwitchActorEquipment(Bo, 1, 2);
        Team.SwitchMember(Old, Bo);
        Assert.Equal("9003 0 | 1 0", Worn());
    }

    [Fact]
    public void LineUpsOfThisMachineBelongToTheirCaptain()
    {
        void Login(long id) => Player.OnGameServerLogin([0, JsonValue.List(new JsonValue
        {
            ["id"] = id, ["cid"] = 1, ["firstpay"] = 0, ["account"] = "", ["nick_name"] = "", ["level"] = 1, ["exp"] = 0, ["golds"] = 0,
            ["credits"] = 0, ["energy"] = 0, ["stamina"] = 0, ["treasure_coin"] = 0,
            ["might"] = 0, ["head_id"] = 1, ["head_icon_id"] = 1, ["vip_level"] = 0, ["rank_coin"] = 0, ["alli_coin"] = 0,
            ["coin"] = 0, ["total_pay"] = 0,
        }, 1700000000, JsonValue.Null, JsonValue.Null, JsonValue.List())]);
        static string Told(BattleTeamData teams) =>
            string.Join(' ', teams.PrefabTeamNames) + "|" + string.Join(',', teams.GetTeamByType(3)) + "|" + teams.GetCaptainID(3);

        Login(1001);
        int[] chosen = [0, Bo, 0, Old, 12345];
        Player.TeamMgr.SetTeamByType(3, chosen, Bo);
        Assert.Equal([Bo, Old, 12345, 0, 0], chosen);
        // Two presets with numbers for names; the first is gone when the third is made.
        Assert.Equal(["1", "2"], [Player.TeamMgr.CreatePrefabTeam(""), Player.TeamMgr.CreatePrefabTeam(null)]);
        Player.TeamMgr.RemovePrefabTeam("1");
        Assert.Equal("3", Player.TeamMgr.CreatePrefabTeam(""));
        Player.TeamMgr.Save();
        const string kept = "2 3|9002,9003,0,0,0|9002";
        Assert.Equal(kept, Told(Player.TeamMgr));

        Login(1002);
        Assert.Equal("|0,0,0,0,0|0", Told(Player.TeamMgr));
        Player.TeamMgr.Save();
        World.Platform.Preferences.Set("1001team.prefab.0", "no team");
        Login(1001);
        Player.FellowInventory.IsGotFellowList = false;
        Assert.Equal("3|9002,9003,12345,0,0|9002", Told(Player.TeamMgr));
    }
}
