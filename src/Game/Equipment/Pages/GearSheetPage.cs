namespace Velmora.Game;

/// <summary>A page that tells all about one piece. The others of its set can be looked at too.</summary>
public abstract class GearSheetPage : UIBasePage
{
    [Widget("ImgFrame/GrpEquip/Light")] readonly Picture light = null!;
    [Widget("ImgFrame/GrpEquip/Name")] readonly Label lblName = null!;
    [Widget("ImgFrame/GrpEquip/EquipName")] readonly Label lblUser = null!;
    [Widget("ImgFrame/GrpEquip/ImgEquip")] readonly Picture picture = null!;
    [Widget("ImgFrame/GrpEquip/GrpStar")] readonly Node grpStar = null!;
    [Widget("ImgFrame/GrpEquip/SliderFellowStone")] readonly Slider parts = null!;
    [Widget("ImgFrame/GrpButton0")] readonly Node grpButton0 = null!;
    [Widget("ImgFrame/BtnWay")] readonly Node btnWay = null!;
    [Widget("ImgFrame/GrpEquip/Story")] readonly Label lblStory = null!;

    Cells<(int Place, GearSheet.Line Line)> lines = null!;
    Cells<int> members = null!;

    private protected EquipItemNew Piece { get; set; } = null!;
    /// <summary>The one with which the page has opened. Others of its set are looked at from there.</summary>
    EquipItemNew opened = null!;
    private protected PlayerActor? Hero { get; set; }
    /// <summary>Something can be done with the piece here.</summary>
    private protected virtual bool IsOwn => false;

    protected override void InitializePage()
    {
        base.InitializePage();
        opened = Piece;
        lines = Cells<(int Place, GearSheet.Line Line)>("ImgFrame/List", entry => entry.Place,
            (cell, entry) => GearSheet.Fill(cell, entry.Line));
        members = Cells<int>("ImgFrame/GrpEquip/Suit", id => id, (cell, id) =>
        {
            ItemCell.Fill(cell.Node, new EquipItemNew(id, 1), "", () => Look(id));
            var worn = Hero is null ? id == Piece.ID : Worn(id) is not null;
            cell.Node.Find<Picture>("ImgIcon")?.Grey = !worn;
            cell.Node.Find<Picture>("ImgFrame")?.Grey = !worn;
            // It lies in the bag, or somebody else wears it.
            cell.Show("ImgMarkSpecial", !worn && Hero is not null && Player.Equip.AllEquipItem.Exists(piece => piece.ID == id));
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillPiece();
        Show();
    }

    [Click("ImgFrame/BtnWay")] void OnClickShowPath() => UITipsMgr.Instance.ShowWayTo(Piece);

    private protected EquipItemNew? Worn(int id) => Array.Find(Hero?.EquipmentNew?.CurEquipItem ?? [], piece => piece?.ID == id);

    void Look(int id)
    {
        Piece = Worn(id) ?? (id == opened.ID ? opened : new EquipItemNew(id, 1));
        FillPiece();
    }

    private protected virtual void FillPiece()
    {
        light.Sprite = Sprites.Find($"glow_{Math.Min(Piece.Quality, 6)}");
        lblName.Text = Piece.FullName;
        lblUser.Text = Hero is { } hero && Worn(Piece.ID) == Piece
            ? KeywordsMgr.T("MSG_EQUIP_WEAR_USER").Fill("#F3C41FFF", hero.Name) : "";
        Looks.Put(picture, "res/bigequips", Piece.ImageName);
        Looks.Stars(grpStar, Piece.EnchantData.EnchantStar);
        lblStory.Text = Piece.Description;
        grpButton0.Active = IsOwn;

        // What is not there yet may be made of patterns. What another captain's hero wears has no number here.
        var scroll = Piece.Pattern;
        parts.Node.Active = btnWay.Active = Piece.EquipID == 0 && Worn(Piece.ID) != Piece && scroll != 0;
        if (parts.Node.Active)
        {
            var (held, needed) = (Player.Inventory.GetItemQuantity(scroll),
                DataTableMgr.Instance.GetEquipCombineNewTable(scroll)?.Cnt ?? 1);
            parts.Value = needed == 0 ? 1 : Math.Min((float)held / needed, 1);
            FillText(parts.Node, "Amount", $"{held}/{needed}");
        }
        lines.Show(GearSheet.Lines(Piece, Hero).Select((line, place) => (place, line)));
        members.Show(DataTableMgr.Instance.GetEquipGroupTable(Piece.GroupID)?.EquipGroupContain.Take(6) ?? []);
    }
}

/// <summary>What the tables say of a piece, or of the piece that a pattern belongs to.</summary>
[Page(PAGE_ID_PUBLIC_EQUIP_INFO, "ui/equipment:EquipmentInfoUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UITipsPublicEquipInfoPage : GearSheetPage
{
    [Opened("itemId")] readonly int id;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        var made = DataTableMgr.Instance.GetEquipCombineNewTable(id)?.CombineTargetID ?? id;
        if (DataTableMgr.Instance.GetEquipTable(made) is null) Close(); else Piece = new(made, 1);
    }

    [Click("ImgFrame/BtnClose")]
    void OnBtnCloseClick()
    {
        Close();
        UIMessage.Instance.BShowing = false;
    }
}

/// <summary>A piece that a hero wears, and what can be done with it.</summary>
[Page(PID_EQUIP_INFO_NEW, "ui/equipment:EquipmentInfoUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
[Page(PID_EQUIP_INFO, "ui/equipment:EquipmentInfoUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIEquipInfoNewPage : GearSheetPage
{
    [Opened("equip", "equipID")] readonly EquipItemNew piece = null!;
    [Opened("fellow")] readonly PlayerActor? fellow;
    [Opened("isOtherPlayer")] readonly bool mIsOtherPlayer;

    const int refine = 1, ofOneHero = 2;

    private protected override bool IsOwn => !mIsOtherPlayer && Worn(Piece.ID) == Piece;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        (Piece, Hero) = (piece, fellow ?? piece.WearActor);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_FTEAM_EQUIPMENTSWITCH, e => { if (e.Code == 0) Close(); });
    }

    private protected override void FillPiece()
    {
        base.FillPiece();
        if (!IsOwn) return;
        RedPointMgr.Put(Template.Find("ImgFrame/GrpButton0/BtnChange"), ERD_TEAM_FELLOW_EQUIP, Piece.EquipSeq, Piece.EquipQuality);
        RedPointMgr.Put(Template.Find("ImgFrame/GrpButton0/BtnIntensify"), ERD_EQUIP_ITEM_LIST, Piece.EquipID);
        RedPointMgr.Put(Template.Find("ImgFrame/GrpButton0/BtnIntensify0"), ERD_EQUIP_REFINE, Piece.EquipID);
        Template.Find("ImgFrame/GrpButton0/BtnIntensify/Lock")?.Active = !Player.FunctionOpen.CheckFunction(FunctionID.EquipUp);
        var refines = Piece.EquipQuality >= EquipItemNew.FirstRefinedQuality;
        if (Template.Find<Button>("ImgFrame/GrpButton0/BtnIntensify0") is { } button0)
            (button0.Interactable, button0.Node.Get<Picture>()!.Grey) = (refines, !refines);
    }

    [Click("ImgFrame/GrpButton0/BtnUnload")]
    void OnBtnOffEquip() => Ask(() => Player.FightTeamData.SwitchActorEquipment(Hero!.ID, 0, Piece.EquipID));
    [Click("ImgFrame/GrpButton0/BtnChange")]
    void OnBtnChangeEquip() =>
        Go(PID_EQUIP_CHANGE_LIST, new() { ["equipKind"] = Piece.EquipSeq, ["equipID"] = Piece.EquipID, ["fellowID"] = Hero!.ID });
    [Click("ImgFrame/GrpButton0/BtnIntensify")]
    void OnBtnEquipItemUp()
    {
        if (Pages.MayEnter(FunctionID.EquipUp)) Go(PID_EQUIP_DETAIL, new() { ["equipID"] = Piece.EquipID, ["openType"] = ofOneHero });
    }
    [Click("ImgFrame/GrpButton0/BtnIntensify0")]
    void OnBtnEquipRefine()
    {
        if (Pages.MayEnter(FunctionID.EquipRefine))
            Go(PID_EQUIP_DETAIL, new() { ["equipID"] = Piece.EquipID, ["openType"] = ofOneHero, ["openPart"] = refine });
    }

    void Go(int page, JsonValue with)
    {
        Close();
        Pages.OpenWhenIdle(page, with);
    }
}
