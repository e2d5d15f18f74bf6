using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class MarkTests : TestGame
{
    const int top = 9001, hero = 9002, broken = 9003, counted = 9004;
    static readonly HashSet<string> ready = [];
    static int asked;

    [ById] internal static string? Hero(int id) => id is > 0 and < 4 ? "hero " + id : null;
    [Mark(hero)] internal static bool CanGrow(string hero) { asked++; return ready.Contains(hero); }
    [Mark(top)] internal static int Heroes() => Enumerable.Range(0, 9).Count(id => RedPointMgr.Lit(hero, id));
    [Mark(broken)] internal static bool Broken() => throw new InvalidOperationException();

    public override void Dispose() { ready.Clear(); base.Dispose(); }

    [Fact]
    public void DotsFollowWhatTheyAreAbout()
    {
        var marks = RedPointMgr.Instance;
        var cell = new Node("Cell");
        cell.NeedBox().Size = new(80, 60);
        bool Dot() => cell.Find("redpoint")!.Active;

        RedPointMgr.Put(cell, hero, 2);
        Assert.Equal((false, false), (Dot(), marks.CheckRedPointStatus(top)));
        ready.Add("hero 2");
        Assert.True(marks.CheckRedPointStatus(top));
        asked = 0;
        for (var i = 0; i < 5; i++) RedPointMgr.Changed(hero);
        Frames();
        Assert.Equal((true, 1, 1f), (Dot(), asked, cell.Find("redpoint")!.Box!.AnchorMax.X));
        // The cell shows another hero now.
        RedPointMgr.Put(cell, hero, 3);
        Assert.Equal((false, 1), (Dot(), cell.Children.Count));
        // Nobody tells that time has passed.
        ready.Add("hero 3");
        for (var i = 0; i < 20; i++) { Frames(); marks.Look(); }
        Assert.True(Dot());
        Assert.False(RedPointMgr.Lit(broken) || RedPointMgr.Lit(12345));

        var button = new Node("Button");
        button.NeedBox().Size = new(100, 40);
        marks.AddRedPoint(button, hero, 3, 100, 40);
        Assert.Equal(new(50, 20, 0), button.Find("redpoint")!.LocalPosition);

        RedPointMgr.Put(cell, counted, 7);
        marks.SetResStateRef(counted, 7, 1);
        Frames();
        Assert.True(Dot());
        marks.CleanData();
        Assert.False(RedPointMgr.Lit(counted, 7));
    }
}
