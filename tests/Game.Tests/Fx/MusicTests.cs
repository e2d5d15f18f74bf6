using System.IO.Compression;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Wire;
using Xunit;

namespace Velmora.Tests;

public class MusicTests : ResourceTest
{
    readonly MusicMgr music;
    int Sounding => music.Node.Find("MusicMgr_Sound")!.Components.OfType<SoundSource>().Count(source => source.IsPlaying);
    string? Track => music.Node.Find("MusicMgr_BgMusic")!.Components.OfType<SoundSource>()
        .LastOrDefault(source => source.IsPlaying)?.Sound?.Name;

    /// <summary>Silence of some seconds, as a WAV file.</summary>
    static byte[] Wave(float seconds)
    {
        var data = (int)(seconds * 8000);
        using var file = new MemoryStream();
        using var to = new BinaryWriter(file);
        to.Write("RIFF"u8); to.Write(36 + data); to.Write("WAVEfmt "u8); to.Write(16); to.Write((short)1); to.Write((short)1);
        to.Write(8000); to.Write(8000); to.Write((short)1); to.Write((short)8); to.Write("data"u8); to.Write(data);
        to.Write(new byte[data]);
        return file.ToArray();
    }

    void Sounds(string package, float seconds, params string[] names)
    {
        using var memory = new MemoryStream();
        using (var archive = new ZipArchive(memory, ZipArchiveMode.Create))
            foreach (var name in names) { using var entry = archive.CreateEntry(name).Open(); entry.Write(Wave(seconds)); }
        Disk.Write(Path.Combine(packages.Folder, package + Mapping.Suffix), memory.ToArray());
        packages.List(package, memory.ToArray(), names);
    }

    public MusicTests()
    {
        music = new Node("Music").Add<MusicMgr>();
        Sounds("res/fight-sound", 3, [.. Enumerable.Range(0, 45).Select(i => $"hit{i}.wav")]);
        Sounds("res/ui-sound", 3, "click.wav");
        Sounds("music", 60, "A.wav", "B.wav", "C.wav");
        Begin();
        GameMgr.Instance.LuaMgr = new(_ => "MusicABName = { A = 'music', B = 'music', C = 'music' }");
    }

    [Fact]
    public void ThirtyFiveSoundsAtOnceAndNoDoubles()
    {
        for (var i = 0; i < 45; i++) { music.PlaySound($"hit{i}"); music.PlaySound($"hit{i}"); }
        music.PlaySound("NONE");
        Until(() => Sounding == 35);
        // The others have been loaded, too, and stay silent.
        Until(() => !Operation.AnyAtWork);
        Frames();
        Assert.Equal(35, Sounding);
        music.PlayUISound("click", removeall: true, noclear: true);
        Until(() => Sounding == 1);
        music.CleanBeforeChangeScene();
        Frames();
        Assert.Equal(1, Sounding);
        Frames(120);
        Assert.Equal(0, Sounding);
    }

    [Fact]
    public void TheFirstPressInAPlaceIsHeardAtOnce()
    {
        music.CleanBeforeChangeScene();
        for (var i = 0; i < 30; i++) { Frames(); Until(() => !Operation.AnyAtWork); }
        music.PlayUISound("click");
        Assert.Equal(1, Sounding);
    }

    [Fact]
    public void TracksFadeIntoEachOther()
    {
        var ears = new Ears(World);
        World.Speaker = ears;
        music.PlayBGMusic("A");
        Until(() => Track == "A");
        Frames(10);
        music.PlayBGMusic("B");
        Until(() => Track == "B");
        // A fanfare is heard from its first note.
        music.PlayBGMusicWithLoop("A", isLoop: false);
        Until(() => Track == "A");
        Assert.Equal(["A rises in 1.2", "A falls in 0.5", "B rises in 1.2", "B falls in 0.5", "A rises in 0"],
            ears.Heard.Select(heard => heard.What));
        foreach (var fall in new[] { 1, 3 }) Assert.InRange(ears.Heard[fall + 1].At - ears.Heard[fall].At, 0.49, 0.7);
    }

    [Fact]
    public void WhatWaitsForSilenceGivesWayToWhatIsStillRead()
    {
        var ears = new Ears(World);
        World.Speaker = ears;
        music.PlayBGMusic("A");
        Until(() => Track == "A");
        music.PlayBGMusic("B");
        Until(() => Track is null);
        music.PlayBGMusic("C");
        // Time enough for the silence, hardly any for the disk.
        Frames(45);
        Until(() => Track == "C");
        Assert.DoesNotContain(ears.Heard, heard => heard.What.StartsWith('B'));
    }

    /// <summary>Notes what begins and ends, and when.</summary>
    sealed class Ears(World world) : ISpeaker
    {
        public readonly List<(string What, double At)> Heard = [];
        void Note(FormattableString what) => Heard.Add((FormattableString.Invariant(what), world.Clock.Real));
        public bool Prepare(Sound sound) => true;
        public IVoice Start(Sound sound, bool loop, float rise)
        {
            Note($"{sound.Name} rises in {rise}");
            return new Voice(fall => Note($"{sound.Name} falls in {fall}"));
        }
        public void Dispose() { }

        sealed class Voice(Action<float> stop) : IVoice
        {
            public void Change(float volume, float pitch, bool loop) { }
            public void Stop(float fall) => stop(fall);
        }
    }

    [Fact]
    public void OnlyTheLatestTrackIsHeard()
    {
        music.PlayBGMusic("A");
        Until(() => Track == "A");
        Frames(45);
        music.PlayBGMusic("B");
        music.PlayBGMusic("A");
        for (var i = 0; i < 40; i++) { Frames(); Thread.Sleep(1); }
        Assert.Equal("A", Track);
        music.PlayBGMusic("B");
        Until(() => Track == "B");
        music.PlayBGMusic("missing");
        Frames(20);
        Assert.Equal("B", Track);
        music.StopAllMusic();
        Assert.Null(Track);
        music.PlayBGMusic("B");
        Until(() => Track == "B");
    }

    [Fact]
    public void VolumeDoesNotUndoAMute()
    {
        music.PlayUISound("click");
        Until(() => Sounding == 1);
        music.MuteSound = true;
        music.SoundVolume = 0.8f;
        Assert.Equal(0.8f, World.Platform.Preferences.Get("sound_volume", 0f));
        Assert.True(music.Node.Find("MusicMgr_Sound")!.Get<SoundSource>()!.Mute);
    }

    [Fact]
    public void OfTwoThatOverlapTheLaterIsTakenBack()
    {
        music.PlaySound("hit0");
        Until(() => Sounding == 1);
        var earlier = music.Node.Find("MusicMgr_Sound")!.Get<SoundSource>()!;
        Frames(30);
        music.PlaySound("hit0");
        Assert.Equal(2, Sounding);
        AudioProxy.Instance.Cancel("hit0");
        Frames(1);
        Assert.Equal(1, Sounding);
        Assert.True(earlier.IsPlaying);
    }

    [Fact]
    public void HitsOfOneFrameSoundLikeOneHoweverLongItTakes()
    {
        music.PlaySound("hit0");
        Until(() => Sounding == 1);
        using (World.On(Phase.FixedStep, () => music.PlaySound("hit0"))) World.Step(0.1);
        Assert.Equal(2, Sounding);
    }

    [Fact]
    public void WhatSoonFollowsItsLikeIsSofter()
    {
        music.PlaySound("hit0");
        Until(() => Sounding == 1);
        foreach (var (frames, share) in new[] { (3, 0.25f), (3, 0.25f), (30, 1) })
        {
            Frames(frames);
            music.PlaySound("hit0");
            var last = music.Node.Find("MusicMgr_Sound")!.Components.OfType<SoundSource>().Last();
            Assert.Equal(music.SoundVolume * share, last.Volume, 0.05f);
        }
    }
}
