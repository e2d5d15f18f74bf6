using System.Numerics;

namespace Velmora.Art;

// Being hit, lying down, and getting up again.
partial class Movements
{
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
