using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class PeopleTests : TestGame
{
    public PeopleTests() => RealTables.Load();

    static PlayerActor Back(PlayerActor actor) => PlayerActor.CreatePlayerActor(JsonText.Read(actor.ToJson().ToString()));

    [Fact]
    public void EveryHeroGrowsAndTravels()
    {
        Player.FellowInventory.SyncFellowList(JsonValue.List(JsonValue.List(9001, 0, 1, 1, 0, 1, JsonValue.List(1, 0, 0, 1))));
        int[] all = [.. DataTableMgr.Instance.Rows<RoleTable>().Select(role => role.id).Where(HeroRules.IsHero)];
        Assert.Equal(all.Length - 1, Player.FellowInventory.GetAllFellowNotHave(0).Count);
        foreach (var id in all)
        {
            var hero = PlayerActor.CreatePlayerActor(id);
            var weak = (hero.Life, hero.CompareCombatPower);
            (hero.Level, hero.Star, hero.Quality, hero.FellowState) = (60, 4, 12, HeroPlayerActor.FELLOW_STATE_IN_TEAM);
            for (var seq = 0; seq < 4; seq++) hero.GetSkill(seq)!.Level = hero.GetMaxSkillLevel(seq);
            hero.PotentialData!.SetAttr(5, hero.PotentialData.GetMaxAttr(5));
            hero.SetRemoteRelationFellows([.. hero.FellowRelation!.CurRelationItems.Select(bond => new[] { bond.RelationItemID, 3 })]);
            hero.DataDirty = true;
            Assert.True(hero.valid && hero.Life > 5 * weak.Life && hero.CompareCombatPower > 5 * weak.CompareCombatPower,
                $"{hero.Name}: {weak}, {(hero.Life, hero.CompareCombatPower)}");
            var back = Back(hero);
            Assert.Equal(hero.ToJson().ToString(), back.ToJson().ToString());
            for (var attribute = 1; attribute <= 23; attribute++) Assert.Equal(hero.GetAttr(attribute), back.GetAttr(attribute));
        }
    }

    [Fact]
    public void EveryEnemyAndBossTravels()
    {
        var foes = DataTableMgr.Instance.Rows<NpcTable>().Where(row => row.id is >= 22010000 and < 22013000 && row.Level % 33 == 1)
            .Select(row => (PlayerActor)VirtualItem.Creator(row.id)!).ToArray();
        Assert.Equal((90, 30), (foes.Length, foes.Count(foe => foe.IsBoss)));
        foreach (var foe in foes)
        {
            var back = Back(foe);
            Assert.Equal((foe.ToJson().ToString(), foe.Name, foe.Level, foe.Life, foe.Attack, foe.MagicAttack,
                foe.CompareCombatPower, true),
                (back.ToJson().ToString(), back.Name, back.Level, back.Life, back.Attack, back.MagicAttack, back.CompareCombatPower,
                    back.valid && back.Life > 500));
        }
    }
}
