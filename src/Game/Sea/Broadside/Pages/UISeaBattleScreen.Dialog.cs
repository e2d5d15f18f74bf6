using System.Collections;

namespace Velmora.Game;

// What the captains call across the water before it begins.
partial class UISeaBattleScreen
{
    const float letters = 42, pause = 1.1f;

    [Widget("Dialog")] readonly Node dialog = null!;
    bool touched;

    public bool IsPlayingDialog { get; private set; }

    void InitDialog() => dialog.Active = false;

    /// <summary>Without such a talk nothing is shown.</summary>
    public void PlayDialog(int dialogid)
    {
        if (DataTableMgr.Instance.GetCorpsDialogTable(dialogid)?.Items is not { Count: > 0 } lines) return;
        IsPlayingDialog = true;
        Run(Talk([.. lines.OrderBy(line => line.Key).Select(line => line.Value)]));
    }

    IEnumerator Talk(CorpsDialogTable.stCorpsDialogItem[] lines)
    {
        dialog.Active = true;
        foreach (var line in lines)
        {
            var speaker = Speaker(line.CorpsID);
            var words = line.Content ?? "";
            FillText(dialog, "Item/Title", line.Title is { Length: > 0 } title ? title : PlayerActorUtil.GetRoleName(speaker) + ":");
            dialog.Find<Picture>("Item/TalkRole/ImgRole")?.Sprite = UIUtility.LoadRoleHalfBody(speaker);
            // A touch shows all of it, another one goes on.
            touched = false;
            for (var shown = 0f; shown < words.Length && !touched; shown += letters * Clock.Delta)
            {
                FillText(dialog, "Item/Content", words[..(int)shown]);
                yield return null;
            }
            FillText(dialog, "Item/Content", words);
            touched = false;
            for (var waited = 0f; waited < pause + words.Length * 0.012f && !touched; waited += Clock.Delta) yield return null;
        }
        dialog.Active = IsPlayingDialog = false;
    }

    /// <summary>0 is anyone of the own crew, a small number one of them, a larger one somebody else.</summary>
    static int Speaker(int id)
    {
        var crew = Ctrl?.LeftShip.Fighters ?? [];
        if (crew.Count == 0 || id > crew.Count) return id;
        return crew[id == 0 ? RandUtils.Rand(0, crew.Count) : id - 1].actor.ID;
    }

    [Click("Dialog/BtnNext")] void OnClickNext() => touched = true;
}
