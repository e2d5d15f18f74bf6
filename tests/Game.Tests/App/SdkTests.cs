using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

/// <summary>Each account SDK, played by a bridge that answers as a test tells it.</summary>
public sealed class SdkTests : TestGame, ISdkBridge
{
    readonly List<string> asked = [], heard = [];
    readonly Dictionary<string, JsonValue> sent = [];
    readonly Dictionary<string, Action> answers = [];

    public SdkTests()
    {
        Journal.Output = entry => Assert.DoesNotContain("token", entry.Text);
        KestrinSDK.Instance.Bridge = VantraSDKEventHandle.Instance.Bridge = SarvelSDKEventHandle.Instance.Bridge = this;
        foreach (var id in (int[])[EID_ACCOUNT_LOGIN, EID_SDK_RECHARGE_SUCCESS, EID_MAINCITY_CAMERA_CLEAN])
            Listening.Listen(this, id, e => heard.Add($"{id} {e.Code} {e.Text}".TrimEnd()));
        DataTableMgr.Instance.ConvertJsonData2Table("vip_charge", JsonText.Read("""
            {"7": {"ProductId":"glints60","BaseCredits":60,"Cnt":1,"Discount":0,"ExtraCredits":0,"InsteadItem":0,"IsMonth":1,"ItemDes":"For a month","ItemName":"Glints","MonthCredits":0,"Price":6,"PlatformType":1}}
            """));
    }

    public bool Request(string what, string platform, JsonValue? data)
    {
        asked.Add(what);
        if (data is not null) sent[what] = data;
        answers.GetValueOrDefault(what)?.Invoke();
        return true;
    }
    public string Tell(string what, string platform) => what == "channelType" ? "12" : "";

    string Heard { get { var all = string.Join(", ", heard); heard.Clear(); return all; } }

    [Theory]
    [InlineData(eSdkTools.VantraSdk), InlineData(eSdkTools.KsSdk), InlineData(eSdkTools.Sarvelsdk)]
    public void AnAccountLogsInPaysSwitchesAndLeaves(eSdkTools kind)
    {
        ChannelsConfig.SDK_TOOLS = kind;
        var (game, ks, vantra, sarvel) = (GameMgr.Instance, KestrinSDK.Instance, VantraSDKEventHandle.Instance,
            SarvelSDKEventHandle.Instance);
        string account = "mira", logout = $"{EID_MAINCITY_CAMERA_CLEAN} 0", login = $"{EID_ACCOUNT_LOGIN} 0";
        answers["login"] = () => (kind switch
        {
            eSdkTools.VantraSdk => () => vantra.onLoginSuccess(account, "token"),
            eSdkTools.KsSdk => () => ks.OnLoginSuccess(account, "token", "no document"),
            _ => (Action)(() => sarvel.onLoginSuccess(account, "token")),
        })();

        EventMgr.Raise(EID_SDK_LOGIN, 0);
        Assert.Equal((login, "mira", "token", 20), (Heard, Player.Name, Player.Session, game.ThirdSDKStatus));

        // That mira has proven who she is says nothing of the next account.
        if (kind == eSdkTools.KsSdk) ks.OnVerified(true);

        // Another account while the game is played: saved, and out. Only one kind announces it first.
        game.GamePlaying = true;
        account = "corvin";
        game.ThirdPlatformLogin();
        Assert.Equal((kind == eSdkTools.KsSdk ? $"{login}, {logout}" : logout, "corvin"), (Heard, Player.Name));
        Assert.Equal("corvin", World.Platform.Preferences.Get("player.name", ""));
        Assert.Equal(kind == eSdkTools.KsSdk ? 2 : 0, asked.Count(what => what == "Verified"));
        game.GamePlaying = false;

        // The game went back to its login screen, and there the SDK logs in again.
        if (kind != eSdkTools.VantraSdk) Assert.Equal(70, game.ThirdSDKStatus);
        game.SDKRelogin();
        Assert.Equal(kind == eSdkTools.VantraSdk ? "" : login, Heard);

        var (pay, order) = kind switch
        {
            eSdkTools.VantraSdk => ((Action<string, int, int, string>)game.vtSDKPay, "pay"),
            eSdkTools.KsSdk => (game.kestrinSDKPay, "pay"),
            _ => (game.sarvelSDKPay, "showChargePage"),
        };
        pay("order 1", 7, 6, "");
        pay("order 2", 8, 6, "");
        Assert.Single(asked, order);
        Assert.Contains("order 1", sent[order].ToString());
        Assert.DoesNotContain("paysign", sent[order].ToString());
        if (kind == eSdkTools.VantraSdk) Assert.Equal((1, "月卡"), (sent[order][0].Int("count"), sent[order][0].Text("quantifier")));

        EventMgr.Raise(EID_SDK_LOGINOUT, 0);
        Assert.Equal("logout", asked[^1]);
        if (kind == eSdkTools.VantraSdk) vantra.onLogoutSuccess();
        else if (kind == eSdkTools.Sarvelsdk) sarvel.onLogout();
        else ks.OnLogoutSuccess();
        // This one asks whether the player is in the game at all.
        Assert.Equal(kind == eSdkTools.KsSdk ? "" : logout, Heard);
    }

    [Fact]
    public void ARefusedLoginIsTriedAgainAfterAPause()
    {
        ChannelsConfig.SDK_TOOLS = eSdkTools.VantraSdk;
        answers["login"] = VantraSDKEventHandle.Instance.onLoginFailed;
        GameMgr.Instance.ThirdPlatformLogin();
        Frames(30);
        Assert.Single(asked);
        answers["login"] = () => VantraSDKEventHandle.Instance.onLoginSuccess(" ", "token");
        Frames(40);
        answers["login"] = () => VantraSDKEventHandle.Instance.onLoginSuccess("mira", "token");
        Frames(140);
        Assert.Equal(("login, login, login", $"{EID_ACCOUNT_LOGIN} 0"), (string.Join(", ", asked), Heard));
    }

    [Fact]
    public void WithoutAnSdkNobodyIsAsked()
    {
        var game = GameMgr.Instance;
        game.ThirdPlatformLogin();
        game.updateRoleInfo(updateRoleDataType.ROLE_LOGIN, "");
        UpdateSdk.QueryUpdate();
        Assert.Equal((0, 0, true), (asked.Count, game.ThirdSDKStatus, UpdateSdk.Answered));
        EventMgr.Raise(EID_SDK_LOGINOUT, 0);
        Assert.Equal($"{EID_MAINCITY_CAMERA_CLEAN} 0", Heard);
    }
}
