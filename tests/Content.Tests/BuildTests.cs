namespace Velmora.Tests;

public sealed class BuildTests : IDisposable
{
    // Making one takes a while, and any will do.
    static readonly byte[] key = Wire.RsaKey.Make().Private;

    readonly string folder = Directory.CreateTempSubdirectory("velmora-content").FullName;

    public BuildTests() => Disk.Write(Path.Combine(folder, "content/keys/server.key"), key);

    public void Dispose() => Directory.Delete(folder, recursive: true);

    void Write(string file, string text) => Disk.Write(Path.Combine(folder, "content", file), text);
    Result Build() => new Builder(new Content(Path.Combine(folder, "content")), Path.Combine(folder, "built")).Build();

    [Fact]
    public void AnEditMakesOnePackageAnewAndRaisesTheVersion()
    {
        Write("scripts/game.lua", "return 1");
        Write("config/rules.json", """{"mercy":0}""");
        Write("sounds/ui-sound/click.txt", "tone = wood, 0, 0.07, 760, 620, 0.9");
        var first = Build();
        Assert.Empty(first.Problems);
        Assert.Superset(new HashSet<string> { "luaasset.bin", "config.bin", "res/ui-sound.bin" }, first.Made.ToHashSet());

        var same = Build();
        Assert.Empty(same.Made);
        Assert.Equal(first.Version, same.Version);

        Write("scripts/game.lua", "return 2");
        var next = Build();
        Assert.Equal(["luaasset.bin"], next.Made);
        Assert.True(Number(next) > Number(first));

        // Nothing half done is offered to the clients, and whoever comes late still finds what they were promised.
        var offered = File.ReadAllBytes(Path.Combine(folder, "built/luaasset.bin"));
        Write("scripts/game.lua", "return 3");
        Write("config/rules.json", """{"mercy":""");
        Assert.Equal(next.Version, Build().Version);
        Assert.Equal(offered, File.ReadAllBytes(Path.Combine(folder, "built/luaasset.bin")));
        Write("config/rules.json", """{"mercy":0}""");
        Assert.True(Number(Build()) > Number(next));

        // Nor is anything left half done by a build that ended while it put packages in place, for an edit that is taken back.
        var (package, mapping) = (Path.Combine(folder, "built/luaasset.bin"), Path.Combine(folder, "built", Wire.Mapping.FileName));
        offered = File.ReadAllBytes(package);
        File.Move(mapping, mapping + ".old");
        Directory.CreateDirectory(mapping);
        Write("scripts/game.lua", "return 4");
        Assert.ThrowsAny<Exception>(Build);
        Directory.Delete(mapping);
        File.Move(mapping + ".old", mapping);
        Write("scripts/game.lua", "return 3");
        Build();
        Assert.Equal(offered, File.ReadAllBytes(package));

        // Whoever mends a slip doesn't wait for what has nothing to do with it.
        Write("pages/bag/BagUIPage.xml", "<page/>");
        Write("pages/dialog/9001talk/9001talk.xml", "<page/>");
        Write("tables/equip.json", "{}");
        Assert.Contains("ui/bag.bin", Build().Made);
        Write("tables/equip.json", "{");
        Assert.NotEmpty(Build().Problems);
        Write("tables/equip.json", "{}");
        Assert.DoesNotContain("ui/bag.bin", Build().Made);

        File.Delete(Path.Combine(folder, "content/config/rules.json"));
        Build();
        Assert.False(File.Exists(Path.Combine(folder, "built/config.bin")));

        static int Number(Result result) => int.Parse(result.Version.Split('.')[^1]);
    }

    [Theory]
    [InlineData("sounds/ui-sound/click.txt", "tone = wood, 0, 0.07\ntone = wood, 0, soon", "line 2", "tone")]
    [InlineData("sounds/music/Music_Sea.txt", "tempo = 90\nform = A\nchords = A, C\nmelody = A, c5 h9", "line 4", "h9")]
    [InlineData("figures/9001.txt", "sex = female\nskin = 6A4230\nhat = teapot, 1F7A7A", "line 3", "hat", "teapot")]
    [InlineData("scenes/deck.txt", "sea = wet, 12", "line 1", "sea")]
    [InlineData("scripts/game.lua", "local crew = 1\nlocal = 2", "2")]
    [InlineData("scripts/game.lua", "local crew = 1\nrequire \"base/Crow\"", "game.lua:2", "base/Crow")]
    [InlineData("pages/bag/BagUIPage.xml", "<page>\n  <box name=\"Bag/>\n</page>", "BagUIPage.xml:3")]
    [InlineData("texts/en.json", "{\n  \"MSG_YES\": \"Aye\",\n  \"MSG_NO\": 7 }", "MSG_NO")]
    [InlineData("config/rules.json", "{\n  \"mercy\": 0\n  \"rum\": 1 }", "3")]
    [InlineData("tables/item.json", "{\n  \"1\": { \"Nmae\": \"Gulls\" } }", "line 2", "Nmae")]
    [InlineData("tables/role_level.json", "{\n  \"1\": { \"Energy\": 0, \"Exp\": \"much\", \"FellowLevel\": 1, \"HeroExp\": 1, \"Reward\": 1, \"Stamina\": 1, \"TotalExp\": 1 } }", "line 2", "Exp")]
    [InlineData("tables/help_info.json", "{\n  \"7\": { \"Description\": \"\", \"Content\": \"{LoftRules.Fere} a day\" } }", "line 2", "LoftRules.Fere")]
    public void A_slip_is_told_with_its_place(string file, string text, params string[] named)
    {
        Write(file, text);
        var problem = string.Join('\n', Build().Problems);
        foreach (var part in named.Prepend(file)) Assert.Contains(part, problem);
    }

    /// <summary>Makers have taken something out that a file still needs.</summary>
    [Theory]
    [InlineData("tables/crew/equipment.txt", "Uncle Scree"), InlineData("tables/crew/badges.txt", "name 3")]
    [InlineData("tables/isles/islands.json", "Crate Porter"), InlineData("tables/crew/rooms.txt", "Homing Coat")]
    public void WhatIsMissingIsToldWithItsFile(string file, string needed)
    {
        var problem = Problem(file, Repository.Own.Text(file).Replace(needed, needed + "s"));
        Assert.StartsWith(file, problem);
        Assert.Contains(needed, problem);
    }

    /// <summary>Whoever had passed the chapter before the missing one could never go on.</summary>
    [Fact]
    public void ChaptersFollowEachOther() => Assert.StartsWith("tables/chapters/11.json",
        Problem("tables/chapters/12.json", Repository.Own.Text("tables/chapters/10.json")));

    /// <summary>What is said of the tables of this checkout once this file is written in another way.</summary>
    string Problem(string file, string text)
    {
        foreach (var own in TableSource.Inputs(Repository.Own).Append("symbols/symbols.txt")) Write(own, Repository.Own.Text(own));
        Write(file, text);
        return Assert.Throws<FormatException>(() => TableSource.All(new(Path.Combine(folder, "content")))).Message;
    }

    [Theory]
    [InlineData("sunn", "days 1", "sunn"), InlineData("sun", "dais 1", "dais 1")]
    public void ASlipInATaskIsToldWithItsPlace(string sign, string asks, string named)
    {
        const string file = "tables/tasks/chalkboard.json";
        var problem = Problem(file, $$"""
            { "story": [], "chests": {},
              "daily": [{ "name": "Roll Call", "text": "Come aboard.", "sign": "{{sign}}", "asks": "{{asks}}", "brings": [] }] }
            """);
        Assert.StartsWith($"{file}, line 2", problem);
        Assert.Contains(named, problem);
    }
}
