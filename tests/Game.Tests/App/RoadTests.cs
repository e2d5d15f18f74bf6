using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class RoadTests : WholeGame
{
    static GameMgr Game => GameMgr.Instance;
    const string account = "51 0", enter = "52 0", left = "11039 0";

    void EnterServer(int id = 1)
    {
        Player.SetCurServer(new(services.Server(id)));
        Hear(enter, () =>
        {
            Game.ConnectGateway("127.0.0.1", "127.0.0.1", services.Game.Port);
            Game.Login();
        });
        Until(() => Client.Instance.Status == VelmoraClientStatus.LOGINED);
    }

    [Fact]
    public void ANewPlayerGetsAnAccountAndARole()
    {
        Until(() => Started);
        Hear("56 0", () => Player.RegisterFromPlatform(""));
        var (name, password) = (Player.Name, Player.Password);
        Hear(account, () => Player.LoginFromPlatform(name, password, ""));
        Assert.Equal("ticket of " + name, Player.Session);
        Hear("61 0", Player.NewGetServerUserInfo);
        Until(() => Heard.Contains("54 0") && Heard.Contains("130 0"));
        Assert.Equal((20, 8, "2"), (Player.ServerCount, Player.GetServersByRow(1)!.Length, Player.CurServer!.ServerID));
        EnterServer();
        Assert.Equal((name, 101L, true), (Player.NickName, Player.ID, Game.Logined));
        Assert.EndsWith($"|000|{name}|ticket of {name}|1.3.1.5|1||255.255.255.0", Assert.Single(services.Logins));
        // Neither what he types nor what the services give out is ever logged.
        Assert.DoesNotContain(Written,
            line => line.Contains("ticket") || line.Contains(password) && password.Length > 0 || line.Contains("pwd="));
    }

    [Fact]
    public void AnotherAccountOnTheSameRunInheritsNothing()
    {
        Until(() => Started);
        Hear(account, () => Player.LoginFromPlatform("corvin", "black flag", ""));
        EnterServer();
        (Player.GuildName, Player.Gold) = ("Gulls", 500);
        var bag = Player.Inventory;
        Hear(left, Game.HandleLogout);
        // A late wish of the old session neither reconnects nor waits for the next player.
        var dropped = 0;
        new Gate().Send("buy", [1], ended: code => dropped = code);
        Until(() => dropped != 0);
        Assert.Equal(Gate.Dropped, dropped);
        Hear("51 -5", () => Player.LoginFromPlatform("mira", "black flag", ""));
        Hear(account, () => Player.LoginFromPlatform("mira", "red sails", ""));
        EnterServer(2);
        Assert.Equal(("mira", "", 0), (Player.NickName, Player.GuildName, Player.Gold));
        Assert.NotSame(bag, Player.Inventory);
        Assert.Contains("|mira|ticket of mira|", services.Logins[^1]);
    }

    [Fact]
    public void WhateverOnePlayerLeavesIsNotTheNextOnes()
    {
        Until(() => Started);
        // The others tell who he is, or are not the role's.
        var plain = typeof(LocalPlayerInfoData).GetProperties()
            .Where(value => (value.PropertyType.IsPrimitive || value.PropertyType == typeof(string))
            && value.Name is not ("ID" or "Cid" or "Token" or "VornBackTime" or "NotifyEnabled" or "ServerCount" or "PlatformId"
                or "DeviceUid" or "LoginExtension" or "RealName" or "StaysSignedIn")).ToArray();
        string[] Values() => [.. plain.Select(value => $"{value.Name} {value.GetValue(Player)}")];
        void Enter(string name, string password)
        {
            Hear(account, () => Player.LoginFromPlatform(name, password, ""));
            EnterServer();
        }

        Enter("corvin", "black flag");
        var fresh = Values();
        Hear(left, Game.HandleLogout);
        Enter("mira", "red sails");
        foreach (var value in plain.Where(value => value.CanWrite))
            value.SetValue(Player, value.PropertyType == typeof(bool) ? !(bool)value.GetValue(Player)!
                : value.PropertyType == typeof(string) ? "mira's" : Convert.ChangeType(7, value.PropertyType));
        TaskMgr.Instance.DailyTaskTipsList.Add("Mira has been here");
        Hear(left, Game.HandleLogout);
        Enter("corvin", "black flag");
        Assert.Empty(Values().Except(fresh));
        Assert.Empty(TaskMgr.Instance.DailyTaskTipsList);
    }

    [Fact]
    public void AServerMayRefuseOrLetWait()
    {
        Until(() => Started);
        Hear(account, () => Player.LoginFromPlatform("corvin", "black flag", ""));
        Player.SetCurServer(new(services.Server(1)));
        void Try(JsonValue answer, string heard)
        {
            services.LoginAnswer = answer;
            Hear(heard, () => { Game.ConnectGateway("127.0.0.1", "127.0.0.1", services.Game.Port); Game.Login(); });
        }
        Try([8], "53 2");
        Assert.Equal((GameMgr.Maintenance, false), (Game.LoginRefusal, Game.Logined));
        Try([633], "53 2");
        Assert.Equal(GameMgr.Banned, Game.LoginRefusal);
        Try([22, 15], "50 15");
        Assert.Equal(VelmoraClientStatus.LOGINWAITING, Client.Instance.Status);
        Game.CancelLineUP();
        services.LoginAnswer = null;
        EnterServer();
        Assert.Equal(0, Game.LoginRefusal);
    }

    /// <summary>Where the line is cut, and what the player is told; nothing when he need not know.</summary>
    [Theory]
    [InlineData("login", "MSG_NETWORK_RELOGIN2"), InlineData("register", "MSG_NETWORK_RELOGIN2"), InlineData("record",
        "MSG_NETWORK_RELOGIN2"), InlineData("idle", ""), InlineData("call", "MSG_NETWORK_RECONNECT"), InlineData("long",
            "MSG_NETWORK_RECONNECT"), InlineData("restart", "MSG_NETWORK_RELOGIN2")]
    public void TheLineMayBeCutAtAnyMoment(string moment, string told)
    {
        Until(() => Started);
        Open(GameMgr.LoginScreenId);
        using var line = new Relay(services.Game.Port);
        var port = line.Port;
        void Login() { Game.LoginServer = true; Game.ConnectGateway("127.0.0.1", "127.0.0.1", port); Game.Login(); }
        void Cut(string method)
        {
            var usual = services.Game.Methods[method];
            services.Game.Methods[method] = (session, args) =>
            {
                services.Game.Methods[method] = usual;
                line.Cut();
                return usual(session, args);
            };
        }
        services.Game.Methods["buy"] = (_, args) => [0, args];
        Hear(account, () => Player.LoginFromPlatform("mira", "red sails", ""));

        if (moment is "login" or "register") { Cut(moment); Login(); }
        // A player's record that lacks what it needs.
        else if (moment == "record") { services.LoginAnswer = [0, new JsonValue { ["id"] = 5 }]; Login(); }
        else
        {
            Hear(enter, Login);
            Until(() => Client.Instance.Status == VelmoraClientStatus.LOGINED);
            Open(501);
            if (moment == "call") Cut("buy"); else line.Cut();
            if (moment == "restart") services.Game.Methods["reconnect"] = (_, _) => 1;
            if (moment == "long") line.Dispose();
        }
        var bought = 0;
        if (moment is not ("login" or "register" or "record")) new Gate().Send("buy", [5], reply => bought = reply.Int(0));
        Until(() => told.Length > 0 ? Dialog == told : bought == 5);

        if (told == "") return;
        if (told == "MSG_NETWORK_RECONNECT")
        {
            using var repaired = new Relay(services.Game.Port);
            if (moment == "long") Game.ConnectGateway("127.0.0.1", "127.0.0.1", repaired.Port);
            Press("BtnOK");
            Until(() => bought == 5);
            return;
        }
        Hear(left, () => Press("BtnOK"));
        Assert.Equal("", Dialog);
        services.LoginAnswer = null;
        Open(GameMgr.LoginScreenId);
        Hear(enter, Login);
    }

    [Fact]
    public void WhatFailsCanBeTriedAgain()
    {
        Until(() => Started);
        Open(GameMgr.LoginScreenId);
        foreach (var nonsense in (string[])["<html>", "[]", "{}", """{"return_code":"1"}"""])
        {
            services.AccountAnswer = nonsense;
            Hear("51 2", () => Player.LoginFromPlatform("mira", "red sails", ""));
        }
        services.AccountAnswer = null;
        Hear(account, () => Player.LoginFromPlatform("mira", "red sails", ""));

        // The platform service falls silent, and comes back.
        (Speed, services.Reply) = (30, _ => "");
        Hear("54 1", Player.NewGetServerUserInfo);
        (Speed, services.Reply) = (5, _ => null);
        Hear("54 0", Player.NewGetServerUserInfo);

        // The scripts cannot go back; the player is asked until they can.
        Scripts!.Run("usual, LuaOnReLogin = LuaOnReLogin, function() error('torn sail') end");
        Game.ReLogin();
        Until(() => Dialog == "MSG_NETWORK_RELOGIN2");
        Assert.False(Game.IsRelogining);
        Scripts.Run("LuaOnReLogin = usual");
        Hear(left, () => Press("BtnOK"));
    }

    /// <summary>The end of such a question would cut off those of the next login, which then waits for its harbours in vain.</summary>
    [Fact]
    public void WhoeverLeavesNoLongerWantsToKnowWhetherThereIsNewerContent()
    {
        Until(() => Started);
        Hear(account, () => Player.LoginFromPlatform("corvin", "black flag", ""));
        EnterServer();
        var asked = services.Asked.Count;
        Player.NewRequestVersionChecking();
        Hear(left, Game.HandleLogout);
        Hear(account, () => Player.LoginFromPlatform("mira", "red sails", ""));
        Until(() => ZUVDataMgr.Instance.IsReady);
        // The last of its answers: nothing more is asked while the list is read.
        Hear("130 0", Player.NewGetServerUserInfo);
        Assert.DoesNotContain(services.Asked.Skip(asked), question => question.Contains("package"));
    }

    [Fact]
    public void TheBackKeyAsksBeforeTheGameEnds()
    {
        Until(() => Started);
        void Escape() { World.Input.Post(new InputEvent.Press(Key.Escape, true)); World.Step(0.01); World.Step(0.01); }
        Escape();
        Assert.Equal("", Dialog);
        Game.IsShowedLogin = true;
        Escape();
        Until(() => Dialog == "MSG_CONFIRM_QUIT_GAME");
        Press("BtnCancel");
        // It counts as open until it has faded.
        Until(() => World.Scenes.FindActive("GameUIRoot/UIDialogOkCancelPage") is null);
        Assert.False(World.IsQuitting);
        Escape();
        Until(() => Dialog.Length > 0);
        var (game, lua) = (Game, Scripts!);
        Press("BtnOK");
        Assert.Equal((true, false, null), (World.IsQuitting, lua.IsAlive, game.rpc));
    }

    [Fact]
    public void TheServerIsChosenFromItsPage()
    {
        Until(() => Started);
        Open(GameMgr.LoginScreenId);
        UIManager.Instance.UnregisterPage(UIPageIDs.PAGE_ID_SERVER_LIST);
        UIManager.Instance.RegisterPage(UIPageIDs.PAGE_ID_SERVER_LIST,
            () => new UIServerList { StrAssetBundle = ["ui/test:ServerListUIPage"] });
        var page = UIManager.Instance.OpenPageWithRet(UIPageIDs.PAGE_ID_SERVER_LIST)!;
        string[] Texts(string list, string label) =>
            [.. (page.PageBody?.Below<Label>() ?? []).Where(found => found.Node.Name == label).Select(found => found.Text!)];
        string[] Rows() => Texts("rows", "LblServer");
        string[] Servers() => Texts("servers", "LblServerName");
        Until(() => Rows().Length == 5 && Servers().Length == 1);
        Assert.Equal("Harbour 2", Servers()[0]);
        Toggle Find(string name) => page.PageBody!.Below<Toggle>().Single(toggle => toggle.Node.Name == name);
        Until(() => Find("ServerRow4").Usable);
        Find("ServerRow4").Click();
        Until(() => Servers().Length == 8);
        Assert.Equal("Harbour 8", Servers()[0]);
        Find("itemContent1").Click();
        Assert.Equal("7", Player.CurServer!.ServerID);
        Until(() => page.IsDisposed);
    }
}
