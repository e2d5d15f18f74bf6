using System.Numerics;
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;
using SharpGLTF.Transforms;

namespace Velmora.Art;

/// <summary>Writes a figure as a binary glTF file: one skinned mesh, one material, all clips.</summary>
public static class FigureFile
{
    public static byte[] Write(Person person)
    {
        var (mesh, skeleton, clips) = (person.Mesh, person.Skeleton, person.Clips);
        var model = ModelRoot.CreateModel();
        var scene = model.UseScene("Figure");
        var joints = CreateJoints(scene, skeleton);
        var node = scene.CreateNode("Mesh");
        node.Mesh = ModelFile.Add(model, "Body", mesh, skinned: true);
        node.Skin = model.CreateSkin("Skin");
        node.Skin.BindJoints(joints.Select((joint, i) => (joint, Inverse(skeleton.RestMatrix((Joint)i)))).ToArray());
        foreach (var (name, face) in person.Faces)
        {
            var look = scene.CreateNode(name);
            (look.Mesh, look.Skin, look.Extras) = (ModelFile.Add(model, name, face, skinned: true), node.Skin,
                new JsonObject { ["hidden"] = true });
        }
        foreach (var clip in clips) AddClip(model, clip, joints);
        return ModelFile.Packed(model);
    }

    static Node[] CreateJoints(Scene scene, Skeleton skeleton)
    {
        var nodes = new Node[Skeleton.JointCount];
        for (int i = 0; i < nodes.Length; i++)
        {
            var joint = (Joint)i;
            var parent = Skeleton.ParentOf(joint);
            nodes[i] = parent is null ? scene.CreateNode(joint.ToString()) : nodes[(int)parent].CreateNode(joint.ToString());
            var parentTurn = parent is null ? Quaternion.Identity : skeleton.Turn(parent.Value);
            var turn = Quaternion.Normalize(Quaternion.Inverse(parentTurn) * skeleton.Turn(joint));
            nodes[i].LocalTransform = new AffineTransform(Vector3.One, turn, skeleton.Offset(joint));
        }

        // Places the game looks up to attach effects.
        nodes[(int)Joint.Chest].CreateNode("Body");
        nodes[(int)Joint.Root].CreateNode("Foot");
        return nodes;
    }

    static Matrix4x4 Inverse(Matrix4x4 matrix)
    {
        Matrix4x4.Invert(matrix, out var inverse);
        return inverse;
    }

    static void AddClip(ModelRoot model, Clip clip, Node[] joints)
    {
        var animation = model.CreateAnimation(clip.Name);
        if (clip.Loops) animation.Extras = new JsonObject { ["loops"] = true };
        for (int joint = 0; joint < joints.Length; joint++)
        {
            // The game hides it behind another face.
            if ((Joint)joint == Joint.Calm) continue;
            int index = joint;
            animation.CreateRotationChannel(joints[joint], Keys(clip, frame => frame[index].Turn, Quaternion.Slerp, SameTurn), true);
            if ((Joint)joint is Joint.Root or Joint.Hips)
                animation.CreateTranslationChannel(joints[joint], Keys(clip, frame => frame[index].Place, Vector3.Lerp, SamePlace), true);
            if ((Joint)joint is Joint.Root or Joint.Eyes or Joint.Mouth)
                animation.CreateScaleChannel(joints[joint], Keys(clip, frame => frame[index].Size, Vector3.Lerp, SamePlace), true);
        }
    }

    /// <summary>Keeps only the keys that cannot be guessed from the ones before and after.</summary>
    static Dictionary<float, T> Keys<T>(Clip clip, Func<JointPose[], T> value, Func<T, T, float, T> mix, Func<T, T, bool> isNear)
    {
        int last = clip.Frames.Length - 1;
        var keys = new Dictionary<float, T> { [0] = value(clip.Frames[0]) };
        int kept = 0;
        // Most joints stand still in most clips.
        if (Array.TrueForAll(clip.Frames, frame => isNear(value(frame), keys[0])))
        {
            keys[clip.TimeOf(last)] = value(clip.Frames[last]);
            return keys;
        }
        while (kept < last)
        {
            int next = kept + 1;
            while (next < last && Bridges(kept, next + 1)) next++;
            keys[clip.TimeOf(next)] = value(clip.Frames[next]);
            kept = next;
        }

        return keys;

        bool Bridges(int from, int to)
        {
            var (start, end) = (value(clip.Frames[from]), value(clip.Frames[to]));
            for (int frame = from + 1; frame < to; frame++)
                if (!isNear(mix(start, end, (frame - from) / (float)(to - from)), value(clip.Frames[frame]))) return false;
            return true;
        }
    }

    static bool SameTurn(Quaternion a, Quaternion b) => MathF.Abs(Quaternion.Dot(a, b)) > 0.99996f;

    static bool SamePlace(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 4e-6f;
}
