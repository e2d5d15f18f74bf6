using System.Numerics;
using System.Reflection;

namespace Velmora.Engine;

/// <summary>How a value goes on from a key to the next.</summary>
public enum Ease { Linear, In, Out, InOut, Back, Step }

/// <summary>A value at a moment. Numbers use X; what is more than X counts only for what has more parts.</summary>
public readonly record struct ValueKey(float Time, Vector4 Value, Ease Ease = Ease.Linear);

/// <summary>
/// Changes any property below the animated node. The property is one of the node ("LocalScale", "Active") or of a component
/// on it ("Label.Colour"), and may end in one part of it ("LocalPosition.Y").
/// </summary>
public sealed class ValueTrack(string path, string property, params ValueKey[] keys) : Track(path)
{
    protected internal override Mover? Bind(Node root)
    {
        if (Target(root) is not { } node || keys.Length == 0) return null;
        if (Property.Find(node, property) is not { } target)
        {
            Journal.WarnOnce($"A motion changes \"{property}\" on {node.Path}, which has no such value");
            return null;
        }
        return (time, weight) => target.Set(weight < 1 ? Vector4.Lerp(target.Get(), At(time), weight) : At(time));
    }

    public Vector4 At(float time)
    {
        var next = 0;
        while (next < keys.Length && keys[next].Time <= time) next++;
        if (next == 0) return keys[0].Value;
        if (next == keys.Length) return keys[^1].Value;
        var (from, to) = (keys[next - 1], keys[next]);
        return Vector4.Lerp(from.Value, to.Value, Curve(to.Ease, (time - from.Time) / (to.Time - from.Time)));
    }

    internal static float Curve(Ease ease, float t) => ease switch
    {
        Ease.In => t * t,
        Ease.Out => t * (2 - t),
        Ease.InOut => t * t * (3 - 2 * t),
        // Shoots a little beyond its aim and comes back.
        Ease.Back => 1 + 2.7f * MathF.Pow(t - 1, 3) + 1.7f * (t - 1) * (t - 1),
        Ease.Step => 0,
        _ => t,
    };
}

/// <summary>A property as up to four numbers.</summary>
sealed record Property(Func<Vector4> Get, Action<Vector4> Set)
{
    public static Property? Find(Node node, string name)
    {
        var steps = new Queue<string>(name.Split('.'));
        object? owner = node;
        if (typeof(Node).GetProperty(steps.Peek()) is null) owner = node.Get(steps.Dequeue());
        while (owner is not null && steps.TryDequeue(out var step))
        {
            if (owner.GetType().GetProperty(step) is not { CanRead: true } property) return null;
            // "Box.Position": what the node or component holds is changed in turn.
            if (property.PropertyType.IsClass && steps.Count > 0) { owner = property.GetValue(owner); continue; }
            if (!property.CanWrite || Wrap(owner, property) is not { } whole) return null;
            if (!steps.TryDequeue(out var letter)) return whole;
            var part = letter.Length == 1 ? "XYZW".IndexOf(letter[0]) : -1;
            return part < 0 ? null : new(() => new(whole.Get()[part]), value => whole.Set(whole.Get().WithElement(part, value.X)));
        }
        return null;
    }

    static Property? Wrap(object owner, PropertyInfo property)
    {
        Property Make<T>(Func<T, Vector4> read, Func<Vector4, T> write)
        {
            var (get, set) = (property.GetMethod!.CreateDelegate<Func<T>>(owner), property.SetMethod!.CreateDelegate<Action<T>>(owner));
            return new(() => read(get()), value => set(write(value)));
        }
        var type = property.PropertyType;
        return type == typeof(float) ? Make<float>(x => new(x), v => v.X)
            : type == typeof(double) ? Make<double>(x => new((float)x), v => v.X)
            : type == typeof(int) ? Make<int>(x => new(x), v => (int)MathF.Round(v.X))
            : type == typeof(bool) ? Make<bool>(x => new(x ? 1 : 0), v => v.X > 0.5f)
            : type == typeof(Vector2) ? Make<Vector2>(x => new(x, 0, 0), v => new(v.X, v.Y))
            : type == typeof(Vector3) ? Make<Vector3>(x => new(x, 0), v => new(v.X, v.Y, v.Z))
            : type == typeof(Vector4) ? Make<Vector4>(x => x, v => v)
            : type == typeof(Colour) ? Make<Colour>(x => new(x.R, x.G, x.B, x.A), v => new(v.X, v.Y, v.Z, v.W))
            : null;
    }
}
