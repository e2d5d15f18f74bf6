using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Fights in the Sunken Hall, whose host keeps for the next captain what this one has left him.</summary>
public sealed class HallTests : TestGame
{
    const int ankleDeep = 80001, cloakroom = 8000101;

    [Fact]
    public void ThePlayersDamageIsWhatTheHostHasLost()
    {
        RealTables.Load();
        DataMgr.Instance.GetAllMaps()[cloakroom] =
            MapItemData.CreateMapItems(JsonText.Read($$"""{ "id": {{cloakroom}}, "battle": [{ "field": 1 }] }"""))![0];
        var host = DataTableMgr.Instance.GetSceneMonsterTable(cloakroom)!.Items[0].MonstersCaptain;
        var full = GuildDungeonInfo.FullLife(host);
        var guild = new GuildItem { CurrentGuildDungeonInfo = new() { TotalBlood = full, EmeryInfo = new() { [host] = full } } };

        var team = BattleShareData.ParseTeamData(People.Muster(MadeUp.Role(DataTableMgr.Instance, -1, 60, 3)), out var captain);
        var battle = new LogicBattle(new LogicBattleStartInfo(ankleDeep, cloakroom, team, null, captain, 0, true, 0, 0));
        battle.Start(5);
        while (battle.CurrentState is not (LogicBattleStateType.End or LogicBattleStateType.None))
            battle.Update(LogicBattle.fixed_delta_time);
        Assert.Contains(battle.FighterMgr.AllFighters, foe => foe.TeamSide != 0 && foe.NpcId != host && foe.Life < foe.StartLife);
        guild.Remember(battle);
        Assert.True(guild.Harm > 0);
        Assert.Equal(full - guild.Harm, guild.CurrentGuildDungeonInfo.EmeryInfo[host]);
        // He has fallen, and gets up again: his bar is not empty before many have fought him.
        Assert.DoesNotContain(battle.FighterMgr.AllFighters, foe => foe.NpcId == host && foe.IsAlive);
        Assert.True(guild.EndBattleScale > 0);
    }
}
