using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

public sealed class SettingsTests : ResourceTest
{
    public SettingsTests() => Journal.Output = entry => heard.Add(entry.Text);

    [Fact]
    public void TheVersionIsThatOfProgramAndContent()
    {
        ChannelsConfig.VERSION_ASSETBUNDLE = "1.0.3.7";
        Assert.Equal(("1.0.3", 7, 1037),
            (Constants.GetVersionString(), Constants.GetMainAssetbundleVersion(), Constants.GetVersionNumber()));
        Constants.SetAssetBundleVersion(9);
        Assert.Equal("1.0.3.9", Constants.GetFullVersion());
        Constants.SetAssetBundleVersion(5);
        Assert.Equal("1.0.3.7", Constants.GetFullVersion());
        ChannelsConfig.VERSION_ASSETBUNDLE = "new";
        Assert.Equal((1, 0), (Constants.GetMainAssetbundleVersion(), Constants.GetVersionNumber()));
    }

    [Theory]
    [InlineData("Mali-400", true), InlineData("Mali-G72", true), InlineData("Mali-T880", false), InlineData("Mali",
        true), InlineData("Adreno (TM) 640", true), InlineData("llvmpipe", false)]
    public void WeakGraphicsAreKnownByName(string name, bool weak) => Assert.Equal(weak, DeviceInfo.IsWeak(name));

    [Fact]
    public void SettingsAreKeptAndEveryVolumeComesBackAsItWas()
    {
        var settings = GameSettings.Instance;
        Assert.Equal((0.6f, GameSettings.GraphicLevelHigh), (settings.MusicVolume, settings.GraphicLevel));
        for (var percent = 0; percent <= 100; percent++)
        {
            settings.MusicVolume = percent / 100f;
            Assert.Equal(percent / 100f, settings.MusicVolume);
        }
        (settings.SoundVolume, settings.SoundMute, settings.GraphicLevel) = (0.555f, true, GameSettings.GraphicLevelLow);
        settings.Save();
        var restored = new GameSettings();
        restored.Load();
        Assert.Equal((1, 0.55f, true, 0, 2),
            (restored.MusicVolume, restored.SoundVolume, restored.SoundMute, restored.GraphicLevel, World.Platform.Device.Quality));
    }

    [Fact]
    public void APictureThatNobodyHasChosenFollowsTheMachine()
    {
        GameSettings.Instance.MusicVolume = 0.4f;
        GameSettings.Instance.Save();
        World.Platform.Device.GraphicsMemory = 0;
        Assert.Equal(GameSettings.GraphicLevelLow, AfterRestart().GraphicLevel);
        var chosen = AfterRestart();
        chosen.GraphicLevel = GameSettings.GraphicLevelHigh;
        chosen.Save();
        Assert.Equal(GameSettings.GraphicLevelHigh, AfterRestart().GraphicLevel);

        static GameSettings AfterRestart()
        {
            var settings = new GameSettings();
            settings.Load();
            return settings;
        }
    }

    [Fact]
    public void TheChosenServerIsRememberedForItsNetwork()
    {
        var record = new JsonValue { ["server_new"] = "Y" };
        foreach (var key in (string[])["id", "name", "ip", "domain", "port", "memo", "state"]) record["server_" + key] = "a " + key;
        ServerData.NetType = "lan";
        Player.SetCurServer(new(record));
        ServerData restored = ServerData.GetLocalCurServerData()!;
        Assert.Equal(("a id", "a memo", true, false, "lan"),
            (restored.ServerID, restored.ServerMemo, restored.ServerNew, restored.ServerRecommed, restored.ServerType));
        Assert.Equal("a name", new LocalPlayerInfoData().CurServer?.ServerName);
        ServerData.NetType = null;
        Assert.Null(new LocalPlayerInfoData().CurServer);
    }

    [Fact]
    public void AListThatLacksSomethingCostsNoOtherServer()
    {
        Listening.Listen(this, EID_GOT_USERSERVERLIST, e => heard.Add($"told {e.Code}"));
        Player.ParseUserServer("""{"return_code":1,"server_info":[{"server_id":"1"}]}""", false);
        Player.ParseUserServer("""{"return_code":4,"return_msg":"closed"}""", false);
        Player.ParseUserServer("<html>", false);
        Assert.Equal(["told 0", "told 2", "told 1"], heard.Where(line => line.StartsWith("told", StringComparison.Ordinal)));
        Assert.Contains(heard, line => line.Contains("character_name"));
    }

    [Fact]
    public void ANoticePutAwayComesBackOnTheNextDay()
    {
        World.Clock.Zone = TimeZoneInfo.Utc;
        void Clock(string time) => Player.ParseServerNotice($$"""{"server_notice":[{"current_time":"{{time}}"}]}""");
        Assert.True(Player.ShowNoticeToday);
        Clock("2027-01-15 10:00:00");
        Player.ShowNoticeToday = false;
        Clock("2027-01-15 23:59:59");
        Assert.False(Player.ShowNoticeToday);
        Clock("2027-01-16 00:00:00");
        Assert.True(Player.ShowNoticeToday);
    }

    [Fact]
    public void MapsComeFromAllFilesAndTheLastOneCounts()
    {
        packages.Add("config", """map.bytes=[{"id":[1,2]},{"id":"x"},{"id":3}]""", """map_catalog.bytes=["map","none","more"]""",
            """more.bytes=[{"id":2},{"id":4}]""",
            """mira.bytes={"model":[{"key":"k","model":["a","b","c"],"texture":"t"}],"animation":[],"ai":{"attack_cd":2,"move_distance":250,"move_time":1500,"jump_distance":0,"jump_time":0,"jump_speed":0,"down_speed":0,"warning_distance":0}}""");
        Begin();
        Run(manager.LoadConfig());
        // What is no number is 0.
        Assert.Equal([0, 1, 2, 3, 4], DataMgr.Instance.GetAllMaps().Keys.Order());
        Assert.Contains(heard, line => line.Contains("none"));
        Assert.Equal((2.5f, 1.5f),
            (DataMgr.Instance.GetRoleData("mira").ai_data.move_distance, DataMgr.Instance.GetRoleData("mira").ai_data.move_time));
    }
}
