namespace Velmora.Game;

/// <summary>A new captain takes a name. The scripts open it, and go on when it has closed.</summary>
[Page(PAGE_ID_PLAYER_CHANGENAME, "ui/login:CaptainNameUIPage", FillsOnce = true)]
public sealed class UIPlayerChangeNamePage : UIBasePage
{
    const int nameTaken = 14, throws = 50;

    [Widget("GrpFrame/InpName")] readonly Field mInputTxt = null!;
    [Widget("GrpFrame/LblProblem")] readonly Label lblProblem = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        UIUtility.LimitName(mInputTxt, CompanyRules.LongestName);
        Listen(this, EID_PLAYER_INFOR_CHANGE_MESSAGEBACK, e => OnChangeNameResp(e.Code));
    }

    protected override void FillContent()
    {
        base.FillContent();
        OnClickRandName();
        Show();
    }

    [Click("GrpFrame/BtnDice")]
    void OnClickRandName()
    {
        lblProblem.Text = "";
        mInputTxt.Text = Enumerable.Range(0, throws).Select(_ => RandNameData.GetRandName())
            .FirstOrDefault(name => !CompanyRules.HasName(DataTableMgr.Instance, Player.Harbour, name)) ?? "";
        mInputTxt.Offered = true;
    }

    [Click("GrpFrame/BtnOK")] [Click("GrpFrame/InpName")]
    void OnClickCommit()
    {
        var wanted = mInputTxt.Text.Trim();
        var problem = wanted.Length == 0 ? "MSG_PLAYERINFO_INPUTHOLDER"
            : Pages.CheckInputHaveOther(wanted) ? "MSG_PLAYERINFO_INPUT_LIMIT2"
            : Pages.CheckInputOverLength(wanted) ? "MSG_PLAYERINFO_INPUT_LIMIT"
            : FilterKeyWords.Contain(wanted) ? "MSG_PLAYERINFO_ILLEGAL_NAME" : null;
        lblProblem.Text = problem is null ? "" : KeywordsMgr.T(problem).Fill(CompanyRules.LongestName);
        if (problem is null) Ask(() => Player.RequestCreateNickName(wanted));
    }

    void OnChangeNameResp(int code)
    {
        if (code == 0) { Close(); return; }
        lblProblem.Text = code == nameTaken ? KeywordsMgr.T("MSG_PLAYERINFO_REPEATED_NAME")
            : DataTableMgr.Instance.GetErrorTable(code)?.Description ?? KeywordsMgr.T("CAPTAIN_REFUSED");
        // It stands beside the name, where it stays.
        Refused.Say();
    }

    public override void ConnectionLost(int type)
    {
        base.ConnectionLost(type);
        Player.ResetNetState();
    }
}
