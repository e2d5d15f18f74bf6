namespace Velmora.Game;

/// <summary>
/// The stages of one of the day's short fights: what the chosen one brings, how strong one should be, and the ways to win it.
/// </summary>
public abstract class TrialPage : UIBasePage
{
    [Opened("sceneType")] readonly int sceneType;
    [Opened("findItemID")] readonly int mFindID;
    [Opened("fromBattle")] readonly bool fromBattle;

    const string panel = "ImgFrame/GrpRight/";

    [Widget(panel + "BtnSweep")] readonly Button sweep = null!;
    [Widget(panel + "BtnGo")] readonly Button go = null!;
    Cells<ResourceSceneItem> stages = null!;
    Cells<ItemData> prizes = null!;

    /// <summary>The stages that were won are known.</summary>
    bool mIsGetResourceInfo;

    protected DayFights Mode { get; private set; } = null!;
    /// <summary>The chosen stage; null until everything is known.</summary>
    protected ResourceSceneItem? Stage { get; private set; }
    protected virtual int SceneType => sceneType;
    /// <summary>Events after the tries and after the stages were told.</summary>
    protected abstract (int Counted, int Informed) News { get; }

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        Mode = DayFights.Of(SceneType) ?? Player.SceneMgr.GoldResourceScene;
        // Whoever repeats a stage finds it chosen when he comes back. One that he has just won for the first time leads on to the next.
        if (fromBattle && Mode.CurrentScene is { IsPass: true } repeated) Stage = repeated;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        prizes = Cells<ItemData>(panel + "Reward", item => item, Prizes.Fill);
        stages = Cells<ResourceSceneItem>("ImgFrame/GrpLeft", stage => stage.SceneID, Fill);
        Listen(this, News.Counted, e => { if (e.Code == 0) FirstFill(); });
        Listen(this, News.Informed, e =>
        {
            if (e.Code != 0) return;
            mIsGetResourceInfo = true;
            if (Mode.KnowsCount) FirstFill(); else Ask(Mode.RequestRestCount);
        });
        // Whoever is refused has looked at old numbers.
        foreach (var news in new[] { EID_BATTLE_START_DUNGEON, EID_SWEEP_RESULT })
            Listen(this, news, e => { if (e.IsRefused) Mode.WhenFree(() => { if (!IsDisposed) Mode.RequestRestCount(); }); });
        // The tries are asked for after the stages.
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => Mode.WhenFree(() => { if (!IsDisposed) Mode.RequestInfo(); }));
        Listen(this, EID_UI_REFRESH, _ => Refill(this, FillDungeonInfo));
        Refills(FillAll, EID_BATTLE_END_DUNGEON);
    }

    protected override void FillContent()
    {
        base.FillContent();
        // Somebody else may be asking right now.
        Mode.WhenFree(() => { if (!IsDisposed) Ask(Mode.RequestInfo); });
        FillAll();
        Show();
    }

    void FirstFill()
    {
        if (!mIsGetResourceInfo) return;
        Stage = Mode.ResourceSceneItem.Find(stage => stage.SceneID == Stage?.SceneID) ?? Mode.Reached;
        FillAll();
    }

    protected virtual void FillAll()
    {
        // The highest stands on top.
        stages.Show(mIsGetResourceInfo ? Mode.ResourceSceneItem.AsEnumerable().Reverse() : [], Stage?.SceneID);
        FillDungeonInfo();
    }

    ResourceSceneItem? Before(ResourceSceneItem stage) =>
        Mode.ResourceSceneItem.ElementAtOrDefault(Mode.ResourceSceneItem.IndexOf(stage) - 1);
    bool IsOpen(ResourceSceneItem stage) => stage.CheckUnLockCondition() && Before(stage) is null or { IsPass: true };

    void Fill(Cell cell, ResourceSceneItem stage)
    {
        var (open, before) = (IsOpen(stage), Before(stage));
        cell.Show("Unlock", open);
        cell.Show("Lock", !open);
        cell.Show("Unlock/Select", cell.Chosen);
        cell.Text("Unlock/Level", stage.Description);
        cell.Text("Lock/Words/Name", stage.Description);
        // Only the next one says what it waits for.
        cell.Show("Lock/Words/Misson", before is not null && (Before(before) is null || IsOpen(before)));
        cell.Text("Lock/Words/Misson", !stage.CheckUnLockCondition() ? stage.UnLockConditionDes + KeywordsMgr.T("NOTICE_OPEN")
            : KeywordsMgr.T("MSG_RESOURCE_PRE_PASS").Fill(before?.Description ?? ""));
        cell.Tap(() => OnBtnChooseDungeon(stage));
    }

    void OnBtnChooseDungeon(ResourceSceneItem stage)
    {
        if (!IsOpen(stage))
        {
            stage.CheckUnLockCondition();
            var missing = stage.UnLockConditionDes;
            Pages.MessagePopUp(Before(stage) is not { } before ? missing + KeywordsMgr.T("NOTICE_OPEN")
                : string.Join(". ",
                    new[] { missing, KeywordsMgr.T("MSG_RESOURCE_PRE_PASS").Fill(before.Description) }.Where(text => text.Length > 0)));
            return;
        }
        Stage = stage;
        stages.Select(stage.SceneID);
        FillDungeonInfo();
    }

    protected virtual bool IsSpared(ResourceSceneItem stage) => stage.CheckSweepCondition() && stage.IsPass;
    protected virtual bool IsSweepLocked(ResourceSceneItem stage) => !stage.CheckSweepCondition();
    protected virtual int Most => Mode.MaxPlayCount;

    protected virtual void FillDungeonInfo()
    {
        var left = Math.Max(Mode.RestPlayCount, 0);
        FillText(Template, panel + "Times/Amount", Mode.KnowsCount ? $"{Toned.Short($"{left}", left < 1)}/{Most}" : "");
        Face(go, left > 0 && Stage is not null);
        Face(sweep, left > 0 && Stage is not null && IsSpared(Stage), "btn_normal");
        sweep.Node.Find("Lock")?.Active = Stage is not null && IsSweepLocked(Stage);
        FillText(Template, panel + "FightMine", Player.FightPower);
        prizes.Show(Stage?.ShowItems ?? []);
        // Empty until the answer is there; nothing would leave the template's example.
        FillText(Template, panel + "Fight", $"{Stage?.RecommendMight}");
        FillText(Template, panel + "RewardMax", $"{Stage?.MaxGold}");
        foreach (var part in new[] { "Most", "RewardMax" }) Template.Find(panel + part)?.Active = Stage is { MaxGold: > 0 };
    }
    static void Face(Button button, bool ready, string look = "btn_yellow") =>
        Looks.Put(button.Node.Get<Picture>(), "res/atlas_newcommon", ready ? look : "btn_grey", null);

    /// <summary>Why the chosen stage can't be won without a fight; null when it can.</summary>
    protected virtual string? Objection(ResourceSceneItem stage) => !stage.CheckSweepCondition() ? stage.GetSweepDes()
        : stage.IsPass ? null : KeywordsMgr.T("MSG_RESOURCE_PASS");

    bool HasTries()
    {
        if (Mode.RestPlayCount > 0) return true;
        UITipsMgr.Instance.ShowNotEnoughTip(NotEnoughType.ENTER_COUNT_NOT_ENOUGH);
        return false;
    }

    [Click(panel + "BtnSweep")]
    void OnBtnSweep()
    {
        if (Stage is not { } stage || Player.BattleStartEndMgr.IsStarting) return;
        if (Objection(stage) is { } why) { Pages.MessagePopUp(why); return; }
        if (!HasTries()) return;
        Mode.Choose(stage);
        var wish = new JsonValue { ["overlap"] = true, ["tries"] = Mode.RestPlayCount };
        if (mFindID != 0) wish["findItemID"] = mFindID;
        wish.Number = 1;
        Pages.OpenPage(PAGE_ID_DUNGEON_SWEEP, wish);
    }

    [Click(panel + "BtnGo")]
    void OnBtnStartBattle()
    {
        if (Stage is not { } stage || !MayStart() || !HasTries()) return;
        Player.BattleStartEndMgr.StartBattle(() => Mode.Choose(stage));
    }
    protected virtual bool MayStart() => true;
}

/// <summary>Gull Rock and Story Cove.</summary>
[Page(PAGE_ID_RESOURCE_DUNGEON, "ui/dungeon:NewDunResUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIResourceDungeonPage : TrialPage
{
    bool IsStory => SceneType == SceneData.SCENE_TYPE_RESOURCE_EXP;
    protected override (int, int) News => IsStory ? (EID_RESOURCE_EXP_GET_FINISH_COUNT, EID_RESOURCE_EXP_GET_INFO)
        : (EID_RESOURCE_GOLD_GET_FINISH_COUNT, EID_RESOURCE_GOLD_GET_INFO);

    protected override void InitializePage()
    {
        // Stories bring experience, not gulls.
        if (IsStory)
        {
            FillText(Template, "ImgFrame/GrpRight/Most/Kind", KeywordsMgr.T("MSG_RESOURCE_EXP_MOST"));
            Template.Find("ImgFrame/GrpRight/Most/Sign")?.Active = false;
            Looks.Put(Template.Find<Picture>("ImgFrame/GrpLeft/List/Item/Unlock/ImgSign"), "symbols", "scroll");
        }
        base.InitializePage();
        Template.Find("ImgFrame/GrpRight/Gold")?.Active = !IsStory;
        Template.Find("ImgFrame/GrpRight/Exp")?.Active = IsStory;
        FillText(Template, "TopMenu/ImgFlag/Title", KeywordsMgr.T(IsStory ? "MSG_RESOURCE_EXP" : "MSG_RESOURCE_GOLD"));
    }
}
