namespace Velmora.Art;

/// <summary>Plays single notes. The same note is made once and used again.</summary>
sealed class Instruments(int rate)
{
    public const string Pitched = "harp|lute|bass|flute|whistle|concertina|fiddle|strings|horn|bell",
        Drums = "drum|tap|shaker|clap|tom|cymbal";

    readonly Dictionary<(string, float, int), float[]> made = [];

    /// <summary>The samples of a note, with its ringing on after the given length.</summary>
    public float[] Note(string instrument, float pitch, float seconds)
    {
        var key = (instrument, pitch, (int)(seconds * 100));
        if (!made.TryGetValue(key, out var samples)) made[key] = samples = Make(instrument, pitch, seconds);
        return samples;
    }

    float[] Make(string instrument, float pitch, float seconds) => instrument switch
    {
        "harp" => Pluck(pitch, Math.Max(seconds, 1.8f), 0.5f, 0.996f),
        "lute" => Pluck(pitch, Math.Min(seconds + 0.25f, 1.2f), 0.85f, 0.992f),
        "bass" => Pluck(pitch, seconds + 0.15f, 0.25f, 0.997f),
        "flute" => Blow(pitch, seconds, [1, 0.22f, 0.08f, 0.02f], 0.07f, 0.10f, 5.2f, 0.004f, 0.035f),
        "whistle" => Blow(pitch, seconds, [1, 0.08f, 0.12f], 0.03f, 0.06f, 5.8f, 0.003f, 0.02f),
        "concertina" => Blow(pitch, seconds, [0.8f, 0.55f, 0.5f, 0.28f, 0.22f, 0.12f, 0.08f], 0.03f, 0.06f, 0, 0, 0.004f, 0.0045f),
        "fiddle" => Blow(pitch, seconds, [1, 0.55f, 0.38f, 0.26f, 0.2f, 0.13f, 0.09f, 0.06f], 0.06f, 0.09f, 5.6f, 0.005f, 0.01f),
        "strings" => Blow(pitch, seconds, [1, 0.45f, 0.25f, 0.14f, 0.08f], 0.32f, 0.45f, 0, 0, 0.006f, 0.004f),
        "horn" => Blow(pitch, seconds, [0.75f, 0.7f, 0.5f, 0.32f, 0.18f, 0.1f, 0.05f], 0.05f, 0.12f, 4.8f, 0.002f, 0.006f),
        "bell" => Ring(pitch, [(1, 1, 1.6f), (2.76f, 0.35f, 0.6f), (5.4f, 0.15f, 0.25f)], 0),
        "drum" => Ring(70, [(1, 1, 0.32f), (1.6f, 0.4f, 0.12f)], 0.12f, 1.7f),
        "tom" => Ring(115, [(1, 1, 0.26f), (1.5f, 0.4f, 0.1f)], 0.15f, 1.5f),
        "tap" => Ring(820, [(1, 0.6f, 0.03f), (1.6f, 0.3f, 0.02f)], 0.35f),
        "clap" => Hiss(0.13f, 0.9f, 0.35f),
        "shaker" => Hiss(0.05f, 0.5f, 0.85f),
        "cymbal" => Hiss(1.1f, 0.4f, 0.8f),
        _ => throw new KeyNotFoundException($"there is no instrument '{instrument}'"),
    };

    /// <summary>A string: a burst of noise runs around a loop as long as one wave and gets duller each time.</summary>
    float[] Pluck(float pitch, float seconds, float bright, float keep)
    {
        var samples = new float[(int)(seconds * rate)];
        var random = new Random((int)pitch);
        // The averaging below shortens the loop by half a sample.
        var length = rate / pitch + 0.5f;
        var line = new float[(int)(length - 0.1f)];
        float dull = 0;
        for (var i = 0; i < line.Length; i++) line[i] = dull += (random.NextSingle() * 2 - 1 - dull) * bright;
        // A string swings around its place of rest, always equally wide.
        var middle = line.Average();
        var wide = line.Max(value => Math.Abs(value - middle));
        for (var i = 0; i < line.Length; i++) line[i] = (line[i] - middle) / wide;
        // The loop holds whole samples; a small filter delays by the rest, so that high notes stay in tune.
        float rest = length - line.Length, tune = (1 - rest) / (1 + rest), before = 0, tuned = 0;
        var at = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            var next = at + 1 >= line.Length ? 0 : at + 1;
            var soft = (line[at] + line[next]) * 0.5f * keep;
            tuned = tune * (soft - tuned) + before;
            before = soft;
            samples[i] = line[at] * Fade(i, samples.Length, 0.06f);
            line[at] = tuned;
            at = next;
        }
        return samples;
    }

    /// <summary>Wind and bow: steady overtones that swell, tremble and fade.</summary>
    float[] Blow(float pitch, float seconds, float[] overtones, float rise, float fall, float tremble, float depth,
        float breath, float beside = 0)
    {
        var samples = new float[(int)((seconds + fall) * rate)];
        var random = new Random((int)pitch);
        float air = 0;
        for (var voice = 0; voice < (beside > 0 ? 2 : 1); voice++)
        {
            var turn = voice * 0.37f;
            var tone = pitch * (1 + beside * (voice - 0.5f) * (beside > 0 ? 2 : 0));
            for (var i = 0; i < samples.Length; i++)
            {
                var time = i / (float)rate;
                turn += tone * (1 + depth * Math.Min(1, time * 3) * MathF.Sin(MathF.Tau * tremble * time)) / rate;
                turn -= (int)turn;
                float sum = 0;
                for (var k = 0; k < overtones.Length && tone * (k + 1) < rate * 0.45f; k++)
                    sum += overtones[k] * MathF.Sin(MathF.Tau * turn * (k + 1));
                air += (random.NextSingle() * 2 - 1 - air) * 0.4f;
                var loud = Math.Min(1, time / rise) * Math.Clamp((seconds + fall - time) / fall, 0, 1);
                samples[i] += (sum * 0.45f + air * breath) * loud * (beside > 0 ? 0.6f : 1);
            }
        }
        return samples;
    }

    /// <summary>Bells and skins: each partial dies away in its own time; skins also fall in pitch.</summary>
    float[] Ring(float pitch, (float Pitch, float Loud, float Seconds)[] partials, float noise, float fall = 1)
    {
        var samples = new float[(int)(partials.Max(partial => partial.Seconds) * 2.2f * rate)];
        var random = new Random(3);
        foreach (var (part, loud, seconds) in partials)
        {
            float turn = 0;
            for (var i = 0; i < samples.Length; i++)
            {
                var time = i / (float)rate;
                turn += pitch * part * (1 + (fall - 1) * MathF.Exp(-time * 30)) / rate;
                samples[i] += loud * MathF.Sin(MathF.Tau * turn) * MathF.Exp(-3 * time / seconds) * Fade(i, samples.Length, 0.02f);
            }
        }
        for (var i = 0; i < samples.Length; i++) samples[i] += (random.NextSingle() * 2 - 1) * noise * MathF.Exp(-i * 90f / rate);
        return samples;
    }

    /// <summary>Beads, hands and brass: noise without its low part.</summary>
    float[] Hiss(float seconds, float loud, float bright)
    {
        var samples = new float[(int)(seconds * 1.5f * rate)];
        var random = new Random(5);
        float low = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            var noise = random.NextSingle() * 2 - 1;
            low += (noise - low) * bright;
            samples[i] = (noise - low) * Math.Min(1, i / (0.004f * rate)) * MathF.Exp(-4f * i / (seconds * rate));
        }
        var peak = samples.Max();
        for (var i = 0; i < samples.Length; i++) samples[i] *= loud / peak;
        return samples;
    }

    float Fade(int i, int length, float seconds) => Math.Min(1, (length - i) / (seconds * rate));
}
