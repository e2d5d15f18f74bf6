using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

// The fights. Both sides begin with the lives with which they left the last one.
static partial class Expedition
{
    /// <summary>
    /// In per cent: how strong a crew each of the six has beside a fair match, and how strong it must be to
    /// be as good as others of its power, by camp. "./bench voyage" tells how far captains come.
    /// </summary>
    static readonly int[] strength = [72, 80, 88, 96, 104, 112], camps = [100, 97, 100, 88];
    /// <summary>The navy is harder on young crews: its share is so much less for each level that they lack.</summary>
    const int navy = 2, grown = 37, lessPerLevel = 2;

    /// <summary>Somebody of the sea's own camp, the same all through the voyage.</summary>
    static ExpeditionFoe Foe(Session session, int scene, int place, JsonValue voyage)
    {
        var (tables, camp) = (session.Tables, Sea(session, scene).Type);
        var harbours = tables.Rows<ServerNameDesTable>().Select(row => row.id).ToArray();
        var number = voyage.Int("day") * 7 + voyage.Int("starts", 0) * 5 + camp * 31 + place * 17;
        var harbour = harbours[number % harbours.Length];
        var people = MadeUp.In(session.Server, harbour).ToArray();
        var player = people.Length == 0 ? (long)harbour * Roles.Room : people[number % people.Length];
        var role = MadeUp.Role(tables, player, Level(voyage.Int("level"), camp, place), number, camp);
        var record = role["record"];
        return new()
        {
            Crew = [People.Snapshots(role), JsonValue.List(), People.Crew(role).Captain, record["might"].Copy()],
            Lives = [.. voyage["fights"][place][1].Select(life => life.Int())],
            Captain = new()
            {
                Harbour = harbour, Player = player, Name = CompanyRules.Name(tables, number), Level = record.Int("level"),
                Portrait = record.Int("head_id"),
            },
        };
    }

    /// <param name="fair">That of a fair match.</param>
    internal static int Level(int fair, int camp, int place)
    {
        var share = camps[camp - 1] - (camp == navy ? Math.Max(grown - fair, 0) * lessPerLevel : 0);
        var most = (long)UsualCrew.At(fair).Power * strength[place] * share / 10_000;
        return Enumerable.Range(1, UsualCrew.HighestLevel).Last(level => level == 1 || UsualCrew.At(level).Power <= most);
    }

    /// <summary>[_, sea, fight, [hero or 0 …]]</summary>
    [Method("enter_scene_yuanzheng", "_ number number crew", Function = FunctionID.Expedition)]
    internal static JsonValue Begin(Session session, JsonValue args)
    {
        var (kept, scene, place) = (Kept(session), args.Int(1), args.Int(2) - args.Int(1) * 100 - 1);
        var voyage = Voyage(session, kept, scene);
        if (!IsOpen(session, scene) && !IsUnderWay(voyage)) return closed;
        if (voyage["fights"][place] is not { IsNone: false } fight) return Refusal.NotThere;
        if (fight.Int(0) != open) return fight.Int(0) == won ? wonAlready : Refusal.NotNow;
        var ship = voyage.Int("ship");
        if (ship == 0 || Life(voyage, ship) < 1) return fullOfHoles;
        var hull = Hull(voyage, ship);
        var lives = args[3].Select(hero => hero.Int() == 0 ? 0 : hull[2].Int($"{hero}", Whole)).ToArray();
        if (lives.All(life => life < 1)) return nobodyStands;
        kept["at"] = scene;
        Keep(session, kept);
        var (foe, crew) = (Foe(session, scene, place, voyage), People.Muster(session.Role, args[3]));
        // In the waters of her own people she helps his crew.
        if (Ships.Of(session.Role, ship) is var (item, _)) crew[1].Add(item);
        var sides = new Encounter(scene, args.Int(2), crew, foe.Crew)
        {
            CrewLives = [.. lives.Where((_, at) => args[3].Int(at) != 0)], FoeLives = foe.Lives, Rage = hull.Int(1),
        };
        return [0, new ExpeditionBegun
        {
            Token = Fight.Begin(session, "expedition", args.Int(2), sides, ship), Lives = lives, Rage = hull.Int(1),
        }];
    }

    /// <summary>
    /// [_, sea, fight, 1 when won, _, [life of each foe …], token, _, [[hero, life] …], rage]
    /// </summary>
    [Method("end_scene_yuanzheng", "_ number number number _ [whole…?]? text _ [[number whole]…?]? whole?")]
    internal static JsonValue End(Session session, JsonValue args)
    {
        var (kept, scene, id) = (Kept(session), args.Int(1), args.Int(2));
        var (voyage, place) = (Voyage(session, kept, scene), id - scene * 100 - 1);
        var fought = Fight.End(session, "expedition", id, args.Text(6), atOnce: true);
        var (victory, ship, fight) = (fought.IsWon(args.Int(3) == 1), fought.About.Int(), voyage["fights"][place]);
        // The voyage may have begun anew meanwhile.
        if (fight.Int(0) != open) return Refusal.NotNow;
        // What was taken stays taken, whoever has healed him meanwhile. Somebody is left until the fight is won.
        int[] before = [.. fight[1].Select(life => life.Int())], left = [.. before.Select((life, foe) =>
            victory ? 0 : foe < args[5].Count ? Math.Min(life, Share(args[5][foe])) : life)];
        var harm = 100 - left.Sum() * 100 / Math.Max(before.Sum(), 1);
        if (victory || fought.Harm(harm) == harm) foreach (var (foe, life) in left.Index()) fight[1][foe] = life;
        if (!victory && fight[1].All(life => life.Int() == 0)) fight[1][0] = 1;
        var hull = Hull(voyage, ship);
        var ends = fought.Heroes.Select(hero => (Hero: hero, Before: hull[2].Int($"{hero}", Whole),
            Life: args[8].FirstOrDefault(end => end.Int(0) == hero) is { } end ? Share(end[1]) : 0)).ToArray();
        // Nobody brings home more than can be left of such a crew.
        var whole = Math.Clamp((int)(ends.Sum(hero => (long)hero.Life) * 100 / Math.Max(ends.Sum(hero => (long)hero.Before), 1)), 1, 100);
        // Nobody rises who was down before.
        var lives = ends.Select(hero => hero.Before == 0 ? 0 : (int)((long)hero.Life * fought.Left(whole) / whole)).ToArray();
        foreach (var (hero, life) in ends.Zip(lives)) hull[2][$"{hero.Hero}"] = life;
        // Whoever wins brings her home, if only just.
        hull[0] = Math.Max((int)lives.Average(), victory ? 1 : 0);
        hull[1] = Math.Max(args.Int(9), 0);

        var (owned, points, afloat) = (session.Belongings, 0, 0);
        if (victory)
        {
            var (sea, last) = (Sea(session, scene), place + 1 == voyage["fights"].Count);
            fight[0] = won;
            if (last) voyage["home"] = ServerTime.Today; else voyage["fights"][place + 1][0] = open;
            var box = session.Tables.GetYuanZhengBoxRewards(sea.Type, sea.Row.data[id]!.BoxID, session.Record.Int("level"));
            foreach (var gift in session.Tables.ReduceYuanZhengBox(box, kept["counts"].Int(newStarts)))
                owned.Give(gift.Type, gift.ID, gift.Count);
            if (last) afloat = Ships.Fleet(session)
                .Sum(one => ExpeditionRules.Worth(session.Tables.GetShipTable(one.Item)?.Grade, Life(voyage, one.Number)));
            points = sea.Row.data[id]!.BaseScores + afloat;
        }
        kept["points"] = kept.Int("points") + points;
        Keep(session, kept);
        if (points > 0) Score(session, kept.Int("points"));
        return [0, new ProtoExpeditionEndDungeon
        {
            score = points, shipScore = afloat, boxItems = owned.Records, ship = [ship, hull.Int(0)],
            nextDungeonInfo = Told(session, kept, [scene]),
        }];
    }

    static int Share(JsonValue life) => life.Int() < 0 ? Whole : Math.Min(life.Int(), Whole);
}
