using System.Numerics;

namespace Velmora.Game;

/// <summary>Lets the two layers of waves of a simple water material run over a surface.</summary>
public sealed class SinWaveWater : Component
{
    public Vector2 PosOffset { get; set; }
    public float fresnelFactor { get; set; } = 0.45f;

    Material? mMat;
    double began;

    protected override void OnStart() => (mMat, began) = (Node.Get<Renderer>()?.SharedMaterial, Clock.Now);

    protected override void OnFrame()
    {
        if (mMat is null || !mMat.Has("_WaveOffset")) return;
        const float second = 0.4f, fourth = 0.45f;
        var (speed, scale, time) = (mMat.Colour("WaveSpeed"), mMat.Number("_WaveScale"), (Clock.Now - began) / 20);
        Vector4 offset = new(
            Rest(speed.X * scale) + PosOffset.X, Rest(speed.Y * scale) + PosOffset.Y, Rest(speed.Z * scale * second),
            Rest(speed.W * scale * fourth));
        mMat.Set("_WaveOffset", offset);
        mMat.Set("_WaveScale4", new Vector4(scale, scale, scale * second, scale * fourth));
        mMat.Set("_FresnelFactor", fresnelFactor);
        mMat.Offset = new(offset.X, offset.Y);

        // Large numbers would make the waves jump.
        float Rest(float way) => (float)Math.IEEERemainder(time * way, 1);
    }
}
