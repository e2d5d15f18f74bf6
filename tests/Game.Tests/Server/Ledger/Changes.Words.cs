using Velmora.Engine;
using Velmora.Server;
using Velmora.Tables;

namespace Velmora.Tests;

// How the server's fields and values are called here. New ones are told as they are: a word only makes them easier to read.
partial class Changes
{
    const string left = "left out", number = "number", item = "item";

    /// <summary>What is left out says nothing about a rule, or another line says it.</summary>
    static readonly Dictionary<string, string> words = new()
    {
        ["record"] = "", ["golds"] = "gulls", ["credits"] = "glints", ["stamina"] = "wind", ["energy"] = "oil",
        ["friend_point"] = "favours", ["alli_coin"] = "knots", ["ship_coin"] = "renown", ["rank_coin"] = "medals",
        ["treasure_coin"] = "salt", ["extra_vip_exp"] = "patronage", ["treasure_split_score1"] = "low gem coins",
        ["treasure_split_score2"] = "high gem coins", ["change_nickname_times"] = "renamed",
        ["head_id"] = "face", ["head_icon_id"] = "frame",
        ["bought 0 1"] = "bought wind", ["bought 1"] = "bought gulls", ["bought 2"] = "bought oil",
        ["items"] = "", ["gem parts"] = "", ["heroes"] = "hero", ["gems"] = "gem", ["badges"] = "badge", ["mails"] = "letter",
        ["left"] = "quay",
        ["teams"] = "team", ["ships 0"] = "ship", ["tasks ever"] = "task", ["tasks today"] = left, ["told"] = left,
        ["together"] = left, ["before"] = left, ["pieces"] = left, ["letters"] = left, ["seen"] = left, ["oiled"] = left,
        ["tended"] = left,
        ["wind since"] = left, ["waves"] = left, ["guns"] = left, ["reckoned"] = left, ["alliance"] = left, ["heroes' power"] = left,
        ["fight since"] = left, ["fight token"] = left, ["fight sides"] = left, ["fight about"] = left,
    };

    /// <summary>What stands in lists without names.</summary>
    static readonly Dictionary<string, string[]> columns = new()
    {
        ["hero"] = [number, "exp", "level", "stars", "", "quality", "skill", "potential", "bond"],
        ["equipment"] = [number, item, left, "level", "refines", "locked", "", "", "breakthroughs", "imbued", "crystals"],
        ["gem"] = [number, item, "", "level", "blessing"],
        ["badge"] = ["", item, "", number, "wearer", "stars", "level", "enchantment"],
        ["letter"] = [number, "state", "type", "words", "gifts", "about", "until", "title", "text"],
        ["team"] = [number, "name", "sails", "place"],
        ["place"] = [number, "leads", "wears", left, "holds", "also " + left, "cabin"],
        ["tries"] = ["day", "used", "bought", "returned"],
        ["boxes"] = ["made", "free", "since", "", "", "favour"],
        ["goods"] = [number, "bought", "price"],
        ["ship"] = [number, item, "", "sails", "stars", "part", "skills"],
        ["part"] = [number, "level"],
        ["offer"] = [number, "left"], ["stock"] = [number, "left"], ["hold"] = [number, "held", "from", "lent"],
        ["fleet"] = ["life", "courage", "crew"], ["fights"] = ["state", "lives"],
        ["luggage"] = ["", "state", "chance", "shovels", "since", "inside"],
        ["map"] = ["event", "passed", "opened", ""],
        ["stages"] = ["passed", "stars", "used", "bought", "day"],
    };

    /// <summary>Numbers that name something instead of counting it.</summary>
    static readonly HashSet<string> names =
    [
        "state", "stage", "letter", "hero", "partner", "opponent", "at", "ship", "step", "wearer", item, "wears", "holds", "enchantment",
        "offer", "face", "frame",
    ];

    /// <summary>What is never told part by part.</summary>
    static readonly HashSet<string> whole = ["fight", "shown", "held", "lives", "gains", "islands", "quay"];

    /// <summary>"equip strength" for TASK_EQUIP_STRENGTH_TIMES.</summary>
    static readonly Dictionary<string, string> tasks = typeof(TaskIDs).GetFields().ToDictionary(task => $"{task.GetRawConstantValue()}",
        task => task.Name[5..].Replace("_TIMES", "").Replace('_', ' ').ToLowerInvariant());

    static string[] Columns(string of) => columns.GetValueOrDefault(of, []);
    string Captain(string id) => captains.FirstOrDefault(captain => id == $"{captain.Value.Player}").Key ?? id;

    // Days and weeks turn for everything that is counted by them. Money may look like one.
    static bool IsDay(JsonValue value) => value.Kind == JsonKind.Int
        && (Math.Abs(value.Long() - ServerTime.Today) < year || Math.Abs(value.Long() - ServerTime.Week) < year / 7);
    static bool IsMoment(JsonValue value) => value.Kind == JsonKind.Int && Math.Abs(value.Long() - ServerTime.Now) < year * 86400;
    const int year = 366;

    /// <summary>The name of it, in a list of [type, item, count].</summary>
    string? Thing(JsonValue value) => value.Kind == JsonKind.List && value.Count == 3 && value.All(part => part.Kind == JsonKind.Int)
        && tables.GetItemTable(value.Int(1)) is { } item && item.ItemType == value.Int(0) ? item.Name : null;

    string Say(string name, string kind, JsonValue value)
    {
        if (IsDay(value)) return "today";
        if (IsMoment(value)) return Moment(value);
        if (value.Kind == JsonKind.Int) return Captain($"{value}");
        if (value.Kind is not (JsonKind.Map or JsonKind.List)) return $"{value}";
        if (value.Kind == JsonKind.List && Columns(kind).Length == 0)
            return $"[{string.Join(' ', value.Select(part => Thing(part) is { } thing ? $"{part[2]} {thing}" : SayOneOf(name, part)))}]";
        // Heroes have the numbers of their items.
        var at = kind == "hero" ? 0 : Array.IndexOf(Columns(kind), item);
        if (at >= 0) return tables.GetItemTable(value.Int(at))?.Name ?? "";
        // What is 0 or empty needs no words, and neither does the full price, nor what has no name.
        var said = Fields(kind, value).Where(part => part.Key != number && !IsDay(part.Value) && !IsLeft($"{name} {part.Key}", part.Key)
                && (value.Kind == JsonKind.Map || !char.IsDigit(part.Key[0])))
            .Select(part => (part.Key, Says: Say(part.Key, name, part.Value)))
            .Where(part => part.Says.Trim('[', '0', ' ', ']', '"').Length > 0 && part is not ("price", "100"));
        return string.Join(' ', said.Select(part => $"{part.Key} {part.Says}")) is { Length: > 0 } all ? $"({all})" : "";
    }

    string SayOneOf(string kind, JsonValue value)
    {
        var (said, at) = (Say("", kind, value), Array.IndexOf(Columns(kind), number));
        return value.Kind == JsonKind.List && at >= 0 ? $"{value[at]} {said}".TrimEnd() : said;
    }

    static bool IsLeft(string path, string name) =>
        path.EndsWith(left) || words.GetValueOrDefault(path) == left || words.GetValueOrDefault(name) == left;

    /// <summary>As seen from now: "-00:10:00".</summary>
    static string Moment(JsonValue value)
    {
        var away = TimeSpan.FromSeconds(value.Long() - ServerTime.Now);
        return away == TimeSpan.Zero ? "now" : away > TimeSpan.Zero ? $"+{away:c}" : $"{away:c}";
    }
}
