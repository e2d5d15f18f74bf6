using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class TimeTests : TestGame
{
    DateTime now = new(2026, 3, 28, 12, 0, 0, DateTimeKind.Utc);
    public TimeTests() => World.Clock.Utc = () => now;

    // One hour more from the last Sunday of March to the last one of October. Before 1980 it was a zone farther west, as Turkey was.
    static TimeZoneInfo Zone(int hours) => TimeZoneInfo.CreateCustomTimeZone($"Test{hours}", TimeSpan.FromHours(hours), "", "", "",
    [
        TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(DateTime.MinValue.Date, new(1979, 12, 31), default,
            TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1), 1, 1),
            TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1), 1, 2), TimeSpan.FromHours(-1)),
        TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(new(1980, 1, 1), DateTime.MaxValue.Date, TimeSpan.FromHours(1),
            TimeZoneInfo.TransitionTime.CreateFloatingDateRule(new(1, 1, 1, 2, 0, 0), 3, 5, DayOfWeek.Sunday),
            TimeZoneInfo.TransitionTime.CreateFloatingDateRule(new(1, 1, 1, 3, 0, 0), 10, 5, DayOfWeek.Sunday)),
    ]);

    [Theory]
    [InlineData(1, 2026, 3, 28, 13), InlineData(1, 2026, 7, 1, 13), InlineData(-8, 2026, 3, 28, 4), InlineData(-8, 2040, 12, 31,
        4), InlineData(8, 2040, 2, 29, 20)]
    public void ServerDatesAgreeInBothDirections(int zone, int year, int month, int day, int hour)
    {
        Server.ServerTime.Zone = World.Clock.Zone = Zone(zone);
        // The device runs three minutes late.
        now = new DateTime(year, month, day, 11, 57, 0, DateTimeKind.Utc);
        var server = new DateTimeOffset(year, month, day, 12, 0, 0, default).ToUnixTimeSeconds();
        TimeSync.SetServerTime(server);
        Assert.Equal(new(year, month, day, hour, 0, 0), TimeSync.LocalDateTime);
        for (var hours = 0; hours < 48; hours++, now = now.AddHours(1))
        {
            var time = server + hours * 3600;
            Assert.Equal(time, TimeSync.ServerTimeSeconds);
            Assert.Equal(TimeSync.LocalDateTime, DateTimeUtil.fromUTP(time));
            Assert.Equal(time, DateTimeUtil.toUTP(TimeSync.LocalDateTime));
            Assert.Equal(time, DateTimeUtil.DateTime2LinuxTimeStamp(TimeSync.LocalDateTime));
            Assert.Equal(time - 180, TimeSync.DeviceSeconds);
            // The rules turn days and open doors when pages say so, also in summer.
            Assert.Equal((TimeSync.LocalDateTime, time),
                (Server.ServerTime.Local(time), Server.ServerTime.At(TimeSync.LocalDateTime)));
        }
    }

    [Theory]
    [InlineData(1000, 2, 720, 80), InlineData(-30, 0, 0, 390), InlineData(360, 1, 360, 360)]
    public void ATimerCatchesUpWithTheServer(int past, int periods, int moved, int left)
    {
        TimeSync.SetServerTime(2_300_000_000);
        var timer = new TimeSync { IntervalSec = 360, LastTimeSeconds = 2_300_000_000 - past };
        Assert.Equal((periods, 2_300_000_000d - past + moved, (long)left),
            (timer.AdjustLastTime(), timer.LastTimeSeconds, timer.CountDown.Ticks / TimeSync.TICK_PER_SECOND));
    }

    [Fact]
    public void AnOvershootShortensTheNextPeriodButNeverBelowNothing()
    {
        var timer = new TimeSync { IntervalSec = 10 };
        timer.Reset();
        Assert.Equal(0, timer.UpdateCountDown(TimeSync.TICK_PER_SECOND * 12, preciseReset: true));
        Assert.Equal(8, timer.CountDown.Ticks / TimeSync.TICK_PER_SECOND);
        timer.UpdateCountDown(TimeSync.TICK_PER_SECOND * 60, preciseReset: true);
        Assert.Equal(0, timer.CountDown.Ticks);
        Assert.Equal(30, timer.LastTimeSeconds);
    }

    [Fact]
    public void WhatHoldsForADayEndsAtFive()
    {
        World.Clock.Zone = TimeZoneInfo.Utc;
        now = new DateTime(2026, 5, 10, 4, 59, 0, DateTimeKind.Utc);
        TimeSync.SetServerTime(TimeSync.DeviceSeconds);
        var tries = new OfToday<int> { Value = 3 };
        var voyage = TimeLeft.In(90);
        Assert.Equal((3, "00:01:30", false), (tries.Value, voyage.Clock, voyage.Over));
        now = now.AddMinutes(2);
        Assert.Equal((null, "00:00:00", true), (tries.Value, voyage.Clock, voyage.Over));
    }

    [Fact]
    public void TableDatesThatCannotBeReadCountAsPassed()
    {
        World.Clock.Zone = TimeZoneInfo.Utc;
        TimeSync.SetServerTime(TimeSync.DeviceSeconds);
        Assert.Equal(new(2025, 3, 1, 5, 30, 0), DateTimeUtil.convertTime("20250301053000"));
        Assert.Equal((-1, 1, 1), (DateTimeUtil.compareCurrentTo("20400101000000"), DateTimeUtil.compareCurrentTo("soon"),
            DateTimeUtil.compareTime("20261332000000", "")));
        Assert.Equal(("1时59分", "1分", "", ""), (DateTimeUtil.convertSeconds2TimeStr(7199), DateTimeUtil.convertSeconds2TimeStr(61),
            DateTimeUtil.convertSeconds2TimeStr(59), DateTimeUtil.convertSeconds2TimeStr(-100)));
        Assert.Equal((1, 2, 0), (DateTimeUtil.calcLeftDay(now.AddHours(3)), DateTimeUtil.calcLeftDay(now.AddDays(1)),
            DateTimeUtil.calcLeftDay(now.AddHours(-1))));
    }

    [Fact]
    public void TheLatestWishForASpeedWins()
    {
        var speeds = TimeScaleManager.Instance;
        float Speed() { speeds.LateUpdate(); return World.Clock.Scale; }
        object slow = new(), fast = new();
        speeds.StartTimeScale(slow, 0.5f);
        speeds.StartTimeScale(fast, 2);
        Assert.Equal(2, Speed());
        speeds.SpeedRate = 3;
        speeds.StartTimeScale(slow, 0.3f);
        Assert.Equal(0.9f, Speed(), 0.0001f);
        speeds.DoPause(true);
        Assert.Equal(0, Speed());
        // The end of a covered effect in the frame of the unpause must not swallow it.
        speeds.DoPause(false);
        speeds.StopTimeScale(fast);
        Assert.Equal(0.9f, Speed(), 0.0001f);
        speeds.StopTimeScale(slow);
        Assert.Equal(3, Speed());
        speeds.Reset();
        Assert.Equal(1, World.Clock.Scale);
    }

    [Fact]
    public void ASlowMotionCountsInRealTime()
    {
        World.On(Phase.Late, TimeScaleManager.Instance.LateUpdate);
        var motion = new Node("motion").Add<ScaleTime>();
        (motion.startTime, motion.scale, motion.continueTime) = (0.2f, 0.1f, 1);
        Frames(6);
        Assert.Equal(1, World.Clock.Scale);
        Frames(2);
        Assert.Equal(0.1f, World.Clock.Scale);
        Frames(27);
        Assert.Equal(0.1f, World.Clock.Scale);
        Frames(5);
        Assert.Equal(1, World.Clock.Scale);
    }
}
