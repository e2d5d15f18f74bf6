using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>
/// What happens in the houses of a guild: the board with its tasks, the Sunken Hall, the Training Yard, and the company there.
/// </summary>
public sealed partial class GuildHouseTests
{
    const int ballroom = 1, ankleDeep = 80001;

    static Harbour Open(params string[] names)
    {
        var harbour = Harbour.Grown(60, names);
        harbour.Edit(role => role["record"]["vip_level"] = 3);
        return harbour;
    }
    static int Code(JsonValue answer) => answer.Kind == JsonKind.List ? answer.Int(0) : answer.Int();
    static JsonValue Team(Harbour harbour, string who) => JsonValue.ListOf(
        harbour.Look(server => People.Crew(server.Store[$"players/{harbour.Ids[who]}"]).Heroes.Select(hero => hero[0].Copy()).ToArray()));
    static long Found(Harbour harbour, string leader, params string[] others)
    {
        var guild = harbour[leader].Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        foreach (var other in others) Assert.Equal(0, Code(harbour[other].Call("alliance_req", guild)));
        return guild;
    }
    /// <summary>At a table of made-up captains.</summary>
    static long Join(Harbour harbour, string who)
    {
        var guild = harbour[who].Call("alliance_list", [1])[1][0][0].Long(0);
        Assert.Equal(0, Code(harbour[who].Call("alliance_req", guild)));
        return guild;
    }

    [Fact]
    public void AGuildOpensTheHallAndAllFightTheSameHost()
    {
        using var harbour = Open("wren", "ottie", "tib");
        var (wren, ottie, guild) = (harbour["wren"], harbour["ottie"], Found(harbour, "wren", "ottie"));
        // Only with the right chair, for something that lies in the stores, and where it leads somewhere.
        foreach (var (who, args, code) in new (string, JsonValue, int)[] { ("tib", [ballroom, ankleDeep], 185),
            ("ottie", [ballroom, ankleDeep], 253), ("wren", [ballroom, ankleDeep], 259), ("wren", [2, ankleDeep], 21) })
            Assert.Equal((who, code), (who, Code(harbour[who].Call("alliance_open_scene", args))));
        Assert.Equal(261, Code(wren.Call("alliance_scene_info", [ankleDeep])));
        harbour.Look(server => server.Store[$"guilds/{guild}"]["stores"] = 700);
        Assert.Equal("[0,[200]]", wren.Call("alliance_open_scene", [ballroom, ankleDeep]).ToString());
        Assert.Equal(260, Code(wren.Call("alliance_open_scene", [ballroom, ankleDeep])));

        // Two are in there at once, and what both do counts.
        int Room(int room) => ankleDeep * 100 + room;
        JsonValue Enter(string who, int room = 1) =>
            harbour[who].Call("alliance_enter_scene", [ballroom, ankleDeep, Room(room), Team(harbour, who)]);
        JsonValue End(string who, JsonValue token, int left, int room = 1) =>
            harbour[who].Call("alliance_end_scene", [ballroom, ankleDeep, Room(room), 1, JsonValue.List(), token, 5000, left, left,
                JsonValue.List(JsonValue.List(Host(room), left)), 1]);
        int Host(int room) => wren.Call("alliance_scene_info", [ankleDeep])[1][0][$"{Room(room)}"][1][0][0].Int(0);
        Assert.Equal(261, Code(Enter("wren", 2)));
        var (first, second) = (Enter("wren")[1], Enter("ottie")[1]);
        Assert.Equal(22, Code(End("ottie", first, 9000)));
        Assert.Equal("[0,[0,9000]]", End("wren", first, 9000).ToString());
        // Nobody beats him alone, whatever he reports, and a fight ends once.
        Assert.Equal(("[0,[0,8000]]", 22), (End("ottie", second, 0).ToString(), Code(End("ottie", second, 0))));
        Assert.Equal([harbour.Ids["wren"], harbour.Ids["ottie"]],
            ottie.Call("alliance_global_rank", [ankleDeep])[1].Select(row => row.Long(1)).Order());
        Assert.Equal((0, 258), (Code(Enter("wren")), Code(Enter("wren"))));

        // Whoever ends it opens the way for all; chests stand there for everybody, once.
        harbour.Look(server => server.Store[$"guilds/{guild}"]["halls"][$"{ballroom}"]["rooms"] = JsonValue.List(0, 50_000, 1_000_000,
            1_000_000, 1_000_000, 1_000_000, 1_000_000, 1_000_000));
        Assert.Equal(22, Code(ottie.Call("alliance_received_chest", [ankleDeep, 4850])));
        Assert.Equal("[0,[1,0]]", End("ottie", Enter("ottie", 2)[1], 0, 2).ToString());
        foreach (var who in new[] { "wren", "ottie" })
            Assert.Equal((0, 22), (Code(harbour[who].Call("alliance_received_chest", [ankleDeep, 4850])),
                Code(harbour[who].Call("alliance_received_chest", [ankleDeep, 4850]))));
        Assert.Equal((21, 21),
            (Code(wren.Call("alliance_received_chest", [ankleDeep, 0])), Code(wren.Call("alliance_received_chest", [ankleDeep, 1]))));
        var task = wren.Call("alliance_honor_scene_task_list")[1]["69"];
        Assert.Equal((2, 1), (task["11"].Int(0), task["11"].Int(1)));
        Assert.Equal((0, 22, 22), (Code(wren.Call("alliance_honor_scene_task_receive_rewards", [69, 11])),
            Code(wren.Call("alliance_honor_scene_task_receive_rewards", [69, 11])),
            Code(wren.Call("alliance_honor_scene_task_receive_rewards", [69, 12]))));
        // It stands open for three days.
        harbour.Ahead = TimeSpan.FromDays(3.1);
        Assert.Equal((261, 0),
            (Code(wren.Call("alliance_scene_info", [ankleDeep])), wren.Call("alliance_scene_list")[1][$"{ballroom}"].Int(1)));
    }

    [Fact]
    public void AGuildWhoseLastMadeUpCaptainMakesRoomHasAHead()
    {
        using var harbour = Open("wren", "ottie");
        var (guild, wren) = (Join(harbour, "wren"), harbour.Ids["wren"]);
        // Only the head is still made up; on all other chairs sit captains like her.
        harbour.Look(server =>
        {
            var (store, kept) = (server.Store, new Guild(server, server.Store[$"guilds/{guild}"]));
            foreach (var extra in kept.Extras.Where(extra => extra != kept.Leader).ToArray()) kept.Members.Remove($"{extra}");
            for (var other = wren + 10; !kept.Captains.Skip(kept.Limits.MaxMember - 2).Any(); other++)
            {
                foreach (var (field, value) in store[$"players/{wren}"].Pairs) store[$"players/{other}"][field] = value.Copy();
                kept.Members[$"{other}"] = kept[wren].Copy();
            }
            return 0;
        });
        Assert.Equal(0, Code(harbour["ottie"].Call("alliance_req", guild)));
        Assert.Equal(wren, harbour["ottie"].Call("alliance_info")[1][0].Long(1));
    }

    [Fact]
    public void WhatOneDoesForTheBoardCountsForAllAndIsPaidOnce()
    {
        using var harbour = Open("wren", "ottie");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        var guild = Found(harbour, "wren", "ottie");
        var own = wren.Call("alliance_honor_daily_task_list")[1];
        Assert.Equal((3, 22, 21), (own.Count, Code(wren.Call("alliance_honor_daily_task_receive_rewards", own[0].Int(0))),
            Code(wren.Call("alliance_honor_daily_task_receive_rewards", 999))));
        Assert.Equal(0, wren.Call("alliance_honor_public_task_list")[1].Int(0));
        // Everything that could be asked for has been done, by the other one.
        harbour.Look(server =>
        {
            var (other, board) = (server.Sessions.Single(session => session.Player == harbour.Ids["ottie"]),
                server.Store[$"players/{harbour.Ids["wren"]}"]["tasks"]["today"]);
            foreach (var row in server.Design.Tables.Rows<Tables.AllianceHonorPublicTaskTable>())
                GuildTasks.Count(other, row.TaskType, row.TaskAim[0], 150);
            foreach (var row in server.Design.Tables.Rows<Tables.AllianceHonorDailyTaskTable>())
                board[$"{row.TaskType}/{row.TaskAim[0]}"] = 10;
            return 0;
        });
        var honour = wren.Call("alliance_honor_daily_task_receive_rewards", own[0].Int(0));
        Assert.Equal((0, 10, 22),
            (Code(honour), honour[1].Int(1), Code(wren.Call("alliance_honor_daily_task_receive_rewards", own[0].Int(0)))));
        foreach (var sailor in new[] { wren, ottie })
        {
            var all = sailor.Call("alliance_honor_public_task_list")[1];
            Assert.Equal((1000, 5, 0, 0), (all.Int(0), all[1].Count, all[2].Count, all[3].Count));
            var task = all[1][0].Int(0);
            Assert.Equal((0, 22), (Code(sailor.Call("alliance_honor_public_task_receive_rewards", task)),
                Code(sailor.Call("alliance_honor_public_task_receive_rewards", task))));
            Assert.Equal((0, 22), (Code(sailor.Call("alliance_honor_public_task_receive_score_box_rewards", 5)),
                Code(sailor.Call("alliance_honor_public_task_receive_score_box_rewards", 5))));
        }
        // She has heard of each of the five, though he did them.
        Assert.Equal(5, wren.Pushes.Count(push => push == "sync_alliance_honor_task_status_changed [2,0]"));
        // Whoever leaves is paid at once, and no second time for the same week when he sits down again.
        Assert.Equal((0, 0), (Code(ottie.Call("alliance_leave")), Code(wren.Call("alliance_alms", [1, 1]))));
        Assert.Equal(185, Code(ottie.Call("alliance_honor_public_task_list")));
        harbour.Ahead = TimeSpan.FromHours(25);
        Assert.Equal(0, Code(ottie.Call("alliance_req", guild)));
        foreach (var task in ottie.Call("alliance_honor_public_task_list")[1][1])
            Assert.Equal(22, Code(ottie.Call("alliance_honor_public_task_receive_rewards", task.Int(0))));
        harbour.Ahead = TimeSpan.FromDays(7);
        // In a new week nothing is done yet, and nothing taken.
        var next = wren.Call("alliance_honor_public_task_list")[1];
        Assert.Equal((true, 0, 0), (next.Int(0) < 1000, next[2].Count, next[3].Count));
        // What was left there has followed, once: four tasks and four chests of the week, also to him who has gone, and two of her own
        // tasks on that day.
        int Letters(string who, string type, string number) => harbour.Look(server => server.Store[$"players/{harbour.Ids[who]}"]["mails"]
            .Count(letter => letter[2].ToString() == type && letter[3].ToString() == number && letter[4].Count > 0));
        Assert.Equal((1, 1, 1), (Letters("wren", "4", "12"), Letters("wren", "1", "4"), Letters("ottie", "4", "12")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AWeekIsPaidAsItEndsWhetherSomebodyLooksThenOrNot(bool looks)
    {
        using var harbour = Open("wren");
        var (wren, guild) = (harbour["wren"], Join(harbour, "wren"));
        // On Wednesday each task lacks only what her made-up mates do by Sunday.
        var rows = wren.Call("alliance_honor_public_task_list")[1][1].Select(task => task.Int(0)).ToArray();
        var earned = harbour.Look(server =>
        {
            var (tables, done) = (server.Design.Tables, server.Store[$"guilds/{guild}"]["together"]["done"]);
            var tasks = rows.Select(row => tables.GetallianceHonorPublicTaskTable(row)!).ToArray();
            foreach (var task in tasks) done[$"{task.TaskType}/{task.TaskAim[0]}"] = task.TaskAim[1] - 1;
            return tasks.SelectMany(task => task.Rewards)
                .Concat(tables.Rows<Tables.AllianceHonorPublicTaskScoreBoxTable>().SelectMany(chest => chest.Rewards))
                .Where(gift => gift.ID == knots).Sum(gift => gift.Count);
        });
        foreach (var day in looks ? (int[])[4, 12] : [12])
        {
            harbour.Ahead = TimeSpan.FromDays(day);
            wren.Call("alliance_info");
        }
        Assert.Equal(earned, wren.Call("email_list")[1].Where(letter => (letter.Int(2), letter.Int(3)) == (4, 12))
            .SelectMany(letter => letter[4]).Where(gift => gift.Int(1) == knots).Sum(gift => gift.Int(2)));
        // Nor is the new week's honour that of the old one.
        const int cake = 30;
        var (honour, mates) = harbour.Look(server =>
            (server.Store[$"guilds/{guild}"]["week"].Int(1), server.Store[$"guilds/{guild}"]["members"].Count));
        Assert.InRange(honour, 1, mates * cake);
    }

    [Fact]
    public void WhoeverIsSentAwayGetsWhatHisOwnTasksHadEarned()
    {
        const int currency = 1, knots = 6, twoRooms = 11;
        using var harbour = Open("wren", "ottie");
        var (ottie, id) = (harbour["ottie"], harbour.Ids["ottie"]);
        var guild = Found(harbour, "wren", "ottie");
        harbour.Look(server => server.Store[$"guilds/{guild}"]["best"] = new() { [$"{ballroom}"] = 2 });
        var tasks = ottie.Call("alliance_honor_daily_task_list")[1].Select(task => task.Int(0)).ToArray();
        var earned = harbour.Look(server =>
        {
            var (today, rows) = (server.Store[$"players/{id}"]["tasks"]["today"],
                tasks.Select(task => server.Design.Tables.GetAllianceHonorDailyTaskTable(task)!).ToArray());
            foreach (var row in rows) today[$"{row.TaskType}/{row.TaskAim[0]}"] = row.TaskAim[1];
            return rows.SelectMany(row => row.Rewards).Where(gift => gift.ID == knots).Sum(gift => gift.Count);
        });
        Assert.Equal(0, Code(harbour["wren"].Call("alliance_clean", [id])));
        harbour.Ahead = TimeSpan.FromDays(1);
        var gifts = ottie.Call("email_list")[1].SelectMany(letter => letter[4]).Select(gift => gift.ToString()).ToArray();
        Assert.Contains($"[{currency},{knots},{earned}]", gifts);
        // So does what all of them had reached in the hall, once.
        var rooms = harbour.Look(server => server.Design.Tables.Rows<Tables.AllianceHonorSceneTaskTable>().First().data[twoRooms]!.Rewards);
        Assert.Single(gifts, gift => gift == $"[{rooms[1].Type},{rooms[1].ID},{rooms[1].Count}]");
        Assert.Equal((0, 22), (Code(ottie.Call("alliance_req", guild)), Code(ottie.Call("alliance_honor_scene_task_receive_rewards",
            [69, twoRooms]))));
    }

    [Fact]
    public void TheCompanyWorksForTheWeekThatIsAndItsGiftsCount()
    {
        const int tenGifts = 1;
        using var harbour = Open("wren");
        var wren = harbour["wren"];
        Join(harbour, "wren");
        JsonValue Week() => wren.Call("alliance_honor_public_task_list")[1];
        var gifts = new List<int>();
        // Each of the three boards, on its Monday after a time without a look.
        for (var week = 0; week < 3; week++)
        {
            harbour.WaitFor(DayOfWeek.Monday);
            gifts.AddRange(Week()[1].Where(task => task.Int(0) == tenGifts).Select(task => task.Int(2)));
            Assert.InRange(Week().Int(0), 0, 100);
        }
        Assert.Equal([10], gifts);
    }

    [Fact]
    public void AFinishedGuildTakesGiftsForItsStores()
    {
        const int finest = 8100, finished = 391, garden = 6;
        using var harbour = Open("wren");
        var (wren, guild) = (harbour["wren"], Join(harbour, "wren"));
        int Kept(Func<JsonValue, int> part) => harbour.Look(server => part(server.Store[$"guilds/{guild}"]));
        for (var house = 1; house <= garden; house++)
            harbour.Look(server => server.Store[$"guilds/{guild}"]["buildings"][$"{house}"] = house < garden ? finest : finest - 100);
        // While something is left to build, all gifts go there.
        Assert.Equal(finished, Code(wren.Call("alliance_alms", [1, 1])));
        harbour.Ahead = TimeSpan.FromDays(1);
        wren.Call("alliance_info");
        Assert.InRange(Kept(kept => kept["buildings"].Int($"{garden}")), finest, finest + 100);
        var stores = Kept(kept => kept.Int("stores"));
        Assert.Equal((0, stores + 10), (Code(wren.Call("alliance_alms", [1, 1])), Kept(kept => kept.Int("stores"))));
    }

    [Fact]
    public void HeroesTrainWhileOthersHelp()
    {
        using var harbour = Open("wren", "ottie", "tib");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        Found(harbour, "wren", "ottie");
        var rings = wren.Call("fellow_training_get_status")[1];
        Assert.Equal([0, -1, -1, -1], rings.Select(ring => ring.Int(0)));
        var hero = Team(harbour, "wren").Int(0);
        // A ring that is shut, somebody who isn't there, nothing to collect.
        foreach (var (method, args, code) in new (string, JsonValue, int)[]
        {
            ("fellow_training_start", [hero, 2], 22), ("fellow_training_start", [hero, 9], 21), ("fellow_training_start", [1, 1], 21),
            ("fellow_training_get_reward", [1], 22), ("fellow_training_get_or_refresh_one_npc", [2], 22),
            ("fellow_training_speed_up", harbour.Ids["wren"], 21), ("fellow_training_speed_up", harbour.Ids["tib"], 271),
            ("fellow_training_speed_up", harbour.Ids["ottie"], 270), ("fellow_training_start", [hero, 1], 0),
            ("fellow_training_start", [hero, 1], 22),
        }) Assert.Equal((method, args.ToString(), code), (method, args.ToString(), Code(wren.Call(method, args))));

        long End() => wren.Call("fellow_training_get_status")[1][0][2] is var ring ? ring.Long(0) + ring.Long(1) : 0;
        var end = End();
        for (var hands = 0; hands < 6; hands++) Assert.Equal(0, Code(ottie.Call("fellow_training_speed_up", harbour.Ids["wren"])));
        Assert.Equal((263, end - 3600), (Code(ottie.Call("fellow_training_speed_up", harbour.Ids["wren"])), End()));
        Assert.Contains("sync_multicast [3,6]", wren.Pushes);
        harbour.Ahead = TimeSpan.FromHours(4);
        Assert.Equal(2, wren.Call("fellow_training_get_status")[1][0].Int(0));
        Assert.Equal((0, 22), (Code(wren.Call("fellow_training_get_reward", [1])), Code(wren.Call("fellow_training_get_reward", [1]))));
    }

    [Fact]
    public void WhoeverLooksWhomHeCanHelpTakesNothingThatOthersHaveEarned()
    {
        const int currency = 1, knots = 6;
        using var harbour = Open("wren", "ottie");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        Found(harbour, "wren", "ottie");
        // At night she has done all that the guild's board asks of her, and a hero of hers trains until the morning.
        harbour.Ahead = TimeSpan.FromHours(15);
        wren.Call("alliance_honor_daily_task_list");
        harbour.Look(server =>
        {
            var today = server.Store[$"players/{harbour.Ids["wren"]}"]["tasks"]["today"];
            foreach (var row in server.Design.Tables.Rows<Tables.AllianceHonorDailyTaskTable>())
                today[$"{row.TaskType}/{row.TaskAim[0]}"] = row.TaskAim[1];
            return 0;
        });
        Assert.Equal(0, Code(wren.Call("fellow_training_start", [Team(harbour, "wren").Int(0), 1])));
        harbour.Ahead = TimeSpan.FromHours(17.5);
        Assert.Contains(ottie.Call("fellow_training_speed_up_info")[1][1], member => member.Long(0) == harbour.Ids["wren"]);
        Assert.Contains(wren.Call("email_list")[1].SelectMany(letter => letter[4]),
            gift => (gift.Int(0), gift.Int(1)) == (currency, knots));
    }

    [Fact]
    public void WhoeverWishesForAnotherPartnerGetsOneAndSomeTeachTwiceAsMuch()
    {
        const int hero = 9001, ownPeople = 9002, navy = 9027, lessons = 200;
        using var harbour = Open("wren");
        var (wren, player) = (harbour["wren"], $"players/{harbour.Ids["wren"]}");
        Found(harbour, "wren");
        harbour.Look(server => server.Store[player]["record"]["credits"] = 100_000);
        int[] partners = [.. Enumerable.Range(0, 50).Select(_ => wren.Call("fellow_training_get_or_refresh_one_npc", [1])[1].Int(1))];
        Assert.DoesNotContain(partners.Zip(partners.Skip(1)), pair => pair.First == pair.Second);

        int LearnsFrom(int partner)
        {
            harbour.Look(server => server.Store[player]["guild"]["yard"]["1"]["partner"] = partner);
            var gains = wren.Call("fellow_training_start", [hero, 1])[1][3];
            harbour.Ahead += TimeSpan.FromHours(4);
            Assert.Equal(0, Code(wren.Call("fellow_training_get_reward", [1])));
            return gains.Where(gain => gain.Int(1) == lessons).Sum(gain => gain.Int(2));
        }
        // Her people know the navy.
        Assert.Equal(2 * LearnsFrom(ownPeople), LearnsFrom(navy));
    }

    [Fact]
    public void AMadeUpHeadOpensTheHallWhereNobodyElseMay()
    {
        using var harbour = Open("wren");
        var wren = harbour["wren"];
        var guild = wren.Call("alliance_list", [1])[1][0][0].Long(0);
        Assert.Equal(0, Code(wren.Call("alliance_req", guild)));
        int Scene() => wren.Call("alliance_scene_list")[1][$"{ballroom}"].Int(1);
        int Stores() => harbour.Look(server => server.Store[$"guilds/{guild}"].Int("stores"));
        harbour.Look(server => server.Store[$"guilds/{guild}"]["stores"] = 1100);
        // The right hand opens it herself.
        Assert.Equal((0, 1100), (Scene(), Stores()));
        harbour.Look(server => server.Store[$"guilds/{guild}"]["members"][$"{harbour.Ids["wren"]}"]["chair"] = Guild.Member);
        // As deep as she may go and the stores pay for, and once.
        Assert.Equal((ankleDeep + 1, ankleDeep + 1, 100), (Scene(), Scene(), Stores()));
        Assert.Equal(0, Code(wren.Call("alliance_scene_info", [ankleDeep + 1])));
        // The others fight while she looks on.
        harbour.Ahead = TimeSpan.FromHours(2);
        Assert.InRange(wren.Call("alliance_scene_info", [ankleDeep + 1])[1][0].First().Int(0), 1, 9999);
        // One after the other, however much lies in the stores.
        int[] Scenes() => [.. wren.Call("alliance_scene_list")[1].Select(hall => hall.Int(1))];
        harbour.Look(server => server.Store[$"guilds/{guild}"]["stores"] = 5000);
        Assert.Equal([ankleDeep + 1, 0, 0], Scenes());
        foreach (var next in (int[][])[[0, ankleDeep + 4, 0], [0, 0, ankleDeep + 7], [ankleDeep + 1, 0, 0], [0, ankleDeep + 4, 0]])
        {
            harbour.Ahead += TimeSpan.FromDays(3.1);
            Assert.Equal(next, Scenes());
        }
    }

    [Fact]
    public void ARightHandWhoStaysAwayKeepsNobodyOutOfTheHall()
    {
        using var harbour = Open("wren", "ottie");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        var guild = wren.Call("alliance_list", [1])[1][0][0].Long(0);
        Assert.Equal((0, 0), (Code(wren.Call("alliance_req", guild)), Code(ottie.Call("alliance_req", guild))));
        wren.Call("alliance_info");
        harbour.Leave("wren");
        int Scene() => ottie.Call("alliance_scene_list")[1][$"{ballroom}"].Int(1);
        Assert.Equal(0, Scene());
        harbour.Ahead = TimeSpan.FromDays(3.1);
        Assert.Equal(ankleDeep + 1, Scene());
    }

    [Fact]
    public void ARightHandWhoCannotBeReadKeepsNobodyOutOfTheHall()
    {
        using var harbour = Open("wren", "ottie");
        var guild = harbour["wren"].Call("alliance_list", [1])[1][0][0].Long(0);
        foreach (var name in harbour.Ids.Keys) Assert.Equal(0, Code(harbour[name].Call("alliance_req", guild)));
        harbour["wren"].Call("alliance_info");
        var wren = $"players/{harbour.Ids["wren"]}";
        File.Delete(harbour.FileOf(wren) + ".before");
        harbour.Damage(wren);
        harbour.Ahead = TimeSpan.FromDays(4);
        Assert.Equal(ankleDeep + 1, harbour["ottie"].Call("alliance_scene_list")[1][$"{ballroom}"].Int(1));
    }

    [Fact]
    public void SomebodyIsThereAlready()
    {
        using var harbour = Open("wren", "ottie");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        var list = ottie.Call("alliance_list", [1])[1][0];
        Assert.Equal(16, list.Count);
        // The first real captain is the right hand of a made-up head, and may open the hall.
        Assert.Equal(0, Code(ottie.Call("alliance_req", list[0].Long(0))));
        var table = ottie.Call("alliance_info")[1];
        Assert.Equal((2, 1),
            (table[3].First(card => card.Long(0) == harbour.Ids["ottie"]).Int(8), table[3].Count(card => card.Int(8) == 1)));
        Assert.NotEqual(0, ottie.Call("fellow_training_speed_up_info")[1][1].Count);
        var given = table[3].Sum(card => card.Int(10));

        // They look in while a hero trains: two hours later he has twenty minutes less to go.
        Assert.Equal(0, Code(ottie.Call("fellow_training_start", [Team(harbour, "ottie").Int(0), 1])));
        long Begun() => ottie.Call("fellow_training_get_status")[1][0][2].Long(0);
        var begun = Begun();
        harbour.Ahead = TimeSpan.FromMinutes(121);
        Assert.Equal((begun - 1200, begun - 1200), (Begun(), Begun()));
        Assert.Equal(2, ottie.Call("fellow_training_speed_up_info")[1][0][1].Count);

        // A new table doesn't stay empty, and whoever was there before goes on giving.
        Found(harbour, "wren");
        harbour.Ahead = TimeSpan.FromDays(2);
        var own = wren.Call("alliance_info")[1][3];
        Assert.Equal((7, harbour.Ids["wren"]), (own.Count, own.First(card => card.Int(8) == 1).Long(0)));
        Assert.True(ottie.Call("alliance_info")[1][3].Sum(card => card.Int(10)) > given);
        Assert.Equal(own.Count, own.DistinctBy(card => card.Long(0)).Count());

        // Where one has to ask they knock, and stay where they are until the head of the table has decided.
        Assert.Equal(0, Code(wren.Call("alliance_setting", [2, 2, 10])));
        harbour.Ahead = TimeSpan.FromDays(3);
        Assert.Equal(own.Count, wren.Call("alliance_info")[1][3].Count);
        var asking = wren.Call("alliance_request_list")[1];
        Assert.Equal(3, asking.Count);
        Assert.Equal((0, 0), (Code(wren.Call("alliance_join_audit", [asking[0].Long(0), 1])),
            Code(wren.Call("alliance_join_audit", [asking[1].Long(0), 0]))));
        Assert.Equal((own.Count + 1, 1), (wren.Call("alliance_info")[1][3].Count, wren.Call("alliance_request_list")[1].Count));
        int Seats() => harbour.Look(server => Guilds.Book(server, harbour.Ids["wren"] / Roles.Room)["all"].Pairs
            .Count(entry => server.Store[$"guilds/{entry.Key}"]["members"].Has($"{asking[0].Long(0)}")));
        Assert.Equal(1, Seats());

        // As many come as the flag's next step asks for.
        harbour.Look(server => server.Store[$"guilds/{list[0].Long(0)}"]["fame"] = 5);
        harbour.Ahead = TimeSpan.FromDays(7);
        Assert.InRange(ottie.Call("alliance_info")[1][3].Count, 18, 20);

        // When the table that he has left is lost and founded anew he stays where he is.
        string[] tables = [.. list.Skip(1).Select(line => $"guilds/{line.Long(0)}")];
        foreach (var document in tables) File.Delete(harbour.FileOf(document) + ".before");
        harbour.Damage(tables);
        Assert.Equal(1, Seats());
    }
}
