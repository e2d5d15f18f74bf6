using System.Collections;

namespace Velmora.Game;

partial class UISeaBattleScreen
{
    [Widget("Dialog")] readonly Node dialog = null!;

    public bool IsPlayingDialog { get; private set; }

    void InitDialog() => dialog.Active = false;

    /// <summary>Without such a talk nothing is shown.</summary>
    public void PlayDialog(int dialogid)
    {
        var talk = dialog.Need<SeaBattleDialog>();
        if (talk.FetchDialogData(dialogid)) Run(Talk(talk));
    }

    IEnumerator Talk(SeaBattleDialog talk)
    {
        dialog.Active = IsPlayingDialog = true;
        yield return Wait.Seconds(1);
        while (!talk.IsEnd) yield return null;
        dialog.Active = IsPlayingDialog = false;
    }
}
