namespace Velmora.Game;

/// <summary>
/// What captains shout over a boss: the button, the letter on which the player writes his own, and whether he wants to see any.
/// </summary>
public sealed class DanmuManager : Component
{
    const float REQUEST_DANMU_INTERVAL = 3;
    const string create = "CreateDanmu/";

    static readonly Stored<int> enable_danmu = new("enable_danmu", 1);

    UIBasePage page = null!;
    DanmuPlayer? mPlayer;
    Node button = null!, letter = null!;
    Field input = null!;
    int mDungeonId, mHiddenFrom;
    float mRequestInterval;
    bool mIsStart, mWrites;

    static bool Wanted => enable_danmu.Value == 1;

    public void InitDanmu(UIBasePage host)
    {
        page = host;
        mPlayer = Node.Find("GrpTracks")?.Need<DanmuPlayer>();
        (button, letter, input) = (Node.Find("BtnDanmu")!, Node.Find("CreateDanmu")!, Node.Find<Field>(create + "GrpUp/InputField")!);
        page.SetButtonEventListener(button.Get<Button>(), OnClickDanmu);
        page.SetButtonEventListener(Node.Find<Button>(create + "GrpDown/BtnSubmit"), OnClickSubmitCreate);
        page.SetButtonEventListener(Node.Find<Button>(create + "BtnClose"), () => letter.Active = false);
        button.Active = letter.Active = false;
        Listen(this, EID_UI_REFRESH, _ => FillDanmuCost());
        // Whoever goes into the fight hears the boss himself.
        Listen(this, EID_THE_WORLD_OF_ADVENTURE_START_DUNGEON, e => { if (e.Code == 0) StopDanmu(); });
        var hidden = Node.Find<Toggle>(create + "GrpDown/Toggle")!;
        hidden.IsOn = !Wanted;
        page.SetToggleEventListener(hidden, (_, on) => OnEnableDanmuToggleChanged(!on));
        UpdateEnableDanmu();
    }

    public void StartDanmu(int dungeonid)
    {
        StopDanmu();
        mDungeonId = dungeonid;
        mIsStart = button.Active = true;
        FillDanmuCost();
        if (Wanted) Play();
    }
    void Play()
    {
        DanmuDataManager.Instance.Return(mDungeonId);
        mPlayer?.StartPlay(mDungeonId);
    }

    public void StopDanmu()
    {
        mHiddenFrom = 0;
        if (!mIsStart) return;
        mPlayer?.StopPlay();
        mIsStart = button.Active = letter.Active = false;
    }
    /// <summary>Another page lies over them; they go on behind it.</summary>
    protected override void OnDisabled()
    {
        var (boss, writes) = (mIsStart ? mDungeonId : mHiddenFrom, mIsStart ? letter.Active : mWrites);
        StopDanmu();
        (mHiddenFrom, mWrites) = (boss, writes);
    }
    protected override void OnEnabled()
    {
        if (mHiddenFrom == 0) return;
        StartDanmu(mHiddenFrom);
        letter.Active = mWrites;
    }

    // Else it would be held, with its page, until the next fight on an island begins.
    protected override void OnDestroyed() => StopListening(this);

    void UpdateEnableDanmu()
    {
        button.Find("enable")?.Active = Wanted;
        button.Find("disable")?.Active = !Wanted;
        input.Interactable = Wanted;
        if (Node.Find<Button>(create + "GrpDown/BtnSubmit") is { } submit)
            (submit.Interactable, submit.Node.Get<Picture>()!.Grey) = (Wanted, !Wanted);
    }

    void OnEnableDanmuToggleChanged(bool on)
    {
        enable_danmu.Value = on ? 1 : 0;
        UpdateEnableDanmu();
        if (on && mIsStart) Play(); else mPlayer?.StopPlay();
    }

    static ItemData[] Price => DataTableMgr.Instance.Rows<DanmuCostTable>().FirstOrDefault()?.CostItems ?? [];
    void FillDanmuCost()
    {
        var cost = Price.FirstOrDefault();
        var diamond = Node.Find(create + "GrpDown/BtnSubmit/Diamond");
        diamond?.Active = cost is not null;
        if (cost is not null) UIUtility.FillCurrency(cost, diamond?.Get<Picture>(), diamond?.Find<Label>("Cost"));
    }

    protected override void OnFrame()
    {
        if (!mIsStart || !Wanted || DanmuDataManager.Instance.IsRequesting || (mRequestInterval -= Clock.Delta) >= 0) return;
        DanmuDataManager.Instance.RequestNext(mDungeonId);
        mRequestInterval = REQUEST_DANMU_INTERVAL;
    }

    void OnClickDanmu()
    {
        UIUtility.SyncSetImage(Node.Find<Picture>(create + "GrpUp/head"), "ui/comm/herolib", $"picon-{GameMgr.Player.PortraitIconID}");
        input.Text = "";
        FillDanmuCost();
        // Over everything else on the page.
        Node.Index = Node.Parent!.Children.Count - 1;
        letter.Active = true;
    }

    void OnClickSubmitCreate()
    {
        if (input.Text.Length == 0) return;
        if (Costs.Missing(Price) is { } lack) { lack.Offer(); return; }
        page.Ask(() => new Gate().Send("send_adventure_danmu", [mDungeonId, input.Text],
            reply => Intake.Apply(ProtoItemInfo.ParseArray(reply[0]))));
        letter.Active = false;
    }
}
