using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// What is shouted over the bosses of the Far Islands. Made-up captains begin, real ones go on: the document "isles/shouts HARBOUR" keeps
/// theirs as { stage: { "gone", "lines": [<see cref="Shout"/> …] } }.
/// </summary>
static class Shouts
{
    const int longest = 38, most = 300, page = 30, company = 24;
    static readonly string[] lines = [.. JsonText.Read(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "shouts.json")),
        "shouts.json").Select(line => line.Text())];

    static JsonValue Kept(Session session, int stage)
    {
        var all = session.Store.OrAnew($"isles/shouts {session.Harbour}");
        if (!all.Has($"{stage}")) all[$"{stage}"] = new() { ["gone"] = 0, ["lines"] = JsonValue.List() };
        return all[$"{stage}"];
    }

    static IEnumerable<Shout> MadeUps(Session session, int stage) =>
        MadeUp.In(session.Server, session.Harbour).Take(company).Select((player, place) =>
    {
        var record = People.Role(session.Server, player)["record"];
        return new Shout
        {
            Portrait = record.Int("head_id"), Name = record.Text("nick_name"), Text = lines[(stage * 5L + place * 7) % lines.Length],
            Player = player,
        };
    });

    /// <summary>[stage, from where on, how many]</summary>
    [Method("get_adventure_danmu", "number number number")]
    internal static JsonValue Next(Session session, JsonValue args)
    {
        var store = session.Store;
        var name = $"isles/shouts {session.Harbour}";
        var known = store.Has(name) ? store.OrAnew(name)[$"{args.Int(0)}"] : JsonValue.Null;
        // The oldest ones have gone, the numbers of the others stay.
        var gone = known.Int("gone", 0);
        var from = Math.Max(args.Int(1), 0);
        var next = (from < company ? MadeUps(session, args.Int(0)).Skip(from) : [])
            .Concat(known["lines"].Skip(Math.Max(from - company - gone, 0)).Select(Reading.Record<Shout>))
            .Take(Math.Clamp(args.Int(2), 0, page)).ToArray();
        var begins = from < company ? from : Math.Max(from, company + gone);
        Shout[] heard = [.. next.Where(shout => !Friends.Shuns(session.Role, shout.Player))];
        return [0, new ShoutPage { Next = begins + next.Length, Shouts = heard }];
    }

    /// <summary>[stage, text]</summary>
    [Method("send_adventure_danmu", "number line")]
    internal static JsonValue Shout(Session session, JsonValue args)
    {
        var (stage, text) = (args.Int(0), args.Text(1).Trim());
        if (text.Length is 0 or > longest || !Islands.Way(session).Any(entry => entry.Stage.DungeonID == stage)) return Refusal.NotThere;
        var (owned, record, kept) = (session.Belongings, session.Record, Kept(session, stage));
        owned.Pay(session.Tables.Rows<DanmuCostTable>().FirstOrDefault()?.CostItems ?? []);
        kept["lines"].Add(new Shout
        {
            Portrait = record.Int("head_id"), Name = record.Text("nick_name"), Patron = record.Int("vip_level"), Text = text,
            Player = session.Player,
        });
        if (kept["lines"].Count > most)
            (kept["lines"], kept["gone"]) = (JsonValue.ListOf(kept["lines"].Skip(1).Select(line => line.Copy())), kept.Int("gone") + 1);
        return [0, [owned.Changes]];
    }
}
