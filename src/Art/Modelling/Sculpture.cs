using System.Numerics;
using System.Runtime.InteropServices;

namespace Velmora.Art;

/// <summary>
/// Clay: solids melted into one another. Each solid belongs to a joint of the skeleton,
/// so that the finished surface knows by itself which joints move it.
/// </summary>
public sealed class Sculpture
{
    readonly record struct Layer(Solid Shape, Joint Joint, float Blend, bool Carves);
    readonly List<Layer> layers = [];

    /// <summary>How far the pull of one joint reaches into the region of the next, in metres.</summary>
    public float SkinSoftness { get; init; } = 0.03f;

    public Sculpture Add(Joint joint, Solid shape, float blend = 0.03f)
    {
        layers.Add(new Layer(shape, joint, blend, false));
        return this;
    }

    /// <summary>For things without joints.</summary>
    public Sculpture Add(Solid shape, float blend = 0.03f) => Add(Joint.Root, shape, blend);

    /// <summary>Takes a shape away from everything added before it.</summary>
    public Sculpture Carve(Solid shape, float blend = 0.01f)
    {
        layers.Add(new Layer(shape, Joint.Root, blend, true));
        return this;
    }

    public float Distance(Vector3 point)
    {
        float total = 1e3f;
        foreach (ref readonly var layer in CollectionsMarshal.AsSpan(layers))
        {
            float distance = layer.Shape.Distance(point);
            total = layer.Carves ? -SmoothMinimum(-total, distance, layer.Blend) : SmoothMinimum(total, distance, layer.Blend);
        }

        return total;
    }

    public Vector3 Normal(Vector3 point)
    {
        const float Step = 0.002f;
        var slope = new Vector3(
            Distance(point + new Vector3(Step, 0, 0)) - Distance(point - new Vector3(Step, 0, 0)),
            Distance(point + new Vector3(0, Step, 0)) - Distance(point - new Vector3(0, Step, 0)),
            Distance(point + new Vector3(0, 0, Step)) - Distance(point - new Vector3(0, 0, Step)));
        float length = slope.Length();
        return length < 1e-9f ? Vector3.UnitY : slope / length;
    }

    /// <summary>Moves a point that is near the surface exactly onto it.</summary>
    public Vector3 Settle(Vector3 point, float limit)
    {
        for (int step = 0; step < 2; step++)
        {
            float distance = Math.Clamp(Distance(point), -limit, limit);
            point -= Normal(point) * distance * 0.9f;
        }

        return point;
    }

    /// <summary>Walks from outside along a direction until the surface is met; null if it is missed.</summary>
    public Vector3? Hit(Vector3 start, Vector3 direction, float range)
    {
        float travelled = 0;
        for (int step = 0; step < 64 && travelled < range; step++)
        {
            float distance = Distance(start + direction * travelled);
            if (distance < 0.0006f) return start + direction * travelled;
            travelled += distance * 0.8f;
        }

        return null;
    }

    /// <summary>The joints that move this point: near solids pull strongly, far ones not at all.</summary>
    public SkinWeights Weights(Vector3 point)
    {
        Span<float> nearest = stackalloc float[Skeleton.JointCount];
        nearest.Fill(1e3f);
        float best = 1e3f;
        foreach (var layer in layers)
        {
            if (layer.Carves) continue;
            float distance = layer.Shape.Distance(point);
            nearest[(int)layer.Joint] = MathF.Min(nearest[(int)layer.Joint], distance);
            best = MathF.Min(best, distance);
        }

        var weights = new SkinWeights.Mixer();
        for (int joint = 0; joint < nearest.Length; joint++)
        {
            float pull = MathF.Exp(-(nearest[joint] - best) / SkinSoftness);
            weights.Add((Joint)joint, pull * pull);
        }

        return weights.Finish();
    }

    /// <summary>A box around everything that was added.</summary>
    public (Vector3 Min, Vector3 Max) Bounds()
    {
        var min = new Vector3(1e3f);
        var max = new Vector3(-1e3f);
        foreach (var layer in layers.Where(layer => !layer.Carves))
        {
            var reach = new Vector3(layer.Shape.Reach);
            min = Vector3.Min(min, layer.Shape.Centre - reach);
            max = Vector3.Max(max, layer.Shape.Centre + reach);
        }

        return (min, max);
    }

    static float SmoothMinimum(float a, float b, float blend)
    {
        float nearer = MathF.Min(a, b), overlap = blend - MathF.Abs(a - b);
        // Most shapes are too far apart to melt.
        return overlap <= 0 ? nearer : nearer - overlap * overlap / (4 * MathF.Max(blend, 1e-5f));
    }
}
