using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

public sealed class RootTests : TestGame
{
    [Theory]
    [InlineData("04:59:40", 60, "day 5"), InlineData("04:59:59", 30, "day 5"), InlineData("10:00:00", 30, ""), InlineData("21:29:50", 90,
        "war"), InlineData("21:30:30", 20, "war")]
    public void ADayAndAWarAreAnnouncedOnce(string from, int seconds, string told)
    {
        var heard = new List<string>();
        Listening.Listen(this, EID_SERVER_TIME_NOTIFY, e => heard.Add($"day {e.Code}"));
        Listening.Listen(this, EID_GUILD_BATTLE_TIME_NOTIFY, _ => heard.Add("war"));
        var start = new DateTime(2027, 1, 15) + TimeSpan.Parse(from);
        (World.Clock.Zone, World.Clock.Utc) = (TimeZoneInfo.Utc, () => start.AddSeconds(World.Clock.Real));
        TimeSync.SetServerTime(TimeSync.DeviceSeconds);
        World.On(Phase.Frame, GameMgr.Instance.CheckTime);
        for (var i = 0; i < seconds * 5; i++) World.Step(0.2);
        Assert.Equal(told, string.Join(", ", heard));
        Listening.StopListening(this);
    }

    /// <summary>Somebody who sat abroad after midnight got yesterday's free gem box once more, and paid for it.</summary>
    [Fact]
    public void WhatTheClockAtHomeShowsBeforeTheLoginIsNoNewDay()
    {
        var heard = 0;
        Listening.Listen(this, EID_SERVER_TIME_NOTIFY, _ => heard++);
        var start = new DateTime(2027, 1, 15, 2, 0, 0);
        (World.Clock.Zone, World.Clock.Utc) = (TimeZoneInfo.Utc, () => start.AddSeconds(World.Clock.Real));
        World.On(Phase.Frame, GameMgr.Instance.CheckTime);
        World.Step(0.2);
        TimeSync.SetServerTime(TimeSync.DeviceSeconds + 8 * 3600);
        for (var i = 0; i < 400; i++) World.Step(0.2);
        Assert.Equal(0, heard);
        Listening.StopListening(this);
    }

    [Fact]
    public void ScriptsKeepSmallThings()
    {
        var game = GameMgr.Instance;
        Assert.Equal((true, false, 0L), (game.IsFirstOpenGlobalArenaPage, game.AgreeProtocal, game.BeginRainTime));
        (game.IsFirstOpenGlobalArenaPage, game.AgreeProtocal, game.BeginRainTime) = (false, true, 5_000_000_000);
        Assert.Equal((false, true, 5_000_000_000), (game.IsFirstOpenGlobalArenaPage, game.AgreeProtocal, game.BeginRainTime));
        World.Platform.Preferences.Set("BeginRainTime", "soon");
        Assert.Equal(0, game.BeginRainTime);
    }
}
