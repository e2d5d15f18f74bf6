using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>The orders of game masters. Their methods say <c>Masters = true</c>, and nobody else gets that far.</summary>
static class GameMasters
{
    const int mostPieces = 100;
    const int common = SceneTypes.SCENE_TYPE_COMMON;

    /// <summary>What a press brings of each currency.</summary>
    static readonly (int Id, int Count)[] purse = [(gulls, 1_000_000), (glints, 10_000), (wind, 200), (oil, 200)];

    /// <summary>[currency, 0 more of it, 1 more of all, 2 nothing of any]</summary>
    [Method("add_gm_money", "number number", Masters = true)]
    internal static JsonValue Money(Session session, JsonValue args)
    {
        var (kind, mode, owned) = (args.Int(0), args.Int(1), session.Belongings);
        if (mode is < 0 or > 2 || mode == 0 && !purse.Any(part => part.Id == kind)) return Refusal.NotThere;
        session.Blow();
        foreach (var (id, count) in purse.Where(part => mode > 0 || part.Id == kind))
            if (mode == 2) owned.Pay(currency, id, owned.Count(currency, id)); else owned.Give(currency, id, count);
        return [0, new MasterPurse
        {
            Gulls = owned.Count(currency, gulls), Glints = owned.Count(currency, glints), Wind = owned.Count(currency, wind),
            Oil = owned.Count(currency, oil),
        }];
    }

    [Method("add_gm_item", "number number count", Masters = true)]
    internal static JsonValue Item(Session session, JsonValue args) => [0, Give(session, args.Int(0), args.Int(1), args.Int(2)).Changes];

    static Belongings Give(Session session, int type, int id, int count)
    {
        if (session.Tables.GetItemTable(id) is not { } row || row.ItemType != type) throw new Refusal(Refusal.NotThere);
        if (IsPiece(type) && count > mostPieces) throw new Refusal(Refusal.NotThere);
        var owned = new Belongings(session) { MakesRoom = true };
        owned.Give(type, id, count);
        return owned;
    }

    [Method("gm_add_badge_enchant", "_ number count", Masters = true)]
    internal static JsonValue Badge(Session session, JsonValue args) =>
        [0, JsonValue.ListOf([0, .. Give(session, badge, args.Int(1), args.Int(2)).Changes])];

    [Method("add_gm_treasure", "number count", Masters = true)]
    internal static JsonValue Gem(Session session, JsonValue args) => [0, Give(session, gem, args.Int(0), args.Int(1)).Changes];

    /// <summary>One part of each.</summary>
    [Method("add_gm_treasure_fragment", Masters = true)]
    internal static JsonValue GemParts(Session session, JsonValue _)
    {
        var owned = session.Belongings;
        foreach (var gem in session.Tables.Rows<TreasureFragmentArrayTable>())
            foreach (var part in gem.Fragments) owned.Give(Belongings.Part, part, 1);
        return [0, owned.Changes];
    }

    /// <summary>What is counted piece by piece stays.</summary>
    [Method("del_gm_item", Masters = true)]
    internal static JsonValue EmptyBag(Session session, JsonValue _)
    {
        session.Role["items"] = JsonValue.List();
        return 0;
    }

    /// <summary>[hero, level, quality, stars]. Nobody has fewer stars than he comes with.</summary>
    [Method("add_gm_fellow", "number number number number", Masters = true)]
    internal static JsonValue Hero(Session session, JsonValue args)
    {
        var (id, quality, star, crew, tables) = (args.Int(0), args.Int(2), args.Int(3), session.Crew, session.Tables);
        if (!HeroRules.IsHero(id) || tables.GetRoleTable(id) is not { } role) return Refusal.NotThere;
        if (tables.GetFellowQualityLevelTable(role.FellowABS)?.data[role.CharacterType]?[quality] is null) return Refusal.NotThere;
        var made = crew.Has(id) ? crew[id] : crew.Add(id);
        var skills = made[Crew.Skills];
        made[Crew.Level] = Math.Max(args.Int(1), made.Int(Crew.Level));
        made[Crew.Quality] = quality;
        made[Crew.Star] = Math.Clamp(star, Math.Max(role.Star, 1), Math.Max(role.StarLimit, 1));
        for (var seq = 0; seq < skills.Count; seq++) if (HeroRules.IsAwake(seq, quality)) skills[seq] = Math.Max(skills.Int(seq), 1);
        return [0, new MasterHero
        {
            Hero = id, Level = made.Int(Crew.Level), Exp = made.Int(Crew.Exp), Star = made.Int(Crew.Star), Quality = quality,
            FirstSkill = skills.Int(0), LastSkill = skills.Int(skills.Count - 1),
        }];
    }

    [Method("add_gm_level", "number", Masters = true)]
    internal static JsonValue Level(Session session, JsonValue args)
    {
        if (session.Tables.GetRoleLevelTable(args.Int(0)) is null) return Refusal.NotThere;
        (session.Record["level"], session.Record["exp"]) = (args.Int(0), 0);
        return 0;
    }

    /// <summary>A bare number of points.</summary>
    [Method("add_gm_set_team_exp", "number", Masters = true)]
    internal static JsonValue Experience(Session session, JsonValue args)
    {
        session.Learn(args.Int(0));
        return [0, new MasterLevel { Exp = session.Record.Int("exp"), Level = session.Record.Int("level") }];
    }

    /// <summary>With what has to be paid for it, or the next payment would not count.</summary>
    [Method("add_gm_vip_level", "number", Masters = true)]
    internal static JsonValue Patron(Session session, JsonValue args)
    {
        var (level, record) = (args.Int(0), session.Record);
        if (level != 0 && session.Tables.GetRoleVipLevelTable(level) is null) return Refusal.NotThere;
        var paid = session.Tables.GetRoleVipLevelTable(level)?.Credits ?? 0;
        (record["vip_level"], record["total_pay"], record["extra_vip_exp"]) = (level, paid, 0);
        return [0, new MasterPatron { Glints = record.Int("credits", 0), Level = level }];
    }

    /// <summary>[type, number, gifts, arguments, sender, title, text, _]. Type 0 brings its own words.</summary>
    [Method("add_gm_email", "_", Masters = true)]
    internal static JsonValue Letter(Session session, JsonValue args) => Post([session], args);
    [Method("add_gm_public_email", "_", Masters = true)]
    internal static JsonValue LetterToAll(Session session, JsonValue args) => Post(session.Everybody.ToArray(), args);

    /// <summary>[priority, text, seconds]: it runs over everybody's screen.</summary>
    [Method("add_gm_notice", "number line count", Masters = true)]
    internal static JsonValue Announce(Session session, JsonValue args)
    {
        foreach (var reader in session.Everybody.ToArray()) reader.Push("broadcast_GM_notice", JsonValue.List(args.Copy()));
        return 0;
    }

    static JsonValue Post(Session[] readers, JsonValue args)
    {
        foreach (var reader in readers)
        {
            if (!Mail.Post(reader, args)) return Refusal.NotThere;
            reader.Push(Notice.Letter, 0);
            reader.CountLetters();
        }
        return 0;
    }

    /// <summary>[captain, how bad it is]: from 1 on he has to leave the sea, from 3 on the game.</summary>
    [Method("add_gm_ban", "id count", Masters = true)]
    internal static JsonValue SendOff(Session session, JsonValue args)
    {
        const int captain = 2;
        if (session.Everybody.All(other => other.Player != args.Long(0))) return Refusal.NotThere;
        session.Server.Tell(args.Long(0), "sync_gm_ban", [captain, args.Int(1), 0]);
        return 0;
    }

    /// <summary>A chapter is open and won with all its stars; without a number, all of them.</summary>
    [Method("add_gm_update_scene", "number?", Masters = true)]
    internal static JsonValue Chapter(Session session, JsonValue args)
    {
        var all = session.Tables.Rows<SceneSettingTable>().Where(row => row.type == common);
        var chapters = all.Where(row => args.Int(0) == 0 || row.id == args.Int(0)).ToArray();
        foreach (var row in chapters) Stages.PassChapter(session, row.id, int.MaxValue);
        return chapters.Length > 0 ? 0 : Refusal.NotThere;
    }

    /// <summary>Everything that a hero wears is as strong as the captain's level allows.</summary>
    [Method("add_gm_equip_levelUp", "hero", Masters = true)]
    internal static JsonValue Strengthen(Session session, JsonValue args)
    {
        const int wearer = 2, level = 3;
        var most = session.Tables.GetRoleLevelTable(session.Record.Int("level"))?.EquipMaxLevel ?? 1;
        var worn = session.Role["equipment"].Where(piece => piece.Int(wearer) == args.Int(0) && piece.Int(level) < most).ToArray();
        foreach (var piece in worn) piece[level] = most;
        if (worn.Length > 0) session.Push("sync_send_equip_list", session.Role["equipment"]);
        return 0;
    }

    /// <summary>Everything that is counted by the day begins anew.</summary>
    [Method("clear_vip_activity", Masters = true)]
    internal static JsonValue NewDay(Session session, JsonValue _) => Forget(session, "tries");
    [Method("explore_reset_map", Masters = true)]
    internal static JsonValue NewChart(Session session, JsonValue _) => Forget(session, "chart");
    [Method("badge_game_reset", Masters = true)]
    internal static JsonValue NewDarkIsles(Session session, JsonValue _) => Forget(session, "dark isles");
    [Method("test_init_activity", Masters = true)]
    internal static JsonValue NewLetters(Session session, JsonValue _) => Forget(session, "letters of war");

    static JsonValue Forget(Session session, string mode)
    {
        session.Role.Remove(mode);
        return 0;
    }
}

partial class Session
{
    /// <summary>The server names the account of this player among its masters.</summary>
    internal bool IsMaster => Player != 0 && server.Masters.Contains(Record.Text("account"), StringComparer.OrdinalIgnoreCase);
}
