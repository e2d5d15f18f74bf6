using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;
using static Velmora.Game.Listening;

namespace Velmora.Tests;

public sealed class PageManagerTests : ResourceTest
{
    const string dialog = "<page><picture name='Content'/><box name='GrpFrame'><label name='LblContent'/><button name='BtnOK'><label name='Text'/></button><button name='BtnCancel'><label name='Text'/></button></box></page>";

    const string fades = """
        <kit>
          <controller name="page_fade_in"><state name="In" length="0.2"><move what="Group.Alpha" keys="0: 0; 0.2: 1"/></state></controller>
          <controller name="page_fade_out"><state name="Out" length="0.2"><move what="Group.Alpha" keys="0: 1; 0.2: 0"/></state></controller>
        </kit>
        """;

    static UIManager Pages => UIManager.Instance;
    readonly List<Entry> errors = [];

    public PageManagerTests()
    {
        Journal.Output = errors.Add;
        packages.Add("ui/test", "Plain.xml=<page><button name='BtnGo'/></page>",
            "Shut.xml=<page><button name='BtnClose' closes='true'/></page>", "Window.xml=<page><picture sprite='dim'/></page>")
            .Add("ui/late", "Part.xml=<page/>").Add("ui/commprefab", $"PopupOnlyOK.xml={dialog}",
                $"PopupAgainOK.xml={dialog}", "PoptxtNotice.xml=<page><label name='LblContent'/></page>");
        Begin();
        manager.LoadCommonAsset("ui/test");
        manager.LoadCommonAsset("ui/commprefab");
    }

    void Seconds(double seconds) { for (; seconds > 0; seconds -= 0.1) World.Step(0.1); }

    /// <summary>A page that does what the test says at each step of its life.</summary>
    sealed class TestPage : UIBasePage
    {
        public Action<TestPage, string>? Act;
        public readonly List<string> Life = [];
        void Do(string step) { Life.Add(step); Act?.Invoke(this, step); }
        protected override void InitOpenParam() { base.InitOpenParam(); Do("read"); }
        protected override void InitializePage() { base.InitializePage(); Do("set up"); }
        protected override void FillContent() { base.FillContent(); Do("fill"); }
        public override void Show() { base.Show(); if (IsShow) Do("show"); }
        public override void Hide() { if (IsShow) Do("hide"); base.Hide(); }
        public override void Dispose() { if (!IsDisposed) Life.Add("end"); base.Dispose(); }
    }

    sealed class TestScreen : UIBaseScreen { protected override void FillContent() { base.FillContent(); Show(); } }

    static void Usual(TestPage page, string step) { if (step == "fill") page.Show(); }

    void Register(int id, Action<TestPage, string>? act = null, string template = "ui/test:Plain", Action<TestPage>? set = null) =>
        Pages.RegisterPage(id, () =>
    {
        var page = new TestPage { Act = act ?? Usual, StrAssetBundle = [template] };
        set?.Invoke(page);
        return page;
    });

    UIBasePage Open(int id, JsonValue? param = null)
    {
        var page = Pages.OpenPageWithRet(id, param)!;
        Until(() => page.IsShow);
        return page;
    }

    string Shown(params UIBasePage[] pages) => string.Concat(pages.Select(page => page.IsShow ? "1" : page.IsDisposed ? "x" : "0"));

    /// <summary>What happens to the two pages below when a third is open, and when it has closed again.</summary>
    [Theory]
    [InlineData("", "10", "01"), InlineData("overlap", "11", "11"), InlineData("skip", "1x", "1x"), InlineData("hideAll", "00",
        "11"), InlineData("clean", "xx", "xx"), InlineData("skipCloseAnimation", "10", "11")]
    public void ANewPageCoversOthersAsItWasAsked(string way, string open, string closed)
    {
        for (var id = 9001; id < 9004; id++) Register(id);
        var (first, second) = (Open(9001), Open(9002, new() { ["overlap"] = true }));
        Assert.Equal((7, 14), (first.SortingOrder, second.SortingOrder));
        var third = Open(9003, way.Length > 0 ? new() { [way] = true } : null);
        Assert.Equal(open, Shown(first, second));
        third.Close();
        Frames(2);
        Assert.Equal((way == "" ? "11" : closed, true), (Shown(first, second), third.IsDisposed));
    }

    /// <summary>A page stays in sight while another comes over it; that one may go again before it is there.</summary>
    [Theory]
    [InlineData(""), InlineData("hideAll"), InlineData("skip"), InlineData("clean")]
    public void WhatLiesUnderAPageThatNeverComesIsSeenAgainOrGoesWithIt(string way)
    {
        Kit.Current = Kit.Read([("movements", fades)]);
        foreach (var solid in (bool[])[false, true])
        {
            var (first, second) = solid ? (9001, 9002) : (9003, 9004);
            foreach (var id in (int[])[first, second])
                Register(id, set: page => (page.IsShow3DBackground, page.PageAnimInType, page.PageAnimOutType) =
                    (!solid, UIBasePage.ANIM_FADEIN, UIBasePage.ANIM_FADEOUT));
            var below = Open(first);
            Seconds(1);
            var above = Open(second, new() { [way] = true });
            World.Step(0.05);
            if (way is "" or "hideAll")
            {
                above.Close();
                Seconds(1);
                Assert.Equal((true, 1), (below.IsShow, below.Node.Get<Group>()!.Alpha));
            }
            Pages.CloseAllPage();
            World.Step(0.05);
            World.Step(0.05);
            Assert.True(below.IsDisposed || !solid);
            Seconds(1);
        }
    }

    [Fact]
    public void ThePageIsSeenWithAllThatItIsFilledWith()
    {
        Load? part = null;
        Register(9001, (page, step) =>
        {
            if (step == "fill") part = Load.One("ui/late", "Part", under: page.Node).For(page);
            Usual(page, step);
        });
        var whole = new List<bool>();
        var page = Pages.OpenPageWithRet(9001)!;
        using (World.On(Phase.Draw, () => { if (page.IsShow && !World.Rush.Held) whole.Add(part!.Done); }))
            for (var i = 0; whole.Count == 0 && i < 60_000; i++)
            {
                // No time passes, however long the files take.
                World.Step(0);
                Thread.Sleep(1);
            }
        Assert.Equal([true], whole);
    }

    [Fact]
    public void WhatAPageHasBegunEndsWithItAndNotAFrameLater()
    {
        Register(9001);
        var (page, steps) = (Open(9001), 0);
        page.Run(Count());
        Frames();
        var before = steps;
        using (World.On(Phase.Input, () => page.Close())) Frames();
        Assert.Equal((true, before), (page.IsDisposed, steps));

        IEnumerator Count() { while (true) { steps++; yield return null; } }
    }

    [Fact]
    public void WhenATalkHasEndedTheButtonsOfTheCityStayAwayFromPages()
    {
        var buttons = Pages.UIRoot.Find("UIMainScreen")!;
        _ = new Node("City", buttons);
        Register(901, set: talk => talk.IsShow3DBackground = false);
        Register(902, set: chart => chart.IsShow3DBackground = false);

        foreach (var overChart in (bool[])[true, false])
        {
            buttons.Active = true;
            if (overChart) Open(902);
            var (talk, hush) = (Open(901), new Hush());
            hush.Begin();
            Assert.False(buttons.Active);
            hush.End(talk);
            Assert.Equal(!overChart, buttons.Active);
            while (Pages.CurrentPage is { } top) top.Close();
            Seconds(1);
        }
    }

    [Fact]
    public void AWindowMakesWayWithThePageThatItLiesOver()
    {
        Kit.Current = Kit.Read([("surfaces", "<kit><look name='dim'><fill colour='#000'/></look></kit>")]);
        foreach (var (id, template) in ((int, string)[])
            [(9000, "Plain"), (9001, "Plain"), (9002, "Window"), (9003, "Plain"), (9004, "Window")])
            Register(id, template: "ui/test:" + template);
        var (covered, first, window) = (Open(9000), Open(9001), Open(9002, new() { ["overlap"] = true }));
        var another = Open(9004);
        Assert.Equal("11", Shown(first, window));
        another.Close();
        var third = Open(9003);
        Assert.Equal("00", Shown(first, window));
        third.Close();
        Frames(2);
        Assert.Equal("011", Shown(covered, first, window));
        // The window still has to be answered before what lies below.
        Seconds(2);
        Assert.False(first.PageBody!.Below<Button>().First().Usable);
        // One that leads on and closes at once.
        var fourth = Pages.OpenPageWithRet(9003)!;
        window.Close();
        Until(() => fourth.IsShow);
        Assert.False(first.IsShow);
    }

    [Fact]
    public void WhoComesBackSeesTheLoadingPictureUntilHisPageIsThereButNotForOneThatNeverComes()
    {
        const int loading = 603, home = 9000, below = 9001, awaited = 9002, story = 9003;
        foreach (var screen in new[] { loading, home })
            Pages.RegisterPage(screen, () => new TestScreen { StrAssetBundle = ["ui/test:Plain"] });
        foreach (var page in new[] { below, awaited }) Register(page);
        Register(story, set: page => page.IsShow3DBackground = false);
        void ComeBack()
        {
            Pages.OpenScreen(loading);
            Until(() => Pages.CurrentScreen is { IsShow: true, PageID: loading });
            Pages.CoverUntil(awaited);
            Pages.OpenScreen(home);
            Until(() => Pages.CurrentScreen is { IsShow: true, PageID: home });
            Open(below);
        }

        ComeBack();
        // What he has chosen opens a second after the page below it.
        Seconds(1);
        Assert.True(Pages.IsCovered);
        Open(awaited);
        // A story that is told there begins a little later.
        for (var frame = 0; frame < 3; frame++) World.Step(0.02);
        Assert.True(Pages.IsCovered);
        Pages.OpenPage(story);
        Until(() => !Pages.IsCovered);
        Assert.True(Pages.CurrentPage is { IsShow: true, PageID: story });

        ComeBack();
        Seconds(2);
        Assert.False(Pages.IsCovered);
    }

    [Fact]
    public void PagesOfScriptsLiveLikeAllOthers()
    {
        var lua = GameMgr.Instance.LuaMgr = new();
        lua.Run("""
            life = {}
            UIManager.Instance:RegisterPage(9001, function()
                local page, self = UIBasePage(), { life = life }
                local function note(step, act) return function(self) life[#life + 1] = step; if act then act() end end end
                page.StrAssetBundle, page.LuaPage, page.IsAutoDispose = { "ui/test:Plain" }, self, false
                page.LuaInitParam = note "read"
                page.LuaInitPage = note("set up", function()
                    page:AddButtonEventListener(page:FindElement("Plain/BtnGo", "Button"), function(self, button) life[#life + 1] = "click " .. button.Node.Name end)
                end)
                page.LuaFillContent = note("fill", function() page:Show() end)
                page.LuaOnShow, page.LuaOnHide, page.LuaDispose = note "show", note "hide", note "end"
                return page
            end)
            """);
        var own = new List<string>();
        Register(9002, set: page => page.IsAutoDispose = false);
        foreach (var id in (int[])[9001, 9002])
            for (var i = 0; i < 2; i++)
            {
                var page = Open(id);
                Seconds(1);
                if (i == 0) page.FindElementGo("Plain/BtnGo")!.Get<Button>()!.Click();
                page.Close();
                if (page is TestPage known) own = known.Life;
            }
        string[] twice = ["read", "set up", "fill", "show", "hide", "read", "fill", "show", "hide"];
        Assert.Equal(twice, own);
        Assert.Equal(twice, lua.Get<string[]>("life")!.Where(step => step != "click BtnGo"));
        Assert.True(lua.Get<string[]>("life")!.Contains("click BtnGo"), string.Join("\n", errors));
        Pages.Dispose();
        Assert.Equal("end", lua.Get<string[]>("life")![^1]);
    }

    [Fact]
    public void AButtonActsOnceInAMoment()
    {
        var clicks = 0;
        Register(9001, (page, step) =>
        {
            if (step == "set up") page.SetButtonEventListener(page.FindElementGo("Plain/BtnGo")!.Get<Button>(), () => clicks++);
            Usual(page, step);
        }, set: page => page.PageAnimOutType = (int)Leave.Fade);
        var page = Open(9001);
        var button = page.FindElementGo("Plain/BtnGo")!.Get<Button>()!;
        button.Click();
        Assert.Equal(0, clicks);
        Seconds(1);
        // Clicks that are refused do not begin a new moment.
        foreach (var after in (double[])[0, 0.05, 0.04, 0.03]) { World.Step(after); button.Click(); }
        Assert.Equal(2, clicks);
        // Nor does it act while its page is leaving.
        World.Step(0.5);
        Kit.Current.Controllers["page_fade_out"] = new();
        page.Close();
        Kit.Current.Controllers.Remove("page_fade_out");
        Assert.True(button.Running);
        button.Click();
        Assert.Equal(2, clicks);
    }

    /// <summary>Whatever lay over a page, hiding it or not, it is filled anew afterwards.</summary>
    [Theory]
    [InlineData("overlap"), InlineData("hideAll"), InlineData("cover")]
    public void APageIsFilledWhenItIsSeenAgainAndClosedByItsButton(string way)
    {
        var fills = 0;
        Register(9001, (page, step) => { if (step == "set up") page.Refills(() => fills++, EID_UI_REFRESH); Usual(page, step); });
        Register(9002, template: "ui/test:Shut");
        var first = Open(9001);
        var second = Open(9002, new() { [way] = true });
        Assert.Equal(0, fills);
        Seconds(1);
        second.FindElementGo("Shut/BtnClose")!.Get<Button>()!.Click();
        Until(() => !second.IsOpened && first.IsShow);
        Assert.Equal(1, fills);
        EventMgr.Raise(EID_UI_REFRESH, 0);
        World.Step(0.1);
        Assert.Equal(2, fills);
    }

    /// <summary>A page that says nothing shows what has changed under the page that lay over it; one that shows a moment keeps it.</summary>
    [Theory]
    [InlineData(false, 2), InlineData(true, 1)]
    public void EveryPageIsFilledAgainUnlessItShowsAMoment(bool once, int times)
    {
        var fills = 0;
        Register(9001, (page, step) => { if (step == "fill") fills++; Usual(page, step); }, set: page => page.FillsOnce = once);
        Register(9002);
        var first = Open(9001);
        var second = Open(9002);
        Seconds(1);
        second.Close();
        Until(() => first.IsShow);
        Assert.Equal(times, fills);
    }

    /// <summary>
    /// Listeners and the page that has asked hear the same refusal: the player reads it once, in the best words there are,
    /// also when the page has gone.
    /// </summary>
    [Theory]
    [InlineData(7777, false, 1), InlineData(7777, true, 1), InlineData(Gate.Unreadable, false, 1), InlineData(Gate.Dropped, false, 0)]
    public void ARefusalIsToldOnce(int code, bool ownWords, int shown)
    {
        var page = new Asking();
        var wait = page.Ask(Asking.Begin);
        Refused.Pass(code, () => wait.End(code, () =>
        {
            if (ownWords) Pages.MessagePopUp("Another captain has this name.");
            // It closes at the answer.
            page.Dispose();
        }));
        if (shown > 0) Until(() => Pages.PopupCanvas.Children.Any(toast => toast.Active));
        World.Step(0.1);
        Assert.Equal(shown, Pages.PopupCanvas.Children.Count(toast => toast.Active));
    }

    [Fact]
    public void WhatTheServerStillKeepsClosedSaysWhenItOpens()
    {
        RealTables.Load();
        Pages.ServerErrorMessage(FunctionOpenTable.Closed + FunctionID.Arena, out var text, out _);
        Assert.Equal("LV15NOTICE_LOCK", text);
    }

    /// <summary>Such as the question whether to leave, in a duel that waits for the first shot.</summary>
    [Fact]
    public void APageAnswersWhileTheTimeOfTheGameStandsStill()
    {
        Register(9001);
        World.Clock.Scale = 0;
        var button = Open(9001).PageBody!.Below<Button>().First();
        Assert.False(button.Usable);
        Seconds(2);
        Assert.True(button.Usable);
    }

    /// <summary>The connection may be back before the dialog about it is even seen.</summary>
    [Theory, InlineData(0), InlineData(0.05), InlineData(0.2), InlineData(1)]
    public void WhoeverIsBackIsAskedNothing(double later)
    {
        Register(9001);
        INetworkView view = Pages;
        view.Warn("lost", "reconnect", "login", _ => { });
        view.IsNetworkWarningPopup = true;
        Seconds(later);
        view.Unwarn();
        Seconds(1);
        Assert.Null(Pages.GetMostTopDlg());
        Assert.True(Open(9001).IsShow);
    }

    [Fact]
    public void ALostConnectionIsToldWhileAPageOpens()
    {
        Register(9001, (_, _) => { });
        var answer = -1;
        var waiting = Pages.OpenPageWithRet(9001)!;
        Assert.Null(Pages.MessageDialog("refused"));
        var told = Pages.MessageMostTopDialog("lost", "ok", "cancel", button => answer = button, false)!;
        Pages.IsNetworkWarningPopup = true;
        Until(() => told.IsShow);
        waiting.Show();
        Assert.False(waiting.IsShow);
        Seconds(1);
        told.FindElementGo("PopupAgainOK/GrpFrame/BtnOK")!.Get<Button>()!.Click();
        Assert.Equal(1, answer);
        Pages.IsNetworkWarningPopup = false;
        Assert.True(waiting.IsShow);
        // Nor is it lost behind a dialog of the same kind.
        Assert.NotNull(Pages.MessageDialog("Your bag is full", "ok"));
        Assert.NotNull(Pages.MessageMostTopDialog("lost", "ok", null, false));
        Assert.Null(Pages.MessageMostTopDialog("lost", "ok", null, false));
    }

    /// <summary>
    /// Opens, covers, closes and reopens pages of every kind at random, while loads fail, connections drop and pages and scripts throw.
    /// </summary>
    [Fact]
    public void NoStormLeavesThePlayerWithoutAPage()
    {
        const int first = 9000, kinds = 24, screens = 9100;
        Kit.Current = Kit.Read([("movements", fades)]);
        var dice = new Random(5);
        var later = new List<UIBasePage>();
        (GameMgr.Instance.LuaMgr = new()).Run("""
            math.randomseed(5)
            function register(id)
                UIManager.Instance:RegisterPage(id, function()
                    local page = UIBasePage()
                    local function hook(act)
                        return function()
                            local luck = math.random(100)
                            if luck < 4 then error "The storm" end
                            if luck < 6 then page:Close() elseif act then act() end
                        end
                    end
                    page.StrAssetBundle, page.LuaPage, page.IsAutoDispose = { "ui/test:Plain" }, {}, id % 2 == 0
                    page.LuaInitParam, page.LuaInitPage, page.LuaFillContent = hook(), hook(), hook(function() page:Show() end)
                    page.LuaOnShow, page.LuaOnHide, page.LuaDispose = hook(), hook(), hook()
                    return page
                end)
            end
            """);
        for (var id = first; id < first + kinds; id++)
        {
            var kind = id - first;
            if (kind % 6 == 5) { GameMgr.Instance.LuaMgr.Call("register", id); continue; }
            Register(id, (page, step) =>
            {
                var luck = dice.Next(100);
                if (luck < 3) throw new InvalidOperationException("The storm");
                if (luck < 5) { page.Close(); return; }
                if (luck < 7) Pages.OpenPage(first + dice.Next(kinds));
                if (step != "fill") return;
                if (luck < 70) page.Show(); else if (luck < 98) later.Add(page);
            }, kind % 8 == 7 ? "ui/test:Missing" : "ui/test:Plain",
            page => (page.IsAutoDispose, page.IsNotify, page.IsShow3DBackground, page.PageAnimInType, page.PageAnimOutType) =
                (kind % 3 > 0, kind % 5 == 0, kind % 4 > 0, kind % 2, kind % 2 * 2));
        }
        for (var id = screens; id < screens + 3; id++)
            Pages.RegisterPage(id, () => new TestScreen { StrAssetBundle = [dice.Next(4) == 0 ? "ui/test:Missing" : "ui/test:Plain"] });
        var shown = 0;
        Listen(this, EID_PAGE_EVENT, e =>
        {
            shown += e.Code;
            if (dice.Next(40) == 0) Pages.CurrentPage?.Close();
        });
        string[] ways = ["clean", "hideAll", "skip", "overlap", "skipCloseAnimation", "none"];
        var empty = Pages.UIRoot.Tree().Count();

        for (var i = 0; i < 10_000; i++)
        {
            switch (dice.Next(20))
            {
                case < 10: Pages.OpenPage(first + dice.Next(kinds), new() { [ways[dice.Next(ways.Length)]] = true }); break;
                case < 15: Pages.CurrentPage?.Close(); break;
                case 15: Pages.CloseOpenPage(first + dice.Next(kinds)); break;
                case 16: if (dice.Next(8) == 0) Pages.CloseAllPage(); break;
                case 17: Pages.IsNetworkWarningPopup = dice.Next(4) == 0; break;
                case 18: if (dice.Next(20) == 0) EventMgr.Raise(EID_LOGOUT_GAME, 0); break;
                case 19 when dice.Next(10) == 0: Pages.OpenScreen(screens + dice.Next(3)); break;
                default: Pages.MessageMostTopDialog("lost", "ok", null, false); break;
            }
            if (dice.Next(3) == 0) { foreach (var page in later.ToArray()) page.Try(page.Show); later.Clear(); }
            if (dice.Next(4) == 0) World.Step(0.1);
            // The pages' packages are loaded only once, but on a busy machine all this would be over before the first page has come.
            if (dice.Next(10) == 0) Until(() => !Operation.AnyAtWork);
        }

        StopListening(this);
        Pages.IsNetworkWarningPopup = false;
        Seconds(25);
        Register(first + kinds);
        var usable = Open(first + kinds);
        Seconds(1);
        Assert.Equal((true, true, usable), (Group.Allows(usable.Node), usable.CanvasEnabled, Pages.CurrentPage));
        while (Pages.CurrentPage is { } top) Pages.CloseOpenPage(top.PageID);
        Pages.CloseAllPage();
        Pages.CloseCurrentPage();
        Seconds(1);
        Assert.Equal((0, false, 0), (Pages.PageDepth, Pages.ShowAnimLoading, Pages.showNotifyFlag));
        // What is kept for the next opening is all that is left.
        Assert.Empty(Pages.UIRoot.Below<UIBasePage>(inactive: true).Where(page => page.IsAutoDispose || page.IsOpened)
            .Select(page => $"{page} open {page.IsOpened} shown {page.IsShow} {string.Join(", ", (page as TestPage)?.Life ?? [])}"));
        foreach (var kept in Pages.UIRoot.Below<UIBasePage>(inactive: true).ToArray()) kept.Dispose();
        Frames(2);
        Assert.Equal(empty, Pages.UIRoot.Tree().Count());
        Assert.InRange(shown, 500, 10_000);
        Assert.All(errors, entry => Assert.DoesNotContain("NullReference", entry.Text));
    }
}
