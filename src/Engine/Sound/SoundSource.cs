namespace Velmora.Engine;

/// <summary>
/// Plays one sound. When it is over is told by the clock, so that it ends just the same where nothing can be heard.
/// </summary>
[Scripted]
public sealed class SoundSource : Component
{
    IVoice? voice;
    double began, length;

    public Sound? Sound { get; set; }
    public bool Loop { get; set { field = value; Change(); } }
    /// <summary>From 0 to 1.</summary>
    public float Volume { get; set { field = Math.Clamp(value, 0, 1); Change(); } } = 1;
    /// <summary>2 is an octave higher and twice as fast.</summary>
    public float Pitch { get; set { field = Math.Clamp(value, 0.05f, 20); Change(); } } = 1;
    public bool Mute { get; set { field = value; Change(); } }
    /// <summary>Plays when it is switched on.</summary>
    public bool PlaysByItself { get; set; }

    public bool IsPlaying => length > 0 && (Loop || Clock.Real - began < length);

    /// <summary>From the start, whether it plays or not.</summary>
    /// <param name="rise">Seconds in which it comes up from silence.</param>
    public void Play(float rise = 0)
    {
        Stop();
        if (!Running || Sound.IfAlive() is not { } sound) return;
        (began, length) = (Clock.Real, sound.Length / Pitch);
        voice = World.Speaker.Start(sound, Loop, rise);
        Change();
    }

    /// <param name="fall">Seconds in which it dies away: cut off in the middle of a wave, it would click.</param>
    public void Stop(float fall = 0.15f)
    {
        voice?.Stop(fall);
        (voice, length) = (null, 0);
    }

    /// <summary>Plays a sound once beside its own. Nothing can stop it.</summary>
    public void PlayOnce(Sound sound, float volume = 1)
    {
        if (!Running || !sound.IsAlive) return;
        World.Speaker.Start(sound, loop: false).Change(Mute ? 0 : Volume * volume, Pitch, loop: false);
    }

    void Change()
    {
        if (length <= 0) return;
        if (Sound is { } sound && sound.Length / Pitch is var fresh && fresh != length)
        {
            // What is left takes longer or shorter from now on.
            began = Clock.Real - (Clock.Real - began) / length * fresh;
            length = fresh;
        }
        voice?.Change(Mute ? 0 : Volume, Pitch, Loop);
    }

    protected override void OnEnabled() { if (PlaysByItself) Play(); }
    protected override void OnDisabled() => Stop();
}

/// <summary>Where the player's ears are. One at a time is enough.</summary>
public sealed class SoundListener : Component;
