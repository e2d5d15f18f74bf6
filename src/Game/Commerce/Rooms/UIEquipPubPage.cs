/*
 * Supplies RoomPage with what is particular to the equipment lottery: its data, its neighbouring
 * pages, the featured pieces and how one of them is drawn. The featured list is fetched before the
 * base class sets up the page.
 */
namespace Velmora.Game;

/// <summary>The Pattern Room: a sheet hangs on the wall.</summary>
[Page(PAGE_ID_EQUIP_LOTTERY_PAGE, "ui/pages:EquipPubUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIEquipPubPage : RoomPage
{
    const int rare = 4;
    List<EquipItemNew> mHotEquips = [];

    protected override RoomLotteryData Data => Player.EquipLottery;
    protected override (int, int) Beside => (PAGE_ID_EQUIP_LOTTERY_BAR_VIEW, PAGE_ID_EQUIP_LOTTERY_S_FELLOW_REWARD);
    protected override IReadOnlyList<VirtualItem> Featured => mHotEquips;

    protected override bool ShowsPieces => true;

    protected override void InitializePage()
    {
        // Featured returns this field, so it has to be set before the base initialization, which
        // would otherwise find the empty list.
        mHotEquips = Player.EquipLottery.HotEquips;
        base.InitializePage();
    }

    protected override void FillGrpInfo(VirtualItem shown)
    {
        // An owner id of 0 means the piece belongs to nobody in particular, so its name gets no
        // prefix.
        var owner = ((EquipItemNew)shown).ExclusiveFellowID == 0 ? "" : $"{KeywordsMgr.T("MSG_EXCLUSIVE")}: ";
        FillText(Template, "GrpMid/GrpInfo/GrpName/Text", owner + Quality.Coloured(shown));
        FillText(Template, "GrpMid/HeroImg/LblFront", KeywordsMgr.T("MSG_EQUIP_PUB_FRONT").Fill(Gift));
    }

    protected override void Present(VirtualItem? shown)
    {
        var sheet = Template.Find("GrpMid/BigImage/ImgEquipment");
        // Null or another kind of item leaves the picture as it was.
        if (shown is not EquipItemNew piece || sheet is null) return;
        Looks.Put(sheet.Get<Picture>(), "res/bigequips", piece.ImageName);
        // It would hide what it shines on.
        if (piece.Quality > rare) ShowEffect("EFX_imgequipment_prefab", sheet, 0.8f);
    }
}
