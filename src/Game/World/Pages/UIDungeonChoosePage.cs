using System.Collections;

namespace Velmora.Game;

/// <summary>A chapter: its stages on a map, what waits at the chosen one, and the chests that stars open.</summary>
[Page(PAGE_ID_DUNGEON_SCENE, "ui/dungeon:DungeonChooseUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UIDungeonChoosePage : UIBasePage
{
    [Opened("fromBattle")] readonly bool mFromBattle;
    [Opened("battleresult")] readonly bool mWon;
    [Opened("left")] readonly bool mGaveUp;
    [Opened("sceneId")] readonly int sceneId;
    [Opened("sceneType")] readonly int sceneType = common;
    [Opened("dungeonID")] readonly int mLastDungeonID;
    [Opened("findItemID")] readonly int mFindID;
    [Opened("needCount")] readonly int mNeedCount;
    [Opened("curDungeon")] readonly int curDungeon;
    [Opened("HideTeamBtn")] readonly bool hidesTeam;
    [Opened("showState")] readonly bool showState;

    const int common = SceneData.SCENE_TYPE_COMMON, elite = SceneData.SCENE_TYPE_ELITE;

    int mSceneId, mSceneType = common, mCurDungeon;
    bool mbShowOpenTeamBtn;
    /// <summary>Which chapter was asked about last; 0 on arrival.</summary>
    int toldChapter;
    /// <summary>What happens to the scene lists is taken over by id: the page never keeps an old chapter.</summary>
    SceneItem CurScene = null!;

    static SceneData Scenes => Player.SceneMgr;

    [Widget("GrpChapterDetail/BtnLast")] readonly Button btnLast = null!;
    [Widget("GrpChapterDetail/BtnNext")] readonly Button btnNext = null!;
    [Widget("GrpChapterDetail/BtnWeather")] readonly Button btnWeather = null!;
    [Widget("GrpChapterDetail/ImgMap")] readonly Picture imgMap = null!;
    [Widget("RoughSea")] readonly Node roughSea = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        (mSceneId, mSceneType) = (sceneId, sceneType);
        if (showState && Scenes.CurSceneItem is { } current) (mSceneId, mSceneType) = (current.Id, current.Type);
        if (mFromBattle) Player.SceneMgr.Lost = !mWon;
        mbShowOpenTeamBtn = !hidesTeam;
        mCurDungeon = curDungeon;
        if (Scenes.GetSceneItem(mSceneType, mSceneId) is not { } scene)
        {
            Pages.MessagePopUp(KeywordsMgr.T("MSG_DUNGEONCHOOSE_LOCKED"));
            Close();
            return;
        }
        (toldChapter, choosesAnew) = (0, true);
        Take(scene);
        // Where the player has not come yet, the wish is forgotten.
        if (scene.GetDungeonItem(mCurDungeon) is { } wanted && wanted.Turn <= Scenes.CurrentTurn)
            scene.CurrentDungeon = wanted;
        else mCurDungeon = 0;
    }

    void Take(SceneItem scene)
    {
        (CurScene, mSceneId, mSceneType) = (scene, scene.Id, scene.Type);
        Scenes.CurSceneItem = scene;
        FetchBossDungeon();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        PrepareStages();
        PrepareChests();
        Refills(ComeBack);
        Listen(this, EID_STORY_DOING, OnStoryDoing);
        Listen(this, EID_OPEN_TEAM_CHOOSE_PAGE_COMPLETED, _ => Hide());
        Listen(this, EID_SHOW_BOX_EFFECT, _ => ShowRedPoint());
        Listen(this, EID_SWEEP_RESULT, e => { if (e.Code == 0) { FillEnemyInfo(); FillArrow(); } }, When.Shown);
        Listen(this, EID_BATTLE_SCENE_INFO, e => HandleRefresh(e.Code), When.Shown);
        Listen(this, EID_FRESH_DUNGEONSCENE, e => HandleRefresh(e.Code), When.Shown);
        Listen(this, EID_UI_REFRESH, e => { if (e.Code == 0) Refill(this, FillEnemyInfo); }, When.Shown);
        // A festival's days of better loot begin and end at midnight.
        EachMinute(FillEnemyInfo);
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (mFromBattle) MusicMgr.Instance?.PlayBGMusic(MusicMgr.music_worldmap);
        FillChapter();
        ShowRedPoint();
        ShowTeamButton();
        Show();
        AskForStories();
        mbShowOpenTeamBtn = true;
        justOpen = true;
        Run(OpenOtherPage());
        Run(Celebrate());
    }

    void FillChapter()
    {
        FillText(TopMenu, "ImgFlag/Title", KeywordsMgr.T("MSG_DUNGEONCHOOSE_CHAPTER").Fill(mSceneId % 100, CurScene.Name));
        SetButtonEventListener(backBtn, OnClickBack);
        Looks.Put(imgMap, "res/chaptermap", CurScene.AssetPath, null);
        FillDungeonList();
        FillArrow();
        FillBoxInfo();
        FillWeather();
        MarkWays();
    }

    void ShowTeamButton() => btnTeam.Node.Active = mbShowOpenTeamBtn && !Pages.HasOpenPage(PAGE_ID_DUNGEON_SELECT_TEAM);

    protected override void TakePlace() => Take(Scenes.Return(CurScene, standing));

    void ComeBack()
    {
        ShowTeamButton();
        FillChapter();
        AskForStories();
    }

    /// <summary>The chapter after this one is there once its last stage is won and the captain is ready for it.</summary>
    void FillArrow()
    {
        btnLast.Node.Active = mSceneId != (mSceneType == common ? SceneData.FirstChapter : SceneData.FirstStorm);
        var next = CurScene.HasPassed && UnLockData.Instance.GetUnLockItemBySceneID(mSceneId + 1)?.CheckEnterCondition() == true;
        btnNext.Node.Active = next;
        if (next) Scenes.RequestOpenNewScene(mSceneType, mSceneId + 1);
    }

    /// <summary>Chests may wait in other chapters.</summary>
    void MarkWays()
    {
        const int nowhere = -1;
        void Mark(Button way, int type, Func<SceneItem, bool> leads) => RedPointMgr.Put(way.Node, ERD_WORLD_CHAPTER_BOX,
            Scenes.GetSceneItemsByType(type)?.FirstOrDefault(chapter => leads(chapter) && ChapterMarks.Chests(chapter.Id) > 0)?.Id
                ?? nowhere, place: ERD_TEAM_TOP);
        Mark(btnLast, mSceneType, chapter => chapter.Id < mSceneId);
        Mark(btnNext, mSceneType, chapter => chapter.Id > mSceneId);
        Mark(btnWeather, mSceneType == common ? elite : common, _ => true);
    }

    [Click("GrpChapterDetail/BtnLast")] void OnClickLastChapter() => Turn(-1);
    [Click("GrpChapterDetail/BtnNext")] void OnClickNextChapter() => Turn(1);
    void Turn(int by)
    {
        if (Scenes.GetSceneItem(mSceneType, mSceneId + by) is { } scene) Go(scene, anew: false);
    }

    /// <param name="anew">Chooses the stage whose turn it is, instead of the one that was looked at there last.</param>
    void Go(SceneItem scene, bool anew)
    {
        HideDialog();
        (mCurDungeon, choosesAnew) = (0, anew);
        Take(scene);
        FillChapter();
        SceneData.SetChapterState(imgMap.Node, true);
        AskForStories();
    }

    /// <summary>The same story in worse weather, and back.</summary>
    [Click("GrpChapterDetail/BtnWeather")]
    void OnClickWeather()
    {
        if (mSceneType != common || Pages.MayEnter(FunctionID.EliteDungeon)) Run(Change(mSceneType == common ? elite : common));
    }

    IEnumerator Change(int type)
    {
        yield return Scenes.FetchReady(type);
        if (Scenes.GetSceneItem(type, type == common ? Scenes.GetLastSceneID() : Scenes.GetLastEliteSceneID()) is { } scene)
            Go(scene, anew: true);
        else Pages.MessagePopUp(KeywordsMgr.T("STORM_FIRST"));
    }

    void FillWeather()
    {
        roughSea.Active = mSceneType == elite;
        var open = Player.FunctionOpen.CheckFunction(FunctionID.EliteDungeon);
        FillText(btnWeather.Node, "Text", KeywordsMgr.T(mSceneType == common ? "STORM_GO" : "STORM_LEAVE"));
        btnWeather.Node.Find("Lock")?.Active = !open;
        btnWeather.Node.Find<Picture>("ImgIcon")?.Grey = !open;
        // Whose keepsakes lie in the storm, if he would complete a bond.
        var hero = btnWeather.Node.Find("GrpHero");
        hero?.Active = false;
        Scenes.ShowRelationHeroId(mSceneType == common ? mSceneId + SceneData.FirstStorm - SceneData.FirstChapter : mSceneId, hero);
    }

    void HandleRefresh(int code)
    {
        const int noMoreTries = 213;
        if (code == noMoreTries) Pages.MessagePopUp(KeywordsMgr.T("MSG_ENTER_MAX_CNT"));
        else if (code == 0)
        {
            TakePlace();
            FillEnemyInfo();
        }
    }

    // The story may want to speak first; until it has answered nobody fights.
    bool mIsCheckingGuide, mIsCheckAllGuide, mIsDoGuild;

    void AskForStories()
    {
        mIsCheckingGuide = true;
        if (toldChapter != mSceneId)
        {
            var arrives = toldChapter == 0;
            (toldChapter, mIsCheckAllGuide) = (mSceneId, false);
            Query("STORY_MAINCHAPTER", new() { ["chapter"] = mSceneId });
            if (CurScene.GetDungeonByTurn(Scenes.CurrentTurn) is { } next)
                Query("STORY_MAINCHAPTER", new() { ["chapter"] = mSceneId, ["dungeon"] = next.Id });
            // Nobody consoles a crew that was only called back: they would have no words left after a true defeat.
            if (arrives && mFromBattle && !mGaveUp)
                Query("STORY_BATTLERESULT", new() { ["chapter"] = mSceneId, ["dungeon"] = mLastDungeonID, ["won"] = mWon });
        }
        mIsCheckAllGuide = true;
        Query("STORY_BOX", new() { ["chapter"] = mSceneId, ["star"] = CurScene.Star });

        static void Query(string key, JsonValue about) =>
            EventMgr.Raise(EID_STORY_QUERY, new JsonValue { ["funcKey"] = key, ["paramStr"] = about });
    }

    /// <summary>0 while a story is told.</summary>
    void OnStoryDoing(CoreEvent e)
    {
        Player.IsShowPlot = true;
        if (e.Code == 0) mIsDoGuild = true;
        if (!mIsCheckAllGuide) return;
        if (mIsDoGuild) mIsDoGuild = false; else mIsCheckingGuide = false;
    }

    /// <summary>The end of a battle may have sent the player here on his way to another page.</summary>
    IEnumerator OpenOtherPage()
    {
        var (page, param) = Player.EndBattlePopPage switch
        {
            PAGE_ID_FELLOW when Player.FellowInventory.GetAllFellow() is [var first, ..] =>
                (PAGE_ID_FELLOW, new JsonValue { ["starLevelUp"] = first.ID }),
            PAGE_ID_DUNGEON_SELECT_TEAM => (PAGE_ID_DUNGEON_SELECT_TEAM, new() { ["fromDungeonChoosePage"] = true }),
            PAGE_ID_DRAW_CARD => (PAGE_ID_DRAW_CARD, null),
            _ => (0, null),
        };
        if (page == 0) yield break;
        Player.EndBattlePopPage = 0;
        Pages.OpenWhenIdle(page, param);
    }

    /// <summary>The first win of a chapter's last stage, once everybody has spoken.</summary>
    IEnumerator Celebrate()
    {
        const float silence = 0.5f;
        if (!mFromBattle || !mWon || !CurScene.IsLastDungeon(mLastDungeonID) || !UIChapterDonePage.IsNew(CurScene)) yield break;
        var (done, quiet) = (CurScene, 0f);
        while (quiet < silence)
        {
            yield return null;
            quiet = IsShow && IsTopPage && !mIsCheckingGuide ? quiet + World.Current.Clock.Delta : 0;
        }
        if (Pages.OpenPageWithRet(UIChapterDonePage.Id,
            new() { ["overlap"] = true, ["scene"] = done.Id, ["type"] = done.Type }) is UIChapterDonePage page)
            page.GoOn = () => Run(Change(done.Type));
    }

    void OnClickBack()
    {
        HideDialog();
        Close();
        if (mFromBattle && !GameMgr.Instance.IsInMainCity) TranscriptTool.ReturnToMainCityOrWorldMap(0, null);
    }

    public override void ConnectionLost(int type)
    {
        base.ConnectionLost(type);
        Scenes.IsRequesting = false;
    }
}
