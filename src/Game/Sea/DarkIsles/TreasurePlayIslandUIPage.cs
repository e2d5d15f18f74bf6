namespace Velmora.Game;

/// <summary>The islands glide by in the light of the lamp, and the middle one is meant.</summary>
[Page(PAGE_ID_TREASURE_PLAY_CHOOSE_ISLAND, "ui/treasure:TreasureIslandUIPage", Enter.Fade, Leave.Fade, IsTop = true,
    IsShow3DBackground = false)]
public sealed class TreasurePlayIslandUIPage : DarkIslesPage
{
    [Opened("findItemID")] readonly int wanted;
    [Opened("HideTeamBtn")] readonly bool hidesTeam;

    const string atlas = "res/atlas_treasureisland", bottom = "GrpChoose/";
    const int pictures = 5, badges = 8;
    const float near = 1.3f, smaller = 0.3f, paler = 105, higher = 118, quick = 10, there = 0.002f;

    [Widget("MaskContent")] readonly ScrollArea scroll = null!;
    [Widget("GrpChoose")] readonly Node choice = null!;
    Cells<TreasureSceneItem> isles = null!;
    Cells<ItemData> drops = null!;
    TreasureSceneItem? chosen;
    int farthest;
    bool dragged, gliding, wasAshore, isLaidOut;

    protected override TreasureSceneItem? Isle => chosen;
    int Last => isles.Items.Count - 1;
    /// <summary>Which island is in the middle, and how far the next one is.</summary>
    float Middle => Last < 1 ? 0 : scroll.Position.X * Last;

    protected override void InitializePage()
    {
        base.InitializePage();
        isles = Cells<TreasureSceneItem>("MaskContent/GrpDungeon", isle => isle.IslandID, Fill);
        drops = Cells<ItemData>(bottom + "GrpOutput/List", drop => drop.ID,
            (cell, drop) => ItemCell.Fill(cell.Node, VirtualItem.Creator(drop),
                ShortNumber.Thousands(drop is { ID: Goods.gulls, Type: Goods.currency } ? IsleRules.Gulls(Player.Level) : drop.Count)));
        SetButtonEventListener(backBtn, OnBtnBack);
        var drag = scroll.Node.Need<DragListener>();
        drag.Began.Add(_ => (dragged, gliding) = (true, false));
        drag.Ended.Add(_ => dragged = false);
        scroll.Changed.Add(_ => Look());
        Refills(ComeBack);
        Listen(this, EID_TREASURE_PLAY_GET_INFO, e => { if (e.Code == 0) LayOut(Isles.CurrentTreasureScene); });
        Listen(this, EID_TREASURE_PLAY_CHOOSE_SCENE, e => { if (e.Code == 0) GoAshore(); });
        Listen(this, EID_GETREWARD_CLOSE, e => { if (e.Code == 0) TellOfDoor(Isles.CurrentTreasureScene); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        // Only the server knows how far the light has come.
        choice.Active = false;
        Isles.WhenFree(() => { if (!IsDisposed) Ask(Isles.RequestGetTreasurePlayInfo); });
        Show();
    }

    /// <summary>Back from the caves, where things have changed.</summary>
    void ComeBack()
    {
        if (wasAshore) LayOut(chosen); else FillBottom();
        wasAshore = false;
    }

    void LayOut(TreasureSceneItem? isle)
    {
        (chosen, choice.Active) = (isle, isle is not null);
        isles.Show(Isles.AllTreasureScenes, isle?.IslandID);
        farthest = Math.Max(Isles.AllTreasureScenes.FindLastIndex(one => one.CheckUnlock()), 0);
        isLaidOut = gliding = false;
        Centre();
        FillBottom();
    }

    /// <summary>Takes the chosen island into the light. Its place is known once all of them have theirs.</summary>
    void Centre()
    {
        isLaidOut = scroll.Hidden.X > 0;
        scroll.Position = new(Last < 1 ? 0 : Math.Max(Isles.AllTreasureScenes.IndexOf(chosen!), 0) / (float)Last, 0);
        Look();
    }

    void Fill(Cell cell, TreasureSceneItem isle)
    {
        var open = isle.CheckUnlock();
        Looks.Put(cell["Paint"]?.Get<Picture>(), atlas, $"ostrivane_island0{cell.Index % pictures + 1}");
        Looks.Put(cell["Paint/GrpName/Image"]?.Get<Picture>(), atlas, isle.DifficultyDescription);
        cell.Show("Paint/GrpName", open);
        cell.Show("Paint/LblCondition", !open);
        cell.Text("Paint/LblCondition", isle.UnlockConditionDes.Trim());
        cell.Show("Paint/ImgWay", cell.Chosen && wanted != 0 && isle.DropIDList.Any(drop => drop.ID == wanted));
        cell.Show("Paint/GrpElite", cell.Chosen && isle.MystID != 0);
        if (cell.Chosen) StartClock();
        cell.Tap(() => { if (isle.CheckUnlock()) Go(isle); });
    }

    /// <summary>The nearer to the lamp, the larger and brighter, and the lower.</summary>
    void Look()
    {
        for (var i = 0; i <= Last; i++)
        {
            if (isles.CellOf(i)?.Find("Paint") is not { } paint) continue;
            var far = Math.Min(Math.Abs(i - Middle), 1);
            paint.LocalScale = new(near - smaller * far, near - smaller * far, 1);
            paint.Get<Picture>()?.Colour = new(1, 1, 1, (255 - paler * far) / 255);
            paint.NeedBox().Place = new(paint.NeedBox().Place.X, higher * far);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (dragged || Last < 1) return;
        if (!isLaidOut) { Centre(); return; }
        // Whatever was let go between two islands glides to the nearer one, as far as the light has come.
        var next = Math.Min((int)MathF.Round(Middle), farthest);
        if (!gliding && chosen == isles.Items[next] && Math.Abs(Middle - next) < there) return;
        if (!gliding || chosen != isles.Items[next]) Choose(isles.Items[next]);
        var left = next / (float)Last - scroll.Position.X;
        gliding = Math.Abs(left) > there / Last;
        scroll.Position = new(gliding ? scroll.Position.X + left * Math.Min(quick * Clock.Delta, 1) : next / (float)Last, 0);
    }

    void Choose(TreasureSceneItem isle)
    {
        chosen = isle;
        isles.Select(isle.IslandID);
        FillBottom();
    }

    void FillBottom()
    {
        if (chosen is not { } isle) return;
        drops.Show(isle.DropIDList);
        FillText(Template, bottom + "ImgAdvice/LblNum", isle.RecommendedMight);
        Template.Find(bottom + "ImgChallenge")?.Active = isle.MystID == 0 && Isles.EnterList.Contains(isle.IslandID);
        FillText(Template, bottom + "ImgChallenge/LblNum",
            DataTableMgr.Instance.GetTreasureGameSceneTable(isle.CurrentCommonDungeonID)?.SceneName ?? "");
        FillText(Template, bottom + "BtnSweep/GrpCost1/LblPrice", Toned.Price(isle.OilLeft, Player.Energy));
        Template.Find(bottom + "BtnSweep")?.Active = isle.IsPass && isle.MystID == 0;
    }

    protected override void Tick(string left) =>
        FillText(isles.CellOf(Isles.AllTreasureScenes.IndexOf(chosen!)), "Paint/GrpElite/Text", left);
    protected override void DoorHasGone(TreasureSceneItem isle)
    {
        isle.MystID = 0;
        // With all caves seen, the way has ended with it.
        if (!isle.HasCavesLeft) { isle.IsPass = true; isle.ResetIsland(); }
        isles.Refresh(isle.IslandID);
        FillBottom();
    }

    void Go(TreasureSceneItem isle)
    {
        if (!Player.BattleStartEndMgr.IsStarting) Ask(() => Isles.RequestTreasurePlayChooseLevel(isle.IslandID, isle.DifficultyID));
    }
    void GoAshore()
    {
        wasAshore = true;
        chosen = Isles.CurrentTreasureScene;
        Pages.OpenPage(PAGE_ID_TREASURE_PLAY_CHOOSE_DUNGEON, new() { ["HideTeamBtn"] = hidesTeam });
    }

    [Click(bottom + "BtnGo")]
    void OnBtnGoScene()
    {
        if (chosen is not { } isle) return;
        if (isle.CheckUnlock()) Go(isle); else Pages.MessagePopUp(KeywordsMgr.T("MSG_TREASURE_PLAY_ISLAND_LOCKED"));
    }

    [Click(bottom + "BtnShop")] void OnBtnGoShop() => Pages.OpenPage(PAGE_ID_SHOP, new() { ["overlap"] = true, ["shopType"] = badges });

    [Click(bottom + "BtnSweep")]
    void OnBtnGoSweep()
    {
        if (chosen is not { } isle || Player.BattleStartEndMgr.IsStarting) return;
        if (!isle.IsPass) Pages.MessagePopUp(KeywordsMgr.T("MSG_TREASURE_PLAY_ISLAND_NO_PASS"));
        else if (Player.VIPLv < IsleRules.SweepPatron && Player.Level < IsleRules.SweepLevel)
            Pages.MessagePopUp(KeywordsMgr.T("MSG_TREASURE_PLAY_ISLAND_SWEEP_LEVEL")
                .Fill(IsleRules.SweepLevel, IsleRules.SweepPatron));
        else if (HasOil(Math.Max(isle.OilLeft, DataTableMgr.Instance.GetTreasureGameSceneTable(isle.CurrentDungeonID)?.EnterCost ?? 0)))
        {
            Isles.CurrentTreasureScene = isle;
            Isles.GoIn(isle, withFoes: false);
            Ask(Isles.RequestTreasurePlaySweepDungeon);
        }
    }

    /// <summary>The next visit begins where he has got to.</summary>
    void OnBtnBack()
    {
        if (!Player.BattleStartEndMgr.IsStarting) Isles.CurrentTreasureScene = null;
        Close();
    }
}
