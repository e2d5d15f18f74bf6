using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What happens at a guild's own table: who sits where, who may come in, what stands on the board.</summary>
static class Table
{
    const int handOverFirst = 255, noChair = 184, tooLong = 257, icon = 1, terms = 2;

    [Method("alliance_info")]
    internal static JsonValue Info(Session session, JsonValue _)
    {
        var guild = session.Guild;
        session.Role["seen"] = ServerTime.Now;
        Guilds.Note(guild);
        return [0, new GuildState
        {
            Guild = guild.Record, Buildings = Gifts.Buildings(guild), Asking = guild.Asking.Length,
            Members = [.. guild.Players.Select(guild.Card)],
        }];
    }

    [Method("alliance_request_list")]
    internal static JsonValue Asking(Session session, JsonValue _)
    {
        var guild = session.Guild;
        guild.Need(session.Player, Guild.Judge);
        // A friend isn't looked for behind a dozen who are made up.
        return [0, Writing.List(guild.Asking.OrderBy(MadeUp.Is).Select(player =>
        {
            var record = guild.Role(player)["record"];
            return new GuildAsker
            {
                Player = player, Name = record.Text("nick_name"), Level = record.Int("level"), Portrait = record.Int("head_id"),
                Frame = record.Int("head_icon_id"), Harbour = (int)(player / Roles.Room), Power = record.Int("might"),
            };
        }))];
    }

    /// <summary>[player, 1 come in or 0 not now]</summary>
    [Method("alliance_join_audit", "id number")]
    internal static JsonValue Answer(Session session, JsonValue args)
    {
        var (guild, player) = (session.Guild, args.Long(0));
        guild.Need(session.Player, Guild.Judge);
        if (guild.Has(player)) return GuildRules.SitsHere;
        // Whoever has found a chair elsewhere doesn't ask any more.
        if (!guild.IsAsked(player))
            return People.Role(session.Server, player)["guild"].Long("id", 0) > 0 ? GuildRules.HasOne : GuildRules.Gone;
        var life = Guilds.Life(guild.Role(player));
        // Nor does he get another one where a damaged file has brought his question back.
        if (args.Int(1) == 1 && Guilds.Find(session.Server, life.Long("id"))?.Has(player) == true) return GuildRules.HasOne;
        if (args.Int(1) == 1 && guild.IsFull) return GuildRules.Full;
        if (args.Int(1) != 1)
        {
            guild.TurnAway(player);
            guild.Tell(session.Player, GuildNotice.Changed, other => guild.May(other, Guild.Judge));
            return [0, JsonValue.List()];
        }
        LetIn(guild, player);
        Guilds.Note(guild);
        guild.Tell(session.Player, GuildNotice.Joined, other => other != player);
        return [0, guild.Card(player)];
    }

    static void LetIn(Guild guild, long player)
    {
        guild.Forget(player);
        if (MadeUp.Is(player)) MadeUpMembers.Come(guild, player); else guild.Seat(player, Guild.Member);
        guild.Notify(player, GuildNotice.LetIn);
    }

    /// <summary>Nobody waits for an answer at an open door, or when those who could have given it are gone.</summary>
    static void LetAllIn(Guild guild)
    {
        if (guild.HasJudge && guild.Kept.Int("door") != Guild.Free) return;
        foreach (var player in guild.Asking)
        {
            if (guild.IsFull) return;
            // The door may have opened for higher levels only.
            if (guild.HasJudge && guild.Role(player)["record"].Int("level") < guild.Kept.Int("from")) continue;
            // Whoever has found a chair elsewhere doesn't ask any more.
            if (!MadeUp.Is(player) && Guilds.Life(guild.Role(player)).Long("id") != 0) { guild.Forget(player); continue; }
            LetIn(guild, player);
            guild.Tell(player, GuildNotice.Joined);
        }
    }

    [Method("alliance_clean", "id")]
    internal static JsonValue SendAway(Session session, JsonValue args)
    {
        var (guild, player) = (session.Guild, args.Long(0));
        guild.Need(session.Player, Guild.SendAway);
        if (guild[session.Player].Int("chair") >= guild[player].Int("chair")) return GuildRules.NoAccess;
        guild.Rise(player, waits: false);
        Guilds.Note(guild);
        guild.Notify(player, GuildNotice.Expelled);
        guild.Tell(session.Player, GuildNotice.Changed);
        return 0;
    }

    [Method("alliance_transfer", "id")]
    internal static JsonValue HandOver(Session session, JsonValue args) => Place(session, [Guild.MakeHead, args.Long(0)]);

    /// <summary>[what he becomes, player]</summary>
    [Method("alliance_manager", "number id")]
    internal static JsonValue Place(Session session, JsonValue args)
    {
        var (guild, what, player) = (session.Guild, args.Int(0), args.Long(1));
        if (what is < Guild.MakeHead or > Guild.MakeMember) return Refusal.NotThere;
        guild.Need(session.Player, what);
        var (own, other, chair) = (guild[session.Player], guild[player], what - Guild.MakeHead + Guild.Head);
        if (own.Int("chair") >= other.Int("chair")) return GuildRules.NoAccess;
        if (other.Int("chair") == chair) return Refusal.NotNow;
        if (chair == Guild.RightHand && guild.Chairs(chair) >= guild.Limits.ViceNumber
            || chair == Guild.Keeper && guild.Chairs(chair) >= guild.Limits.ManagerNumber) return noChair;
        // There is always somebody at the head of the table, and only one.
        if (chair == Guild.Head) own["chair"] = Guild.Member;
        other["chair"] = chair;
        LetAllIn(guild);
        Guilds.Note(guild);
        guild.Notify(player, GuildNotice.Chair);
        guild.Tell(session.Player, GuildNotice.Changed, member => member != player);
        return 0;
    }

    [Method("alliance_leave")]
    internal static JsonValue Leave(Session session, JsonValue _)
    {
        var guild = session.Guild;
        if (guild[session.Player].Int("chair") == Guild.Head) return Dissolve(session, _);
        guild.Rise(session.Player, waits: true);
        LetAllIn(guild);
        Guilds.Note(guild);
        guild.Tell(session.Player, GuildNotice.Changed);
        return 0;
    }

    /// <summary>Nobody loses his table because one leaves it.</summary>
    [Method("alliance_dissolve")]
    internal static JsonValue Dissolve(Session session, JsonValue _)
    {
        var guild = session.Guild;
        if (guild[session.Player].Int("chair") != Guild.Head) return GuildRules.NoAccess;
        if (guild.Members.Count > 1) return handOverFirst;
        Guilds.Dissolve(guild);
        return 0;
    }

    static int Fault(Session session, string text, int longest) => text.Length == 0 || text.Length > longest || text.Any(char.IsControl)
        ? tooLong : Names.Upsets(session, text) ? Names.Forbidden : 0;

    [Method("alliance_update_anno", "text")]
    internal static JsonValue WriteUp(Session session, JsonValue args)
    {
        var (guild, text) = (session.Guild, args.Text(0));
        guild.Need(session.Player, Guild.Board);
        if (Fault(session, text, GuildRules.LongestNotice) is not 0 and var fault) return fault;
        guild.Kept["board"] = text;
        guild.Tell(session.Player, GuildNotice.Changed);
        return 0;
    }

    /// <summary>Some badges ask for a level of the guild or for a patron. The one that it wears may stay.</summary>
    static bool MayWear(Session session, Guild guild, int emblem)
    {
        const int badges = 3;
        if (emblem == guild.Kept.Int("icon")) return true;
        return Guilds.IsChoice(session, 1, emblem) && (guild.Tables.GetHeadProtraitOpenTable(badges)?.Items[emblem] is not { } needs
            || HeadProtraitOpenTable.IsOpen(needs.OpenRequired, needs.OpenArgument, guild.Level, session.Record.Int("vip_level")));
    }

    /// <summary>[1, emblem, colour] or [2, the door, from which level]</summary>
    [Method("alliance_setting", "number number number")]
    internal static JsonValue Set(Session session, JsonValue args)
    {
        var (guild, first, second) = (session.Guild, args.Int(1), args.Int(2));
        guild.Need(session.Player, Guild.Board);
        switch (args.Int(0))
        {
            case icon when MayWear(session, guild, first) && Guilds.IsChoice(session, 2, second):
                (guild.Kept["icon"], guild.Kept["colour"]) = (first, second); break;
            case terms when first is >= Guild.Free and <= Guild.Closed && second is >= 1 and <= 200:
                (guild.Kept["door"], guild.Kept["from"]) = (first, second);
                LetAllIn(guild);
                break;
            default: return Refusal.NotThere;
        }
        Guilds.Note(guild);
        guild.Tell(session.Player, GuildNotice.Changed);
        return 0;
    }

    [Method("alliance_send_email", "text")]
    internal static JsonValue Letter(Session session, JsonValue args)
    {
        var (guild, text) = (session.Guild, args.Text(0));
        guild.Need(session.Player, Guild.Write);
        if (Fault(session, text, GuildRules.LongestLetter) is not 0 and var fault) return fault;
        if (guild.Kept["letters"].Int(0, 0) != ServerTime.Today) guild.Kept["letters"] = JsonValue.List(ServerTime.Today, 0);
        if (guild.Kept["letters"].Int(1) >= GuildRules.MostLetters) return GuildRules.NoMoreLetters;
        guild.Kept["letters"][1] = guild.Kept["letters"].Int(1) + 1;
        foreach (var player in guild.Captains) Mail.Write(guild.Role(player), session.Name, guild.Name, text);
        return 0;
    }
}
