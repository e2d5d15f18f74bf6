namespace Velmora.Game;

/// <summary>Lets something in a scene be heard: after a delay, once or at random intervals, and so many times at most. The music manager plays it.</summary>
[Scripted]
public sealed class NewAudioAttach : Component
{
    public string clipName { get; set; } = "";
    public string clipPackageName { get; set; } = "";
    public float delayTime { get; set; }
    /// <summary>With an interval above 0 it sounds again and again.</summary>
    public float minInterval { get; set; }
    public float maxInterval { get; set; }
    /// <summary>Below 1 there is no limit.</summary>
    public int countLimit { get; set; }
    public bool repeat { get; set; }
    public bool playOnAwake { get; set; }
    /// <summary>The sound goes on when the object is hidden or gone.</summary>
    public bool continuePlayAfterDestroy { get; set; }

    float waited, next;
    int count, open;
    bool MultiPlay => maxInterval > 0 || minInterval > 0;

    protected override void OnCreated() { if (playOnAwake) CheckSound(); }
    protected override void OnEnabled() => (waited, next, count) = (0, 0, 0);
    protected override void OnFrame() => CheckSound();

    void CheckSound()
    {
        // Added by code, it gets its name after it has been created.
        if (string.IsNullOrWhiteSpace(clipName)) return;
        if (waited < delayTime) { waited += Clock.Delta; return; }
        if (MultiPlay ? countLimit >= 1 && count >= countLimit : count >= 1) return;
        if (next <= 0)
        {
            PlaySound();
            count++;
            if (minInterval < maxInterval) next = World.Platform.Random.Next(minInterval, maxInterval); else if (minInterval > 0) next = minInterval;
        }
        if (next > 0) next -= Clock.Delta;
    }

    void PlaySound()
    {
        open++;
        AudioProxy.Instance.Add(clipName.Trim(), clipPackageName.Trim(), repeat && !MultiPlay);
    }

    // Only what it asked for itself is taken back.
    protected override void OnDisabled()
    {
        if (!continuePlayAfterDestroy) for (; open > 0; open--) AudioProxy.Instance.Cancel(clipName.Trim());
        open = 0;
    }
}
