using System.IO.Compression;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Wire;
using Xunit;
using static Velmora.Game.GameEventIDs;
using static Velmora.Game.Listening;

namespace Velmora.Tests;

public sealed class ConfigDataTests : TestServer
{
    string Saved => World.Platform.Folders.Saved;
    readonly ConfigData config = new() { ServerName = "harbour" };
    int loaded;

    public ConfigDataTests() : this(Directory.CreateTempSubdirectory("velmora").FullName) { }
    ConfigDataTests(string saved) : base(new() { Folders = new(saved, Path.Combine(saved, "built")) })
    {
        DataTableMgr.Dispose();
        Listen(this, EID_Data_AllConfigLoaded, _ => loaded++);
    }

    string Shipped => Path.Combine(Saved, "Patch", "sysconfig", "systable");
    static int? Switch(int id) => DataTableMgr.Instance.GetUISwitchTable(id)?.Status;
    static (string, JsonValue) Switches(int status) => ("ui_switch", new JsonValue { ["2"] = new JsonValue { ["status"] = status } });
    static (string, JsonValue) Help(string text) =>
        ("help_info", new JsonValue { ["7"] = new JsonValue { ["Content"] = text, ["Description"] = "" } });

    void Load()
    {
        foreach (var steps in new[] { config.LoadLocalSysConfigTable(), config.LoadLocalServerDynamicTable() })
        {
            var routine = World.Run(steps);
            while (!routine.Ended) World.Step(1);
        }
    }

    [Fact]
    public void WhatAProgramCannotReadOfANewerServerItHasItself()
    {
        Disk.Write(Path.Combine(Saved, "built", Mapping.Tables), TableContent.File([Switches(1), Help("own")]));
        Disk.Write(Shipped, TableFile.Write([("ui_switch", [1])]));
        Load();
        Assert.Equal((1, "own"), (Switch(2), DataTableMgr.Instance.GetHelpInfoTable(7)?.Content));
    }

    [Fact]
    public void ADamagedFileLoadsNothingAndComesAgain()
    {
        var good = TableContent.File([Switches(1), Help("a")]);
        Disk.Write(Shipped, good);
        Load();
        Assert.Equal((1, "a", false),
            (Switch(2), DataTableMgr.Instance.GetHelpInfoTable(7)?.Content, DataTableMgr.Instance.IsDynamicTable("ui_switch")));

        byte[][] damaged = [good[..^1], [.. good, 0], good[..20], [], [.. good[..40], (byte)(good[40] ^ 4), .. good[41..]]];
        foreach (var bytes in damaged)
        {
            var before = DataTableMgr.Instance.GetTableByName("ui_switch");
            config.WriteSysConfigMD5("old");
            Disk.Write(Shipped, bytes);
            Load();
            Assert.Same(before, DataTableMgr.Instance.GetTableByName("ui_switch"));
            Assert.Equal((false, "0"), (File.Exists(Shipped), ConfigData.ReadSysConfigMD5("harbour")));
        }
    }

    [Fact]
    public void WhereThereIsNoRoomForACopyTheShippedFileItselfIsRead()
    {
        Disk.Write(Path.Combine(World.Platform.Folders.BuiltIn, Mapping.Tables), TableContent.File([Switches(1)]));
        Load();
        Assert.Equal(1, Switch(2));
    }

    [Fact]
    public void TheServersTablesAreKeptForTheNextStart()
    {
        List<string> versions = [];
        byte[] payload = [];
        Server.Methods["get_system_config"] = (_, args) =>
        {
            versions.Add(args.Text());
            return [0, JsonValue.Live(new Ext(1, payload))];
        };
        Disk.Write(Shipped, TableContent.File([Help("shipped")]));
        Load();
        Login();

        // A table that comes with the program is not the server's to change.
        payload = Bundle(Switches(1), Help("sent"));
        Ask();
        Assert.Equal((1, "shipped"), (Switch(2), DataTableMgr.Instance.GetHelpInfoTable(7)!.Content));
        Assert.Equal(TableFile.Digest(payload), ConfigData.ReadSysConfigMD5("harbour"));

        DataTableMgr.Dispose();
        Load();
        Assert.Equal(1, Switch(2));

        // The former rows stay, and so does the version: else the server would never send the table again.
        var version = ConfigData.ReadSysConfigMD5("harbour");
        payload = Pack([("ui_switch", JsonValue.List(1))]);
        Ask();
        Assert.Equal((1, version), (Switch(2), ConfigData.ReadSysConfigMD5("harbour")));

        payload = [];
        Ask();
        Assert.Equal(["0", version, version], versions);
        Assert.Equal(version, ConfigData.ReadSysConfigMD5("harbour"));
    }

    [Theory]
    // "ErrorType" in 64 bits costs its row, a row's id in 64 bits the table.
    [InlineData("8105 82 AB4465736372697074696F6E A161 A94572726F7254797065 D30000000000000001", 0)]
    [InlineData("81D30000000000000005 82 AB4465736372697074696F6E A161 A94572726F7254797065 01", -1)]
    [InlineData("8105 82 AB4465736372697074696F6E A161 A94572726F7254797065 01", 1)]
    public void NumbersOfTheWrongWidthAreRefused(string bytes, int rows)
    {
        DataTableMgr.Instance.ConvertJsonData2Table("error",
            MsgPack.DeserializeBytes(Convert.FromHexString(bytes.Replace(" ", "")), PackStyle.Bundle));
        Assert.Equal(rows, DataTableMgr.Instance.GetTableByName("error")?.Count ?? -1);
    }

    [Fact]
    public void RowsAreSentUnderNumbers() =>
        Assert.Equal("8205" + "81A16101" + "A178" + "81D19C4002",
            Convert.ToHexString(MsgPack.SerializeBytes(JsonText.Read("""{"5":{"a":1},"x":{"-25536":2}}"""), PackStyle.Bundle)));

    [Theory, InlineData("../else"), InlineData(".."), InlineData("a:b"), InlineData("a. "), InlineData("")]
    public void AServersNameIsNoPath(string name)
    {
        var before = Directory.GetFileSystemEntries(Saved, "*", SearchOption.AllDirectories);
        config.ServerName = name;
        config.WriteSysConfigMD5("1");
        Assert.Equal("0", ConfigData.ReadSysConfigMD5(name));
        Assert.Equal(before, Directory.GetFileSystemEntries(Saved, "*", SearchOption.AllDirectories));
    }

    [Fact]
    public void TheToolMakesTheShippedFile()
    {
        var fetched = Path.Combine(Saved, "sysconfig");
        File.WriteAllBytes(fetched, Bundle(Switches(1), Help("a")));
        var tool = new Node("Tool").Add<GenSysTable>();
        tool.Folder = Path.GetDirectoryName(Shipped)!;
        foreach (var address in new[] { fetched + ".missing", fetched })
        {
            var routine = tool.Run(tool.DownloadSysTable(address));
            Assert.Null(World.Scenes.FindActive("GenSysTable/Sheet/GenSysTableForIos"));
            Until(() => routine.Ended);
            Assert.NotNull(World.Scenes.FindActive("GenSysTable/Sheet/GenSysTableForIos"));
        }
        Assert.Equal(TableContent.File([Help("a"), Switches(1)]), File.ReadAllBytes(Shipped));
    }

    void Ask()
    {
        var seen = loaded;
        config.UpdateServerCfgFromServer();
        config.UpdateServerCfgFromServer();
        Until(() => loaded > seen);
    }

    static byte[] Bundle(params (string, JsonValue)[] tables) =>
        Zip(TableContent.Bundle(tables, table => MsgPack.SerializeBytes(table, PackStyle.Bundle)));
    static byte[] Pack((string Name, JsonValue Value)[] tables) =>
        Zip(TableFile.Records(tables.Select(table => (table.Name, MsgPack.SerializeBytes(table.Value)))));
    static byte[] Zip(byte[] bytes)
    {
        var zipped = new MemoryStream();
        using (var zip = new GZipStream(zipped, CompressionLevel.Fastest)) zip.Write(bytes);
        return zipped.ToArray();
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(Saved, recursive: true);
    }
}
