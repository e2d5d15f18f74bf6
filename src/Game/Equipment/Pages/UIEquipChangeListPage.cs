namespace Velmora.Game;

/// <summary>
/// What a hero could wear in one place: first what suits him, whether it is there or not, then everything else that nobody wears.
/// </summary>
[Page(PID_EQUIP_CHANGE_LIST, "ui/equipment:EquipmentChangeUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIEquipChangeListPage : UIBasePage
{
    [Opened("equipID")] readonly EquipItemNew? worn;
    [Opened("equipKind")] readonly int mEquipKind;
    [Opened("fellowID")] readonly PlayerActor? openedHero;

    const string list = "GrpDetail/ScrollRectContent/VerticalContent/";

    [Widget("GrpDetail/NoEquipment")] readonly Node noEquipment = null!;
    [Widget(list + "ImgUnlockBG")] readonly Node lblRecommended = null!;
    [Widget(list + "ImgLockBG")] readonly Node lblOthers = null!;

    static EquipDataNew Store => Player.Equip;
    int mCombineEquipID;
    /// <summary>It may change while this page opens.</summary>
    long mCurrentEquipID => hero.EquipmentNew?.CurEquipItem.ElementAtOrDefault(mEquipKind - 1)?.EquipID ?? 0;
    PlayerActor hero = null!;
    Cells<EquipItemNew> cells = null!;
    // Working out what a piece would change takes a trial of the whole line-up.
    readonly Dictionary<EquipItemNew, int> changes = [];

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if ((openedHero ?? worn?.WearActor) is not { } found) { Close(); return; }
        hero = found;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<EquipItemNew>("GrpDetail/ScrollRectContent", piece => piece.EquipID != 0 ? piece.EquipID : -piece.ID, Fill);
        Listen(this, EID_FTEAM_EQUIPMENTSWITCH, e => { if (e.Code == 0) Close(); });
        Listen(this, EID_EQUIP_GET, OnMsgEquipGet);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillLists();
        Show();
    }

    void FillLists()
    {
        changes.Clear();
        var free = Store.GetClassifiedEquipItem(mEquipKind).Where(piece => !piece.IsEquipped)
            .OrderByDescending(piece => (piece.ExclusiveFellowID == hero.ID, piece.EquipQuality, piece.EquipFight)).ToList();
        noEquipment.Active = free.Count == 0;
        // Of each recommended kind the best one, or what it takes to make it.
        var recommended = (hero.GetRecommendEquipIDs(Store.GetEquipItemByEquipID(mCurrentEquipID)?.ID ?? 0, mEquipKind) ?? [])
            .ConvertAll(id => free.Find(piece => piece.ID == id) ?? new EquipItemNew(id, 0));
        cells.Show((recommended, lblRecommended), (free.Except(recommended), lblOthers));
    }

    void Fill(Cell cell, EquipItemNew piece)
    {
        var owned = piece.EquipID != 0;
        GearCell.Fill(cell["ImgEquipment"], piece);
        cell.Node.Find<Picture>("ImgEquipment/ImgIcon")?.Grey = !owned;
        // Made for this very hero.
        cell.Show("ImgEquipment/ImgCorner", piece.ExclusiveFellowID == hero.ID);
        cell.Text("LblName", piece.FullName);
        cell.Text("LblFight", owned ? KeywordsMgr.T("MSG_EQUIP_POWER").Fill(piece.EquipFight) : "");
        var scroll = owned ? 0 : piece.Pattern;
        var (held, needed) = (Player.Inventory.GetItemQuantity(scroll), DataTableMgr.Instance.GetEquipCombineNewTable(scroll)?.Cnt ?? 0);
        var change = owned ? Change(piece) : 0;
        cell.Text("Change", change != 0 ? Toned.Change(change) : owned ? ""
            : KeywordsMgr.T(scroll != 0 && held >= needed ? "MSG_INVENTORY_COMPOSE" : "MSG_INVENTORY_PATH"));
        cell.Show("SliderFellowStone", scroll != 0);
        cell.Node.Find<Slider>("SliderFellowStone")?.Value = needed == 0 ? 1 : Math.Min((float)held / needed, 1);
        cell.Text("SliderFellowStone/Amount", $"{held}/{needed}");
        cell.Tap(() =>
        {
            if (owned) Wear(piece);
            else if (scroll == 0) UITipsMgr.Instance.ShowFindPathDlg(piece.ID, true);
            else if (held < needed) UITipsMgr.Instance.ShowFindPathDlg(scroll, needed, true);
            else if (AskAndWait(() => Store.RequestEquipCombine(scroll)) == 0) mCombineEquipID = piece.ID;
        });
    }

    int Change(EquipItemNew piece) => changes.TryGetValue(piece, out var known) ? known
        : changes[piece] = Player.FightTeamData.GetFightChange(hero.ID, piece.EquipID, mCurrentEquipID);

    void Wear(EquipItemNew piece) => Ask(() => Player.FightTeamData.SwitchActorEquipment(hero.ID, piece.EquipID, mCurrentEquipID));

    void OnMsgEquipGet(CoreEvent e)
    {
        var made = mCombineEquipID;
        mCombineEquipID = 0;
        if (e.Code != 0) return;
        Refill(this, FillLists);
        if (made != 0) Pages.OpenPage(PAGE_ID_EQUIP_GET, new() { ["overlap"] = true, ["equipId"] = made });
    }
}
