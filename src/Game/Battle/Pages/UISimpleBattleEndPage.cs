using System.Collections;

namespace Velmora.Game;

/// <summary>Won or lost, and nothing more: for battles that bring no rewards. It goes by itself.</summary>
[Page(PAGE_ID_SIMPLE_BATTLE_END, "ui/battle:BattleWinUIPage", Enter.Fade, IsTop = true, FillsOnce = true)]
public sealed class UISimpleBattleEndPage : UIBasePage
{
    [Opened("openPage")] readonly int openPage;
    [Opened("quit_to_main_scene")] readonly bool quitToMainScene = true;
    [Opened("autoclose")] readonly bool autoClose = true;
    [Opened("result")] readonly bool result = true;

    const int seconds = 3, city = 1;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (!result) StrAssetBundle = ["ui/battle:BattleLoseUIPage"];
    }

    protected override void FillContent()
    {
        base.FillContent();
        Show();
        UIBattleEndPage.Jingle(result);
        if (autoClose) Run(DelayClose());
    }

    IEnumerator DelayClose()
    {
        yield return Wait.Seconds(seconds);
        // Nobody is called away while he reads who did what.
        yield return OnTop();
        OnClickClose();
    }

    [Click("Button")] void OnClickData() => Pages.OpenOverlapPage(PAGE_ID_BATTLE_DATA_PAGE);

    [Click("BtnBack")]
    void OnClickClose()
    {
        // Nobody may stay where there is neither a fight nor a page.
        if (!quitToMainScene && openPage > 0) BattleSystemNew.Instance?.ShutdownAndOpenPage(openPage, null);
        else
        {
            if (openPage > 0) Player.EndBattlePopPage = openPage;
            BattleShareData.QuitTo(city);
        }
        Close();
    }
}
