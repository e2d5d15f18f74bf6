namespace Velmora.Game;

/// <summary>Changes a property over time: once, in a loop, or back and forth. What it changes is up to the kinds below.</summary>
[Scripted]
public abstract partial class Tweener : Component
{
    [Scripted("Tweener.Method")] public enum Method { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut }
    [Scripted("Tweener.Style")] public enum Style { Once, Loop, PingPong }
    public delegate void TweenerDelegate();

    /// <summary>The one whose finished callback runs. Others that finish meanwhile keep silent.</summary>
    public static Tweener? current { get; private set; }

    public Method method { get; set; }
    public Style style { get; set; }
    /// <summary>Shapes the factor after the easing; none for a straight ramp.</summary>
    public Func<float, float>? animationCurve { get; set; }
    public bool ignoreTimeScale { get; set; }
    public float delay { get; set; }
    public float duration { get; set; } = 1;
    public bool steeperCurves { get; set; }
    /// <summary>After so many ways forth and back it ends; below 1 never.</summary>
    public int SpringCount { get; set; } = -1;
    public int tweenGroup { get; set; }
    [NotCopied] public TweenerDelegate? onFinished { get; set; }

    bool started;
    double startTime;
    float factor, passed;
    int swings, direction = 1;

    /// <summary>How much the factor changes in a second; negative on the way back.</summary>
    public float amountPerDelta => direction * (duration > 0 ? 1 / duration : 1000);
    public float tweenFactor { get => factor; set => factor = Math.Clamp(value, 0, 1); }

    protected abstract void OnUpdate(float factor, bool isFinished);
    public virtual void SetStartToCurrentValue() { }
    public virtual void SetEndToCurrentValue() { }

    public void SetOnFinished(TweenerDelegate del) => onFinished = del;

    protected override void OnStart() => Step();
    protected override void OnFrame() => Step();
    protected override void OnDisabled() => started = false;

    void Step()
    {
        var (now, delta) = ignoreTimeScale ? (Clock.Real, Clock.RealDelta) : (Clock.Now, Clock.Delta);
        if (!started) (started, startTime) = (true, now + delay);
        if (now < startTime) return;
        factor += delta * amountPerDelta;
        passed += delta;
        switch (style)
        {
            case Style.Loop:
                if (factor > 1) factor -= MathF.Floor(factor);
                Sample(factor, false);
                return;
            case Style.PingPong:
                if (factor > 1) (factor, direction) = (1 - (factor - MathF.Floor(factor)), -direction);
                else if (factor < 0) (factor, direction) = (-factor - MathF.Floor(-factor), -direction);
                if (passed >= 2 * duration) (swings, passed) = (swings + 1, 0);
                if (SpringCount < 1 || swings < SpringCount) { Sample(factor, false); return; }
                swings = 0;
                Finish();
                return;
            default:
                if (duration != 0 && factor is >= 0 and <= 1) { Sample(factor, false); return; }
                factor = Math.Clamp(factor, 0, 1);
                Sample(factor, true);
                Finish();
                return;
        }
    }

    void Finish()
    {
        Enabled = false;
        if (current is not null) return;
        current = this;
        try { onFinished?.Invoke(); }
        // One callback that fails must not silence every later one.
        finally { current = null; }
    }

    /// <summary>Applies a factor from 0 to 1, shaped by easing and curve.</summary>
    public void Sample(float factor, bool isFinished)
    {
        var value = Shape(Math.Clamp(factor, 0, 1));
        OnUpdate(animationCurve?.Invoke(value) ?? value, isFinished);
    }

    float Shape(float f)
    {
        switch (method)
        {
            case Method.EaseIn: { var v = 1 - MathF.Sin((1 - f) * (MathF.PI / 2)); return steeperCurves ? v * v : v; }
            case Method.EaseOut: { var v = MathF.Sin(f * (MathF.PI / 2)); return steeperCurves ? 1 - (1 - v) * (1 - v) : v; }
            case Method.EaseInOut:
                var whole = f - MathF.Sin(f * MathF.Tau) / MathF.Tau;
                if (!steeperCurves) return whole;
                var side = whole * 2 - 1;
                var rest = 1 - MathF.Abs(side);
                return (side < 0 ? -1 : 1) * (1 - rest * rest) * 0.5f + 0.5f;
            case Method.BounceIn: return Bounce(f);
            case Method.BounceOut: return 1 - Bounce(1 - f);
            default: return f;
        }
    }

    static float Bounce(float x) => x switch
    {
        < 0.363636f => 7.5685f * x * x,
        < 0.727272f => 7.5625f * (x - 0.545454f) * (x - 0.545454f) + 0.75f,
        < 0.90909f => 7.5625f * (x - 0.818181f) * (x - 0.818181f) + 0.9375f,
        _ => 7.5625f * (x - 0.9545454f) * (x - 0.9545454f) + 0.984375f,
    };

    public void Play() => Play(true);
    public void Play(bool forward)
    {
        direction = forward ? 1 : -1;
        Enabled = true;
        Step();
    }

    /// <summary>Turns round; at the start it always goes forwards.</summary>
    public void Toggle()
    {
        direction = factor > 0 ? -direction : 1;
        Enabled = true;
    }

    public void ResetToBeginning()
    {
        started = false;
        factor = direction < 0 ? 1 : 0;
        Sample(factor, false);
    }
    public void Reset() { if (!started) { SetStartToCurrentValue(); SetEndToCurrentValue(); } }

    /// <summary>
    /// Takes the tween of this kind from an object, or adds one, and starts it anew. Those of other groups are left alone.
    /// </summary>
    public static T Begin<T>(Node go, float duration) where T : Tweener, new()
    {
        var tween = go.Components.OfType<T>().FirstOrDefault(tween => tween.tweenGroup == 0) ?? go.Add<T>();
        (tween.started, tween.duration, tween.factor, tween.passed, tween.swings, tween.direction, tween.style, tween.animationCurve) =
            (false, duration, 0, 0, 0, 1, Style.Once, null);
        tween.Enabled = true;
        return tween;
    }

    /// <summary>Without a duration it is there at once.</summary>
    protected void Arrive()
    {
        if (duration > 0) return;
        Sample(1, true);
        Enabled = false;
    }
}
