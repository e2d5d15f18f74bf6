namespace Velmora.Game;

/// <summary>Plays the music and all sounds. It lives on an object of the first scene of the game and outlives every other.</summary>
[Scripted]
public sealed partial class MusicMgr : Component
{
    const int MAX_FRAME_SOUNDS = 35;
    const string fightSounds = "res/fight-sound", pageSounds = "res/ui-sound";

    public static MusicMgr? Instance { get; private set; }

    /// <summary>A sound in the pool. Those that are kept survive a change of scene.</summary>
    sealed record Played(SoundSource Source, bool Kept, double Began);

    readonly List<Played> pool = [];
    readonly Dictionary<string, Sound> clips = [];
    // Several hits of one moment sound like one.
    readonly HashSet<string> justStarted = [];
    Node sounds = null!, music = null!;
    double tidied;
    int stepped;

    static GameSettings Settings => GameSettings.Instance;
    // Kept at once, whereas the settings wait to be saved.
    static readonly Stored<float> lastVolume = new("sound_volume", 1);
    static bool IsSilent(string? name) => string.IsNullOrEmpty(name) || name.Equals("none", StringComparison.OrdinalIgnoreCase);

    protected override void OnCreated()
    {
        Instance = this;
        Node.Need<SoundListener>();
        (music, sounds) = (new("MusicMgr_BgMusic", Node), new("MusicMgr_Sound", Node));
    }
    protected override void OnDestroyed() { if (Instance == this) Instance = null; }

    public bool MuteMusic { get => Settings.MusicMute; set { Settings.MusicMute = value; Adjust(); } }
    public bool MuteSound { get => Settings.SoundMute; set { Settings.SoundMute = value; Adjust(); } }
    /// <summary>From 0 to 1.</summary>
    public float MusicVolume { get => Settings.MusicVolume; set { Settings.MusicVolume = Math.Clamp(value, 0, 1); Adjust(); } }
    public float SoundVolume
    {
        get => lastVolume.Exists ? lastVolume.Value : Settings.SoundVolume;
        set { Settings.SoundVolume = lastVolume.Value = Math.Clamp(value, 0, 1); Adjust(); }
    }
    public void SaveSetting() => Settings.Save();

    bool SoundOff => MuteSound || SoundVolume < 0.01f;
    bool MusicOff => MuteMusic || MusicVolume < 0.01f;

    void Adjust()
    {
        foreach (var (source, _, _) in pool) (source.Volume, source.Mute) = (SoundVolume, SoundOff);
        if (track is not null) (track.Volume, track.Mute) = (MusicVolume, MusicOff);
    }

    public void PlaySound(string resName) => PlaySound(fightSounds, resName);
    /// <summary>Plays a sound once, and loads it if need be.</summary>
    public void PlaySound(string packageName, string resName) { if (MayStart(resName)) Start(packageName, resName, kept: false); }
    public void PlaySound(Sound? clip, bool removeall, bool repeat, bool noclear)
    {
        if (!clip.IsAlive()) return;
        if (removeall) RemoveAllSound();
        Begin(clip, repeat, noclear);
    }

    /// <summary>Plays a sound that has been loaded again and again.</summary>
    public void PlayRepeatSound(string resName)
    {
        if (MayStart(resName) && clips.TryGetValue(resName, out var clip)) Begin(clip, loop: true, kept: false);
    }

    /// <summary>Plays a sound of the pages.</summary>
    /// <param name="removeall">Ends all others that are not kept.</param>
    /// <param name="noclear">It goes on when the scene changes.</param>
    public void PlayUISound(string name, bool removeall = false, bool noclear = false)
    {
        if (IsSilent(name)) return;
        if (removeall) RemoveAllSound();
        Start(pageSounds, name, noclear);
    }

    /// <summary>Plays a sound outside the pool.</summary>
    /// <param name="volume">A share of the usual volume.</param>
    public SoundSource? PlayUISound(Sound? clip, float volume, bool isLoop)
    {
        if (!clip.IsAlive()) return null;
        Tidy();
        var source = sounds.Add(new SoundSource { Sound = clip, Loop = isLoop, Volume = SoundVolume * volume, Mute = SoundOff });
        source.Play();
        return source;
    }

    bool MayStart(string name) => !IsSilent(name) && pool.Count < MAX_FRAME_SOUNDS && justStarted.Add(name);

    void Start(string package, string name, bool kept)
    {
        if (clips.TryGetValue(name, out var clip) && clip.IsAlive) { Begin(clip, loop: false, kept); return; }
        if (!loading.Add(name)) return;
        Load.Asset<Sound>(package, name).For(this, loaded =>
        {
            loading.Remove(name);
            if (loaded is null) return;
            clips[name] = loaded;
            // Many may have been asked for before the first one came.
            if (package == pageSounds || pool.Count < MAX_FRAME_SOUNDS) Begin(loaded, loop: false, kept);
        });
    }
    readonly HashSet<string> loading = [];

    void Begin(Sound clip, bool loop, bool kept)
    {
        // Whatever soon follows its like is softer, or a broadside would drown all else; and a little higher or lower, as no two blows are
        // the same.
        const float apart = 0.4f, softest = 0.2f, off = 0.08f;
        var since = Clock.Real - (pool.FindLast(played => played.Source.Sound == clip)?.Began ?? -apart);
        var share = (float)Math.Clamp(since / apart, softest, 1);
        var pitch = share < 1 ? World.Platform.Random.Next(1 - off, 1 + off) : 1;
        var source = sounds.Add(new SoundSource
        {
            Sound = clip, Loop = loop, Volume = SoundVolume * share, Pitch = pitch, Mute = SoundOff,
        });
        source.Play();
        pool.Add(new(source, kept, Clock.Real));
    }

    static void End(SoundSource source) { source.Stop(); source.Destroy(); }
    void End(Predicate<Played> which)
    {
        foreach (var played in pool) if (which(played)) End(played.Source);
        pool.RemoveAll(which);
    }

    public void PreloadUISound(string[]? resAssets) => Preload(pageSounds, resAssets);
    /// <summary>The id of the load; 0 when there is nothing to load.</summary>
    public int PreloadFightSound(string[]? resAssets) => Preload(fightSounds, resAssets);

    int Preload(string package, string[]? names)
    {
        var wanted = names?.Where(name => !IsSilent(name) && !clips.ContainsKey(name)).Distinct().ToArray() ?? [];
        return wanted.Length == 0 ? 0 : ResMgr.Instance.LoadMultiAudioAsset(package, wanted, loaded =>
        {
            foreach (var clip in loaded) if (clip is not null) clips.TryAdd(clip.Name, clip);
        });
    }

    public void RemoveAllSound() => End(played => !played.Kept);
    /// <summary>Ends the first sound of that name.</summary>
    public void RemoveSound(string name) => RemoveFirst(source => source.Sound?.Name == name);
    void RemoveFirst(Predicate<SoundSource> which)
    {
        if (pool.OrderBy(played => played.Kept).FirstOrDefault(played => which(played.Source)) is not { } first) return;
        End(played => played == first);
    }

    /// <summary>Ends the sound of that name that began last. Where they overlap, the one before has nearly ended by itself.</summary>
    internal void TakeBack(string name, float fall)
    {
        if (pool.FindLast(played => played.Source.Sound?.Name == name) is not { } last) return;
        last.Source.Stop(fall);
        End(played => played == last);
    }

    void Tidy()
    {
        End(played => !played.Source.IsPlaying);
        foreach (var source in sounds.Components.OfType<SoundSource>().Where(source => !source.IsPlaying).ToArray()) source.Destroy();
    }

    // A frame that takes long, or at double speed, has several steps, whose hits would all be heard at the same moment.
    protected override void OnFixedStep()
    {
        if (stepped != Clock.Frame) justStarted.Clear();
        stepped = Clock.Frame;
    }

    protected override void OnFrame()
    {
        // A pause has no steps.
        if (Clock.Delta == 0) justStarted.Clear();
        if (Clock.Real - tidied > 1)
        {
            tidied = Clock.Real;
            Tidy();
        }
        StepRepeated(Clock.RealDelta);
    }

    protected override void OnLate()
    {
        AudioProxy.Instance.Play(this);
        if (string.IsNullOrEmpty(AutoMusicSwitch.toPlayMusic)) return;
        PlayBGMusic(AutoMusicSwitch.toPlayMusic);
        AutoMusicSwitch.toPlayMusic = null;
    }

    /// <summary>Whether nothing that is kept plays it.</summary>
    public bool CanClear(Sound clip) => !pool.Exists(played => played.Kept && played.Source.Sound == clip);

    /// <summary>Ends the sounds of a scene and lets go of what they needed.</summary>
    public void CleanFightSound()
    {
        AudioProxy.Instance.Clear();
        RemoveAllSound();
        foreach (var (name, clip) in clips.ToArray())
            if (CanClear(clip)) { clip.Unload(); clips.Remove(name); }
    }
    public void CleanBeforeChangeScene()
    {
        CleanFightSound();
        CleanBGMusic();
        // On a busy machine the first press in the next place would be heard late.
        PreloadUISound(["click"]);
    }
    public void Clean() { clips.Clear(); tracks.Clear(); }
    public static void Dispose() { Instance?.Clean(); Instance = null; }
}
