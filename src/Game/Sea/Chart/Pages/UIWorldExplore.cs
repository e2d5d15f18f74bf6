using System.Collections;

namespace Velmora.Game;

/// <summary>The Blank Chart: where the ship can go, what lies there, and what has been drawn of it so far.</summary>
[Page(PAGE_ID_WORLD_EXPLORE, "ui/explore:ExploreUIPage", Enter.Fade, IsTop = true)]
public sealed partial class UIWorldExplore : UIBasePage
{
    [Opened("open_from_battle")] readonly bool openFromBattle;

    const float behind = 0.6f, told = 4;
    const string hint = "EfxMoveable", found = "Event", flag = "Through";

    /// <summary>What is shown of one point.</summary>
    struct PointShowState { public bool exploreable, showevent, moveable, passby, current; }

    static readonly Dictionary<string, string> assets = new()
    {
        [ChartRules.WoodenChest] = "WoodBox", [ChartRules.SilverChest] = "SilverBox", [ChartRules.GoldenChest] = "GoldenBox",
        [ChartRules.Foe] = "EnemyNormal", [ChartRules.Hero] = "EnemyHero", [ChartRules.Mystery] = "Unknown",
    };

    static WorldExploreData Chart => WorldExploreData.Instance;
    static int Most => WorldExploreData.GetWorldExploreMaxEnterCount();

    readonly PointShowState[] showStates = new PointShowState[ChartRules.Points];
    Node[] explorePoints = [];
    Node myship = null!;
    bool isMoving;

    protected override void InitializePage()
    {
        base.InitializePage();
        if (Player.EndBattlePopPage == PAGE_ID_WORLD_EXPLORE) Player.EndBattlePopPage = 0;
        explorePoints = [.. Enumerable.Range(0, ChartRules.Points).Select(point => Template.Find($"GrpPoint/{point}")!)];
        myship = Template.Find("MyShip")!;
        if (Player.Ship.ActiveShip is { } ship)
            Looks.Put(myship.Find<Picture>("Image"), "ui/comm/ship",
                DataTableMgr.Instance.GetShipTable(ship.ID)?.RightImageName ?? "", null);
        // The day's count may come after the chart.
        Refills(RefreshFinishUI, EID_UI_REFRESH);
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => Chart.RequestWorldExploreCount(), When.Shown);
        Chart.UIExplore = this;
        Chart.LeaveFight();
    }

    protected override void FillContent()
    {
        base.FillContent();
        myship.Active = false;
        Show();
        Player.RequestUpdateFightPower();
        if (openFromBattle && Chart.WorldExploreInfo is not null) Chart.UpdateExploreUI(); else Ask(() => Chart.RequestWorldExploreMap());
        if (Chart.TodayExploredCount < 0) Chart.RequestWorldExploreCount();
        if (Chart.Excuse is { } excuse) Tell(KeywordsMgr.T(excuse));
        Chart.Excuse = null;
        if (Chart.DelayShowItemAwards is not { } gains) return;
        Chart.DelayShowItemAwards = null;
        ShowCurrentAward(gains);
    }

    public void UpdateWorldExploreData()
    {
        if (Chart.WorldExploreInfo is null) { Ask(() => Chart.RequestWorldExploreMap()); return; }
        if (Chart.CurrentPoint is not (>= 0 and var at)) return;
        isMoving = false;
        if (Chart.HasStart) Moor(at);
        UpdateShowState(at);
        foreach (var (point, state) in showStates.Index()) Fill(point, state);
        DrawCourse();
        RefreshFinishUI();
        FillMenu(TopMenu);
    }

    /// <summary>Without a chart there is only the end of the day to show.</summary>
    public void OnRequestWorldExploreMapError() => RefreshFinishUI();

    void UpdateShowState(int at)
    {
        Array.Clear(showStates);
        showStates[at].current = true;
        Reach(at);
        void Reach(int point)
        {
            if (showStates[point].exploreable) return;
            showStates[point].exploreable = true;
            foreach (var next in ChartRules.WaysFrom(point)) if (!Chart.HasPassBy(next)) Reach(next);
        }
        if (!Chart.HasStart) { showStates[at].moveable = true; return; }
        foreach (var point in Enumerable.Range(0, ChartRules.Points))
        {
            // Heroes can be seen from afar.
            if (point != at && Chart.GetEventName(point) == ChartRules.Hero) showStates[point].showevent = true;
            if (point == at || !Chart.HasPassBy(point)) continue;
            (showStates[point].passby, showStates[point].showevent) = (true, true);
            foreach (var next in ChartRules.WaysFrom(point)) if (next != at) showStates[next].showevent = true;
        }
        foreach (var next in ChartRules.WaysFrom(at))
            (showStates[next].moveable, showStates[next].showevent) = (!Chart.HasPassBy(next), true);
    }

    void Fill(int point, PointShowState state)
    {
        var node = explorePoints[point];
        SetButtonEventListener(node.Get<Button>(), () => OnClickPoint(point));
        node.Get<Picture>()?.Sprite = Template.Find<Picture>("GrpPointBg/"
            + (state.moveable ? "Explore_Now" : state.exploreable || state.passby ? "Explore_Yes" : "Explore_No"))?.Sprite;
        Put(node, hint, state.moveable ? Template.Find($"GrpPointBg/{hint}") : null)?.MoveToFirst();
        Put(node, flag, state.passby && point != ChartRules.Start ? Template.Find("ThroughFlag") : null);
        var name = Chart.GetEventName(point);
        var shown = Put(node, found, state.showevent && point != ChartRules.End && assets.TryGetValue(name, out var asset)
            ? Template.Find($"GrpEvent/{asset}") : null);
        if (shown is null) return;
        if (name == ChartRules.Hero && Chart.GetCaptain(point) is { } captain)
        {
            UIUtility.FillIcon(captain, shown.Find<Picture>("Moveable/ImgFellow"));
            UIUtility.FillFrame(captain, shown.Find<Picture>("Moveable/ImgFrame"));
        }
        shown.Find("Moveable/Img_open")?.Active = state.passby;
        shown.Find("Moveable/Img")?.Active = !state.passby;
        // What has been found stands a little back, behind the flag.
        var size = state.passby ? behind : 1;
        if (shown.Find("Moveable") is { } mark)
            (mark.LocalScale, mark.NeedBox().Place) = (new(size, size, 1), new(0, state.passby ? 18 : -10));
    }

    /// <summary>The copy of a template under a point, or nothing.</summary>
    static Node? Put(Node point, string name, Node? template)
    {
        var shown = point.Find(name);
        if (template is null) { shown?.Destroy(); return null; }
        if (shown is not null) return shown;
        shown = template.Copy(point, active: true);
        (shown.Name, shown.LocalPosition) = (name, default);
        return shown;
    }

    void OnClickPoint(int point)
    {
        if (isMoving || Chart.WorldExploreInfo is null) return;
        if (!Chart.HasStart) OnClickStart();
        else if (Chart.CanMove(point)) Sail(point);
        else if (point != Chart.CurrentPoint)
            Pages.MessagePopUp(KeywordsMgr.T(Chart.HasPassBy(point) ? "MSG_EXPLORE_BAN_AND_NO_PASS" : "MSG_EXPLORE_BAN_AND_PASS"));
    }

    void RefreshFinishUI()
    {
        var done = Chart.TodayExploredCount;
        if (Template.Find("Finish") is not { } finish) return;
        finish.Active = Chart.CurrentPoint == ChartRules.End || done >= Most;
        FillText(finish, "Btn/Image/Times/Text", done >= Most ? KeywordsMgr.T("MSG_EXPLORE_NO_TIME")
            : $"{KeywordsMgr.T("MSG_EXPLORE_REST_TODAY")}{Most - Math.Max(done, 0)}/{Most}");
        finish.Find("Btn/Image/Button/BtnGo")?.Active = done < Most;
        Template.Find("Start")?.Active = Chart is { WorldExploreInfo: not null, HasStart: false } && !finish.Active && !isMoving;
    }

    [Click("Finish/Btn/Image/Button/BtnGo")]
    void OnClickTryMoreOnceButton()
    {
        Template.Find("Finish")?.Active = false;
        foreach (var point in explorePoints) point.Find(found)?.Destroy();
        Ask(() => Chart.RequestWorldExploreMap());
    }

    /// <summary>What was cut off the chart is a game of its own.</summary>
    [Click("Above/BtnCards")] void OnClickCards() { if (!isMoving) Pages.OpenPage(PAGE_ID_EXPLORE); }

    /// <summary>Behind it there is no city after a fight, and in the city Today is open again.</summary>
    public override void FillMenu(Node? topMenu)
    {
        base.FillMenu(topMenu);
        if (openFromBattle) SetButtonEventListener(backBtn, () =>
        {
            Player.EndBattlePopPage = PAGE_ID_DAILY_ACTIVITY;
            TranscriptTool.ReturnToMainCityOrWorldMap(SceneData.SCENE_TYPE_WORLD_EXPLORE, null);
        });
    }

    public override int Close(JsonValue? parameter = null)
    {
        // No fight begins behind a page that has gone.
        voyage?.Stop();
        return base.Close(parameter);
    }

    public void ShowCurrentAward(ProtoItemInfo[] gains)
    {
        if (Chart.GetEventName(Chart.CurrentPoint) == ChartRules.Mystery) Run(DoShowMysteryAward(gains));
        else new Gains(RewardFrom.Unknown, gains).Show();
    }

    /// <summary>The sea gives, the sea takes, and Emeric has a word for it.</summary>
    IEnumerator DoShowMysteryAward(ProtoItemInfo[] gains)
    {
        const int stories = 8;
        var (first, at) = (gains.FirstOrDefault(), Chart.CurrentPoint);
        var lost = first.item_num < 0 || gains.Length == 0;
        var kind = lost ? "BoomAnim" : first.item_id == Goods.seaHeart ? "SeaAnim" : "GoldAnim";
        if (Template.Find("GrpAnim/" + kind)?.Copy(explorePoints[at], active: true) is { } show) show.LocalPosition = default;
        // At the edge he has other things to say.
        if (at != ChartRules.End) Tell(
            KeywordsMgr.T($"CHART_STORY_{(lost ? "LOST" : "FOUND")}_{1 + (at + Chart.TodayExploredCount + Math.Abs(first.item_num)) % stories}"));
        yield return Wait.Seconds(0.5f);
        new Gains(RewardFrom.Unknown, gains).Toast();
    }

    void Tell(string story)
    {
        if (Template.Find("Above/Tale") is not { } tale) return;
        FillText(tale, "Word/LblSay", story);
        ReActiveGoForTime(tale, story.ReadingTime(told));
    }
}
