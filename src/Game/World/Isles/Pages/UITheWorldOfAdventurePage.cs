using System.Collections;
using System.Numerics;

namespace Velmora.Game;

/// <summary>The Far Islands on their chart. A touch sails to an island and shows its stages; the bar below belongs to both.</summary>
[Page(PAGE_ID_THE_WORLD_OF_ADVENTURE, "ui/adventure:AdventureUIPage1", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UITheWorldOfAdventurePage : UIBasePage
{
    [Opened("fromBattle")] readonly bool openedFromBattle;

    const string package = "ui/adventure";
    const int away = 2;
    static readonly Colour far = new(0.549f, 0.549f, 0.549f);

    [Widget("Mask")] readonly ScrollArea chart = null!;
    [Widget("Decoration")] readonly Node spyglass = null!;

    AdventureSceneItem[] islands = [];
    Node[] tiles = [];
    /// <summary>The island that is seen from near; -1 for the chart.</summary>
    int near = -1;
    /// <summary>The player comes from a fight: he goes on where he was.</summary>
    bool fromBattle;
    /// <summary>The chart has been sent to the island where the story goes on.</summary>
    bool centred;
    /// <summary>How far the chart is going to move by itself.</summary>
    float? course;
    /// <summary>An island is just losing its lock.</summary>
    bool unlocking;
    /// <summary>It is open, and its lock still has to fall.</summary>
    Node? locked;
    Node? boat;

    static TheWorldOfAdventureData Data => Player.TheWorldOfAdventureData;
    AdventureSceneItem? Here => islands.ElementAtOrDefault(near);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        fromBattle = openedFromBattle;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        tiles = [.. Template.Find("Mask/GrpMap")!.Children];
        foreach (var (place, tile) in tiles.Index())
        {
            SetButtonEventListener(tile.Get<Button>(), () => OnClickBtnMap(place));
            // Until somebody has beaten the boss there.
            tile.Find("AdventureChampion")?.Active = false;
        }
        chart.Node.Need<DragListener>().Began.Add(_ => course = null);
        SetButtonEventListener(backBtn, OnBtnCloseClick);
        spyglass.Active = false;
        (shouts = Template.Find("GrpDanmu")!.Need<DanmuManager>()).InitDanmu(this);
        PrepareSweep();
        PrepareLuggage();
        Refills(FillSeen, EID_THE_WORLD_OF_ADVENTURE_GET_SCENE_LIST, EID_THE_WORLD_OF_ADVENTURE_OPEN_NEW_SCENE,
            EID_THE_WORLD_OF_ADVENTURE_GET_SCENE_PASSED_BOX_LIST);
        Listen(this, EID_THE_WORLD_OF_ADVENTURE_GET_SCENE_PASSED_REWARD,
            e => Gained(e.Code, EnumInfo.DungeonRewardType.SceneBoxDrop, UIAdventurePopGetPage.OfIsland));
        Listen(this, EID_THE_WORLD_OF_ADVENTURE_GET_DUNGEON_PASSED_REWARD,
            e => Gained(e.Code, EnumInfo.DungeonRewardType.SceneBoxDrop, UIAdventurePopGetPage.OfStage));
        // On Tuesday there are other prizes for the quickest.
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => AskForRanks());
        Listen(this, EID_ADVENTURE_SHOP_OPEN_OR_CLOSE, e => TopMenu.IfAlive()?.Active = e.Code == away);
    }

    protected override void FillContent()
    {
        base.FillContent();
        near = -1;
        Ask(Data.RequestSceneList);
        Show();
        // After a fight the island is still open, if there is more to do on it. Otherwise the chart shows what it has opened.
        var again = fromBattle && Data.CurrentSelectedScene is { IsPassed: false } last ? last.SceneItem.Id : 0;
        FillSeen();
        if (Array.FindIndex(islands, island => island.SceneItem.Id == again) is >= 0 and var place) OpenSubMap(place);
        UICommonUtils.ShowBattleFailedToOtherPage(0);
    }

    /// <summary>News fill what the player looks at, and don't throw him off his island.</summary>
    void FillSeen()
    {
        islands = [.. Data.GetAdventureSceneItemList()];
        if (Here is null) FillInfoMap(); else FillInfoSubMap();
        FillInfoBottom();
    }

    void FillInfoMap()
    {
        LeaveIsland();
        Title(KeywordsMgr.T("ADVENTURE_TITLE"));
        chart.Node.Active = true;
        var current = Data.GetCurrentCanEnterSceneItem();
        foreach (var (place, tile) in tiles.Index())
        {
            var island = islands.ElementAtOrDefault(place);
            tile.Get<Picture>()?.Colour = island is null ? far : Colour.White;
            tile.Find("Lock")?.Active = island is null || tile == locked;
            var finish = tile.Find("Finish");
            finish?.Active = island is { IsPassed: true, BoxDataList: [{ State: BoxData.BoxOpening }, ..] };
            // The chest of a stage may still be shut there.
            if (finish is { Active: true }) RedPointMgr.Put(finish, EID_ADVENTURE_SCENE_BOX, island!.SceneItem.Id);
            FillInfoSceneBox(tile, island);
            if (island is not null && island == current) ShowWhereWeAre(tile, place, island);
        }
        if (current is null)
        {
            boat.IfAlive()?.Active = false;
            Centre(islands.Length - 1);
        }
        FillChampions();
    }

    void Title(string text) => FillText(TopMenu, "ImgFlag/Title", text);

    static void FillInfoSceneBox(Node tile, AdventureSceneItem? island)
    {
        if (tile.Find("BtnBox") is not { } button) return;
        var box = island?.BoxDataList.FirstOrDefault();
        button.Active = box is { State: not BoxData.BoxOpening };
        if (!button.Active) return;
        var ready = box!.State == BoxData.BoxCanOpen && island!.IsPassed;
        button.Find("ImgBox0")?.Active = !ready;
        button.Find("ImgBox1")?.Active = ready;
        RedPointMgr.Put(button, EID_ADVENTURE_SCENE_BOX, island!.SceneItem.Id);
        ItemCell.Tap(button, () => OnClickBtnPassedSceneBox(island, box));
    }

    static void OnClickBtnPassedSceneBox(AdventureSceneItem island, BoxData box)
    {
        if (box.State == BoxData.BoxOpening) Pages.MessagePopUp(KeywordsMgr.T("ADVENTURE_NOTICE_HAD_OPEONING_SCENE_BOX"));
        else if (box.State == BoxData.BoxCanOpen && island.IsPassed)
            Pages.CurrentPage?.AskAndWait(() => Data.RequestGetAdventureBoxReward(island.SceneItem.Id));
        else ShowInside(box, "ADVENTURE_SHOW_SCENE_BOX_REWARD");
    }
    static void ShowInside(BoxData box, string title) =>
        Pages.OpenPage(PAGE_ID_BOXREWORD, new() { ["overlap"] = true, ["title"] = KeywordsMgr.T(title), ["boxId"] = box.ID });

    /// <summary>What was won waits until no other page is on its way.</summary>
    void Gained(int code, EnumInfo.DungeonRewardType from, int kind)
    {
        if (code != 0) return;
        FillMenu(TopMenu);
        FillSeen();
        if (Data.GetRewardByRewardType(from) is not { Count: > 0 } gains) return;
        var items = RewardProcess.TransformVirtualItemListToProtoItemInfoArray(gains)!;
        Pages.OpenWhenIdle(PAGE_ID_ADVENTURE_POP_GET,
            new() { ["overlap"] = true, ["rewardType"] = kind, ["proto_items"] = ProtoItemInfo.SummaryArrayToJson(items) });
    }

    /// <summary>The boat lies at the island where the story goes on. One that has just opened loses its lock first.</summary>
    void ShowWhereWeAre(Node tile, int place, AdventureSceneItem island)
    {
        Centre(place);
        if (unlocking) return;
        if (fromBattle && Data.Sighted == island.SceneItem.Id) Run(Unlock(tile)); else Moor(tile, "idle");
        (fromBattle, Data.Sighted) = (false, 0);
    }

    void Centre(int place)
    {
        if (centred || place < 0) return;
        centred = true;
        SetCurrentBigMapOnCenter(place);
    }

    /// <summary>The island before it is seen as well.</summary>
    void SetCurrentBigMapOnCenter(int place) => course = Math.Clamp((place - 1) * tiles[0].NeedBox().Size.X, 0, chart.Hidden.X);

    void StepChart()
    {
        if (course is not { } end) return;
        var (way, most) = (end - chart.Offset.X, pace * (float)World.Current.Clock.Delta);
        chart.Offset += new Vector2(Math.Clamp(way, -most, most), 0);
        if (Math.Abs(way) <= most) course = null;
    }

    void Moor(Node tile, string how)
    {
        if (boat.IsAlive()) Put(boat);
        else Load.One(package, "GrpDao", under: tile).Into(tile, made => { if (made is not null) Put(boat = made); });

        void Put(Node node)
        {
            node.SetParent(tile, keepWorld: false);
            // Left of the first island the chart ends. Islands lie higher and lower by turns, and the boat beside the chest before it.
            node.NeedBox().Place = new(tile == tiles[0] ? 52 : -8, tile.Find("Name")!.NeedBox().Place.Y + 100);
            node.Active = true;
            node.Find<Animator>("Dao")?.Play(how);
        }
    }

    IEnumerator Unlock(Node tile)
    {
        const float lockFalls = 1, shines = 1.5f;
        var closed = tile.Find("Lock")!;
        (unlocking, locked) = (true, tile);
        closed.Active = true;
        // The picture of the way back still lies over the chart.
        yield return OnTop();
        ShowFor("AdventurePassUIPage", shines);
        yield return Wait.Seconds(shines);
        var suo = Load.One(package, "GrpSuo", under: tile).For(this);
        yield return suo;
        if (suo.Result is { } falls) falls.Position += closed.NeedBox().Centre - falls.NeedBox().Centre;
        locked = null;
        closed.Active = false;
        yield return Wait.Seconds(lockFalls);
        suo.Result.IfAlive()?.Destroy();
        ReActiveGoForTime(tile.Find("NewArea"), shines);
        yield return Wait.Seconds(shines);
        Moor(tile, "cha");
        yield return Wait.Seconds(away);
        boat.IfAlive()?.Find<Animator>("Dao")?.Play("idle");
        unlocking = false;
    }

    /// <summary>A band over the page that goes by itself.</summary>
    void ShowFor(string banner, float seconds, Action<Node>? fill = null) => Load.One(package, banner, under: Template).For(this, made =>
    {
        if (made is null) return;
        fill?.Invoke(made);
        Later(seconds, () => made.IfAlive()?.Destroy());
    });

    void OnClickBtnMap(int place)
    {
        if (place < islands.Length) { OpenSubMap(place); return; }
        var level = place == islands.Length && Data.Ahead is { } next && next.LowLevel > Player.Level ? next.LowLevel : 0;
        Pages.MessagePopUp(level > 0 ? KeywordsMgr.T("ADVENTURE_NOTICE_SCENE_LEVEL").Fill(level)
            : KeywordsMgr.T("ADVENTURE_NOTICE_SCENE_NOT_OPEN"));
    }

    /// <summary>From the island back to the chart, from there back to the harbour.</summary>
    void OnBtnCloseClick()
    {
        if (near < 0) { Close(); return; }
        near = -1;
        FillSeen();
    }

    [Click("GrpBottom/BtnShop")] void OnClickBtnShop() => Pages.OpenPage(PID_ADVENTURE_SHOP, new() { ["overlap"] = true });
    [Click("GrpBottom/BtnRank")] void OnClickBtnRank() => Pages.OpenPage(PAGE_ID_ADVENTURE_RANK, new() { ["overlap"] = true });
    [Click("GrpBottom/BtnTeam")] void OnClickBtnTeam() => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM);

    protected override void OnFrame()
    {
        base.OnFrame();
        StepSweep();
        StepChart();
        StepIsland();
    }

    public override int Close(JsonValue? parameter = null)
    {
        HidePortrait();
        return base.Close(parameter);
    }
    public override void Dispose()
    {
        HidePortrait();
        base.Dispose();
    }
}
