using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>What swims, sinks and steers.</summary>
public sealed class WaterTests : TestGame
{
    readonly Sea sea;

    public WaterTests() => sea = new Node("Sea").Add(new Sea { WaveHeight = 0 });

    static Node Hull(float y)
    {
        var ship = new Node("Ship") { LocalPosition = new(0, y, 0) };
        ship.Add(new Collider { Size = new(4, 2, 10) });
        return ship;
    }

    [Fact]
    public void AShipComesUpRightsHerselfAndGoesDownOnlyWhenSheSinks()
    {
        var ship = Hull(-0.5f);
        ship.LocalAngles = new(0, 0, 12);
        var boat = ship.Add(new Boyancy());
        Frames(2);
        Assert.Equal([new(-2, 0, -5), new(-2, 0, 5), new(2, 0, -5), new(2, 0, 5)], boat.blobs);
        Assert.Equal(3, boat.sinkForces.Sum(), 0.001);
        Frames(400);
        Assert.Equal((0, 0), (ship.Position.Y, ship.LocalAngles.Z), (a, b) => MathF.Abs(a.Y - b.Y) + MathF.Abs(a.Item2 - b.Item2) < 0.3f);
        boat.Sink(true);
        Frames(200);
        Assert.True(ship.Position.Y < -0.5f);
    }

    [Fact]
    public void TheHelmTurnsAndDrivesABoat()
    {
        var ship = Hull(0);
        var motor = new Node("Motor", ship);
        var boat = ship.Add(new BoatController { m_motors = [motor], m_turningTorqueFactor = 4 });
        foreach (var key in (Key[])[Key.Up, Key.Right]) World.Input.Post(new InputEvent.Press(key, true));
        Frames(60);
        Assert.True(boat is { m_verticalInput: > 0.9f, m_horizontalInput: > 0.9f });
        Assert.True(ship.Position.Z > 0.2f && ship.Forward.X > 0 && motor.LocalAngles.Y is > 280 and < 330);
        foreach (var key in (Key[])[Key.Up, Key.Right]) World.Input.Post(new InputEvent.Press(key, false));
        Frames(120);
        Assert.Equal(0, boat.m_verticalInput, 0.05);
    }

    [Fact]
    public void WhatCoversTheSeaSparesItAndGivesItBack()
    {
        sea.Detail = 3;
        var cover = new Node("Cover").Add(new OceanCtrl { hide = true });
        Assert.Equal((1, false), (sea.Detail, sea.Node.Active));
        cover.Enabled = false;
        Assert.Equal((3, true), (sea.Detail, sea.Node.Active));

        // Two ships lie in the foam.
        var ships = new[] { Hull(0), Hull(0) };
        foreach (var ship in ships) ship.Add(new FollowFoamTarget());
        Frames();
        Assert.Equal((ships[0], ships[1]), (sea.Hull, sea.SecondHull));

        // Whoever comes near a place from which there is no sea doesn't see it.
        var eye = new Node("Eye") { LocalPosition = new(0, 0, -20) }.Add<Camera>();
        var culling = new CustomWaterCulling { ocean = sea.Node, targetCam = eye, cullingTrans = [new(new Node("Cave"), 2, false)] };
        new Node("Culling").Add(culling);
        eye.Node.LocalAngles = new(0, 180, 0);
        Frames(2);
        Assert.True(sea.Node.Active);
        eye.Node.LocalAngles = default;
        Frames(2);
        Assert.False(sea.Node.Active);
    }

    [Fact]
    public void WavesRunOverASimpleWater()
    {
        var water = new Node("Pond").Add(new Prop { SharedMaterial = new(Shaders.Water) });
        water.SharedMaterial.Set("WaveSpeed", new Vector4(4, 0, 0, 0));
        water.Node.Add(new SinWaveWater { PosOffset = new(0, 0.25f) });
        Frames(31);
        // Four twentieths of its size each second.
        Assert.Equal((0.2f, 0.25f), (water.SharedMaterial.Offset.X, water.SharedMaterial.Offset.Y),
            (a, b) => Math.Abs(a.Item1 - b.Item1) < 0.02f && a.Item2 == b.Item2);
        Assert.Equal(0.45f, water.SharedMaterial.Number("_FresnelFactor"));
    }

    [Fact]
    public void ShipsOfTheFreightKeepClearOfEachOtherForHours()
    {
        const int count = 25, minute = 60;
        var now = (long)TimeSync.ServerTimeSeconds;
        SailingShipItemEvent.Crowd = count;
        SailingShipItemEvent[] ships = [.. Enumerable.Range(0, count).Select(place =>
        {
            var ship = new Node($"ship{place}").Add(new SailingShipItemEvent());
            var (from, to) = SailingShipItemEvent.Lane(place);
            // The slowest needs four times as long as the quickest.
            var hours = 2 + place % 4 * 2;
            ship.Initialize(new(0) { EndSailingTime = now + hours * 3600 - place * 97 % 1800 }, from, to, hours * 3600);
            return ship;
        })];
        // The first has only just set sail.
        Assert.Equal(0, Vector2.Distance(SailingShipItemEvent.Lane(0).From, ships[0].Course), 10f);
        SeaRoom.KeepClear(ships, SailingShipItemEvent.Room, rounds: 40);
        AreApart();
        for (var passed = 1; passed <= 60; passed++)
        {
            TimeSync.SetServerTime(now + passed * minute);
            Frames(1);
            SeaRoom.KeepClear(ships, SailingShipItemEvent.Room);
        }
        TimeSync.SetServerTime(now);
        AreApart();

        void AreApart() => Assert.All(ships, ship => Assert.All(ships, other =>
        {
            // A hull with its sails is as large.
            var between = Vector2.Abs(ship.Course - other.Course);
            Assert.True(ship == other || between.X > 80 || between.Y > 70, $"{ship.Node.Name} and {other.Node.Name}: {between}");
        }));
    }
}
