namespace Velmora.Game;

/// <summary>The smith's bench: one piece of equipment, everything that makes it better, and the other pieces beside it.</summary>
[Page(PID_EQUIP_DETAIL, "ui/equipment:EquipmentDetailUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIEquipDetailPage : UIBasePage
{
    [Opened("equipID")] readonly EquipItemNew? asked;
    [Opened("openPart")] readonly int openPart;
    [Opened("openType")] readonly int openType;

    public const int OpenTypeStrength = 0, OpenTypeIntensify = 1, OpenTypeBreakthrough = 2, OpenTypeEnchant = 3;
    const int ofOneHero = 2, firstBroken = 4, rare = 4;
    const string shine = "EFX_imgequipment_prefab";

    [Widget("TabAll/Tab{i}", Count = 4)] readonly Toggle[] mTogg = [];
    [Widget("GrpRight")] readonly Node grpRight = null!;
    [Widget("GrpMid/Light")] readonly Picture light = null!;
    [Widget("GrpMid/LblName")] readonly Label lblName = null!;
    [Widget("GrpMid/LblUser")] readonly Label lblUser = null!;
    [Widget("GrpMid/ImgEquipment")] readonly Picture mBigImage = null!;
    [Widget("GrpMid/GrpStar")] readonly Node grpStar = null!;
    [Widget("GrpMid/ImgBGFight/Text")] readonly Label lblFight = null!;
    [Widget("GrpMid/GrpInfo/BtnProtect/Text")] readonly Label lblProtect = null!;

    static EquipDataNew Store => Player.Equip;
    Cells<EquipItemNew> mEquipListScrollRect = null!;
    List<EquipItemNew> mEquipList = [];
    Tabs tabs = null!;

    /// <summary>The piece on the bench.</summary>
    public EquipItemNew Piece { get; private set; } = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        Store.SortAllEquipItem();
        mEquipList = openType == ofOneHero && asked?.WearActor?.EquipmentNew is { } worn
            ? [.. worn.CurEquipItem.OfType<EquipItemNew>()] : [.. Store.AllEquipItem];
        if ((asked ?? mEquipList.FirstOrDefault()) is { } piece) { Piece = piece; return; }
        Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_NOTHING_TO_IMPROVE"));
        Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        mEquipListScrollRect = Cells<EquipItemNew>("ImgFrame/ScrollRectContent", piece => piece.EquipID, (cell, piece) =>
        {
            GearCell.Fill(cell.Node, piece, () => Choose(piece));
            cell.Show("ImgLight", piece == Piece);
            cell.Mark(ERD_EQUIP_ITEM_LIST, piece.EquipID);
        });
        tabs = new(this, grpRight, (mTogg[0], new StrengthPart(this)),
            (mTogg[1], new RefinePart(this)), (mTogg[2], new BreakthroughPart(this)),
            (mTogg[3], new EnchantPart(this))) { Allows = tab => Refusal(tab) is not { } why || Refused(why) };
        PrepareChange();
        Refills(FillCurrentEquipInfo, EID_UI_REFRESH, EID_UI_INVENTORY_REFRESH, EID_EQUIP_CHANGE_LOCK,
            EID_EQUIP_BREAKTHROUGH_CONSUME_CHANGE, EID_EQUIP_ENCHANT_REFRESH);
        Listen(this, EID_EQUIP_LEVEL_UP, e => OnGrown(e, "MSG_EQUIP_STRENGTH_SUCCESS"));
        Listen(this, EID_EQUIP_REFINE_UP, e => OnGrown(e, "MSG_EQUIP_REFINE_SUCCESS"));
        Listen(this, EID_EQUIP_BREAKTHROUGHT_UP, e => OnGrown(e, "MSG_EQUIP_BROKEN_THROUGH"));
        Listen(this, EID_EQUIP_ENCHANT_SUCCESS, e => OnGrown(e, "MSG_EQUIP_ENCHANTED"));
        // Whoever has taken it off is somewhere else.
        Listen(this, EID_FTEAM_EQUIPMENTSWITCH, e => { if (e.Code == 0) Close(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Show();
        FillCurrentEquipInfo();
        mEquipListScrollRect.ScrollTo(Piece.EquipID);
        tabs.Open(Math.Clamp(openPart, OpenTypeStrength, OpenTypeEnchant));
    }

    void Choose(EquipItemNew piece)
    {
        Piece.EnchantData.ChooseCrystal = null;
        Piece = piece;
        // It tells of the other one.
        grpChange.Active = false;
        // What cannot be done with this one gives way to the first tab.
        if (Refusal(tabs.Current) is { } why) { Refused(why); tabs.Open(OpenTypeStrength); }
        FillCurrentEquipInfo();
    }

    /// <summary>Everything that is shown of the piece. Others may have been used up meanwhile.</summary>
    internal void FillCurrentEquipInfo()
    {
        mEquipList.RemoveAll(piece => Store.GetEquipItemByEquipID(piece.EquipID) is null);
        if (mEquipList.Count == 0) { Close(); return; }
        if (!mEquipList.Contains(Piece))
        {
            Piece = mEquipList[0];
            if (Refusal(tabs.Current) is not null) tabs.Open(OpenTypeStrength);
        }
        Piece.IsNew = false;
        mEquipListScrollRect.Show(mEquipList);
        lblName.Text = Piece.FullName;
        lblUser.Text = Piece.WearActor is { } hero ? KeywordsMgr.T("MSG_EQUIP_WEAR_USER").Fill("#F3C41FFF", hero.Name)
            : Piece.ExclusiveFellowID != 0
            ? KeywordsMgr.T("MSG_EQUIP_INFO_EXCLUSIVE") + PlayerActorUtil.GetRoleName(Piece.ExclusiveFellowID) : "";
        lblFight.Text = KeywordsMgr.T("MSG_EQUIP_POWER").Fill(Piece.EquipFight);
        light.Sprite = Sprites.Find($"halo_{Math.Min(Piece.Quality, 6)}");
        Looks.Put(mBigImage, "res/bigequips", Piece.ImageName);
        Looks.Stars(grpStar, Piece.EnchantData.EnchantStar);
        if (Piece.Quality > rare) ShowEffect(shine, light.Node); else light.Node.Find(shine)?.Active = false;
        mTogg[OpenTypeIntensify].Node.Find("ImgLockBlack")?.Active = !Player.FunctionOpen.CheckFunction(FunctionID.EquipRefine);
        lblProtect.Text = KeywordsMgr.T(Piece.LockState ? "MSG_EQUIP_UNLOCK" : "MSG_EQUIP_LOCK");
        foreach (var (tab, mark) in new[] { ERD_EQUIP_STRENGTH, ERD_EQUIP_REFINE, ERD_EQUIP_BREAKTHROUGH, ERD_EQUIP_ENCHANT }.Index())
            RedPointMgr.Put(mTogg[tab].Node, mark, Piece.EquipID);
        tabs.Panel?.Refresh();
    }

    /// <summary>Why a tab is closed for the piece; null when it is open.</summary>
    string? Refusal(int tab)
    {
        switch (tab)
        {
            case OpenTypeIntensify when !Player.FunctionOpen.CheckFunction(FunctionID.EquipRefine):
                return Player.FunctionOpen.FunctionSpecUnLockDes(FunctionID.EquipRefine);
            case OpenTypeIntensify:
                return Piece.EquipQuality < EquipItemNew.FirstRefinedQuality ? KeywordsMgr.T("MSG_EQUIP_REFINE_NEED_QUALITY") : null;
            case OpenTypeBreakthrough when Piece.QualityForBreakthough < firstBroken:
                return KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH_QUALITY");
            case OpenTypeBreakthrough:
                return Piece.Progress.Breakthroughs?[1] is { } first && Piece.EquipRefineCount < first.EquipEnchantLevel
                    ? KeywordsMgr.T("MSG_EQUIP_BREAKTHOUGH_OPEN_FUNCTION").Fill(first.EquipEnchantLevel) : null;
            case OpenTypeEnchant when Piece.QualityForBreakthough < firstBroken: return KeywordsMgr.T("MSG_EQUIP_ENCHANT_QUALITY");
            case OpenTypeEnchant:
                return Piece.EnchantData.CurrentCanEnchantCount < 1 ? KeywordsMgr.T("MSG_EQUIP_ENCHANT_OPEN_FUNCTION") : null;
            default: return null;
        }
    }
    static bool Refused(string why)
    {
        Pages.MessagePopUp(why);
        return false;
    }

    /// <summary>Everything about the piece and its set, without the ways back to here.</summary>
    [Click("GrpMid/GrpInfo/BtnInfo")]
    void OnBtnInfo() => Pages.OpenOverlapPage(PID_EQUIP_INFO_NEW,
        new() { ["equip"] = JsonValue.Live(Piece), ["fellow"] = JsonValue.Live(Piece.WearActor), ["isOtherPlayer"] = true });
    [Click("GrpMid/GrpInfo/BtnProtect")]
    void OnBtnClickChangeLock() => Ask(() => Store.RequestEquipItemLock(Piece.EquipID, Piece.LockState ? 0 : 1));
    [Click("GrpMid/GrpInfo/BtnFurnace")] void OnClickFurnace() => Pages.OpenPage(PID_EQUIP_LIST);
}
