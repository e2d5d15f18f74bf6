/*
 * Builds the timelines for being hit, thrown, knocked down, dying and getting up from a few shared
 * key poses. Down, BeHitDown and Die end in Lying, and DownIdle starts and ends there, so they can
 * follow one another without a jump. Flung is derived from Folded and Landing from Lying; a change
 * to a base pose reaches its variant, and the base must stay above it because static fields are
 * initialized in textual order. Struck derives the recoil from the stance's ready pose, scaled by
 * a force.
 */
using System.Numerics;

namespace Velmora.Art;

// Being hit, lying down, and getting up again.
partial class Movements
{
    /// <summary>Lying on the back as he fell: one knee up, an arm beside the head, the other on the belly.</summary>
    static readonly Pose Lying = new()
    {
        Move = new(0, 0, -0.26f),
        Hips = new(0, -0.94f, 0.10f),
        HipTurn = new(-84, 0, 0),
        Bend = new(16, 0, 0),
        Look = new(8, 26, 0),
        RightFoot = new(0.26f, 0, 0.98f),
        LeftFoot = new(0.20f, 0, 0.34f),
        RightToes = -50,
        LeftToes = 0,
        RightHand = new(0.74f, 0.52f, -0.10f),
        LeftHand = new(0.16f, -0.52f, 0.42f),
        RightAim = new(0.85f, 0.50f, 0),
        Eyes = 0.08f,
        Grip = 0,
    };

    /// <summary>Bent double around a blow, arms and legs trailing behind.</summary>
    static readonly Pose Folded = new()
    {
        Bend = new(44, 0, 6),
        Look = new(14, 10, 0),
        RightFoot = new(0.12f, 0.46f, 0.78f),
        LeftFoot = new(0.16f, 0.26f, 0.56f),
        RightToes = 40,
        LeftToes = 24,
        RightHand = new(0.34f, -0.16f, 0.90f),
        LeftHand = new(0.52f, 0.10f, 0.80f),
        Eyes = 0.08f,
        Mouth = 1,
        Grip = 0,
    };

    /// <summary>Limp, bent backwards, limbs everywhere.</summary>
    static readonly Pose Flung = Folded with
    {
        Bend = new(-30, 8, -6),
        Look = new(-24, 12, 0),
        RightFoot = new(0.22f, 0.20f, -0.46f),
        LeftFoot = new(0.28f, 0.44f, 0.34f),
        RightHand = new(0.56f, 0.66f, 0.30f),
        LeftHand = new(0.86f, 0.26f, -0.16f),
    };

    /// <summary>The moment in which his back meets the ground.</summary>
    static readonly Pose Landing = Lying with
    {
        HipTurn = new(-78, 0, 0),
        Bend = new(36, 0, 0),
        Look = new(24, 0, 0),
        RightFoot = new(0.16f, 0.60f, 0.80f),
        LeftFoot = new(0.22f, 0.44f, 0.70f),
        RightHand = new(0.60f, 0.20f, 0.74f),
        LeftHand = new(0.74f, 0.10f, 0.60f),
        Stretch = 0.9f,
        Mouth = 1,
    };

    /// <summary>
    /// Starts and ends in the ready pose, so it can interrupt a stance and hand back to it. Going
    /// from force 1 to 0.7 brings the hips from 0.20 to 0.14 behind their ready place, while the
    /// hands stay where they are, since Struck moves them by fixed shares that ignore the force.
    /// </summary>
    static Timeline BeHit(Stance s) => new Timeline("BeHit1")
        .Then(0, s.Ready)
        .Then(0.07f, Struck(s.Ready, 1), Ease.Snap)
        .Then(0.12f, Struck(s.Ready, 0.7f))
        .Then(0.24f, s.Ready);

    /// <summary>Thrown into the air: folded by the blow, on his back when most touch the ground, else head over heels.</summary>
    static Timeline BeHitHard(Stance s) => new Timeline("SBeHit1")
        .Then(0, Folded with { Tumble = -10 })
        .Then(0.10f, Folded with { Tumble = -38, Move = new(0, 0.10f, 0) }, Ease.Snap)
        .Then(0.26f, Flung with { Tumble = -74, Move = new(0, 0.16f, 0) })
        .Then(0.26f, Folded with { Tumble = -92 })
        .Then(0.40f, Flung with { Tumble = -240 }, Ease.Even)
        .Then(0.45f, Folded with { Tumble = -450 }, Ease.Even)
        .Then(0.50f, Flung with { Tumble = -650 }, Ease.Even);

    /// <summary>
    /// The times are steps from one key to the next, not points on a clock, which is why 0.20 can
    /// appear twice; the fall takes 0.77 seconds in all. Only the key in the air sets Tumble.
    /// Landing and Lying lay the body flat through HipTurn instead, at -78 and -84, so one takes
    /// over from the other during the step into Landing.
    /// </summary>
    static Timeline Down(Stance s) => new Timeline("Down")
        .Then(0, s.Ready)
        .Then(0.08f, Struck(s.Ready, 1.3f) with { Grip = 0 }, Ease.Snap)
        .Then(0.20f, Folded with { Tumble = -60, Move = new(0, 0.05f, -0.10f) }, Ease.Snap)
        .Then(0.20f, Landing, Ease.Rush)
        .Then(0.29f, Lying, Ease.Rush);

    /// <summary>
    /// The first and last keys are the same pose, so the loop closes without a jump. Between them
    /// the bend grows from 16 to 20 and the hips rise from -0.94 to -0.92. No stance is needed,
    /// because the ready pose never appears.
    /// </summary>
    static Timeline DownIdle() => new Timeline("DownIdle", loops: true)
        .Then(0, Lying)
        .Then(0.8f, Lying with { Bend = new(20, 0, 0), Hips = Lying.Hips + new Vector3(0, 0.02f, 0) })
        .Then(0.8f, Lying);

    /// <summary>Comes down on the back, legs in the air, or is struck while he lies there.</summary>
    static Timeline BeHitDown() => new Timeline("BeHitDown")
        .Then(0, Landing)
        .Then(0.10f, Landing with { HipTurn = new(-106, 0, 0), RightFoot = new(0.16f, 0.86f, 0.50f), LeftFoot = new(0.22f, 0.66f, 0.62f) },
            Ease.Snap)
        .Then(0.18f, Lying with { Mouth = 0.6f, Stretch = 0.9f }, Ease.Rush)
        .Then(0.08f, Lying with { Hips = Lying.Hips + new Vector3(0, 0.07f, 0), Mouth = 0.4f }, Ease.Snap)
        .Then(0.10f, Lying, Ease.Rush);

    /// <summary>
    /// Recoils, sinks to the knees, sways there and then falls onto the back, in 1.64 seconds
    /// altogether. Only the first two recoil keys depend on the stance beyond the opening pose;
    /// from the knees onwards the movement is the same for everyone.
    /// </summary>
    static Timeline Die(Stance s)
    {
        // Built from a new Pose rather than from the ready pose, so nothing of the stance remains
        // and whatever is not set here has Pose's own default. The hips are lowered by 0.57 and
        // both feet lie about half a unit behind, which puts the weight on the knees.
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
        // The second recoil key replaces the hips that Struck worked out, so there they no longer
        // depend on the stance or the force. Near the end, Stretch drops to 0.90 for 0.08 seconds
        // as the body meets the ground, and the last key lets it recover into Lying.
        return new Timeline("Die")
            .Then(0, s.Ready)
            .Then(0.10f, Struck(s.Ready, 1.5f) with { Grip = 0, Mouth = 1 }, Ease.Snap)
            .Then(0.30f, Struck(s.Ready, 1.1f) with { Grip = 0, Hips = new(0, -0.22f, -0.16f) })
            .Then(0.26f, kneeling, Ease.Rush)
            .Then(0.30f, kneeling with { Bend = new(4, 10, 10), Look = new(-14, 14, -16), Eyes = 0.2f })
            .Then(0.30f, Lying, Ease.Rush)
            .Then(0.08f, Lying with { Stretch = 0.90f }, Ease.Snap)
            .Then(0.30f, Lying);
    }

    /// <summary>Touches the ground, rolls up and stands. Whoever lies there already leaves out the first part.</summary>
    static Timeline Resurrection(Stance s)
    {
        // Only RightAim and the Grip of zero are still those of Lying. The trunk comes up because
        // HipTurn goes from -84 to -14, while the hips themselves rise by just 0.04.
        var sitting = Lying with
        {
            Move = new(0, 0, -0.20f),
            Hips = new(0, -0.90f, 0.10f),
            HipTurn = new(-14, 0, 0),
            Bend = new(34, 0, 0),
            Look = new(0, 0, 0),
            RightHand = new(0.40f, -0.84f, -0.30f),
            LeftHand = new(0.10f, -0.50f, 0.70f),
            RightFoot = new(0.14f, 0, 0.66f),
            LeftFoot = new(0.12f, 0, 0.42f),
            RightToes = 0,
            LeftToes = 0,
            Eyes = 0.6f,
        };
        // Lying is reached after 0.20 seconds and the whole movement takes one second. The crouch
        // has its hips set to -0.56, between -0.90 when sitting and the ready pose, so the body
        // rises in stages. Grip stays at zero up to that key and returns to the stance's own value
        // only in the last step.
        return new Timeline("Resurrection")
            .Then(0, Landing)
            .Then(0.20f, Lying, Ease.Rush)
            .Then(0.24f, sitting)
            .Then(0.24f, Crouch(s.Ready) with { Hips = new(0, -0.56f, 0.10f), Grip = 0 })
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
        RightAim = new(0.85f, 0.45f, 0.30f),
        LeftToes = -26 * force,
        Eyes = 0.08f,
        Mouth = 0.8f,
    };
}
