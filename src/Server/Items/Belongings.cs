using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>Money, as players call it.</summary>
enum Money
{
    Gulls = gulls, Glints = glints, Wind = wind, Oil = oil,
    Favours = (int)EItemID.FRIEND_POINT, Knots = (int)EItemID.PRESTIGE, Renown = renown,
}

/// <summary>
/// What a player owns: currencies, the bag, and what is counted piece by piece. A feature pays and gives through it and answers with
/// <see cref="Records"/>, the new totals of everything that it has changed. Whoever cannot pay is refused.
/// <code>
/// var owned = session.Belongings;
/// owned.Pay(step.ConsumeItem);
/// return [0, new GemRaised { Level = level, Changes = owned.Records }];
/// </code>
/// </summary>
sealed class Belongings(Session session)
{
    const int experience = (int)EItemID.LEAGUE_EXP;

    static readonly Dictionary<int, string> purse = new()
    {
        [gulls] = "golds", [glints] = "credits", [wind] = "stamina", [oil] = "energy", [renown] = "ship_coin",
        [(int)EItemID.PRESTIGE] = "alli_coin", [experience] = "exp", [(int)EItemID.MEDAL_OF_HONOUR] = "rank_coin",
        [(int)EItemID.VIP_EXP] = "extra_vip_exp", [salt] = "treasure_coin",
        [(int)EItemID.FRIEND_POINT] = "friend_point", [(int)EItemID.GemLowCoin] = "treasure_split_score1",
        [(int)EItemID.GemHighCoin] = "treasure_split_score2",
    };

    readonly OrderedDictionary<(int Type, int Id), JsonValue> changes = [];
    // Each has a record of his own, behind the totals: of whoever is aboard already the client makes souls itself.
    readonly List<JsonValue> heroes = [];
    /// <summary>Parts of gems lie beside the bag.</summary>
    public const int Part = (int)EItemType.GEM_FRAGMENT;
    static string Stacks(int type) => type == Part ? "gem parts" : "items";
    JsonValue Bag(int type)
    {
        if (!session.Role.Has(Stacks(type))) session.Role[Stacks(type)] = JsonValue.List();
        return session.Role[Stacks(type)];
    }
    public JsonValue Parts => Bag(Part);
    DataTableMgr Tables => session.Tables;

    /// <summary>Pieces go into the bag however full it is: the captain waits for just this one.</summary>
    public bool MakesRoom { get; init; }

    /// <summary>[[type, id, new total, …] …]</summary>
    public JsonValue Changes => JsonValue.ListOf(changes.Values.Concat(heroes).Select(change => change.Copy()));
    /// <summary>The same for answers that name their parts.</summary>
    public ProtoItemInfo[] Records => ProtoItemInfo.ParseArray(Changes);
    /// <summary>The same for one item, changed or not.</summary>
    public ProtoItemInfo Total(int type, int id) => new(id, type, Count(type, id));

    public int Count(Money kind) => Count(currency, (int)kind);
    public ProtoItemInfo Total(Money kind) => Total(currency, (int)kind);
    public void Pay(Money kind, long count) => Pay(currency, (int)kind, count);
    public void Give(Money kind, long count) => Give(currency, (int)kind, count);

    public int Count(int type, int id) => type == currency ? (purse.TryGetValue(id, out var field) ? session.Record.Int(field, 0) : 0)
        : Find(type, id)?.Int(2) ?? 0;
    JsonValue? Find(int type, int id) => Bag(type).FirstOrDefault(item => item.Int(1) == id);

    public void Pay(int type, int id, long count)
    {
        if (type == currency && id is wind or oil) session.Blow();
        var held = Count(type, id);
        if (count < 0 || held < count) throw new Refusal(Refusal.TooPoor);
        if (count > 0) Set(type, id, held - (int)count);
    }
    public bool Affords(IEnumerable<ItemData> costs) => costs.All(cost => Count(cost.Type, cost.ID) >= cost.Count);
    public void Pay(IEnumerable<ItemData> costs, int times = 1)
    {
        foreach (var cost in costs) Pay(cost.Type, cost.ID, (long)cost.Count * times);
    }

    /// <summary>
    /// More of anything. Heroes, equipment, gems and badges come one by one; a hero who is aboard already becomes souls.
    /// </summary>
    public void Give(int type, int id, long count)
    {
        switch (type)
        {
            case hero:
                for (; count > 0; count--)
                {
                    if (session.Crew.Has(id)) TurnIntoSouls(id); else session.Crew.Add(id);
                    heroes.Add(JsonValue.List(hero, id, 1));
                }
                break;
            case equipment or gem or badge: for (; count > 0; count--) Piece(type, id); break;
            case currency when id == experience: session.Learn(count); Tell(type, id); break;
            default: Set(type, id, (int)Math.Min(Count(type, id) + count, int.MaxValue)); break;
        }
    }
    public void Give(IEnumerable<ItemData> items, int times = 1)
    {
        foreach (var item in items) Give(item.Type, item.ID, (long)item.Count * times);
    }

    /// <summary>All that is in a chest, which itself was never in the bag.</summary>
    public void GiveContents(int chest) => Give(Contents(Tables, chest));
    internal static IEnumerable<ItemData> Contents(DataTableMgr tables, int chest) =>
        (tables.GetItemTable(chest)?.ChangeList ?? []).Select(thing => new ItemData(thing[1], thing[0], thing[2]));

    void Set(int type, int id, int count)
    {
        if (type == currency)
            session.Record[purse.TryGetValue(id, out var field) ? field
                : throw new InvalidOperationException($"there is no currency {id}")] = count;
        else if (Find(type, id) is not { } held) Bag(type).Add(JsonValue.List(type, id, count));
        else if (count > 0) held[2] = count;
        else session.Role[Stacks(type)] = JsonValue.ListOf(Bag(type).Where(item => item != held));
        Tell(type, id);
    }
    void Tell(int type, int id)
    {
        var told = Total(type, id);
        if (type == soul) told.item_num -= turned.GetValueOrDefault(id);
        if (type == currency && id == wind) told.item_num -= session.WindOfLevels;
        // It begins anew with each level, and a gift may bring several.
        if (type == currency && id == experience) told.extra = [session.Record.Int("level")];
        changes[(type, id)] = told;
    }

    // The totals lack the souls that the client makes.
    readonly Dictionary<int, int> turned = [];

    void TurnIntoSouls(int id)
    {
        var (souls, count) = (id + keepsake, Tables.GetHeroStoneTable(Tables.GetRoleTable(id)?.Star ?? 0)?.StoneNum ?? 0);
        var known = changes.ContainsKey((soul, souls));
        turned[souls] = turned.GetValueOrDefault(souls) + count;
        Give(soul, souls, count);
        if (!known) changes.Remove((soul, souls));
    }

    /// <summary>Where pieces are kept, and where in each list stand their number and their item.</summary>
    static (string Field, int Number, int Item) Place(int type) => type switch
    {
        gem => ("gems", 0, 1),
        badge => ("badges", 3, 1),
        _ => ("equipment", 0, 1),
    };

    /// <summary>A piece of its own, with a number by which both sides know it.</summary>
    void Piece(int type, int id)
    {
        if (!MakesRoom && !Quay.HasRoom(session, type)) { Quay.Leave(session, type, id); return; }
        var (role, field) = (session.Role, Place(type).Field);
        var number = role.Int("pieces", 0) + 1;
        role["pieces"] = number;
        var piece = type switch
        {
            gem => new GemRecord { Number = number, Item = id },
            badge => JsonValue.List(badge, id, 1, number, 0, Tables.GetBadgeTableItem(id, 0).Star, 0, 0),
            _ => (JsonValue)new GearRecord { Number = number, Item = id, Level = 1 },
        };
        if (!role.Has(field)) role[field] = JsonValue.List();
        role[field].Add(piece);
        changes[(type, -number)] = type == badge ? piece.Copy() : JsonValue.List(type, id, 1, number, 0);
    }

    /// <summary>Takes a piece away and tells which item it was. Gems and badges that somebody wears stay with him.</summary>
    public int PayPiece(int type, int number)
    {
        var (field, place, item) = Place(type);
        if (session.Role[field].FirstOrDefault(piece => piece.Int(place) == number) is not { } gone) throw new Refusal(Refusal.NotThere);
        if (type == badge && gone.Int(4) != 0 || type == gem && Teams.Wears(session, number)) throw new Refusal(Refusal.NotNow);
        session.Role[field] = JsonValue.ListOf(session.Role[field].Where(piece => piece != gone));
        if (type == equipment) Teams.Forget(session, number);
        return gone.Int(item);
    }
}

partial class Session
{
    /// <summary>Made anew whenever it is asked for, so that its changes are those of one call.</summary>
    internal Belongings Belongings => new(this);

    /// <summary>Experience of the captain. A new level brings wind.</summary>
    internal void Learn(long experience)
    {
        var (record, tables) = (Record, Tables);
        var (level, wind) = (record.Int("level"), record.Int("stamina"));
        var (levelBefore, windBefore) = (level, wind);
        experience += record.Int("exp");
        while (tables.GetRoleLevelTable(level) is { Exp: > 0 } row && experience >= row.Exp)
        {
            experience -= row.Exp;
            wind += tables.GetRoleLevelTable(++level)?.Reward ?? 0;
        }
        (record["level"], record["stamina"], record["exp"]) = (level, wind, (int)Math.Min(experience, int.MaxValue));
        if (level > levelBefore) risen = (risen?.From ?? levelBefore, (risen?.Wind ?? 0) + wind - windBefore);
    }

    (int From, int Wind)? risen;
    /// <summary>What new levels have brought in this call; the news of them tells it.</summary>
    internal int WindOfLevels => risen?.Wind ?? 0;
    /// <summary>Of a call that was taken back nothing is told.</summary>
    internal void ForgetRise() => risen = null;

    /// <summary>When a call has done all that it does: the captain hears of several levels at once, and of all his wind.</summary>
    internal void TellRise()
    {
        if (risen is not var (from, more)) return;
        var wind = Record.Int("stamina");
        Push(Notice.LevelUp, [from, Record.Int("level"), wind - more, wind, JsonValue.List()]);
    }
}
