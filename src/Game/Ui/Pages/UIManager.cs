namespace Velmora.Game;

/// <summary>Opens and closes pages, dialogs and toasts.</summary>
[Awaits("the page manager")]
public partial class UIManager
{
    public static UIManager Instance { get; } = new();

    public UIBasePage? CurrentPage => null;
    /// <summary>The page that covers everything, such as the login screen; null before there is one.</summary>
    public UIBasePage? CurrentScreen => null;
    public bool IsNetworkWarningPopup { get; set; }

    public bool FindPage(int pageID) => false;
    public void OpenPage(int pageid, JsonValue? param) { }
    public void OpenOverlapPage(int pageId, JsonValue? param) { }
    public void CloseAllPage() { }
    public void CloseCurrentPage() { }
    public void ShowBackground() { }
    /// <summary>Shows a loss of the game server where a page waits for it.</summary>
    public void ConnectionLost(SocketEvent e) { }
    /// <summary>Ends all pages before the game ends or starts over.</summary>
    public void Dispose() { }
    public void CloseOpenPage(int pageId) { }

    public void MessagePopUp(string? message) { }
    public void MessageDialog(string message, string btnOk, Action<int>? cb, bool underGuide) { }
    public void MessageMostTopDialog(string message, string btnOk, Action<int>? db, bool underGuide) { }
    public void MessageMostTopDialog(string message, string btnOk, string btnCancel, Action<int>? db, bool underGuide) { }
    public void DealServerErrorMessage(int ErrorId) { }
    /// <summary>The popup of what has been won.</summary>
    public void MessagePopupItemInfos(ProtoItemInfo[] items, int openType) { }
    public void MessageQuickBattlePopupItemInfos(ProtoItemInfo[] items, int openType, JsonValue recordJson, bool isWon) { }
    public void ShowDailyTaskTip(string taskName) { }

    public bool NetConnectAnim { get; set; }
    public int PopupAnimLoading() => 0;
    public void CleanAnimLoading(int id) { }
    public void CleanAllAnimLoading() { }
}

/// <summary>The base of every page.</summary>
[Awaits("the page manager")]
public abstract partial class UIBasePage
{
    public int PageID { get; set; }
}
