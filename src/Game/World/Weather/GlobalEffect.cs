namespace Velmora.Game;

/// <summary>Something that happens in a scene by itself, now and then. The scene setting beside it counts its time.</summary>
public sealed class GlobalEffect : Component
{
    public Node? effect { get; set; }
    public string sound { get; set; } = "";
    /// <summary>Times lie anywhere between their ends, not always at the lower one.</summary>
    public bool isRandom { get; set; } = true;
    public float minContinueTime { get; set; } = 3;
    public float maxContinueTime { get; set; } = 1;
    public float minInterval { get; set; }
    public float maxInterval { get; set; } = 100;
    /// <summary>How often it comes again; below 1 there is no limit.</summary>
    public int maxCount { get; set; }

    /// <summary>Seconds until it happens for the first time, later until the next.</summary>
    public float playcd { get; set; }

    float playTime;
    int playcount;
    bool playing;

    float Time(float least, float most) =>
        isRandom ? World.Platform.Random.Next(MathF.Min(least, most), MathF.Max(least, most)) : least;

    public void Play(SceneSetting scene, float seconds)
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
        // Under a page that hides the scene nobody could tell what made that sound.
        if (sound.Length > 0 && LookForCamera.Viewer is not { Enabled: false })
            scene.PushEvent(new(SceneSettingEventType.SceneSettingEventEx_Audio, sound));
        (playing, playTime) = (true, Time(minContinueTime, maxContinueTime));
    }
}
