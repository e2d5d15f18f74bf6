using System.Collections;

namespace Velmora.Game;

/// <summary>
/// What a fight brought that was decided out of sight, with whoever led it. It can be watched afterwards, and told in numbers.
/// </summary>
[Page(PAGE_ID_QUICK_BATTLE_POPUPGET, "ui/commprefab:QuickBattlePopupGet", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UIQuickBattlePopupGetPage : UIPopupGetPage
{
    [Opened("recordJson")] readonly JsonValue? record;
    [Opened("isWon")] readonly bool isWon;

    [Widget("Leader")] readonly Node leader = null!;

    protected override void FillContent()
    {
        FillText(Template, "ImgOBJList/LoseText", KeywordsMgr.T("MSG_BATTLE_NO_REWARD"));
        FillText(Template, "ImgOBJList/Title/Text", KeywordsMgr.T(isWon ? "MSG_QUICK_BATTLE_WON" : "MSG_QUICK_BATTLE_LOST"));
        Template.Find("Buttons")?.Active = record is not null;
        Template.Find("ImgOBJList/Glory")?.Active = isWon;
        base.FillContent();
        Leader.Show(this, leader, isWon);
    }

    protected override IEnumerator ShowAll()
    {
        Template.Find("ImgOBJList/LoseText")?.Active = IsEmpty;
        return base.ShowAll();
    }

    [Click("Buttons/BtnReplay")] void OnClickReplay() { if (record is not null) BattleShareData.ReplayBattle(record); }
    [Click("Buttons/BtnComBatData")]
    void OnClickData()
    {
        if (record is null || LogicBattleRecorder.Read(record) is not { StartInfo: var start } fought) return;
        BattleShareData.SimulateStatistics(start, fought.Seed);
        Pages.OpenOverlapPage(PAGE_ID_BATTLE_DATA_PAGE);
    }

    protected override int ClosedEvent => EID_QUICK_BATTLE_GETREWARD_CLOSE;
}
