namespace Velmora.Game;

/// <summary>
/// Chooses the gem of a hero in the line-up. The one with which he has a bond comes first, also while it still has to be found.
/// </summary>
[Page(PAGE_ID_CHANGE_GEM_LIST, "ui/treasure:TreasureSwitchUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIChangeGemListPage : UIBasePage
{
    [Opened("actorid")] readonly PlayerActor hero = null!;

    const string detail = "GrpDetail/", list = detail + "ScrollRectContent/VerticalContent/";

    [Widget(list + "ImgUnlockBG")] readonly Node recommended = null!;
    [Widget(list + "ImgLockBG")] readonly Node rest = null!;

    Cells<GemItem> cells = null!;
    int bond;
    bool ties;

    static FightTeamData Teams => Player.FightTeamData;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        bond = hero.FellowRelation?.CurRelationItems.LastOrDefault(
            item => VirtualItem.GetItemType(item.RelationItemID) == (int)EItemType.GEM)?.RelationItemID ?? 0;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<GemItem>(detail + "ScrollRectContent", gem => gem, Fill, "treasure");
        Refills(FillList, EID_GEM_FRAGMENT_GOT, EID_GEM_CONBINE_FRAGMENT);
        Listen(this, EID_EQUIP_GEM_SUCCESS, e => { if (e.Code == 0) Done(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (!Player.GemMgr.HasGotFragmentInfo) Ask(Player.GemMgr.RequestFragmentInfo);
        FillList();
        Show();
        EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
    }

    void FillList()
    {
        var free = Player.GemMgr.GetAllGemsNotWear();
        // Level -1 says that it has to be found first.
        var first = bond == 0 ? null : free.Find(gem => gem.ID == bond) ?? (hero.Gem?.ID == bond ? null : new GemItem(bond, -1, 0));
        cells.Show((first is null ? [] : [first], recommended),
            (free.Where(gem => gem != first).OrderByDescending(gem => gem.ID == bond), rest));
    }

    void Fill(Cell cell, GemItem gem)
    {
        var held = gem.GemID != 0;
        var stone = held ? gem : gem.At(0);
        ItemCell.Fill(cell["Item"], gem, "", held ? () => Choose(gem) : null);
        cell.Text("LblName", Quality.Coloured(gem));
        cell.Text("LblFight", stone.FightPower);
        cell.Show("ImgCorner", gem.ID == bond);
        var now = hero.CompareCombatPower;
        var then = Teams.Shown?.Try(() => { hero.EquipGem(stone); hero.DataDirty = true; }, () => hero.CompareCombatPower, hero) ?? now;
        cell.Text("Change", Toned.Change(then - now));
        var raised = PlayerActorUtil.GetAttrName(gem.MainAttrType);
        cell.Text("Raises", hero.Uses(gem.MainAttrType) ? raised : Toned.Short(KeywordsMgr.T("GEM_NOT_USED").Fill(raised), true));
        cell.Show("Raises", held);
        cell.Show("BtnWay", !held);
        FillParts(cell, gem, held);
        cell.Tap(() => { if (held) Choose(gem); });
    }

    /// <summary>One that is still to be found shows which of its parts are there. Six make it whole.</summary>
    void FillParts(Cell cell, GemItem gem, bool held)
    {
        cell.Show("Parts", !held);
        if (held) return;
        var parts = Player.GemMgr.GetFragment(gem.ID) ?? [];
        for (var place = 0; place < FragmentItem.Places; place++)
            cell.Show($"Parts/GrpPiece/Piece{place}", parts.Exists(part => part.Pos == place + 1));
        var whole = Player.GemMgr.CanCompoundFragment(gem.ID);
        cell.Text("BtnWay/Text", KeywordsMgr.T(whole ? "MSG_GEM_COMPOSE" : "MSG_INVENTORY_PATH"));
        Looks.Put(cell["BtnWay"]?.Get<Picture>(), "res/atlas_newcommon", whole ? "btn_yellow" : "btn_normal", null);
        cell.Tap("BtnWay", () =>
        {
            if (whole) Pages.OpenPage(PAGE_ID_SNATCH_FRAGMENT, new() { ["id"] = gem.ID });
            else UITipsMgr.Instance.ShowFindPathDlg(gem.ID, true);
        });
    }

    void Choose(GemItem gem)
    {
        // Another gem of the same kind leaves the bond as it was.
        var tie = gem.ID == bond && hero.Gem?.ID != bond;
        if (Ask(() => Teams.SwitchActorGem(hero.ID, gem.GemID, hero.Gem?.GemID ?? 0)) == RPCCallRecord.Sent) ties = tie;
    }

    void Done()
    {
        // Before this page closes: otherwise the line-up tells its gains below the news of the bond.
        if (ties)
            Pages.OpenWhenIdle(PAGE_ID_FELLOW_RELATION_ACTIVE,
                new() { ["overlap"] = true, ["relationItemID"] = bond, ["fellowID"] = hero.ID });
        Close();
    }

    public override void ConnectionLost(int type)
    {
        base.ConnectionLost(type);
        Teams.Requesting = false;
    }
}
