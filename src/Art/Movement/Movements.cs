using System.Numerics;

namespace Velmora.Art;

/// <summary>All clips a figure can play, by the names the battle uses.</summary>
public static class Movements
{
    /// <summary>Lying on the back, chest a little raised by the big head.</summary>
    static readonly Pose Lying = new()
    {
        Hips = new(0, -0.94f, 0.10f),
        HipTurn = new(-84, 0, 0),
        Bend = new(16, 0, 0),
        Look = new(8, 16, 0),
        RightFoot = new(0.16f, 0, 0.98f),
        LeftFoot = new(0.12f, 0.0f, 0.74f),
        RightToes = -50,
        LeftToes = -20,
        RightHand = new(0.86f, -0.30f, -0.16f),
        LeftHand = new(0.80f, -0.45f, -0.16f),
        RightAim = new(0.85f, 0.50f, 0),
        Eyes = 0.08f,
        Grip = 0,
    };

    public static List<Clip> For(Recipe recipe, Skeleton skeleton)
    {
        var stance = Stance.ForWeapon(recipe.Word("weapon", "none"));
        stance = stance with { Relaxed = Manner.Apply(recipe.Word("manner", "proud"), stance.Relaxed) };
        Timeline[] lines =
        [
            Idle(stance), ShowIdle(stance), Run(stance), Jump(stance), Victory(stance), Vertigo(),
            WideStrike(stance), HighStrike(stance), LeapStrike(stance), SpinStrike(stance), Flurry(stance), Finisher(stance),
            BeHit(stance), BeHitHard(stance), Down(stance), DownIdle(), BeHitDown(), Die(stance), Resurrection(stance),
        ];
        return lines.Select(line => line.Bake(skeleton, stance.LeftGrip)).ToList();
    }

    static Timeline Idle(Stance s)
    {
        var breathedIn = s.Ready with
        {
            Hips = s.Ready.Hips + new Vector3(0, 0.035f, 0.01f),
            Bend = s.Ready.Bend + new Vector3(-4, 0, 0),
            RightHand = s.Ready.RightHand + new Vector3(0.03f, 0.05f, 0),
            LeftHand = s.Ready.LeftHand + new Vector3(0.03f, 0.05f, 0),
        };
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
        const int Steps = 8;
        var line = new Timeline("Run", loops: true) { Wind = new Vector3(0, 0.4f, -3.5f) };
        for (int step = 0; step <= Steps; step++)
        {
            float phase = step * MathF.Tau / Steps;
            var (sin, cos) = MathF.SinCos(phase);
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
        var cheer = s.Relaxed with
        {
            Hips = new(0, 0.0f, 0),
            HipTurn = new(0, 6, 0),
            Bend = new(-12, 6, 0),
            Look = new(-12, -4, 6),
            RightHand = new(0.62f, 0.78f, 0.10f),
            RightAim = new(0.34f, 0.93f, 0.05f),
            LeftHand = new(0.36f, -0.36f, 0.42f),
            Mouth = 0.9f,
            Grip = 0,
        };
        var gather = Crouch(s.Relaxed) with
        {
            RightHand = new(0.20f, -0.20f, 0.60f), RightAim = new(0.1f, 0.9f, 0.3f), LeftHand = new(0.2f, -0.3f, 0.6f),
        };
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
                    RightHand = new(0.74f, 0.60f, 0.16f), RightAim = new(0.56f, 0.82f, 0.10f), Look = new(-10, 10, -6),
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

    static Timeline WideStrike(Stance s) => new Timeline("Attack1")
        .Then(0, s.Ready)
        .Then(0.24f, s.WindUp)
        .Then(0.08f, s.WindUp with { Stretch = 0.97f })
        .Then(0.09f, s.Strike with { Stretch = 1.03f }, Ease.Rush)
        .Then(0.14f, s.Through, Ease.Snap)
        .Then(0.10f, s.Through)
        .Then(0.32f, s.Ready);

    static Timeline HighStrike(Stance s) => new Timeline("Attack2")
        .Then(0, s.Ready)
        .Then(0.28f, s.HighWindUp with { Stretch = 1.05f })
        .Then(0.08f, s.HighWindUp with { Stretch = 1.06f })
        .Then(0.10f, s.HighStrike with { Stretch = 0.95f }, Ease.Rush)
        .Then(0.18f, s.HighStrike)
        .Then(0.34f, s.Ready);

    static Timeline LeapStrike(Stance s) => new Timeline("Attack3")
        .Then(0, s.Ready)
        .Then(0.22f, Crouch(s.Ready))
        .Then(0.18f, Airborne(s.HighWindUp, 0.42f, 0.16f) with { Stretch = 1.10f }, Ease.Snap)
        .Then(0.14f, Airborne(s.HighWindUp, 0.46f, 0.24f))
        .Then(0.12f, s.HighStrike with { Move = new(0, 0, 0.34f), Stretch = 0.88f }, Ease.Rush)
        .Then(0.24f, s.HighStrike with { Move = new(0, 0, 0.34f) }, Ease.Snap)
        .Then(0.20f, Airborne(s.Ready, 0.12f, 0.16f))
        .Then(0.18f, s.Ready);

    static Timeline SpinStrike(Stance s)
    {
        var open = s.Strike with
        {
            RightHand = new(0.80f, -0.15f, 0.55f), RightAim = new(0.80f, 0, 0.60f), LeftHand = new(0.80f, -0.10f, 0.1f),
            Bend = new(6, 0, 0), Look = new(-6, 0, 0),
        };
        return new Timeline("Attack4")
            .Then(0, s.Ready)
            .Then(0.26f, s.WindUp with { Spin = -30, Hips = new(0, -0.34f, -0.05f) })
            .Then(0.22f, open with { Spin = 200, Move = new(0, 0.05f, 0.05f) }, Ease.Rush)
            .Then(0.18f, open with { Spin = 400, Move = new(0, 0.08f, 0.10f) }, Ease.Even)
            .Then(0.22f, s.Strike with { Spin = 720, Move = new(0, 0, 0.12f) }, Ease.Snap)
            .Then(0.14f, s.Through with { Spin = 720, Move = new(0, 0, 0.12f) })
            .Then(0.34f, s.Ready with { Spin = 720 });
    }

    static Timeline Flurry(Stance s) => new Timeline("Attack5")
        .Then(0, s.Ready)
        .Then(0.20f, s.WindUp)
        .Then(0.09f, s.Strike with { Move = new(0, 0, 0.04f) }, Ease.Rush)
        .Then(0.10f, s.Through with { Move = new(0, 0, 0.05f) }, Ease.Snap)
        .Then(0.12f, s.HighWindUp with { Move = new(0, 0, 0.07f) })
        .Then(0.09f, s.HighStrike with { Move = new(0, 0, 0.10f) }, Ease.Rush)
        .Then(0.12f, s.HighStrike with { Move = new(0, 0, 0.10f), Stretch = 0.95f }, Ease.Snap)
        .Then(0.16f, s.WindUp with { Move = new(0, 0, 0.08f), RightHand = new(0.45f, -0.30f, -0.30f), RightAim = new(0.1f, 0.1f, 1) })
        .Then(0.08f, s.Thrust with { Move = new(0, 0, 0.16f), Stretch = 1.03f }, Ease.Rush)
        .Then(0.24f, s.Thrust with { Move = new(0, 0, 0.16f) })
        .Then(0.34f, s.Ready);

    static Timeline Finisher(Stance s)
    {
        var raise = s.Relaxed with
        {
            Hips = new(0, -0.10f, 0),
            HipTurn = new(0, -10, 0),
            Bend = new(-14, -4, 0),
            Look = new(-6, 8, 0),
            RightFoot = new(0.26f, 0, -0.16f),
            LeftFoot = new(0.24f, 0, 0.14f),
            RightHand = new(0.54f, 0.84f, 0.04f),
            RightAim = new(0.16f, 0.98f, -0.05f),
            LeftHand = new(0.62f, -0.50f, 0.20f),
            Mouth = 1,
            Grip = 0,
        };
        return new Timeline("Attack6")
            .Then(0, s.Ready)
            .Then(0.26f, Crouch(s.Ready) with { Eyes = 0.2f })
            .Then(0.20f, raise with { Stretch = 1.06f }, Ease.Snap)
            .Then(0.45f, raise with { Hips = new(0, -0.14f, 0), Stretch = 1.02f })
            .Then(0.24f, s.WindUp with { Hips = new(0, -0.40f, -0.22f), Stretch = 0.93f })
            .Then(0.10f, s.Thrust with { Move = new(0, 0.02f, 0.36f), Stretch = 1.05f }, Ease.Rush)
            .Then(0.45f, s.Thrust with { Move = new(0, 0, 0.40f) }, Ease.Snap)
            .Then(0.20f, Airborne(s.Ready, 0.12f, 0.18f))
            .Then(0.20f, s.Ready);
    }

    static Timeline BeHit(Stance s) => new Timeline("BeHit1")
        .Then(0, s.Ready)
        .Then(0.07f, Struck(s.Ready, 1), Ease.Snap)
        .Then(0.12f, Struck(s.Ready, 0.7f))
        .Then(0.24f, s.Ready);

    static Timeline BeHitHard(Stance s)
    {
        var folded = s.Ready with
        {
            Hips = new(0, -0.26f, -0.34f),
            HipTurn = new(28, -10, 0),
            Bend = new(40, 0, 0),
            Look = new(-26, 10, 0),
            RightHand = new(0.42f, -0.32f, 0.80f),
            LeftHand = new(0.36f, -0.30f, 0.84f),
            LeftToes = -24,
            Eyes = 0.08f,
            Mouth = 1,
            Grip = 0,
        };
        return new Timeline("SBeHit1")
            .Then(0, s.Ready)
            .Then(0.08f, folded with { Move = new(0, 0.04f, -0.06f) }, Ease.Snap)
            .Then(0.24f, folded with { Move = new(0, 0, -0.16f), Hips = new(0, -0.34f, -0.24f) }, Ease.Snap)
            .Then(0.22f, Crouch(s.Ready) with { Move = new(0, 0, -0.16f), Eyes = 0.5f })
            .Then(0.30f, s.Ready);
    }

    static Timeline Down(Stance s) => new Timeline("Down")
        .Then(0, s.Ready)
        .Then(0.08f, Struck(s.Ready, 1.3f) with { Grip = 0 }, Ease.Snap)
        .Then(0.20f, Thrown(0.26f, -0.12f), Ease.Snap)
        .Then(0.20f, Lying with { Move = new(0, 0.05f, -0.22f), Mouth = 0.8f }, Ease.Rush)
        .Then(0.07f, Lying with { Move = new(0, 0, -0.24f), Stretch = 0.86f, Mouth = 0.6f }, Ease.Snap)
        .Then(0.11f, Lying with { Move = new(0, 0.04f, -0.25f) })
        .Then(0.11f, Lying with { Move = new(0, 0, -0.26f) }, Ease.Rush);

    static Timeline DownIdle()
    {
        var still = Lying with { Move = new(0, 0, -0.26f) };
        return new Timeline("DownIdle", loops: true)
            .Then(0, still)
            .Then(0.8f, still with { Bend = new(20, 0, 0), Hips = still.Hips + new Vector3(0, 0.02f, 0) })
            .Then(0.8f, still);
    }

    static Timeline BeHitDown()
    {
        var still = Lying with { Move = new(0, 0, -0.26f) };
        var jolt = still with
        {
            Hips = new(0, -0.80f, 0.10f),
            Bend = new(42, 0, 0),
            Look = new(-20, 0, 0),
            RightFoot = new(0.16f, 0.50f, 0.84f),
            LeftFoot = new(0.12f, 0.34f, 0.80f),
            RightHand = new(0.70f, 0.10f, 0.50f),
            LeftHand = new(0.70f, 0.10f, 0.50f),
            Mouth = 1,
        };
        return new Timeline("BeHitDown")
            .Then(0, still)
            .Then(0.08f, jolt, Ease.Snap)
            .Then(0.16f, still with { Stretch = 0.92f }, Ease.Rush)
            .Then(0.14f, still);
    }

    static Timeline Die(Stance s)
    {
        var kneeling = new Pose
        {
            Hips = new(0, -0.57f, 0.05f),
            HipTurn = new(-4, 0, 0),
            Bend = new(18, 6, 6),
            Look = new(24, 10, -10),
            RightFoot = new(0.08f, 0.0f, -0.50f),
            LeftFoot = new(0.08f, 0.0f, -0.46f),
            RightToes = 70,
            LeftToes = 70,
            RightHand = new(0.30f, -0.92f, 0.14f),
            LeftHand = new(0.20f, -0.60f, 0.40f),
            Eyes = 0.35f,
            Mouth = 0.3f,
            Grip = 0,
        };
        var still = Lying with { Move = new(0, 0, -0.26f) };
        return new Timeline("Die")
            .Then(0, s.Ready)
            .Then(0.10f, Struck(s.Ready, 1.5f) with { Grip = 0, Mouth = 1 }, Ease.Snap)
            .Then(0.30f, Struck(s.Ready, 1.1f) with { Grip = 0, Hips = new(0, -0.22f, -0.16f) })
            .Then(0.26f, kneeling, Ease.Rush)
            .Then(0.30f, kneeling with { Bend = new(4, 10, 10), Look = new(-14, 14, -16), Eyes = 0.2f })
            .Then(0.30f, still, Ease.Rush)
            .Then(0.08f, still with { Stretch = 0.90f }, Ease.Snap)
            .Then(0.30f, still);
    }

    static Timeline Resurrection(Stance s)
    {
        var still = Lying with { Move = new(0, 0, -0.26f) };
        var sitting = Lying with
        {
            Move = new(0, 0, -0.20f),
            Hips = new(0, -0.90f, 0.10f),
            HipTurn = new(-20, 0, 0),
            Bend = new(26, 0, 0),
            Look = new(0, 0, 0),
            RightHand = new(0.40f, -0.84f, -0.30f),
            LeftHand = new(0.10f, -0.50f, 0.70f),
            RightFoot = new(0.14f, 0, 0.66f),
            LeftFoot = new(0.12f, 0, 0.52f),
            RightToes = 0,
            LeftToes = 0,
            Eyes = 0.6f,
        };
        var risen = s.Relaxed with
        {
            Bend = new(-16, 0, 0),
            Look = new(-14, 0, 0),
            RightHand = new(0.74f, 0.50f, 0.20f),
            RightAim = new(0.35f, 0.95f, 0.05f),
            LeftHand = new(0.74f, 0.50f, 0.20f),
            Mouth = 0.9f,
        };
        return new Timeline("Resurrection")
            .Then(0, still)
            .Then(0.30f, still with { Eyes = 1, Bend = new(22, 0, 0) })
            .Then(0.35f, sitting)
            .Then(0.28f, Crouch(s.Ready) with { Hips = new(0, -0.56f, 0.10f), Grip = 0 })
            .Then(
                0.26f,
                risen with
                {
                    Move = new(0, 0.10f, 0), Stretch = 1.08f, RightToes = 40, LeftToes = 40,
                    RightFoot = new(0.1f, 0.05f, 0), LeftFoot = new(0.1f, 0.05f, 0),
                },
                Ease.Snap)
            .Then(0.16f, risen, Ease.Rush)
            .Then(0.25f, risen)
            .Then(0.32f, s.Ready);
    }

    /// <summary>Knees bent, ready to spring.</summary>
    static Pose Crouch(Pose pose) => pose with
    {
        Hips = new(0, -0.44f, -0.08f),
        Bend = pose.Bend + new Vector3(24, 0, 0),
        Look = pose.Look + new Vector3(-20, 0, 0),
        Stretch = 0.92f,
    };

    static Pose Airborne(Pose pose, float height, float forward) => pose with
    {
        Move = new(0, height, forward),
        RightFoot = new(0.10f, 0.34f, -0.40f),
        LeftFoot = new(0.08f, 0.46f, 0.20f),
        RightToes = 50,
        LeftToes = 20,
    };

    /// <summary>Thrown back by a hit; the head snaps away first.</summary>
    static Pose Struck(Pose pose, float force) => pose with
    {
        Hips = pose.Hips + new Vector3(0, -0.02f, -0.20f * force),
        HipTurn = pose.HipTurn + new Vector3(-12, -10, 0) * force,
        Bend = new Vector3(-20, -14, 8) * force,
        Look = new Vector3(-24, 26, 10) * force,
        RightHand = Vector3.Lerp(pose.RightHand, new Vector3(0.80f, 0.05f, 0.20f), 0.7f),
        LeftHand = Vector3.Lerp(pose.LeftHand, new Vector3(0.80f, 0.15f, 0.30f), 0.8f),
        LeftToes = -26 * force,
        Eyes = 0.08f,
        Mouth = 0.8f,
    };

    /// <summary>In the air on the way to the ground, arms and legs trailing.</summary>
    static Pose Thrown(float height, float back) => Lying with
    {
        Move = new(0, height, back),
        Hips = new(0, -0.50f, 0),
        HipTurn = new(-58, 0, 0),
        Bend = new(34, 0, 0),
        Look = new(10, 0, 0),
        RightFoot = new(0.14f, 0.50f, 0.86f),
        LeftFoot = new(0.12f, 0.40f, 0.70f),
        RightHand = new(0.60f, 0.20f, 0.80f),
        LeftHand = new(0.60f, 0.25f, 0.80f),
        Mouth = 1,
    };
}
