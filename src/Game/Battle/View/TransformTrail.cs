using System.Numerics;

namespace Velmora.Game;

/// <summary>The picture trails the logic a little, so that it moves smoothly between two steps.</summary>
public sealed class TransformTrail(LogicTransform leader) : IFollower
{
    public const float interpolate_position_delay = 0.066f;

    readonly InterpolateCache history = new();
    bool moved, looksOtherwise;

    void IFollower.OnMoved()
    {
        history.Add(World.Current.Clock.Now, leader.Position);
        moved = true;
    }
    void IFollower.OnTurned() => looksOtherwise = true;

    internal void Begin(Node node)
    {
        history.Reset(leader.Position);
        (moved, looksOtherwise) = (false, true);
        node.Position = leader.Position;
        Follow(node);
    }

    internal void Follow(Node node)
    {
        if (moved)
        {
            moved = !history.Interpolate(World.Current.Clock.Now - interpolate_position_delay, out var position);
            node.Position = position;
        }
        if (!looksOtherwise) return;
        looksOtherwise = false;
        node.LookAt(node.Position + leader.Forward, leader.Up);
        node.LocalScale = new(leader.Scale);
        if (node.Layer != leader.Layer) Common.SetGameObjectLayer(node, leader.Layer);
    }
}

/// <summary>The last five places of something, with their times.</summary>
public sealed class InterpolateCache
{
    const int cache_size = 5;
    readonly (double Time, Vector3 Position)[] records = new (double, Vector3)[cache_size];
    int last;

    public void Reset(Vector3 pos)
    {
        Array.Fill(records, (0, pos));
        last = 0;
    }
    public void Add(double time, Vector3 pos) => records[last = (last + 1) % cache_size] = (time, pos);

    /// <returns>Whether the newest place has been reached.</returns>
    public bool Interpolate(double time, out Vector3 pos)
    {
        var newest = records[last];
        pos = newest.Position;
        if (newest.Time <= time + 0.001f) return true;
        for (var back = 1; back < cache_size; back++)
        {
            var record = records[(last + cache_size - back) % cache_size];
            pos = record.Position;
            if (record.Time > time) continue;
            pos = BattleMath.Lerp(record.Position, newest.Position, (float)((time - record.Time) / (newest.Time - record.Time)));
            break;
        }
        return false;
    }
}
