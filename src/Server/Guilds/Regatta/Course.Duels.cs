using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

// Two boats side by side. "fights" keeps { "ONE-OTHER": { "one": who has attacked, "other", "end": when patience ends, "ours" and
// "theirs": the crews, "chance", "shown": to the captain who is attacked, "winner": once that is known, "back": who has come out of
// it, "over": the loser's boat is down } }.
// Both captains see the same fight, for it follows from crews and chance alone; the server works it out meanwhile.
partial class Course
{
    const int lastsAmongThem = 10, patience = 240, slowest = 3;
    /// <summary>Seconds in which nobody touches a boat that has just been mended.</summary>
    const int spares = 15;

    JsonValue Fights => Kept.Has("fights") ? Kept["fights"] : Kept["fights"] = JsonValue.Map();
    /// <summary>The one in which he still is: a loser may be mended and fight again while the winner watches.</summary>
    JsonValue? FightOf(long captain) => Fights.FirstOrDefault(duel => (duel.Long("one") == captain || duel.Long("other") == captain)
        && (!duel.Has("over") || duel.Long("winner") == captain));

    internal bool MayFight(long captain, long other) =>
        ServerTime.Now >= Start && this[captain] is { } own && own.Int("state") is Free or Protected
            && ServerTime.Passed(own.Long("fought", 0)) >= Server.Fight.Shortest && this[other] is { } enemy
            && enemy.Int("state") == Free && own.Long("guild") != enemy.Long("guild");

    JsonValue Fight(long one, long other, long end)
    {
        Set(one, Fighting);
        Set(other, Fighting);
        return Fights[$"{one}-{other}"] = new() { ["one"] = one, ["other"] = other, ["end"] = end, ["back"] = JsonValue.List() };
    }

    /// <returns>The chance that decides it.</returns>
    internal int Fight(long one, long other, JsonValue ours, JsonValue theirs)
    {
        var (duel, chance) = (Fight(one, other, ServerTime.Now + patience), Luck.Dice.Next(1, int.MaxValue));
        (duel["ours"], duel["theirs"], duel["chance"]) = (ours.Copy(), theirs.Copy(), chance);
        this[one]!["fought"] = ServerTime.Now;
        return chance;
    }

    /// <summary>The captain who is attacked sees it from his side.</summary>
    internal void Show(long one)
    {
        if (FightOf(one) is not { } duel || !duel.Has("ours") || duel.Has("shown") || duel.Has("over") || duel.Long("one") != one) return;
        duel["shown"] = 1;
        var (ours, role) = (duel["ours"], People.Role(regatta.Server, one));
        regatta.Server.Tell(duel.Long("other"), Notice.BoatAttacked, new BoatAttacked
        {
            Captain = one, Chance = duel.Int("chance"), Lives = Whole, OwnLives = Whole, Heroes = ours[0].Copy(), Ship = Ships.Seen(role),
            Leader = ours.Int(2), ShipInFight = ours[1].Copy(), Ours = duel["theirs"].Copy(),
        });
    }

    /// <summary>Whoever has attacked may have lost his line, or closed the game, before he began. Nobody waits for him.</summary>
    void ShowLate(long now)
    {
        foreach (var duel in Fights.Where(duel => now >= duel.Long("end") - patience + slowest).ToArray()) Show(duel.Long("one"));
    }

    internal JsonValue? Undecided(long captain) => FightOf(captain) is { } duel && duel.Has("ours") && !duel.Has("winner") ? duel : null;

    /// <summary>It has been worked out. Whoever was quicker learns it now.</summary>
    internal void Decide(long one, int chance, bool won)
    {
        if (FightOf(one) is not { } duel || duel.Int("chance", 0) != chance || duel.Has("winner")) return;
        duel["winner"] = duel.Long(won ? "one" : "other");
        if (duel["back"].Count > 0) Settle(duel, duel["back"].Long(0));
    }

    /// <summary>He comes out of his fight.</summary>
    /// <param name="word">Who has won, as far as he knows. It counts where nobody works fights out.</param>
    /// <param name="rival">
    /// With whom, where he says so: whoever watches one for long may have been attacked by somebody else meanwhile.
    /// </param>
    /// <returns>False when he was in none.</returns>
    internal bool End(long captain, bool word, long? rival = null)
    {
        if (FightOf(captain) is not { } duel) return false;
        if (rival is { } other && duel.Long("one") != other && duel.Long("other") != other) return false;
        if (!duel["back"].Holds(captain)) duel["back"].Add(captain);
        if (regatta.Server.Referee is null && duel.Long("one") == captain)
            duel["winner"] = duel.Long(word ? "one" : "other");
        if (duel.Has("winner")) Settle(duel, captain);
        return true;
    }

    /// <summary>His boat leaves this water, and may have been attacked in the last moment.</summary>
    void GiveUp(long captain)
    {
        if (FightOf(captain) is not { } duel) return;
        duel.TryAdd("winner", duel.Long(duel.Long("one") == captain ? "other" : "one"));
        Settle(duel, captain);
    }

    /// <summary>The loser is towed home at once. A winner who still watches stays out of reach until he is back.</summary>
    void Settle(JsonValue duel, long back)
    {
        var (winner, loser) = (duel.Long("winner"), duel.Long(duel.Long("winner") == duel.Long("one") ? "other" : "one"));
        if (!duel.Has("over")) Sink(winner, loser);
        duel["over"] = 1;
        if (winner != back && !MadeUp.Is(winner) && !duel["back"].Holds(winner)) return;
        Fights.Remove($"{duel.Long("one")}-{duel.Long("other")}");
        if (this[winner]!.Int("state") == Fighting) Set(winner, Free);
    }

    /// <summary>Nobody has come out of it. Made-up captains fight as strongly as they are; who has attacked and gone has lost.</summary>
    void Settle(JsonValue duel)
    {
        var (one, other) = (duel.Long("one"), duel.Long("other"));
        if (!duel.Has("winner"))
        {
            var (first, second) = MadeUp.Is(one) ? (Spirit(one, other), Spirit(other, one)) : (0, 1);
            duel["winner"] = Luck.Dice.NextDouble() * (first + second) < first ? one : other;
        }
        Settle(duel, duel.Long("winner"));
    }

    /// <summary>The side with fewer boats fights harder: so a race stays open until those who are played decide it.</summary>
    double Spirit(long captain, long rival) => (double)MadeUp.Might(regatta.Server, captain) * Afloat(this[rival]!.Long("guild"));

    void Sink(long winner, long loser)
    {
        if (Kept.Long("first") == 0) Kept["first"] = winner;
        var boat = this[winner]!;
        (boat["sunk"], boat["honour"]) = (boat.Int("sunk") + 1, boat.Int("honour") + RegattaRules.Honour);
        Tell(Notice.BoatSunk, new BoatSunk
        {
            Winner = winner, Loser = loser, Sunk = boat.Int("sunk"), Honour = boat.Int("honour"), Lives = Whole,
        });
        if (this[loser]!.Int("state") == Gone) return;
        Set(loser, Sunk, MadeUp.Is(loser) ? 0 : ServerTime.Now + RegattaRules.Mends);
        if (MadeUp.Is(loser)) return;
        var (x, y) = Berth(Shore(this[loser]!.Long("guild")), this[loser]!.Int("y"));
        Move(loser, x, y, but: 0);
    }

    static bool IsMended(JsonValue boat) => boat.Int("state") == Sunk && boat.Long("until", 0) > 0;

    /// <summary>Captains who are played come back into the race; for a moment nobody may attack them.</summary>
    void Mend(long now)
    {
        foreach (var (key, boat) in Boats.Pairs.Where(boat => boat.Value.Long("until", 0) is > 0 and var until && until <= now).ToArray())
            if (boat.Int("state") == Sunk) Set(long.Parse(key), Protected, now + spares);
            else if (boat.Int("state") == Protected) Set(long.Parse(key), Free);
    }
}
