namespace Velmora.Game;

/// <summary>Wishes of things in a scene. They are heard once everything has moved.</summary>
public sealed class AudioProxy
{
    public static AudioProxy Instance { get; } = new();

    readonly List<(string Package, string Clip)> wanted = [];
    readonly List<(string Clip, float Fall)> cancelled = [];
    ulong order;

    /// <summary>A number that grows with every wish.</summary>
    public ulong Add(string clipName, string clipPackageName, bool repeat) { wanted.Add((clipPackageName, clipName)); return ++order; }
    /// <param name="fall">Seconds in which it dies away.</param>
    public void Cancel(string clipName, float fall = 0.15f) => cancelled.Add((clipName, fall));
    internal void Clear() { wanted.Clear(); cancelled.Clear(); }

    internal void Play(MusicMgr music)
    {
        foreach (var (package, clip) in wanted) music.PlaySound(package, clip);
        foreach (var (clip, fall) in cancelled) music.TakeBack(clip, fall);
        Clear();
    }
}

/// <summary>Changes the music while it is switched on. The last change of a frame counts.</summary>
public sealed class AutoMusicSwitch : Component
{
    public string? enterMusic { get; set; }
    public string? leaveMusic { get; set; }
    internal static string? toPlayMusic;

    protected override void OnEnabled() => toPlayMusic = enterMusic;
    protected override void OnDisabled() => toPlayMusic = leaveMusic;
}

/// <summary>Plays a sound of the battle whenever it is switched on.</summary>
public sealed class AutoPlaySound : Component
{
    public string soundName { get; set; } = "";
    protected override void OnEnabled() => MusicMgr.Instance?.PlaySound(soundName);
}
