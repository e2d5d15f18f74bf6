using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>
/// The game is served from the test's own process: what is kept of the captain can be changed between two calls, and compared with
/// what the game shows. Nobody judges fights here, so whatever the game tells of them is believed.
/// </summary>
public abstract class Overseen(int level) : Playing(level), IDisposable
{
    protected const int money = (int)EItemType.BASE;

    readonly int level = level;
    private protected Services services = null!;

    protected override JsonValue Reach(JsonValue ports)
    {
        ServerTime.Ahead = Noon.Away;
        services = new(Path.Combine(Kept, "own"), World.Platform.Folders.BuiltIn, level: level);
        services.Look(game =>
        {
            // He would work in the world of this game.
            game.Referee?.Dispose();
            game.Referee = null;
            foreach (var (name, rule) in game.Methods.ToArray())
                game.Methods[name] = (session, args) => Answer(game, session, name, args, rule);
            return 0;
        });
        return services.Ports;
    }

    /// <summary>Each call comes by here on its way to its rule.</summary>
    private protected abstract JsonValue Answer(GameServer game, Server.Session session, string name, JsonValue args, Handler rule);
    protected static int Code(JsonValue answer) => answer.Kind == JsonKind.List ? answer.Int(0) : answer.Int();

    void IDisposable.Dispose()
    {
        services.Dispose();
        Dispose();
    }

    private protected T Look<T>(Func<Server.Session, T> question) =>
        services.Look(game => question(game.Sessions.Single(session => session.AtPlay)));
    private protected void Change(Action<Server.Session> change) => Look(session => { change(session); return 0; });

    private protected void Settle()
    {
        for (var quiet = 0; quiet < 2; quiet++) { Frame(); Play(Until(() => !Client.Instance.IsWaiting)); }
    }

    private protected void Pass(TimeSpan time)
    {
        ServerTime.Ahead += time;
        TimeSync.SetServerTime((long)(TimeSync.ServerTimeSeconds + time.TotalSeconds));
        Settle();
    }

    /// <summary>The game hears anew of all that the server keeps of the captain.</summary>
    private protected void Meet()
    {
        Client.Instance.Call("request_sync_data");
        // The harbour may just be asking for something itself.
        while (Player.GemMgr.RequestFragmentInfo() == RPCCallRecord.Busy) Settle();
        BadgeManager.Instance.RequestBadgeList(true);
        Settle();
        Change(session => { foreach (var id in Moneys(session.Tables)) Currency.Set(id, session.Belongings.Count(money, id)); });
        (Player.Level, Player.VIPLv) = Look(session => ((ushort)session.Record.Int("level"), (ushort)session.Record.Int("vip_level")));
    }

    private protected static IEnumerable<int> Moneys(DataTableMgr tables) =>
        tables.Rows<ItemTable>().Where(row => row.ItemType == money && Currency.Knows(row.id)).Select(row => row.id);

    private protected static Dictionary<string, string> OnServer(Server.Session session)
    {
        var (all, role, owned) = (new Dictionary<string, string>(), session.Role, session.Belongings);
        foreach (var id in Moneys(session.Tables)) all[$"money {id}"] = $"{owned.Count(money, id)}";
        foreach (var item in role["items"].Where(item => item.Int(2) > 0)) all[$"item {item.Int(1)}"] = $"{item.Int(2)}";
        foreach (var part in owned.Parts.Where(part => part.Int(2) > 0)) all[$"part {part.Int(1)}"] = $"{part.Int(2)}";
        foreach (var hero in role["heroes"])
            all[$"hero {hero.Int(0)}"] = $"level {hero.Int(2)} {hero.Int(1)}, star {hero.Int(3)}, quality {hero.Int(5)}, skills {hero[6]}";
        foreach (var piece in role["equipment"])
            all[$"piece {piece.Int(0)}"] = $"item {piece.Int(1)}, {piece.Int(3)} {piece.Int(4)} {piece.Int(8)}";
        foreach (var gem in role["gems"]) all[$"gem {gem.Int(0)}"] = $"item {gem.Int(1)}, {gem.Int(3)}";
        foreach (var badge in role["badges"])
            all[$"badge {badge.Int(3)}"] = $"item {badge.Int(1)}, {badge.Int(6)} {badge.Int(7)}";
        all["level"] = $"{session.Record.Int("level")}";
        return all;
    }

    private protected static Dictionary<string, string> InGame()
    {
        var (all, tables) = (new Dictionary<string, string>(), DataTableMgr.Instance);
        foreach (var id in Moneys(tables)) all[$"money {id}"] = $"{Currency.Held(id)}";
        foreach (var item in Player.Inventory.GetAllItems().Where(item => item.Count > 0)) all[$"item {item.ID}"] = $"{item.Count}";
        foreach (var row in tables.Rows<TreasureFragmentTable>())
            if (Player.GemMgr.GetFragmentCount(row.id) is > 0 and var count) all[$"part {row.id}"] = $"{count}";
        foreach (var hero in Player.FellowInventory.GetAllFellow())
            all[$"hero {hero.ID}"] = $"level {hero.Level} {hero.Exp}, star {hero.Star}, quality {hero.Quality}, "
                + $"skills [{string.Join(',', Enumerable.Range(0, 4).Select(seq => hero.GetSkill(seq)?.Level))}]";
        foreach (var piece in Player.Equip.AllEquipItem)
            all[$"piece {piece.EquipID}"] = $"item {piece.ID}, {piece.EquipLevel} {piece.EquipRefineCount} {piece.BreakthroughLevel}";
        foreach (var gem in Player.GemMgr.AllGems) all[$"gem {gem.GemID}"] = $"item {gem.ID}, {gem.Level}";
        foreach (var badge in BadgeManager.Instance.BadgeItems)
            all[$"badge {badge.InstanceId}"] = $"item {badge.ID}, {badge.Level} {badge.EnchantId}";
        all["level"] = $"{Player.Level}";
        return all;
    }

    private protected static string Differences(Dictionary<string, string> one, Dictionary<string, string> other) =>
        string.Join("; ", one.Keys.Union(other.Keys).Where(key => one.GetValueOrDefault(key) != other.GetValueOrDefault(key))
            .Select(key => $"{key}: {one.GetValueOrDefault(key, "none")}, {other.GetValueOrDefault(key, "none")}"));

    // There is less of it after a new level.
    static readonly string experience = $"money {(int)EItemID.LEAGUE_EXP}";

    /// <summary>What has become less or is gone.</summary>
    private protected static bool Costs(Dictionary<string, string> before, Dictionary<string, string> after) =>
        before.Any(goods => goods.Key != experience && (!after.TryGetValue(goods.Key, out var now) || IsLess(now, goods.Value)));
    private protected static bool Brings(Dictionary<string, string> before, Dictionary<string, string> after) =>
        after.Any(goods => !before.TryGetValue(goods.Key, out var was) || was != goods.Value && !IsLess(goods.Value, was));
    static bool IsLess(string now, string before) => int.TryParse(now, out var has) && int.TryParse(before, out var had) && has < had;
}
