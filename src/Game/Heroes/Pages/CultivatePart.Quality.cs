namespace Velmora.Game;

partial class CultivatePart
{
    readonly QualityUpPanel result = new(page);

    void FillQuality()
    {
        var most = Hero.Quality >= EnumInfo.PlayerActorQualityInfo.GetMaxFellowQuality(Hero);
        Show("GrpDown/Max", most);
        Show("GrpDown/NoMax", !most);
        if (most) return;
        var step = Hero.QualityData;
        var young = Hero.Level < step.LevelLimit;
        materials.Show(step.Materials);
        Price("GrpDown/NoMax/BtnGo", step.MoneyCost);
        Show("GrpDown/NoMax/BtnGo", !young);
        Show("GrpDown/NoMax/BtnNo", young);
        Glow("GrpDown/NoMax/BtnGo", Hero.CanQualityUp);
        Text("GrpDown/NoMax/BtnNo/Text", KeywordsMgr.T("MSG_FELLOW_LEVEL_NEED").Fill(step.LevelLimit));
    }

    [Click("GrpDown/NoMax/BtnGo")]
    void OnClickQualityUp()
    {
        if (Page.mbDoingAnim || !Hero.CanRequestQualityUp()) return;
        // The server has to know the level that the last tales have brought.
        tales.Flush();
        Page.Remember();
        Page.AskAndWait(Hero.RequestQualityUp);
    }

    void OnQualityUpEvt(CoreEvent e)
    {
        if (e.Code != 0) return;
        Page.FillAll();
        if (Page.before?.Hero != Hero) return;
        Page.ShowAttrChange();
        Page.Celebrate("FX_CultivatePart_prefab", Page.Figure, 0.8f, result);
    }
}

/// <summary>A hero before and after he has risen to a quality, and the skill that awakes with it.</summary>
[Template("ui/fellow:QualityUpUIPage")]
sealed class QualityUpPanel(UIFellowAttrPage page) : HeroPart(page)
{
    protected override void Fill()
    {
        Lift();
        FillQualityUpFellow("ImgFrame/Before", Hero.Quality - 1);
        FillQualityUpFellow("ImgFrame/After", Hero.Quality);
        Values("ImgFrame/GrpAttribute", _ => "", id => $"+{Page.before?.GetDeltaAttr(id)}");
        var skill = Hero.Quality switch
        {
            EnumInfo.PlayerActorSkillInfo.Skill1OpenQuality => Hero.GetSkill(1),
            EnumInfo.PlayerActorSkillInfo.Skill2OpenQuality => Hero.GetSkill(2),
            _ => null,
        };
        Show("ImgFrame/GrpSkill", skill is not null);
        Body!.Find("ImgFrame")!.NeedBox().Size = new(720, skill is null ? 480 : 560);
        UIUtility.FillSkill(skill, Body!.Find<Picture>("ImgFrame/GrpSkill/Picture/ImgSkill"));
        Text("ImgFrame/GrpSkill/Name", skill?.SkillName);
    }

    void FillQualityUpFellow(string path, int quality)
    {
        var card = Body!.Find(path);
        HeroCard.Fill(card, HeroLook.Of(Hero.ID, quality, Hero.Star, Hero.Level), tap: Hide);
        Text(path + "/LblName", UIUtility.GetQualityName(Hero.Name, quality));
    }

    [Click("BtnClose")] void OnClickCloseQualityUpPage() => Hide();
}
