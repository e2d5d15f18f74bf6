/*
 * Plays the dialogue whose id the page was opened with, through the UIDialogNew control of its
 * template. InitializePage fetches that control, on which the other methods rely; FillContent
 * starts the dialogue and begins the hush, and Close ends both.
 */
namespace Velmora.Game;

/// <summary>People talk, over whatever the world is doing.</summary>
[Page(PAGE_ID_DIALOG_NEW, "ui/dialog/uidialog:UIDialogNew", Enter.AtOnce, Leave.AtOnce,
    IsTop = true, IsAutoDispose = false, FillsOnce = true)]
public sealed class UIDialogNewPage : UIBasePage
{
    [Opened("dialog_id")] readonly int dialog_id;

    UIDialogNew? dialogCtrl;
    readonly Hush hush = new();

    /// <summary>Somebody still means it to be seen.</summary>
    internal bool IsWanted => Opening is not null || IsOpened;
    public bool IsPlaying => IsOpened && dialog_id != 0 && dialogCtrl is { IsEnd: false };

    protected override void InitializePage()
    {
        base.InitializePage();
        dialogCtrl = Template.Need<UIDialogNew>();
        SetButtonEventListener(Template.Find<Button>("BtnNext"), dialogCtrl.OnClick);
    }

    protected override void FillContent()
    {
        base.FillContent();
        UIDialogNew.test_mode = false;
        // With an id of 0 or below nothing is played, yet the page is still shown and the hush
        // begins.
        if (dialog_id > 0) dialogCtrl?.PlayDialog(dialog_id);
        Show();
        hush.Begin();
    }

    public override int Close(JsonValue? parameter = null)
    {
        dialogCtrl?.Skip();
        dialogCtrl?.Reset();
        hush.End(this);
        return base.Close(parameter);
    }

    [Click("BtnSkip")]
    void OnClickSkip()
    {
        // While a film is shown, a press ends only the film; the dialogue is skipped only without
        // one.
        if (Film.Shown is { } film) film.End(); else dialogCtrl?.Skip();
    }
}
