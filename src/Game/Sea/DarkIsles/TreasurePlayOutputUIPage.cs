using System.Collections;

namespace Velmora.Game;

/// <summary>
/// One of the Dark Isles: the way through its caves. The lamp lights where the player stands, and reaches less far with each cave.
/// </summary>
[Page(PAGE_ID_TREASURE_PLAY_CHOOSE_DUNGEON, "ui/treasure:TreasureOutputUIPage", Enter.Fade, Leave.Fade, IsTop = true,
    IsShow3DBackground = false)]
public sealed class TreasurePlayOutputUIPage : DarkIslesPage
{
    [Opened("open_from_battle")] readonly bool fromBattle;
    [Opened("HideTeamBtn")] readonly bool hidesTeam;

    const string frame = "ImgFrame/", door = frame + "GrpElite/";
    const float pause = 3, brightest = 1, dimmer = 0.13f, breath = 0.03f, slow = 2;
    static readonly string[] marks = ["Now", "Pass", "Locked", "Point/Challenging", "Point/PassText"];

    [Widget(frame + "GrpGo")] readonly Node fight = null!;
    [Widget(frame + "GrpElite")] readonly Node odd = null!;
    [Widget(frame + "Dark/Lamp")] readonly Node lamp = null!;
    Cells<ItemData> treasures = null!;
    WayBackPart? wayBack;
    int seen;
    float light = 2;
    double lastFight = double.MinValue;
    bool skipped, ended;

    protected override TreasureSceneItem? Isle => Isles.CurrentTreasureScene;
    static TreasureGameSceneTable? Cave(int id) => DataTableMgr.Instance.GetTreasureGameSceneTable(id);

    protected override void InitializePage()
    {
        base.InitializePage();
        treasures = Cells<ItemData>(frame + "GrpFellow/List", item => item.ID, (cell, item) =>
        {
            Looks.Icon(cell["Image"]?.Get<Picture>(), VirtualItem.Creator(item));
            Looks.Frame(cell["ImgBG"]?.Get<Picture>(), VirtualItem.Creator(item));
            cell.Text("LblNumber", item.Count > 1 ? item.Count : "");
            cell.Tap(() => UIMessage.Instance.ShowDetailInfoByID(item.ID, cell.Node));
        });
        SetButtonEventListener(backBtn, RowBack);
        Template.Find(frame + "BtnFellow")?.Active = !hidesTeam;
        Looks.Put(Template.Find<Picture>(frame + "ImgName"), "res/atlas_treasureisland", Isle?.DifficultyDescription ?? "");
        Refills(FillCave, EID_UI_REFRESH);
        Listen(this, EID_BATTLE_END_DUNGEON, e => { if (e.Code == 0) FillAll(); });
        Listen(this, EID_TREASURE_PLAY_RESTART, e => { if (e.Code == 0 && Isle is { } isle) DoorHasGone(isle); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillAll();
        Show();
        UICommonUtils.ShowBattleFailedToOtherPage(0);
    }

    void FillAll()
    {
        if (Isle is not { } isle) return;
        // The last fight has ended the way.
        if (isle is { MystID: 0, PreDungeonID: 0, IsWin: true } && (fromBattle || skipped)) Finish(isle);
        skipped = false;
        seen = ended ? isle.DungeonIDs[^1] : isle.CurrentDungeonID;
        FillMap(isle);
        FillCave();
    }

    /// <summary>At the end of the way the lamp stays in its last cave, though the next way begins at the first one.</summary>
    int Here(TreasureSceneItem isle) => ended ? isle.DungeonIDs[^1] : isle.CurrentCommonDungeonID;

    void FillMap(TreasureSceneItem isle)
    {
        var (here, cleared) = (Here(isle), ended ? Here(isle) : isle.PreDungeonID);
        foreach (var (place, cave) in isle.DungeonIDs.Index())
        {
            if (Template.Find($"{frame}GrpMap0/Btn{place}") is not { } node) continue;
            string[] shown = cave == here && here != cleared ? ["Now", "Point/Challenging"] : cave > here ? ["Locked"]
                : ["Pass", "Point/PassText"];
            foreach (var mark in marks) node.Find(mark)?.Active = shown.Contains(mark);
            ItemCell.Tap(node, () => OnBtnChooseDungeon(cave));
        }
        odd.Active = isle.MystID != 0;
        if (isle.MystID == 0) return;
        FillText(Template, door + "GrpAdvice/Amount", isle.RecommendedMight);
        StartClock();
        TellOfDoor(isle);
    }

    void FillCave()
    {
        if (Isle is not { } isle) return;
        fight.Active = isle.CurrentDungeonID == seen && seen != isle.PreDungeonID && !ended;
        Template.Find(frame + "LblLater")?.Active = !fight.Active && !ended && seen != isle.PreDungeonID;
        if (Cave(seen) is not { } cave) { treasures.Clear(); return; }
        FillText(Template, frame + "DungeonName", cave.SceneName);
        FillText(Template, frame + "LblDescribe", TreasurePlaySceneMgr.Describe(cave));
        if (DataTableMgr.Instance.GetNpcTable(cave.TeamLeaderId) is { } leader)
            Template.Find<Picture>(frame + "GrpHero/HeroPaint")?.Sprite = UIUtility.LoadRoleHalfBody(leader.NpcId);
        treasures.Show(cave.OpponentTreasure);
        FillText(fight, "GrpCost/Amount", Toned.Price(cave.EnterEnergy, Player.Energy));
    }

    void OnBtnChooseDungeon(int cave)
    {
        if (Isle is not { } isle) return;
        if (cave < isle.CurrentCommonDungeonID) { Pages.MessagePopUp(KeywordsMgr.T("MSG_TREASURE_PLAY_HAVE_PASS")); return; }
        // Behind the last cave there is only the door.
        seen = !isle.HasCavesLeft && isle.MystID != 0 ? isle.MystID : cave;
        FillCave();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Isle is not { } isle) return;
        var place = Math.Max(Array.IndexOf(isle.DungeonIDs, Here(isle)), 0);
        light += (brightest - dimmer * place - light) * Math.Min(slow * Clock.Delta, 1);
        var flicker = light * (1 + breath * MathF.Sin(Clock.Swing * 5) * MathF.Sin(Clock.Swing * 1.7f));
        lamp.LocalScale = new(flicker, flicker, 1);
        if (Template.Find($"{frame}GrpMap0/Btn{place}") is { } here) lamp.Position = here.NeedBox().Centre;
    }

    protected override void Tick(string left) => FillText(odd, "text/time", left);
    protected override void DoorHasGone(TreasureSceneItem isle)
    {
        isle.MystID = 0;
        if (isle.HasCavesLeft) { isle.CurrentDungeonID = isle.CurrentCommonDungeonID; FillAll(); return; }
        odd.Active = false;
        Finish(isle);
        FillCave();
    }

    void Finish(TreasureSceneItem isle)
    {
        (isle.IsPass, ended) = (true, true);
        if (skipped) Run(After()); else ShowWayBack();

        IEnumerator After() { yield return GainsSeen(); ShowWayBack(); }
    }
    void ShowWayBack() => (wayBack ??= new(this, RowBack)).Show(PageBody!);

    /// <summary>To the islands. After a fight they aren't open below.</summary>
    void RowBack()
    {
        // The back key comes here past the button that ends the way.
        if (ended) Isle?.ResetIsland();
        Close();
        if (fromBattle) Pages.OpenPage(PAGE_ID_TREASURE_PLAY_CHOOSE_ISLAND);
    }

    [Click(frame + "BtnFellow")]
    void OnClickTeam() => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM, new() { ["skipCloseAnimation"] = true });

    [Click(door + "BtnGiveUp/BtnGo")]
    void OnClickRestart() =>
        Pages.Confirm(KeywordsMgr.T("MSG_TREASURE_PLAY_GIVE_UP_MYST"), () => Ask(Isles.RequestTreasurePlayRestart), "BTN_YES", "BTN_NO");

    [Click(frame + "GrpGo/BtnGo")]
    void OnBtnStartBattle()
    {
        // Until one that he skips is over, the oil for the next cave stays where it is.
        if (IsServing || Player.BattleStartEndMgr.IsStarting) return;
        if (Isle is not { } isle || Cave(seen) is { } cave && !HasOil(cave.EnterEnergy)) return;
        if (isle is { IsPass: true, MystID: 0 })
            Pages.MessageDialog(KeywordsMgr.T("MSG_TREASURE_PLAY_SKIP_BATTLE"), KeywordsMgr.T("BTN_YES"),
                KeywordsMgr.T("BTN_NO"), answer =>
            {
                if (answer == 1) Skip(isle); else Fight(isle);
            }, true);
        else if (Clock.Now - lastFight >= pause) { lastFight = Clock.Now; Fight(isle); }
    }

    void Skip(TreasureSceneItem isle)
    {
        skipped = true;
        Isles.GoIn(isle, withFoes: false);
        Ask(Isles.DoSkipBattle);
    }

    void Fight(TreasureSceneItem isle) => Player.BattleStartEndMgr.StartBattle(() =>
    {
        isle.CurrentDungeonID = seen;
        Isles.GoIn(isle, withFoes: true);
    });
}
