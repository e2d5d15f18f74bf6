namespace Velmora.Game;

/// <summary>At which tide to open the hall: the water says how hard it is.</summary>
[Page(PAGE_ID_GUILD_INSTANCE_OPEN, "ui/union:GuildDungeonOpenUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class UIUnionInstancePage : GuildRoomPage
{
    [Opened("Type")] readonly int mOpenType;
    [Opened("ID{i}", First = 1)] readonly int[] mInstanceID = [];

    const string depths = "ImgOpenBG/ImgDungeonBG/ImgDifficultyBG/";

    [Widget(depths + "Easy")] readonly Toggle easy = null!;
    [Widget(depths + "Hard")] readonly Toggle hard = null!;
    [Widget(depths + "Hell")] readonly Toggle hell = null!;
    [Widget("ImgOpenBG/ImgConsumeBG/Consume")] readonly Label mCostText = null!;

    int[] mCost = [];
    int mChooseIndex;
    // What lies in the stores comes with what others may know of a guild.
    bool known;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mCost = [.. mInstanceID.Select(scene => DataTableMgr.Instance.GetSceneSettingTable(scene)?.ConsumeMoney ?? 0)];
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Refills(Fill);
        Listen(this, EID_GUILD_REFRESH_SELF_COMMON_INFO, e =>
        {
            known |= e.Code == 0;
            Refill(this, Fill);
        });
        // Somebody has given to the stores while the page is open.
        Listen(this, EID_Guild_Info, e => { if (e.Code == 0) AskForStores(); }, When.Shown);
        Listen(this, EID_GET_GUILD_DUNGEON_LIST, e =>
        {
            if (e.Code != 0 || Guild?.HallOf(mOpenType) is not { State: HallState.Open } hall) return;
            Close();
            Pages.OpenWhenIdle(PAGE_ID_GUILD_INSTANCE_GO, new() { ["ID"] = hall.DungeonID, ["Type"] = hall.Type });
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillText(Template, "ImgOpenBG/ImgDungeonBG/LblDungeonName", DataTableMgr.Instance.GetSceneSettingTable(mInstanceID[0])?.Name);
        AskForStores();
        Fill();
        Show();
    }

    void AskForStores() => Player.GuildMgr.WhenFree(() => { if (!IsDisposed) Ask(Player.GuildMgr.RequestSelfAllianceCommonInfo); });

    void Fill()
    {
        foreach (var (place, depth) in (ReadOnlySpan<(int, Toggle)>)[(0, easy), (1, hard), (2, hell)])
            depth.Node.Find("CheckMark")?.Active = place == mChooseIndex;
        var stored = Guild?.Contribution ?? 0;
        mCostText.Text = !known ? "" :
            $"<color={(stored < mCost[mChooseIndex] ? FontColorInfo.Red : FontColorInfo.Green)}>{stored}</color>/{mCost[mChooseIndex]}";
    }

    void Choose(int depth)
    {
        mChooseIndex = depth;
        Fill();
    }
    [Click(depths + "Easy")] void OnEasy() => Choose(0);
    [Click(depths + "Hard")] void OnHard() => Choose(1);
    [Click(depths + "Hell")] void OnHell() => Choose(2);

    [Click("ImgOpenBG/BtnOK")]
    void OnClickOpen()
    {
        if (Guild is not { } guild) return;
        if (!known) { if (!IsServing) AskForStores(); }
        else if (guild.Contribution < mCost[mChooseIndex]) Pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_CONTRIBUTION_NOT_ENOUGH"));
        else AskAndWait(() => guild.RequestOpenGuildDungeon(mOpenType, mInstanceID[mChooseIndex]));
    }
    [Click("ImgOpenBG/BtnCancel")] void OnClickClose() => Close();
}
