namespace Velmora.Game;

/// <summary>The guild's board in chalk: the player's own tasks, those of all, and what the Sunken Hall asks for.</summary>
[Page(PAGE_ID_GUILD_TASK, "ui/guild:GuildQuestUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIGuildTaskPage : GuildRoomPage
{
    [Opened("tabType")] readonly int tabType;

    const int TabPersonal = 1, TabGuild = 2, TabGuildDungeon = 3;

    [Widget("GrpTap/Tab{i}", Count = 3, First = 1)] readonly Toggle[] tabs = [];
    [Widget("ImgFrame/GrpMe")] readonly Node mGrpPersonalTask = null!;
    [Widget("ImgFrame/GrpGuild")] readonly Node mGrpGuildTask = null!;
    [Widget("ImgFrame/GrpGuildDungeon")] readonly Node mGrpGuildDungeonTask = null!;

    Cells<PersonalHonourTaskItem> own = null!;
    Cells<GuildHonourTaskItem> everybodys = null!;
    Cells<GuildDungeonTaskItem> halls = null!;
    int mTabType;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mTabType = tabType is (TabPersonal or TabGuild) and var tab ? tab : TabGuildDungeon;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        own = Cells<PersonalHonourTaskItem>("ImgFrame/GrpMe/GrpRank/Mask", task => task.TaskID, (cell, task) =>
        {
            FillTask(cell, task, $"({Math.Min(task.CurValue, task.Target)}/{task.Target})");
            cell.Text("GrpDaily/LblActive", KeywordsMgr.T("MSG_GUILD_HONOR") + task.Honor);
        });
        everybodys = Cells<GuildHonourTaskItem>("ImgFrame/GrpGuild/GrpGuest/Mask", task => task.TaskID, FillEverybodys);
        halls = Cells<GuildDungeonTaskItem>("ImgFrame/GrpGuildDungeon/GrpRank/Mask", task => task.TaskID, (cell, task) =>
        {
            FillTask(cell, task, task.GetStatus());
            cell.Show("GrpDaily/LblActive", false);
        });
        Refills(Fill, EID_GUILD_PERSONAL_TASK_FRESH, EID_GUILD_GUILD_TASK_FRESH, EID_GUILD_GUILD_DUNGEON_TASK_FRESH, EID_Guild_Info);
        Listen(this, EID_GUILD_GUILD_TASK_REGET, _ => ReGetTaskInfo());
        foreach (var (i, tab) in tabs.Index()) RedPointMgr.Put(tab.Node, ERD_GUILD_TASK_TAB, i + 1);
        // What the others do for everybody's tasks is seen while the page is open.
        Each(10, () => { if (mTabType == TabGuild) Guild?.RequestAllianceHonourPublicTaskList(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Silently(() => tabs[mTabType - 1].IsOn = true);
        Fill();
        Show();
    }

    // Also when the player comes back from where a task has led.
    public override void Show()
    {
        base.Show();
        ReGetTaskInfo();
    }

    void ReGetTaskInfo()
    {
        if (Guild is not { } guild) return;
        var request = mTabType switch
        {
            TabPersonal => guild.RequestAllianceHonourDailyTaskList,
            TabGuild => guild.RequestAllianceHonourPublicTaskList,
            _ => (Func<int>)guild.RequestAllianceDungeonTaskList,
        };
        guild.WhenFree(() => { if (!IsDisposed) Ask(request); });
    }

    [Click("GrpTap/Tab{i}", Count = 3, First = 1)]
    void OnTab(int tab)
    {
        if (tab == mTabType || !tabs[tab - 1].IsOn) return;
        mTabType = tab;
        Fill();
        ReGetTaskInfo();
    }

    void Fill()
    {
        if (Guild is not { } guild) return;
        (mGrpPersonalTask.Active, mGrpGuildTask.Active, mGrpGuildDungeonTask.Active) =
            (mTabType == TabPersonal, mTabType == TabGuild, mTabType == TabGuildDungeon);
        if (mTabType == TabGuild) { FillChests(guild); everybodys.Show(guild.HonourGuildTask); return; }
        if (mTabType == TabPersonal) own.Show(guild.HonourPersonalTask); else halls.Show(guild.GuildDungeonTask);
        FillStanding(guild, mTabType == TabPersonal ? mGrpPersonalTask : mGrpGuildDungeonTask,
            mTabType == TabPersonal ? (guild.GetFinishPersonalTaskNum(), guild.HonourPersonalTask.Count)
                : (guild.GetFinishGuildDungeonTaskNum(), guild.GuildDungeonTask.Count));
    }

    void FillStanding(GuildItem guild, Node group, (int Done, int All) tasks)
    {
        var (member, upper) = (guild.CurrentMember, group.Find("GrpUp")!);
        var step = member.CurrentHonourData;
        var next = member.HonourDic.GetValueOrDefault((step?.Level ?? 0) + 1);
        var needed = (next ?? step)?.MinHonor ?? 0;
        UIUtility.FillPortrait(member.IconId, upper.Find<Picture>("FellowBG/ImgFellow"));
        UIUtility.FillGuildHonourNameIcon(upper.Find<Picture>("FellowBG/Honor"), step?.Icon ?? "");
        upper.Find("NextRank")?.Active = next is not null;
        FillText(upper, "NextRank/text", next?.Name);
        FillText(upper, "Honor/num", $"{member.Honour}/{needed}");
        FillSlider(upper.Find<Slider>("SliderFellowStone"), needed > 0 ? Math.Min((float)member.Honour / needed, 1) : 1);
        upper.Find("Finish")?.Active = tasks.All > 0;
        FillText(upper, "Finish/num", $"{tasks.Done}/{tasks.All}");
    }

    void FillTask(Cell cell, HonourTask task, string state)
    {
        cell.Text("GrpDaily/LblName", task.Description);
        cell.Text("GrpDaily/LblName/LblTaskState", state);
        var grid = cell["GrpRewards/GridContent"]!;
        HideChild(grid);
        for (var i = 0; i < task.Rewards.Length; i++)
        {
            if (grid.Find($"GrpRewardsDetail{i}") is not { } gift)
                (gift = grid.Find("GrpRewardsDetail0")!.Copy(grid)).Name = $"GrpRewardsDetail{i}";
            gift.Active = true;
            var item = VirtualItem.Creator(task.Rewards[i]);
            Looks.Icon(gift.Find<Picture>("Image"), item);
            Looks.Frame(gift.Find<Picture>("ImgFrame"), item);
            FillText(gift, "Amount", item.Count);
            ItemCell.Tap(gift, () => UIMessage.Instance.ShowDetailInfoByID(item.ID, gift));
        }
        FillEnds(cell, "", "ImgFinishMark", task);
    }

    void FillEnds(Cell cell, string at, string mark, HonourTask task)
    {
        cell.Show(at + mark, task.IsGetReward);
        cell.Show(at + "BtnGet", task.CanClaim);
        cell.Show(at + "BtnGo", !task.IsFinish && !task.IsGetReward && TaskWays.Leads(task.TaskType));
        cell.Tap(at + "BtnGet", () => Ask(task.RequestReceiveReward));
        cell.Tap(at + "BtnGo", () => Go(task));
    }

    void Go(HonourTask task)
    {
        if (task is not GuildDungeonTaskItem) { TaskWays.Go(task.TaskType, task.Param); return; }
        if (!Pages.MayEnter(FunctionID.GuildCopy)) return;
        Close();
        SeaWorlds.VisitHall();
    }

    void FillEverybodys(Cell cell, GuildHonourTaskItem task)
    {
        const string quest = "GrpQuest/";
        FillSlider(cell[quest + "SliderFellowStone"]?.Get<Slider>(),
            task.Target > 0 ? Math.Min((float)task.CurValue / task.Target, 1) : 1);
        cell.Text(quest + "Text", task.Description);
        cell.Text(quest + "Amount", $"{Math.Min(task.CurValue, task.Target)}/{task.Target}");
        cell.Text(quest + "GrpReward/num", $"x{task.Score}");
        if (task.Rewards is [var first, ..])
        {
            cell.Text(quest + "GrpReward/num (1)", $"x{first.Count}");
            cell.Tap(quest + "GrpReward/Image", () => UIMessage.Instance.ShowDetailInfoByID(first.ID, cell.Node));
        }
        FillEnds(cell, quest, "ImgFinish", task);
    }

    void FillChests(GuildItem guild)
    {
        var upper = mGrpGuildTask.Find("GrpUp")!;
        FillText(upper, "num", guild.EffortValue);
        var most = guild.HonourBoxs.Keys.DefaultIfEmpty().Max();
        FillSlider(upper.Find<Slider>("SliderFellowStone"), most > 0 ? Math.Min((float)guild.EffortValue / most, 1) : 0);
        foreach (var (place, (score, chest)) in guild.HonourBoxs.Index())
        {
            if (upper.Find($"BtnBox{place}") is not { } button) continue;
            for (var state = BoxData.BoxNotHave; state <= BoxData.BoxOpening; state++)
                button.Find($"ImgBox{state}")?.Active = state == chest.State;
            FillText(button, "LblStarNum", score);
            SetButtonEventListener(button.Get<Button>(), () => OnClickChest(chest));
        }
    }

    void OnClickChest(BoxData chest)
    {
        if (chest.State == BoxData.BoxCanOpen) Ask(() => Guild?.RequestAllianceReceiveBoxReward(chest.ID));
        else if (chest.State == BoxData.BoxOpening) Pages.MessagePopUp(KeywordsMgr.T("ADVENTURE_NOTICE_HAD_OPEONING_SCENE_BOX"));
        else Pages.OpenOverlapPage(PAGE_ID_BOXREWORD, new()
        {
            ["title"] = KeywordsMgr.T("MSG_BOX_REWORD"), ["boxId"] = chest.ID, ["tableName"] = "alliance_honor_public_task_score_box",
        });
    }

    public override int Close(JsonValue? parameter = null)
    {
        if (IsOpened) EventMgr.Raise(EID_Guild_Info, 0);
        return base.Close(parameter);
    }
}
