using Velmora.Engine;
using Velmora.Game;
using Velmora.Wire;
using Xunit;

namespace Velmora.Tests;

public sealed class ResMgrTests : ResourceTest
{
    Load<TextAsset> Text(string package, string name) =>
        Load.Asset<TextAsset>(package, name).For(null, text => heard.Add(text?.Text ?? "none"));

    [Fact]
    public void MappingsAreReadAsWritten()
    {
        var text = """
            assetbundles#1.0.0.12:x
            stray
            A#5:10
            asset:
            x
            dependency:
            y
            Ui/Gem#X:7:1
            dependency:
            a

            asset:
            One
            one
            ../evil#1:2:1
            """;
        var mapping = Mapping.Read(text.ReplaceLineEndings("\r\n"));
        Assert.Equal(["a", "ui/gem"], mapping.Packages.Keys);
        var (a, gem) = (mapping.Packages["a"], mapping.Packages["ui/gem"]);
        Assert.Equal((12, 5u, 10L, null, "x y", 0),
            (mapping.Patch, a.Crc, a.Size, a.LocationFlag, string.Join(' ', a.Assets), a.Dependency.Count));
        Assert.Equal((0u, 7L, 1u, "one", "a"),
            (gem.Crc, gem.Size, gem.LocationFlag!.Value, string.Join(' ', gem.Assets), string.Join(' ', gem.Dependency)));
        Assert.Equal(mapping.Write(), Mapping.Read("\uFEFF" + mapping.Write()).Write());
    }

    [Theory, InlineData(""), InlineData("an error page"), InlineData("assetbundles#1.0.0.9:\n")]
    public void AnUnreadablePatchMappingGivesWayToTheBuiltInOne(string patched)
    {
        Disk.Write(Path.Combine(Velmora.Game.Platform.PatchPath, Mapping.FileName), patched);
        packages.Add("ui/gem", "a.txt");
        Begin();
        Until(() => Text("ui/gem", "a").Done);
        Assert.Equal("a.txt", heard[0]);
    }

    [Fact]
    public void EveryLoadEnds()
    {
        packages.Add("ui/gem", ">ui/comm/skin", "a.txt", "b.txt").Add("ui/comm/skin", "s.txt")
            .Lack("ui/gone", "a.txt").Add("ui/needy", ">ui/gone", "a.txt")
            .Add("ui/left", ">ui/right", "l.txt").Add("ui/right", ">ui/left", "r.txt")
            .Add("ui/torn", "a.txt");
        File.WriteAllText(Path.Combine(packages.Folder, "ui/torn.bin"), "<html>");
        Begin();
        var loads = new[]
        {
            Text("ui/gem", "a"), Text("UI/Gem", "B.txt"), Text("", "ui/gem:a"), Text("ui/gem", "missing"), Text("ui/gone", "a"),
            Text("ui/needy", "a"),
            Text("ui/torn", "a"), Text("ui/unlisted", "a"), Text("../../etc", "a"), Text("ui/left", "l"), Text("ui/right", "r"),
        };
        Until(() => loads.All(load => load.Done));
        Assert.Equal("a.txt b.txt a.txt none none none none none none l.txt r.txt",
            string.Join(' ', loads.Select(load => load.Result?.Text ?? "none")));
        Assert.Equal(loads.Length, heard.Count);
        // What it needs is open, and stays open when the temporary ones go.
        manager.Clean();
        Assert.Equal((false, true), (manager.GetAssetBundle("ui/gem") is not null, manager.GetAssetBundle("ui/comm/skin") is not null));
        // A failed one is tried again.
        packages.Add("ui/gone", "a.txt");
        var again = Text("ui/needy", "a");
        Until(() => again.Done);
        Assert.Equal("a.txt", again.Result?.Text);
    }

    [Fact]
    public void TheLatestWishOfAPlaceWinsAndTheDeadHearNothing()
    {
        packages.Add("res/pictures", "old.txt", "new.txt").Add("ui/slow", "slow.txt");
        Begin();
        var widget = new Node("widget");
        var page = new Node("page");
        void Put(TextAsset? text) => heard.Add(text?.Text ?? "none");
        Load.Asset<TextAsset>("ui/slow", "slow").Into(widget, Put);
        var load = Load.Asset<TextAsset>("res/pictures", "new").Into(widget, Put);
        Assert.Same(load, Load.Asset<TextAsset>("res/pictures", "new").Into(widget, Put));
        var unheard = Load.Asset<TextAsset>("ui/slow", "slow").For(page, Put);
        page.Destroy();
        Until(() => load.Done && unheard.Done);
        Frames(5);
        Assert.Equal(["new.txt"], heard);
        // Now that it is in memory it arrives inside the call.
        Load.Asset<TextAsset>("res/pictures", "new").Into(widget, Put);
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void SixAreFinishedInAFrameAndUrgentOnesFirst()
    {
        packages.Add("ui/gem", "a.txt");
        Begin();
        void Ask(string name, bool urgent = false)
        {
            void Answer(Node? _) => heard.Add(name);
            if (urgent) manager.LoadPriorGameObjectAsset("ui/gem", name, Answer); else manager.LoadGameObjectAsset("ui/gem", name, Answer);
        }
        for (var i = 0; i < 7; i++) Ask($"n{i}");
        Ask("first", urgent: true);
        var failing = manager.LoadGameObjectAsset("ui/gem", "failing", _ =>
        {
            heard.Add("failing");
            throw new InvalidOperationException("told by the test");
        });
        var unwanted = manager.LoadGameObjectAsset("ui/gem", "unwanted", _ => heard.Add("unwanted"));
        manager.CancelLoadGameObjectAsset(unwanted);
        Until(() => heard.Count > 0);
        Assert.Equal("first n0 n1 n2 n3 n4", string.Join(' ', heard));
        Until(() => !manager.IsLoading);
        Frames(3);
        Assert.Equal("first n0 n1 n2 n3 n4 n5 n6 failing", string.Join(' ', heard));
        Assert.False(manager.HasLoaderTask(failing));
    }

    [Fact]
    public void NothingOfTheOldSessionComesBack()
    {
        packages.Add("ui/gem", "a.txt").Add("ui/other", "b.txt");
        Begin();
        GameMgr.Instance.IsRelogining = true;
        Assert.False(manager.HasLoaderTask(manager.LoadGameObjectAsset("ui/gem", "a", _ => heard.Add("old page"))));
        manager.LoadPriorGameObjectAsset("ui/gem", "a", _ => heard.Add("urgent"));
        var picture = Text("ui/gem", "a");
        Until(() => !manager.IsLoading && picture.Done);
        Assert.Equal(["a.txt", "urgent"], heard.Order());
        GameMgr.Instance.IsRelogining = false;

        manager.LoadGameObjectAsset("ui/other", "b", _ => heard.Add("cancelled"));
        Frames();
        manager.CancelLoadTasks(() => heard.Add("all gone"));
        manager.LoadGameObjectAsset("ui/other", "b", _ => heard.Add("cancelled too"));
        Until(() => heard.Count > 2);
        Frames(3);
        Assert.Equal("all gone", heard[^1]);
        Assert.Equal((3, false), (heard.Count, manager.IsLoading));
    }

    [Fact]
    public void PackagesLiveUntilReleased()
    {
        packages.Add("config", "common.bytes").Add("ui/page", "a.txt");
        Begin();
        Assert.Null(manager.LoadTextAsset("config", "common"));
        Run(manager.LoadConfig());
        var text = manager.LoadTextAsset("config", "common")!;
        new Node("map").Add(new ReleasePackageOnDestroy { releasePackages = ["config"] }).Node.Destroy();
        Frames(2);
        Assert.True(manager.HasSpritePackage("config"));
        Frames(8);
        Assert.False(manager.HasSpritePackage("config"));
        Assert.Equal((true, "common.bytes"), (text.IsAlive, text.Text));

        // A load that runs while its package is closed still arrives.
        var load = Text("ui/page", "a");
        Until(() => load.Done || manager.GetAssetBundle("ui/page") is not null);
        manager.ReleasePackage("ui/page");
        Until(() => load.Done);
        Assert.Equal("a.txt", load.Result?.Text);
        manager.Dispose();
        Assert.True(Text("ui/page", "a").Done);
    }
}
