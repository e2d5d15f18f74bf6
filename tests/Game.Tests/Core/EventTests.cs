using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

public sealed class EventTests : TestGame
{
    readonly List<string> heard = [];

    int Script(int type, string name, Action? then = null) =>
        EventMgr.Instance.AddListener(type, null, (_, e) => { heard.Add($"{name} {e.Code}"); then?.Invoke(); });
    string Heard(int type, object? data = null)
    {
        heard.Clear();
        EventMgr.Raise(type, data);
        return string.Join(", ", heard);
    }

    [Fact]
    public void AFailingHandlerOfAnOwnerSilencesNobody()
    {
        Listening.Listen(this, EID_UI_REFRESH, e => heard.Add("first"));
        Listening.Listen(this, EID_UI_REFRESH, _ => throw new InvalidOperationException("torn sail"));
        Listening.Listen(this, EID_UI_REFRESH, e => heard.Add("second"));
        Script(EID_UI_REFRESH, "script");
        Assert.Equal("first, second, script 7", Heard(EID_UI_REFRESH, 7));
        Listening.StopListening(this);
        Assert.Equal("script 7", Heard(EID_UI_REFRESH, 7.0));
    }

    [Fact]
    public void ScriptListenersMayComeAndGoDuringADispatch()
    {
        int first = 0;
        first = Script(EID_LOTTERY, "once", () =>
        {
            EventMgr.Instance.RemoveListener(EID_LOTTERY, first);
            Script(EID_LOTTERY, "late");
        });
        var strayed = Script(EID_LOTTERY, "strayed");
        Script(EID_LOTTERY, "last");
        Script(EID_GEM_BLESS, "other");
        EventMgr.Instance.RemoveListener(EID_GEM_BLESS, strayed);
        Assert.Equal("once 0, last 0, late 0", Heard(EID_LOTTERY));
        Assert.Equal("last 0, late 0", Heard(EID_LOTTERY));
    }

    [Fact]
    public void EventsTravelBetweenCodeAndScripts()
    {
        var lua = GameMgr.Instance.LuaMgr = new Lua();
        Listening.Listen(this, EID_UI_REFRESH, e => heard.Add($"code {e.Code}"));
        lua.Run("""
            heard, captain = {}, { name = "Mira" }
            local bus = EventMgr.Instance
            local function hear(self, e) heard[#heard + 1] = self.name .. " " .. tostring(e.Data) end
            bus:AddListener(GameEventIDs.EID_LOTTERY, captain, hear)
            torn = bus:AddListener(GameEventIDs.EID_LOTTERY, captain, function() error("torn sail") end)
            bus:AddListener(GameEventIDs.EID_LOTTERY, captain, hear)
            bus:DispatchEvent(CoreEvent(GameEventIDs.EID_UI_REFRESH, 5))
            """);
        Assert.Equal("code 5", string.Join(", ", heard));
        // The failing one ends this dispatch, and nothing reaches the sender.
        EventMgr.Raise(EID_LOTTERY, 3);
        lua.Run("EventMgr.Instance:RemoveListener(GameEventIDs.EID_LOTTERY, torn)");
        EventMgr.Raise(EID_LOTTERY, "four");
        Assert.Equal(["Mira 3", "Mira four", "Mira four"], lua.Get<string[]>("heard")!);
    }

    [Fact]
    public void AnOwnersDispatcherHearsEachListenerOnceAndEmptiesWhatWasDelivered()
    {
        using var pages = new CoreEventDispatcher();
        void Hear(CoreEvent e) => heard.Add($"{e.Code}");
        pages.AddEventListener(EID_PAGE_EVENT, Hear);
        pages.AddEventListener(EID_PAGE_EVENT, Hear);
        CoreEvent delivered = new(EID_PAGE_EVENT, 3), unheard = new(EID_DIALOG_EVENT, 3);
        pages.DispatchCoreEvent(delivered);
        pages.DispatchCoreEvent(unheard);
        Assert.Equal(("3", null, 3), (string.Join(", ", heard), delivered.Data, unheard.Data));
    }

    sealed class Page : IListener
    {
        public bool Shown;
        public int Fills;
        public bool Hears(When when) => Shown;
        public void Fill() => Fills++;
    }

    [Fact]
    public void ACoveredPageCatchesUpWhenItIsShown()
    {
        var page = new Page();
        Listening.Listen(page, EID_UI_REFRESH, e => { heard.Add($"page {e.Text}"); Listening.Refill(page, page.Fill); }, When.Shown);
        Assert.Equal("", Heard(EID_UI_REFRESH, "old"));
        Assert.Equal("", Heard(EID_UI_REFRESH, new object[] { 0, "new" }));
        page.Shown = true;
        Listening.CatchUp(page);
        Listening.CatchUp(page);
        Listening.Refill(page, page.Fill);
        Frames(2);
        Assert.Equal(("page new", 1), (string.Join(", ", heard), page.Fills));
    }
}
