using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

// Stages that are won again without a fight.
static partial class Stages
{
    /// <summary>A stage won with three stars needs no further fight.</summary>
    [Method("sweep", "number whole whole count")]
    internal static JsonValue Sweep(Session session, JsonValue args)
    {
        if (args.Int(0) == Islands.Type) return IslandSweep.Collect(session, args);
        var (type, id, stage, runs) = (args.Int(0), args.Int(1), args.Int(2), args.Int(3));
        var (row, kept) = (Enter(session, type, id, stage), Progress(Scene(session, id), stage));
        if (runs is < 1 or > StageRules.MostRuns || kept.Int(stars) < StageRules.FullStars
            || type == storm && Left(session, id, stage, kept) < runs)
            return Refusal.NotNow;
        var before = Standing(session);
        Win(session, row, runs);
        kept[used] = kept.Int(used) + runs;
        var (drops, tales) = (new List<ProtoItemInfo[]>(), session.Belongings);
        for (var run = 0; run < runs; run++)
        {
            var items = session.Belongings;
            Drop(session, type, row, items, ServerTime.Date, sweep: true);
            drops.Add(items.Records);
        }
        if (row.SweepExp is [var tale, var levels]) tales.Give(consumable, tale, Tales(session, tale, before, levels));
        var total = Totals(session);
        return [0, new ProtoSweepDungeon
        {
            items = [.. drops], exp_items = tales.Records,
            lv = total.Level, exp = total.Exp, golds = total.Gulls, stamina = total.Wind, stamina_time = total.Since,
            cnt = Left(session, id, stage, kept), ship_coin = session.Belongings.Count(Money.Renown),
            gala_drop_items = [.. drops.Select(_ => Array.Empty<ProtoItemInfo>())],
        }];
    }

    /// <summary>The captain's level and the share of the next one.</summary>
    static double Standing(Session session)
    {
        var (level, exp) = (session.Record.Int("level"), session.Record.Int("exp"));
        return level + (session.Tables.GetRoleLevelTable(level) is { Exp: > 0 } row ? Math.Min(exp / (double)row.Exp, 1) : 0);
    }

    /// <summary>In place of what the heroes would have learned: what lets a whole team keep pace with its captain.</summary>
    /// <param name="levels">Theirs for each of his.</param>
    static long Tales(Session session, int tale, double before, int levels)
    {
        const int team = 5;
        var (tables, risen) = (session.Tables, Standing(session) - before);
        var needed = tables.GetRoleLevelTable((int)(before + risen / 2))!.HeroExp * risen * levels * team;
        return 1 + (long)(needed / tables.GetItemTable(tale)!.Value);
    }
}
