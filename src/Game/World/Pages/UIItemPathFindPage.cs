using System.Collections;

namespace Velmora.Game;

/// <summary>Where an item can be found, and the way there.</summary>
[Page(PID_METERIAL_PATH_FIND, "ui/commprefab:WayFind", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIItemPathFindPage : UIBasePage
{
    [Opened("ID")] readonly int mItemId;
    [Opened("needCount")] readonly int mNeedCount;
    [Opened("NotHave")] readonly bool mNotHave;

    [Widget("ImgFrame/Equipment")] readonly Node item = null!;
    [Widget("ImgFrame/Image")] readonly Node list = null!;
    [Widget("ImgFrame/Lock")] readonly Node nowhere = null!;
    Cells<PathInfo> ways = null!;

    bool going;
    VirtualItem? mCurItem;
    PathData mPathData = new();

    static SceneData Scenes => Player.SceneMgr;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mCurItem = VirtualItem.Creator(mItemId);
        mPathData = PathData.Of(mCurItem);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        ways = Cells<PathInfo>("ImgFrame/Image/Mask", way => way, FillPath, "Path");
        // A way may have opened, and something may have been found.
        Refills(Fill, EID_BATTLE_SCENE_INFO, EID_DUNBEON_OPENSCENE);
        // Which stages are open is known once the chapters are.
        Run(Fetch());

        static IEnumerator Fetch()
        {
            yield return Scenes.FetchReady(SceneData.SCENE_TYPE_COMMON);
            yield return Scenes.FetchReady(SceneData.SCENE_TYPE_ELITE);
            if (Pages.CheckFunction(FunctionID.Challenge)) yield return Scenes.Fetch(SceneData.SCENE_TYPE_CHALLENGE);
        }
        Refills(Fill, EID_UI_REFRESH, EID_RESOURCE_GOLD_GET_FINISH_COUNT, EID_RESOURCE_EXP_GET_FINISH_COUNT,
            EID_GOLDCLASH_GET_FINISH_COUNT, EID_MAGICCLASH_GET_FINISH_COUNT, EID_SHIP_TRADE_BUY_GOODS);
        TriesToday.Learn();
    }

    protected override void FillContent()
    {
        base.FillContent();
        Fill();
        Show();
    }

    void Fill()
    {
        FillItem();
        var all = mPathData.PathInfos;
        nowhere.Active = all.Length == 0;
        ways.Show(all);
    }

    void FillItem()
    {
        item.Active = !mNotHave && mCurItem is not null;
        // The ways take the room of the item.
        if (!item.Active) list.NeedBox().Fill(20, 48, 20, 24);
        if (mCurItem is not { } thing) return;
        FillText(item, "Name", Quality.Coloured(thing));
        Looks.Icon(item.Find<Picture>("ImgEquipment"), thing);
        Looks.Frame(item.Find<Picture>("ImgFrame"), thing);
        var counted = !Goods.IsPiece(thing.Type);
        item.Find("Amount")?.Active = counted;
        item.Find("Text")?.Active = counted;
        var held = Player.GetItemCount(mItemId, thing.Type);
        FillText(item, "Amount",
            mNeedCount == 0 ? held : Toned.Part(held, mNeedCount));
    }

    void FillPath(Cell cell, PathInfo way)
    {
        way.IsUnlock = Objection(way) is null;
        cell.Text("GrpText/Mission", way.Description);
        var icon = cell["ImgMission"]?.Get<Picture>();
        // Favours are sold from the level on at which friends come, and refining.
        if (way.Gate is { IconName.Length: > 0, ID: not FunctionID.EquipRefine } gate && icon is not null) gate.FillIcon(icon);
        else Looks.Put(icon, "symbols", way switch
        {
            { IsStage: true } => "map",
            { ID: FunctionID.Tavern } => "food",
            { ID: FunctionID.Shop } => "shop",
            _ => "compass",
        });
        cell.Show("GrpUnlock", way.IsUnlock);
        var note = Objection(way) ?? Tries(way);
        cell.Show("GrpText/Need", note.Length > 0);
        cell.Text("GrpText/Need", note);
        cell.Tap(() => { if (!going) Run(Go(way)); });
    }

    /// <summary>Why nobody gets through there yet; null when it is open. The way to a shop has no gate of its own.</summary>
    static string? Objection(PathInfo way) => !way.CheckUnlock() ? way.GetUnlockDes()
        : way is { Type: 0, ID: FunctionID.Shop } && !Player.FunctionOpen.CheckShopFunction(way.Argument)
        ? Player.FunctionOpen.FunctionSpecUnLockDes(FunctionID.Shop) : null;

    /// <summary>What is left of today's tries, where they are counted.</summary>
    static string Tries(PathInfo way)
    {
        var (left, most) = way switch
        {
            { Type: SceneData.SCENE_TYPE_ELITE, Stage: { } stage } => (stage.RushMax - stage.Rushed, stage.RushMax),
            _ when FunctionOf(way) != FunctionID.ShipPlay && Today(way) is { } today => today,
            _ => (0, 0),
        };
        return most == 0 ? "" : left == 0 ? $"(<color=#B32D08FF>0</color>/{most})" : $"({left}/{most})";
    }

    static int FunctionOf(PathInfo way) => way.Type == 0 ? way.ID : Mode(way.Type).Function;

    /// <summary>The doors on the stairs share their tries; the Far Islands, which open with them, ask for none.</summary>
    static (int Left, int Most)? Today(PathInfo way) => FunctionOf(way) != FunctionID.Challenge ? TriesToday.Of(FunctionOf(way))
        : way.Argument > 0 && Scenes.IsGotSceneList(SceneData.SCENE_TYPE_CHALLENGE)
        ? (Scenes.ChallengeMgr.RestChallengeTime, Scenes.ChallengeMgr.ChallengeTimesMax) : null;

    IEnumerator Go(PathInfo way)
    {
        going = true;
        try
        {
            if (Objection(way) is { } why) Pages.MessagePopUp(why);
            else if (way.IsStage)
            {
                yield return Scenes.Fetch(way.Type);
                if ((way.ID == 0 ? Last(way.Type) : way.Stage) is { } stage)
                    OpenStage(way.Type, stage);
                else Pages.MessagePopUp(KeywordsMgr.T("MSG_DUNGEONCHOOSE_LOCKED"));
            }
            else if (Today(way) is { Left: <= 0 }) UITipsMgr.Instance.ShowNotEnoughTip(NotEnoughType.ENTER_COUNT_NOT_ENOUGH);
            else if (way.Type == 0) Player.FunctionOpen.OpenFunctionPage(way.ID, way.Argument, mItemId);
            else OpenMode(way.Type);
        }
        finally { going = false; }
    }

    /// <summary>The stage that was passed last.</summary>
    static DungeonItem? Last(int type) =>
        Scenes.GetSceneItemsByType(type)?.Select(scene => scene.GetDungeonByTurn(Scenes.GetCurrentTurn(type) - 1))
            .FirstOrDefault(stage => stage is not null);

    void OpenStage(int type, DungeonItem stage)
    {
        var param = new JsonValue
        {
            ["sceneId"] = stage.ScreenId, ["sceneType"] = type, ["curDungeon"] = stage.Id, ["HideTeamBtn"] = true,
            ["findItemID"] = mItemId,
        };
        if (mNeedCount != 0) param["needCount"] = mNeedCount;
        Pages.OpenPage(PAGE_ID_DUNGEON_SCENE, param);
    }

    static (int Function, int Page) Mode(int type) => type switch
    {
        SceneData.SCENE_TYPE_RESOURCE_GOLD => (FunctionID.CoinResourceDungeon, PAGE_ID_RESOURCE_DUNGEON),
        SceneData.SCENE_TYPE_RESOURCE_EXP => (FunctionID.ExpResourceDungeon, PAGE_ID_RESOURCE_DUNGEON),
        SceneData.SCENE_TYPE_CHALLENGE => (FunctionID.Challenge, PAGE_ID_THE_WORLD_OF_ADVENTURE),
        SceneData.SCENE_TYPE_ARENA => (FunctionID.Arena, PAGE_ID_ARENA_MAIN),
        SceneData.SCENE_TYPE_MAGICCLASH => (FunctionID.MAGICCLASH, PAGE_ID_MAGICCLASH),
        SceneData.SCENE_TYPE_GOLDCLASH => (FunctionID.GOLDCLASH, PAGE_ID_GOLDCLASH),
        _ => (0, 0),
    };

    void OpenMode(int type)
    {
        var (function, page) = Mode(type);
        if (page == 0) Pages.MessagePopUp(KeywordsMgr.T("MSG_ITEM_PATH_FINDING_FUNCTION_LOCKED"));
        else if (Pages.MayEnter(function)) Pages.OpenPage(page, new() { ["sceneType"] = type, ["findItemID"] = mItemId });
    }
}
