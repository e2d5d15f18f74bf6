namespace Velmora.Game;

/// <summary>
/// The cabinet of gems: the player's own, and below them those that nobody has brought home yet. Some can be melted here.
/// </summary>
[Page(PAGE_ID_GEMLIST, "ui/treasure:TreasureListUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIGemListPage : UIBasePage
{
    [Opened("openPart")] readonly int openPart = OPEN_LIST;
    [Opened("fromInventory")] readonly bool mIsFromInventory;

    const int OPEN_LIST = 0, OPEN_RESOLVE = 1;
    const string middle = "AnimeMidRect/";

    [Widget(middle + "ScrollRectContent/VerticalContent/ImgLockBG")] readonly Node others = null!;
    [Widget(middle + "Amount/Amount")] readonly Label lblAmount = null!;
    [Widget(middle + "GrpList")] readonly Node grpList = null!;
    [Widget(middle + "GrpBtn")] readonly Node grpMelt = null!;
    [Widget("GrpEmpty")] readonly Node grpEmpty = null!;

    static GemData Store => Player.GemMgr;
    Cells<GemItem> gems = null!;
    int mCurrentType;
    bool Melting => mCurrentType != OPEN_LIST;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mCurrentType = openPart;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        gems = Cells<GemItem>(middle + "ScrollRectContent", gem => gem, Fill, "gem");
        PrepareMelting();
        SetButtonEventListener(backBtn, OnClickClose);
        Refills(FillAllGemInfo, EID_GEM_FRAGMENT_GOT, EID_GEM_CONBINE_FRAGMENT, EID_GEM_LIST_GOT);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Store.RequestGemInfo();
        Ask(Store.RequestFragmentInfo);
        FillAllGemInfo();
        Show();
    }

    void FillAllGemInfo()
    {
        (grpList.Active, grpMelt.Active) = (!Melting, Melting);
        var held = Melting ? MeltOrder() : Store.AllGems;
        mMeltList.RemoveAll(gem => !held.Contains(gem));
        gems.Show((held, null), (Melting ? [] : Store.AllGemGuide, others));
        grpEmpty.Active = gems.Items.Count == 0;
        lblAmount.Text = $"{held.Count}/{GemData.GEM_MAX_NUM}";
        RedPointMgr.Put(grpList.Find("BtnBox"), ERD_SHOP_GEM_BOX);
        FillChoice();
    }

    void Fill(Cell cell, GemItem gem)
    {
        var held = gem.GemID != 0;
        var locked = Melting && IsLocked(gem);
        ItemCell.Fill(cell["ImgEquipment"], gem, "", () => OnClickGem(gem));
        foreach (var part in (string[])["ImgIcon", "ImgFrame"]) cell["ImgEquipment/" + part]?.Get<Picture>()?.Grey = !held;
        cell.Show("ImgEquipment/ImgBar", gem.Equiped);
        cell.Text("ImgBG/LblName", Quality.Coloured(gem));
        cell.Show("ImgBG/LblUser", gem.Equiped);
        cell.Text("ImgBG/LblUser", KeywordsMgr.T("MSG_BADGE_EQUIP_BY").Fill(PlayerActorUtil.GetRoleName(gem.WearFellow)));
        cell.Text("Power/LblFight", gem.FightPower);
        cell.Show("New", !Melting && gem.IsNew);
        cell.Show("BtnChoose", Melting && !locked);
        cell.Show("BtnChoose/Nike", mMeltList.Contains(gem));
        cell.Show("ImgLock", locked);
        cell.Mark(ERD_TREASURE_LIST_GREW, gem.GemID);
        cell.Tap("BtnChoose", () => OnClickGem(gem));
        cell.Tap(() => OnClickGem(gem));
    }

    void OnClickGem(GemItem gem)
    {
        if (Melting) Choose(gem);
        else if (gem.GemID == 0) UIMessage.Instance.ShowDetailInfoByID(gem.ID, null);
        else Pages.OpenPage(PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = gem.GemID });
    }

    [Click(middle + "GrpList/BtnBox")] void OnClickBox() => Pages.OpenOverlapPage(PAGE_ID_TREASURE_VIEW);
    [Click(middle + "GrpList/BtnResolve")] void OnClickInherit() => Turn(OPEN_RESOLVE);

    void Turn(int type)
    {
        mCurrentType = type;
        OnClickReturnList();
    }

    /// <summary>From the furnace the way leads back to the cabinet, unless the player came from his bag.</summary>
    void OnClickClose() { if (Melting && !mIsFromInventory) Turn(OPEN_LIST); else Close(); }

    public override void ConnectionLost(int type)
    {
        base.ConnectionLost(type);
        Store.IsRequesting = false;
    }
}
