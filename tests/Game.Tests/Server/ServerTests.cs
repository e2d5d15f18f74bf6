using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Runtime.ExceptionServices;
using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class ServerTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("harbour").FullName;
    string Data => Path.Combine(folder, "data");
    string Content => Path.Combine(folder, "content");

    public ServerTests()
    {
        Build("Candle Quay", "Eel Steps");
        Disk.Write(Path.Combine(Content, "server.key"), FrameTests.ServerKey.Private);
    }

    string Tables => Path.Combine(Content, "sysconfig/systable");
    void Build(params string[] harbours)
    {
        var rows = new JsonValue();
        foreach (var name in harbours) rows[$"{101 + rows.Count}"] = new JsonValue { ["ServerName"] = name, ["ServerDesc"] = "" };
        Disk.Write(Tables, TableContent.File([("server_list", rows), ("sensitive_words", ["rude"])]));
    }

    Process Start(params string[] more) => Process.Start(new ProcessStartInfo("dotnet",
        [Path.Combine(AppContext.BaseDirectory, "Server.dll"), "--data", Data, "--content", Content, .. more])
        { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true })!;
    static JsonValue Ports(Process server) => JsonText.Read(server.StandardOutput.ReadLine()!);

    [Fact]
    public void WhoeverPlaysOnAnotherDeviceIsToldSoAndNoLongerPlaysHere()
    {
        using var harbour = Harbour.Grown(10, "mira");
        using Sailor other = new(harbour.Ports), back = new(harbour.Ports);
        other.Login("mira");
        Assert.Equal(Refusal.NotLoggedIn, harbour["mira"].Call("stamina_status").Int(0));
        Assert.Contains("sync_multicast [0,0]", harbour["mira"].Pushes);
        Assert.NotEqual(0, back.Return(harbour["mira"]));
        Assert.Equal(0, other.Call("stamina_status").Int(0));
    }

    [Fact]
    public void ALoginThatCannotBeSavedEndsNobodysGame()
    {
        using var harbour = Harbour.Grown(10, "mira");
        using var other = new Sailor(harbour.Ports);
        var players = Path.GetDirectoryName(harbour.FileOf("players/1"))!;
        Directory.Move(players, players + " aside");
        File.WriteAllText(players, "");
        harbour.Ahead += TimeSpan.FromHours(1);
        Assert.True(other.Login("mira").IsNone);
        Assert.Equal(0, harbour["mira"].Call("team_list").Int(0));
    }

    [Fact]
    public void TwoWhoShareAnAccountMayChooseTheirHarboursAtTheSameTime()
    {
        using var harbour = Harbour.Grown(10, "mira");
        string Ticket() => Sailor.Account(harbour.Ports, "login", "mira", "red sails").Text("sessionkey");
        foreach (var (ticket, place) in new[] { (Ticket(), 101), (Ticket(), 102) })
        {
            using var sailor = new Sailor(harbour.Ports);
            Assert.Equal(0, sailor.Call("register", [1, "mira", "000", ticket, $"{place}"]).Int(0));
        }
    }

    [Fact]
    public void KilledInTheMiddleOfManyRequestsItKnowsAllThatItHasAnswered()
    {
        string[] names = ["mira", "corvin", "tansy"];
        var answered = new int[names.Length];
        using (var server = Start())
        {
            var ports = Ports(server);
            var players = names.Select((name, i) => new Thread(() =>
            {
                Sailor.Account(ports, "regist", name, "red sails");
                using var player = new Sailor(ports);
                player.Login(name);
                try
                {
                    for (var power = 1; ; power++) if (player.Call("update_might", [power]).Int(0) == 0) answered[i] = power;
                }
                catch (SocketException) { }
            })).ToArray();
            foreach (var player in players) player.Start();
            while (answered.Sum() < 500) Thread.Sleep(1);
            server.Kill();
            foreach (var player in players) player.Join();
        }

        using var again = Start();
        var places = Ports(again);
        for (var i = 0; i < names.Length; i++)
        {
            using var player = new Sailor(places);
            // One more may have been written without an answer.
            Assert.InRange(player.Login(names[i]).Int("might"), answered[i], answered[i] + 1);
        }
        again.StandardInput.Close();
        Assert.True(again.WaitForExit(60_000));
    }

    [Fact]
    public void WhoeverIsWrongHearsWhyAndNothingChanges()
    {
        using var services = new Services(Data, Content);
        var ports = services.Ports;
        int Ask(string service, string name, string password) => Sailor.Account(ports, service, name, password).Int("return_code");
        // The second answer to the same wish is that of the first.
        Assert.Equal([1, 1, 1, -6, -7, -7, -7, -5, -5, 1], [Ask("regist", "Mira", "red sails"), Ask("regist", "mira", "red sails"),
            Ask("regist", "corvin", "red sails"),
            Ask("regist", "mira", "other"), Ask("regist", "a b", "red sails"),
            Ask("regist", "", "red sails"), Ask("regist", "tansy", "no"), Ask("login", "mira", "wrong"),
            Ask("login", "nobody", "red sails"), Ask("login", "MIRA", "red sails")]);
        Assert.DoesNotContain("red sails", File.ReadAllText(Path.Combine(Data, "accounts.json")));

        using var mira = new Sailor(ports);
        using var corvin = new Sailor(ports);
        mira.Login("mira");
        corvin.Login("corvin");
        // Without a login there is nothing to call for.
        using var stranger = new Sailor(ports);
        Assert.All(Registry.Of<MethodAttribute>().Select(entry => (MethodAttribute)entry.Attribute).Where(method => !method.Strangers),
            method => Assert.Equal((method.Name, 3), (method.Name, stranger.Call(method.Name, [1, "Anybody?", 0]).Int(0))));
        Assert.Equal(3,
            new Sailor(ports).Call("login", ["test", "000", "mira", "no ticket", "1.3.1", "101", "", ""], Wire.BodyMode.Rsa).Int(0));
        Assert.Equal(0, mira.Call("create_nickname", ["Mira"]).Int(0));
        foreach (var (name, code) in new[] { ("mira", 14), ("", 15), ("Mirabella", 15), ("M1ra", 15), ("SoRude", 16), ("Corvin", 0) })
            Assert.Equal((name, code), (name, corvin.Call("create_nickname", [name]).Int(0)));
        Assert.Equal(21, corvin.Call("change_head_id", "no number").Int(0));
        Assert.Equal(1, corvin.Call("open_the_moon").Int(0));
        // Nobody wears what is open to others only.
        Assert.Equal((21, 21, 21), (corvin.Call("change_head_frame", [3]).Int(0), corvin.Call("change_head_frame", [102]).Int(0),
            corvin.Call("change_head_id", [9030]).Int(0)));

        // The name of a folder is taken by a file: what cannot be written is refused, and taken back.
        Directory.Move(Path.Combine(Data, "players"), Path.Combine(Data, "aside"));
        File.WriteAllText(Path.Combine(Data, "players"), "");
        Assert.Equal((5, 5), (corvin.Call("change_head_id", [9002]).Int(0), corvin.Call("change_nickname", ["Bird"]).Int(0)));
        Assert.Equal(0, mira.Call("team_list").Int(0));
        File.Delete(Path.Combine(Data, "players"));
        Directory.Move(Path.Combine(Data, "aside"), Path.Combine(Data, "players"));
        Assert.Equal(("Corvin", 9000),
            new Sailor(ports).Login("corvin") is var record ? (record.Text("nick_name"), record.Int("head_id")) : default);
        Assert.Contains("sync_multicast [0,0]", corvin.Pushes.Concat(corvin.Call("team_list").Kind == JsonKind.List ? corvin.Pushes : []));
    }

    [Fact]
    public void CaptainsSeeEachOther()
    {
        using var services = new Services(Data, Content);
        foreach (var name in new[] { "mira", "corvin" }) Sailor.Account(services.Ports, "regist", name, "red sails");
        using var mira = new Sailor(services.Ports);
        using var corvin = new Sailor(services.Ports);
        mira.Login("mira");
        var id = corvin.Login("corvin").Long("id");
        var seen = mira.Call("get_digest_of_some_user", id);
        // The captain stands first.
        Assert.Equal((0, id, 2, 0), (seen.Int(0), seen[1].Long(0), seen[1][9].Count, seen[1].Int(10)));
        Assert.Equal("[9002,[1,1,0,1,[],[1,0,0,1]],[],[],[],[],[]]",
            mira.Call("global_ranksvc_get_oppo_info", [101, id])[1][0][1].ToString());
        Assert.All([0, -4001, long.MinValue, id + 1, long.MaxValue], nobody => Assert.Equal(21, mira.Call("get_digest_of_some_user", nobody).Int(0)));
        // Only what somebody has rules for succeeds.
        Assert.Equal((0, 0, 1), (mira.Call("iwatch_get_email", [0, 8]).Int(0), mira.Call("iwatch_get_activity", [-1]).Int(0),
            mira.Call("buy_times", 1).Int(0)));
    }

    [Fact]
    public void GarbageEndsOnlyItsOwnConnection()
    {
        using var services = new Services(Data, Content);
        var ports = services.Ports;
        Sailor.Account(ports, "regist", "mira", "red sails");
        using var mira = new Sailor(ports);
        mira.Login("mira");
        var random = new Random(5);
        foreach (var service in (string[])["game", "platform", "web"])
            for (var i = 0; i < 30; i++)
            {
                using var stranger = new Socket(SocketType.Stream, ProtocolType.Tcp);
                stranger.Connect(IPAddress.Loopback, ports.Int(service));
                var garbage = new byte[random.Next(1, 3000)];
                random.NextBytes(garbage);
                if (i % 3 == 0) Array.Clear(garbage, 0, Math.Min(garbage.Length, 12));
                stranger.Send(garbage);
            }
        Assert.Equal(0, mira.Call("gs_chat", [1, "Still here?", 0]).Int(0));
        Assert.Equal(0, mira.Call("team_list").Int(0));
        Assert.Contains(mira.Pushes, push => push.StartsWith("sync_chat") && push.Contains("Still here?"));
        Assert.Equal(1, Sailor.Account(ports, "login", "mira", "red sails").Int("return_code"));
    }

    /// <summary>A damaged file is kept aside, and the state before the last change goes on.</summary>
    [Fact]
    public void ADamagedDocumentCostsNoMoreThanTheLastChange()
    {
        var file = Path.Combine(Data, "players", "1.json");
        using (var store = new Store(Data))
            for (var day = 1; day <= 3; day++) { store["players/1"]["day"] = day; store.Save(); }
        File.WriteAllText(file, "{\"day\": ");
        File.WriteAllText(file + ".77.new", "cut off");
        using var again = new Store(Data);
        Assert.True(again.Has("players/1") && !again.Has("players/2"));
        Assert.Equal(2, again["players/1"].Int("day"));
        Assert.True(again.WasRescued("players/1") && !again.WasRescued("players/1"));
        Assert.Equal("{\"day\": ", File.ReadAllText(file + ".damaged"));
        Assert.False(File.Exists(file + ".77.new"));
    }

    /// <summary>The last of three documents has no room. That of the first is taken back, and the second is not begun.</summary>
    [Fact]
    public void WhatCannotBeWrittenWholeIsTakenBackWhole()
    {
        using var store = new Store(Data);
        store["a"]["day"] = 1;
        store.Save();
        Directory.CreateDirectory(Path.Combine(Data, "c.json"));
        foreach (var name in new[] { "a", "b", "c" }) store[name]["day"] = 2;
        Assert.ThrowsAny<SystemException>(store.Save);
        Assert.Equal("{\"day\":1}", File.ReadAllText(Path.Combine(Data, "a.json")));
        Assert.Equal(["a.json"], Directory.GetFiles(Data, "*.json*").Select(Path.GetFileName));
    }

    /// <summary>Another program has kept the file of an earlier save from being deleted.</summary>
    [Fact]
    public void NoStartGoesBackToAnEarlierSave()
    {
        using (var store = new Store(Data))
        {
            File.WriteAllText(Path.Combine(Data, "together.json"), """{"a":{"day":1},"b":{"day":1}}""");
            store["a"]["day"] = 2;
            store.Save();
        }
        using var again = new Store(Data);
        Assert.Equal(2, again["a"].Int("day"));
    }

    /// <summary>Another program holds the file of the first document as soon as that of the second one is refused.</summary>
    [Fact]
    public void WhatCannotBeTakenBackIsWrittenLater()
    {
        string[] files = [Path.Combine(Data, "a.json"), Path.Combine(Data, "b.json")];
        var own = Environment.CurrentManagedThreadId;
        void Hold(object? sender, FirstChanceExceptionEventArgs refused)
        {
            // Other tests go on beside this one.
            if (Environment.CurrentManagedThreadId != own || !File.Exists(files[0])) return;
            File.Delete(files[0]);
            Directory.CreateDirectory(files[0] + "/held");
        }
        using (var store = new Store(Data))
        {
            store["a"]["day"] = 1;
            store.Save();
            Directory.CreateDirectory(files[1]);
            foreach (var name in new[] { "a", "b" }) store[name]["day"] = 2;
            AppDomain.CurrentDomain.FirstChanceException += Hold;
            try { store.Save(); }
            finally { AppDomain.CurrentDomain.FirstChanceException -= Hold; }
            foreach (var file in files) Directory.Delete(file, recursive: true);
        }
        using var again = new Store(Data);
        Assert.Equal((2, 2), (again["a"].Int("day"), again["b"].Int("day")));
    }

    [Fact]
    public void DamagedListsCostNobodyHisCaptain()
    {
        long id;
        using (var services = new Services(Data, Content))
        {
            Sailor.Account(services.Ports, "regist", "mira", "red sails");
            using var mira = new Sailor(services.Ports);
            id = mira.Login("mira").Long("id");
            mira.Call("create_nickname", ["Mira"]);
            // However his harbour is written, it is the same one.
            var ticket = Sailor.Account(services.Ports, "login", "mira", "red sails").Text("sessionkey");
            Assert.Equal(id, mira.Call("login", ["test", "000", "mira", ticket, "1.3.1", " 0101", "", ""], Wire.BodyMode.Rsa)[1][0].Long("id"));
        }
        foreach (var damaged in (string[][])[["accounts"], ["counts"], ["names/101"], ["accounts", "accounts.before", "counts", "names/101"]])
        {
            foreach (var name in damaged)
            {
                var file = Path.Combine(Data, name.Replace(".before", "") + ".json" + (name.EndsWith("before") ? ".before" : ""));
                if (File.Exists(file)) File.WriteAllBytes(file, new byte[200]);
            }
            using var services = new Services(Data, Content);
            using var mira = new Sailor(services.Ports);
            Assert.Equal((id, "Mira"), mira.Login("mira") is var record ? (record.Long("id"), record.Text("nick_name")) : default);
            using var stranger = new Sailor(services.Ports);
            var other = $"tansy{damaged[0].Length}{damaged.Length}";
            Sailor.Account(services.Ports, "regist", other, "red sails");
            Assert.True(stranger.Login(other).Long("id") > id);
            Assert.Equal(14, stranger.Call("create_nickname", ["Mira"]).Int(0));
        }

        // Nobody else is put into the place of whoever can't be read.
        foreach (var file in Directory.GetFiles(Path.Combine(Data, "players"), $"{id}.json*")) File.WriteAllText(file, "");
        using var last = new Services(Data, Content);
        var pass = Sailor.Account(last.Ports, "login", "mira", "red sails").Text("sessionkey");
        Assert.Equal($"[6,\"players/{id}.json\"]", new Sailor(last.Ports)
            .Call("login", ["test", "000", "mira", pass, "1.3.1", "101", "", ""], Wire.BodyMode.Rsa).ToString());
        // The list of her harbours, through which she comes to her other captains, still has that one.
        Assert.Equal(("101", "Mira"), Sailor.Harbours(last.Ports, "mira").Single() is var harbour
            ? (harbour.Text("server_id"), harbour.Text("character_name")) : default);
        // Her password can be changed.
        Assert.Equal(1, Sailor.Read(last.Ports, "openid/openid_passwd?user=mira&pwd=red%20sails&new=blue%20sails").Int("return_code"));
        // Nor do others have to wait for him.
        using var tansy = new Sailor(last.Ports);
        Sailor.Account(last.Ports, "regist", "tansy", "red sails");
        tansy.Login("tansy");
        foreach (var call in (string[])["request_sync_data", "friends_list"]) Assert.Equal(0, tansy.Call(call).Int(0));
    }

    /// <summary>Somebody has put an old copy of the folder back over it, and later deleted a captain's document.</summary>
    [Fact]
    public void NobodyGetsThePlaceOfACaptainWhomTheListsHaveForgotten()
    {
        long Come(string name)
        {
            using var services = new Services(Data, Content);
            Sailor.Account(services.Ports, "regist", name, "red sails");
            using var sailor = new Sailor(services.Ports);
            return sailor.Login(name).Long("id");
        }
        Come("mira");
        string[] lists = [Path.Combine(Data, "accounts.json"), Path.Combine(Data, "counts.json")];
        var copies = lists.Select(File.ReadAllBytes).ToArray();
        var wren = Come("wren");
        foreach (var (file, copy) in lists.Zip(copies)) File.WriteAllBytes(file, copy);
        Assert.NotEqual(wren, Come("tansy"));
        Assert.Equal(wren, Come("wren"));
        File.WriteAllBytes(lists[0], copies[0]);
        Assert.Equal(wren, Come("wren"));
        foreach (var file in Directory.GetFiles(Path.Combine(Data, "players"), $"{wren}.json*")) File.Delete(file);
        Assert.Equal(wren, Come("wren"));
    }

    /// <summary>His game keeps him signed in under the name that it is told.</summary>
    [Fact]
    public void WhoeverHasLostHisPasswordGoesOnUnderTheNameOfHisNewAccount()
    {
        using var harbour = Harbour.Grown(1, "mira", "tib");
        harbour.Look(server => server.Store["accounts"]["tib"]["roles"] = server.Store["accounts"]["mira"]["roles"].Copy());
        harbour.Come("tib");
        Assert.Equal((harbour.Ids["mira"], "tib"), (harbour["tib"].Record.Long("id"), harbour["tib"].Record.Text("account")));
    }

    /// <summary>A file that was written only once has no state before it.</summary>
    [Fact]
    public void WhatTheServerCanMakeAnewShutsNobodyOut()
    {
        using var harbour = Harbour.Grown(60, "mira");
        harbour.WaitFor(DayOfWeek.Thursday);
        JsonValue Order() => harbour["mira"].Call("get_recharge_credits_orderID", [12]);
        (string Method, JsonValue Args)[] calls = [("loft_info", [0]), ("freight_history_max_score_info", []), ("alliance_list", [1]),
            ("alliance_war_match_info", []), ("alliance_digest", [1_010_003]), ("get_recharge_credits_orderID", [12])];
        void Play() => Assert.All(calls, call => Assert.Equal(0, harbour["mira"].Call(call.Method, call.Args).Int(0)));
        string Tables() =>
            string.Join(' ', harbour["mira"].Call("alliance_list", [1])[1][0].Select(line => $"{line[0]}{line[2]}").Order());
        Play();
        var (tables, paid, spent) = (Tables(), Order()[1].Text(0), harbour["mira"].Record.Int("total_pay"));
        harbour.Look(server => { Orders.Pay(server.Store, paid, Orders.Find(server.Store, paid)!); return 0; });
        foreach (var documents in (string[][])[["paid orders", "almanac", "lofts/101", "lists/freight ever", "regatta/101", "shop",
            "guilds/1010003", "guilds/1010004", $"orders/{Order()[1].Text(0)}"], ["guilds/101"]])
        {
            foreach (var name in documents) File.Delete(harbour.FileOf(name) + ".before");
            harbour.Damage(documents);
            Assert.Equal(spent + 300, harbour["mira"].Record.Int("total_pay", 0));
            Play();
            Assert.All(documents, name => Assert.True(File.Exists(harbour.FileOf(name) + ".damaged")));
            Assert.Equal(tables, Tables());
        }
    }

    [Fact]
    public void ABadPlaceOnTheDiskShutsNobodyOut()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Needs a file that answers as such a disk does");
        using var harbour = Harbour.Grown(30, "mira", "tib");
        string[] documents = [$"players/{harbour.Ids["tib"]}", "accounts", "almanac"];
        void Break(string document)
        {
            File.Delete(harbour.FileOf(document));
            File.CreateSymbolicLink(harbour.FileOf(document), "/proc/self/mem");
        }
        // As long as the server runs, it knows what stood there.
        Break(documents[0]);
        Assert.Equal(0, harbour["tib"].Call("buy_stamina").Int(0));
        // When it starts, there is only the state before.
        harbour.Edit(_ => Assert.All(documents, Break), only: "mira");
        Assert.All(documents, document => Assert.True(File.Exists(harbour.FileOf(document) + ".damaged")));
    }

    /// <summary>Nobody can make anew what captains have built.</summary>
    [Fact]
    public void AGuildThatCannotBeReadHoldsNobodyBack()
    {
        const int damaged = 6;
        using var harbour = Harbour.Grown(60, "wren", "ottie");
        harbour.Edit(role => role["record"]["vip_level"] = 3);
        var guild = harbour["wren"].Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        harbour.WaitFor(DayOfWeek.Thursday);
        var madeUp = harbour["wren"].Call("alliance_info")[1][3][1].Long(0);
        File.Delete(harbour.FileOf($"guilds/{guild}") + ".before");
        harbour.Damage($"guilds/{guild}");
        Assert.Equal((0, 0), (harbour["ottie"].Call("alliance_war_match_info").Int(0),
            harbour["ottie"].Call("get_digest_of_some_user", [madeUp]).Int(0)));
        // Her own captain hears of it, and may sit elsewhere.
        Assert.Equal((damaged, 0), (harbour["wren"].Call("alliance_info").Int(0), harbour["wren"].Call("alliance_req", [1_010_003]).Int(0)));
    }

    [Fact]
    public void AStartThatFailsHalfWayThroughItsMendingLosesNeitherGuildNorPayment()
    {
        using var harbour = Harbour.Grown(60, "mira");
        harbour["mira"].Call("alliance_create", ["Whelks", 1, 101, 2]);
        var paid = harbour["mira"].Call("get_recharge_credits_orderID", [12])[1].Text(0);
        var spent = harbour["mira"].Record.Int("total_pay");
        harbour.Look(server => { Orders.Pay(server.Store, paid, Orders.Find(server.Store, paid)!); return 0; });
        string[] lists = ["guilds/101", "paid orders"];
        foreach (var name in lists) File.Delete(harbour.FileOf(name) + ".before");
        // A file that is busy for a moment isn't damaged.
        using (File.Open(harbour.FileOf("guilds/1010005"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Throws<IOException>(() => harbour.Damage(lists));
        harbour.Edit(_ => { });
        Assert.Equal((0, spent + 300), (harbour["mira"].Call("alliance_info").Int(0), harbour["mira"].Record.Int("total_pay")));
    }

    [Fact]
    public void MoreSilentLinesThanFileHandlesKeepNobodyOut()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Needs a shell that limits file handles");
        using var server = Process.Start(new ProcessStartInfo("sh", ["-c", "ulimit -n 400; exec dotnet \"$@\"", "sh",
            Path.Combine(AppContext.BaseDirectory, "Server.dll"), "--data", Data, "--content", Content])
            { RedirectStandardInput = true, RedirectStandardOutput = true })!;
        var ports = Ports(server);
        Sailor.Account(ports, "regist", "mira", "red sails");
        Sailor.Account(ports, "regist", "wren", "red sails");
        var ticket = Sailor.Account(ports, "login", "wren", "red sails").Text("sessionkey");
        using var known = new Sailor(ports);
        known.Login("mira");
        List<IDisposable> silent = [];
        for (var i = 0; i < 250; i++)
        {
            foreach (var service in (string[])["game", "platform"])
            {
                var line = new Socket(SocketType.Stream, ProtocolType.Tcp);
                line.Connect(IPAddress.Loopback, ports.Int(service));
                silent.Add(line);
            }
            // One captain on as many lines as he likes.
            var wren = new Sailor(ports);
            wren.Call(i == 0 ? "register" : "login", i == 0 ? [1, "wren", "000", ticket, "101"]
                : ["test", "000", "wren", ticket, "1.3.1", "101", "", ""], Wire.BodyMode.Rsa);
            silent.Add(wren);
        }
        // Whoever is known keeps his line.
        Assert.Equal(0, known.Call("team_list").Int(0));
        using var mira = new Sailor(ports);
        Assert.True(mira.Login("mira").Long("id") > 0);
        foreach (var line in silent) line.Dispose();
        server.StandardInput.Close();
        Assert.True(server.WaitForExit(60_000));
    }

    [Fact]
    public void NewTablesHoldFromTheNextLoginAndDamagedOnesForNobody()
    {
        const int third = 103;
        using (var services = new Services(Data, Content))
        {
            Sailor.Account(services.Ports, "regist", "mira", "red sails");
            long Land(int harbour) { using var mira = new Sailor(services.Ports); return mira.Login("mira", harbour: harbour).Long("id", 0); }
            Assert.Equal((true, 0), (Land(101) > 0, Land(third)));
            Sailor.Account(services.Ports, "regist", "wren", "red sails");
            using var wren = new Sailor(services.Ports);
            var captain = wren.Login("wren").Long("id");
            Build("Candle Quay", "Eel Steps", "Gull Stairs");
            Assert.True(Land(third) > 0);
            // Whoever is still playing pays what his game shows him.
            Assert.Equal(2, services.Look(server => server.Sessions.Single(session => session.Player == captain)
                .Tables.Rows<Tables.ServerNameDesTable>().Count()));
            var whole = File.ReadAllBytes(Tables);
            whole[^1] ^= 1;
            Disk.Write(Tables, whole);
            Assert.True(Land(third) > 0);
        }
        using var server = Start();
        Assert.Contains("damaged", server.StandardOutput.ReadToEnd());
        Assert.True(server.WaitForExit(60_000));
        Assert.Equal(2, server.ExitCode);
    }

    [Fact]
    public void WithoutItsPortOrFolderItSaysSoAndEnds()
    {
        using var services = new Services(Data, Content);
        foreach (var (option, port, message) in new[] { ("--web", "0", "already using"),
            ("--game", $"{services.Ports.Int("game")}", "--game"), ("--web", $"{services.Ports.Int("web")}", "--web"),
            ("--web", "many", "usage"), ("--content", "elsewhere", "elsewhere") })
        {
            using var second = Start(["--data", port == "0" ? Data : Path.Combine(folder, "other"), option, port]);
            Assert.Contains(message, second.StandardOutput.ReadLine());
            Assert.True(second.WaitForExit(60_000));
            Assert.Equal(2, second.ExitCode);
        }
    }

    [Fact]
    public void AFolderThatCannotBeUsedIsNotSaidToBeInUse()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Links need rights there");
        Directory.CreateDirectory(Data);
        File.CreateSymbolicLink(Path.Combine(Data, "lock"), Path.Combine(folder, "nowhere", "lock"));
        Assert.DoesNotContain("already using", Assert.ThrowsAny<IOException>(() => new Store(Data)).Message);
    }

    [Fact]
    public void WhatGoesWrongIsToldWithItsTime()
    {
        using var server = Start();
        using (var browser = new TcpClient("127.0.0.1", Ports(server).Int("game")))
        {
            browser.GetStream().Write("GET / HTTP/1.1\r\nHost: 127.0.0.1\r\n\r\n"u8);
            Assert.Matches(@"^\[ \d+-\d+ \d\d:\d\d:\d\d\.\d+ \]A client", server.StandardError.ReadLine());
        }
        server.StandardInput.Close();
        Assert.True(server.WaitForExit(60_000));
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
