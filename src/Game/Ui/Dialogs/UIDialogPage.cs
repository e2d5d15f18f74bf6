namespace Velmora.Game;

/// <summary>The base of every dialog that waits for an answer.</summary>
[Scripted]
public abstract class UIDialogPage : UIBasePage
{
    public const int BUTTON_CANCEL = 0, BUTTON_OK = 1, BUTTON_MID = 2;

    [Opened("UnderGuide")] readonly bool underGuide = true;

    /// <summary>Gets the pressed button, once.</summary>
    public Action<int>? ButtonCallback { get; set; }
    /// <summary>It lies above everything, heroes on show included.</summary>
    public virtual bool MostTop => false;
    /// <summary>The depth that the camera of the hero on show gets back.</summary>
    public float ShowCamDepth { get; set; }

    public override int Open(JsonValue? parameter = null)
    {
        parameter ??= new();
        parameter.TryAdd("overlap", true);
        IsTop = true;
        return base.Open(parameter);
    }

    public override void Show()
    {
        var before = IsShow;
        base.Show();
        if (!before && IsShow && !underGuide) SortingOrder += 100;
    }

    /// <summary>Closes the dialog and tells the pressed button.</summary>
    protected void Answer(int btnId)
    {
        if (!IsEnabled || !IsOpened) return;
        // Closing may end the dialog and all it holds.
        var callback = ButtonCallback;
        ButtonCallback = null;
        Close();
        try { callback?.Invoke(btnId); }
        finally { Pages.DispatchCoreEvent(new CoreDialogEvent(PageID, btnId)); }
    }

    public override void Dispose()
    {
        ButtonCallback = null;
        base.Dispose();
    }
}

/// <summary>A text with one or two buttons.</summary>
public abstract class MessageDialogPage : UIDialogPage
{
    [Opened("message")] private protected readonly string message = "";
    [Opened("Ok")] readonly string ok = "";
    [Opened("Cancel")] readonly string cancel = "";
    [Opened("outlineStart")] readonly int? outlineStart;
    [Opened("outlineEnd")] readonly int? outlineEnd;
    [Opened("MostTop")] readonly bool mostTop;

    [Widget("GrpFrame/LblContent")] readonly Label labMessage = null!;
    [Widget("GrpFrame/BtnOK/Text")] readonly Label labOk = null!;
    [Widget("GrpFrame/BtnCancel/Text")] readonly Label? labCancel;

    protected MessageDialogPage() => FillsOnce = true;

    public override bool MostTop => mostTop;

    protected override void FillContent()
    {
        base.FillContent();
        Write(labMessage, message);
        Write(labOk, ok);
        Write(labCancel, cancel);
        if (outlineStart is not null || outlineEnd is not null)
            (labMessage.Rimmed, labMessage.Rim) = ((outlineStart ?? 0, outlineEnd ?? labMessage.Text?.Length ?? 0), 2);
        Show();
        if (MostTop) EnterMostState();
        // In a pause nobody could answer.
        TimeScaleManager.Instance.DoPause(false);

        void Write(Label? label, string text) { if (text.Length > 0) FillText(label, text); }
    }

    bool lowered;
    void EnterMostState()
    {
        if (UIGameObjectPool.HeroShowCam is null) return;
        lowered = true;
        ShowCamDepth = UIGameObjectPool.CamDepth;
        if (ShowCamDepth > 10) UIGameObjectPool.CamDepth = 2;
    }

    public override void Hide()
    {
        if (lowered) UIGameObjectPool.CamDepth = ShowCamDepth;
        lowered = false;
        base.Hide();
    }
}

[Page(PAGE_ID_DIALOG_OK, "ui/commprefab:PopupOnlyOK", Enter.Grow, Leave.Fade)]
public sealed class UIDialogOkPage : MessageDialogPage
{
    // Callers know its only button as the first.
    [Click("GrpFrame/BtnOK")] void OnClickOk() => Answer(BUTTON_CANCEL);
    protected internal override void GoBack() => Answer(BUTTON_CANCEL);
}

[Page(PAGE_ID_DIALOG_OKCANCEL, "ui/commprefab:PopupAgainOK", Enter.Grow, Leave.Fade)]
public sealed class UIDialogOkCancelPage : MessageDialogPage
{
    /// <summary>Not everything that leaves a choice is a question.</summary>
    protected override void FillContent()
    {
        var asks = message.Contains('?');
        Template.Find("GrpFrame/Title")?.Active = asks;
        Template.Find("GrpFrame/TitleTells")?.Active = !asks;
        base.FillContent();
    }

    [Click("GrpFrame/BtnOK")] void OnClickOk() => Answer(BUTTON_OK);
    [Click("GrpFrame/BtnCancel")] void OnClickCancel() => Answer(BUTTON_CANCEL);
}

[Page(PAGE_ID_DIALOG_ERROR, "ui/dialogs:ErrorUIDialog", Enter.Grow, Leave.Fade, IsAutoDispose = false)]
public sealed class UIDialogErrorPage : UIDialogPage
{
    [Opened("message")] readonly string message = "";
    [Opened("title")] readonly string? says;
    [Opened("commit")] readonly string commit = "";
    [Opened("cancel")] readonly string cancel = "";

    const string group = "BtnBack/GrpError/";
    [Widget(group + "GrpErrorInfo/LblErrorInfo")] readonly Label labMessage = null!;
    [Widget(group + "GrpTitle/LblTitle")] readonly Label labTitle = null!;
    [Widget(group + "BtnCommit/LblCommit")] readonly Label labCommit = null!;
    [Widget(group + "BtnCancel/LblCancel")] readonly Label labCancel = null!;
    [Widget(group + "BtnCommit")] readonly Node btnCommit = null!;
    [Widget(group + "BtnCancel")] readonly Node btnCancel = null!;
    [Widget(group + "BtnGo")] readonly Node btnGo = null!;
    string title = "";

    protected override void InitializePage()
    {
        base.InitializePage();
        title = labTitle.Text ?? "";
    }

    protected override void FillContent()
    {
        base.FillContent();
        labMessage.Text = message;
        labTitle.Text = says ?? title;
        labCommit.Text = commit;
        labCancel.Text = cancel;
        btnCommit.Active = labCommit.Text.Length > 0;
        btnCancel.Active = btnGo.Active = labCancel.Text.Length > 0;
        Show();
    }

    [Click(group + "BtnCommit"), Click(group + "BtnCancel")] void OnClickClose() { if (IsEnabled) Close(); }
    [Click(group + "BtnGo")] void OnClickGo() => Answer(BUTTON_OK);
}
