/*
 * Turns the XML of a controller into states, motions and passages. Package picks Load by asset
 * kind and extension; Load parses the text, hands the root element to Read and logs what Read
 * found wrong. Beneath Read, small parsers take the attribute texts apart and throw
 * FormatException on malformed ones, which Read turns into a problem of the child concerned, so
 * one bad state or passage is dropped and its neighbours stay.
 */
using System.Globalization;
using System.Numerics;

namespace Velmora.Engine;

/// <summary>
/// Reads controllers from XML:
/// <code>
/// &lt;controller name="toast" triggers="play">
///   &lt;state name="Hidden"/>
///   &lt;state name="Shown" length="0.4">
///     &lt;move node="Band" what="LocalScale.Y" keys="0: 0; 0.2: 1.1 out; 0.4: 1"/>
///     &lt;call at="0.4" what="OnAnimEnd" with="text"/>
///   &lt;/state>
///   &lt;go from="Hidden" to="Shown" when="play, Speed > 0.1" fade="0.1" after="1"/>
/// &lt;/controller>
/// </code>
/// A state may loop ("loops") and have a speed; "go" without "from" starts anywhere.
/// </summary>
static class ControllerReader
{
    [AssetKind(typeof(Controller), ".xml")]
    internal static Asset Load(AssetSource source)
    {
        var problems = new List<PageProblem>();
        // When no root element comes back, the result is an empty controller, not null, so the
        // caller still gets an asset.
        var controller = Element.Read(source.ToString(), new TextAsset(source.Bytes).Text, problems) is { } root
            ? Read(root, problems) : new Controller();
        foreach (var problem in problems) Journal.Warn(problem.ToString());
        return controller;
    }

    public static Controller Read(Element element, List<PageProblem> problems)
    {
        var states = new List<State>();
        var passages = new List<Passage>();
        foreach (var child in element.Children)
            try
            {
                if (child.Kind == "state") states.Add(State(child));
                else if (child.Kind == "go")
                    passages.Add(new(child["from"], child["to"] ?? "", Number(child, "fade"), Number(child, "after"),
                        [.. Split(child["when"], ',').Select(Condition)]));
                else problems.Add(child.Problem("is neither a state nor a way to go"));
            }
            catch (FormatException problem) { problems.Add(child.Problem(problem.Message)); }
        // Waits until all children are read, since a passage may stand before the state it names.
        // It only reports; the passage stays in the list. A missing "to" arrives here as an empty
        // name, and a null From means anywhere.
        foreach (var passage in passages)
            foreach (var name in (string?[])[passage.From, passage.To])
                if (name is not null && !states.Exists(state => state.Name == name))
                    problems.Add(element.Problem($"leads to \"{name}\", which is no state"));
        // When Package does the loading, it replaces this name with the file's own afterwards.
        return new()
        {
            Name = element["name"] ?? "", States = states, Passages = passages, Triggers = Split(element["triggers"], ',').ToHashSet(),
        };
    }

    static State State(Element element)
    {
        var name = element["name"] ?? throw new FormatException("needs a name");
        // Number gives 0 for a missing attribute, which would make the state stand still, hence
        // the 1 here.
        var speed = element["speed"] is null ? 1 : Number(element, "speed");
        // With a length but no children it still gets a motion, one that changes nothing but takes
        // time.
        if (element["length"] is null && element.Children.Count == 0) return new(name, null, speed);
        var tracks = new List<Track>();
        var calls = new List<MotionCall>();
        // Calls may come in any order because Motion sorts them, but ValueTrack.At walks the keys
        // as they stand, so they must be written by rising time.
        foreach (var child in element.Children)
            if (child.Kind == "move")
                tracks.Add(new ValueTrack(child["node"] ?? "", child["what"] ?? throw new FormatException("<move> needs \"what\""),
                    [.. Split(child["keys"], ';').Select(Key)]));
            else if (child.Kind == "call")
                calls.Add(new(Number(child, "at"), child["what"] ?? throw new FormatException("<call> needs \"what\""), child["with"]));
            else throw new FormatException($"cannot hold <{child.Kind}>");
        return new(name, new(name, Number(element, "length"))
        {
            Loops = element["loops"] is "true" or "yes", Tracks = tracks, Calls = calls,
        }, speed);
    }

    static string[] Split(string? text, char at) =>
        text?.Split(at, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries) ?? [];

    /// <summary>
    /// A missing attribute counts as 0; one that is present but unreadable throws.
    /// </summary>
    static float Number(Element element, string attribute) => element[attribute] is { } text ? Number(text) : 0;
    static float Number(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number
            : throw new FormatException($"\"{text}\" is no number");

    /// <summary>"0.2: 1 1 1 out": a moment, one to four numbers, and how the value gets there.</summary>
    static ValueKey Key(string text)
    {
        if (Split(text, ':') is not [var time, var rest]) throw new FormatException($"\"{text}\" is not \"time: value\"");
        var words = Split(rest, ' ');
        var ease = Ease.Linear;
        // A single word is always read as a number, so an ease needs a value before it. "0.2: 1.1
        // in-out" gives time 0.2, value (1.1, 0, 0, 0) and InOut, which shapes the stretch leading
        // up to this key.
        if (words.Length > 1 && char.IsLetter(words[^1][0]))
        {
            if (!Enum.TryParse(words[^1].Replace("-", ""), true, out ease))
                throw new FormatException($"\"{words[^1]}\" is none of {string.Join(", ", Enum.GetNames<Ease>())}");
            words = words[..^1];
        }
        var value = Vector4.Zero;
        for (var i = 0; i < Math.Min(words.Length, 4); i++) value[i] = Number(words[i]);
        return new(Number(time), value, ease);
    }

    /// <summary>"play", "!On", "Speed > 0.1", "Kind = 2".</summary>
    static Condition Condition(string text)
    {
        // Below keeps the default limit of 0.5, so "!On" holds at 0 and fails at 1; a bare name is
        // the reverse.
        if (text.StartsWith('!')) return new(text[1..], Compare.Below);
        foreach (var (sign, compare) in ((char, Compare)[])[('>', Compare.Above), ('<', Compare.Below), ('=', Compare.Is)])
            if (Split(text, sign) is [var name, var limit]) return new(name, compare, Number(limit));
        return new(text);
    }
}
