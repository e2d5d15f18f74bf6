namespace Velmora.Game;

/// <summary>A page that fills the window below all others, such as the battle. There is one at a time.</summary>
[Scripted]
public class UIBaseScreen : UIBasePage
{
    public override int PageType => 1;
    /// <summary>The back key means something here; elsewhere it asks whether to leave the game.</summary>
    internal virtual bool HasWayBack => false;

    public override int Open(JsonValue? parameter = null)
    {
        IsTop = true;
        base.Open(parameter);
        SortingOrder = 1;
        return 0;
    }

    private protected override void Tell(bool opened, JsonValue? data = null)
    {
        if (!opened) { Pages.ScreenGone(this); return; }
        Pages.ShowScreen(this);
        Pages.DispatchCoreEvent(new CorePageEvent(PageID, PageUniqueID, opened, PageType));
    }

    /// <summary>Every call tells that it has opened, and so closes all pages.</summary>
    public override void Show()
    {
        if (IsDisposed || !IsOpened && Opening is null) return;
        EnableGroupInteraction();
        if (HoldBack()) return;
        IsOpened = CanvasEnabled = IsShow = true;
        Tell(opened: true);
    }
}
