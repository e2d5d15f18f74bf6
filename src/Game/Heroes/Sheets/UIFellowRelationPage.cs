namespace Velmora.Game;

/// <summary>Who belongs with whom: all bonds of one hero, and the place where they are tied.</summary>
[Page(PAGE_ID_FELLOW_RELATION, "ui/fellow:FellowRelationUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIFellowRelationPage : UIBasePage
{
    [Opened("fellow")] readonly PlayerActor? fellow;
    [Opened("ID")] readonly int openedId;

    const string left = "ImgFrame/GrpLeft/";

    [Widget("ImgFrame/GrpDown/Four")] readonly Node four = null!;
    [Widget("ImgFrame/GrpDown/Six")] readonly Node six = null!;

    Cells<RelationItem> bonds = null!;
    PlayerActor mCurActor = null!;
    bool mIsOtherPlayer, mIsOpenActivePage;
    int mActiveID;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        var stranger = fellow;
        mIsOtherPlayer = stranger is not null;
        var id = openedId;
        if (stranger is null && DataTableMgr.Instance.GetRoleTable(id) is null) { Close(); return; }
        mCurActor = stranger ?? BondLook.Hero(id);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        bonds = Cells<RelationItem>("ImgFrame/GrpRight/Mask/List", bond => bond.RelationItemID, FillRelation);
        Listen(this, EID_FELLOW_RELATION_ACTIVE_SUCCESS, OnRequestActiveRelation);
        Listen(this, EID_FELLOW_RELATION_ACTIVE_CLOSE, _ => mIsOpenActivePage = false);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillAll();
        Show();
    }

    void FillAll()
    {
        bonds.Show(mCurActor.FellowRelation?.CurRelationItems ?? []);
        UIUtility.FillFellowMark(mCurActor, Template.Find<Picture>(left + "SAB"));
        UIUtility.FillGetFellowScrollPaintByFellow(Template.Find<Picture>(left + "HeroPaint"), mCurActor);
        UIUtility.FillFellowName(mCurActor, Template.Find<Label>(left + "Name"));
        var extras = mCurActor.FellowRelation?.ExtraRelationAttribute.Values.ToArray() ?? [];
        FillExtra(four, extras.ElementAtOrDefault(0));
        FillExtra(six, extras.ElementAtOrDefault(1));
    }

    void FillExtra(Node row, RelationAttributeItem? extra)
    {
        row.Active = extra is not null;
        if (extra is null) return;
        var holds = extra.CheckCondition();
        foreach (var (part, on) in (ReadOnlySpan<(string, bool)>)[("On", holds), ("Off", !holds)])
        {
            row.Find(part)?.Active = on;
            FillText(row, part, $"{KeywordsMgr.T("MSG_RELATION_COUNT").Fill(extra.ConditionValue)}: {BondLook.Gives(extra)}");
        }
        row.Find<Picture>("Image")?.Grey = !holds;
    }

    void FillRelation(Cell cell, RelationItem bond)
    {
        if (mIsOtherPlayer) SetRemote(bond);
        var (tied, ready) = (bond.IsActivated, bond.IsCanActivated && !bond.IsActivated);
        var stars = bond.IsCanActivated && bond.AllRelationAttribute.Count > 1 ? bond.CurrentRelationAttribute?.Star ?? 0 : 0;
        cell.Show("GrpStarBG", stars > 0);
        cell.Show("GrpStar", stars > 0);
        Looks.Stars(cell["GrpStar"]?.Children.ToArray() ?? [], stars, "ui/fellowstar", "Fellow_star0");

        BondLook.Plate(this, cell["GrpName"], bond);
        BondLook.Partner(cell.Node, bond, () => OnClickIcon(cell.Node, bond.RelationItemID));
        BondLook.Rope(cell["Lock"]?.Get<Picture>(), tied);
        cell.Show("Unlock", !tied && (mIsOtherPlayer || !ready));
        cell.Show("On", ready && !mIsOtherPlayer);
        cell.Tap("On", () => OnClickActiveRelation(bond));
        var (up, down) = BondLook.Tell(bond);
        cell.Text("LblUp", up);
        cell.Text("LblDown", down);
        cell.Show("ImgOn", !tied && Waits(bond));
    }

    /// <summary>Of a stranger's bonds we know what his harbour tells. One with a gem takes that he wears it.</summary>
    void SetRemote(RelationItem bond)
    {
        if (mCurActor.RemoteRelationFellowInfo?.Exists(known => known is [var id, _, ..] && id == bond.RelationItemID) != true) return;
        bond.IsCanActivated = VirtualItem.GetItemType(bond.RelationItemID) != (int)EItemType.GEM
            || mCurActor.Gem?.ID == bond.RelationItemID;
    }

    /// <summary>The gem lies in the bag, or is worn by somebody to whom it means nothing.</summary>
    bool Waits(RelationItem bond) => !mIsOtherPlayer && VirtualItem.GetItemType(bond.RelationItemID) == (int)EItemType.GEM
        && Player.GemMgr.AllGems.Exists(gem =>
        gem.ID == bond.RelationItemID
            && Player.FellowInventory.GetFellow(gem.WearFellow)?.FellowRelation?.GetRelationItemById(gem.ID) is null);

    void OnClickActiveRelation(RelationItem bond)
    {
        mActiveID = bond.RelationItemID;
        AskAndWait(bond.RequestActiveRelation);
    }

    /// <summary>Bonds with gems and ships tie themselves; only what was tied here is celebrated.</summary>
    void OnRequestActiveRelation(CoreEvent e)
    {
        if (e.Code != 0) return;
        Refill(this, FillAll);
        EventMgr.Raise(EID_SHIP_INFO_REFRESH, 0);
        if (mIsOpenActivePage || mActiveID == 0) return;
        mIsOpenActivePage = Pages.OpenOverlapPage(PAGE_ID_FELLOW_RELATION_ACTIVE,
            new() { ["relationItemID"] = mActiveID, ["fellowID"] = mCurActor.ID }) is not null;
        mActiveID = 0;
    }

    void OnClickIcon(Node icon, int id)
    {
        if (mIsOtherPlayer) return;
        switch ((EItemType)VirtualItem.GetItemType(id))
        {
            case EItemType.FELLOW when Player.FellowInventory.ContainsID(id):
                Pages.OpenOverlapPage(PAGE_ID_PUBLIC_FELLOW_INFO, new() { ["ID"] = id }); break;
            case EItemType.FELLOW:
                UITipsMgr.Instance.ShowFindPathDlg(id + PlayerActorUtil.SoulOffset, PlayerActorUtil.GetSoulToFellow(id), true); break;
            case EItemType.GEM when Player.GemMgr.GetGemById(id).Count == 0: UITipsMgr.Instance.ShowFindPathDlg(id, true); break;
            case EItemType.SHIP when Player.Ship.GetShipItemByItemID(id) is { IsUnLock: false, CanUnLock: true }:
                Pages.OpenPage(PID_SHIP_DETAIL, new() { ["shipItemID"] = id }); break;
            case EItemType.SHIP when Player.Ship.GetShipItemByItemID(id) is { IsUnLock: false } ship:
                // Timber brings only those home who ask for it.
                if (ship.ConditionItems.Count == 0) Pages.MessagePopUp(ship.UnLockConditon);
                else UITipsMgr.Instance.ShowFindPathDlg(id + ShipItem.Pieces, ship.SoulMax?.Count ?? 0, true);
                break;
            default: UIMessage.Instance.ShowDetailInfoByID(id, icon); break;
        }
    }

    [Click("ImgFrame/BtnClose")] void OnClickClose() => Close();
}
