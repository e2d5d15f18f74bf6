using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class TweenColor
{
    public void SetCurrentValueToStart() => value = from;
    public void SetCurrentValueToEnd() => value = to;
}

partial class TweenScale
{
    public bool updateTable { get; set; }
}

partial class Tweener
{
    public void AddOnFinished(TweenerDelegate del) => onFinished += del;
    public void RemoveOnFinished(TweenerDelegate del) => onFinished -= del;
    public void PlayForward() => Play(true);
    public void PlayReverse() => Play(false);

    /// <summary>The way that a dying speed still makes. The strength lies between 0 and 1000.</summary>
    public static Vector3 SpringDampen(ref Vector3 velocity, float strength, float deltaTime)
    {
        var (way, left) = Dampen(strength, deltaTime);
        var moved = velocity * way;
        velocity *= left;
        return moved;
    }

    public static Vector2 SpringDampen(ref Vector2 velocity, float strength, float deltaTime)
    {
        var (way, left) = Dampen(strength, deltaTime);
        var moved = velocity * way;
        velocity *= left;
        return moved;
    }

    static (float Way, float Left) Dampen(float strength, float deltaTime)
    {
        var kept = 1 - strength * 0.001f;
        var left = MathF.Pow(kept, Steps(deltaTime));
        return ((left - 1) / MathF.Log(kept) * 0.06f, left);
    }
}
