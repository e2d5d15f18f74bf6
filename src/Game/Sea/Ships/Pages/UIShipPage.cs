/*
 * Shows one chosen ship in full beside the list of all, and sends the requests that set her
 * sailing or bring her home. The choice is kept as an item ID in wanted, since answers may replace
 * the ship objects; Fill looks her up again and passes her on to the list, the stage, the red
 * points and the open tab. Opening, choosing and the listed events all end in Fill. InitOpenParam
 * has to set wanted and homecoming before that, as Fill also starts an unlock that the opener
 * asked for. ShipCell holds the drawing helpers shared with the other ship views.
 */
namespace Velmora.Game;

/// <summary>Slip Nine: all ships, one of them on the water, and what makes her better.</summary>
[Page(PID_SHIP_DETAIL, "ui/ship:ShipDetailUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIShipPage : UIBasePage
{
    [Opened("shipItemID")] readonly int shipItemId;
    [Opened("opentype")] readonly int opentype = OpenTypeShipInfo;
    [Opened("isUnlock")] readonly bool isUnlock;

    public const int OpenTypeShipInfo = 0, OpenTypePartInfo = 1;

    [Widget("GrpMid/GrpInfo/GrpName/ContainerName/LblName")] readonly Label lblName = null!;
    [Widget("GrpMid/GrpInfo/SAB")] readonly Picture mark = null!;
    [Widget("GrpMid/Mask")] readonly Node mStoryGrp = null!;
    [Widget("GrpMid/Mask/GrpBG")] readonly Animator story = null!;
    [Widget("GrpMid/BtnResolve")] readonly Node btnSail = null!;
    [Widget("GrpMid/GrpOnSail")] readonly Node sails = null!;
    [Widget("GrpMid/GrpChange")] readonly Node grown = null!;
    [Widget("GrpRight/TabAll/Tab{i}", Count = 2)] readonly Toggle[] toggles = [];
    [Widget("GrpRight/ImgFrameRight")] readonly Node panel = null!;
    [Widget("ImgBackground")] readonly Node water = null!;

    internal static ShipData Ships => Player.Ship;
    Cells<ShipItem> list = null!;
    ShipStage stage = null!;
    Tabs tabs = null!;
    PowerReport? report;
    /// <summary>
    /// Both are item IDs. wanted is the choice and outlives the ship objects; homecoming is the
    /// ship to unlock once Fill has found her, 0 when none is due.
    /// </summary>
    int wanted, homecoming;
    bool isStoryOpen;

    /// <summary>The one that is looked at; none while there is no ship at all.</summary>
    public ShipItem? Ship { get; private set; }

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        wanted = shipItemId;
        homecoming = isUnlock ? wanted : 0;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        stage = ShipStage.Take(this);
        stage.Handle(water);
        list = Cells<ShipItem>("ImgFrame/ScrollRectContent", ship => ship.ID, FillShip);
        tabs = new(this, panel, (toggles[0], new ShipInfoPart(this)), (toggles[1], new ShipPartsPart(this)));
        Refills(Fill, EID_SHIP_LIST_INFO, EID_SHIP_INFO_REFRESH, EID_UI_REFRESH, EID_UI_INVENTORY_REFRESH);
        // Kept apart from the events above because Welcome calls Fill itself and then opens the
        // homecoming panel. An answer with another code than 0 does nothing here.
        Listen(this, EID_SHIP_GOT_SHIP, e => { if (e.Code == 0) Welcome(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        report = new();
        Ask(Ships.RequestShipList);
        Show();
        Fill();
        // Any other opentype opens no tab here.
        if (opentype is (OpenTypeShipInfo or OpenTypePartInfo) and var tab)
            tabs.Open(tab);
    }

    public override int Close(JsonValue? parameter = null)
    {
        // Has to be read before base.Close, which may change it. Closing a page that was not open
        // sends no report and raises no event.
        var seen = IsOpened;
        var result = base.Close(parameter);
        if (!seen) return result;
        report?.Send();
        EventMgr.Raise(EID_SHIP_RED_POINT_REFRESH, 0);
        return result;
    }

    /// <summary>Everything about the chosen ship. Each answer of the server may have brought new objects.</summary>
    internal void Fill()
    {
        // If the wanted ID finds nothing, the ship on the water is taken, then the first of the
        // list. It is null only when all three fail.
        Ship = Ships.GetShipItemByItemID(wanted) ?? Ships.ActiveShip ?? Ships.AllShips.FirstOrDefault();
        list.Show(Ships.AllShips, Ship?.ID);
        (btnSail.Active, sails.Active) = (Ship is { IsUnLock: true, IsAction: false }, Ship is { IsAction: true });
        mark.Node.Active = Ship is not null;
        lblName.Text = Ship?.Name ?? "";
        // The buttons, mark and name are already cleared by now. wanted stays as it was, so the
        // same ID is tried again at the next Fill.
        if (Ship is null) return;
        // Holds on to a ship found by falling back, so that the view stays with her when another
        // one sets sail.
        wanted = Ship.ID;
        UIUtility.FillShipMark(Ship.Grade, mark);
        stage.Show(Ship);
        RedPointMgr.Put(toggles[0].Node, ERD_SHIP_LEVEL_UP, Ship.ShipID);
        RedPointMgr.Put(toggles[1].Node, ERD_SHIP_PART_STRENGTH, Ship.ShipID);
        tabs.Panel?.Refresh();
        // Fill runs on many events, so this waits until the ship is there; Launch clears
        // homecoming, which keeps it to one try.
        if (homecoming == Ship.ID) Launch();
    }

    void FillShip(Cell cell, ShipItem ship)
    {
        ShipCell.Fill(cell["ImgShip"], ship);
        cell.Show("ImgShip/ImgBar", ship.IsAction);
        cell.Show("ImgShip/ImgLight", cell.Chosen);
        // A ship at home is marked by ShipID, a missing one by her item ID, just as the unlock
        // request takes item IDs and the later ones ShipID.
        cell.Mark(ship.IsUnLock ? ERD_SHIP_ITEM : ERD_SHIP_UNLOCK, ship.IsUnLock ? ship.ShipID : ship.ID);
        cell.Tap(() => Choose(ship.ID));
    }

    void Choose(int id)
    {
        wanted = id;
        stage.Circle();
        // The open story tells of the ship chosen before, and Fill does not rewrite it.
        CloseStory();
        Fill();
    }

    /// <summary>Brings the chosen ship home.</summary>
    internal void Launch()
    {
        // Cleared before asking, since a Fill that comes while the answer is still out would
        // otherwise launch her a second time.
        homecoming = 0;
        if (Ship is { IsUnLock: false } ship) AskAndWait(() => Ships.RequestShipUnlock([ship.ID]));
    }

    [Click("GrpMid/BtnResolve")] void OnClickActive() { if (Ship is { } ship) Ask(() => Ships.RequestShipActive(ship.ShipID)); }

    [Click("GrpMid/GrpInfo/BtnInfo")]
    void OnOpenStory()
    {
        if (isStoryOpen) { CloseStory(); return; }
        if (Ship is null) return;
        FillText(mStoryGrp, "GrpBG/Image/Weight/Amount", Ships.ShipTrade.WeightOf(Ship));
        FillText(mStoryGrp, "GrpBG/Image/Speed/Amount", Ship.Speed);
        FillText(mStoryGrp, "GrpBG/GrpDetails/LblDescribe", Ship.BackGroundDes);
        // The animator sits inside this group, so the group is switched on before the trigger is
        // given.
        mStoryGrp.Active = isStoryOpen = true;
        story.Trigger("Open");
    }
    void CloseStory()
    {
        // Only the closing animation is started; the group itself is not switched off here. The
        // flag makes a second call harmless.
        if (isStoryOpen) story.Trigger("Close");
        isStoryOpen = false;
    }

    /// <summary>Something has grown: how much stronger the team is, and by what.</summary>
    internal void ShowGrowth(int powerBefore, string name, string value)
    {
        // The caller must read powerBefore before the change is applied. From 5000 to 5320 the
        // label says +320; a drop to 4900 says +0.
        FillText(grown, "GrpPropertyChange/GrpFighting/LblValue/Value", $"+{Math.Max(Player.FightPower - powerBefore, 0)}");
        FillText(grown, "GrpPropertyChange/GrpProperty/Item/Name", name);
        FillText(grown, "GrpPropertyChange/GrpProperty/Item/Value", value);
        ReActiveGoForTime(grown, 2.2f);
        FlyGain(grown.Find<Label>("GrpPropertyChange/GrpFighting/LblValue/Value"), Player.FightPower - powerBefore);
    }

    /// <summary>
    /// A part without camera arguments leaves the view where it is.
    /// </summary>
    internal void Regard(ShipPartItem part) { if (part.GetCameraArgs is { } view) stage.Regard(view); }
    /// <summary>Until all of her is seen again.</summary>
    internal void StepBack() => stage.Circle();

    /// <summary>Where to get more of something.</summary>
    internal static void ShowPath(int id, int count) =>
        Pages.OpenPage(PID_METERIAL_PATH_FIND, new() { ["ID"] = id, ["needCount"] = count, ["overlap"] = true });
}

/// <summary>A ship's picture with her stars; grey while she is not home.</summary>
static class ShipCell
{
    public static void Fill(Node? cell, ShipItem ship)
    {
        if (!cell.IsAlive()) return;
        if (cell.Find<Picture>("ImgIcon") is { } icon) { Looks.Icon(icon, ship); icon.Grey = !ship.IsUnLock; }
        if (cell.Find<Picture>("ImgFrame") is { } frame)
        {
            UIUtility.FillFrameByQuality(ship.Quality, frame);
            frame.Grey = !ship.IsUnLock;
        }
        Stars(cell.Find("GrpStar"), ship.ShipLevel);
    }

    /// <summary>Shows as many stars as are reached.</summary>
    public static void Stars(Node? group, int count)
    {
        // A missing or dead group counts as one without children. With a count of 3, places 0, 1
        // and 2 are on and the rest off.
        foreach (var (place, star) in (group.IfAlive()?.Children ?? []).Index()) star.Active = place < count;
    }
    /// <summary>Shows all five, dark where they are still to come.</summary>
    public static void Sky(Node? group, int count)
    {
        foreach (var (place, star) in (group.IfAlive()?.Children ?? []).Index())
            Looks.Put(star.Get<Picture>(), "res/atlas_newcommon", place < count ? "Dungeon_star" : "Dungeon_starbg");
    }
    /// <summary>
    /// A single star has a text of its own, into which no number is filled.
    /// </summary>
    public static string Told(int count) => count == 1 ? KeywordsMgr.T("SHIP_ONE_STAR") : KeywordsMgr.T("MSG_STAR").Fill(count);
    public static void Bar(Node? bar, int held, int needed)
    {
        if (!bar.IsAlive()) return;
        // A need below 1 counts as met, which also avoids dividing by zero. 30 of 80 gives 0.375;
        // 100 of 80 stops at 1, though the label still reads 100/80.
        bar.Get<Slider>()?.Value = needed < 1 ? 1 : Math.Min(held / (float)needed, 1);
        bar.Find<Label>("Amount")?.Text = $"{held}/{needed}";
    }
}
