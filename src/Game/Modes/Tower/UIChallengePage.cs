using System.Collections;

namespace Velmora.Game;

/// <summary>Four doors on the stairs of the Wick. Behind each are ten rooms, one after the other.</summary>
[Page(PAGE_ID_CHALLENGE, "ui/challenge:ChallengeUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIChallengePage : UIBasePage
{
    [Opened("floor")] readonly int openedFloor = last;

    const int type = SceneData.SCENE_TYPE_CHALLENGE, last = -1, rowsSeen = 7;
    const float doorSeen = 1.6f;
    // What is told about a door.
    static readonly string[] told = ["ImgProgress", "ImgBgNumber", "ImgFloorAward", "ImgFrame/ImgTitle/LblFloor",
        "ImgFrame/ImgTitle/BtnLast", "ImgFrame/ImgTitle/BtnNext"];
    // From the bottom of the stairs up.
    static readonly string[] names =
        ["MSG_CHALLENGE_BOTTOM_FLOOR", "MSG_CHALLENGE_UNDER_FLOOR", "MSG_CHALLENGE_MIDDLE_FLOOR", "MSG_CHALLENGE_TOP_FLOOR"];

    [Widget("PopupShed")] readonly Node mPopupShed = null!;
    [Widget("PopupPass")] readonly Node mPopupPass = null!;
    Cells<DungeonItem> list = null!;
    Cells<VirtualItem> gains = null!;
    int mCurFloor;
    // He may have turned to another room before the server answers, or come back to this one.
    DungeonItem? swept;

    static SceneData Scenes => Player.SceneMgr;
    static ChallengeSceneData State => Scenes.ChallengeMgr;
    static List<SceneItem> Floors => Scenes.GetSceneItemsByType(type) ?? [];
    SceneItem? Floor => Floors.ElementAtOrDefault(mCurFloor);
    string DoorName => KeywordsMgr.T(names[mCurFloor]);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mCurFloor = openedFloor;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        list = Cells<DungeonItem>("ImgFrame/Mask/List", room => room.Id, Fill);
        gains = Cells<VirtualItem>("PopupShed/ImgFrame/List", item => item, (cell, item) => Gift(cell.Node, item));
        mPopupShed.Active = mPopupPass.Active = false;
        Refills(FillFloor, EID_BATTLE_SCENE_INFO);
        Listen(this, EID_SWEEP_RESULT, e =>
        {
            if (e.Code == 0) ShowGains(KeywordsMgr.T("MSG_CHALLENGE_SWEEP"),
                (swept ?? Floor?.CurrentDungeon)?.mResultDropList.FirstOrDefault() ?? []);
            else LookAgain();
        });
        Listen(this, EID_BATTLE_START_DUNGEON, e => { if (e.Code != 0) LookAgain(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillFloor();
        Show();
        ShowEffect("EFX_ChallengeUI_prefab", Template.Find("ImgFrame/ImgTitle"));
        LookAgain();
    }

    /// <summary>Tries and rooms may have changed since.</summary>
    void LookAgain()
    {
        Scenes.ResetDictGotSceneFlags(type);
        Ask(() => Scenes.RequestSceneList(type));
        Run(Ready());
    }

    IEnumerator Ready()
    {
        // A new list lies at its top until it has been laid out.
        yield return null;
        ShowNext();
        yield return Scenes.Fetch(type);
        if (mCurFloor == last) mCurFloor = Floors.Count - 1;
        FillFloor();
        yield return null;
        ShowNext();
        if (State.IsEndBattle) yield return ShowEnd();
    }

    void ShowNext()
    {
        if (Floor is not { } floor) return;
        var passed = floor.DungeonItems.Count(room => room.HasPassed == 1);
        Template.Find<ScrollArea>("ImgFrame/Mask")?.Position = new(0, Math.Max(0, 1 - (float)passed / rowsSeen));
    }

    /// <summary>Whoever comes back from a room for the first time sees what that brought, and behind the last one, the door.</summary>
    IEnumerator ShowEnd()
    {
        var all = State.IsSceneWon;
        VirtualItem[] gift = State.IsFirstWon ? [.. (Floor?.CurrentDungeon?.FirstDropList ?? []).Take(1).Select(VirtualItem.Creator)] : [];
        (State.IsEndBattle, State.IsSceneWon, State.IsFirstWon) = (false, false, false);
        if (all)
        {
            for (var door = 0; door < names.Length; door++) mPopupPass.Find($"GrpFrame/ImgFloor{door}")?.Active = door == mCurFloor;
            mPopupPass.Active = true;
            yield return Wait.Seconds(doorSeen);
            mPopupPass.Active = false;
            // The room's own gift lies with what the chest holds.
            var found = (Prize ?? []).Concat(gift).GroupBy(item => (item.ID, item.Type));
            ShowGains(DoorName + KeywordsMgr.T("MSG_CHALLENGE_PASS_REWARD"),
                found.Select(same => VirtualItem.Creator(same.Key.ID, same.Key.Type, same.Sum(item => item.Count))));
        }
        else if (gift.Length > 0) ShowGains(KeywordsMgr.T("MSG_CHALLENGE_FIRST_PASS_REWARD"), gift);
    }

    /// <summary>What stands behind the last room; null when nobody left anything there.</summary>
    VirtualItem[]? Prize => Floor?.Chest is [{ BoxContent: { Length: > 0 } contents }, ..] ? contents : null;

    void FillFloor()
    {
        foreach (var part in told) Template.Find(part)?.Active = Floor is not null;
        if (Floor is not { } floor) return;
        State.HavePassDungeonCount = Scenes.GetPassDungeonCount(type);
        State.CurDungeonID = floor.DungeonItems.FirstOrDefault(room => room.HasPassed != 1)?.Id ?? 0;
        FillText(Template, "ImgBgNumber/LblNumber", $"{State.RestChallengeTime}/{State.ChallengeTimesMax}");
        if (Template.Find<Slider>("ImgProgress/ImgprogressBar") is { } bar)
            bar.Value = (float)State.HavePassDungeonCount / ChallengeSceneData.CHALLENGE_DUNGEONS_MAX;
        for (var door = 0; door < names.Length; door++)
            Template.Find($"ImgProgress/ImgPassMark{door}")?.Active = Floors.ElementAtOrDefault(door) is { HasPassed: true };
        FillText(Template, "ImgFrame/ImgTitle/LblFloor", DoorName);
        Template.Find("ImgFrame/ImgTitle/BtnLast")?.Active = mCurFloor > 0;
        Template.Find("ImgFrame/ImgTitle/BtnNext")?.Active = mCurFloor < Floors.Count - 1;
        Template.Find("ImgFloorAward")?.Active = Prize is not null && !floor.HasPassed;
        if (Prize is [var best, ..]) Gift(Template.Find("ImgFloorAward"), best);
        list.Show(floor.DungeonItems);
    }

    void Fill(Cell cell, DungeonItem room)
    {
        cell.Node.Name = $"Item{room.Id}";
        var passed = room.HasPassed == 1;
        cell.Text("ImgBg/LblName", room.Name);
        cell.Show("ImgBg/ImgPassMark", passed);
        cell.Show("BtnSweep", passed);
        cell.Show("BtnChallenge", room.Id == State.CurDungeonID);
        cell.Tap("BtnSweep", () => OnClickSweep(room));
        cell.Tap("BtnChallenge", () => OnClickChallenge(room));
        cell.Tap("ImgBg", () => Pages.OpenOverlapPage(PAGE_ID_ENEMYINFO, new() { ["DungeonType"] = type, ["DungeonIndex"] = room.Id }));
        var first = passed ? null : room.FirstDropList.FirstOrDefault();
        cell.Show("ListShed/ItemFirstShed", first is not null);
        if (first is not null) Gift(cell["ListShed/ItemFirstShed"], VirtualItem.Creator(first));
        // The template stays where it is, for the first win comes behind it.
        var certain = room.MustDropList;
        cell.Show("ListShed/ItemShed", certain.Length > 0);
        if (certain.Length > 0) Gift(cell["ListShed/ItemShed"], certain[0]);
        for (var more = 1; more < certain.Length; more++)
        {
            var gift = cell[$"ListShed/ItemShed{more}"] ?? cell["ListShed/ItemShed"]!.Copy(cell["ListShed"]!);
            gift.Name = $"ItemShed{more}";
            gift.Active = true;
            Gift(gift, certain[more]);
        }
        cell["ListShed/ItemFirstShed"]?.MoveToLast();
        for (var more = Math.Max(certain.Length, 1); cell[$"ListShed/ItemShed{more}"] is { } old; more++) old.Active = false;
    }

    static void Gift(Node? cell, VirtualItem item)
    {
        if (cell?.Find("ImgObject") is not { } gift) return;
        ItemCell.Fill(gift, item, "");
        gift.Find<Label>("LblNum")?.Text = ShortNumber.Thousands(item.Count);
    }

    bool Choose(DungeonItem room)
    {
        if (State.RestChallengeTime < 1) { Pages.MessagePopUp(KeywordsMgr.T("MSG_CHALLENGE_CNT_NOT_ENOUGH")); return false; }
        Scenes.CurSceneItem = Floor!;
        Floor!.CurrentDungeon = room;
        return true;
    }

    void OnClickChallenge(DungeonItem room)
    {
        if (Choose(room)) Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM_PVP, new() { ["show_enemy"] = true });
    }
    void OnClickSweep(DungeonItem room)
    {
        if (!Choose(room)) return;
        if (Player.CurrentStamina < room.Stamina) UITipsMgr.Instance.OfferWind(room.Stamina);
        else if (AskAndWait(() => Scenes.RequestSweep(type, Floor!.Id, room.Id, 1)) == RPCCallRecord.Sent) swept = room;
    }

    void ShowGains(string title, IEnumerable<VirtualItem> items)
    {
        FillText(Template, "PopupShed/ImgFrame/LblTitle", title);
        gains.Show(items);
        mPopupShed.Active = true;
        FillFloor();
    }
    [Click("PopupShed/ImgFrame/BtnOK")] void OnClickClosePopup() => mPopupShed.Active = false;
    [Click("PopupShed/ImgFrame/BtnClose")] void OnClickCloseToo() => mPopupShed.Active = false;

    void Turn(int by)
    {
        if (Floors.ElementAtOrDefault(mCurFloor + by) is null) return;
        mCurFloor += by;
        FillFloor();
        ShowNext();
    }
    [Click("ImgFrame/ImgTitle/BtnLast")] void OnClickLastFloor() => Turn(-1);
    [Click("ImgFrame/ImgTitle/BtnNext")] void OnClickNextFloor() => Turn(1);
    [Click("BtnDoor{i}", Count = 4)] void OnClickDoor(int door) => Turn(door - mCurFloor);
}
