using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at an ultimate skill, in a fight of five heroes against five enemies. It leaves the game for good.</summary>
public static class FightStop
{
    const int deck = 1, level = 30, firstNpc = 22010000;

    [Scene("Fight")] internal static void Empty(Scene scene) { }

    [Stop(990, "ultimate", limit: 60)]
    internal static IEnumerator Fight()
    {
        World.Current.Scenes.FindActive("GameUIRoot")?.Active = false;
        var empty = World.Current.Scenes.Load("Fight");
        while (!empty.Done) yield return null;
        var view = new Node("Battle").Add<BattleView>();
        yield return Begin(view, FiveAgainstFive());
        while (view.Battle is not { CurrentBattleField: { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 2 } })
            yield return null;
        var captain = view.Battle.FighterMgr.LeftCaptain!;
        captain.Rage = captain.MaxRage;
        while (view.Battle.FighterMgr.SoloFighter is null) yield return null;
        yield return Wait.Seconds(0.8f);
    }

    /// <summary>Heroes of a level at which all their skills are open, and a boss with four of his people.</summary>
    public static LogicBattleStartInfo FiveAgainstFive(int captain = 9001, int foes = level)
    {
        var heroes = new[] { captain, 9001, 9002, 9003, 9004, 9005 }
            .Distinct().Take(5).Select(id => PlayerActor.CreatePlayerActor(id, level));
        var enemies = new[] { 20, 0, 3, 6, 9 }.Select(place => firstNpc + place * 100 + foes).Select(PlayerActor.Npc);
        return new(0, deck, [.. heroes], [.. enemies], captain, 0, offline: true, 0, 0);
    }

    public static IEnumerator Begin(BattleView view, LogicBattleStartInfo info)
    {
        var words = Load.One("ui/battle", "BattleFlyWordPanel").For(null);
        while (!words.Done) yield return null;
        var screen = new Node("BattleScreen") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        screen.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        if (words.Result is { } layer)
        {
            layer.SetParent(screen, keepWorld: false);
            layer.Need<BattleFlyWord>().InitCanvas();
        }
        view.Begin(info);
        view.Battle!.LockAutoMode(true);
    }
}
