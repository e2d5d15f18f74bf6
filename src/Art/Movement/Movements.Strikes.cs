/*
 * Builds the clips "Attack1" to "Attack6" as timelines of poses, which For collects and bakes. The
 * poses are copies of those in the Stance, changed with "with", so one strike serves different
 * weapons. The first number of a key is the time since the key before it. Move and Spin count from
 * the figure's standing place, not from the last key, so a lunge that is to last must be repeated
 * in each key. All six start from s.Ready and come back to it.
 */
namespace Velmora.Art;

// Six ways to strike.
partial class Movements
{
    /// <summary>
    /// The blow lands at 0.24 + 0.08 + 0.09 = 0.41 of 0.97. Keys that repeat a pose hold it, and
    /// Stretch goes from 0.97 to 1.03 so the body gathers before it lashes out.
    /// </summary>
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

    /// <summary>
    /// Airborne sets the feet and Move outright. The landing starts from s.HighStrike again, which
    /// drops the lifted feet, and both landed keys keep Move at 0.34 so that he doesn't slide.
    /// </summary>
    static Timeline LeapStrike(Stance s) => new Timeline("Attack3")
        .Then(0, s.Ready)
        .Then(0.22f, Crouch(s.Ready))
        .Then(0.18f, Airborne(s.HighWindUp, 0.42f, 0.16f) with { Stretch = 1.10f }, Ease.Snap)
        .Then(0.14f, Airborne(s.HighWindUp, 0.46f, 0.24f))
        .Then(0.12f, s.HighStrike with { Move = new(0, 0, 0.34f), Stretch = 0.88f }, Ease.Rush)
        .Then(0.24f, s.HighStrike with { Move = new(0, 0, 0.34f) }, Ease.Snap)
        .Then(0.20f, Airborne(s.Ready, 0.12f, 0.16f))
        .Then(0.18f, s.Ready);

    /// <summary>
    /// Spin is mixed as a plain number, so -30, 200, 400, 720 turns one way throughout. The last
    /// key must stay at 720, two full turns: 0 faces the same way but would unwind them all.
    /// </summary>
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

    /// <summary>
    /// Three blows land at 0.29, 0.60 and 0.96. Move creeps forward with them and falls back to
    /// 0.08 only to give the thrust its run to 0.16.
    /// </summary>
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
        // Grip = 0 frees the left hand from a two-handed weapon; otherwise the solver would pull
        // it to the grip and LeftHand would not show.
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
        // The raised pose is held for 0.45, so the thrust lands late, at 1.25 of 2.10.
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
}
