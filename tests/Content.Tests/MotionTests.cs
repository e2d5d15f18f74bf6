using System.Numerics;
using Velmora.Art;

namespace Velmora.Tests;

/// <summary>Nobody looks at every motion of everybody, so some of them are measured.</summary>
public sealed class MotionTests
{
    static Person Make(int who) => Person.Make(Repository.Own.Recipe($"figures/{who}.txt"), 2);

    [Fact]
    public void WhatPeopleHoldStaysAboveTheGround()
    {
        const float deepest = -0.08f;
        // A pan, a harpoon, an oar, a chart that hangs down, the longest club, and a lantern.
        int[] people = [9004, 9009, 9021, 9025, 9044, 9058];
        Repository.None(people.AsParallel().SelectMany(who =>
        {
            var person = Make(who);
            return from clip in person.Clips where clip.Name != "SBeHit1"
                from time in Enumerable.Range(0, 12).Select(step => clip.Length * step / 11)
                let lowest = person.At(clip.Name, time).Vertices.Where(one => one.Skin.A is Joint.WeaponL or Joint.WeaponR)
                    .Min(one => one.Position.Y)
                where lowest < deepest select $"{who} {clip.Name} after {time:0.00} s: {lowest:0.00} m";
        }));
    }

    [Fact]
    public void FeetOfWhoeverRunsIntoAFightDontSlide()
    {
        const float pace = 6, moment = 0.01f, touching = 0.02f;
        foreach (var who in (int[])[9001, 9002, 9003])
        {
            var person = Make(who);
            Vector3[] Sole(float time) =>
                [.. person.At("Sprint", time).Vertices.Where(one => one.Skin.A == Joint.FootR).Select(one => one.Position)];
            var length = person.Clips.First(clip => clip.Name == "Sprint").Length;
            var paces = from time in Enumerable.Range(0, 30).Select(step => length * step / 30)
                from way in Sole(time).Zip(Sole(time + moment)) where MathF.Max(way.First.Y, way.Second.Y) < touching
                select (way.First.Z - way.Second.Z) / moment;
            Assert.InRange(paces.Average(), pace * 0.8f, pace * 1.2f);
        }
    }
}
