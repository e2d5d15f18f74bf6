namespace Velmora.Game;

/// <summary>When something on a node makes its sound: after a delay, once or at random intervals, and how often at most.</summary>
public abstract class SoundTimer : Component
{
    public float delayTime { get; set; }
    /// <summary>With an interval above 0 it sounds again and again.</summary>
    public float minInterval { get; set; }
    public float maxInterval { get; set; }
    /// <summary>Below 1 there is no limit.</summary>
    public int countLimit { get; set; }
    public bool repeat { get; set; }

    float waited, next;
    int count;
    protected bool MultiPlay => maxInterval > 0 || minInterval > 0;

    protected override void OnEnabled() => (waited, next, count) = (0, 0, 0);
    protected override void OnFrame() => CheckSound();

    protected void CheckSound()
    {
        if (waited < delayTime) { waited += Clock.Delta; return; }
        if (MultiPlay ? countLimit >= 1 && count >= countLimit : count >= 1) return;
        if (next <= 0)
        {
            PlaySound();
            count++;
            if (minInterval < maxInterval) next = World.Platform.Random.Next(minInterval, maxInterval);
            else if (minInterval > 0) next = minInterval;
        }
        // A sound lasts as long at double speed, and goes on in a pause.
        if (next > 0) next -= Clock.RealDelta;
    }

    protected abstract void PlaySound();
}

/// <summary>Names a sound that the music manager plays for it.</summary>
[Scripted]
public sealed class NewAudioAttach : SoundTimer
{
    public string clipName { get; set; } = "";
    public string clipPackageName { get; set; } = "";
    public bool playOnAwake { get; set; }
    /// <summary>The sound goes on when the object is hidden or gone.</summary>
    public bool continuePlayAfterDestroy { get; set; }
    bool sounds;

    protected override void OnCreated() { if (playOnAwake) Step(); }
    protected override void OnFrame() => Step();
    // Added by code, it gets its name after it has been created.
    void Step() { if (!string.IsNullOrWhiteSpace(clipName)) CheckSound(); }

    protected override void PlaySound()
    {
        sounds = true;
        AudioProxy.Instance.Add(clipName.Trim(), clipPackageName.Trim(), repeat && !MultiPlay);
    }

    // Only what it asked for itself is taken back. What comes again and again, such as rain, has ended by itself but for the last time,
    // and passes as slowly as it came.
    protected override void OnDisabled()
    {
        const float passing = 1.5f, atOnce = 0.15f;
        if (sounds && !continuePlayAfterDestroy) AudioProxy.Instance.Cancel(clipName.Trim(), MultiPlay ? passing : atOnce);
        sounds = false;
    }
}

/// <summary>Holds a sound itself. Where the music manager runs it stays silent, as it does in the game.</summary>
public sealed class AudioAttach : SoundTimer
{
    public Sound? clip { get; set; }

    protected override void OnFrame() { if (clip.IsAlive()) CheckSound(); }
    protected override void PlaySound()
    {
        if (MusicMgr.Instance is not null) return;
        var source = Node.Components.OfType<SoundSource>().FirstOrDefault(source => !source.IsPlaying) ?? Node.Add<SoundSource>();
        (source.Sound, source.Loop) = (clip, repeat && !MultiPlay);
        source.Play();
    }
    protected override void OnDisabled()
    {
        if (MusicMgr.Instance is null) foreach (var source in Node.Components.OfType<SoundSource>().ToArray()) source.Destroy();
    }
}
