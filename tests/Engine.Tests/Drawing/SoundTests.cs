using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class SoundTests : IDisposable
{
    readonly World world = new();
    public void Dispose() => world.Dispose();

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
        var (heard, node) = (Path.GetTempFileName(), new Node("sounds"));
        SDL.SDL3.SDL_SetHint("SDL_AUDIO_DRIVER"u8, "disk"u8);
        SDL.SDL3.SDL_SetHint("SDL_AUDIO_DISK_OUTPUT_FILE"u8, heard);
        using (Speaker.Open(world))
        {
            // It rises slowly and stays there.
            var source = node.Add(new SoundSource { Sound = Wave(60, i => Math.Min(i * 4, top)) });
            source.Play();
            node.Add(new SoundSource { Sound = Tone(1), Loop = true, Volume = 0 }).Play();
            void Wait(Func<short[], bool> until)
            {
                for (var i = 0; i < 1000 && !until(Samples()); i++) { Thread.Sleep(20); world.Step(0.02); }
            }
            Wait(samples => samples is [.., > top / 2]);
            source.Stop();
            Wait(samples => samples is [.., 0]);
        }
        // Whoever plays on may outlive the loudspeakers.
        node.Active = false;
        var all = Samples();
        File.Delete(heard);
        Assert.InRange(all.Max(), top / 2, top);
        Assert.Equal(0, all[^1]);
        Assert.InRange(all.Skip(2).Zip(all, (next, last) => Math.Abs(next - last)).Max(), 1, top / 8);

        short[] Samples()
        {
            using var file = new FileStream(heard, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            var data = new byte[file.Length / 4 * 4];
            file.ReadExactly(data);
            return System.Runtime.InteropServices.MemoryMarshal.Cast<byte, short>(data.AsSpan()).ToArray();
        }
    }
}
