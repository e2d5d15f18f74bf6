using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class UIManager
{
    /// <summary>
    /// Shows the rewards of a task, whose items stay alive. Experience comes as the new total and is shown as what was gained.
    /// </summary>
    public void MessagePopupGetForTask(IEnumerable<VirtualItem>? items)
    {
        if (items is null) return;
        var before = DataTableMgr.Instance.GetRoleLevelTable(GameMgr.Player.Level - 1)?.TotalExp;
        Gained(PAGE_ID_POPUPGET, Boxes([.. items.Select(item => (item.ID, item.Type,
            item.ID == (int)EItemID.LEAGUE_EXP && before is { } total ? GameMgr.Player.CurrentExp + total - item.Count : item.Count))],
            1));
    }

    public UIBasePage? MessageOkCancel(string message, LuaTable? table, Action<LuaTable?, int>? cb, string? btnOk = null,
        string? btnCancel = null) => Two(Dialog(message, btnOk, btnCancel, false), For(table, cb));

    public UIBasePage? MessageItemDialog(int itemID) =>
        OpenDialog(PAGE_ID_DIALOG_ITEM_OK, new() { ["overlap"] = true, ["itemID"] = itemID, ["Ok"] = OK }, null);

    // What a name may hold.
    public bool IsChineseLetter(string input, int index) => index < input.Length && input[index] is >= '\u4e00' and <= '\u9fff';
}
