/*
 * Reads the people and the balance numbers that other makers work their tables out from, and
 * throws a FormatException where a word in them isn't known. Crew.Of leads to the Crew: its
 * constructor wraps both recipes in Numbers, puts the three lists of people into People, and only
 * then checks them. Skills are held against effects.txt, so Effects has to be filled before the
 * checks run. Makers then look people up by name or by position, and build their rows with Table,
 * Steps, Item and List.
 */
namespace Velmora.ContentBuilder;

/// <summary>A file of named numbers. A name that is asked for has to be there.</summary>
sealed class Numbers(Recipe file)
{
    public IEnumerable<(string Name, string[] Values)> Lines => file.Lines;
    public bool Has(string name) => file.Has(name);
    public string[] Values(string name) => file.Values(name);
    public string Word(string name, int place = 0) => file.Word(name, "", place);
    /// <summary>
    /// Places count from 0 here but from 1 in the message. A line that is there but has an empty
    /// word at this place throws like a missing one, so 0 is never handed out for a forgotten
    /// number.
    /// </summary>
    public double this[string name, int place = 0] => Has(name) && Word(name, place).Length > 0
        ? Math.Round(file.Number(name, 0, place), 6) : throw file.Wrong(name, $"{name} needs a value {place + 1}");
    /// <summary>
    /// Cuts the fraction off where Share rounds: 2.9 gives 2.
    /// </summary>
    public int Int(string name, int place = 0) => (int)this[name, place];
    /// <summary>In the ten-thousandths of the tables.</summary>
    public static int Share(double value) => (int)Math.Round(value * 10000);
}

/// <summary>Somebody of the files of people.</summary>
sealed record Somebody(JsonValue Data, string Sort)
{
    public int Id => Data.Int("id");
    public string Name => Data.Text("name");
    public string Mark => Data.Text("mark");
    public string Kind => Data.Text("type");
    public string Row => Data.Text("position");
    public bool Magic => Data.Text("damage") == "magic";
    public bool IsHero => Sort == "heroes";
}

/// <summary>The people of the game and the numbers that their tables are worked out from.</summary>
sealed class Crew
{
    /// <summary>
    /// The words that Check lets through for heroes, capitals included.
    /// </summary>
    public static readonly string[] Marks = ["A", "S", "S+", "SS", "SSS"], Kinds = ["blade", "guard", "healer", "sailor", "gunner"],
        Rows = ["front", "middle", "back"];

    public Numbers Balance { get; }
    public Numbers Effects { get; }
    public IReadOnlyList<Somebody> People { get; }

    Crew(Content content)
    {
        Balance = new(content.Recipe("tables/crew/balance.txt"));
        Effects = new(content.Recipe("tables/crew/effects.txt"));
        // The order counts: Npc numbers a foe by his position among all who are no heroes, enemies
        // first and then bosses. With 40 enemies the first boss has position 40, and one more
        // enemy moves every boss up by one. Modes.Make also relies on enemies filling the lowest
        // positions.
        People = [.. new[] { "heroes", "enemies", "bosses" }.SelectMany(sort =>
            content.Json($"tables/crew/{sort}.json").Select(data => new Somebody(data, sort)))];
        // Enemies and bosses are checked for their skills alone, not for mark, type or position.
        foreach (var hero in People.Where(person => person.IsHero)) Check(content, hero);
        foreach (var person in People) CheckSkills(person);
    }

    /// <summary>Whom skills reach and what they do there must have a line in effects.txt.</summary>
    void CheckSkills(Somebody person)
    {
        const string aim = "at ";
        var names = Effects.Lines.Select(line => line.Name).ToArray();
        // Effects are the names above the first "at " line, less the "of ", "against " and "when "
        // ones. An effect written below that line would be refused in every skill.
        string[] does = [.. names.TakeWhile(name => !name.StartsWith(aim))
            .Where(name => !name.StartsWith("of ") && !name.StartsWith("against ") && !name.StartsWith("when "))];
        // "at front" lets a skill say "front".
        string[] reaches = [.. names.Where(name => name.StartsWith(aim)).Select(name => name[aim.Length..])];
        foreach (var skill in person.Data.Elements("skills"))
            foreach (var one in skill.Elements("does"))
            {
                foreach (var (field, _) in one.Pairs) Is("field", field, Skills.Fields);
                // A skill may leave out its strength, which then counts as the first of
                // Skills.Strengths; "what" and "to" have no such default.
                foreach (var (key, words) in new[] { ("what", does), ("to", reaches), ("strength", Skills.Strengths) })
                    Is(key, one.Text(key, key == "strength" ? words[0] : ""), words);

                void Is(string key, string word, string[] words)
                {
                    if (!words.Contains(word)) throw new FormatException(
                        $"tables/crew/{person.Sort}.json, {person.Name}, {skill.Text("name")}: "
                        + $"{key} \"{word}\" is none of {string.Join(", ", words)}");
                }
            }
    }

    static void Check(Content content, Somebody hero)
    {
        void Is(string what, string word, string[] words)
        {
            if (!words.Contains(word)) throw Wrong($"{what} \"{word}\" is none of {string.Join(", ", words)}");
        }
        FormatException Wrong(string what) => new($"tables/crew/heroes.json, {hero.Name}: {what}");

        Is("mark", hero.Mark, Marks);
        Is("type", hero.Kind, Kinds);
        Is("position", hero.Row, Rows);
        if (!content.Has($"figures/{hero.Id}.txt")) throw Wrong($"figures/{hero.Id}.txt is missing");
    }

    /// <summary>The item of a ship or a gem.</summary>
    public int Partner(string kind, string key)
    {
        // The line holds the number of the first item and then the names in order. After "500 oak
        // elm", elm is at place 2 and gets 500 + 2 - 1 = 501. Place 0 is the number itself, so it
        // is refused like a name that isn't found.
        var names = Balance.Values(kind);
        return Array.IndexOf(names, key) is > 0 and var place ? Balance.Int(kind) + place - 1
            : throw new FormatException($"tables/crew: there is no {kind} {key}");
    }

    /// <param name="where">Who asks, for the message.</param>
    public Somebody Person(string name, string where) =>
        People.FirstOrDefault(person => person.Name == name) ?? throw new FormatException($"{where}: nobody is called \"{name}\"");

    /// <summary>An enemy or boss at a level.</summary>
    /// <param name="where">Who asks, for the message.</param>
    public int Npc(string name, int level, string where) => People.Where(person => !person.IsHero).Index()
        .Where(foe => foe.Item.Name == name).Select(foe => Growth.Npc(foe.Index, level)).DefaultIfEmpty().First() is > 0 and var npc
        ? npc : throw new FormatException($"{where.TrimStart('.')}: no enemy is called \"{name}\"");

    /// <summary>
    /// Null means that there is no balance.txt; makers then make no rows.
    /// </summary>
    public static Crew? Of(Content content) =>
        content.Has("tables/crew/balance.txt") ? content.Once("crew", () => new Crew(content)) : null;

    /// <summary>A table with a row for each of these.</summary>
    public static JsonValue Table<T>(IEnumerable<T> of, Func<T, int> id, Func<T, JsonValue> row)
    {
        // Ids become the text keys of the map, so they have to differ within one table.
        var rows = JsonValue.Map();
        foreach (var one in of) rows[$"{id(one)}"] = row(one);
        return rows;
    }
    /// <summary>
    /// Both ends are included: 101 to 112 makes twelve rows.
    /// </summary>
    public static JsonValue Steps(int from, int to, Func<int, JsonValue> row) =>
        Table(Enumerable.Range(from, to - from + 1), step => step, row);
    /// <summary>
    /// A list of type, number and count, read elsewhere by place; a fraction of the count is cut
    /// off.
    /// </summary>
    public static JsonValue Item(int type, int id, double count) => JsonValue.List(type, id, (int)count);
    public static JsonValue List(IEnumerable<int> numbers) => JsonValue.ListOf(numbers.Select(number => (JsonValue)number));
}
