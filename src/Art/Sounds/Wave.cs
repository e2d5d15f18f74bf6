using System.Buffers.Binary;

namespace Velmora.Art;

/// <summary>Sound being made: one list of samples between -1 and 1 for each ear, or a single one.</summary>
public sealed class Wave(int rate, double seconds, int channels = 1)
{
    public int Rate => rate;
    public int Length { get; } = (int)(seconds * rate);
    public float[][] Channels { get; } = [.. Enumerable.Range(0, channels).Select(_ => new float[(int)(seconds * rate)])];

    /// <summary>
    /// Mixes in samples from a moment on; what reaches past the end begins again at the start, so that loops have no seam.
    /// </summary>
    /// <param name="place">From -1, left, to 1, right.</param>
    public void Add(ReadOnlySpan<float> samples, double at, float volume, float place = 0)
    {
        for (var channel = 0; channel < Channels.Length; channel++)
        {
            var target = Channels[channel];
            var gain = Channels.Length == 1 ? volume : volume * MathF.Sqrt((1 + (channel == 0 ? -place : place)) / 2);
            var position = (int)(at * rate) % Length;
            foreach (var sample in samples)
            {
                target[position] += sample * gain;
                if (++position == Length) position = 0;
            }
        }
    }

    /// <summary>
    /// Adds a room: several echoes that feed each other and lose their brightness. It wraps around like everything else.
    /// </summary>
    public void Room(float amount, float length = 0.8f)
    {
        if (amount <= 0) return;
        int[] delays = [1116, 1188, 1277, 1356, 1422, 1491];
        for (var channel = 0; channel < Channels.Length; channel++)
        {
            var dry = Channels[channel].ToArray();
            foreach (var delay in delays)
            {
                var line = new float[(delay + channel * 23) * rate / 44100 + 1];
                float dull = 0;
                // The first pass only fills the room, so that the end of a loop rings on in its beginning.
                for (var pass = 0; pass < 2; pass++)
                    for (int i = 0, at = 0; i < dry.Length; i++, at = at + 1 == line.Length ? 0 : at + 1)
                    {
                        var echo = line[at];
                        dull += (echo - dull) * 0.6f;
                        line[at] = dry[i] + dull * length;
                        if (pass == 1) Channels[channel][i] += echo * amount / delays.Length;
                    }
            }
        }
    }

    /// <summary>Makes it as loud as others. Peaks are rounded; those of a short blow several times, until it is dense enough.</summary>
    public void Level(float loudness)
    {
        const float highest = 0.8f, round = 1.3f;
        const int rounds = 3;
        var peak = Channels.Max(channel => channel.Max(Math.Abs));
        if (peak < 1e-6f) return;
        Each(sample => sample / peak);
        for (var i = 0; i == 0 || i < rounds && Loudness * highest < loudness; i++)
            Each(sample => MathF.Tanh(sample * round) / MathF.Tanh(round));
        var by = Math.Min(loudness / Loudness, highest);
        Each(sample => sample * by);
    }

    void Each(Func<float, float> change)
    {
        foreach (var channel in Channels) for (var i = 0; i < channel.Length; i++) channel[i] = change(channel[i]);
    }

    /// <summary>
    /// How loud it sounds at its loudest: the ear takes in almost half a second at once, little of what is low, and more of what is high.
    /// </summary>
    public float Loudness
    {
        get
        {
            var (heard, moment) = (new double[Length], (int)(0.4f * rate));
            foreach (var channel in Channels)
            {
                float low = 0, middle = 0;
                for (var i = 0; i < Length; i++)
                {
                    low += (channel[i] - low) * 0.03f;
                    middle += (channel[i] - middle) * 0.35f;
                    var ear = channel[i] - low + 0.6f * (channel[i] - middle);
                    heard[i] += ear * ear;
                }
            }
            double sum = 0, most = 0;
            for (var i = 0; i < Length; i++) most = Math.Max(most, sum += heard[i] - (i < moment ? 0 : heard[i - moment]));
            return (float)Math.Sqrt(most / moment / Channels.Length);
        }
    }

    /// <summary>A WAV file: 16 bits a sample, or 4 with <paramref name="small"/> (IMA ADPCM), which long pieces use.</summary>
    public byte[] File(bool small = false) =>
        small ? Adpcm.Write(this) : Write(1, 16, Channels.Length * 2, rate * Channels.Length * 2, [], Samples());

    byte[] Samples()
    {
        var data = new byte[Length * Channels.Length * 2];
        var at = 0;
        for (var i = 0; i < Length; i++)
            foreach (var channel in Channels)
            {
                BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(at), (short)(Math.Clamp(channel[i], -1, 1) * 32767));
                at += 2;
            }
        return data;
    }

    internal byte[] Write(short format, short bits, int block, int bytesPerSecond, ReadOnlySpan<byte> extra, byte[] data)
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        var header = 16 + (extra.Length > 0 ? 2 + extra.Length : 0);
        writer.Write("RIFF"u8);
        writer.Write(4 + 8 + header + (extra.Length > 0 ? 12 : 0) + 8 + data.Length);
        writer.Write("WAVEfmt "u8);
        writer.Write(header);
        writer.Write(format);
        writer.Write((short)Channels.Length);
        writer.Write(rate);
        writer.Write(bytesPerSecond);
        writer.Write((short)block);
        writer.Write(bits);
        if (extra.Length > 0)
        {
            writer.Write((short)extra.Length);
            writer.Write(extra);
            // Packed sound fills whole blocks; a loop must end with its last sample, not with the block.
            writer.Write("fact"u8);
            writer.Write(4);
            writer.Write(Length);
        }
        writer.Write("data"u8);
        writer.Write(data.Length);
        writer.Write(data);
        return file.ToArray();
    }
}
