using Velmora.Art;

namespace Velmora.Tests;

/// <summary>Nobody listens to every voice, so they are measured.</summary>
public sealed class VoiceTests
{
    static readonly int[] moments = [Voices.arrival, Voices.tap, Voices.victory, Voices.ultimate];

    [Fact]
    public void EveryHeroIsHeardAndKnownByHisVoice()
    {
        const float cut = 0.98f, loudest = 0.32f, softest = 0.12f, tooAlike = 0.93f;
        var heroes = Repository.Own.Files("figures", "9*.txt").Where(file => Content.Name(file) != "9000").ToArray();
        var voices = heroes.AsParallel().AsOrdered().Select(file =>
        {
            var (name, who) = (Content.Name(file), Repository.Own.Recipe(file));
            return (Name: name, Said: Array.ConvertAll(moments, moment => Voices.Say(who, int.Parse(name), moment)));
        }).ToArray();
        Assert.NotEmpty(voices);
        var wrong = new List<string>();
        foreach (var (name, said) in voices)
            foreach (var (moment, wave) in moments.Zip(said))
            {
                var (seconds, peak, loudness) = (wave.Length / (float)wave.Rate, wave.Channels[0].Max(Math.Abs), wave.Loudness);
                if (seconds is < 0.7f or > 2 || peak > cut || loudness is < softest or > loudest)
                    wrong.Add($"{name}_{moment}: {seconds:0.00} s, up to {peak:0.00}, {loudness:0.00} loud");
            }
        var sounds = voices.AsParallel().AsOrdered().Select(voice => (voice.Name, Tones: Tones(voice.Said[0]))).ToArray();
        for (var i = 0; i < sounds.Length; i++)
            for (var j = 0; j < i; j++)
                if (Alike(sounds[i].Tones, sounds[j].Tones) is var alike and > tooAlike)
                    wrong.Add($"{sounds[j].Name} and {sounds[i].Name} sound alike: {alike:0.00}");
        Repository.None(wrong);
    }

    /// <summary>How much of each tone is heard in each tenth of a second.</summary>
    static float[] Tones(Wave wave)
    {
        const int parts = 12, tones = 36, lowest = 90, inOctave = 7;
        var (samples, each) = (wave.Channels[0], wave.Rate / 10);
        var heard = new float[parts * tones];
        for (var at = 0; at < heard.Length; at++)
        {
            var (part, step, a, b) = (at / tones, MathF.Tau * lowest * MathF.Pow(2, at % tones / (float)inOctave) / wave.Rate, 0f, 0f);
            for (var i = part * each; i < Math.Min((part + 1) * each, samples.Length); i++)
            {
                a += samples[i] * MathF.Cos(step * i);
                b += samples[i] * MathF.Sin(step * i);
            }
            // Soft tones tell voices apart as well.
            heard[at] = MathF.Pow(a * a + b * b, 0.25f);
        }
        return heard;
    }

    static float Alike(float[] a, float[] b) => a.Zip(b, (x, y) => x * y).Sum() / MathF.Sqrt(a.Sum(x => x * x) * b.Sum(x => x * x));
}
