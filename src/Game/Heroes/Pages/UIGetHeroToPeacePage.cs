namespace Velmora.Game;

/// <summary>A hero who was aboard already has left souls instead.</summary>
[Page(PAGE_ID_GET_HERO_TO_PEACE, "ui/fellow:GetHeroToPeace", Enter.Grow, Leave.Fade, IsTop = true)]
public sealed class UIGetHeroToPeacePage : UIDialogPage
{
    [Opened("HeroId")] readonly int HeroId;

    [Widget("ImgBlackBg/Item")] readonly Node item = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (HeroId == 0) Close();
    }

    protected override void FillContent()
    {
        base.FillContent();
        ItemCell.Fill(item, VirtualItem.Creator(HeroId + PlayerActorUtil.SoulOffset, (int)EItemType.SOUL, Intake.Stones(HeroId)), tap: OnClickBtnClose);
        Looks.Icon(item.Find<Picture>("ImgIcon"), HeroId);
        Show();
    }

    [Click("ImgBlackBg")]
    void OnClickBtnClose()
    {
        EventMgr.Raise(EID_HERO_PEACE, 0);
        Close();
    }
}
