using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>The Rolling Table: who sits there, who wins, and what for.</summary>
static class Dice
{
    const int dice = (int)EItemID.Dice;
    const int first = 1, captain = 4, one = 1, ten = 10;
    /// <summary>How the consolation grows with a throw; at 100 it can be had. What is over counts for the next one.</summary>
    const int grows = 4, full = 100;
    /// <summary>Gulls for a lost throw, by the captain's level.</summary>
    const int solace = 5;

    static TreasureShipGameCommonInfoTable Rules(Session session) =>
        session.Tables.GetTreasureShipGameCommonInfoTable() ?? throw new Refusal(Refusal.NotThere);

    static JsonValue Table(Session session)
    {
        var role = session.Role;
        if (!role.Has("dice")) role["dice"] = new()
        {
            ["day"] = 0, ["opponent"] = first, ["filled"] = 0, ["free"] = 0, ["throws"] = 0, ["bought"] = 0, ["calls"] = 0,
        };
        var kept = role["dice"];
        if (kept.Int("day") != ServerTime.Today)
            (kept["day"], kept["bought"], kept["calls"], kept["free"]) = (ServerTime.Today, 0, 0, ServerTime.Begun(kept, "free"));
        return kept;
    }

    [Grows]
    internal static void Grow(Session session, int level) { if (level >= opens) session.Belongings.Give(consumable, dice, 3 * ten); }
    const int opens = 26;

    static DiceState Info(Session session)
    {
        var kept = Table(session);
        return new()
        {
            Dice = session.Belongings.Count(consumable, dice), Opponent = kept.Int("opponent"),
            Filled = Math.Min(kept.Int("filled"), full),
            Bought = kept.Int("bought"), Free = kept.Long("free"), Throws = kept.Int("throws"), Calls = kept.Int("calls"),
        };
    }

    [Method("gs_get_dice_game_info")] internal static JsonValue Look(Session session, JsonValue _) => [0, Info(session)];

    [Method("gs_get_daily_dice_num")]
    internal static JsonValue Collect(Session session, JsonValue _)
    {
        var (rules, kept, now) = (Rules(session), Table(session), ServerTime.Now);
        var (today, last) = (ServerTime.Local(now), ServerTime.Local(kept.Long("free")));
        if (!rules.FreeDiceTimeList.Any(minute => today.Date.AddMinutes(minute) is var time && time <= today && time > last))
            return Refusal.NotNow;
        kept["free"] = now;
        session.Belongings.Give(consumable, dice, rules.DailyDiceNumber / rules.FreeDiceTimeList.Length);
        return [0, Info(session)];
    }

    [Method("gs_buy_dice_num", Function = FunctionID.TreasureShipGame)]
    internal static JsonValue Buy(Session session, JsonValue _)
    {
        var (rules, kept, owned) = (Rules(session), Table(session), session.Belongings);
        var bought = kept.Int("bought");
        var most = session.Patron?.TreasureShipGameBuyDiceMaxTimes ?? 0;
        if (bought >= most) return Refusal.NotNow;
        owned.Pay(Money.Glints, rules.DicePrice[Math.Min(bought, rules.DicePrice.Length - 1)]);
        owned.Give(consumable, dice, rules.DiceNumber[Math.Min(bought, rules.DiceNumber.Length - 1)]);
        kept["bought"] = bought + 1;
        return [0, new DiceBought { Glints = owned.Count(Money.Glints), State = Info(session) }];
    }

    [Method("gs_dice_call_captain", Function = FunctionID.TreasureShipGame)]
    internal static JsonValue Call(Session session, JsonValue _)
    {
        var kept = Table(session);
        var most = session.Patron?.TreasureShipGameCallCaptainMaxTimes ?? 0;
        if (kept.Int("calls") >= most || kept.Int("opponent") == captain || !Conditions.Any(session, Rules(session).CallCaptainConditions))
            return Refusal.NotNow;
        (kept["calls"], kept["opponent"]) = (kept.Int("calls") + 1, captain);
        return [0, Info(session)];
    }

    [Method("gs_dice", "count", Function = FunctionID.TreasureShipGame)]
    internal static JsonValue Throw(Session session, JsonValue args) => Throw(session, args.Int(0), atCaptain: false);
    [Method("gs_dice_with_boss", "count", Function = FunctionID.TreasureShipGame)]
    internal static JsonValue ThrowAtCaptain(Session session, JsonValue args) => Throw(session, args.Int(0), atCaptain: true);

    static JsonValue Throw(Session session, int times, bool atCaptain)
    {
        var (rules, kept, paid) = (Rules(session), Table(session), session.Belongings);
        if (times is not (one or ten)) return Refusal.NotThere;
        if (times == ten && !atCaptain && !Conditions.Any(session, rules.PlayTenTimesConditions)) return Refusal.NotNow;
        paid.Pay(consumable, dice, times);
        if (atCaptain) paid.Pay(Money.Glints, (long)rules.BossCost * times);

        var (totals, gains) = (new List<ProtoItemInfo>(), new List<ProtoItemInfo>());
        var (results, met) = (new List<int>(), new List<int>());
        for (var i = 0; i < times; i++)
        {
            var opponent = atCaptain ? captain : kept.Int("opponent");
            var won = Luck.Dice.Next(10) < DiceRules.Wins[opponent - 1];
            var (type, id, count) = Prize(session, won, opponent);
            var owned = session.Belongings;
            owned.Give(type, id, count);
            var total = owned.Records.Last();
            totals.Add(total);
            gains.Add(total with { item_num = count });
            results.Add(won ? 1 : 0);
            met.Add(opponent);
            // A win leads on to the next one, everything else back to the first.
            if (!atCaptain) kept["opponent"] = won && opponent < captain ? opponent + 1 : first;
            kept["filled"] = kept.Int("filled") + grows;
        }
        kept["throws"] = kept.Int("throws") + times;
        return [0, new DiceThrown
        {
            State = Info(session), Totals = [.. totals], Won = [.. results], Gains = [.. gains], Opponents = [.. met],
            Glints = paid.Count(Money.Glints),
        }];
    }

    static (int Type, int Id, int Count) Prize(Session session, bool won, int opponent)
    {
        var level = session.Record.Int("level");
        if (!won) return (currency, gulls, solace * level);
        (int, int, int)[] prizes = [((int)EItemType.GEM_QUALITY_UP_MATERIAL, 121, 3), (currency, (int)EItemID.WAKE_DUST, 5),
            (currency, gulls, 20 * level)];
        var place = Luck.Dice.Next(prizes.Length + 1);
        var (type, id, count) = place < prizes.Length ? prizes[place]
            : BadgePrizes.Any(session, DiceRules.WonStars) is { } badge ? ((int)EItemType.BADGE_ITEM, badge, 1) : prizes[0];
        var many = opponent == captain && type != (int)EItemType.BADGE_ITEM;
        return (type, id, many ? count * Rules(session).BossRewardPercent / 100 : count);
    }

    [Method("gs_get_dice_minimum_rewards")]
    internal static JsonValue Console(Session session, JsonValue _)
    {
        var (kept, owned) = (Table(session), session.Belongings);
        if (kept.Int("filled") < full) return Refusal.NotNow;
        kept["filled"] = kept.Int("filled") - full;
        if (BadgePrizes.Any(session, DiceRules.ConsolingStars) is { } badge)
            owned.Give((int)EItemType.BADGE_ITEM, badge, 1);
        else owned.Give(consumable, seaHeart, 5);
        return [0, new DiceThrown { State = Info(session), Totals = owned.Records }];
    }

    [Method("gs_reset_dice_game", Masters = true)]
    internal static JsonValue Reset(Session session, JsonValue _)
    {
        session.Role.Remove("dice");
        return 0;
    }
}
