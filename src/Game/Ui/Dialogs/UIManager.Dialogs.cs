namespace Velmora.Game;

partial class UIManager
{
    static string OK => KeywordsMgr.T("BTN_OK");

    /// <summary>What a dialog shows. Captions that are not given stay as the dialog has them.</summary>
    static JsonValue Dialog(string message, string? ok, string? cancel = null, bool underGuide = true, bool mostTop = false)
    {
        var param = new JsonValue { ["overlap"] = true, ["message"] = message, ["UnderGuide"] = underGuide };
        if (!string.IsNullOrEmpty(ok)) param["Ok"] = ok;
        if (!string.IsNullOrEmpty(cancel)) param["Cancel"] = cancel;
        if (mostTop) param["MostTop"] = true;
        return param;
    }

    UIBasePage? One(JsonValue param, Action<int>? cb) => OpenDialog(PAGE_ID_DIALOG_OK, param, cb);
    UIBasePage? Two(JsonValue param, Action<int>? cb) => OpenDialog(PAGE_ID_DIALOG_OKCANCEL, param, cb);
    static Action<int>? For(LuaTable? table, Action<LuaTable?, int>? cb) => cb is null ? null : btn => cb(table, btn);

    // The dialog with one button answers 0; that with two answers 1 for the first and 0 for the second.
    public UIBasePage? MessageDialog(string message) => MessageDialog(message, OK);
    public UIBasePage? MessageDialog(string message, string btnOk) => One(Dialog(message, btnOk), null);
    public UIBasePage? MessageDialog(string message, string btnOk, LuaTable? table, Action<LuaTable?, int>? cb) =>
        One(Dialog(message, btnOk), For(table, cb));
    public UIBasePage? MessageDialog(string message, string btnOk, string btnCancel, LuaTable? table, Action<LuaTable?, int>? cb) =>
        Two(Dialog(message, btnOk, btnCancel), For(table, cb));
    internal UIBasePage? MessageDialog(string message, string btnOk, Action<int>? cb, bool underGuide) =>
        One(Dialog(message, btnOk, null, underGuide), cb);

    /// <summary>A question whose yes does something, and whose no does nothing. The captions are keys of texts.</summary>
    internal UIBasePage? Confirm(string question, Action yes, string ok = "BTN_OK", string cancel = "BTN_CANCEL") =>
        MessageDialog(question, KeywordsMgr.T(ok), KeywordsMgr.T(cancel), button => { if (button == UIDialogPage.BUTTON_OK) yes(); }, true);

    /// <param name="outlineStart">With the end, the characters of the message that have an edge; -1 for none.</param>
    internal UIBasePage? MessageDialog(string message, string btnOk, string btnCancel, Action<int>? db, bool underGuide,
        int outlineStart = -1, int outlineEnd = -1)
    {
        var param = Dialog(message, btnOk, btnCancel, underGuide);
        if (outlineStart != -1) param["outlineStart"] = outlineStart;
        if (outlineEnd != -1) param["outlineEnd"] = outlineEnd;
        return Two(param, db);
    }

    public UIBasePage? MessageErrorDialog(string message) => MessageErrorDialog(message, OK);
    public UIBasePage? MessageErrorDialog(string message, string btnOk) => One(Dialog(message, btnOk, null, false, mostTop: true), null);
    public UIBasePage? MessageErrorDialog(string message, string btnOk, LuaTable? table, Action<LuaTable?, int>? cb) =>
        One(Dialog(message, btnOk, null, false), For(table, cb));
    public UIBasePage? MessageErrorDialog(string message, string btnOk, string btnCancel, LuaTable? table, Action<LuaTable?, int>? cb) =>
        Two(Dialog(message, btnOk, btnCancel, false), For(table, cb));

    // Above everything, and while other pages are opening too.
    internal UIBasePage? MessageMostTopDialog(string message, string btnOk, Action<int>? db, bool underGuide) =>
        One(Dialog(message, btnOk, null, underGuide, mostTop: true), db);
    internal UIBasePage? MessageMostTopDialog(string message, string btnOk, string btnCancel, Action<int>? db, bool underGuide) =>
        Two(Dialog(message, btnOk, btnCancel, underGuide, mostTop: true), db);

    internal UIBasePage? MessageHighLevelGemDialog(string message, string btnOk, string btnCancel, long gemID, Action<int>? db) =>
        OpenDialog(PAGE_ID_CONFIRM_CONSUME_GEM,
            new() { ["overlap"] = true, ["message"] = message, ["Ok"] = btnOk, ["Cancel"] = btnCancel, ["gemid"] = gemID }, db);

    /// <summary>
    /// The text of a result code, empty when it has none, and how it is shown: 0 as
    /// a toast, 1 as a dialog, else as one that leads to the login.
    /// </summary>
    public void ServerErrorMessage(int ErrorId, out string msg, out int type)
    {
        var row = DataTableMgr.Instance.GetErrorTable(ErrorId);
        var closed = GameMgr.Player.FunctionOpen.GetFunctionItem(ErrorId - FunctionOpenTable.Closed);
        (msg, type) = (row?.Description ?? closed?.UnLockShortDes() ?? "", row?.ErrorType ?? 0);
    }

    /// <summary>Shows a result code of the server in the way that its row asks for.</summary>
    public void DealServerErrorMessage(int ErrorId)
    {
        // A lost line is told by those who watch over it.
        if (ErrorId is 0 or Gate.Dropped) return;
        ServerErrorMessage(ErrorId, out var text, out var type);
        if (!Refused.Due(ErrorId, passing: type == 0)) return;
        if (ErrorId == Gate.Unreadable) text = KeywordsMgr.T("ERROR_UNREADABLE");
        else if (text.Length == 0) text = KeywordsMgr.T("ERROR_WITHOUT_WORDS", "服务器未定义错误：错误代码{0}").Fill(ErrorId);
        switch (type)
        {
            case 0: MessagePopUp(text); break;
            case 1: OpenWhenIdle(PAGE_ID_DIALOG_OK, Dialog(text, OK, null, false, mostTop: true)); break;
            default: OpenWhenIdle(PAGE_ID_DIALOG_OKCANCEL,
                Dialog(text + KeywordsMgr.T("ERROR_BACK_TO_LOGIN", ",点击确认返回 登陆页面"), null, null, false), answer: OnClickBackToLogin); break;
        }
    }
}
