using System.Reflection;
using Velmora.Server;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>
/// What captains do with each other, line by line: a fight has to end as it has begun, and what a line asks for has been told by the one
/// before it. Others play between the lines. Whoever adds a method here has it played.
/// </summary>
static class Ways
{
    public static IReadOnlyList<Func<Mate, IEnumerable<string>>> All { get; } =
        [.. typeof(Ways).GetMethods(BindingFlags.Static | BindingFlags.Public).Where(way => way.ReturnType == typeof(IEnumerable<string>))
            .Select(way => way.CreateDelegate<Func<Mate, IEnumerable<string>>>())];

    public static IEnumerable<string> AskSomebody(Mate me)
    {
        yield return $"friends_ask [{me.Somebody}]";
    }

    public static IEnumerable<string> AnswerThem(Mate me)
    {
        yield return "friends_list [0]";
        foreach (var waving in me.Told[1].TakeLast(2).ToArray()) yield return $"friends_answer [[{waving[0]}],{me.Won}]";
    }

    public static IEnumerable<string> ExchangeFavours(Mate me)
    {
        yield return "friends_list [0]";
        var friends = string.Join(',', me.Told[0].Select(friend => friend[0]));
        yield return $"friends_give [[{friends}]]";
        yield return $"friends_collect [[{friends}]]";
    }

    public static IEnumerable<string> Quarrel(Mate me)
    {
        yield return $"friends_{(me.Number(3) == 0 ? "shun" : "part")} [{me.Somebody}]";
    }

    public static IEnumerable<string> FoundAGuild(Mate me)
    {
        if (me.Number(3) > 0) yield break;
        yield return $"alliance_create [\"Gu{(char)('a' + me.Number(26))}{(char)('a' + me.Number(26))}\",1,101]";
    }

    public static IEnumerable<string> Knock(Mate me)
    {
        yield return $"alliance_req [{me.SomeGuild}]";
    }

    public static IEnumerable<string> Judge(Mate me)
    {
        yield return "alliance_request_list";
        foreach (var asking in me.Guild["asking"].ToArray()) yield return $"alliance_join_audit [{asking},{me.Won}]";
    }

    public static IEnumerable<string> RuleTheTable(Mate me)
    {
        yield return $"alliance_manager [{11 + me.Number(4)},{me.SomeMember}]";
        yield return $"alliance_setting [2,{1 + me.Number(2)},{10 + me.Number(40)}]";
        if (me.Number(4) == 0) yield return $"alliance_clean [{me.SomeMember}]";
    }

    public static IEnumerable<string> GiveToTheGuild(Mate me)
    {
        yield return $"alliance_alms [{1 + me.Number(6)},{1 + me.Number(3)}]";
        yield return "alliance_honor_daily_task_list";
        foreach (var task in me.Told.ToArray()) yield return $"alliance_honor_daily_task_receive_rewards [{task[0]}]";
        yield return "alliance_honor_public_task_list";
        foreach (var task in me.Told[1].ToArray()) yield return $"alliance_honor_public_task_receive_rewards [{task[0]}]";
        yield return $"alliance_honor_public_task_receive_score_box_rewards [{1 + me.Number(5)}]";
    }

    public static IEnumerable<string> FightInTheHall(Mate me)
    {
        var type = 1 + me.Number(3);
        yield return $"alliance_open_scene [{type},{80001 + 3 * (type - 1) + me.Number(3)}]";
        var scene = me.Guild["halls"][$"{type}"]["scene"];
        yield return $"alliance_scene_info [{scene}]";
        var (stage, room) = me.Told[0].Pairs.FirstOrDefault(room => room.Value.Int(0) > 0);
        yield return $"alliance_enter_scene [{type},{scene},{stage ?? "0"},[{me.Hero}]]";
        var host = room?[1][0][0][0] ?? 0;
        yield return $"alliance_end_scene [{type},{scene},{stage ?? "0"},0,[],TICKET,5000,0,0,[[{host},{me.Number(9000)}]],{me.Won}]";
        yield return $"alliance_dungeon_rank [{scene},{stage ?? "0"}]";
        yield return $"alliance_global_rank [{scene}]";
        yield return $"alliance_received_chest [{scene},{4850 + me.Number(8)}]";
        yield return "alliance_honor_scene_task_list";
        var (kind, tasks) = me.Told.Pairs.ElementAtOrDefault(type - 1);
        yield return $"alliance_honor_scene_task_receive_rewards [{kind ?? "0"},{tasks?.Pairs.First().Key ?? "0"}]";
    }

    public static IEnumerable<string> TrainAndHelp(Mate me)
    {
        yield return $"fellow_training_get_reward [{1 + me.Number(2)}]";
        yield return $"fellow_training_start [{me.Hero},{1 + me.Number(2)}]";
        yield return "fellow_training_speed_up_info";
        var mate = me.Told[1].FirstOrDefault(mate => !MadeUp.Is(mate.Long(0))) ?? me.OneOf(me.Told[1]);
        yield return $"fellow_training_speed_up [{mate[0]}]";
    }

    public static IEnumerable<string> ClimbBothLofts(Mate me)
    {
        for (var great = 0; great < 2; great++)
        {
            yield return $"loft_others [{great}]";
            // Somebody real, if there is anybody.
            var rival = me.Told[6].FirstOrDefault(shown => shown.Long(1) > 0) ?? me.OneOf(me.Told[6]);
            yield return $"loft_fight [{great},{rival[0]},{rival[1]}]";
            yield return $"loft_end [{great},{rival[0]},TICKET,{me.Won}]";
            yield return $"loft_chest [{great},{me.Number(3)}]";
            yield return $"loft_band [{great},{me.Number(8)}]";
        }
    }

    public static IEnumerable<string> SendAFreight(Mate me)
    {
        yield return "freight_get_last_rewards";
        yield return $"freight_sailing [{1 + me.Number(8)},1,{6001 + me.Number(3)}]";
    }

    public static IEnumerable<string> RobAFreight(Mate me)
    {
        yield return "freight_sea_info";
        var ship = me.Told[4].Count > 0 && me.Number(3) > 0 ? me.Told[4][0] : me.OneOf(me.Told[4]);
        yield return $"freight_start_fight [19,19001,1900101,[{me.Hero}],{ship[0]},{ship[1]},{ship[3]},0]";
        yield return $"freight_end_fight [19,19001,1900101,{me.Won},TICKET,null]";
    }

    public static IEnumerable<string> FetchItBack(Mate me)
    {
        yield return "freight_fight_reports";
        var report = me.OneOf(me.Told);
        yield return $"freight_start_fight [19,19001,1900101,[{me.Hero}],{report[3]},{report[4]},{report[2]},1]";
        yield return $"freight_end_fight [19,19001,1900101,{me.Won},TICKET,null]";
    }

    public static IEnumerable<string> TradeAndRob(Mate me)
    {
        yield return "shipping_trade_first_fresh_goods_list";
        var goods = me.OneOf(me.Told);
        yield return $"shipping_trade_go [[[{goods[1]},{1 + me.Number(5)}]],{(me.Number(2) == 0 ? "0" : me.Somebody)},1]";
        yield return $"shipping_trade_rob [{me.Somebody}]";
        for (var port = 1; port < 3; port++)
        {
            yield return "wait 5 minutes";
            yield return $"shipping_trade_get_on_island [1,{port}]";
            yield return $"shipping_trade_go_on [{port}]";
            yield return $"shipping_trade_rob [{me.Somebody}]";
        }
        yield return "wait 5 minutes";
        yield return "shipping_trade_return";
    }

    public static IEnumerable<string> UseLightFingers(Mate me)
    {
        yield return "snatch_match_oppo";
        var rival = me.OneOf(me.Told.Pairs.Select(star => star.Value).FirstOrDefault() ?? me.Told);
        var part = 500101 + me.Number(3);
        yield return $"snatch_treasure_enter_scene [{part},1,0,[],{rival[0]}]";
        yield return $"snatch_treasure_end_scene [{part},TICKET,{me.Won}]";
    }

    public static IEnumerable<string> SailTheExpedition(Mate me)
    {
        var sea = 18001 + me.Number(3);
        yield return $"get_scene_yuanzheng [{sea}]";
        for (var fight = 1; fight < 7; fight++)
        {
            var hero = me.Hero;
            yield return $"enter_scene_yuanzheng [18,{sea},{sea}0{fight},[{hero}]]";
            yield return $"end_scene_yuanzheng [18,{sea},{sea}0{fight},1,0,[0,0,0,0,0],TICKET,null,[[{hero},900000]],0]";
        }
    }

    public static IEnumerable<string> BetOnTheRegatta(Mate me)
    {
        yield return $"alliance_war_guess [{me.SomeGuild}]";
    }

    public static IEnumerable<string> SailTheRegatta(Mate me)
    {
        if (me.Guild.Count > 0) yield return $"alliance_war_enter_scene [0,[{me.Number(900)},0],6001]";
        for (var times = 0; times < 8 && me.Rival is not "0" and var rival; times++)
        {
            yield return $"alliance_war_move [0,[{me.Number(900)},{me.Number(100)}]]";
            yield return $"alliance_war_fight [0,{rival}]";
            yield return "alliance_war_transmit_fight_msg";
            yield return "wait 5 seconds";
            yield return $"alliance_war_fight_end [0,{rival},{me.Won}]";
        }
        if (me.Number(3) == 0) yield return "alliance_war_quit";
    }

    public static IEnumerable<string> PlaySeaCards(Mate me)
    {
        yield return "sea_cards";
        for (var times = 0; times < 20; times++)
        {
            var card = 1 + me.Number(31);
            yield return $"sea_cards_turn [{card}]";
            if (me.Number(3) > 0) continue;
            yield return $"sea_cards_fight [{card}]";
            yield return $"sea_cards_fight_end [{card},{me.Won},TICKET]";
        }
        yield return "sea_cards_mend";
    }

    public static IEnumerable<string> AnswerALetterOfWar(Mate me)
    {
        yield return "get_user_ship_activity [-1]";
        var letter = me.OneOf(me.Told[0][6]);
        yield return $"ship_activity_begin [{letter}]";
        yield return "wait 5 minutes";
        yield return $"ship_activity_over [{letter},[{me.Won}]]";
        yield return $"ship_activity_over [{letter}]";
    }

    public static IEnumerable<string> CollectTheWeek(Mate me)
    {
        yield return $"quest_task_7day_list [{WeekRules.First}]";
        foreach (var task in me.Told[3].Where(task => task.Int(3) == 1).Take(3).ToArray()) yield return $"quest_7day_finish [0,0,{task[1]}]";
        yield return $"gs_get_7days_reward [{1 + me.Number(7)}]";
        yield return "month_card_gift [122]";
    }

    public static IEnumerable<string> DrinkBehindTheTavern(Mate me)
    {
        yield return "get_activity_lottery_info";
        var room = me.Told.Pairs.FirstOrDefault().Key ?? "0";
        yield return $"activity_lottery [{room},{(me.Number(2) == 0 ? 1 : 10)},2]";
        yield return $"get_activity_lottery_rank_list [{room},0,20]";
    }

    public static IEnumerable<string> ReadTheLetters(Mate me)
    {
        yield return "email_list";
        yield return "watch_all_email";
        yield return "delete_all_email";
    }
}
