namespace Velmora.Art;

/// <summary>Short sounds from recipes: layers of tones and noise, each with its moment, length, pitch and volume.</summary>
public static class EffectMaker
{
    const int Rate = 22050;

    static readonly Vocabulary words = new("""
        tone = sine|soft|reed|metal|wood, number
        noise = number
        echo room loud = number
        """);

    /// <summary>
    /// "tone = kind, start, length, pitch at first, pitch at last, volume, rise"; noise has no kind and its pitches are the
    /// middle of the band that is heard. Times in seconds, pitches in Hertz. "loud = 0.3" is for what goes on behind others, or comes in
    /// numbers.
    /// </summary>
    public static Wave Make(Recipe recipe)
    {
        words.Check(recipe);
        var layers = recipe.Each("tone").Select(line => new Layer(line, "tone", 1))
            .Concat(recipe.Each("noise").Select(line => new Layer(line, "noise", 0))).ToList();
        if (layers.Count == 0) throw recipe.Wrong("tone", "a sound needs at least one tone or noise");
        var echo = recipe.Number("echo", 0);
        var room = recipe.Number("room", 0);
        var wave = new Wave(Rate, layers.Max(layer => layer.Start + layer.Length) + echo * 3 + (room > 0 ? 0.4 : 0) + 0.02);
        var random = new Random(1);
        foreach (var layer in layers)
        {
            var samples = layer.Kind.Length == 0 ? Noise(layer, random) : Tone(layer);
            wave.Add(samples, layer.Start, layer.Volume);
            for (var i = 1; echo > 0 && i <= 3; i++)
                wave.Add(samples, layer.Start + echo * i, layer.Volume * MathF.Pow(recipe.Number("echo", 0.4f, 1), i));
        }
        wave.Room(room);
        wave.Level(0.16f * recipe.Number("loud", 1));
        return wave;
    }

    sealed class Layer(Recipe line, string name, int first)
    {
        public readonly string Kind = first == 0 ? "" : line.Word(name, "sine");
        public readonly float Start = line.Number(name, 0, first), Length = line.Number(name, 0.1f, first + 1),
            From = line.Number(name, 440, first + 2),
            To = line.Number(name, line.Number(name, 440, first + 2), first + 3), Volume = line.Number(name, 1, first + 4),
            Rise = line.Number(name, 0.002f, first + 5);

        /// <summary>Rises, then dies away.</summary>
        public float Envelope(float time) => time < Rise ? time / Rise : MathF.Exp(-5 * (time - Rise) / (Length - Rise));
        public float Pitch(float time) => From * MathF.Pow(To / From, time / Length);
        public int Samples => (int)(Length * Rate);
    }

    static float[] Tone(Layer layer)
    {
        // Overtones by kind: their pitch and strength.
        (float Pitch, float Strength)[] parts = layer.Kind switch
        {
            "soft" => [(1, 1), (2, 0.25f), (3, 0.08f)],
            "reed" => [(1, 1), (2, 0.6f), (3, 0.5f), (4, 0.3f), (5, 0.25f), (7, 0.12f)],
            "metal" => [(1, 1), (2.76f, 0.6f), (5.4f, 0.35f), (8.93f, 0.2f)],
            "wood" => [(1, 1), (2.57f, 0.4f), (4.1f, 0.15f)],
            _ => [(1, 1)],
        };
        var samples = new float[layer.Samples];
        var turn = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var time = i / (float)Rate;
            turn += layer.Pitch(time) / Rate;
            foreach (var (pitch, strength) in parts)
                if (layer.From * pitch < Rate / 2) samples[i] += strength * MathF.Sin(MathF.Tau * turn * pitch);
            samples[i] *= layer.Envelope(time);
        }
        return samples;
    }

    static float[] Noise(Layer layer, Random random)
    {
        var samples = new float[layer.Samples];
        float low = 0, band = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            var time = i / (float)Rate;
            // A filter that lets pass what lies around the pitch.
            var cut = 2 * MathF.Sin(MathF.PI * Math.Min(layer.Pitch(time), Rate / 6) / Rate);
            low += cut * band;
            band += cut * (random.NextSingle() * 2 - 1 - low - 0.7f * band);
            samples[i] = band * 2 * layer.Envelope(time);
        }
        return samples;
    }
}
