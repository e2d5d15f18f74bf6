using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// What every grown captain has: money and materials, "grown.json" says how much for each ten levels; and a team that fits his level.
/// </summary>
static class Grown
{
    const int gemsFrom = 19, firstGem = 5001, line = 0;

    static readonly JsonValue supplies =
        JsonText.Read(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "grown.json")), "grown.json");

    [Grows(0)]
    internal static void Supply(Session session, int level)
    {
        var owned = session.Belongings;
        session.Record["stamina"] = session.Tables.GetRoleLevelTable(level)?.Stamina ?? 0;
        foreach (var thing in supplies) owned.Give(thing.Int(0), thing.Int(1), Math.Max(thing.Int(2) * level / 10, 1));
    }

    [Grows(20)]
    internal static void Muster(Session session, int level)
    {
        var (crew, usual) = (session.Crew, UsualCrew.At(level));
        foreach (var id in UsualCrew.Heroes) if (!crew.Has(id)) crew.Add(id);
        // Places open at levels 3 and 4.
        var team = UsualCrew.Heroes.Take(Math.Clamp(level + 1, 3, 5)).ToArray();
        foreach (var hero in session.Role["heroes"])
        {
            var (raised, skills) = Raise(hero, team.Contains(hero.Int(0)) ? usual : usual.Behind);
            Tasks.DidOnce(session, TaskIDs.TASK_FELLOW_GREW_TIMES, 0, raised);
            Tasks.DidOnce(session, TaskIDs.TASK_SKILL_LV_UP_TIMES, 0, skills);
        }

        IEnumerable<int> Aboard() => Teams.All(session)[line][3].Select(place => place.Int(0)).Where(id => id != 0);
        foreach (var id in team.Except(Aboard()).ToArray()) Teams.Switch(session, [line, id, Aboard().Except(team).FirstOrDefault()]);
        foreach (var (place, id) in team.Index())
        {
            foreach (var piece in usual.Equipment(crew.Role(id)))
                Teams.Wear(session, [line, id, Piece(session, equipment, piece, usual.Gear), 0]);
            if (level >= gemsFrom) Teams.Set(session, [line, id, Piece(session, gem, firstGem + place, 0)]);
        }
        if (level > 30) Outgrow(session, team, level);
    }

    /// <summary>What they have grown out of still lies in the bag.</summary>
    static void Outgrow(Session session, IEnumerable<int> team, int level)
    {
        var before = UsualCrew.At(level - 20);
        foreach (var piece in team.SelectMany(id => before.Equipment(session.Crew.Role(id))).Distinct())
            Piece(session, equipment, piece, before.Gear);
    }

    /// <returns>How many levels he and his skills have risen.</returns>
    static (int Levels, int Skills) Raise(JsonValue hero, UsualCrew usual)
    {
        int Skills() => hero[Crew.Skills].Sum(skill => skill.Int());
        var (level, skills) = (hero.Int(Crew.Level), Skills());
        void AtLeast(JsonValue list, int place, int value) => list[place] = Math.Max(list.Int(place), value);
        AtLeast(hero, Crew.Level, usual.Hero);
        AtLeast(hero, Crew.Star, usual.Star);
        AtLeast(hero, Crew.Quality, usual.Quality);
        for (var seq = 0; seq < hero[Crew.Skills].Count; seq++)
            if (HeroRules.IsAwake(seq, hero.Int(Crew.Quality))) AtLeast(hero[Crew.Skills], seq, usual.SkillAt(seq));
        return (hero.Int(Crew.Level) - level, Skills() - skills);
    }

    /// <summary>A new piece of this level, by its number.</summary>
    static long Piece(Session session, int type, int item, int level)
    {
        session.Belongings.Give(type, item, 1);
        var piece = session.Role[type == gem ? "gems" : "equipment"].Last();
        piece[3] = level;
        return piece.Long(0);
    }
}
