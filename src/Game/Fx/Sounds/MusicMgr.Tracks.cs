using System.Collections;

namespace Velmora.Game;

// One track at a time: the old one fades out, then the new one in. Only the latest wish is ever started.
partial class MusicMgr
{
    public const string music_main_city = "Music_Maincity", music_menu = music_main_city, music_worldmap = music_main_city,
        music_login = "Music_Login",
        music_battle = "Music_BossBattle", music_seabattle = "Music_Chuan", music_seabattle_fighting = "Music_Opening_1",
        music_battle_default = "Music_fight_2",
        music_bg_auto = "AutoBgMusic", music_battle_win = "Effect_Win", music_battle_lose = "Effect_Defeat";
    const float fadeOut = 0.5f, fadeIn = 1.2f;

    readonly Dictionary<string, Sound> tracks = [];
    readonly HashSet<string> loadingTracks = [];
    SoundSource? track;
    // When the last one has died away.
    double quiet;
    Routine? change;
    (bool Loop, bool Fade) wish;
    Dictionary<string, string>? packages;

    /// <summary>The track that was asked for last.</summary>
    public string CurrentMusicName { get; private set; } = "";

    /// <summary>Loops a track. "AutoBgMusic" stands for the music of the battle that runs.</summary>
    public void PlayBGMusic(string? resName)
    {
        if (resName == music_bg_auto) resName = BattleSystemNew.Instance?.Battle?.BgMusic;
        PlayBGMusicWithLoop(resName, true);
    }

    /// <summary>What is played once, such as a fanfare, is heard from its first note.</summary>
    public void PlayBGMusicWithLoop(string? resName, bool isLoop) => Wish(resName, isLoop, fade: isLoop);

    void Wish(string? name, bool isLoop, bool fade)
    {
        if (IsSilent(name)) return;
        var playing = track?.Sound?.Name == name;
        if (name == CurrentMusicName && (playing || loadingTracks.Contains(name!) || change is { Ended: false })) return;
        CurrentMusicName = name!;
        wish = (isLoop, fade);
        // Whatever else was on its way no longer counts.
        change?.Stop();
        if (playing) return;
        if (tracks.TryGetValue(name!, out var known) && known.IsAlive) { Change(known); return; }
        if (!loadingTracks.Add(name!)) return;
        Load.Asset<Sound>(GetMusicPkgName(name!), name!).For(this, loaded =>
        {
            loadingTracks.Remove(name!);
            if (loaded is null) return;
            tracks[name!] = loaded;
            if (CurrentMusicName == name) Change(loaded);
        });
    }

    void Change(Sound next)
    {
        change?.Stop();
        change = Run(Steps(next));
    }

    IEnumerator Steps(Sound next)
    {
        Leave(fadeOut, next);
        while (!World.Speaker.Prepare(next) || Clock.Real < quiet) yield return null;
        track = music.Add(new SoundSource { Sound = next, Loop = wish.Loop, Volume = MusicVolume, Mute = MusicOff });
        track.Play(wish.Fade ? fadeIn : 0);
    }

    /// <param name="next">It may be the same piece again.</param>
    void Leave(float seconds, Sound? next)
    {
        if (track is null) return;
        var old = track.Sound!;
        track.Stop(seconds);
        track.Destroy();
        track = null;
        quiet = Clock.Real + seconds;
        if (old == next) return;
        old.Unload();
        tracks.Remove(old.Name);
    }

    /// <summary>Silence at once. The same track can be asked for again.</summary>
    public void StopAllMusic()
    {
        change?.Stop();
        Leave(0.15f, track?.Sound);
    }

    /// <summary>Which package has a track, by the list that the scripts keep.</summary>
    public string GetMusicPkgName(string musicName) { InitCfg(); return packages?.GetValueOrDefault(musicName) ?? ""; }

    public void InitCfg()
    {
        if (packages is not null || GameMgr.Instance.IfAlive()?.LuaMgr is not { } lua) return;
        packages = lua.Stated<Dictionary<string, string>>("common/CacheResource", "MusicABName");
        if (packages is null) Log.e("null Audio config");
    }

    /// <summary>Lets go of every track but the current one.</summary>
    public void CleanBGMusic()
    {
        foreach (var (name, clip) in tracks.ToArray())
            if (name != CurrentMusicName && track?.Sound != clip) { clip.Unload(); tracks.Remove(name); }
    }
}
