using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>How long the free tries of a day keep a captain busy who plays each of them by hand.</summary>
public sealed class DayLengthTests() : Playing(level: 30)
{
    static readonly string[] ends = ["DunResEndUIPage/ImgBackground", "BattleEndVictoryPage/BtnBack",
        "BattleEndDefeatPage/GrpButton/BtnBack"];
    const string begin = "DungeonStartPagePVP/GrpHeroListBattle/BtnBattleBegain";

    /// <summary>
    /// Plays a try and measures it on the clock of the game, without the ways
    /// there and back: here the clock runs on while they are loaded.
    /// </summary>
    double Seconds(int page, string fight, JsonValue? with = null)
    {
        const double ways = 10;
        Play(Until(() => { UIManager.Instance.CloseAllOpenedPages(); return !UIManager.Instance.ExistPage; }));
        UIManager.Instance.OpenPage(page, with);
        Play(Hand.See(fight));
        var seconds = Clocked(Read(), Hand.Tap(fight));
        // Who fights may be chosen first.
        if (page == UIPageIDs.PAGE_ID_CHALLENGE) seconds += Clocked(Hand.See(begin), Read(), Hand.Tap(begin));
        Play(Hand.Fighting());
        seconds += Clocked(Until(() => ends.Any(end => Hand.Find(end) is not null)), Read());
        Play(Hand.Tap(ends.First(end => Hand.Find(end) is not null)), Hand.See(fight[..fight.IndexOf('/')]));
        return seconds + ways;
    }
    double Clocked(params ReadOnlySpan<IEnumerator> steps)
    {
        var before = World.Clock.Real;
        Play(steps);
        return World.Clock.Real - before;
    }
    // Everything is read and thought about for a while.
    static IEnumerator Read() { yield return Wait.Seconds(3); }

    [Fact]
    public void TheFreeTriesOfADayTakeTwentyMinutes()
    {
        BeginAs("Tully");
        (string Mode, int Tries, double Seconds)[] day =
        [
            ("Gull Rock", 2, Seconds(UIPageIDs.PAGE_ID_RESOURCE_DUNGEON, "NewDunResUIPage/ImgFrame/GrpRight/BtnGo",
                new() { ["sceneType"] = SceneData.SCENE_TYPE_RESOURCE_GOLD })),
            ("Story Cove", 2, Seconds(UIPageIDs.PAGE_ID_RESOURCE_DUNGEON, "NewDunResUIPage/ImgFrame/GrpRight/BtnGo",
                new() { ["sceneType"] = SceneData.SCENE_TYPE_RESOURCE_EXP })),
            ("Bell Clash", 2, Seconds(UIPageIDs.PAGE_ID_GOLDCLASH, "NewGoldClashUIPage/ImgFrame/GrpRight/BtnGo")),
            ("Spark Clash", 2, Seconds(UIPageIDs.PAGE_ID_MAGICCLASH, "NewMagicClashUIPage/ImgFrame/GrpRight/BtnGo")),
            ("The Iron Door", 5, Seconds(UIPageIDs.PAGE_ID_CHALLENGE, "ChallengeUIPage/ImgFrame/Mask/List/Item5000103/BtnChallenge",
                new() { ["floor"] = 0 })),
            ("The Net Loft", 5, Seconds(UIPageIDs.PAGE_ID_ARENA_MAIN, "ArenaUIPage/AnimeMidRect/GrpLadder/List/Item3/BtnFight")),
        ];
        var minutes = day.Sum(mode => mode.Tries * mode.Seconds) / 60;
        Assert.True(minutes is > 8 and < 20, $"{minutes:0.0} minutes: {string.Join(", ", day)}");
        Assert.Empty(Failures);
    }
}
