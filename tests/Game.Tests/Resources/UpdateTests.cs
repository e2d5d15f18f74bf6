using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Wire;
using Xunit;

namespace Velmora.Tests;

public sealed class UpdateTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("velmora").FullName;
    readonly WebServer web = new();
    readonly UpdateService updates;
    string Built => Path.Combine(folder, "built");
    string Saved => Path.Combine(folder, saved);
    string saved = "saved";

    public UpdateTests()
    {
        Make(Built, "1.3.1.5", "old").Done();
        Make(Offered, "1.3.1.6", "new").Add("ui/added", "text.txt=new").Done();
        updates = new(Offered, web);
    }
    string Offered => Path.Combine(folder, "offered");

    // Ten packages change, two stay.
    static Packages Make(string folder, string version, string text)
    {
        var packages = new Packages(folder, version);
        for (var i = 0; i < 12; i++)
            packages.Add($"ui/part{i}", $"text.txt={(i < 10 ? text : "same")}",
                $"more{i}.txt={new string('x', 40_000)}{(i < 10 ? text : "")}");
        Disk.Write(Path.Combine(folder, Mapping.Tables), text);
        packages.List(Mapping.Tables, System.Text.Encoding.UTF8.GetBytes(text));
        return packages;
    }

    public void Dispose()
    {
        web.Dispose();
        Statics.PutBack();
        Directory.Delete(folder, recursive: true);
    }

    const string panels = """
        <page>
          <box name="Body">
            <box name="UpdatePrompt"><label name="LblTitle"/><label name="LblContent"/>
              <button name="BtnOk"><label name="Text"/></button><button name="BtnCancel"><label name="Text"/></button></box>
            <box name="UpdateProgress"><label name="Lblversion"/>
              <box name="UpdateUIPage"><box name="GrpProgress"><label name="Progress"/><label name="Percent"/></box></box></box>
          </box>
        </page>
        """;

    const double frame = 0.002;

    /// <summary>One start of the game up to the scene "init" or to a prompt, whose text it gives.</summary>
    /// <param name="mend">What the player does about the first prompt before he tries again.</param>
    /// <param name="service">The platform service has told where the packages are.</param>
    static string Start(string saved, string built, string address, IHttp http, Action<Node>? watch = null, Action? mend = null,
        Func<double>? pace = null, bool service = false)
    {
        (Constants.NEW_CHECKINGVERSION, LoginParams.CHECKVERSION_ENDPOINTS) = (false, ["", address + "game_api"]);
        using var world = new World(new() { Folders = new(saved, built), Device = new() { Network = () => true }, Http = http });
        var reached = false;
        world.Scenes.SceneLoaded += scene => reached |= scene.Name == "init";
        var page = PageReader.Read("splash", panels).Root.Copy();
        var check = new Node("VersionCheck").Add(new VersionCheck { mPageBody = page.Find("Body") });
        var prompt = page.Find("Body/UpdatePrompt")!;
        var begun = false;
        for (var clock = Stopwatch.StartNew(); !reached; world.Step(pace?.Invoke() ?? frame))
        {
            Assert.True(clock.Elapsed.TotalSeconds < 300, "The start hangs");
            if (check.Ready && !begun)
            {
                begun = true;
                if (service) EventMgr.Raise(GameEventIDs.EID_CHECK_PACKAGE_LIST_OK, new object[] { address + "res/", "6" });
                else check.StartUpdate();
            }
            if (begun && prompt.IsActive)
            {
                if (mend is null) return prompt.Find<Label>("LblContent")!.Text!;
                mend();
                mend = null;
                prompt.Find<Button>("BtnCancel")!.Click();
            }
            watch?.Invoke(page);
            Thread.Sleep(1);
        }
        return "init";
    }
    string Start(IHttp? http = null, Action<Node>? watch = null, Action? mend = null) =>
        Start(Saved, Built, web.Address, http ?? new Http(), watch, mend);

    /// <summary>What the game finds in its packages and tables, each kind once; a mixture would show several.</summary>
    string Found(params string[] also)
    {
        using var world = new World(new() { Folders = new(Saved, Built) });
        var manager = new Node("Resources").Add<ResMgr>();
        var mapping = world.Run(manager.LoadResMapping());
        while (!mapping.Ended) world.Step(0.01);
        var loads = Enumerable.Range(0, 10).Select(i => $"ui/part{i}").Concat(also)
            .Select(package => Load.Asset<TextAsset>(package, "text").For(null)).ToArray();
        while (!loads.All(load => load.Done)) world.Step(0.01);
        var tables = File.ReadAllText(Path.Combine(Saved, "Patch", Mapping.Tables));
        return string.Join(' ', loads.Select(load => load.Result?.Text ?? "none").Append(tables).Distinct());
    }

    [Fact]
    public void OnlyWhatHasChangedIsFetchedSixAtATime()
    {
        var network = new Network();
        var shown = new HashSet<string?>();
        Assert.Equal("init",
            Start(network, page => shown.Add(page.Find<Label>("Body/UpdateProgress/UpdateUIPage/GrpProgress/Percent")?.Text)));
        Assert.Equal("new", Found());
        var packages = network.Asked.Where(address => address.Contains("/res/") && !address.Contains("assetsmapping"))
            .Distinct().ToArray();
        // Ten packages, a new one and the tables. What a busy machine cuts off is asked for again.
        Assert.Equal((12, 6), (packages.Length, network.Most));
        Assert.DoesNotContain(packages, address => address.Contains("part10") || address.Contains("part11"));
        Assert.True(shown.Count > 3 && shown.Contains("0.00%"), string.Join(' ', shown));

        var again = new Network();
        Assert.Equal("init", Start(again));
        Assert.Equal(3, again.Asked.Count);
        // A newer client drops the patch and plays with what it brings.
        Make(Built, "1.3.1.7", "newest").Done();
        Assert.Equal("init", Start());
        Assert.Equal("newest", Found());
    }

    [Fact]
    public void AnOlderProgramDropsWhatANewerOneHasFetched()
    {
        Make(Built, "1.3.2.5", "old").Done();
        Make(Offered, "1.3.2.6", "new").Done();
        Assert.Equal(("init", "new"), (Start(), Found()));
        // Without the list of its own packages it can't tell, and keeps them.
        File.Delete(Path.Combine(Built, Mapping.FileName));
        Assert.Equal(("init", "new"), (Start(), Found()));
        foreach (var place in new[] { Built, Offered }) Make(place, "1.3.1.5", "own").Done();
        Assert.Equal(("init", "own"), (Start(), Found()));
        // Nor does one of the same number take its own packages for those of the newer one.
        foreach (var own in new[] { "1.3.1.6", "1.3.1.5" })
        {
            Make(Built, own, own).Done();
            Make(Offered, "1.3.1.6", "1.3.1.6").Done();
            Assert.Equal(("init", "1.3.1.6"), (Start(), Found()));
        }
    }

    [Fact]
    public void ANewerProgramPlaysOnAnOlderServerWithItsOwnContent()
    {
        Make(Built, "1.3.2.5", "own").Done();
        Assert.Equal(("init", "own"), (Start(), Found()));
        // Whoever is in his harbour asks again, and would be told to fetch what isn't for him.
        Assert.Equal(["0", "6"], new[] { "1.3.2", "1.3.1" }.Select(version => updates.PackageList(version).Text("max_version")));
    }

    [Fact]
    public void WhoeverComesHomeFromANewerServerPlaysWithHisOwnContent()
    {
        foreach (var (version, whose) in new[] { ("1.3.1.6", "new"), ("1.3.1.5", "old"), ("1.3.1.6", "new") })
        {
            Make(Offered, version, whose).Done();
            for (var start = 0; start < 2; start++) Assert.Equal(("init", version, whose), (Start(), Constants.VERSION_ASSETBUNDLE, Found()));
        }
    }

    [Fact]
    public void ANewVersionWithoutAChangedPackageIsTakenOver()
    {
        Make(Offered, "1.3.1.6", "old").Done();
        Assert.Equal("init", Start());
        // Else the running game would find it newer, and start over again and again.
        Assert.Equal(("1.3.1.6", "old"), (Constants.VERSION_ASSETBUNDLE, Found()));
    }

    [Theory, InlineData("1.3.1.4"), InlineData("1.3.1.5"), InlineData("1.3.1.6")]
    public void AFolderInWhichAnotherCheckoutWasPlayedKeepsNoneOfItsTables(string other)
    {
        foreach (var (version, whose) in new[] { (other, "other"), ("1.3.1.5", "own") })
        {
            foreach (var place in new[] { Built, Offered }) Make(place, version, whose).Add("res/atlas_login", $"text.txt={whose}").Done();
            Assert.Equal(("init", whose), (Start(), Found("res/atlas_login")));
        }
    }

    /// <summary>Each checkout has a key of its own, and its content may have been built at any time.</summary>
    [Theory]
    [InlineData("1.3.1.4"), InlineData("1.3.1.5"), InlineData("1.3.1.6")]
    public void AServerWithAnotherKeyIsPlayedWithItsContentAndOnesOwnAfterwardsWithOnesOwn(string version)
    {
        Make(Built, "1.3.1.5", "own").Add("res/atlas_login", "text.txt=own").Done();
        foreach (var (offered, whose) in new[] { (version, "other"), ("1.3.1.5", "own"), (version, "other") })
        {
            Make(Offered, offered, whose).Add("res/atlas_login", $"text.txt={whose}").Done();
            for (var start = 0; start < 2; start++)
                Assert.Equal(("init", offered, whose), (Start(), Constants.VERSION_ASSETBUNDLE, Found("res/atlas_login")));
        }
    }

    [Theory]
    [InlineData("wrong size", "bytes")]
    [InlineData("wrong checksum", "checksum")]
    [InlineData("error page", "bytes")]
    [InlineData("missing", "404")]
    [InlineData("no room", "")]
    public void WhatGoesWrongLeavesTheOldContentAndCanBeTriedAgain(string fault, string reason)
    {
        var wrong = Path.Combine(folder, "wrong");
        var right = File.ReadAllBytes(Path.Combine(Offered, "ui/part3.bin"));
        if (fault == "wrong checksum") right[100] ^= 1;
        File.WriteAllBytes(wrong,
            fault switch { "error page" => "<html>Sorry</html>"u8.ToArray(), "wrong size" => right[..^1], _ => right });
        // A file where a folder should be refuses every write, like a full disk.
        var blocked = Path.Combine(Saved, "PatchNext", "ui");
        if (fault == "no room") Disk.Write(blocked, "");
        var network = new Network(address => !address.Contains("part3.") || fault == "no room" ? address
            : fault == "missing" ? address.Replace("/res/", "/none/") : wrong);
        var told = Start(network);
        Assert.Contains(fault == "no room" ? "請清理儲存空間" : "您目前的網路不穩定", told);
        Assert.Contains(reason, told);
        // Tried twice before the player was told.
        Assert.Equal(2, network.Asked.Count(address => address.Contains("part3.")));
        Assert.Equal("old", Found());

        if (fault == "no room") File.Delete(blocked);
        var next = new Network();
        Assert.Equal("init", Start(next));
        Assert.Equal("new", Found());
        if (fault != "no room") Assert.Single(next.Asked, address => address.Contains("/ui/"));
    }

    [Fact]
    public void WhoTriesAgainGetsWhatWasMissing()
    {
        var broken = true;
        Network Line() => new(address => broken && address.Contains("part3.") ? address.Replace("/res/", "/none/") : address);
        var network = Line();
        Assert.Equal("init", Start(network, mend: () => { broken = false; network.Asked.Clear(); }));
        Assert.Equal("new", Found());
        Assert.Single(network.Asked, address => address.Contains("/ui/"));

        // What he was promised first may be gone by then.
        broken = true;
        Make(Offered, "1.3.1.7", "newest").Done();
        Assert.Equal("init", Start(Line(), mend: () => { broken = false; Make(Offered, "1.3.1.8", "last of all").Done(); }));
        Assert.Equal("last of all", Found());
    }

    [Fact]
    public void WhatAnUpdateHasLeftThatIsNoLongerOfferedNeverTakesEffect()
    {
        Assert.Equal("init", Start());
        Make(Offered, "1.3.1.7", "newest").Done();
        Start(new Network(address => address.Contains("part3.") ? address.Replace("/res/", "/none/") : address));
        // The next version takes all of that back, and changes another package.
        Make(Offered, "1.3.1.8", "new").Add("ui/part11", "text.txt=other").Done();
        Assert.Equal("init", Start());
        Assert.Equal("new", Found());
    }

    [Theory]
    [InlineData("ui/part3.bin", true), InlineData("ui/part3.bin", false)]
    [InlineData(Mapping.Tables, true), InlineData(Mapping.Tables, false)]
    public void WhatHasBeenDamagedOrLostIsFetchedAgain(string name, bool lost)
    {
        Assert.Equal("init", Start());
        var file = Path.Combine(Saved, "Patch", name);
        if (lost) File.Delete(file); else File.WriteAllText(file, "damage");
        // Without a service it stays as it is.
        Assert.Equal("init", Start(new Network(address => address.Contains("package_update") ? Answer("{}") : address)));
        var network = new Network();
        Assert.Equal("init", Start(network));
        Assert.Equal("new", Found());
        Assert.Single(network.Asked, address => address.Contains("/res/") && !address.Contains("assetsmapping"));
    }

    [Fact]
    public void AListOfServersThatSomebodyHasPutThereStays()
    {
        Make(Offered, "1.3.1.6", "new").Add(Mapping.Servers, "list.txt").Done();
        Assert.Equal("init", Start());
        var list = Path.Combine(Saved, "Patch", Mapping.FileOf(Mapping.Servers));
        File.WriteAllText(list, "my own");
        Assert.Equal("init", Start());
        Assert.Equal("my own", File.ReadAllText(list));
    }

    /// <summary>One file comes from a server that sends a byte a second and doesn't say how many.</summary>
    sealed class Trickle(string name, byte[] body) : IHttp, IDisposable
    {
        readonly Http http = new();
        readonly TcpListener server = new(IPAddress.Loopback, 0);
        Socket? line;
        Download? download;
        int sent;

        public int Begun { get; private set; }

        public Download Get(string address, Action<ReadOnlyMemory<byte>, long>? receiver)
        {
            if (!address.Contains(name)) return http.Get(address, receiver);
            server.Start();
            (sent, Begun) = (0, Begun + 1);
            download = http.Get($"http://{server.LocalEndpoint}/", receiver);
            line = server.AcceptSocket();
            line.Receive(new byte[4096]);
            line.Send("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n"u8);
            return download;
        }

        /// <summary>Sends the next byte when the last one has come. The length of the next frame.</summary>
        public double Go()
        {
            if (line is null || download!.Received < sent) return frame;
            if (sent < body.Length) line.Send(body, sent++, 1, SocketFlags.None);
            else Dispose();
            return 1;
        }

        public void Dispose() { line?.Dispose(); line = null; server.Stop(); }
    }

    [Fact]
    public void ASlowDownloadOfUnknownLengthIsNotGivenUp()
    {
        using var http = new Trickle("part3.", File.ReadAllBytes(Path.Combine(Offered, "ui/part3.bin")));
        Assert.Equal("init", Start(Saved, Built, web.Address, http, pace: http.Go));
        Assert.Equal(("new", 1), (Found(), http.Begun));
    }

    [Fact]
    public void AListThatComesSlowlyIsHeardOut()
    {
        var answer = new Http().Get($"{web.Address}res/assetsmapping.1316");
        Assert.True(SpinWait.SpinUntil(() => answer.Done, 60_000));
        using var http = new Trickle("assetsmapping", answer.Bytes);
        // Nobody has seen yet what kind of network it is, so the player is asked first.
        Assert.StartsWith("版本更新", Start(Saved, Built, web.Address, http, pace: http.Go, service: true));
        Assert.Equal(1, http.Begun);
    }

    [Theory]
    [InlineData("package_update", """{"return_code":1,"update_flag":2}""", "new")]
    [InlineData("package_update", """{"return_code":1e99}""", "old")]
    [InlineData("package_list", """{"return_code":1,"source_url":[]}""", "old")]
    [InlineData("assetsmapping", "<html>\n<a style=\"color: red\" href=\"http://portal/\">Log in</a>\n</html>", "old")]
    public void NonsenseFromTheServiceStopsNobody(string asked, string answer, string found)
    {
        Start(new Network(address => address.Contains("part3.") ? address.Replace("/res/", "/none/") : address));
        Assert.Equal("init", Start(new Network(address => address.Contains(asked) ? Answer(answer) : address)));
        Assert.Equal(found, Found());
        // What an earlier update had gathered is still there.
        var network = new Network();
        Assert.Equal("init", Start(network));
        Assert.Equal("new", Found());
        if (found == "old") Assert.Single(network.Asked, address => address.Contains("/ui/"));
    }

    [Theory]
    [InlineData("../../outside"), InlineData("/etc/outside"), InlineData("a\\..\\b"), InlineData("ui/../../outside")]
    public void NamesFromOutsideStayInThePatchFolder(string name)
    {
        var mapping = Mapping.Read(File.ReadAllText(Path.Combine(Offered, Mapping.FileName)));
        File.WriteAllText(Path.Combine(folder, "hostile"), mapping.Write() + $"{name}#1:2:1\ndependency:\nasset:\n");
        Assert.Equal("init", Start(new Network(address => address.Contains("assetsmapping") ? Path.Combine(folder, "hostile") : address)));
        Assert.Equal("new", Found());
        Assert.Equal(["built", "hostile", "offered", "saved"], Directory.GetFileSystemEntries(folder).Select(Path.GetFileName).Order());
    }

    [Theory]
    [InlineData("1.3.1.6", "1.3.1.6"), InlineData("1.4.0.1", "版本有更新，請重新下載最新版本"), InlineData("1.2.9.9", "1.3.1.5")]
    public void TheFirstThreeNumbersBelongToTheClient(string offered, string end)
    {
        var mapping = Mapping.Read(File.ReadAllText(Path.Combine(Offered, Mapping.FileName)));
        mapping.Version = offered;
        File.WriteAllText(Path.Combine(folder, "other"), mapping.Write());
        var told = Start(new Network(address => address.Contains("assetsmapping") ? Path.Combine(folder, "other") : address));
        Assert.Equal(end, told == "init" ? Constants.VERSION_ASSETBUNDLE : told);
    }

    // This program, started with folders and an address in this variable, updates itself until it is killed.
    const string victim = "VELMORA_TEST_UPDATES";

    [ModuleInitializer]
    internal static void UpdateUntilKilled()
    {
        if (Environment.GetEnvironmentVariable(victim)?.Split('|') is not [var saved, var built, var address]) return;
        Environment.SetEnvironmentVariable(victim, null);
        Journal.Output = _ => { };
        Console.WriteLine("started");
        Console.WriteLine(Start(saved, built, address, new Http()));
        Environment.Exit(0);
    }

    [Fact]
    public void AStartThatIsKilledAnywhereIsFinishedByTheNext()
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Game.Tests" + (OperatingSystem.IsWindows() ? ".exe" : ""));
        string SavedAt(int place) => Path.Combine(folder, $"saved{place}");
        TimeSpan Update(int place, TimeSpan? end = null)
        {
            using var process = Process.Start(new ProcessStartInfo(program)
            {
                RedirectStandardOutput = true,
                // A proxy that its system names cannot reach this machine.
                Environment =
                {
                    [victim] = $"{SavedAt(place)}|{Built}|{web.Address}", ["http_proxy"] = "http://127.0.0.1:9", ["no_proxy"] = "",
                },
            })!;
            Assert.Equal("started", process.StandardOutput.ReadLine());
            var clock = Stopwatch.StartNew();
            if (end is null) Assert.Equal("init", process.StandardOutput.ReadLine());
            else Thread.Sleep(end.Value);
            process.Kill();
            process.WaitForExit();
            return clock.Elapsed;
        }

        const int places = 50;
        Update(places);
        var length = Update(places + 1);
        Parallel.For(0, places, new() { MaxDegreeOfParallelism = 4 }, place => Update(place, length * place / places));
        for (var place = 0; place < places; place++)
        {
            saved = SavedAt(place);
            // Without a service the game starts with whatever the kill has left: all old, or all new.
            Assert.Equal("init", Start(new Network(address => address.Contains("package_update") ? Answer("{}") : address)));
            Assert.Contains(Found(), new[] { "old", "new" });
            Assert.Equal("init", Start());
            Assert.Equal("new", Found());
        }
    }

    string Answer(string text)
    {
        File.WriteAllText(Path.Combine(folder, "answer"), text);
        return Path.Combine(folder, "answer");
    }
}
