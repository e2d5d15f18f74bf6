/*
 * Turns a Pose into a place, turn and size for each joint, relative to its parent. Solve works
 * outwards from the hips: back and head, right arm, left arm, legs; each step reads what the
 * earlier ones left in places and turns. Only then are those converted to local turns, and Move,
 * Spin, Tumble and Stretch go into the root alone. The arrays, up and ground are overwritten by
 * each call, so one solver can't work on two poses at once, and the indexer tells of the last one.
 */
using System.Numerics;

namespace Velmora.Art;

/// <summary>Finds the joints for a pose. Arms and legs are solved backwards from hand and foot.</summary>
public sealed class PoseSolver(Skeleton skeleton, float leftGrip)
{
    /// <summary>
    /// Indexed by Joint and seen from the root, not from the parent. A joint's parent must be
    /// filled in before the joint itself.
    /// </summary>
    readonly Quaternion[] turns = new Quaternion[Skeleton.JointCount];
    readonly Vector3[] places = new Vector3[Skeleton.JointCount];
    /// <summary>Upwards as the body sees it while it tumbles, and how high the ground is that way.</summary>
    Vector3 up;
    float ground;

    /// <summary>Direction and place of a joint in the last solved pose, relative to the root.</summary>
    public (Vector3 Place, Quaternion Turn) this[Joint joint] => (places[(int)joint], turns[(int)joint]);

    /// <remarks>Nobody lies on his tail: who has one lies on his left side.</remarks>
    public JointPose[] Solve(Pose pose)
    {
        var m = skeleton.Measures;
        float leg = m.Thigh + m.Shin;
        var result = new JointPose[Skeleton.JointCount];
        places[0] = Vector3.Zero;
        turns[0] = Quaternion.Identity;

        var turn = Euler(pose.HipTurn);
        // How far the chest faces the sky: 0 until it is tilted up by 30 degrees, 1 when he lies
        // flat on his back; at 45 degrees 2 * 0.71 - 1 = 0.41.
        var lying = Math.Clamp(2 * Vector3.Transform(Vector3.UnitZ, turn).Y - 1, 0, 1);
        var aside = m.HasTail ? lying : 0;
        if (aside > 0) pose = Pose.Mix(pose, pose with { RightHand = new(-0.6f, -0.3f, 0.6f), RightAim = new(0, 0.5f, 0.85f) }, aside);
        // Lying hips are raised so the body rests on the ground instead of in it. Only one of the
        // two terms counts: with a tail lying - aside is 0, without one aside is 0.
        var hips = skeleton.Offset(Joint.Hips) + pose.Hips * leg
            + Vector3.UnitY * (aside * m.ShoulderWidth * 1.1f + (lying - aside) * m.Load * m.Scale);
        float height = m.HipHeight + m.Torso + 2 * m.HeadRadius;
        var tumble = Quaternion.CreateFromAxisAngle(Vector3.UnitX, pose.Tumble * MathF.PI / 180);
        // The joints are solved as if he didn't tumble, so the world's upwards is turned the other
        // way instead.
        up = Vector3.Transform(Vector3.UnitY, Quaternion.Inverse(tumble));
        // The root will tumble him around his hips and lift him by Move, and this undoes both.
        // Upright, it leaves -Move.Y * height, so a leap puts the ground below the feet. Upside
        // down with hips at 1, up is -Y and the ground is -2, which is the height 2 in his own
        // view.
        ground = Vector3.Dot(hips, up) - hips.Y - pose.Move.Y * height;
        Put(Joint.Hips, hips, turn * Quaternion.CreateFromAxisAngle(Vector3.UnitY, aside * 1.5f));
        // From here on the order follows the body, since Turn builds on the parent's finished
        // place. Bend is shared evenly by spine and chest, Look 35 to 65 by neck and head.
        Turn(Joint.Spine, Euler(pose.Bend * 0.5f));
        Turn(Joint.Chest, Euler(pose.Bend * 0.5f));
        Turn(Joint.Neck, Euler(pose.Look * 0.35f));
        Turn(Joint.Head, Euler(pose.Look * 0.65f));
        // These only ride on their parents, but must still be set, or they would keep the turns of
        // the pose solved before.
        foreach (var joint in (ReadOnlySpan<Joint>)[Joint.Eyes, Joint.Mouth, Joint.Calm, Joint.Hair, Joint.Cape1, Joint.Cape2])
            Turn(joint, Quaternion.Identity);
        var rightAim = Aim(pose.RightAim, -1);
        // The right arm comes first because a left hand on the same weapon needs to know where
        // that weapon ended up, ground included.
        SolveArm(Joint.ArmR, ArmTarget(Joint.ArmR, pose.RightHand, -1), rightAim, -1);
        var leftTarget = ArmTarget(Joint.ArmL, pose.LeftHand, 1);
        // Whatever the left hand holds points away from him, unless the pose says more.
        var leftAim = Aim(pose.LeftAim == Vector3.Zero && skeleton.Held.ContainsKey(Joint.WeaponL) && leftGrip == 0
            ? pose.LeftHand + new Vector3(0, 0.7f, 0) : pose.LeftAim, 1);
        // leftGrip is the distance of the second grip along the weapon. Grip blends the pose's own
        // hand into it: 0.5 reaches half way, 0 leaves the hand free.
        if (leftGrip != 0 && pose.Grip > 0)
        {
            // The wrist lies a little behind the grip.
            var along = Vector3.Transform(Vector3.UnitZ, turns[(int)Joint.WeaponR]);
            var wristward = Vector3.Transform(Vector3.UnitY, turns[(int)Joint.HandR]) * 0.06f * m.Scale;
            var grip = places[(int)Joint.WeaponR] + along * leftGrip * m.Scale + wristward;
            leftTarget = Vector3.Lerp(leftTarget, grip, pose.Grip);
            leftAim = Vector3.Lerp(leftAim, along, pose.Grip);
        }

        SolveArm(Joint.ArmL, leftTarget, leftAim, 1);
        SolveLeg(Joint.LegR, pose.RightFoot * leg, pose.RightToes, -1);
        SolveLeg(Joint.LegL, pose.LeftFoot * leg, pose.LeftToes, 1);

        // Starts at 1, as the root has no parent and is filled in below.
        for (int i = 1; i < result.Length; i++)
        {
            var joint = (Joint)i;
            var parent = Skeleton.ParentOf(joint)!.Value;
            var local = Quaternion.Normalize(Quaternion.Inverse(turns[(int)parent]) * turns[i]);
            // Apart from the hips, joints keep the skeleton's offsets, so a pose can turn bones
            // but never lengthen them.
            result[i] = new JointPose(joint == Joint.Hips ? hips : skeleton.Offset(joint), local, Vector3.One);
        }

        // Keeps the volume: wide * wide * Stretch is 1, so a Stretch of 0.88 makes him about 1.07
        // wide. Stretch must be above 0.
        float wide = 1 / MathF.Sqrt(pose.Stretch);
        var spin = Quaternion.CreateFromAxisAngle(Vector3.UnitY, pose.Spin * MathF.PI / 180);
        var size = new Vector3(wide, pose.Stretch, wide);
        // Tumble turns around the root, at the ground; this shift brings the hips back to where
        // they were, so he turns around them.
        var steady = hips * size - Vector3.Transform(hips * size, tumble);
        // Size works first, then tumble, then spin, so the shift has to be spun too. Move is not
        // spun: forward stays forward during a spinning strike.
        result[(int)Joint.Root] = new JointPose(pose.Move * height + Vector3.Transform(steady, spin), spin * tumble, size);
        // Closed eyes keep 0.08 of their height, so a line remains.
        result[(int)Joint.Eyes] = result[(int)Joint.Eyes] with { Size = new Vector3(1, MathF.Max(0.08f, pose.Eyes), 1) };
        result[(int)Joint.Mouth] =
            result[(int)Joint.Mouth] with { Size = new Vector3(0.05f + pose.Mouth * 0.95f, 0.05f + pose.Mouth * 0.95f, 1) };
        return result;
    }

    /// <summary>
    /// The vector holds pitch, yaw, roll, but the call wants yaw first. Roll is applied first, then
    /// pitch, then yaw.
    /// </summary>
    static Quaternion Euler(Vector3 degrees)
    {
        var radians = degrees * (MathF.PI / 180);
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    void Put(Joint joint, Vector3 place, Quaternion turn)
    {
        places[(int)joint] = place;
        turns[(int)joint] = Quaternion.Normalize(turn);
    }

    void Turn(Joint joint, Quaternion local)
    {
        var parent = (int)Skeleton.ParentOf(joint)!.Value;
        Put(joint, places[parent] + Vector3.Transform(skeleton.Offset(joint), turns[parent]), turns[parent] * local);
    }

    /// <summary>
    /// Mirrors outwards for the right side, where side is -1, and turns with the chest. A zero aim
    /// stays zero, which Stretch takes as no aim.
    /// </summary>
    Vector3 Aim(Vector3 aim, float side) => Vector3.Transform(new Vector3(aim.X * side, aim.Y, aim.Z), turns[(int)Joint.Chest]);

    Vector3 ArmTarget(Joint upper, Vector3 hand, float side)
    {
        var m = skeleton.Measures;
        var chest = turns[(int)Joint.Chest];
        var shoulder = places[(int)Joint.Chest] + Vector3.Transform(skeleton.Offset(upper), chest);
        return shoulder + Vector3.Transform(new Vector3(hand.X * side, hand.Y, hand.Z), chest) * (m.UpperArm + m.ForeArm);
    }

    /// <summary>What he holds never goes into the ground: he turns it until it lies there, or lifts what can't be turned.</summary>
    void SolveArm(Joint upper, Vector3 wrist, Vector3 aim, float side)
    {
        // The joints of an arm follow one another in Joint: upper arm, forearm, hand, held thing;
        // hence the + 3.
        Stretch(upper, wrist, aim, side);
        if (!skeleton.Held.TryGetValue(upper + 3, out var held)) return;
        // Each round corrects only roughly, as moving the wrist shifts the whole arm, so it is
        // repeated until less than 0.004 is in the ground. After eight rounds the last try stands.
        for (int step = 0; step < 8; step++)
        {
            var (place, hand) = this[upper + 3];
            // Held points are seen from the held joint. There must be at least one, since MinBy
            // throws on an empty list of vectors.
            var lowest = held.Select(point => Vector3.Transform(point, hand)).MinBy(point => Vector3.Dot(point, up));
            float depth = ground - Vector3.Dot(place + lowest, up);
            if (depth < 0.004f) return;
            var along = Vector3.Transform(Vector3.UnitZ, hand);
            // Near 1 the lowest point is the tip, near -1 the rear end; near 0 it lies to the
            // side, where turning the thing wouldn't raise it.
            float lever = Vector3.Dot(Vector3.Normalize(lowest), along);
            var axis = Vector3.Cross(along, up);
            // A thing that stands upright has no axis of its own to tip around, so X is used.
            axis = axis.LengthSquared() < 0.01f ? Vector3.UnitX : Vector3.Normalize(axis);
            // What turning can't mend is lifted, at least a quarter: at a depth of 0.2 a lever of
            // 0.9 lifts by 0.05, one of 0.3 by 0.14. The second part keeps the hand itself 0.04
            // above the ground.
            wrist += up * (depth * MathF.Max(0.25f, 1 - MathF.Abs(lever)) + MathF.Max(0, ground + 0.04f - Vector3.Dot(place, up)));
            // A negative lever turns the other way and dips the front to raise the rear. Depth
            // 0.2, length 1 and lever 0.9 give 0.18 radians.
            aim = Vector3.Transform(along, Quaternion.CreateFromAxisAngle(axis, depth / lowest.Length() * lever));
            Stretch(upper, wrist, aim, side);
        }
    }

    void Stretch(Joint upper, Vector3 wrist, Vector3 aim, float side)
    {
        var m = skeleton.Measures;
        var chest = turns[(int)Joint.Chest];
        var shoulder = places[(int)Joint.Chest] + Vector3.Transform(skeleton.Offset(upper), chest);

        // Elbows point outwards, down and back.
        var elbow = Vector3.Transform(new Vector3(side * 0.55f, -0.55f, -0.65f), chest);
        SolveLimb(upper, shoulder, wrist, elbow, m.UpperArm, m.ForeArm, 1);

        var fore = turns[(int)upper + 1];
        var hand = fore;
        // An aim shorter than about 0.22 counts as none, and the hand goes on in line with the
        // forearm.
        if (aim.LengthSquared() > 0.05f)
        {
            var forward = Vector3.Normalize(aim);
            var towardsWrist = Vector3.Transform(Vector3.UnitY, fore);
            // Grows to 1 as the aim runs straight on from the forearm. Up and forward would then
            // lie on one line and Frame could not build axes, so up moves over to the forearm's Z.
            float straight = MathF.Max(0, -Vector3.Dot(forward, towardsWrist));
            var up = Vector3.Lerp(towardsWrist, Vector3.Transform(Vector3.UnitZ, fore), straight);
            hand = Frame(up, forward);
        }

        // Placed at the end of the forearm, not at the wanted wrist, which may be out of reach.
        Put(upper + 2, places[(int)upper + 1] + Vector3.Transform(skeleton.Offset(upper + 2), fore), hand);
        Turn(upper + 3, Quaternion.Identity);
    }

    void SolveLeg(Joint upper, Vector3 shift, float toes, float side)
    {
        var m = skeleton.Measures;
        var hip = places[(int)Joint.Hips] + Vector3.Transform(skeleton.Offset(upper), turns[(int)Joint.Hips]);
        // The ankle is set from the root, not from the hips, so feet stay planted while the hips
        // sink or sway and the knees take up the difference.
        var ankle = new Vector3(side * (m.HipWidth + shift.X), m.AnkleHeight + shift.Y, shift.Z);
        var hipTurn = turns[(int)Joint.Hips];
        var knee = Vector3.Transform(new Vector3(side * 0.25f, 0.15f, 1), hipTurn) + new Vector3(0, 0.35f, 0);
        SolveLimb(upper, hip, ankle, knee, m.Thigh, m.Shin, -1);
        var outward = Quaternion.CreateFromAxisAngle(Vector3.UnitY, side * 0.22f);
        var pitch = Quaternion.CreateFromAxisAngle(Vector3.UnitX, toes * MathF.PI / 180);
        var place = places[(int)upper + 1] + Vector3.Transform(skeleton.Offset(upper + 2), turns[(int)upper + 1]);
        // The foot's turn ignores the shin: with toes at 0 the sole stays level however the leg
        // bends.
        Put(upper + 2, place, outward * pitch);
    }

    /// <summary>Two bones that reach for a target; the joint between them bends towards a direction.</summary>
    void SolveLimb(Joint upper, Vector3 start, Vector3 target, Vector3 bendTowards, float first, float second, float bendSign)
    {
        var line = target - start;
        // Keeps the distance within what two bones can span, and just short of straight so the
        // joint always has a side to bend to. A target too far away is only pointed at.
        float distance = Math.Clamp(line.Length(), MathF.Abs(first - second) + 0.05f * first, (first + second) * 0.998f);
        var direction = Vector3.Normalize(line);
        // Only the part of the wish that is square to the line can bend the joint; if nothing is
        // left, X stands in.
        var side = bendTowards - direction * Vector3.Dot(bendTowards, direction);
        side = side.LengthSquared() < 1e-6f ? Vector3.UnitX : Vector3.Normalize(side);
        // The law of cosines gives the angle between the first bone and the line: bones of 1 and 1
        // over a distance of 1 give 0.5, so 60 degrees.
        float cosine = (first * first + distance * distance - second * second) / (2 * first * distance);
        float angle = MathF.Acos(Math.Clamp(cosine, -1, 1));
        var upperDirection = direction * MathF.Cos(angle) + side * MathF.Sin(angle);
        var middle = start + upperDirection * first;
        var lowerDirection = Vector3.Normalize(start + direction * distance - middle);
        // Knees fold the opposite way to elbows, so bendSign flips the axis for legs.
        var hinge = Vector3.Cross(direction, side) * bendSign;
        Put(upper, start, HingeFrame(upperDirection, hinge));
        Put(upper + 1, middle, HingeFrame(lowerDirection, hinge));
    }

    /// <summary>A direction whose -Y runs along a bone and whose X is the axis it bends around.</summary>
    static Quaternion HingeFrame(Vector3 along, Vector3 hinge) => Frame(-along, Vector3.Cross(hinge, -along));

    /// <summary>
    /// Z is exactly forward, and Y comes as near to up as a right angle allows. The two need not be
    /// square to each other but must not be parallel. The axes are the rows of the matrix, as
    /// System.Numerics expects.
    /// </summary>
    static Quaternion Frame(Vector3 up, Vector3 forward)
    {
        var z = Vector3.Normalize(forward);
        var x = Vector3.Normalize(Vector3.Cross(up, z));
        var y = Vector3.Cross(z, x);
        var matrix = new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1);
        return Quaternion.CreateFromRotationMatrix(matrix);
    }
}
