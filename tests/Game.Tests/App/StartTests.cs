using Velmora.Engine;
using Velmora.Game;
using Velmora.Wire;
using Xunit;
using static Velmora.Wire.ClientCmdsCodes;

namespace Velmora.Tests;

public sealed class StartTests : WholeGame
{
    [Fact]
    public void TheGameFindsItsWayToTheScripts()
    {
        Speed = 1;
        var seconds = Until(() => Started);
        Assert.InRange(seconds, 1.5, 3);
        Assert.Equal(["game_api/first_dialog?partner_id=000", "game_api/package_update?version=1.3.1&partner_id=000",
            "game_api/package_list?version=1.3.1&partner_id=000"], services.Asked);
        Until(() => Scripts!.Get<int>("frames") > 3);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void PagesAreMadeWithTheKitThatHasComeWithThem(bool inAnUpdate)
    {
        const string kit = "kit.xml=<kit><controller name='new'/></kit>";
        if (inAnUpdate)
        {
            var patch = new Packages(Path.Combine(Saved, "Patch"), "1.3.1.6").Add("ui/kit", kit);
            patch.Mapping.Add(patch.Mapping.Packages["ui/kit"] with { LocationFlag = Constants.RES_IN_PERSIST });
            patch.Done();
        }
        else
        {
            // It was built while the program ran, and the game has started over.
            Kit.Current = new() { Crc = 1 };
            var built = new Packages(World.Platform.Folders.BuiltIn, "1.3.1.5").Add("ui/kit", kit);
            foreach (var package in Mapping.Read(File.ReadAllText(Path.Combine(built.Folder, Mapping.FileName))).Packages.Values)
                built.Mapping.Add(package);
            built.Done();
        }
        Until(() => Started);
        Assert.Contains("new", Kit.Current.Controllers.Keys);
    }

    string Prompt => World.Scenes.FindActive("VersionCheck") is null ? "" : Written.LastOrDefault(line => line.Contains("更新超時")) ?? "";

    /// <summary>What the service does, and whether the game starts all the same or tells the player.</summary>
    public static TheoryData<string, bool> Troubles => new()
    {
        { "stopped", false }, { "refuses", false }, { "gone after the first answer", false }, { "no document", true },
        { "lacks everything", true }, { "numbers for texts", true }, { "refuses the dialog", true }, { "silent", false },
    };

    [Theory, MemberData(nameof(Troubles))]
    public void TroubleWithThePlatformServiceStopsNobodyInSilence(string trouble, bool starts)
    {
        if (trouble == "stopped") services.Platform.Dispose();
        if (trouble == "refuses") services.AuthCode = 3;
        // It gets two minutes.
        if (trouble == "silent") Speed = 60;
        services.Reply = kind => trouble switch
        {
            "gone after the first answer" => Gone(),
            "no document" => "<html>",
            "silent" => "",
            "lacks everything" => """{"return_code":1}""",
            "numbers for texts" => """{"return_code":1,"update_flag":0,"result":[{"group_type":5}]}""",
            "refuses the dialog" => kind == REQUEST_FIRST_DIALOG ? """{"return_code":-3}""" : null,
            _ => null,
        };
        Until(() => Started || Prompt.Length > 0);
        Assert.Equal((starts, !starts), (Started, Prompt.Length > 0));

        string Gone() { services.Platform.Dispose(); return ""; }
    }

    [Fact]
    public void WhoeverStartsBeforeHisServerGetsInWithAPressOnOK()
    {
        new Packages(World.Platform.Folders.BuiltIn).Add("ui/splash",
            "VersionCheck.xml=<page><box name='UpdatePrompt'><button name='BtnOk'/></box></page>");
        // Only the server itself can tell where its platform service is.
        var list = services.List;
        list.Remove("zuv");
        new Packages(Path.Combine(Saved, "Patch")).Add("srvlist", "serverList.bytes=" + list);
        services.IsAwake = false;
        Until(() => Prompt.Length > 0);
        services.IsAwake = true;
        World.Scenes.FindActive("VersionCheck")!.Below<Button>().Single().Click();
        Until(() => Started);
    }

    [Fact]
    public void AnUpdateStartsOverFromTheSplash()
    {
        Until(() => Started);
        var (first, asked) = (GameMgr.Instance, services.Asked.Count);
        Player.Name = "mira";
        TimeScaleManager.Instance.DoPause(true);
        first.ForceDoResUpdate();
        first.ForceDoResUpdate();
        Until(() => GameMgr.Instance is null);
        Until(() => Started);
        Assert.NotSame(first, GameMgr.Instance);
        Assert.Equal((false, "", 2 * asked), (first.IsAlive, Player.Name, services.Asked.Count));
        Assert.Single(World.Scenes.All<GameMgr>());
        // The update may have brought another key.
        Assert.Null(SecurityLayer.Instance.Key);
        // Events and queries reach the new game.
        Hear("61 0", Player.NewGetServerUserInfo);
    }
}
