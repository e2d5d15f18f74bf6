using System.Diagnostics;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Wire;
using Xunit;

namespace Velmora.Tests;

/// <summary>The game from its first scene on, with scripts and services of the test.</summary>
public abstract class WholeGame : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("velmora").FullName;
    private protected readonly TestServices services = new();
    protected List<string> Written { get; } = [];
    protected World World { get; }
    protected static LocalPlayerInfoData Player => GameMgr.Player;
    protected string Saved => World.Platform.Folders.Saved;

    /// <summary>World seconds in a real one.</summary>
    protected double Speed { get; set; } = 5;

    const string scripts = """
        heard = {}
        local function hear(id) EventMgr.Instance:AddListener(id, heard, function(self, e) self[#self + 1] = id .. " " .. tostring(e.Code) end) end
        function Main()
            started = (started or 0) + 1
            GameMgr.Instance:BindLua()
            for _, id in ipairs{50, 51, 52, 53, 54, 55, 56, 61, 130, 11000, 11039} do hear(id) end
        end
        function Update(scaled, real) frames = (frames or 0) + 1 end
        function LuaOnReLogin() EventMgr.Instance:DispatchEvent(CoreEvent(11040, 0)) end
        """;

    const string dialog = "<page><picture name='Content'/><box name='GrpFrame'><label name='LblContent'/><button name='BtnOK'><label name='Text'/></button><button name='BtnCancel'><label name='Text'/></button></box></page>";
    const string servers = """
        <page>
          <box name="ImgFrame"><button name="BtnClose"/></box>
          <box name="ImgServerList"><box name="ScrollRectServer"><box name="ScrollRectGridServer"><ToggleGroup/><toggle name="itemServer"><label name="LblServer"/></toggle></box></box></box>
          <box name="ImgContent"><box name="GridServerContent"><toggle name="itemContent"><label name="LblServerName"/><box name="New"/><box name="OwnFellow"/></toggle></box></box>
        </page>
        """;

    sealed class TestScreen : UIBaseScreen { protected override void FillContent() { base.FillContent(); Show(); } }

    /// <summary>Goes to a screen of the scripts, such as their login screen.</summary>
    protected void Open(int screen)
    {
        UIManager.Instance.RegisterPage(screen, () => new TestScreen { StrAssetBundle = ["ui/test:Screen"] });
        UIManager.Instance.OpenScreen(screen);
        Until(() => UIManager.Instance.CurrentScreen is { IsShow: true } shown && shown.PageID == screen);
    }

    /// <summary>What the dialog above everything says; empty without one.</summary>
    protected static string Dialog => UIManager.Instance.GetMostTopDlg() is { IsShow: true } shown
        ? shown.PageBody!.Below<Label>().First(label => label.Node.Name == "LblContent").Text ?? "" : "";
    protected void Press(string button)
    {
        var shown = UIManager.Instance.GetMostTopDlg()!;
        var pressed = shown.PageBody!.Below<Button>().First(found => found.Node.Name == button);
        Until(() => pressed.Usable && shown.IsEnabled);
        pressed.Click();
    }

    protected WholeGame()
    {
        Journal.Output = entry => Written.Add(entry.Text);
        (Constants.NEW_CHECKINGVERSION, ChannelsConfig.PARTNER_ID) = (true, "1");
        var built = Path.Combine(folder, "built");
        new Packages(built, "1.3.1.5").Add("luaasset", "base/Global.lua=LuaTips = {}", "base/Main.lua=" + scripts)
            .Add("config", "map.bytes=[]")
            .Add("ui/test", "Screen.xml=<page/>", $"ServerListUIPage.xml={servers}")
            .Add("ui/commprefab", $"PopupOnlyOK.xml={dialog}", $"PopupAgainOK.xml={dialog}")
            .Add("srvlist", "serverList.bytes=" + services.List).Done();
        World = new(new()
        {
            Folders = new(Path.Combine(folder, "saved"), built), Device = new() { Network = () => true },
            Settings = new() { ["gameId"] = "velm", ["accountKey"] = "0123456789", ["quickPassword"] = "set & sail" },
        });
        SecurityLayer.Instance.Key = RsaKey.Read(FrameTests.ServerKey.Public);
        World.Scenes.Load("sdk");
    }

    /// <summary>
    /// Steps until something is so, and gives the seconds that it took. While a busy machine does other things, time stands still.
    /// </summary>
    protected double Until(Func<bool> holds)
    {
        const double longestStep = 0.05, patience = 30;
        var (clock, last, passed) = (Stopwatch.StartNew(), 0d, 0d);
        for (; !holds(); Thread.Sleep(1))
        {
            Assert.True(passed < patience, $"Never happened; heard {string.Join(", ", Heard)}\n{string.Join('\n', Written.TakeLast(12))}");
            var now = clock.Elapsed.TotalSeconds;
            var step = Math.Min(now - last, longestStep);
            (last, passed) = (now, passed + step);
            World.Step(step * Speed);
        }
        return passed;
    }

    protected static Lua? Scripts => GameMgr.Instance?.LuaMgr;
    protected bool Started => Scripts?.Get<int>("started") == 1;
    /// <summary>Number and code of each event that the scripts have heard.</summary>
    protected string[] Heard => Scripts is { IsAlive: true } lua ? lua.Get<string[]>("heard") ?? [] : [];
    protected void Hear(string e, Action ask)
    {
        var before = Heard.Length;
        ask();
        Until(() => Heard.Skip(before).Contains(e));
    }

    public void Dispose()
    {
        GameMgr.Instance?.QuitGame();
        World.Dispose();
        services.Dispose();
        Statics.PutBack();
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
