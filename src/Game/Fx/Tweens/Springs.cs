using System.Numerics;

namespace Velmora.Game;

// Springs that feel the same at any frame rate: they are stepped by the millisecond.
partial class Tweener
{
    static int Steps(float deltaTime) => (int)MathF.Round(Math.Min(deltaTime, 1) * 1000);

    public static float SpringLerp(float strength, float deltaTime) => SpringLerp(0, 1, strength, deltaTime);
    public static float SpringLerp(float from, float to, float strength, float deltaTime)
    {
        var share = Math.Clamp(strength * 0.001f, 0, 1);
        for (var left = Steps(deltaTime); left > 0; left--) from += (to - from) * share;
        return from;
    }
    public static Vector2 SpringLerp(Vector2 from, Vector2 to, float strength, float deltaTime) =>
        Vector2.Lerp(from, to, SpringLerp(strength, deltaTime));
    public static Vector3 SpringLerp(Vector3 from, Vector3 to, float strength, float deltaTime) =>
        Vector3.Lerp(from, to, SpringLerp(strength, deltaTime));
    public static Quaternion SpringLerp(Quaternion from, Quaternion to, float strength, float deltaTime) =>
        Quaternion.Slerp(from, to, SpringLerp(strength, deltaTime));
}
