using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class FieldTests : TestGame
{
    [Fact]
    public void AMoveEndsAtTheBorder()
    {
        var field = new LogicField(new(0, 2.25f, 0), new(10, 4.5f, 20), new(1, 1, 0));
        Assert.Equal((new Vector3(1, 0, 0), new Vector3(0, 0, -1)), (field.Forward, field.Right));
        foreach (var (from, to, end) in new (Vector3, Vector3, Vector3)[]
        {
            (new(0, 1, 0), new(9, 1, 4), new(9, 1, 4)),
            (new(0, 1, 0), new(10.0005f, 1, 0), new(10, 1, 0)),
            (new(0, 1, 0), new(20, 1, 4), new(10, 1, 2)),
            (new(0, 1, 9), new(20, 1, 4), new(20, 1, 4)),
        }) Assert.True(QivHelper.FEqual(end, field.FixMove(from, to), 0.0001f), $"{from} to {to} ends at {field.FixMove(from, to)}");
        Assert.Equal((0, 1), (field.ProjectGround(new(3, 7, 3)).Y, field.PositionHeight(new(3, 1, 3))));
        // A box that is too high loses its top, not its floor.
        Assert.Equal((5.5f, 2.75f),
            (LogicBattleField.GetLimitedSize(new(10, 7, 20)).Y, LogicBattleField.GetLimitedPostion(new(0, 3.5f, 0), new(10, 7, 20)).Y));
    }

    [Fact]
    public void AWaveSaysLittleAndABadOneCostsOnlyItself()
    {
        var wave = new BattleInfo(3, JsonText.Read("""{ "field": 5 }"""));
        Assert.Equal((3, 5, -1, -1, 90f, AutoInterludeType.AutoInterlude_SetToNextField),
            (wave.mapid, wave.fieldid, wave.left_spawnid, wave.right_spawnid, wave.maxTime, wave.interlude!.type));
        Assert.Equal((Vector3.Zero, new Vector3(10, 4.5f, 20), Vector3.UnitZ), (wave.fieldPosition, wave.fieldSize, wave.fieldForward));

        var full = new BattleInfo(3, JsonText.Read("""
            { "field": 1, "dialog_post_battle": 7, "dialog_before_interlude": [3, 4], "winparams": 2, "time": 120, "field_position": [1234, -500, 20005], "field_forward": [0, 0, 0],
              "interlude": { "type": 2, "path": 5, "fov": "35.5", "offset": ["1", "x", "2"] } }
            """));
        Assert.Equal([7], full.dialog_post_battle!);
        Assert.Equal([3, 4], full.dialog_before_interlude!);
        Assert.Null(full.winConditionParams);
        Assert.Equal((120f, new Vector3(1.23f, -0.5f, 20.01f), Vector3.Zero), (full.maxTime, full.fieldPosition, full.fieldForward));
        Assert.Equal((5, 35.5f, Vector3.Zero, 0), (full.interlude!.GetN("path"), full.interlude.GetFloat("fov"),
            full.interlude.GetVector3("offset"), new AutoInterludeInfo([2, 5]).GetN("path")));

        using var log = new Said();
        Assert.Equal((0, 0f),
            (new BattleInfo(3, JsonText.Read("""{ "time": 5 }""")).fieldid, new BattleInfo(3, JsonText.Read("{}")).maxTime));
        Assert.Contains("A wave of map 3 is wrong", log.Text);
    }

    [Theory]
    [InlineData("0 0 0  0 0 10", 1f, "-1 0 10", 10f)]
    [InlineData("0 0 0  0 0 3  0 0 3  0 0 6", 0f, "0 0 6", 6f)]
    [InlineData("4 0 4", 3f, "4 0 4", 0f)]
    public void APathEndsForWhoeverRunsAlong(string way, float offset, string end, float length)
    {
        float[] numbers = [.. way.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(float.Parse)],
            last = [.. end.Split(' ').Select(float.Parse)];
        var path = new MovePath(1, 10, [.. numbers.Chunk(3).Select(point => new LinePointInfo(new(point), false, false))]);
        Assert.Equal(length, path.approximateLengths.Sum(), 1);
        var runner = new LogicTransform();
        path.StartMoveTarget(runner, 6, hasStartMove: true, lookAtForward: true, new(offset, 9, 9));
        for (var step = 0; step < 200 && path.IsTargetMove(runner); step++) path.Update(LogicBattle.fixed_delta_time);
        Assert.False(path.HasTargetMove);
        Assert.True(QivHelper.FEqual(new(last), runner.Position, 0.0001f), runner.Position.ToString());
        Assert.Equal(runner.Position, path.GetEndPositionWithOffset(new(offset, 0, 0)));
    }
}
