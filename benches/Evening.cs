using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.Bench;

/// <summary>
/// Memory after hours of play: a grown captain goes through all pages and fights in one chapter after the other,
/// again and again. EVENING=20 plays so many rounds.
/// </summary>
static class Evening
{
    const int level = 40, rounds = 3, chapters = 6, resting = 400, moving = 500;
    /// <summary>Megabytes by which the second half may grow.</summary>
    const int slack = 20;
    const int first = 10001;
    const string begin = "DungeonChooseUIPage/GrpChapterDetail/GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain";

    [Bench("evening", "memory after hours of play, through all pages and from fight to fight; EVENING=20 plays 20 rounds", Budget = true)]
    internal static void Measure() => Openings.Play(level, world =>
    {
        var all = int.TryParse(Environment.GetEnvironmentVariable("EVENING"), out var asked) ? asked : rounds;
        var held = new List<long>();
        var memory = new Memory();
        var most = 0L;
        using var watching = world.On(Phase.Frame, () =>
        {
            if (world.Clock.Frame % 60 == 0) memory.Look();
        });
        for (var round = 0; round < all; round++)
        {
            Openings.Step(world, world.Run(Round(round)), hurry: 4);
            Openings.Step(world, world.Run(Rest()));
            held.Add(Memory.Held);
            var way = memory.TakeMost();
            most = Math.Max(most, way.Held);
            Console.WriteLine($"  round {round + 1}: {held[^1]} MB in the harbour ({Memory.Owners()})");
            Console.WriteLine($"    at most {way.Held} MB on the way ({way.Owners})");
        }
        Figure.AtMost("memory after an evening", held[^1], resting, "MB");
        Figure.AtMost("on the way through pages and fights, at most", most, moving, "MB");
        Figure.AtMost("grown in its second half", held[^1] - held[(held.Count - 1) / 2], slack, "MB");
    });

    static IEnumerator Round(int round)
    {
        // What he came with is gone after a dozen fights.
        Client.Instance.DesCall("add_gm_money", [Goods.wind, 0],
            reply => GameMgr.Player.CurrentStamina = Reading.Record<MasterPurse>(reply[1]).Wind);
        foreach (var id in Registry.Of<PageAttribute>().Select(page => ((PageAttribute)page.Attribute).Id).Distinct().Order())
        {
            UIManager.Instance.OpenPageWithRet(id);
            yield return Wait.Seconds(1);
            UIManager.Instance.CloseAllOpenedPages();
            yield return Wait.Seconds(0.5f);
        }
        for (var chapter = 0; chapter < 3; chapter++) yield return Fight(first + (round * 3 + chapter) % chapters);
        yield return Duel();
    }

    /// <summary>Two ships meet, and one turns away.</summary>
    static IEnumerator Duel()
    {
        DuelFrame.Prepare();
        GameMgr.Instance.LuaMgr!.Run("Loading.Open(3)", "bench");
        yield return Hand.See("UISeaBattleScreen/Battle/Up/BtnPause");
        yield return Wait.Seconds(3);
        yield return Hand.Tap("UISeaBattleScreen/Battle/Up/BtnPause");
        yield return Hand.Tap("GrpButton/BtnQuit");
        yield return Hand.See("MainCityUIScreen/Dock");
        UIManager.Instance.CloseAllOpenedPages();
    }

    static IEnumerator Fight(int chapter)
    {
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_DUNGEON_SCENE,
            new() { ["sceneId"] = chapter, ["sceneType"] = SceneData.SCENE_TYPE_COMMON });
        yield return Hand.Fight(begin);
        yield return Hand.Fought();
        yield return Hand.Leave("MainCityUIScreen/Dock");
        UIManager.Instance.CloseAllOpenedPages();
    }

    static IEnumerator Rest() { yield return Wait.Seconds(15); }
}
