namespace Velmora.Game;

/// <summary>A page has opened or closed.</summary>
[Scripted]
public sealed partial class CorePageEvent(int pageId, int uniqueId, bool opened, int pageType = 0, JsonValue? eventData = null)
    : CoreEvent(EID_PAGE_EVENT, opened ? 1 : 0)
{
    public int PageID { get; set; } = pageId;
    public int PageUniqueID => uniqueId;
    /// <summary>0 for a page, 1 for a screen.</summary>
    public int PageType => pageType;
    public bool IsPageOpened => Data is 1;
}

/// <summary>A button of a dialog was pressed.</summary>
[Scripted]
public sealed partial class CoreDialogEvent(int pageId, int btnId) : CoreEvent(EID_DIALOG_EVENT, btnId)
{
    public int PageID => pageId;
}

partial class UIManager
{
    readonly CoreEventDispatcher dispatcher = new();
    CorePageEvent last = new(0, 0, false);

    public void AddEventListener(int eventId, CoreEvent.EventCallback callback) => dispatcher.AddEventListener(eventId, callback);
    public void RemoveEventListener(int eventId, CoreEvent.EventCallback callback) => dispatcher.RemoveEventListener(eventId, callback);

    /// <summary>
    /// Tells the listeners of the page manager, and everybody else. On the bus every event arrives as a page event: those of dialogs and
    /// notices repeat the latest one.
    /// </summary>
    public void DispatchCoreEvent(CoreEvent evt)
    {
        // Listeners may open and close pages, so each event goes out with its own values.
        var told = evt is CorePageEvent page ? last = page : last;
        var copy = new CorePageEvent(told.PageID, told.PageUniqueID, told.IsPageOpened, told.PageType);
        last = copy;
        try { dispatcher.DispatchCoreEvent(evt); }
        catch (Exception problem) { Journal.Exception(problem, $"A listener of the page manager failed at event {evt.EventType}"); }
        EventMgr.Instance.DispatchEvent(copy);
    }
}
