using System.Text.RegularExpressions;

namespace Velmora.Art;

/// <summary>
/// Music from recipes. Sections have chords, one for each bar, and a melody such as "d5*2 f#5 a5 | -*3": notes with their
/// length in units and pauses. "form" says in which order the sections follow; "play" gives each instrument its part:
/// "play = flute, melody, volume, place, 2 4", where the last numbers are the places in the form where it plays.
/// </summary>
public static partial class MusicMaker
{
    const int Rate = 22050;

    static readonly Vocabulary words = new($"""
        tempo beats units room tail = number
        form chords melody = text
        play = {Instruments.Pitched}|{Instruments.Drums}, text, number, number, text
        """);

    [GeneratedRegex(@"^([a-g])([#b]?)(\d)?$")]
    private static partial Regex NoteName();
    [GeneratedRegex("^([A-G])([#b]?)(m|7|m7|sus)?$")]
    private static partial Regex ChordName();

    sealed record Section(int[][] Chords, List<(int Note, int At, int Length)> Melody);

    public static Wave Make(Recipe recipe)
    {
        words.Check(recipe);
        float beat = 60 / recipe.Number("tempo", 100);
        int beats = (int)recipe.Number("beats", 4), units = (int)recipe.Number("units", 2), bar = beats * units;
        var sections = recipe.Each("chords").ToDictionary(line => line.Word("chords", ""), line => ReadSection(recipe, line, bar));
        var form = recipe.Word("form", "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (form.FirstOrDefault(name => !sections.ContainsKey(name)) is { } missing)
            throw recipe.Wrong("form", $"section '{missing}' has no chords");

        float unit = beat / units, tail = recipe.Number("tail", 0);
        var wave = new Wave(Rate, form.Sum(name => sections[name].Chords.Length) * bar * unit + tail, 2);
        var instruments = new Instruments(Rate);
        var random = new Random(7);
        foreach (var play in recipe.Each("play"))
        {
            var (name, part, volume, side) = (play.Word("play", ""), play.Word("play", "melody", 1), play.Number("play", 0.5f, 2),
                play.Number("play", 0, 3));
            var places = play.Word("play", "", 4).Split(' ', StringSplitOptions.RemoveEmptyEntries);
            float start = 0;
            for (var place = 1; place <= form.Length; place++)
            {
                var section = sections[form[place - 1]];
                if (places.Length == 0 || places.Contains(place.ToString()))
                    foreach (var (note, at, length, loud) in Notes(part, section, beats, units, play))
                    {
                        // Nobody plays exactly on time or always equally loud.
                        var human = 0.006f * random.NextSingle();
                        var samples = instruments.Note(name, note == 0 ? 0 : 440 * MathF.Pow(2, (note - 69) / 12f), length * unit * 0.96f);
                        wave.Add(samples, start + at * unit + human, volume * loud * (0.9f + 0.2f * random.NextSingle()) * 0.3f, side);
                    }
                start += section.Chords.Length * bar * unit;
            }
        }
        wave.Room(recipe.Number("room", 0.3f));
        wave.Level(0.21f);
        return wave;
    }

    /// <summary>What an instrument plays in a section: the melody, or a figure over the chords, or a rhythm such as "x--x--x-".</summary>
    static IEnumerable<(int Note, float At, float Length, float Loud)> Notes(string part, Section section, int beats,
        int units, Recipe play)
    {
        var bar = beats * units;
        if (part is "melody" or "low" or "high")
        {
            foreach (var (note, at, length) in section.Melody)
                yield return (note + part switch { "low" => -12, "high" => 12, _ => 0 }, at, length, at % bar == 0 ? 1.1f : 1);
            yield break;
        }
        if (part == "second")
        {
            // The nearest note of the chord that lies at least a third below.
            foreach (var (note, at, length) in section.Melody)
            {
                var chord = section.Chords[at / bar];
                var below = Enumerable.Range(3, 9).Select(step => note - step)
                    .FirstOrDefault(lower => chord.Any(tone => (lower - tone) % 12 == 0), note - 12);
                yield return (below, at, length, 0.8f);
            }
            yield break;
        }
        for (var i = 0; i < section.Chords.Length; i++)
        {
            var chord = section.Chords[i];
            var at = i * bar;
            switch (part)
            {
                case "bass":
                    yield return (chord[0] - 12, at, units * Math.Min(2, beats), 1);
                    if (beats > 2) yield return (beats == 3 ? chord[2] - 12 : chord[2] - 24, at + units * 2, units * (beats - 2), 0.8f);
                    break;
                case "drive":
                    for (var step = 0; step < bar; step++)
                        yield return (chord[0] - 12 + (step % 4 == 3 ? 12 : 0), at + step, 0.8f, step % units == 0 ? 1 : 0.7f);
                    break;
                case "pad":
                    foreach (var tone in chord) yield return (tone, at, bar, 0.7f);
                    break;
                case "strum":
                    for (var step = 1; step < beats; step += beats == 4 ? 2 : 1)
                        for (var k = 0; k < chord.Length; k++) yield return (chord[k] + 12, at + step * units + k * 0.04f, units, 0.7f);
                    break;
                case "arpeggio":
                    int[] way = [0, 1, 2, 3, 4, 3, 2, 1];
                    for (var step = 0; step < bar; step++)
                    {
                        var place = way[step % way.Length];
                        yield return (chord[place % chord.Length] + place / chord.Length * 12, at + step, 2, step == 0 ? 1 : 0.75f);
                    }
                    break;
                default:
                    if (part.Trim('x', 'o', '-').Length > 0) throw play.Wrong("play", 1,
                        "melody, low, high, second, bass, drive, pad, strum, arpeggio or a rhythm of x, o and -");
                    for (var step = 0; step < part.Length; step++)
                        if (part[step] != '-') yield return (0, at + step * bar / (float)part.Length, 1, part[step] == 'x' ? 1 : 0.5f);
                    break;
            }
        }
    }

    static Section ReadSection(Recipe recipe, Recipe line, int bar)
    {
        var name = line.Word("chords", "");
        var chords = line.Word("chords", "", 1).Split([' ', '|'], StringSplitOptions.RemoveEmptyEntries)
            .Select(word => Chord(line, word)).ToArray();
        var melody = new List<(int, int, int)>();
        var at = 0;
        if (recipe.Each("melody").FirstOrDefault(found => found.Word("melody", "") == name) is { } tune)
            foreach (var word in tune.Word("melody", "", 1).Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                if (word == "|")
                {
                    if (at % bar != 0)
                        throw tune.Wrong("melody", $"bar {at / bar + 1} of section {name} has {at % bar} units in place of {bar}");
                    continue;
                }
                var parts = word.Split('*');
                var length = parts.Length > 1 && int.TryParse(parts[1], out var given) ? given : 1;
                if (parts[0] != "-") melody.Add((Note(tune, parts[0]), at, length));
                at += length;
            }
        if (at > 0 && at != chords.Length * bar)
            throw recipe.Wrong("melody", $"section {name} has {chords.Length} bars of chords and {at / (float)bar} of melody");
        return new(chords, melody);
    }

    static int Tone(string letter, string sign) =>
        "C D EF G A B".IndexOf(char.ToUpperInvariant(letter[0])) + (sign == "#" ? 1 : sign == "b" ? -1 : 0);

    static int Note(Recipe line, string word)
    {
        var match = NoteName().Match(word);
        if (!match.Success) throw line.Wrong("melody", $"'{word}' is no note; a note is a letter from a to g, # or b, and an octave: f#5");
        return 12 + (match.Groups[3].Length > 0 ? match.Groups[3].Value[0] - '0' : 4) * 12
            + Tone(match.Groups[1].Value, match.Groups[2].Value);
    }

    /// <summary>Root, third and fifth around the octave below the middle.</summary>
    static int[] Chord(Recipe line, string word)
    {
        var match = ChordName().Match(word);
        if (!match.Success) throw line.Wrong("chords", $"'{word}' is no chord; chords are written G, Em, F#m, D7 or Asus");
        var root = 48 + Tone(match.Groups[1].Value, match.Groups[2].Value);
        if (root > 55) root -= 12;
        return match.Groups[3].Value switch
        {
            "m" => [root, root + 3, root + 7], "7" => [root, root + 4, root + 7, root + 10], "m7" => [root, root + 3, root + 7, root + 10],
            "sus" => [root, root + 5, root + 7], _ => [root, root + 4, root + 7],
        };
    }
}
