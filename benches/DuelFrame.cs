using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Bench;

/// <summary>Two ships, their cannons and the water, as they are drawn.</summary>
static class DuelFrame
{
    /// <summary>Settles who meets whom.</summary>
    internal static void Prepare() => SeaBattleCtrl.BattleData = new()
    {
        LeftActors = [.. UsualCrew.Heroes.Take(5).Select(id => PlayerActor.CreatePlayerActor(id, 30))],
        RightActors = [.. UsualCrew.Heroes.Skip(5).Select(id => PlayerActor.CreatePlayerActor(id, 30))],
        LeftShipId = 6010, LeftShipLevel = 5, RightShipId = 6006, RightShipLevel = 5,
    };

    [Bench("duelframe", "drawing two ships, their cannons and the water", Budget = true)]
    internal static void Measure()
    {
        using var stage = new Frame.Stage();
        Prepare();
        foreach (var kept in new[] { GameMgr.Instance.Node, ResMgr.Instance.Node }) World.Current.Scenes.Keep(kept);
        var there = false;
        Load.Scene("map_scene/seabattle", "seabattle", beside: false).For(stage, _ => there = true);
        stage.Until(() => there);
        if (!SeaBattleCtrl.Begin()) throw new InvalidOperationException("Nobody meets anybody");
        var duel = SeaBattleCtrl.Instance!;
        DuelShip[] ships = [.. World.Current.Scenes.Active.Roots.SelectMany(root => root.Below<DuelShip>())];
        stage.Until(() => ships.All(ship => ship.IsLoaded));
        foreach (var ship in ships) ship.Come(0);
        foreach (var (level, name) in new[] { (GameSettings.GraphicLevelLow, "lowest"), (GameSettings.GraphicLevelHigh, "highest") })
        {
            GameSettings.Instance.GraphicLevel = level;
            for (var i = 0; i < 60; i++) Play(i);
            Figure.AtMost($"a duel of ships with both firing, {name} graphic level", Figure.Milliseconds(() =>
            {
                for (var i = 0; i < 60; i++) Play(i);
            }) / 60, 30, "ms");
            if (Environment.GetEnvironmentVariable("SHOT") is { } file) stage.Save($"{file}-{name}.png");
        }

        void Play(int i)
        {
            if (i % 12 == 0) duel.LeftShip.Fire(i % 24 == 0 ? ShipAccuracyGrade.Bad : ShipAccuracyGrade.Perfect);
            duel.Duel.Step(1f / 30);
            stage.Step();
        }
    }
}
