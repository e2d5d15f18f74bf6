using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class PointerTests
{
    sealed class Basket : Component, IDropped
    {
        public string Holds = "";
        public void Drop(PointerEvent touch) => Holds += touch.Pressed?.Name;
    }

    sealed class Teller : Component, IPressed, IClicked, IDragged
    {
        public readonly List<string> Told = [];
        public void Down(PointerEvent touch) => Told.Add("down");
        public void Up(PointerEvent touch) => Told.Add("up");
        public void Click(PointerEvent touch) => Told.Add("click");
        public void BeginDrag(PointerEvent touch) => Told.Add("begin");
        public void Drag(PointerEvent touch) { if (Told[^1] != "drag") Told.Add("drag"); }
        public void EndDrag(PointerEvent touch) => Told.Add("end");
    }

    [Fact]
    public void EventsComeInTheirOrder()
    {
        using var stage = new Stage("""<page><picture name="a" plain="true" hit="true" at="0 0 100 100"/></page>""");
        var teller = stage.Page.Find("a")!.Add<Teller>();
        stage.Click(50, 50);
        Assert.Equal("down up click", string.Join(' ', teller.Told));
        teller.Told.Clear();
        stage.Drag(50, 50, 300, 50);
        Assert.Equal("down begin drag up end", string.Join(' ', teller.Told));
        teller.Told.Clear();
        stage.Get<Picture>("a").Culled = true;
        stage.Step();
        stage.Click(50, 50);
        stage.Get<Picture>("a").Culled = false;
        stage.Step();
        stage.Touch(TouchKind.Down, 50, 50);
        teller.Node.Destroy();
        stage.Touch(TouchKind.Up, 50, 50);
        Assert.Equal("down", string.Join(' ', teller.Told));
    }

    [Fact]
    public void WhatIsDraggedElsewhereIsDroppedThere()
    {
        using var stage = new Stage("""
            <page><picture name="a" plain="true" hit="true" at="0 0 100 100"/><picture name="b" plain="true" hit="true" at="200 0 100 100"/></page>
            """);
        stage.Page.Find("a")!.Add<Teller>();
        var basket = stage.Page.Find("b")!.Add<Basket>();
        stage.Click(250, 50);
        stage.Drag(50, 50, 150, 50);
        stage.Drag(50, 50, 250, 50);
        Assert.Equal("a", basket.Holds);
    }

    [Theory]
    // The button lies at 0 0 100 100 and covers another one.
    [InlineData("""<button name="b" plain="true" at="0 0 100 100"/>""", "b")]
    [InlineData("""<box alpha="0"><button name="b" plain="true" at="0 0 100 100"/></box>""", "b")]
    [InlineData("""<box><Group interactable="false"/><button name="b" plain="true" at="0 0 100 100"/></box>""", "")]
    [InlineData("""<box><Group blocks="false"/><button name="b" plain="true" at="0 0 100 100"/></box>""", "a")]
    [InlineData("""<button name="b" plain="true" at="0 0 100 100" interactable="false"/>""", "")]
    [InlineData("""<box at="0 0 40 40" clip="true"><button name="b" plain="true" at="0 0 100 100"/></box>""", "a")]
    [InlineData("""<surface override="true" sort-order="-1"><button name="b" plain="true" at="0 0 100 100"/></surface>""", "a")]
    [InlineData("""<box><Surface override="true" sort-order="5"/><button name="b" plain="true" at="0 0 100 100"/></box>""", "a")]
    public void OnlyWhatCanBeTouchedGetsTheClick(string above, string clicked)
    {
        using var stage = new Stage($"""<page><button name="a" plain="true" at="0 0 100 100"/>{above}</page>""");
        var told = "";
        foreach (var button in stage.Page.Below<Button>()) button.Clicked.Add(() => told += button.Node.Name);
        stage.Click(60, 60);
        Assert.Equal(clicked, told);
    }

    [Fact]
    public void AButtonThatDoesNothingLeavesTheClickToTheOneAroundIt()
    {
        using var stage = new Stage("""
            <page><button name="row" plain="true" at="0 0 100 100"><button name="icon" plain="true" at="0 0 50 100"/></button></page>
            """);
        var told = "";
        stage.Get<Button>("row").Clicked.Add(() => told += "row ");
        stage.Click(20, 50);
        stage.Get<Button>("row/icon").Clicked.Add(() => told += "icon ");
        stage.Click(20, 50);
        Assert.Equal("row icon ", told);
    }

    [Fact]
    public void AGroupThatWakesUpKeepsTheLastClick()
    {
        using var stage = new Stage("""
            <page><Group interactable="false"/><button name="a" plain="true" at="0 0 100 100"/><button name="b" plain="true" at="100 0 100 100"/></page>
            """);
        var told = "";
        foreach (var button in stage.Page.Below<Button>()) button.Clicked.Add(() => told += button.Node.Name);
        var group = stage.Page.Get<Group>()!;
        stage.Click(50, 50);
        group.KeepsClick = true;
        stage.Click(50, 50);
        stage.Click(150, 50);
        Assert.Equal("", told);
        group.Interactable = true;
        group.Interactable = false;
        group.Interactable = true;
        Assert.Equal("b", told);
    }

    /// <summary>He meant what was there, also if he taps calmly. A press after a rest is meant.</summary>
    [Theory]
    [InlineData(0.3, true), InlineData(0.8, true), InlineData(1.1, false)]
    public void WhoTapsOnThroughSomethingIsKnownAlsoWhenHisClickWasKept(double later, bool through)
    {
        using var stage = new Stage("""
            <page><box name="below"><Group interactable="false" keeps-click="true"/><button name="b" plain="true" at="0 0 100 100"/></box><button name="a" plain="true" at="0 0 100 100"/></page>
            """);
        var told = new List<bool>();
        stage.Get<Button>("a").Clicked.Add(() => stage.Page.Find("a")!.Active = false);
        stage.Get<Button>("below/b").Clicked.Add(() => told.Add(stage.World.Interface.Pointer.TapsThrough));
        stage.Click(50, 50);
        stage.Step((int)(later * 30));
        stage.Click(50, 50);
        stage.Step(30);
        stage.Get<Group>("below").Interactable = true;
        Assert.Equal([through], told);
    }

    /// <summary>
    /// Nobody pays for what he hasn't seen, and nobody presses in vain twice running: quick presses are one of several, which a rest ends.
    /// Of all presses on the button this tells which were in vain (0); the others (.) were on what lay over it.
    /// </summary>
    [Theory]
    // It was there all the time.
    [InlineData("", "1111", 0.2, 0.4, 0.6, 0.75, 0.9, 1.2, 2d)]
    // Something else has just gone there.
    [InlineData("once", ".00000", 0.2, 0.4), InlineData("once", ".01111", 0.6, 0.75, 0.9), InlineData("once", ".11111", 1.2, 2d)]
    // What it brings covers it until the next touch.
    [InlineData("gain", "1.0000", 0.2, 0.4), InlineData("gain", "1.01.01", 0.6, 0.75, 0.9), InlineData("gain", "1.1.1.1", 1.2, 2d)]
    public void WhoTapsOnIsUnderstood(string covered, string counts, params double[] paces)
    {
        foreach (var pace in paces)
        {
            using var stage = new Stage("""
                <page><button name="pay" plain="true" at="0 0 100 100"/><button name="over" plain="true" at="0 0 100 100"/></page>
                """);
            var (over, told) = (stage.Page.Find("over")!, "");
            over.Active = covered == "once";
            stage.Get<Button>("over").Clicked.Add(() => { over.Active = false; told += '.'; });
            stage.Get<Button>("pay").Clicked.Add(() =>
            {
                var through = stage.World.Interface.Pointer.TapsThrough;
                told += through ? '0' : '1';
                over.Active = covered == "gain" && !through;
            });
            while (told.Length < counts.Length)
            {
                stage.Click(50, 50);
                stage.Step((int)Math.Round(pace * 30) - 2);
            }
            Assert.Equal((pace, counts), (pace, told));
        }
    }

    [Theory]
    [InlineData(100, "small"), InlineData(87, "small"), InlineData(85, "panel"), InlineData(118, "next")]
    public void SmallButtonsAreCaughtBesideThemselves(float x, string hit)
    {
        using var stage = new Stage("""
            <page><picture name="panel" plain="true" hit="true"/><button name="small" plain="true" at="96 100 20 20"/><button name="next" plain="true" at="117 90 60 60"/></page>
            """);
        Assert.Equal(hit, stage.World.Interface.Pointer.At(new(x, Drawing.Height - 110))?.Name);
    }

    [Fact]
    public void TogglesOfAGroupSwitchEachOtherOff()
    {
        using var stage = new Stage("""
            <page><row at="0 0 200 100"><ToggleGroup/><toggle name="a" plain="true" size="100" is-on="true"/><toggle name="b" plain="true" size="100"/></row></page>
            """);
        var told = new List<string>();
        foreach (var name in (string[])["Row/a", "Row/b"]) stage.Get<Toggle>(name).Changed.Add(on => told.Add($"{name[^1]} {on}"));
        stage.Click(150, 50);
        Assert.Equal(["a False", "b True"], told);
        stage.Click(150, 50);
        stage.Get<Toggle>("Row/b").IsOn = true;
        Assert.Equal(2, told.Count);
        stage.Get<Toggle>("Row/a").IsOn = true;
        Assert.Equal(["a False", "b True", "b False", "a True"], told);
    }

    [Fact]
    public void AFieldTakesWhatIsTyped()
    {
        using var stage = new Stage("""<page><field name="f" at="0 0 200 40" limit="6"><label name="Text"/></field></page>""");
        var field = stage.Get<Field>("f");
        var told = new List<string>();
        field.Changed.Add(text => { told.Add(text); field.Text = text.Replace("bad", "***"); });
        stage.Type("lost");
        Assert.Equal("", field.Text);
        stage.Click(100, 20);
        stage.Type("a<b");
        stage.Press(Key.Left);
        stage.Press(Key.Backspace);
        stage.Type("船");
        Assert.Equal("a船b", field.Text);
        Assert.Equal("a船b", stage.Get<Label>("f/Text").Shown);
        field.Text = "";
        told.Clear();
        stage.Type("badly done");
        Assert.Equal(["badly ", "***ly "], told);
        stage.Click(500, 500);
        stage.Type("x");
        Assert.Equal("***ly ", field.Text);
    }

    [Fact]
    public void AFieldTakesWhatIsPasted()
    {
        using var stage = new Stage("""<page><field name="f" at="0 0 200 40"><label name="Text"/></field></page>""");
        var field = stage.Get<Field>("f");
        stage.Click(100, 20);
        stage.Type("a😀b\r\n");
        stage.Press(Key.Left);
        stage.Press(Key.Left);
        stage.Type("\t!");
        Assert.Equal("a!😀b", field.Text);
        field.Text = "";
        stage.Type("two\r\n\tlines\n");
        Assert.Equal("two lines", field.Text);
        // Somebody's whole letter: it would take minutes if each of its letters were measured with all others.
        stage.Type(new string('x', 100_000));
        Assert.Equal(100_009, field.Text.Length);
        // What there is no room for is left out, not what stands there already.
        (field.Limit, field.Text) = (6, "abcd");
        stage.Press(Key.Home);
        stage.Type("1😀3");
        stage.Type("23");
        Assert.Equal("12abcd", field.Text);
        // An emoji may be joined of several. It comes and goes as a whole.
        field.Text = "";
        stage.Type("abc👨‍👩‍👧");
        Assert.Equal("abc", field.Text);
        field.Limit = 0;
        stage.Type("👨‍👩‍👧");
        stage.Press(Key.Backspace);
        Assert.Equal("abc", field.Text);
    }

    [Theory]
    [InlineData("left", "12!"), InlineData("centre", "!12"), InlineData("right", "!12")]
    public void AClickFindsItsPlaceInAField(string align, string expected)
    {
        using var stage = new Stage($"""<page><field name="f" at="0 0 200 40"><label name="Text" align="{align}"/></field></page>""");
        var field = stage.Get<Field>("f");
        field.Text = "12";
        stage.Click(60, 20);
        stage.Type("!");
        Assert.Equal(expected, field.Text);
    }

    [Theory]
    [InlineData(Key.A, "Ada")]
    [InlineData(Key.Other, "Ada")]
    [InlineData(Key.Backspace, "Ada")]
    [InlineData(Key.End, "MiraAda")]
    public void WhatIsOfferedMakesRoomForWhatIsTyped(Key first, string expected)
    {
        using var stage = new Stage("""<page><field name="f" at="0 0 200 40"><label name="Text"/></field></page>""");
        var field = stage.Get<Field>("f");
        (field.Text, field.Offered) = ("Mira", true);
        stage.Click(100, 20);
        stage.Press(first);
        stage.Type("A");
        stage.Press(Key.D);
        stage.Type("da");
        Assert.Equal(expected, field.Text);
    }

    [Fact]
    public void ASliderFollowsItsKnob()
    {
        using var stage = new Stage("""
            <page><slider name="s" at="100 50 200 10" bar="Fill" knob="Knob" most="10" whole="true"><picture name="Fill" plain="true"/><picture name="Knob" plain="true" hit="true" size="28"/></slider></page>
            """);
        var slider = stage.Get<Slider>("s");
        stage.Drag(101, 55, 250, 55);
        Assert.Equal(8, slider.Value);
        Assert.Equal(160, slider.Bar!.Box!.Width);
        slider.Value = 99;
        Assert.Equal(10, slider.Value);
        slider.Node.Box!.Width = 120;
        stage.Step();
        Assert.Equal(120, slider.Bar!.Box!.Width);
    }

    [Fact]
    public void ABarMovesOnlyBeforeSomebodysEyes()
    {
        using var stage = new Stage("""
            <page><slider name="s" size="200 10" bar="Fill" seconds="0.3" value="0.6"><picture name="Fill" plain="true"/></slider></page>
            """);
        stage.Step();
        var slider = stage.Get<Slider>("s");
        var surface = Surface.Of(slider.Node)!;
        surface.Enabled = false;
        slider.Value = 0.1f;
        surface.Enabled = true;
        Assert.Equal(20, slider.Bar!.Box!.Width);
        slider.Value = 0.9f;
        stage.Step();
        Assert.InRange(slider.Bar.Box.Width, 20, 179);
    }
}
