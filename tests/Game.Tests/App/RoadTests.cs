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
        Assert.DoesNotContain(Written, line => line.Contains("ticket") || line.Contains(password) && password.Length > 0 || line.Contains("pwd="));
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
        Assert.Equal(Gate.Dropped, dropped);
        Hear("51 -5", () => Player.LoginFromPlatform("mira", "black flag", ""));
        Hear(account, () => Player.LoginFromPlatform("mira", "red sails", ""));
        EnterServer(2);
        Assert.Equal(("mira", "", 0), (Player.NickName, Player.GuildName, Player.Gold));
        Assert.NotSame(bag, Player.Inventory);
        Assert.Contains("|mira|ticket of mira|", services.Logins[^1]);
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
}
