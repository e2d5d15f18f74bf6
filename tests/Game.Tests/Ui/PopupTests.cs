using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

/// <summary>What appears over pages and within them.</summary>
public sealed class PopupTests : ResourceTest
{
    static UIManager Pages => UIManager.Instance;

    public PopupTests()
    {
        packages.Add("ui/test", "Plain.xml=<page><toggle name='A'/><toggle name='B'/><toggle name='C'/><box name='Place'/><box name='List'><box name='Item'/></box></page>",
            "Bar.xml=<page><UITopMenu title='Bar' shows='Gold'/></page>", "Money.xml=<page><UITopMenu title='Money' shows='Dice'/></page>",
            "Part.xml=<page><label name='Text'/></page>", "Waiting.xml=<page><box name='List'><button name='Item'/></box></page>")
            .Add("ui/commprefab", "PoptxtNotice.xml=<page><label name='LblContent'/></page>",
                "PoptxtGet.xml=<page><label name='LblGetNum'/><label name='LblGet'/></page>",
                "PopupObjInfo.xml=<page><box name='PopupObjInfo'><button name='BtnClose'/><box name='GrpFrame' from='centre middle' at='0 0 200 100'><box name='GrpTop'><label name='LblUse'/></box></box></box></page>",
                "TopMenu.xml=<page><button name='BtnBack'/><box name='ImgFlag'><label name='Title'/></box><box name='GrpCurrency'><box name='GrpGold'><label name='LblCurrencyNum'/></box><box name='GrpDice'/></box></page>");
        packages.Add("ui/notice", "NoticeUIPage.xml=<page><box name='Down'><label name='LblNotice'/></box></page>");
        packages.Add("effect-ui", "glow.xml=<page><box name='light'><Particles/></box></page>");
        Begin();
        manager.LoadCommonAsset("ui/test");
        manager.LoadCommonAsset("ui/commprefab");
    }

    sealed class TestPage : UIBasePage { protected override void FillContent() { base.FillContent(); Show(); } }
    UIBasePage Open(int id, string template, bool notify = false)
    {
        Pages.RegisterPage(id, () => new TestPage { StrAssetBundle = [template], IsNotify = notify });
        var page = Pages.OpenPageWithRet(id)!;
        Until(() => page.IsShow);
        return page;
    }

    /// <summary>Waits begin (+) and end (-) at their seconds; then the sign is seen or not.</summary>
    [Theory]
    [InlineData("+0", 0.9, false), InlineData("+0", 1.2, true), InlineData("+0 -0.9", 1.5, false), InlineData("+0 -1.2", 1.4,
        true), InlineData("+0 -1.2", 1.8, false)]
    [InlineData("+0 +0.5 -1.2", 3, true), InlineData("+0", 16.9, true), InlineData("+0", 17.5, false)]
    public void TheSpinnerComesLateAndStaysAMoment(string waits, double at, bool seen)
    {
        var lost = 0;
        var spinner = new Spinner(() => null, () => lost++);
        var (steps, begun, ended) = (waits.Split(' ').Select(step => (step[0], double.Parse(step[1..]))).ToList(), new List<int>(), 0);
        for (var time = 0d; time <= at; time += 0.05)
        {
            while (steps.Count > 0 && steps[0].Item2 <= time + 1e-6)
            {
                if (steps[0].Item1 == '+') begun.Add(spinner.Begin(atOnce: false)); else spinner.End(begun[ended++]);
                steps.RemoveAt(0);
            }
            spinner.Step(0.05f);
        }
        Assert.Equal((seen, at > 17 ? 1 : 0), (spinner.Shown, lost));
    }

    /// <summary>They are sentences, also where their words come from a label.</summary>
    [Fact]
    public void ToastsTakeTurns()
    {
        for (var i = 0; i < 11; i++) Pages.MessagePopUp($"toast {i}");
        Until(() => Pages.PopupCanvas.Children.Count == 11);
        Assert.Equal(Enumerable.Range(1, 10).Select(i => $"toast {i}."),
            Pages.PopupCanvas.Children.Where(toast => toast.Active).Select(toast => toast.Find<Label>("LblContent")!.Text)
                .OrderBy(text => int.Parse(text![6..^1])));
    }

    [Fact]
    public void ANoticeRunsThroughAndMakesRoomAgain()
    {
        bool Seen() => Pages.UIRoot.Tree().Any(node => node is { IsActive: true, Name: "LblNotice" });
        BroadMessageMgr.Instance.StartGMNotice(JsonText.Read("""[[1, "Fog.", 1]]"""));
        Until(Seen);
        Until(() => !Seen());
    }

    /// <summary>Items come a second apart, each with what was won or lost of it.</summary>
    [Fact]
    public void ItemsAreShownOneAfterTheOther()
    {
        UIMessage.Instance.MessagePopUp([new() { Count = 5 }, new() { Count = -5 }]);
        Until(() => Shown().Contains("X 5"));
        Assert.DoesNotContain("-5", Shown());
        Until(() => Shown().Contains("-5"));
        Until(() => !Shown().Any());

        // What comes by itself waits for nobody, and hides nothing that is being read.
        for (var i = 1; i <= 2; i++) UIMessage.Instance.MessagePopUp(new VirtualItem { Count = i });
        Until(() => Shown().Contains("X 1") && Shown().Contains("X 2"));
        Assert.Equal(2, Pages.PopupCanvas.Below<Label>().Where(label => label.Node.Name == "LblGetNum")
            .Select(label => label.Node.Position.Y).Distinct().Count());

        IEnumerable<string?> Shown() => Pages.PopupCanvas.Below<Label>().Select(label => label.Text);
    }

    /// <summary>Where there is room on one side only, what the caller wishes does not count.</summary>
    [Theory]
    [InlineData(-0.5f, -1, true), InlineData(0.7f, 1, false), InlineData(0, 1, true), InlineData(0, -1, false)]
    public void WhatAnItemIsStandsBesideIt(float high, float wish, bool above)
    {
        var widget = new Node("widget", Pages.PopupCanvas);
        widget.NeedBox().Size = new(40, 40);
        widget.Position = new(0, high, 0);
        UIMessage.Instance.ShowDetailInfo(new() { Count = 1 }, widget, wish);
        Until(() => UIMessage.Instance.BShowing);
        var frame = Pages.PopupCanvas.Tree().First(node => node.Name == "GrpFrame");
        Assert.Equal(above, frame.Position.Y > high);
        // One at a time.
        var place = frame.Position;
        UIMessage.Instance.ShowDetailInfo(new() { Count = 1 }, widget, -wish);
        Frames(3);
        Assert.Equal(place, frame.Position);
        frame.Parent!.Find<Button>("BtnClose")!.Clicked.Raise();
        Assert.False(UIMessage.Instance.BShowing);
    }

    [Fact]
    public void WhatAnItemIsGoesWithItsPageOrWidget()
    {
        var page = Open(9001, "ui/test:Plain");
        var widget = new Node("widget", page.PageBody);
        widget.NeedBox();
        foreach (var leave in (Action[])[() => widget.Active = false, () => page.Close()])
        {
            widget.Active = true;
            UIMessage.Instance.ShowDetailInfo(new() { Count = 1 }, widget);
            Until(() => UIMessage.Instance.BShowing);
            Frames(2);
            Assert.True(UIMessage.Instance.BShowing);
            leave();
            Frames(2);
            Assert.False(UIMessage.Instance.BShowing);
        }
    }

    [Fact]
    public void AnEffectBeginsAnewAndCanBeStopped()
    {
        var page = Open(9001, "ui/test:Plain");
        var glows = new PageEffectMgr(page, "Plain/Place");
        Assert.Null(glows.ShowEffect("glow"));
        Until(() => CacheResPoolMgr.Instance.HasUIEffect("glow"));
        var first = glows.ShowEffect("glow", initOrderDiff: 3)!;
        var light = first.Find<Particles>("light")!;
        Frames(2);
        Assert.Equal((first, page.SortingOrder + 3), (glows.ShowEffect("glow"), light.Order));
        glows.StopEffect("glow");
        Assert.NotSame(first, glows.ShowEffect("glow", aliveTime: 0.5f));
        Frames(2);
        Assert.False(first.IsAlive);
        glows.StopEffect("glow");
        Assert.Single(page.FindElementGo("Plain/Place")!.Children, effect => effect.Active);
        Frames(20);
        Assert.DoesNotContain(page.FindElementGo("Plain/Place")!.Children, effect => effect.Active);
    }

    [Fact]
    public void WhatWaitsToBeShownEndsWithTheSession()
    {
        Pages.RegisterPage(PAGE_ID_SKIP_BATTLE_GET, () => new TestPage { StrAssetBundle = ["ui/test:Plain"] });
        var levelUp = Open(9001, "ui/test:Plain", notify: true);
        Pages.MessagePopupSkipBattleItemInfos([new(1, 1, 5)], "", 0);
        Frames();
        Session.End(Ending.Relogin);
        levelUp.Close();
        Until(() => Pages.PageDepth == 0);
        Pages.MessagePopupSkipBattleItemInfos([new(1, 1, 5)], "", 0);
        Until(() => Pages.FindPage(PAGE_ID_SKIP_BATTLE_GET));
        Pages.CurrentPage!.Close();
        Frames(30);
        Assert.Equal(0, Pages.PageDepth);
    }

    [Fact]
    public void GainsWaitForEachOtherAndForLevelUps()
    {
        var seen = new List<int>();
        Pages.UnregisterPage(PAGE_ID_SKIP_BATTLE_GET);
        Pages.RegisterPage(PAGE_ID_SKIP_BATTLE_GET, () =>
        {
            seen.Add(Pages.PageDepth);
            return new TestPage { StrAssetBundle = ["ui/test:Plain"] };
        });
        var levelUp = Open(9001, "ui/test:Plain", notify: true);
        for (var i = 0; i < 2; i++) Pages.MessagePopupSkipBattleItemInfos([new(1, 1, 5)], "", 0);
        Frames(5);
        Assert.Empty(seen);
        levelUp.Close();
        Until(() => Pages.CurrentPage is { IsShow: true });
        Frames(5);
        Assert.Single(seen);
        Pages.CurrentPage!.Close();
        Until(() => seen.Count == 2 && Pages.CurrentPage is { IsShow: true });
        Pages.CurrentPage!.Close();
        // Nobody reads what another page covers.
        Open(9001, "ui/test:Plain", notify: true);
        Open(9002, "ui/test:Plain");
        Pages.MessagePopupSkipBattleItemInfos([new(1, 1, 5)], "", 0);
        Until(() => seen.Count == 3);
    }

    [Fact]
    public void TouchesReachNodesButNotThroughABlock()
    {
        var touched = 0;
        var page = Open(9001, "ui/test:Plain");
        page.SetButtonEventListener(page.FindElementGo("Plain/Place"), () => touched++);
        void Touch()
        {
            Frames(2);
            foreach (var kind in (TouchKind[])[TouchKind.Down, TouchKind.Up]) World.Input.Post(new InputEvent.Touch(kind, new(640, 360)));
            Frames(2);
        }
        // A touch is kept until the page takes touches, but not for the next time that it is shown.
        Touch();
        Frames(30);
        Assert.Equal(1, touched);
        page.DisableGroupInteraction();
        page.EnableGroupInteraction();
        Touch();
        page.Hide();
        page.Show();
        Frames(30);
        Assert.Equal(1, touched);
        Touch();
        Pages.EnableBlockAll();
        Touch();
        Pages.DisableBlockAll();
        Touch();
        Assert.Equal(3, touched);
    }

    [Fact]
    public void TheBarForgetsThePageBefore()
    {
        Player.Gold = 12345;
        string Seen(UIBasePage page) => string.Join(' ', page.FindElementGo(page.TopMenu!.Parent!.Name + "/TopMenu/GrpCurrency")!.Children
            .Where(group => group.Active).Select(group => group.Name))
            + " " + page.TopMenu.Find<Label>("ImgFlag/Title")!.Text;
        var first = Open(9001, "ui/test:Bar");
        Until(() => first.TopMenu is not null);
        var bar = first.TopMenu!;
        Assert.Equal(("GrpGold Bar", "12.34K"), (Seen(first), bar.Find<Label>("GrpCurrency/GrpGold/LblCurrencyNum")!.Text));
        Player.Gold = 9999;
        Assert.Equal("9999", bar.Find<Label>("GrpCurrency/GrpGold/LblCurrencyNum")!.Text);
        for (var i = 0; i < 12; i++) World.Step(0.1);
        bar.Find<Button>("BtnBack")!.Click();
        Assert.False(first.IsOpened);
        var second = Open(9002, "ui/test:Money");
        Until(() => second.TopMenu is not null);
        Assert.Equal("GrpDice Money", Seen(second));
    }

    [Template("ui/test:Part")] internal sealed class Part(UIBasePage page, List<string> seen) : UIBasePanel(page)
    {
        [Widget("Text")] readonly Label text = null!;
        protected override void Fill() { text.Text = "filled"; seen.Add("part"); }
    }
    [Template("ui/test:Missing")] internal sealed class Missing(UIBasePage page) : UIBasePanel(page);

    [Fact]
    public void ATabThatCannotBeHadGivesWayToTheOneBefore()
    {
        var page = Open(9001, "ui/test:Plain");
        var seen = new List<string>();
        Toggle Tab(string name) => page.FindElementGo("Plain/" + name)!.Get<Toggle>()!;
        var tabs = new Tabs(page, page.FindElementGo("Plain/Place")!, (Tab("A"), new Part(page, seen)), (Tab("B"), new Missing(page)));
        tabs.Open(0);
        Until(() => seen.Count == 1);
        Tab("B").IsOn = true;
        Until(() => tabs.Current == 0);
        Assert.Equal((true, false, true), (Tab("A").IsOn, Tab("B").IsOn, tabs.Panel!.IsShown));
    }

    [Fact]
    public void CellsKeepTheirSelectionAndShowNothingOfBefore()
    {
        var page = Open(9001, "ui/test:Plain");
        var cells = page.Cells<string>("List", name => name, (cell, name) => cell.Node.LocalScale = new(cell.Chosen ? 2 : name.Length));
        string Seen() => string.Join(' ',
            page.FindElementGo("Plain/List")!.Children.Where(cell => cell.Active).Select(cell => cell.Name + "=" + cell.LocalScale.X));
        cells.Show(["one", "three", "seven"], selected: "seven");
        Assert.Equal("Item0=3 Item1=5 Item2=2", Seen());
        cells.Show(["seven", "eleven"]);
        Assert.Equal("Item0=2 Item1=6", Seen());
        cells.Select("eleven");
        Assert.Equal("Item0=5 Item1=2", Seen());
        // Another list at the same place takes over.
        page.Cells<string>("List", name => name, (cell, name) => cell.Node.LocalScale = new(name.Length)).Show(["one"]);
        Assert.Equal("Item0=3", Seen());
    }

    [Fact]
    public void NobodySlipsUnderAFingerWhenAListIsAskedForAgain()
    {
        var page = Open(9001, "ui/test:Waiting");
        var cells = page.Cells<string>("List", name => name, (cell, name) => { });
        cells.Show(["Anna", "Berta", "Carl"]);
        // Until the page takes touches they stand as they come.
        cells.Update(["Carl", "Anna", "Berta"]);
        Assert.Equal(["Carl", "Anna", "Berta"], cells.Items);
        Until(() => page.IsInUse);
        cells.Update(["Berta", "Dora", "Anna", "Carl"]);
        Assert.Equal(["Carl", "Anna", "Berta", "Dora"], cells.Items);
    }

    [Theory]
    [InlineData(false, "Berta Carl", "Carl")]
    [InlineData(true, "Berta Carl Anna", "Carl Anna Berta")]
    public void TwoQuickPressesTakeOneEntry(bool stays, string once, string twice)
    {
        var page = Open(9001, "ui/test:Waiting");
        List<string> waiting = ["Anna", "Berta", "Carl"];
        Cells<string> cells = null!;
        void Take(string name)
        {
            waiting.Remove(name);
            if (stays) waiting.Add(name);
            cells.Show(waiting);
        }
        var asks = true;
        cells = page.Cells<string>("List", name => name, (cell, name) => cell.Tap(() =>
        {
            if (asks) page.Later(0.05f, () => Take(name)); else Take(name);
        }));
        cells.Show(waiting);
        Button First() => cells.CellOf(0)!.Get<Button>()!;
        Until(() => First().Usable);
        First().Click();
        Until(() => waiting[0] == "Berta");
        First().Click();
        World.Step(0.1);
        Assert.Equal(once.Split(' '), waiting);
        Until(() => First().Usable);
        // Whoever arranges a list himself may be quick.
        asks = false;
        First().Click();
        Assert.Equal(twice.Split(' '), waiting);
        Assert.True(First().Usable);
        // Somebody comes before him whom the finger is about to touch.
        World.Step(0.1);
        cells.Show(["Dora", .. waiting]);
        Assert.False(First().Usable);
    }
}

/// <summary>A toast as players see it.</summary>
public sealed class ToastTests : ResourceTest
{
    /// <summary>Whoever presses on has read it, and the next one takes its place.</summary>
    [Theory]
    [InlineData(20, "", 2.1), InlineData(78, "", 6.5), InlineData(78, "press", 3), InlineData(78, "another", 3)]
    public void ItStaysUntilItIsRead(int letters, string ends, double seconds)
    {
        Kit.Open(Path.Combine(PageTests.content, "pages/kit"), Path.Combine(PageTests.content, "fonts"));
        packages.Add("ui/commprefab",
            "PoptxtNotice.xml=" + File.ReadAllText(Path.Combine(PageTests.content, "pages/commprefab/PoptxtNotice.xml")));
        Begin();
        var pages = UIManager.Instance;
        pages.MessagePopUp(new string('a', letters));
        Node? toast = null;
        Until(() => (toast = pages.PopupCanvas.Children.FirstOrDefault(child => child.Active)) is not null);
        var came = World.Clock.Now;
        pages.Later(2, () =>
        {
            if (ends == "press") World.Input.Post(new InputEvent.Touch(TouchKind.Down, default));
            if (ends == "another") pages.MessagePopUp("b");
        });
        Until(() => !toast!.Active);
        Assert.Equal(seconds, World.Clock.Now - came, 0.2);
    }
}
