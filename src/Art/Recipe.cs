using System.Globalization;

namespace Velmora.Art;

/// <summary>
/// A small text file of lines "name = value, value, ...". Lines starting with # are comments.
/// A missing line means the default, so a recipe only says what is special.
/// </summary>
public sealed class Recipe
{
    sealed record Line(string Name, string[] Values, int Number);

    readonly List<Line> lines = [];
    string source = "recipe";
    Recipe? usual;

    /// <param name="source">Names the file in messages.</param>
    public static Recipe Parse(string text, string source = "recipe")
    {
        var recipe = new Recipe { source = source };
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var line = raw.Trim();
            if (line.Length == 0 || line[0] == '#') continue;
            var equals = line.IndexOf('=');
            if (equals < 0) throw new FormatException($"{source}, line {number}: there is no '=' in '{line}'");
            recipe.lines.Add(new(line[..equals].Trim(), line[(equals + 1)..].Split(',', StringSplitOptions.TrimEntries), number));
        }
        return recipe;
    }

    public static Recipe Load(string path) => Parse(File.ReadAllText(path), path);

    /// <summary>Every line of a name that may occur more than once, each as a recipe of its own.</summary>
    public IEnumerable<Recipe> Each(string name) =>
        lines.Where(line => line.Name == name).Select(line => new Recipe { source = source, lines = { line } });

    /// <summary>Every line, as a recipe of its own.</summary>
    public IEnumerable<(string Name, Recipe Line)> Steps =>
        lines.Select(line => (line.Name, new Recipe { source = source, lines = { line } }));

    /// <summary>All lines with their names and values, in order.</summary>
    public IEnumerable<(string Name, string[] Values)> Lines => lines.Select(line => (line.Name, line.Values));

    public bool Has(string name) => Find(name) is not null;

    /// <summary>All values of a line that has to be there.</summary>
    public string[] Values(string name) => Find(name)?.Values ?? throw Wrong(name, $"there is no line \"{name}\"");

    public bool Lists(string name, string word) => Find(name)?.Values.Contains(word) == true;

    public string Word(string name, string fallback, int position = 0) =>
        Find(name) is { } line && position < line.Values.Length && line.Values[position].Length > 0 ? line.Values[position] : fallback;

    public float Number(string name, float fallback, int position = 0)
    {
        var word = Word(name, "", position);
        if (word.Length == 0) return fallback;
        return float.TryParse(word, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value) ? value
            : throw Wrong(name, position, "a number");
    }

    /// <summary>The colour that stands in the recipe, or else the usual one of its kind.</summary>
    public Paint Dye(string name, int position = 1) =>
        Word(name, "", position).Length > 0 || usual is null ? Colour(name, 0, position) : usual.Colour(name, 0, position);

    /// <summary>A colour, written as six hexadecimal digits.</summary>
    public Paint Colour(string name, uint fallback, int position)
    {
        var word = Word(name, "", position);
        if (word.Length == 0) return Paint.Hex(fallback);
        return word.Length == 6 && uint.TryParse(word, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var rgb)
            ? Paint.Hex(rgb) : throw Wrong(name, position, "a colour of six hexadecimal digits");
    }

    internal void Complete(Recipe with) => usual = with;

    /// <summary>The failure of one value, with file, line and field.</summary>
    public FormatException Wrong(string name, int position, string wanted) =>
        Wrong(name, $"{(position > 0 ? $"value {position + 1} of " : "")}{name} should be {wanted} and is '{Word(name, "", position)}'");

    public FormatException Wrong(string name, string problem) =>
        new($"{source}{(Find(name) is { } line ? $", line {line.Number}" : "")}: {problem}");

    // A line written twice counts as it stands last.
    Line? Find(string name) => lines.FindLast(line => line.Name == name);
}
