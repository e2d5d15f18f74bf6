using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class SoundTests : IDisposable
{
    readonly World world = new();
    public void Dispose()
    {
        world.Dispose();
        SDL.SDL3.SDL_ResetHint("SDL_AUDIO_DRIVER"u8);
    }

    /// <summary>A quiet tone at 8000 samples a second.</summary>
    static Sound Tone(float seconds) => Wave(seconds, i => 1000 * MathF.Sin(i * 0.3f));
    static Sound Wave(float seconds, Func<int, float> height)
    {
        var samples = new short[(int)(8000 * seconds)];
        for (var i = 0; i < samples.Length; i++) samples[i] = (short)height(i);
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8); writer.Write(36 + samples.Length * 2); writer.Write("WAVEfmt "u8);
        writer.Write(16); writer.Write((short)1); writer.Write((short)1); writer.Write(8000); writer.Write(16000); writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8); writer.Write(samples.Length * 2);
        foreach (var sample in samples) writer.Write(sample);
        return new(file.ToArray());
    }

    void Run(double seconds) { for (var i = 0; i < Math.Round(seconds * 30); i++) world.Step(1 / 30d); }

    [Fact]
    public void ASoundEndsByTheClockWhereNothingIsHeard()
    {
        var source = new Node("music").Add(new SoundSource { Sound = Tone(1) });
        Assert.False(source.IsPlaying);
        source.Play();
        world.Clock.Scale = 0;
        Run(0.9);
        Assert.True(source.IsPlaying);
        Run(0.2);
        Assert.False(source.IsPlaying);

        source.Play();
        Run(0.5);
        source.Pitch = 0.5f;
        Run(0.9);
        Assert.True(source.IsPlaying, "half of it takes a second at half speed");
        Run(0.2);
        Assert.False(source.IsPlaying);

        source.Loop = true;
        source.Play();
        Run(5);
        Assert.True(source.IsPlaying);
        source.Node.Active = false;
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void ThirtyFiveVoicesSoundTogether()
    {
        SDL.SDL3.SDL_SetHint("SDL_AUDIO_DRIVER"u8, "dummy"u8);
        using var speaker = Speaker.Open(world);
        Assert.IsType<Speaker>(speaker);
        var (tone, node) = (Tone(0.1f), new Node("sounds"));
        var sources = Enumerable.Range(0, 35)
            .Select(i => node.Add(new SoundSource { Sound = tone, Loop = i % 2 == 0, Volume = i / 35f })).ToArray();
        foreach (var source in sources) source.Play();
        Assert.Equal(35, ((Speaker)speaker).Voices);
        for (var i = 0; i < 1000 && ((Speaker)speaker).Voices > 18; i++) { Thread.Sleep(20); world.Step(0.02); }
        Assert.Equal(18, ((Speaker)speaker).Voices);
        node.Active = false;
        world.Step(0.02);
        Assert.Equal(0, ((Speaker)speaker).Voices);
    }

    [Fact]
    public void AStoppedSoundDiesAwayWithoutAClick()
    {
        const int top = 12000;
        using var tape = new Tape(world);
        // It rises slowly and stays there.
        var source = new Node("sounds").Add(new SoundSource { Sound = Wave(60, i => Math.Min(i * 4, top)) });
        source.Play();
        tape.Until(heard => heard is [.., > top / 2]);
        source.Stop();
        var all = tape.Until(heard => heard is [.., 0]);
        Assert.InRange(all.Max(), top / 2, top);
        Assert.InRange(all.Skip(2).Zip(all, (next, last) => Math.Abs(next - last)).Max(), 1, top / 8);
    }

    [Fact]
    public void ALongFrameIsNotHeardInWhatRisesAndFalls()
    {
        const int top = 12000;
        using var tape = new Tape(world);
        var source = new Node("sounds").Add(new SoundSource { Sound = Wave(60, _ => top), Loop = true });
        source.Play(rise: 0.3f);
        tape.Until(heard => heard is [.., > top / 2], stepping: false);
        source.Stop(fall: 0.3f);
        var all = tape.Until(heard => heard is [.., 0] && heard.Max() > 0, stepping: false);
        Assert.InRange(all.Max(), top / 4, top);
        Assert.InRange(all.Skip(2).Zip(all, (next, last) => Math.Abs(next - last)).Max(), 1, top / 8);
    }

    [Fact]
    public void WhatIsStoppedWhenItHasJustEndedIsNotHeardAgain()
    {
        using var tape = new Tape(world);
        var source = new Node("sounds").Add(new SoundSource { Sound = Wave(0.2f, _ => 12000) });
        source.Play();
        // All within one long frame.
        var whole = tape.Until(heard => heard is [.., 0] && heard.Max() > 0, stepping: false).Length;
        source.Stop();
        Assert.Equal(0, tape.Until(heard => heard.Length > whole + Tape.Second / 4).Skip(whole).Max());
    }

    [Fact]
    public void APackedLoopHasNoHalt()
    {
        // Whole waves of 10 ms: its end leads into its beginning.
        var wave = new Art.Wave(22050, 0.5);
        for (var i = 0; i < wave.Length; i++) wave.Channels[0][i] = 0.5f * MathF.Sin(MathF.Tau * 100 * i / wave.Rate);
        using var tape = new Tape(world);
        new Node("music").Add(new SoundSource { Sound = new(wave.File(small: true)), Loop = true }).Play();
        var (all, low, longest) = (tape.Until(heard => heard.Length > Tape.Second), 0, 0);
        foreach (var sample in all.SkipWhile(sample => sample == 0)) longest = Math.Max(longest, low = sample > 3000 ? 0 : low + 1);
        Assert.InRange(longest, 1, Tape.Second / 100);
    }

    /// <summary>The loudspeakers, and what they would let us hear, written to a file.</summary>
    sealed class Tape : IDisposable
    {
        /// <summary>In samples of both ears.</summary>
        public const int Second = 2 * 44100;
        // Slowly: a machine that does other things for some seconds leaves no gap.
        readonly (string Name, string Value)[] hints =
            [("SDL_AUDIO_DRIVER", "disk"), ("SDL_AUDIO_DISK_OUTPUT_FILE", Path.GetTempFileName()), ("SDL_AUDIO_DISK_TIMESCALE", "3")];

        readonly World world;
        readonly IDisposable speaker;

        public Tape(World world)
        {
            Assert.SkipWhen(OperatingSystem.IsWindows(), "On Windows nobody can read what is still being written");
            this.world = world;
            foreach (var (name, value) in hints) SDL.SDL3.SDL_SetHint(name, value);
            speaker = Speaker.Open(world);
            Assert.IsType<Speaker>(speaker);
        }

        public short[] Until(Func<short[], bool> come, bool stepping = true)
        {
            var heard = Heard();
            for (var i = 0; !come(heard); heard = Heard())
            {
                Assert.True(i++ < 3000, $"After {heard.Length} samples it has still not come");
                Thread.Sleep(20);
                if (stepping) world.Step(0.02);
            }
            return heard;
        }

        short[] Heard()
        {
            using var file = new FileStream(hints[1].Value, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            var data = new byte[file.Length / 4 * 4];
            file.ReadExactly(data);
            return System.Runtime.InteropServices.MemoryMarshal.Cast<byte, short>(data.AsSpan()).ToArray();
        }

        public void Dispose()
        {
            speaker.Dispose();
            foreach (var (name, _) in hints) SDL.SDL3.SDL_ResetHint(name);
            File.Delete(hints[1].Value);
        }
    }
}
