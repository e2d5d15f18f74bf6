using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>A player's heroes, each a <see cref="HeroRecord"/>.</summary>
sealed class Crew(Session session)
{
    internal const int Exp = 1, Level = 2, Star = 3, Quality = 5, Skills = 6, Potential = 7, Bonds = 8;

    JsonValue Heroes => session.Role["heroes"];
    DataTableMgr Tables => session.Tables;
    /// <summary>No hero rises above it.</summary>
    int HighestLevel => Tables.GetRoleLevelTable(session.Record.Int("level"))?.FellowLevel ?? 1;

    public bool Has(int id) => Heroes.Any(hero => hero.Int(0) == id);
    public JsonValue this[int id] => Heroes.FirstOrDefault(hero => hero.Int(0) == id) ?? throw new Refusal(Refusal.NotThere);
    public RoleTable Role(int id) => Tables.GetRoleTable(id) ?? throw new Refusal(Refusal.NotThere);

    public JsonValue Add(int id)
    {
        JsonValue hero = new HeroRecord { Hero = id, Level = 1, Star = Math.Max(Role(id).Star, 1), Quality = 1, Skills = [1, 0, 0, 1] };
        Heroes.Add(hero);
        return hero;
    }

    /// <summary>Experience of one hero; above the highest level nothing counts. Gives [level, experience].</summary>
    public JsonValue Learn(int id, long experience)
    {
        var hero = this[id];
        var level = hero.Int(Level);
        experience += hero.Int(Exp);
        int Needed() => Tables.GetRoleLevelTable(level)?.HeroExp ?? int.MaxValue;
        while (level < HighestLevel && experience >= Needed())
        {
            experience -= Needed();
            level++;
        }
        (hero[Level], hero[Exp]) = (level, (int)Math.Min(experience, Needed()));
        return JsonValue.List(level, hero[Exp].Int());
    }
}

partial class Session
{
    internal Crew Crew => new(this);
}
