/*
 * Shows a hero by ID, owned or not: portrait and souls on the left, attributes, skills, story,
 * gear and bonds on the right. InitOpenParam chooses the hero and, for one not owned, the list
 * through which the arrows lead. FillAll draws both halves from mCurActor; Turn moves mIndex and
 * mCurActor together and draws again. The two must keep matching, because mIndex decides which
 * arrows show and where the next step lands.
 */
namespace Velmora.Game;

/// <summary>Anybody at all, as the crew book knows him. Among those who aren't aboard yet the arrows turn the pages.</summary>
[Page(PAGE_ID_PUBLIC_FELLOW_INFO, "ui/commprefab:PublicFellowInfoUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIPublicFellowInfoPage : UIBasePage
{
    [Opened("ID")] readonly int openedId;
    [Opened("hideFindWay")] readonly bool hideFindWay;
    /// <summary>
    /// Besides hiding the arrows it keeps InitOpenParam from looking for the player's own hero, so
    /// a newly created one is shown even if he is owned.
    /// </summary>
    [Opened("hideArrow")] readonly bool alone;

    const string left = "ImgFrame/GrpLeft", list = "ImgFrame/GrpRight/Mask/List";
    /// <summary>
    /// Both the place of the ultimate and the number of skills before it: places 0 to 2 are the
    /// others.
    /// </summary>
    const int ultimate = 3;
    // How wide the words below the keepsakes may be.
    const int line = 454, besideWay = 250;

    [Widget(left)] readonly Node grpLeft = null!;
    [Widget(list)] readonly Node grpList = null!;
    [Widget(list + "/GrpAttribute")] readonly Node mGrpAttribute = null!;
    [Widget(list + "/GrpAttributeDetail")] readonly Node mGrpAttributeDetail = null!;
    [Widget(left + "/SliderFellowStone")] readonly Slider souls = null!;
    [Widget("ImgFrame/Arrow/Left")] readonly Node mArrowLeft = null!;
    [Widget("ImgFrame/Arrow/Right")] readonly Node mArrowRight = null!;

    static FellowData Roster => Player.FellowInventory;
    Cells<RelationItem> bonds = null!;
    List<PlayerActor> mPlayers = [];
    PlayerActor mCurActor = null!;
    int mIndex;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        var id = openedId;
        // An ID without a row in the role table closes the page before a hero is created;
        // mCurActor stays unset then.
        if (DataTableMgr.Instance.GetRoleTable(id) is null) { Close(); return; }
        var own = alone ? null : Roster.GetFellow(id);
        mCurActor = own ?? PlayerActor.CreatePlayerActor(id);
        mPlayers = alone || own is not null ? [] : [.. Roster.GetAllFellowNotHave(0)];
        mIndex = mPlayers.FindIndex(hero => hero.ID == id);
        // An empty list gives -1 as well. Emptying a list that lacks the hero keeps Turn(1) from
        // stepping from -1 to its first entry.
        if (mIndex < 0) mPlayers = [];
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        bonds = Cells<RelationItem>(list + "/GrpRelation/GrpKind", bond => bond.RelationItemID, (cell, bond) =>
        {
            BondLook.Plate(this, cell["GrpName"], bond);
            BondLook.Partner(cell.Node, bond, () => OnClickIcon(bond.RelationItemID, cell.Node));
            var (up, down) = BondLook.Tell(bond);
            cell.Text("LblUp", up);
            cell.Text("LblDown", down);
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillAll();
        Show();
    }

    void FillAll()
    {
        FillLeftInfo();
        FillRightInfo();
        // Of three heroes, index 0 shows only the right arrow, 1 both and 2 only the left; -1
        // shows neither.
        mArrowLeft.Active = mIndex > 0;
        mArrowRight.Active = mIndex >= 0 && mIndex < mPlayers.Count - 1;
    }

    void FillLeftInfo()
    {
        UIUtility.FillFellowMark(mCurActor, grpLeft.Find<Picture>("SAB"));
        HeroSheet.Traits(grpLeft, mCurActor, "ImgKind1", "ImgKind1/LblKind", "ImgKind2", "ImgKind2/LblKind");
        UIUtility.FillGetFellowScrollPaintByFellow(grpLeft.Find<Picture>("HeroPaint"), mCurActor);
        HeroSheet.Name(grpLeft.Find<Label>("Name"), mCurActor);

        // Whoever is aboard already gathers for the next star.
        var (held, needed, aboard) = (Held, Needed, Roster.ContainsID(mCurActor.ID));
        // The way to more souls is offered for an owned hero even when he has enough, for others
        // only while some are short, and not at all under hideFindWay.
        var leads = !hideFindWay && (aboard || held < needed);
        grpLeft.Find("BtnWay")?.Active = leads;
        grpLeft.Find("LblUse")?.NeedBox().Width = leads ? besideWay : line;
        // A need of 0 or less means that nothing is left to gather: the bar is full and nothing is
        // divided by 0. The cast keeps the fraction, so 30 of 80 gives 0.375, while 90 of 80 stops
        // at 1; the text below still says 90/80.
        souls.Value = needed <= 0 ? 1 : Math.Min((float)held / needed, 1);
        FillText(grpLeft, "LblUse", needed <= 0 ? ""
            : KeywordsMgr.T(aboard ? "KEEPSAKES_STAR" : held >= needed ? "KEEPSAKES_ALL" : "KEEPSAKES_HERO"));
        FillText(souls.Node, "Amount", $"{held}/{(needed <= 0 ? KeywordsMgr.T("MSG_SHOP_STAR_MAX") : needed)}");
    }
    /// <summary>
    /// A hero's souls are an item whose ID is his own plus SoulOffset; the dialogs that show where
    /// to find them add it too.
    /// </summary>
    int Held => Player.Inventory.GetItemQuantity(mCurActor.ID + PlayerActorUtil.SoulOffset);
    int Needed => PlayerActorUtil.GetSoulWanted(mCurActor.ID);

    void FillRightInfo()
    {
        UIUtility.FillFellowMainType(mCurActor, grpList.Find<Picture>("GrpTrait/GrpKind/GrpKind/Image"));
        FillText(grpList, "GrpTrait/GrpKind/GrpName/Text", mCurActor.SpesialDes);
        HeroSheet.Grades(mGrpAttribute.Find("GrpStyle"), mCurActor);
        HeroSheet.Numbers(mGrpAttributeDetail.Find("Right"), mCurActor);
        // The ultimate takes the first slot and the others move one down: Skill0 shows place 3,
        // Skill1 to Skill3 show places 0 to 2.
        FillSkill("GrpSkill/List/Skill0", ultimate);
        for (var seq = 0; seq < ultimate; seq++) FillSkill($"GrpSkill/List/Skill{seq + 1}", seq);
        FillText(grpList, "GrpStory/GrpStory/LblStory", mCurActor.Description);
        HeroSheet.OwnGear(grpList.Find("GrpSuit"), "Equipment/Equipment", "ImgEquipment", mCurActor, OnClickEquip);
        // A hero without relation data gets an empty list, which hides the whole group.
        var all = mCurActor.FellowRelation?.CurRelationItems ?? [];
        grpList.Find("GrpRelation")?.Active = all.Count > 0;
        bonds.Show(all);
    }

    void FillSkill(string path, int seq)
    {
        if (grpList.Find(path) is not { } slot) return;
        // The ultimate counts only for a role mark that passes GreaterThanA; otherwise it is null,
        // and the slot is hidden like that of a missing skill.
        var skill = seq == ultimate && !EnumInfo.PlayerActorRoleMarkInfo.GreaterThanA(mCurActor.RoleMarkStr) ? null
            : mCurActor.GetSkill(seq);
        slot.Active = skill is not null;
        if (skill is null) return;
        UIUtility.FillSkill(skill, slot.Find<Picture>("GrpSkill/ImgMask/ImgSkill"));
        FillText(slot, "GrpSkill/LblLv", UIUtility.SkillLevel(skill));
        // Set with each fill, because the listener holds the skill of the hero now shown.
        SetButtonEventListener(slot.Find<Button>("GrpSkill"), () => Pages.ShowSkillInfo(skill, this, slot.Position, slot, false));
    }

    /// <summary>
    /// The right side is read before anything is assigned, so the details take the old state of the
    /// summary and exactly one of the two is visible afterwards.
    /// </summary>
    [Click(list + "/GrpAttribute/GrpTitle/BtnInfo")]
    [Click(list + "/GrpAttributeDetail/GrpTitle/BtnInfo")]
    void OnClickChangeGrpAttr() => (mGrpAttribute.Active, mGrpAttributeDetail.Active) = (!mGrpAttribute.Active, mGrpAttribute.Active);

    static void OnClickEquip(int id, Node at)
    {
        // One thing is explained at a time, and this page may itself explain one.
        UIMessage.Instance.BShowing = false;
        UIMessage.Instance.ShowDetailInfoByID(id, at);
    }

    void OnClickIcon(int id, Node at)
    {
        // Three ways: anything but a hero is explained on the spot, an owned hero opens his own
        // page above this one, and for one not owned the dialog tells where his souls are found.
        if (VirtualItem.GetItemType(id) != (int)EItemType.FELLOW) OnClickEquip(id, at);
        else if (Roster.ContainsID(id)) Pages.OpenOverlapPage(PAGE_ID_FELLOW_INFO, new() { ["fellowID"] = id });
        else UITipsMgr.Instance.ShowFindPathDlg(id + PlayerActorUtil.SoulOffset, PlayerActorUtil.GetSoulToFellow(id), true);
    }

    /// <summary>
    /// Needed can be 0 or less, and the dialog is then given 0.
    /// </summary>
    [Click(left + "/BtnWay")]
    void OnOpenPath() => UITipsMgr.Instance.ShowFindPathDlg(mCurActor.ID + PlayerActorUtil.SoulOffset, Math.Max(Needed, 0), true);
    [Click("ImgFrame/Arrow/Left")] void OnClickLeft() => Turn(-1);
    [Click("ImgFrame/Arrow/Right")] void OnClickRight() => Turn(1);
    void Turn(int by)
    {
        // An index outside the list, -1 included, yields null, so the ends don't wrap round and
        // nothing changes.
        if (mPlayers.ElementAtOrDefault(mIndex + by) is not { } next) return;
        (mIndex, mCurActor) = (mIndex + by, next);
        FillAll();
    }

    [Click("ImgFrame/BtnClose")] void OnClickClose() => Close();
    public override int Close(JsonValue? parameter = null)
    {
        // The explanation belongs to the shared UIMessage, not to this page, and could otherwise
        // stay on the screen after it.
        UIMessage.Instance.BShowing = false;
        return base.Close(parameter);
    }
}
