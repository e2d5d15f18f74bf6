using System.Buffers.Binary;

namespace Velmora.Art;

/// <summary>
/// Packs sound into a quarter: each sample is stored as a step from the one before, and steps grow with the sound (IMA ADPCM).
/// </summary>
static class Adpcm
{
    const int Block = 1024;
    static readonly int[] changes = [-1, -1, -1, -1, 2, 4, 6, 8];
    static readonly int[] steps =
    [
        7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 19, 21, 23, 25, 28, 31, 34, 37, 41, 45, 50, 55, 60, 66, 73, 80, 88, 97, 107, 118, 130, 143,
        157, 173, 190, 209, 230, 253, 279, 307,
        337, 371, 408, 449, 494, 544, 598, 658, 724, 796, 876, 963, 1060, 1166, 1282, 1411, 1552, 1707, 1878, 2066, 2272, 2499, 2749, 3024,
        3327, 3660, 4026, 4428, 4871, 5358,
        5894, 6484, 7132, 7845, 8630, 9493, 10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767,
    ];

    public static byte[] Write(Wave wave)
    {
        int channels = wave.Channels.Length, block = Block * channels, each = (Block - 4) * 2 + 1;
        var blocks = (wave.Length + each - 1) / each;
        var data = new byte[blocks * block];
        var states = new (int Value, int Step)[channels];
        for (var b = 0; b < blocks; b++)
        {
            var target = data.AsSpan(b * block, block);
            for (var channel = 0; channel < channels; channel++)
            {
                // A block starts with a whole sample; then eight steps of each channel take turns.
                var samples = wave.Channels[channel];
                int Sample(int i) => (int)(Math.Clamp(samples[Math.Min(b * each + i, samples.Length - 1)], -1, 1) * 32767);
                var state = (Value: Sample(0), states[channel].Step);
                BinaryPrimitives.WriteInt16LittleEndian(target[(channel * 4)..], (short)state.Value);
                target[channel * 4 + 2] = (byte)state.Step;
                for (var i = 0; i < each - 1; i++)
                {
                    var code = Next(ref state, Sample(i + 1));
                    target[channels * 4 + i / 8 * 4 * channels + channel * 4 + i % 8 / 2] |= (byte)(code << i % 2 * 4);
                }
                states[channel] = state;
            }
        }
        Span<byte> extra = stackalloc byte[2];
        BinaryPrimitives.WriteInt16LittleEndian(extra, (short)each);
        return wave.Write(0x11, 4, block, wave.Rate * block / each, extra, data);
    }

    static int Next(ref (int Value, int Step) state, int wanted)
    {
        int step = steps[state.Step], difference = wanted - state.Value, code = 0, change = step >> 3;
        if (difference < 0) { code = 8; difference = -difference; }
        for (var bit = 4; bit > 0; bit >>= 1, step >>= 1)
        {
            if (difference < step) continue;
            code |= bit;
            difference -= step;
            change += step;
        }
        state.Value = Math.Clamp(state.Value + ((code & 8) != 0 ? -change : change), short.MinValue, short.MaxValue);
        state.Step = Math.Clamp(state.Step + changes[code & 7], 0, steps.Length - 1);
        return code;
    }
}
