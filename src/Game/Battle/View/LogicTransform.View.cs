using System.Numerics;

namespace Velmora.Game;

// The picture trails the logic a little, so that it moves smoothly between two steps.
partial class LogicTransform
{
    public const float interpolate_position_delay = 0.066f;

    // Only what is shown has a history.
    InterpolateCache? history;
    bool moved, looksOtherwise;

    partial void PositionChanged()
    {
        history?.Add(World.Current.Clock.Now, Position);
        moved = true;
    }
    partial void LookChanged() => looksOtherwise = true;

    public string LayerName { get => Layers.NameOf(Layer); set => Layer = Math.Max(Layers.Number(value), 0); }

    /// <summary>Puts a node where this is, at once.</summary>
    public void ForceSync(Node node)
    {
        (history ??= new()).Reset(Position);
        (moved, looksOtherwise) = (false, true);
        node.Position = Position;
        UpdateTransform(node);
    }

    /// <summary>Lets a node follow; called once in each frame.</summary>
    public void UpdateTransform(Node node)
    {
        if (moved && history is not null)
        {
            moved = !history.Interpolate(World.Current.Clock.Now - interpolate_position_delay, out var position);
            node.Position = position;
        }
        if (!looksOtherwise) return;
        looksOtherwise = false;
        node.LookAt(node.Position + Forward, Up);
        node.LocalScale = new(Scale);
        if (node.Layer != Layer) Common.SetGameObjectLayer(node, Layer);
    }
}

/// <summary>The last five places of something, with their times.</summary>
public sealed class InterpolateCache
{
    const int cache_size = 5;
    readonly (float Time, Vector3 Position)[] records = new (float, Vector3)[cache_size];
    int last;

    public void Reset(Vector3 pos)
    {
        Array.Fill(records, (0, pos));
        last = 0;
    }
    public void Add(float time, Vector3 pos) => records[last = (last + 1) % cache_size] = (time, pos);

    /// <returns>Whether the newest place has been reached.</returns>
    public bool Interpolate(float time, out Vector3 pos)
    {
        var newest = records[last];
        pos = newest.Position;
        if (newest.Time <= time + 0.001f) return true;
        for (var back = 1; back < cache_size; back++)
        {
            var record = records[(last + cache_size - back) % cache_size];
            pos = record.Position;
            if (record.Time > time) continue;
            pos = BattleMath.Lerp(record.Position, newest.Position, (time - record.Time) / (newest.Time - record.Time));
            break;
        }
        return false;
    }
}
