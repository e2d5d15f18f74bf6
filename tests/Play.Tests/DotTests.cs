using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;
using static Velmora.Game.ERedPointIDs;

namespace Velmora.Tests;

/// <summary>A dot that lights can be put out: whoever does what it asks for, as often as it asks, has peace.</summary>
public sealed class DotTests() : Playing(level: 60)
{
    const int patience = 400;

    [Fact]
    public void WhoeverHasLookedAtWhatCouldBeBetterIsNotToldAgain()
    {
        BeginAs("Gazer");
        bool Told() => Hand.Find("GrpBuilding/BtnSmithy/redpoint") is { IsActive: true };
        Play(Until(Told), Hand.Tap("GrpBuilding/BtnSmithy"), Hand.Tap("TopMenu/BtnBack"), Until(() => !Told()));
        Assert.True(RedPointMgr.Lit(ERD_EQUIP_TOP));
        Assert.Empty(Failures);
    }

    [Fact]
    public void EveryDotOfTheCrewCanBePutOut()
    {
        BeginAs("Tidy");
        // His best piece has a twin, and whatever else it takes to be broken through.
        const int wearer = 2, refines = 4, twin = 1_000_000;
        var best = Player.Equip.AllEquipItem.MaxBy(piece => piece.QualityForBreakthough)!;
        var next = best.Progress.Breakthroughs![1]!;
        WhileAway(kept =>
        {
            var piece = kept["equipment"].First(piece => piece.Long(0) == best.EquipID);
            piece[refines] = next.EquipEnchantLevel;
            for (var copies = 0; copies < next.EquipItemNum; copies++)
            {
                var copy = piece.Copy();
                (copy[0], copy[wearer]) = (twin + copies, 0);
                kept["equipment"].Add(copy);
            }
            foreach (var cost in next.ConsumeItems.Where(cost => cost.Type != (int)EItemType.BASE))
                kept["items"].Add(JsonValue.List(cost.Type, cost.ID, cost.Count));
        });
        // The smith agrees with the dot: he only asks which twin it shall be.
        UIManager.Instance.OpenPage(UIPageIDs.PID_EQUIP_DETAIL,
            new() { ["equipID"] = best.EquipID, ["openPart"] = UIEquipDetailPage.OpenTypeBreakthrough });
        // Without money he says so, and doesn't ask for more twins.
        var gold = Player.Gold;
        Play(Hand.See("BreakthroughUIPart/GrpLevelNomax/BtnGo"));
        Player.Gold = 0;
        Play(Hand.Tap("BreakthroughUIPart/GrpLevelNomax/BtnGo"), Until(() => Toasted("Still missing: Gulls") > 0));
        Player.Gold = gold;
        Play(Hand.Tap("BreakthroughUIPart/GrpLevelNomax/BtnGo"), Hand.See("TreasureSelectUIPage/ImgFrame"));
        UIManager.Instance.CloseAllOpenedPages();
        Play(Until(() => BadgeManager.Instance.BadgeItems.Count > 0));
        var (roster, gear, gems, badges) = (Player.FellowInventory, Player.Equip, Player.GemMgr, BadgeManager.Instance);
        VirtualItem[] Tale() => [.. Enumerable.Range(200, 4).Select(id => Player.Inventory.GetItem(id)).OfType<VirtualItem>()
            .Where(tale => tale.Count > 0).Take(1).Select(tale => new VirtualItem(tale.ID, tale.Type, 1))];
        int Practise(PlayerActor hero) => Enumerable.Range(0, 3).FirstOrDefault(seq => hero.CanSkillUp(seq, false), -1) is >= 0 and var seq
            ? hero.RequestSkillUp([seq == 0 ? 1 : 0, seq == 1 ? 1 : 0, seq == 2 ? 1 : 0, 0]) : -1;

        RelationItem? Ready(PlayerActor hero) =>
            hero.FellowRelation?.CurRelationItems.Find(bond => RedPointMgr.Lit(EID_RELATION_CAN_ACTIVE, hero.ID, bond.RelationItemID));

        // What lights, for whom, and what the page behind it does about it.
        IEnumerable<(string Name, int Mark, long Host, Func<int> Follow, Func<bool> Waits)> Dots()
        {
            // First, for whatever follows takes all the gulls.
            foreach (var piece in gear.AllEquipItem.ToArray())
                yield return ($"{piece.Name}: break through", ERD_EQUIP_BREAKTHROUGH, piece.EquipID, () => BreakThrough(piece),
                    () => false);
            foreach (var hero in roster.GetAllFellow().ToArray())
            {
                yield return ($"{hero.Name}: level", ERD_FELLOW_LEVEL_UP, hero.ID, () => hero.RequestUsePotion(Tale()),
                    () => hero.RequestingUsePotion);
                yield return ($"{hero.Name}: quality", ERD_FELLOW_QUALITY_UP, hero.ID, hero.RequestQualityUp, () => hero.IsRequesting);
                yield return ($"{hero.Name}: star", ERD_FELLOW_START_UP, hero.ID, hero.RequestStarUp, () => hero.IsRequesting);
                yield return ($"{hero.Name}: skills", ERD_FELLOW_SKILL_UP, hero.ID, () => Practise(hero), () => hero.IsRequesting);
                // Tied one after the other, as the page shows them.
                yield return ($"{hero.Name}: bonds", EID_HAVE_RELATIONS_CAN_ACTIVE, hero.ID,
                    () => Ready(hero)?.RequestActiveRelation() ?? -1, () => false);
            }
            foreach (var piece in gear.AllEquipItem.ToArray())
            {
                yield return ($"{piece.Name}: strengthen", ERD_EQUIP_STRENGTH, piece.EquipID, () => gear.RequestEquipItemLevelUp(piece, 0),
                    () => gear.IsRequesting);
                yield return ($"{piece.Name}: refine", ERD_EQUIP_REFINE, piece.EquipID, () => gear.RequestEquipItemEnchant(piece, 0),
                    () => gear.IsRequesting);
            }
            foreach (var gem in gems.AllGems.ToArray())
                yield return ($"{gem.Name}: wake", ERD_TREASURE_LIST_GREW, gem.GemID, gem.RequastQualityUp, () => gem.IsRequesting);
            foreach (var badge in badges.BadgeItems.ToArray())
                yield return ($"{badge.Name}: sew", ERD_TEAM_BADGE_LEVEL_UP, badge.InstanceId, () => Sew(badge), () => false);
        }
        int BreakThrough(EquipItemNew piece)
        {
            piece.EquipForConsume = [.. gear.GetCanUseEquips(piece.EquipID, piece.ID).Select(copy => copy.EquipID)
                .Take(piece.Progress.Breakthroughs![piece.BreakthroughLevel + 1]!.EquipItemNum)];
            return piece.RequestEquipBreakthough();
        }
        int Sew(BadgeItem badge) => badges.RequestBadgeLevelUp(badge.InstanceId,
            badges.BadgeItems.First(other => other.ID == badge.ID && other != badge && other.FellowId == 0).InstanceId);

        List<string> stubborn = [];
        HashSet<int> seen = [];
        foreach (var (name, mark, host, follow, waits) in Dots())
        {
            for (var step = 0; RedPointMgr.Lit(mark, host); step++)
            {
                seen.Add(mark);
                var answer = step < patience ? follow() : -2;
                // The same wish twice in a moment waits.
                if (answer is not (0 or 1 or 3)) { stubborn.Add($"{name}: {answer} at step {step}"); break; }
                for (var i = 0; i < 8; i++) Frame();
                Play(Until(() => !waits()));
            }
        }
        Assert.True(stubborn.Count == 0, string.Join('\n', stubborn));
        Assert.True(seen.Count > 5 && seen.Contains(ERD_EQUIP_BREAKTHROUGH), $"Only dots {string.Join(", ", seen)} were lit");
        Assert.Empty(Failures);
    }
}

/// <summary>Of the marks behind one door, any may light while somebody only stands there.</summary>
public sealed class SharedDotTests() : Playing(level: 30)
{
    [Fact]
    public void ADoorTellsOfEachOfItsMarks()
    {
        BeginAs("Idler");
        bool Told() => Hand.Find("Dock/GrpButton/BtnHeroes/redpoint") is { IsActive: true };
        Play(Until(() => RedPointMgr.Lit(ERD_SHOP_GEM_BOX)));
        // Another request may still be on its way.
        Play(Until(() => Player.GemMgr.RequestOpenBox(GemData.OpenOneBox) == RPCCallRecord.Sent));
        Play(Until(() => !RedPointMgr.Lit(ERD_SHOP_GEM_BOX)), Until(() => !Told()));
        // The next day brings another box.
        EventMgr.Raise(GameEventIDs.EID_00_00_TIME_NOTIFY, 0);
        Play(Until(Told));
        Assert.Empty(Failures);
    }
}
