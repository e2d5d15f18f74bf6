namespace Velmora.ContentBuilder;

/// <summary>
/// What heroes say aloud. Each has a few syllables of his own and says them as his temper has it: on coming in, to a
/// touch, after a victory and with his ultimate; in the scenes between the chapters and in the lessons of fights a
/// syllable for each word. 9001_2 in res/herovoice is Fenna, touched, PLOT_1_1 the line with that text.
/// </summary>
public static class Voices
{
    /// <summary>The numbers of the moments are those of the written calls.</summary>
    public const int talk = 0, arrival = 1, tap = 2, victory = 3, ultimate = 5;
    const int rate = 22050;
    const string package = "res/herovoice", scenes = "config/PlotDialogue.json", teacher = "figures/9001.txt", lesson = "GUIDE_";
    /// <summary>The game asks for this lesson by a name of its own.</summary>
    const string itself = "MSG_GUIDE_SWITCH_AUTO_MODE", itselfVoice = "GuideVoice_14";

    /// <summary>How a temper speaks: syllables, seconds for each, how far apart they are, and how far the voice wanders.</summary>
    readonly record struct Temper(int Syllables, float Length, float Apart, float Wander);
    /// <summary>Two tones of the mouth by which vowels differ.</summary>
    readonly record struct Vowel(float Low, float High);

    static readonly Vowel[] vowels = [new(760, 1250), new(520, 1850), new(320, 2350), new(520, 900), new(360, 780)];

    [Maker(typeof(Voices))]
    public static IEnumerable<Job> Make(Content content)
    {
        // Heroes, and the bosses of the chapters.
        var files = content.Files("figures", "*.txt")
            .Where(file => int.Parse(Content.Name(file)) is > 9000 or > 8100 and < 8200).ToArray();
        var calls = files.SelectMany(file => new[] { arrival, tap, victory, ultimate }
            .Select(moment => One(content, file, $"{Content.Name(file)}_{moment}", moment, "")));
        if (!content.Has(scenes)) return [Job.Pack(package, files, calls)];
        var texts = content.Files("texts", "en.*json");
        var words = texts.SelectMany(file => content.Json(file).Pairs).ToLookup(text => text.Key,
            text => text.Value.Text());
        (string Name, string Text, string Who)[] lines =
        [
            .. content.Json(scenes).Elements("PlotDialogue")
                .Select(line => (line.Text("Dialog"), line.Text("Dialog"), $"figures/{line.Int("Role")}.txt")),
            .. words.Where(text => text.Key.StartsWith(lesson)).Select(text => (text.Key, text.Key, teacher)),
            (itselfVoice, itself, teacher),
        ];
        var spoken = lines.Where(line => content.Has(line.Who))
            .Select(line => One(content, line.Who, line.Name, talk, words[line.Text].FirstOrDefault("")));
        return [Job.Pack(package, [.. files, .. texts, scenes], [.. calls, .. spoken])];
    }

    static Entry One(Content content, string file, string name, int moment, string words) =>
        new(name + ".wav", () => Say(content.Recipe(file), int.Parse(Content.Name(file)), moment, words).File(small: true))
        {
            Inputs = [file], Also = $"{moment}{words}",
        };

    /// <param name="words">What he talks about, for <see cref="talk"/> alone.</param>
    public static Wave Say(Recipe who, int id, int moment, string words = "")
    {
        var temper = who.Word("manner", "proud") switch
        {
            "formal" => new Temper(4, 0.1f, 0.035f, 0.06f),
            "clever" => new(5, 0.085f, 0.01f, 0.22f),
            "bold" => new(2, 0.19f, 0.02f, 0.14f),
            "lazy" => new(2, 0.26f, 0.03f, 0.1f),
            _ => new(3, 0.14f, 0.02f, 0.12f),
        };
        var pitch = (who.Word("sex", "male") == "female" ? 215f : 128) * who.Word("build", "normal") switch
        {
            "child" => 1.55f,
            "giant" => 0.7f,
            "stocky" => 0.88f,
            "round" => 0.94f,
            "slim" => 1.06f,
            _ => 1,
        };
        const int longest = 16;
        const float breath = 0.12f;
        // His own words: the same syllables whenever he says them.
        float Own(float step) => id % 1000 * step % 1;
        var (first, second) = Math.DivRem((int)(Own(0.77f) * vowels.Length * vowels.Length), vowels.Length);
        var rough = who.Word("kind", "human") != "human";
        pitch *= 0.84f + 0.34f * Own(0.48f);
        var spoken = words.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var count = moment switch
        {
            talk => Math.Clamp(spoken.Length, 1, longest),
            tap => Math.Max(2, temper.Syllables - 1),
            _ => temper.Syllables,
        };
        var length = temper.Length * (moment == ultimate ? 1.25f : 1) * (0.85f + 0.35f * Own(0.32f));
        // Whoever talks takes breath where the sentence does.
        bool Breathes(int syllable) => syllable < spoken.Length && char.IsPunctuation(spoken[syllable][^1]);
        var wave = new Wave(rate, count * (length + temper.Apart) + Enumerable.Range(0, count).Count(Breathes) * breath + 0.75);
        var asks = words.EndsWith('?');
        for (var (i, at) = (0, 0f); i < count; at += length + temper.Apart + (Breathes(i++) ? breath : 0))
        {
            var (share, last) = (count > 1 ? i / (count - 1f) : 1, i == count - 1);
            var (from, to) = Melody(moment == talk && asks && last ? tap : moment, share, temper.Wander);
            var held = last ? moment switch { ultimate => 3, victory => 2.2f, _ => 1.4f } : 1;
            wave.Add(Syllable(pitch * from, pitch * to, length * held, vowels[(i + id) % 2 == 0 ? first : second], (id + i * 3) % 4,
                rough), at, last ? 1 : 0.85f);
        }
        wave.Room(0.12f);
        wave.Level(moment == ultimate ? 0.26f : 0.19f);
        return wave;
    }

    /// <summary>A greeting rises and falls, a question rises, a victory climbs, and an ultimate is shouted.</summary>
    static (float From, float To) Melody(int moment, float share, float wander) => moment switch
    {
        tap => (1 + wander * share, 1 + wander * (1 + share * 2.2f)),
        victory => (1 + 0.34f * share, 1.06f + 0.5f * share),
        ultimate => (1.15f + 0.3f * share, 1.3f + 0.3f * share),
        talk => (1 + wander * MathF.Sin(share * 17), 1 + wander * MathF.Sin(share * 17 + 1) - 0.08f * share),
        _ => (1 + wander * MathF.Sin(MathF.PI * share) * 2, 1 + wander * (MathF.Sin(MathF.PI * share) * 2 - share)),
    };

    /// <param name="onset">How the mouth opens: 0 softly, 1 with lips, 2 with a hiss, 3 with a hum.</param>
    static float[] Syllable(float from, float to, float seconds, Vowel vowel, int onset, bool rough)
    {
        const float highest = 5200;
        var samples = new float[(int)(seconds * rate)];
        var noise = new Random(onset);
        var turn = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var (time, share) = (i / (float)rate, i / (float)samples.Length);
            var pitch = from * MathF.Pow(to / from, share)
                * (1 + 0.012f * MathF.Sin(time * 36) + (rough ? 0.06f * MathF.Sin(time * 190) : 0));
            turn += pitch / rate;
            var open = Math.Min(1, time / (onset == 3 ? 0.07f : 0.025f));
            for (var part = 1; part * pitch < highest; part++)
            {
                var tone = part * pitch;
                // A mouth that still opens lets only low tones out.
                var strength = Near(tone, vowel.Low * (0.6f + 0.4f * open), 130) + 0.55f * open * Near(tone, vowel.High, 190)
                    + 0.16f * open * Near(tone, 2900, 320) + (part == 1 ? 0.35f : 0);
                samples[i] += strength * MathF.Sin(MathF.Tau * turn * part);
            }
            if (onset == 2 && time < 0.05f) samples[i] += (noise.NextSingle() * 2 - 1) * 0.35f * (1 - time / 0.05f);
            var rise = onset == 1 ? 0.008f : 0.03f;
            samples[i] *= Math.Min(1, time / rise) * Math.Min(1, (1 - share) / 0.35f);
        }
        return samples;
    }

    static float Near(float tone, float middle, float width)
    {
        var away = (tone - middle) / width;
        return 1 / (1 + away * away);
    }
}
