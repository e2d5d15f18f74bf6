namespace Velmora.Game;

/// <summary>Something that happens in a scene by itself, now and then.</summary>
public sealed class GlobalEffect
{
    public Node? effect { get; init; }
    public string sound { get; init; } = "";
    /// <summary>Times lie anywhere between their ends, not always at the lower one.</summary>
    public bool isRandom { get; init; } = true;
    public float minContinueTime { get; init; } = 3;
    public float maxContinueTime { get; init; } = 1;
    public float minInterval { get; init; }
    public float maxInterval { get; init; } = 100;
    /// <summary>How often it comes again; below 1 there is no limit.</summary>
    public int maxCount { get; init; }
    /// <summary>Told each time when it begins.</summary>
    public Action? Begins { get; init; }

    float playcd, playTime;
    int playcount;
    bool playing;

    float Time(float least, float most) =>
        isRandom ? World.Current.Platform.Random.Next(MathF.Min(least, most), MathF.Max(least, most)) : least;

    public void Play(float seconds)
    {
        if (maxCount >= 1 && playcount > maxCount) return;
        if (playing)
        {
            if (playTime > 0) playTime -= seconds;
            if (playTime > 0) return;
            effect.IfAlive()?.Active = false;
            (playing, playcd) = (false, Time(minInterval, maxInterval));
            playcount++;
            return;
        }
        if (playcd > 0) playcd -= seconds;
        if (playcd > 0) return;
        effect.IfAlive()?.Active = true;
        if (sound.Length > 0) MusicMgr.Instance?.PlaySound(sound);
        Begins?.Invoke();
        (playing, playTime) = (true, Time(minContinueTime, maxContinueTime));
    }
}
