namespace Velmora.Art;

/// <summary>
/// What a kind of recipe may say. One line for each name: "name = value, value"; a value is "colour", "number", "text" or a choice
/// of words "one|two". The last value may repeat.
/// </summary>
public sealed class Vocabulary
{
    readonly Dictionary<string, string[][]> known = [];
    readonly Recipe usual;

    /// <param name="usual">A recipe with the colours that are meant where none are given.</param>
    public Vocabulary(string text, string usual = "")
    {
        this.usual = Recipe.Parse(usual);
        foreach (var (names, values) in Recipe.Parse(text).Lines)
            foreach (var name in names.Split(' '))
                known[name] = [.. values.Select(value => value.Split('|'))];
    }

    /// <summary>
    /// Completes the recipe with the usual colours. Throws a
    /// <see cref="FormatException"/> that names file, line
    /// and field of the first wrong word.
    /// </summary>
    public void Check(Recipe recipe)
    {
        foreach (var group in recipe.Lines.Select(line => line.Name).Distinct())
        {
            if (!known.TryGetValue(group, out var allowed))
                throw recipe.Wrong(group, $"there is no '{group}'; known are {string.Join(", ", known.Keys)}");
            foreach (var line in recipe.Each(group))
            {
                for (var i = 0; i < line.Lines.First().Values.Length; i++)
                {
                    var word = line.Word(group, "", i);
                    if (word.Length == 0) continue;
                    var choice = allowed[Math.Min(i, allowed.Length - 1)];
                    if (choice is ["text"]) continue;
                    if (choice is ["number"]) line.Number(group, 0, i);
                    else if (choice is ["colour"]) line.Colour(group, 0, i);
                    else if (!choice.Contains(word)) throw line.Wrong(group, i, $"one of {string.Join(", ", choice)}");
                }
            }
        }
        recipe.Complete(usual);
    }
}
