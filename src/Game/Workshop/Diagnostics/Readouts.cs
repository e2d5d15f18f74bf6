/*
 * Two readouts that measure in OnFrame and write into a label on a ToolPanel. The particle one
 * recounts when its countdown has run out and keeps the highest count it has met. The frame one
 * passes the running time to Count each frame and shows the rate of the last finished stretch.
 * Both make their panel when enabled and destroy it when disabled.
 */
namespace Velmora.Game;

/// <summary>Counts all particles twice a second.</summary>
[Bench(65, "Particles", "How many are in the air, and the most so far")]
public sealed class ParticleReview : Component
{
    const float often = 0.5f;

    /// <summary>Where it is told.</summary>
    public Label? labView;
    ToolPanel? panel;
    float mInternalUpdate;

    public int mParticleSystemCount { get; private set; }
    public int mCurParticleCount { get; private set; }
    public int mMaxParticleCount { get; private set; }

    /// <summary>
    /// A living label that was set beforehand is used as it is. Then panel stays null, and
    /// OnDisabled leaves that label alone.
    /// </summary>
    protected override void OnEnabled() { if (!labView.IsAlive()) labView = (panel = new("Particles")).Line("", 520, 690, 500, 24); }

    protected override void OnDisabled()
    {
        if (panel is null) return;
        panel.Destroy();
        (panel, labView) = (null, null);
    }

    protected override void OnFrame()
    {
        // The countdown starts at 0 and must be below it, so the first count comes a frame after
        // the first step of time.
        if (mInternalUpdate < 0 && labView.IfAlive() is { } label)
        {
            mInternalUpdate = often;
            var systems = World.Scenes.All<Particles>().ToArray();
            (mParticleSystemCount, mCurParticleCount) = (systems.Length, systems.Sum(system => system.Count));
            mMaxParticleCount = Math.Max(mMaxParticleCount, mCurParticleCount);
            label.Text = $"PS: {mParticleSystemCount} Particles: {mCurParticleCount}, max: {mMaxParticleCount}";
        }
        mInternalUpdate -= Clock.Delta;
    }
}

/// <summary>Lets the game draw as often as it can for the rest of the run, and tells how often that is.</summary>
[Bench(66, "Frames a second", "As many as there can be, for the rest of this run")]
public sealed class FPSOnly : Component
{
    public float m_fFPSUpdateInterval = 0.5f;
    double m_dFastInterval;
    int m_iFrames;
    ToolPanel? panel;
    Label? label;

    public float m_fCurrFPS { get; private set; }

    protected override void OnEnabled() => label = (panel = new("Frames")).Line("", 520, 664, 300, 24, new(1, 0.92f, 0.016f, 1));
    protected override void OnDisabled() => panel?.Destroy();

    protected override void OnStart() => World.Platform.Device.MostFrames = 99999;

    protected override void OnFrame()
    {
        Count(Clock.Real);
        label!.Text = $"FPS:{m_fCurrFPS:f2}";
    }

    /// <summary>Another frame, at this time since the start.</summary>
    internal void Count(double now)
    {
        m_iFrames++;
        // Until the stretch is longer than the interval, the frame is only counted and the old
        // rate stands. With 0.5, 31 frames in 0.62 seconds give 50.
        if (now <= m_dFastInterval + m_fFPSUpdateInterval) return;
        m_fCurrFPS = (float)(m_iFrames / (now - m_dFastInterval));
        (m_iFrames, m_dFastInterval) = (0, now);
    }
}
