namespace Velmora.Art;

/// <summary>
/// People whom nobody has described: the id alone says what they look like, always the same, and neighbours differ most.
/// </summary>
public static class Crowd
{
    static readonly string[] hats = ["none", "tricorn", "headband", "none", "bandana", "widebrim", "none", "peaked", "beanie", "none",
        "sailor", "crown", "tophat", "none", "helmet", "bicorne", "none"];
    static readonly string[] women = ["long", "bob", "ponytail", "braids", "curly", "bun", "short", "spiky", "swept"],
        men = ["short", "spiky", "swept", "shaved", "mohawk", "curly", "bald", "long", "ponytail"];
    static readonly string[] tones = ["3A2A3A", "5B3422", "8E4A24", "D0672C", "E8B34A", "F4E2B8", "8D9BA8", "B63A3A", "2E6A86", "3E9C86",
        "7B4FA8", "E88AA8", "24303F"];
    static readonly string[] skins = ["F2C7A2", "E8B48C", "D9A074", "C98A5E", "8A5A3C", "6A4230"];
    static readonly (string Main, string Trim)[] cloths =
    [
        ("C93B33", "F6E7C8"), ("2C5F9E", "F5B335"), ("2F7F73", "F3D9A4"), ("6B4398", "EBD5F2"), ("3B4458", "C94B42"), ("E08A2E", "57402F"),
        ("7E2F45", "EFC9A6"), ("F1EBDD", "2F75A8"), ("4E8F3E", "F0E3B0"), ("24374F", "6FC3D3"), ("B85C7A", "FFF0E6"), ("8A5A3A", "E8D9B8"),
    ];

    public static Recipe Person(int id)
    {
        id = Math.Abs(id % 1_000_003);
        var woman = id % 2 == 1;
        var (main, trim) = cloths[(id * 7 + id / 12) % cloths.Length];
        var hair = Of(id / 2 * 4, woman ? women : men);
        return Recipe.Parse($"""
            sex = {(woman ? "female" : "male")}
            build = {Pick("normal", "slim", "athletic", "stocky", "round", "giant")}
            skin = {Pick(skins)}
            eyes = {Pick("brown", "blue", "green", "grey", "amber", "violet")}, {Pick("calm", "stern", "happy", "sleepy", "wild")}
            hair = {hair}, {Of(id * 4, tones)}
            hat = {Of(id * 5, hats)}, {main}, {trim}
            beard = {(woman ? "none" : Pick("none", "none", "goatee", "moustache", "full", "long"))}, {Of(id * 4, tones)}
            shirt = {Pick("plain", "stripes")}, F4F1E8, {main}
            coat = {Pick("none", "vest", "jacket", "long", "uniform")}, {main}, {trim}
            extras = {Pick("blush", "freckles", "scar", "bandolier", "blush")}
            weapon = {Pick("sabre", "cutlass", "axe", "staff", "pistol", "rifle", "hammer", "trident")}
            manner = {Pick("proud", "formal", "bold", "clever", "lazy")}
            """, $"person {id}");

        // Hat, hair and colours step with the id; the rest is chance that always falls the same way.
        static string Of(int number, string[] from) => from[number % from.Length];
        string Pick(params ReadOnlySpan<string> from)
        {
            var roll = (uint)(id * 64 + from.Length * 8 + from[0].Length) * 2654435761u;
            roll ^= roll >> 15;
            roll *= 2246822519u;
            roll ^= roll >> 13;
            return from[(int)(roll % (uint)from.Length)];
        }
    }
}
