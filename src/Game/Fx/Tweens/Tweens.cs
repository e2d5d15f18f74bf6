using System.Numerics;

namespace Velmora.Game;

/// <summary>A tween between two values of a kind.</summary>
[Scripted]
public abstract class Tweener<T> : Tweener where T : struct
{
    public T from { get; set; }
    public T to { get; set; }
    /// <summary>The property that is changed.</summary>
    [NotCopied] public abstract T value { get; set; }
    protected abstract T Mix(T from, T to, float share);

    protected override void OnUpdate(float factor, bool isFinished) => value = Mix(from, to, factor);
    public override void SetStartToCurrentValue() => from = value;
    public override void SetEndToCurrentValue() => to = value;

    /// <summary>Starts a tween from the present value.</summary>
    protected static TTween To<TTween>(Node go, float duration, T target) where TTween : Tweener<T>, new()
    {
        var tween = Begin<TTween>(go, duration);
        (tween.from, tween.to) = (tween.value, target);
        tween.Arrive();
        return tween;
    }
}

public abstract class NumberTween : Tweener<float>
{
    protected override float Mix(float from, float to, float share) => from * (1 - share) + to * share;
}
public abstract class VectorTween : Tweener<Vector3>
{
    protected override Vector3 Mix(Vector3 from, Vector3 to, float share) => from * (1 - share) + to * share;
}

/// <summary>The volume of the sound source beside it.</summary>
[Scripted]
public sealed class TweenVolume : NumberTween
{
    public TweenVolume() => from = to = 1;
    public override float value
    {
        get => Node.Get<SoundSource>()?.Volume ?? 0;
        set { if (Node.Get<SoundSource>() is { } source) source.Volume = value; }
    }
    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (Node.Get<SoundSource>() is not null) { base.OnUpdate(factor, isFinished); return; }
        Journal.Error("TweenVolume needs an AudioSource to work with");
        Enabled = false;
    }
    public static TweenVolume Begin(Node go, float duration, float targetVolume) => To<TweenVolume>(go, duration, targetVolume);
}

/// <summary>How much of a group, else of a picture or text, is seen.</summary>
[Scripted]
public sealed class TweenAlpha : NumberTween
{
    public override float value
    {
        get => Node.Get<Group>()?.Alpha ?? Node.Get<Graphic>()?.Colour.A ?? 0;
        set
        {
            if (Node.Get<Group>() is { } group) group.Alpha = value;
            else if (Node.Get<Graphic>() is { } graphic) graphic.Colour = graphic.Colour with { A = value };
        }
    }
    public static TweenAlpha Begin(Node go, float duration, float alpha) => To<TweenAlpha>(go, duration, alpha);
}

[Scripted]
public sealed partial class TweenColor : Tweener<Colour>
{
    public override Colour value
    {
        get => Node.Get<Graphic>()?.Colour ?? (Node.Get<Light>()?.Colour is { } light ? new(light.X, light.Y, light.Z)
            : Node.Get<Renderer>()?.Material.Colour("_Color") is { } own ? new(own.X, own.Y, own.Z, own.W) : Colour.Black);
        set
        {
            if (Node.Get<Graphic>() is { } graphic) graphic.Colour = value;
            else if (Node.Get<Light>() is { } light) light.Colour = new(value.R, value.G, value.B);
            else Node.Get<Renderer>()?.Material.Set("_Color", new Vector4(value.R, value.G, value.B, value.A));
        }
    }
    protected override Colour Mix(Colour from, Colour to, float share) => from.Mix(to, share);
    public static TweenColor Begin(Node go, float duration, Colour color) => To<TweenColor>(go, duration, color);
}

[Scripted]
public sealed class TweenFOV : NumberTween
{
    public override float value
    {
        get => Node.Get<Camera>()?.FieldOfView ?? 0;
        set { if (Node.Get<Camera>() is { } camera) camera.FieldOfView = value; }
    }
    public static TweenFOV Begin(Node go, float duration, float to) => To<TweenFOV>(go, duration, to);
}

[Scripted]
public sealed class TweenOrthoSize : NumberTween
{
    public override float value
    {
        get => Node.Get<Camera>()?.Size ?? 0;
        set { if (Node.Get<Camera>() is { } camera) camera.Size = value; }
    }
    public static TweenOrthoSize Begin(Node go, float duration, float to) => To<TweenOrthoSize>(go, duration, to);
}

[Scripted]
public sealed class TweenPosition : VectorTween
{
    public bool worldSpace { get; set; }
    public override Vector3 value
    {
        get => worldSpace ? Node.Position : Node.LocalPosition;
        set { if (worldSpace) Node.Position = value; else Node.LocalPosition = value; }
    }
    public static TweenPosition Begin(Node go, float duration, Vector3 pos) => To<TweenPosition>(go, duration, pos);
    public static TweenPosition Begin(Node go, float duration, Vector3 pos, bool worldSpace)
    {
        Begin<TweenPosition>(go, duration).worldSpace = worldSpace;
        return Begin(go, duration, pos);
    }
}

[Scripted]
public sealed class TweenRotation : VectorTween
{
    public override Vector3 value { get => Node.LocalAngles; set => Node.LocalAngles = value; }
    public static TweenRotation Begin(Node go, float duration, Vector3 angles) => To<TweenRotation>(go, duration, angles);
}

[Scripted]
public sealed partial class TweenScale : VectorTween
{
    public TweenScale() => from = to = Vector3.One;
    public override Vector3 value { get => Node.LocalScale; set => Node.LocalScale = value; }
    public static TweenScale Begin(Node go, float duration, Vector3 scale) => To<TweenScale>(go, duration, scale);
}

/// <summary>Brings an object to the place, turn and size of another.</summary>
[Scripted]
public sealed class TweenTransform : Tweener
{
    /// <summary>Where it begins; without one, where the object is.</summary>
    public Node? from { get; set; }
    public Node? to { get; set; }
    /// <summary>At the end it hangs below the other.</summary>
    public bool parentWhenFinished { get; set; }
    (Vector3 Place, Quaternion Turn, Vector3 Size)? own;

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (!to.IsAlive()) return;
        own ??= (Node.Position, Node.Rotation, Node.LocalScale);
        var start = from is { IsAlive: true } other ? (Place: other.Position, Turn: other.Rotation, Size: other.LocalScale) : own.Value;
        (Node.Position, Node.Rotation, Node.LocalScale) = (Vector3.Lerp(start.Place, to.Position, factor),
            Quaternion.Slerp(start.Turn, to.Rotation, factor), Vector3.Lerp(start.Size, to.LocalScale, factor));
        if (isFinished && parentWhenFinished) Node.SetParent(to);
    }
    public static TweenTransform Begin(Node go, float duration, Node to) => Begin(go, duration, null, to);
    public static TweenTransform Begin(Node go, float duration, Node? from, Node to)
    {
        var tween = Begin<TweenTransform>(go, duration);
        (tween.from, tween.to, tween.own) = (from, to, null);
        tween.Arrive();
        return tween;
    }
}
