using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// What is done to equipment, at the prices that the players see. A piece is
/// [number, item, wearer, level, refines, 1 when locked, _, _, breakthroughs, count of crystals, [[crystal, count] …], [[effect, level] …]].
/// </summary>
static class Equipment
{
    const int item = 1, wearer = 2, level = 3, refines = 4, locked = 5, breakthroughs = 8, imbued = 9, crystals = 10;
    /// <summary>What its crystals do in a fight. Pieces without any may lack it.</summary>
    internal const int Effects = 11;

    static JsonValue Find(Session session, JsonValue number) =>
        session.Role["equipment"].FirstOrDefault(piece => piece.Long(0) == number.Long()) ?? throw new Refusal(Refusal.NotThere);
    static EquipProgress Progress(Session session, JsonValue piece) => new(session.Tables,
        session.Tables.GetEquipTable(piece.Int(item)), piece.Int(level), piece.Int(refines), piece.Int(breakthroughs));
    static bool IsFree(JsonValue piece) => piece.Int(wearer) == 0 && piece.Int(locked) == 0;

    [Method("equip_list")]
    internal static JsonValue List(Session session, JsonValue _) => [0, session.Role["equipment"]];

    [Method("equip_levelup", "piece _ number", Function = FunctionID.EquipUp)]
    internal static JsonValue Strengthen(Session session, JsonValue args)
    {
        var (piece, owned) = (Find(session, args[0]), session.Belongings);
        var most = args.Int(2) == 0 ? piece.Int(level) + 1 : int.MaxValue;
        if (!Strengthen(session, owned, piece, most)) return Refusal.NotNow;
        return [0, new GearRaised { Piece = piece.Long(0), Reached = piece.Int(level), Changes = owned.Records }];
    }

    static bool Strengthen(Session session, Belongings owned, JsonValue piece, int most) =>
        Rise(session, owned, piece, level, TaskIDs.TASK_EQUIP_STRENGTH_TIMES,
            Math.Min(most, session.Tables.GetRoleLevelTable(session.Record.Int("level"))?.EquipMaxLevel ?? 0),
            Progress(session, piece).LevelPrice);

    [Method("equip_enchant", "piece _ number", Function = FunctionID.EquipRefine)]
    internal static JsonValue Refine(Session session, JsonValue args)
    {
        var (piece, owned, tables) = (Find(session, args[0]), session.Belongings, session.Tables);
        var allowed = tables.Rows<EquipEnchantOpenTable>().Where(row => row.id <= piece.Int(level)).Select(row => row.EquipEnchantLevel)
            .DefaultIfEmpty().Max();
        var wanted = piece.Int(refines) + (args.Int(2) == 0 ? 1 : 5);
        if (tables.GetEquipEnchantConsumptionTable(tables.GetEquipTable(piece.Int(item))?.Quality ?? 0) is null
            || !Rise(session, owned, piece, refines, TaskIDs.TASK_EQUIP_REFINE_TIMES, Math.Min(wanted, allowed),
                Progress(session, piece).RefinePrice)) return Refusal.NotNow;
        return [0, new GearRaised { Piece = piece.Long(0), Reached = piece.Int(refines), Changes = owned.Records }];
    }

    /// <summary>Step by step as far as it can be paid. Each step counts for the player's tasks.</summary>
    static bool Rise(Session session, Belongings owned, JsonValue piece, int field, int task, int most,
        Func<int, IEnumerable<ItemData>> price)
    {
        var (from, reached) = (piece.Int(field), piece.Int(field));
        while (reached < most && price(reached + 1).ToArray() is var costs && owned.Affords(costs))
        {
            owned.Pay(costs);
            reached++;
        }
        piece[field] = reached;
        if (reached > from) Tasks.Did(session, task, times: reached - from);
        return reached > from;
    }

    /// <summary>Everything that a hero wears, always the weakest piece first. What can't rise stays as it is.</summary>
    [Method("auto_equip_levelup_enchant", "piece…", Function = FunctionID.EquipUp)]
    internal static JsonValue StrengthenAll(Session session, JsonValue args)
    {
        var owned = session.Belongings;
        var worn = args.Select(number => Find(session, number))
            .Select(piece => (Piece: piece, Before: piece.Int(level))).ToArray();
        while (worn.OrderBy(one => one.Piece.Int(level)).Any(one => Strengthen(session, owned, one.Piece, one.Piece.Int(level) + 1))) { }
        var risen = worn.Where(one => one.Piece.Int(level) > one.Before).Select(one => one.Piece).ToArray();
        if (risen.Length == 0) return Refusal.NotNow;
        return [0, new GearAllRaised
        {
            Levels = [.. risen.Select(piece => new GearStep { Piece = piece.Long(0), Reached = piece.Int(level) })],
            Changes = owned.Records,
        }];
    }

    [Method("equip_melt_lock_set", "[piece number]")]
    internal static JsonValue Lock(Session session, JsonValue args)
    {
        Find(session, args[0][0])[locked] = args[0].Int(1) == 1 ? 1 : 0;
        return 0;
    }

    /// <summary>What the player was told that he would get is not looked at.</summary>
    [Method("equip_melt", "[piece…]")]
    internal static JsonValue Melt(Session session, JsonValue args)
    {
        var owned = session.Belongings;
        foreach (var number in args.Elements(0))
        {
            var piece = Find(session, number);
            if (!IsFree(piece)) return Refused();
            var progress = Progress(session, piece);
            owned.PayPiece(equipment, number.Int());
            owned.Give(progress.Melted(1 + progress.Copies));
        }
        return [0, new GearMelted { Pieces = [.. args[0].Select(number => number.Long())], Changes = owned.Records }];
    }
    static JsonValue Refused() => throw new Refusal(Refusal.NotNow);

    [Method("equip_combine", "number")]
    internal static JsonValue Combine(Session session, JsonValue args)
    {
        var (id, paid, made) = (args.Int(0), session.Belongings, new Belongings(session) { MakesRoom = true });
        if (session.Tables.GetEquipCombineNewTable(id) is not { } row) return Refusal.NotThere;
        paid.Pay(pattern, id, row.Cnt);
        made.Give(equipment, row.CombineTargetID, 1);
        return [0, new GearMade { Paid = paid.Records, Piece = made.Records[0].UID, Item = row.CombineTargetID }];
    }

    [Method("equip_compound_crystal", "number count")]
    internal static JsonValue CombineCrystals(Session session, JsonValue args)
    {
        var (times, paid, made) = (args.Int(1), session.Belongings, session.Belongings);
        if (session.Tables.GetCompoundCrystalTable(args.Int(0)) is not { } row) return Refusal.NotThere;
        paid.Pay(row.ConsumeVIList, times);
        made.Give(row.NewCrystalItems, times);
        return [0, new ProtoCrystalCombine { target_items = made.Records, items = paid.Records }];
    }

    [Method("equip_break_through", "piece [piece…?]")]
    internal static JsonValue BreakThrough(Session session, JsonValue args)
    {
        var (piece, owned, given) = (Find(session, args[0]), session.Belongings, args.Elements(1));
        var next = piece.Int(breakthroughs) + 1;
        if (Progress(session, piece).Breakthroughs?[next] is not { } step || piece.Int(refines) < step.EquipEnchantLevel
            || given.Count != step.EquipItemNum) return Refusal.NotNow;
        owned.Pay(step.ConsumeItems);
        foreach (var number in given)
        {
            var copy = Find(session, number);
            if (copy == piece || copy.Int(item) != piece.Int(item) || copy.Int(wearer) != 0) return Refused();
            owned.PayPiece(equipment, number.Int());
        }
        piece[breakthroughs] = next;
        return [0, new ProtoEquipBreakthrough { instanceID = piece.Long(0), breakthroughLevel = next, items = owned.Records }];
    }

    [Method("equip_imbue_crystal", "piece number")]
    internal static JsonValue Imbue(Session session, JsonValue args)
    {
        var (piece, id, owned, tables) = (Find(session, args[0]), args.Int(1), session.Belongings, session.Tables);
        var (progress, count) = (Progress(session, piece), piece.Int(imbued));
        if (tables.GetCrystalItemTable(id) is not { } row || progress.Piece is not { } kind || !kind.CrystalAttrType.Contains(row.AttrType)
            || row.Level > kind.CrystalLevel
            || count >= (progress.Breakthroughs?[piece.Int(breakthroughs)]?.ImbueTimes ?? 0)) return Refusal.NotNow;
        if (tables.GetImbueSrystalTable(kind.CampQuality)?.data is { } prices)
            owned.Pay(prices[Math.Min(count + 1, prices.Count)]?.ConsumeVIList ?? []);
        owned.Pay(crystal, id, 1);
        if (piece[crystals].FirstOrDefault(used => used.Int(0) == id) is { } known)
            known[1] = known.Int(1) + 1;
        else piece[crystals].Add(JsonValue.List(id, 1));
        piece[imbued] = count + 1;
        piece[Effects] = JsonValue.ListOf(piece[crystals]
            .Select(used => (Count: used.Int(1), Row: tables.GetCrystalItemTable(used.Int(0))!))
            .GroupBy(used => used.Row.BuffID, used => used.Count * used.Row.Addition)
            .Select(same => JsonValue.List(same.Key, same.Sum())));
        return [0, new ProtoEquipEnchant
        {
            instanceID = piece.Long(0), enchantCount = piece.Int(imbued), useCrystalInfo = piece[crystals], items = owned.Records,
        }];
    }

    /// <summary>All that went into a piece comes back; only crystals stay lost.</summary>
    [Method("equip_reset", "piece")]
    internal static JsonValue Reset(Session session, JsonValue args)
    {
        var (piece, paid, back, tables) = (Find(session, args[0]), session.Belongings, session.Belongings, session.Tables);
        var (progress, id) = (Progress(session, piece), piece.Int(item));
        if (progress is { Level: 1, Refined: 0, Breakthrough: 0 }) return Refusal.NotNow;
        paid.Pay(tables.GetEquipResetTable(tables.GetItemTable(id)?.Quality ?? 0)?.Cost ?? []);
        back.Give(progress.Spent);
        back.Give(equipment, id, progress.Copies);
        (piece[level], piece[refines], piece[breakthroughs], piece[imbued], piece[crystals], piece[Effects]) =
            (1, 0, 0, 0, JsonValue.List(), JsonValue.List());
        return [0, new ProtoEquipReset { instanceID = piece.Long(0), costItems = paid.Records, items = back.Records }];
    }
}
