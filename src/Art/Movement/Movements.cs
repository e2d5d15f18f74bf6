/*
 * Makes the list of clips for one figure. For picks a stance by the recipe's weapon, bends its
 * relaxed pose to the recipe's manner, lets each method lay out a Timeline of poses, and bakes
 * them all for the skeleton. The loops built here end on the pose they began with, so they close
 * without a jump. Crouch and Airborne rework a given pose and serve the jump, the cheer and
 * several strikes.
 */
using System.Numerics;

namespace Velmora.Art;

/// <summary>All clips a figure can play, by the names the battle uses.</summary>
public static partial class Movements
{
    public static List<Clip> For(Recipe recipe, Skeleton skeleton)
    {
        var stance = Stance.ForWeapon(recipe.Word("weapon", "none"));
        // This must come before the timelines are built, because ShowIdle, Victory and Finisher
        // take their poses from Relaxed.
        stance = stance with { Relaxed = Manner.Apply(recipe.Word("manner", "proud"), stance.Relaxed) };
        Timeline[] lines =
        [
            Idle(stance), ShowIdle(stance), Run(stance), Sprint(stance, skeleton.Measures), Jump(stance), Victory(stance), Vertigo(),
            WideStrike(stance), HighStrike(stance), LeapStrike(stance), SpinStrike(stance), Flurry(stance), Finisher(stance),
            BeHit(stance), BeHitHard(stance), Down(stance), DownIdle(), BeHitDown(), Die(stance), Resurrection(stance),
        ];
        // ToList bakes each line once, here; without it the clips would be baked anew whenever
        // someone walked through the result.
        return lines.Select(line => line.Bake(skeleton, stance.LeftGrip)).ToList();
    }

    static Timeline Idle(Stance s)
    {
        // The breath is added to the values of Ready, so the hands rise a little from wherever
        // this weapon holds them.
        var breathedIn = s.Ready with
        {
            Hips = s.Ready.Hips + new Vector3(0, 0.035f, 0.01f),
            Bend = s.Ready.Bend + new Vector3(-4, 0, 0),
            RightHand = s.Ready.RightHand + new Vector3(0.03f, 0.05f, 0),
            LeftHand = s.Ready.LeftHand + new Vector3(0.03f, 0.05f, 0),
        };
        // Two breaths in 2.88, with one blink between them: the eyes are shut at 1.48 and open
        // again at 1.58.
        return new Timeline("Idle", loops: true)
            .Then(0, s.Ready)
            .Then(0.75f, breathedIn)
            .Then(0.65f, s.Ready)
            .Then(0.08f, s.Ready with { Eyes = 0 })
            .Then(0.10f, s.Ready)
            .Then(0.65f, breathedIn)
            .Then(0.65f, s.Ready);
    }

    static Timeline ShowIdle(Stance s)
    {
        var r = s.Relaxed;
        // Hips and Bend are added to the relaxed pose, but the keys below replace Look, so the
        // pose's own look shows only at both ends of the loop.
        var shifted = r with { Hips = r.Hips + new Vector3(-0.04f, 0.015f, 0), Bend = r.Bend + new Vector3(-4, -4, -3) };
        return new Timeline("Showidle", loops: true)
            .Then(0, r)
            .Then(1.2f, shifted with { Look = new(-4, 16, -3) })
            .Then(0.08f, shifted with { Look = new(-4, 18, -3), Eyes = 0 })
            .Then(0.12f, shifted with { Look = new(-4, 10, 0) })
            .Then(0.9f, r with { Look = new(2, -14, 4) })
            .Then(0.7f, shifted with { Look = new(-6, -6, 6) })
            .Then(1.0f, r);
    }

    /// <summary>The feet run on a flattened circle; everything else answers them.</summary>
    static Timeline Run(Stance s)
    {
        // Eight steps need nine keys, 0.07 apart; the ninth, at a full turn, repeats the first and
        // closes the loop.
        const int Steps = 8;
        var line = new Timeline("Run", loops: true) { Wind = new Vector3(0, 0.4f, -3.5f) };
        for (int step = 0; step <= Steps; step++)
        {
            float phase = step * MathF.Tau / Steps;
            var (sin, cos) = MathF.SinCos(phase);
            // The right foot slides back from 0.84 to -0.84 while sin is positive and is lifted
            // only while it comes forward; the left does the opposite. At step 2 the right foot is
            // low at 0.04 and the left highest at 0.46. The hips use the doubled phase, to bob
            // once for each footfall. With a left grip the right hand stays as in Ready, so the
            // weapon doesn't swing with the arm.
            line.Then(step == 0 ? 0 : 0.56f / Steps, s.Ready with
            {
                Hips = new(0, -0.10f + 0.09f * MathF.Cos(phase * 2 + 0.6f), 0.05f),
                HipTurn = new(18, -14 * cos, 0),
                Bend = new(10, 26 * cos, 0),
                Look = new(-26, -14 * cos, 0),
                RightFoot = new(0, 0.04f + 0.42f * MathF.Max(0, -sin), 0.84f * cos),
                LeftFoot = new(0, 0.04f + 0.42f * MathF.Max(0, sin), -0.84f * cos),
                RightToes = -20 * cos + 40 * MathF.Max(0, -sin) + (cos < 0 ? 25 : 0),
                LeftToes = 20 * cos + 40 * MathF.Max(0, sin) + (cos > 0 ? 25 : 0),
                RightHand = s.LeftGrip != 0 ? s.Ready.RightHand : new(0.34f, -0.55f, 0.16f - 0.46f * cos),
                LeftHand = new(0.30f, -0.50f, 0.16f + 0.46f * cos),
            }, Ease.Even);
        }

        return line;
    }

    /// <summary>How people run in fights: a foot stays where it touches the ground, and between two steps neither does.</summary>
    static Timeline Sprint(Stance s, Measures m)
    {
        // Twelve steps put a key exactly where a foot leaves the ground: step 3 is phase 0.25 for
        // the right, step 9 for the left. Another count may miss that moment and blur it.
        const int Steps = 12;
        // Reach is in leg lengths. Touching is the share of the cycle a foot spends on the ground;
        // it must stay below a half, or the feet, half a cycle apart, would never both be in the
        // air.
        const float Speed = 6, Reach = 0.58f, Touching = 0.25f;
        // On the ground a foot travels 2 * Reach legs in Touching * length, and this length makes
        // that travel run at Speed. A leg of 1 gives 1.16 / 6 / 0.25, about 0.77; longer legs take
        // longer strides in more time.
        float length = 2 * Reach * (m.Thigh + m.Shin) / Speed / Touching;
        (Vector3 Place, float Toes) Foot(float phase)
        {
            // Wraps the phase into 0 to 1, since the left foot asks for up to 1.5. Phase 1 becomes
            // 0, which closes the loop.
            phase -= MathF.Floor(phase);
            // On the ground the foot moves back evenly, from 0.58 to -0.58, as the ground would
            // under a runner; at phase 0.125 it is right below him with the toes at 15.
            if (phase <= Touching) return (new(0, 0, Reach * (1 - 2 * phase / Touching)), 30 * phase / Touching);
            // In the air "ahead" goes from 0 to 1 with a soft start and end. The power of 0.7
            // brings the highest point forward to about 0.37 of the swing, so the heel is pulled
            // up early.
            float swing = (phase - Touching) / (1 - Touching), ahead = swing * swing * (3 - 2 * swing);
            return (new(0, 0.52f * MathF.Sin(MathF.PI * MathF.Pow(swing, 0.7f)), Reach * (2 * ahead - 1)), 60 * (1 - ahead) - 14 * ahead);
        }

        var line = new Timeline("Sprint", loops: true) { Wind = new Vector3(0, 0.4f, -5) };
        for (int step = 0; step <= Steps; step++)
        {
            // This is 1 when the right foot is in the middle of its touch, at phase 0.125, and -1
            // half a cycle later; it drives the arms against each other.
            float phase = (float)step / Steps, swing = MathF.Cos((phase - Touching / 2) * MathF.Tau);
            var (right, left) = (Foot(phase), Foot(phase + 0.5f));
            // The hips are lowest, at -0.23, in the middle of each touch, and highest, at -0.11,
            // while both feet are in the air.
            line.Then(step == 0 ? 0 : length / Steps, s.Ready with
            {
                Hips = new(0, -0.17f - 0.06f * MathF.Cos((phase - Touching / 2) * 2 * MathF.Tau), 0.05f),
                HipTurn = new(22, -12 * MathF.Sin(phase * MathF.Tau), 0),
                Bend = new(12, 24 * MathF.Sin(phase * MathF.Tau), 0),
                Look = new(-32, -12 * MathF.Sin(phase * MathF.Tau), 0),
                RightFoot = right.Place,
                LeftFoot = left.Place,
                RightToes = right.Toes,
                LeftToes = left.Toes,
                RightHand = s.LeftGrip != 0 ? s.Ready.RightHand : new(0.34f, -0.55f, 0.16f - 0.46f * swing),
                LeftHand = new(0.30f, -0.50f, 0.16f + 0.46f * swing),
            }, Ease.Even);
        }

        return line;
    }

    /// <summary>
    /// The toes given after Airborne replace the ones it sets. Crouch leaves Move alone, so the
    /// landing key has to repeat the 0.03 forward.
    /// </summary>
    static Timeline Jump(Stance s) => new Timeline("Jump")
        .Then(0, s.Ready)
        .Then(0.18f, Crouch(s.Ready))
        .Then(0.16f, Airborne(s.Ready, 0.34f, 0) with { RightToes = 45, LeftToes = 45, Stretch = 1.10f }, Ease.Snap)
        .Then(0.14f, Airborne(s.Ready, 0.40f, 0.03f))
        .Then(0.18f, s.Ready with { Move = new(0, 0.02f, 0.03f), Stretch = 1.05f }, Ease.Rush)
        .Then(0.08f, Crouch(s.Ready) with { Move = new(0, 0, 0.03f) }, Ease.Snap)
        .Then(0.26f, s.Ready);

    static Timeline Victory(Stance s)
    {
        // Grip = 0 lets the left hand cheer on its own even if the weapon needs two hands.
        var cheer = s.Relaxed with
        {
            Hips = new(0, 0.0f, 0),
            HipTurn = new(0, -24, 0),
            Bend = new(-12, -10, 0),
            Look = new(-8, 10, 6),
            RightHand = new(0.58f, 0.80f, 0.02f),
            RightAim = new(0.40f, 0.90f, -0.10f),
            LeftHand = new(0.36f, -0.36f, 0.42f),
            Mouth = 0.9f,
            Grip = 0,
        };
        var gather = Crouch(s.Relaxed) with
        {
            RightHand = new(0.20f, -0.20f, 0.60f), RightAim = new(0.1f, 0.9f, 0.3f), LeftHand = new(0.2f, -0.3f, 0.6f),
        };
        // Only the third key leaves the ground. The next starts from cheer again, which puts Move
        // and the feet back, and its Stretch of 0.95 takes up the landing.
        return new Timeline("Victory", loops: true)
            .Then(0, cheer)
            .Then(0.30f, gather)
            .Then(
                0.20f,
                cheer with
                {
                    Move = new(0, 0.16f, 0), Stretch = 1.07f, RightToes = 40, LeftToes = 30,
                    RightFoot = new(0.1f, 0.25f, -0.2f), LeftFoot = new(0.1f, 0.12f, 0.05f),
                },
                Ease.Snap)
            .Then(0.20f, cheer with { Stretch = 0.95f }, Ease.Rush)
            .Then(0.12f, cheer)
            .Then(
                0.35f,
                cheer with
                {
                    RightHand = new(0.74f, 0.60f, 0.06f), RightAim = new(0.60f, 0.80f, -0.05f), Look = new(-8, 20, -6),
                    Mouth = 0.4f,
                })
            .Then(0.35f, cheer);
    }

    static Timeline Vertigo()
    {
        var line = new Timeline("Vertigo", loops: true);
        const int Steps = 8;
        for (int step = 0; step <= Steps; step++)
        {
            // The hips circle over fixed feet. X of a hand means outwards, so adding on the right
            // and subtracting on the left sways both hands to the same side, against the hips.
            var (sin, cos) = MathF.SinCos(step * MathF.Tau / Steps);
            line.Then(step == 0 ? 0 : 1.8f / Steps, new Pose
            {
                Hips = new(0.10f * cos, -0.12f, 0.08f * sin),
                HipTurn = new(6 * sin, 8 * cos, 5 * cos),
                Bend = new(14 + 8 * sin, 0, 10 * cos),
                Look = new(14 - 12 * sin, 8 * cos, -18 * cos),
                RightHand = new(0.30f + 0.10f * cos, -0.88f, 0.22f + 0.10f * sin),
                LeftHand = new(0.30f - 0.10f * cos, -0.88f, 0.22f + 0.10f * sin),
                RightFoot = new(0.12f, 0, -0.10f),
                LeftFoot = new(0.12f, 0, 0.12f),
                Eyes = 0.45f,
                Mouth = 0.35f,
                Grip = 0,
            }, Ease.Even);
        }

        return line;
    }

    /// <summary>Knees bent, ready to spring.</summary>
    static Pose Crouch(Pose pose) => pose with
    {
        Hips = new(0, -0.44f, -0.08f),
        Bend = pose.Bend + new Vector3(24, 0, 0),
        Look = pose.Look + new Vector3(-20, 0, 0),
        Stretch = 0.92f,
    };

    /// <summary>
    /// Height and forward are in figure heights, the feet in leg lengths on top of that, so they
    /// are tucked up as well as carried. Hips, back and hands stay as in the given pose.
    /// </summary>
    static Pose Airborne(Pose pose, float height, float forward) => pose with
    {
        Move = new(0, height, forward),
        RightFoot = new(0.10f, 0.34f, -0.40f),
        LeftFoot = new(0.08f, 0.46f, 0.20f),
        RightToes = 50,
        LeftToes = 20,
    };
}
