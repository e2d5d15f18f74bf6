using Velmora.Game;
using Xunit;
using static Velmora.Game.ShipAccuracyGrade;

namespace Velmora.Tests;

/// <summary>The rules of the cannon duel, with real ships and crews and without a picture.</summary>
public sealed class DuelTests : TestGame
{
    const float step = 1f / 30;
    const int kettle = 6001, foe = 22010000;

    public DuelTests() => RealTables.Load();

    static Duel Make(int level = 30, bool fast = false, int ship = kettle, SeaBattleConfig? config = null) => new(new()
    {
        LeftActors = [.. UsualCrew.Heroes.Take(5).Select(id => PlayerActor.CreatePlayerActor(id, level + 12))],
        RightActors = [.. Enumerable.Range(0, 5).Select(place => PlayerActor.Npc(foe + place * 100 + level)!)],
        LeftShipId = ship, LeftShipLevel = 1, RightShipLevel = 1,
    }, fast, new Random(5), config);

    /// <summary>Fires each bomb when it is so far from its moment, in seconds.</summary>
    static void Play(Duel duel, float off, Func<Duel, bool> until)
    {
        for (var left = 4000; duel.Result is null && !until(duel); left--)
        {
            Assert.True(left > 0, "It never happened");
            duel.Step(step);
            if (duel.Left.IsRaging || duel.Track.Bombs is [var oldest, ..]
                && oldest.Place >= 1 + (off - step / 2) / duel.Left.BombTriggerTime) duel.Track.Tap();
        }
    }

    [Fact]
    public void WhatACrewLosesItsShipLosesToo()
    {
        var duel = Make();
        Play(duel, 0, _ => false);
        Assert.Equal(Duel.Won, duel.Result);
        foreach (var ship in new[] { duel.Left, duel.Right })
        {
            Assert.Equal(ship.Fighters.Sum(fighter => fighter.Life), ship.Life, 5d);
            Assert.All(ship.Fighters, fighter => Assert.InRange(fighter.Life, 0, fighter.MaxLife));
        }
        // It is over: nothing changes any more.
        var (time, life) = (duel.Time, duel.Left.Life);
        for (var i = 0; i < 100; i++) { duel.Step(step); duel.Track.Tap(); }
        Assert.Equal((time, life), (duel.Time, duel.Left.Life));
    }

    [Theory]
    [InlineData(0, Perfect), InlineData(0.12f, Good), InlineData(-0.12f, Good), InlineData(0.25f, Bad), InlineData(-0.25f, Bad)]
    public void TheMomentDecides(float off, ShipAccuracyGrade expected)
    {
        var duel = Make();
        List<ShipAccuracyGrade> grades = [];
        duel.Track.Graded = (_, grade) => grades.Add(grade);
        Play(duel, off, _ => grades.Count > 0);
        Assert.Equal([expected], grades);
        var life = duel.Right.Life;
        for (var i = 0; i < 30; i++) duel.Step(step);
        Assert.Equal(expected != Bad, duel.Right.Life < life);                                   // a bad one splashes
    }

    [Fact]
    public void TooEarlyCostsNothingAndTooLateIsLost()
    {
        var duel = Make();
        List<ShipAccuracyGrade> grades = [];
        duel.Track.Graded = (_, grade) => grades.Add(grade);
        for (var time = 0f; time < duel.Config.bombTriggerTime - 0.5f; time += step) { duel.Step(step); Assert.Null(duel.Track.Tap()); }
        for (var time = 0f; grades.Count == 0 && time < 2; time += step) duel.Step(step);
        Assert.Equal((Miss, 0), (grades[0], duel.Left.Rage));
    }

    [Fact]
    public void CourageMakesTheGunsRage()
    {
        var duel = Make(config: new() { fullRage = 300, triggerSpecialCount = 99 });
        var fired = 0;
        duel.Track.Graded = (_, grade) => { if (grade == Perfect) fired++; };
        Play(duel, 0, duel => duel.Left.IsRaging);
        Assert.Equal(300 / duel.Config.perfectRage, fired);
        Play(duel, 0, duel => !duel.Left.IsRaging);
        Assert.True(duel.Track.RageShots > 20);
    }

    // Every ship has a bomb of her own. After five perfect shots the fifth next one is it.
    [Fact]
    public void EveryShipHasABombThatHurtsOrHelps()
    {
        var told = new HashSet<int>();
        foreach (var ship in Enumerable.Range(kettle, 10))
        {
            var (duel, seen) = (Make(ship: ship, config: new() { seabattleTime = 60 }), new Seen());
            duel.Watcher = seen;
            Play(duel, 0, _ => seen.Bomb is not null);
            told.Add(duel.Left.SpecialBombId);
            var (life, due) = (duel.Right.Life, duel.Right.BombTriggerTime);
            for (var i = 0; i < 45; i++) duel.Step(step);
            Assert.True(duel.Right.Life < life, $"{seen.Bomb!.Name} does nothing");
            // What a bomb changes ends with it.
            for (var i = 0; i < 240; i++) duel.Step(step);
            Assert.Equal((1f, 1f, due > 0), (duel.Left.attackAdjust, duel.Right.speedAdjust, true));
            Assert.False(duel.Right.SelectHurtFighterByOrder);
        }
        Assert.Equal(6, told.Count);
    }

    [Fact]
    public void TheAimedHitIsForTheCaptainThoughAnotherBallIsStillInTheAir()
    {
        var duel = Make(ship: kettle + 8);
        void Steps(int count) { while (count-- > 0) duel.Step(step); }
        duel.Left.Fire(Perfect);
        Steps(9);
        duel.Left.SpecialFire(Perfect);
        Steps(12);
        var life = duel.Right.Fighters[0].Life;
        Steps(12);
        Assert.True(duel.Right.Fighters[0].Life < life);
    }

    sealed class Seen : IDuelWatcher
    {
        public ShipSpecialBombTable? Bomb { get; private set; }
        public void Fired(SeaBattleShipCtrl ship, int gun, ShipAccuracyGrade grade) { }
        public void Landed(SeaBattleShipCtrl ship, int gun, ShipAccuracyGrade grade) { }
        public void Special(SeaBattleShipCtrl ship, ShipSpecialBombTable bomb) { if (ship.Side == 0) Bomb = bomb; }
    }

    [Fact]
    public void WithoutAnyShotItIsUndecidedOrLostAndFastOnesLastHalfAsLong()
    {
        foreach (var fast in new[] { false, true })
        {
            var duel = Make(fast: fast);
            while (duel.Result is null) duel.Step(step);
            Assert.NotEqual(Duel.Won, duel.Result);
            if (duel.Result == Duel.Undecided) Assert.Equal(fast ? 45 : 90, duel.Time, 0.1f);
        }
        // Heavier guns on the other side, and nobody who answers: then it can be lost.
        var beaten = Make(config: new() { strangersParam = 6 });
        while (beaten.Result is null) beaten.Step(step);
        Assert.Equal(Duel.Lost, beaten.Result);
    }
}
