namespace Velmora.Game;

/// <summary>Asks before the captain's hat goes to somebody else, or the captain leaves the line-up.</summary>
[Page(PAG_ID_EXCHANGE_CAPTAIN, "ui/dungeon:ChangeCaptainUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UICaptainExchangePage : UIBasePage
{
    [Opened("previd")] readonly int previd;
    [Opened("curid")] readonly int curid;
    [Opened("setcaptain")] readonly bool setcaptain;

    const string frame = "ImgFrame/";

    int leaves, comes;
    /// <summary>Both stay in the line-up.</summary>
    bool setCaptain;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        (leaves, comes, setCaptain) = (previd, curid,
            setcaptain);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_FTEAM_FELLOWSWITCH, e => { if (e.Text.StartsWith("0|", StringComparison.Ordinal)) Close(); });
        Listen(this, EID_FTEAM_SETCAPTAIN, e => { if (e.Code == 0) Close(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        var roster = Player.FellowInventory;
        var next = roster.GetFellow(comes);
        HeroCard.Fill(FindElementGo(Template, frame + "GrpUp/ImgFellowBefore/GrpFellow"), roster.GetFellow(leaves));
        HeroCard.Fill(FindElementGo(Template, frame + "GrpUp/ImgFellowAfter/GrpFellow"), next);
        FillSkill(next is not null && EnumInfo.PlayerActorRoleMarkInfo.GreaterThanA(next.RoleMarkStr) ? next.UltraSkill : null);
        Show();
    }

    void FillSkill(BaseSkill? skill)
    {
        Template.Find(frame + "GrpSSkill")?.Active = skill is not null;
        Template.Find(frame + "GrpOff")?.Active = skill is null;
        FillText(Template, frame + "Tip1", skill is null ? $"<color=#e12a03>{KeywordsMgr.T("MSG_BUILDTEAM_DOWN_CAPTAIN")}</color>"
            : $"<color=#FBDB54FF>{KeywordsMgr.T("MSG_BUILDTEAM_CHANGE_CAPTAIN")}</color>");
        if (skill is null || Template.Find(frame + "GrpSSkill") is not { } panel) return;
        var data = skill.SkillDataInfo;
        UIUtility.FillSkill(skill, panel.Find<Picture>("Skill/ImgSkill"));
        UIUtility.FillTarget(panel.Find<Label>("LblTarget"), data);
        FillText(panel, "LblType", SkillPart.GetDamageString(skill));
        FillText(panel, "LblName", skill.SkillName);
        FillText(panel, "Skill/LblLevel", $"Lv.{skill.Level}");
        FillText(panel, "LblDescribe", data.skillDesc);
        FillText(panel, "LblEffect", $"{KeywordsMgr.T("MSG_FELLOW_SKILL_SPE_DES")}: {data.skillSpeDes}");
    }

    [Click(frame + "GrpDown/BtnOK")]
    void OnClickCommit() => Ask(() =>
    {
        if (setCaptain) Player.FightTeamData.SetCaptain(comes); else Player.FightTeamData.SwitchTeamMember(comes, leaves);
    });

    public override void ConnectionLost(int type)
    {
        base.ConnectionLost(type);
        Player.FightTeamData.Requesting = false;
    }
}
