using System.Numerics;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class ListTests
{
    const string list = """
        <page><cells name="Mask" at="0 0 200 300" gap="0 10"><box name="List"><button name="Item" size="200 40"><label name="Lbl"/></button></box></cells></page>
        """;

    [Fact]
    public void ALongListHasCellsForWhatIsInSightOnly()
    {
        using var stage = new Stage(list);
        var cells = stage.Get<CellList>("Mask");
        var filled = 0;
        cells.Fill = (cell, index) => { filled++; cell.Name = $"item{index}"; cell.Find<Label>("Lbl")!.Text = $"{index}"; };
        cells.Count = 10_000;
        cells.Refresh();
        Assert.Equal(6, cells.Cells.Count());
        stage.Drag(100, 250, 100, 50);
        stage.Step(90);
        Assert.True(cells.CellOf(0) is null && stage.Page.Find("Mask/List/item0") is null);
        stage.Wheel(100, 100, 100);
        Assert.Equal("0", stage.Page.Find("Mask/List/item0")!.Find<Label>("Lbl")!.Shown);
        var place = new List<Vector2>();
        cells.Changed.Add(place.Add);
        stage.Get<ScrollArea>("Mask").Position = new(0, 0);
        stage.Step();
        Assert.Equal(new Vector2(0, 1), place[^1]);
        Assert.Equal(9999, cells.Cells.Last().Index);
        Assert.True(stage.Page.Find("Mask/List")!.Children.Count < 12);

        filled = 0;
        cells.ClearCells();
        stage.Step();
        Assert.Equal(cells.Cells.Count(), filled);
        cells.ScrollTo(-1);
        cells.Count = 2;
        stage.Step();
        Assert.Equal([0, 1], cells.Cells.Select(cell => cell.Index));
        cells.DestroyCells();
        stage.Step();
        Assert.Single(stage.Page.Find("Mask/List")!.Children);
    }

    /// <summary>A column stays where it is while they swipe aside.</summary>
    [Theory]
    [InlineData(true, -3, 0, 180), InlineData(true, 0, 3, 180), InlineData(false, -3, 0, 180), InlineData(false, 0, 3, 0)]
    public void ListsFollowTheWheelAndTwoFingersOnATrackpad(bool row, float notches, float aside, float way)
    {
        using var stage = new Stage("""<page><scroll name="Mask" at="0 0 200 200"><box name="All" at="0 0 800 800"/></scroll></page>""");
        var list = stage.Get<ScrollArea>("Mask");
        (list.Horizontal, list.Vertical) = (row, !row);
        stage.Wheel(100, 50, notches, aside);
        Assert.Equal(row ? new(way, 0) : new Vector2(0, way), list.Offset);
    }

    [Fact]
    public void AListThatAScriptFillsIsForgottenWithItsPage()
    {
        using var lua = new Lua();
        lua.Run("function Show(list) list.Fill = function() return list.Count end end");
        for (var visit = 0; visit < 5; visit++) Visit();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // Only then are those given back that nobody calls any more.
        lua.Get<LuaFunction>("Show");
        lua.Collect();
        Assert.InRange(lua.Held, 0, 1);

        void Visit()
        {
            using var stage = new Stage(list);
            lua.Get<LuaFunction>("Show")!.Call(stage.Get<CellList>("Mask"));
            stage.Page.Destroy();
            stage.Step();
        }
    }

    /// <summary>Few things stand in the middle, many from the top.</summary>
    [Fact]
    public void ACentredListFillsWhatItScrollsIn()
    {
        foreach (var (count, first, height) in new[] { (1, -150, 300), (3, -100, 300), (8, -25, 400) })
        {
            using var stage = new Stage($"""
                <page><scroll name="Mask" at="0 0 200 300"><grid name="List" at="0 0 200 300" columns="1" cell="200 50" level="middle" fit-height="true"><box name="Item" size="200 40" repeat="{count}"/></grid></scroll></page>
                """);
            stage.Step(2);
            var grid = stage.Page.Find("Mask/List")!;
            Assert.Equal((height, first), ((int)grid.NeedBox().Height, (int)grid.Children[0].NeedBox().Place.Y));
        }
        // A window around it still ends where the few end.
        using var window = new Stage("""
            <page><box name="Window" at="0 0 200 300"><scroll name="Mask" at="0 30 0 -20"><grid name="List" at="0 0 200 250" columns="1" cell="200 50" level="middle" fit-height="true"><box size="200 40" repeat="2"/></grid></scroll><FitList list="Mask" least="100"/></box></page>
            """);
        window.Step(4);
        Assert.Equal((150, -25), (window.Page.Find("Window")!.NeedBox().Height,
            window.Page.Find("Window/Mask/List")!.Children[0].NeedBox().Place.Y));
    }

    [Fact]
    public void AWindowEndsWhereItsListEndsAndGrowsWithItAgain()
    {
        using var stage = new Stage("""
            <page><box name="Window" from="centre middle" at="0 0 200 300"><cells name="Mask" at="0 30 0 -20"><box name="List"><button name="Item" size="200 40"/></box></cells><FitList list="Mask" least="100"/></box></page>
            """);
        var (cells, window) = (stage.Get<CellList>("Window/Mask"), stage.Page.Find("Window")!.Box!);
        cells.Fill = (_, _) => { };
        foreach (var (count, height) in new[] { (3, 170), (1, 100), (100, 300), (5, 250) })
        {
            cells.Count = count;
            cells.Refresh();
            stage.Step(2);
            Assert.Equal((height, Math.Min(count, 7)), (window.Height, cells.Cells.Count()));
        }
    }

    [Fact]
    public void SectionsBeginOnNewLinesBelowTheirHeadings()
    {
        using var stage = new Stage("""
            <page><cells name="Mask" at="0 0 200 300" columns="2" gap="0 10"><box name="List"><button name="Item" size="100 40"/><label name="Mine" size="10 30"/><label name="Others" size="10 30"/></box></cells></page>
            """);
        var cells = stage.Get<CellList>("Mask");
        var (mine, others) = (stage.Page.Find("Mask/List/Mine")!, stage.Page.Find("Mask/List/Others")!);
        cells.Sections = [(0, mine), (3, others)];
        cells.Count = 40;
        cells.Refresh();
        Assert.Equal(140, mine.Box!.Place.Y - others.Box!.Place.Y);
        Assert.Equal(3 + 6, cells.Cells.Count());
        cells.ScrollTo(5);
        stage.Step();
        Assert.Equal((5, 230), (cells.Cells.First().Index, stage.Get<ScrollArea>("Mask").Offset.Y));
        cells.Count = 3;
        stage.Step();
        Assert.False(others.Active);
    }

    [Fact]
    public void AScrollAreaReadsBackWhatWasWritten()
    {
        using var stage = new Stage("""
            <page>
              <scroll name="a" at="0 0 100 100"><column name="List" at="0 0 0 10" fit-height="true"><button name="Item{i}" repeat="6" plain="true" size="100 50"/></column></scroll>
              <scroll name="small" at="200 0 100 100"><box name="List" at="0 0 100 50"/></scroll>
            </page>
            """);
        var (area, small) = (stage.Get<ScrollArea>("a"), stage.Get<ScrollArea>("small"));
        var told = 0;
        area.Changed.Add(_ => told++);
        Assert.Equal(1, area.Position.Y);
        foreach (var y in (float[])[0.25f, 0, 1, 0.5f])
        {
            area.Position = small.Position = new(0, y);
            stage.Step();
            Assert.Equal((y, y), (area.Position.Y, small.Position.Y));
        }
        Assert.Equal(4, told);
        // Half way down, 100 of 200 hidden units are above: the third button is the first one seen.
        var clicked = "";
        foreach (var button in area.Node.Below<Button>()) button.Clicked.Add(() => clicked += button.Node.Name);
        stage.Click(50, 10);
        stage.Drag(50, 90, 50, 40);
        Assert.Equal("Item2", clicked);
        Assert.True(area.Position.Y < 0.3f);
    }

    [Fact]
    public void LayoutsFollowTheirChildren()
    {
        using var stage = new Stage("""
            <page><column name="c" at="10 20 300 10" gap="0 5" padding="10" fit-height="true" stretch="true">
              <box name="a" size="50 30"/>
              <label name="t" wrap="true" text="one two three four five six seven eight nine ten eleven twelve" size="10 10"><FitText/></label>
              <row name="r" size="10 20" gap="4"><box name="x" size="30 20"/><box name="y" size="1 20"><LayoutItem grow="1"/></box></row>
            </column></page>
            """);
        var (column, text) = (stage.Page.Find("c")!.Box!, stage.Page.Find("c/t")!.Box!);
        Assert.True(text.Height >= 48);
        Assert.Equal(10 + 30 + 5 + text.Height + 5 + 20 + 10, column.Height);
        Assert.Equal(20, -(column.Place.Y + column.Height / 2), 0.01f);
        Assert.Equal(280 - 34, stage.Page.Find("c/r/y")!.Box!.Width);
        stage.Page.Find("c/a")!.Active = false;
        stage.Step();
        Assert.Equal(10 + text.Height + 5 + 20 + 10, column.Height);
    }
}
