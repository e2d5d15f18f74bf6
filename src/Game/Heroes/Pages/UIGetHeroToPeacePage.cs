namespace Velmora.Game;

/// <summary>A hero who was aboard already has left souls instead. It goes on by itself: of ten bottles, several may bring one.</summary>
[Page(PAGE_ID_GET_HERO_TO_PEACE, "ui/fellow:GetHeroToPeace", Enter.Grow, Leave.Fade, IsTop = true)]
public sealed class UIGetHeroToPeacePage : UIDialogPage
{
    [Opened("HeroId")] readonly int HeroId;

    const float seen = 2;

    [Widget("ImgBlackBg/Item")] readonly Node item = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (HeroId == 0) Close();
    }

    protected override void FillContent()
    {
        base.FillContent();
        ItemCell.Fill(item, VirtualItem.Creator(HeroId + PlayerActorUtil.SoulOffset, (int)EItemType.SOUL, Intake.Stones(HeroId)),
            tap: OnClickBtnClose);
        Looks.Icon(item.Find<Picture>("ImgIcon"), HeroId);
        Show();
        Later(seen, OnClickBtnClose);
    }

    [Click("ImgBlackBg")]
    void OnClickBtnClose()
    {
        EventMgr.Raise(EID_HERO_PEACE, 0);
        Close();
    }
}
