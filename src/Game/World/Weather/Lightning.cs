namespace Velmora.Game;

/// <summary>Lets lightning flicker over a scene now and then.</summary>
public sealed class RandomAmbientLighting : Component
{
    /// <summary>How long it flickers, and how long it rests.</summary>
    public float minContinueTime { get; set; }
    public float maxContinueTime { get; set; }
    public float minInterval { get; set; }
    public float maxInterval { get; set; }
    /// <summary>Flashes in a second, half as long as they could be.</summary>
    public float frequency { get; set; } = 1;
    /// <summary>What follows the first flash.</summary>
    public string sound { get; set; } = "";

    bool isPlaying, isWhite;
    float playTime, playCD, phase;

    protected override void OnEnabled() => playCD = 0;
    protected override void OnDisabled() => (isPlaying, SceneSetting.Flash) = (false, 0);

    protected override void OnFixedStep()
    {
        if (!isPlaying)
        {
            if ((playCD -= Clock.Delta) > 0) return;
            (isPlaying, isWhite, phase, playTime) = (true, false, 0, World.Platform.Random.Next(minContinueTime, maxContinueTime));
            if (sound.Length > 0) Later(0.8f, () => MusicMgr.Instance?.PlaySound(sound));
        }
        if ((phase -= Clock.Delta) <= 0) (isWhite, phase) = (!isWhite, 0.25f / MathF.Max(frequency, 0.01f));
        SceneSetting.Flash = isWhite ? 1 : 0;
        if ((playTime -= Clock.Delta) > 0) return;
        (isPlaying, playCD, SceneSetting.Flash) = (false, World.Platform.Random.Next(minInterval, maxInterval), 0);
    }
}
