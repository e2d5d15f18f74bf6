using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class PageFileTests
{
    [Theory]
    [InlineData("<page>\n<box name=\"a\"/>\n<panle name=\"x\"/>\n<box name=\"b\"/></page>",
        "test.xml:3: <panle name=\"x\"> is neither", "a b")]
    [InlineData("<page>\n<box name=\"a\"/>\n<label name=\"a\"/></page>",
        "test.xml:3: <label name=\"a\"> has the name of another one", "a a")]
    [InlineData("<page>\n<box name=\"a\"/>\n<box name=\"b\">\n<box></page>", "test.xml:4: <box> is broken here", "a b")]
    [InlineData("<page>\n<label name=\"a\" font-size=\"big\" txet=\"x\"/></page>",
        "test.xml:2: <label name=\"a\"> font-size: \"big\" is no Single|test.xml:2: <label name=\"a\"> has no attribute \"txet\"", "a")]
    [InlineData("<page>\n<slider name=\"a\" bar=\"Fill\"/>\n<box name=\"b\" at=\"1 2 3\"/></page>",
        "test.xml:2: <slider name=\"a\"> Bar: there is no Node at \"Fill\"|test.xml:3: <box name=\"b\"> at=\"1 2 3\" needs x and y",
        "a b")]
    [InlineData("<page>\n<box name=\"a\" alpha=\"much\"/>\n<cells name=\"b\" columns=\"99999999999\"/></page>",
        "test.xml:2: <box name=\"a\"> alpha: |test.xml:3: <cells name=\"b\"> columns: ", "a b")]
    public void AFaultIsToldWithItsPlaceAndTheRestIsMade(string text, string wanted, string made)
    {
        var (root, problems) = PageReader.Read("test.xml", text, kit: new());
        var expected = wanted.Split('|');
        Assert.Equal(expected.Length, problems.Count);
        for (var i = 0; i < expected.Length; i++) Assert.StartsWith(expected[i], problems[i].ToString());
        Assert.Equal(made, string.Join(' ', root.Children.Select(child => child.Name)));
    }

    [Fact]
    public void ASlipInTheKitCostsOneLook()
    {
        var made = Kit.Read([("kit.xml", """
            <kit><look name="a" size="wide"><fill colour="white"/></look>
            <look name="b"><fill way="sideways" colour="white"/><fill colour="white"/></look>
            <font name="text" file="x.ttf" blank="much"/></kit>
            """)]);
        Assert.Equal(["kit.xml:1: <look name=\"a\">", "kit.xml:2: <fill>", "kit.xml:3: <font name=\"text\">"],
            made.Problems.Select(problem => problem.ToString()[..(problem.ToString().IndexOf('>') + 1)]));
        Assert.Equal(["b"], made.Looks);

        var round = Kit.Read([("kit.xml", """<kit><piece name="a"><box><a/></box></piece><piece name="b"><b/></piece></kit>""")]);
        Assert.Equal(2, PageReader.Read("test.xml", "<page><a/><b/></page>", kit: round).Problems
            .Count(problem => problem.Text.StartsWith("holds itself")));
    }

    const string kit = """
        <kit>
          <style name="big" font-size="40" align="right"/>
          <piece name="frame" title=""><box><label name="Title" style="big" text="{title}"/><box name="Body"><content/></box></box></piece>
          <piece name="popup" title="?"><frame title="{title}!" size="300 200"><button name="Close"/><content/></frame></piece>
        </kit>
        """;

    [Fact]
    public void PiecesNestAndTakeWhatTheyAreGiven()
    {
        var made = Kit.Read([("kit.xml", kit)]);
        var (root, problems) = PageReader.Read("test.xml", """
            <page><popup name="Ask" title="Sure" at="10 20"><label name="Star{i}" repeat="2" font-size="9" style="big"/></popup></page>
            """, kit: made);
        Assert.Empty(made.Problems.Concat(problems));
        Assert.Equal(new(300, 200), root.Find("Ask")!.Box!.Size);
        Assert.Equal(("Sure!", 40, Align.Right),
            root.Find<Label>("Ask/Title") is { } title ? (title.Text, title.FontSize, title.Align) : default);
        Assert.Equal(["Close", "Star0", "Star1"], root.Find("Ask/Body")!.Children.Select(child => child.Name));
        Assert.Equal(9, root.Find<Label>("Ask/Body/Star1")!.FontSize);
    }

    [Theory]
    [InlineData("A <color=#ff0000>red</color> word", "A red word")]
    [InlineData("1 < 2 <i>", "1 < 2 <i>")]
    [InlineData("", "")]
    public void MarkupIsNotShown(string text, string shown)
    {
        using var stage = new Stage("""<page><label name="a" at="0 0 900 40"/></page>""");
        stage.Get<Label>("a").Text = text;
        Assert.Equal(shown.Replace(" ", ""), stage.Get<Label>("a").Shown);
    }

    [Fact]
    public void ChineseWrapsAnywhereButNotBeforeAStop()
    {
        using var stage = new Stage("""<page><label name="a" wrap="true" font-size="20"/></page>""");
        var label = stage.Get<Label>("a");
        label.Text = "八点在码头集合。";
        var whole = label.WantedWidth;
        Assert.Equal(30, label.WantedHeight(whole + 1), 0.1f);
        // One letter too narrow for the stop: it takes its neighbour along.
        label.Box.Size = new(whole - 2, 100);
        Assert.Equal(60, label.WantedHeight(), 0.1f);
        Assert.Equal("八点在码头集合。", label.Shown);
    }

    [Fact]
    public void WordsStayTogetherAtABlankThatDoesNotPart()
    {
        using var stage = new Stage("""<page><label name="a" wrap="true" font-size="20"/></page>""");
        var label = stage.Get<Label>("a");
        var width = label.Measure("cc dd") + 1;
        label.Text = "aa b cc dd";
        Assert.Equal(60, label.WantedHeight(width), 0.1f);
        label.Text = "aa b\u00a0cc dd";
        Assert.Equal(90, label.WantedHeight(width), 0.1f);
    }

    [Fact]
    public void LinksTellTheirTarget()
    {
        using var stage =
            new Stage("""<page><label name="a" at="0 0 600 30" hit="true" text="Go to &lt;a href=map:4>the gate&lt;/a> now"/></page>""");
        var label = stage.Get<Label>("a");
        var told = new List<string>();
        label.LinkClicked.Add(told.Add);
        var start = label.Measure("Go to ");
        stage.Click(start - 3, 15);
        stage.Click(start + 20, 15);
        stage.Click(start + label.Measure("the gate") + 8, 15);
        Assert.Equal(["map:4"], told);
    }
}
