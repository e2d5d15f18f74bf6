using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

/// <summary>What a hero is advised to have can be had by now, and his pages say how.</summary>
public sealed class AdviceTests() : Playing(level: 20)
{
    const string found = "WayFind/ImgFrame/";

    [Fact]
    public void GearAndTheGemAndShipOfABondAreSoughtWhereTheyAre()
    {
        const int blue = 3, purple = 4, boots = 6;
        // Nobody has his gem or his ship yet.
        const int seeker = 9007, bottlePost = 6009;
        BeginAs("Wren");
        var hero = Player.FellowInventory.GetFellow(seeker)!;

        // In chapter 4.
        Assert.Equal([blue, purple], hero.GetRecommendEquipIDs(0, boots)!.Select(id => new EquipItemNew(id, 1).Quality));

        Play(Hand.Alone(PAGE_ID_CHANGE_GEM_LIST, new() { ["actorid"] = seeker }), Hand.Follow(1, "treasure0/BtnWay", found + "Title"));
        Assert.Equal("Light Fingers", Text(found + "Image/Mask/List/Path0/GrpText/Mission"));
        Play(Hand.Tap(found + "Image/Mask/List/Path0"), Hand.See(PAGE_ID_SNATCH_FRAGMENT),
            Until(() => Text("ImgGBInfo/GrpInfo/GrpName/Text").Contains("Borrowed Minute")),
            Hand.Tap("ImgEquipment/ImgNoHave0"), Hand.See(PAGE_ID_SNATCH));

        var bond = hero.FellowRelation!.CurRelationItems.FindIndex(bond => bond.RelationItemID == bottlePost);
        Play(Hand.Alone(PAGE_ID_FELLOW_RELATION, new() { ["ID"] = seeker }), Hand.Tap($"ImgFrame/GrpRight/Mask/List/Item{bond}/ItemIcon"),
            Until(() => Hand.Find(found + "Title") is not null || Toasted("Comes home with 0/150 flags") > 0));
        Assert.Null(Hand.Find(found + "Title"));
    }

    /// <summary>The page of the defeat tells him to follow the dots, and there is none on the team.</summary>
    [Fact]
    public void WhoeverHasLostIsSentToHeroesWhoCanLearnBeforeHeFightsAgain()
    {
        BeginAs("Wren");
        WhileAway(kept =>
        {
            kept["record"]["golds"] = 0;
            kept["equipment"] = JsonValue.ListOf(kept["equipment"].Where(piece => piece.Int(2) != 0));
        });
        Player.SceneMgr.Lost = true;
        Assert.Equal(("Your crew can grow", PAGE_ID_FELLOW), NextStep.Find() is { } step ? (step.Text, step.Page) : default);
        Assert.Empty(Failures);
    }

    /// <summary>He went from fight to fight, and would begin the same one again.</summary>
    [Fact]
    public void WhoeverHasLostTwiceRunningAndWasNeverTaughtSeesHisCrew()
    {
        BeginAs("Wren");
        StoryTeller.Instance.Forget();
        Play(Hand.Tap("BtnSail"), Hand.Tap("DungeonChooseUIPage/GrpChapterDetail/GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain"),
            Hand.Fighting());
        foreach (var hero in BattleSystemNew.Instance!.Battle!.FighterMgr.LeftGroup.ToArray()) hero.ProcessSelfKill();
        Play(Hand.See("BattleEndDefeatPage"));
        (Player.SceneMgr.Lost, DialogManager.Silent) = (true, false);
        Play(Hand.Tap("BattleEndDefeatPage/GrpButton/BtnBack"));
        DialogManager.Silent = true;
        Play(Hand.See(PAGE_ID_DUNGEON_SELECT_TEAM));
        Assert.Empty(Failures);
    }
}
