using System.Numerics;

namespace Velmora.Game;

/// <summary>Shakes its node about the place where it was switched on, less with each cycle.</summary>
public sealed class Shake : Component
{
    public delegate void OnShakeStopCallback(Shake shake);

    float currentTime;
    int curCycle;
    Vector3 startPosition, startAngles;

    /// <summary>How far it goes, in metres and in degrees.</summary>
    public Vector3 positionShake { get; set; }
    public Vector3 angleShake { get; set; }
    public float cycleTime { get; set; } = 0.2f;
    public int cycleCount { get; set; } = 6;
    /// <summary>Above 0 it takes the place of the count, rounded.</summary>
    public float fCycleCount { get; set; }
    /// <summary>It doesn't become less.</summary>
    public bool fixShake { get; set; }
    public bool unscaleTime { get; set; }
    /// <summary>To both sides instead of one.</summary>
    public bool bothDir { get; set; } = true;
    public bool autoDisable { get; set; }
    /// <summary>Called at its end, in place of going back to where it began.</summary>
    public OnShakeStopCallback? onShakeStopCb { get; set; }

    /// <summary>Begins anew, about the same place if it is still under way.</summary>
    public void Restart()
    {
        if (!Enabled) { Enabled = true; return; }
        Begin();
        PutBack();
    }

    protected override void OnEnabled()
    {
        (startPosition, startAngles) = (Node.LocalPosition, Node.LocalAngles);
        Begin();
    }
    void Begin()
    {
        (currentTime, curCycle) = (0, 0);
        if (fCycleCount > 0) cycleCount = QivHelper.Round(fCycleCount);
    }
    void PutBack() => (Node.LocalPosition, Node.LocalAngles) = (startPosition, startAngles);
    protected override void OnDisabled() { if (onShakeStopCb is null) PutBack(); else onShakeStopCb(this); }

    protected override void OnFrame()
    {
        if (curCycle >= cycleCount) { if (autoDisable) Enabled = false; return; }
        currentTime += unscaleTime ? Clock.RealDelta : Clock.Delta;
        for (; currentTime >= cycleTime; currentTime -= cycleTime)
            if (++curCycle >= cycleCount) { PutBack(); return; }
        var left = fixShake ? 1 : (cycleCount - curCycle) / (float)cycleCount;
        var swing = left * MathF.Sin(currentTime * (bothDir ? MathF.Tau : MathF.PI) / cycleTime);
        if (positionShake != Vector3.Zero) Node.LocalPosition = startPosition + positionShake * swing;
        if (angleShake != Vector3.Zero) Node.LocalAngles = startAngles + angleShake * swing;
    }
}
