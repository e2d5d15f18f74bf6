namespace Velmora.Game;

/// <summary>The captain has risen. It stays long enough to be seen.</summary>
[Page(PAGE_ID_PLAYER_LEVEL_UP, "ui/pages:LegionLevelUpUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsNotify = true, FillsOnce = true)]
public sealed class UIPlayerLevelUp : UIBasePage
{
    [Opened("items")] readonly ProtoItemInfo[] gains = [];
    [Opened("newlevel")] readonly int newlevel;
    [Opened("oldlevel")] readonly int oldlevel;
    [Opened("oldstamina")] readonly int oldstamina;
    [Opened("newstamina")] readonly int newstamina;

    const float stays = 1.5f;
    const int levelTask = 4, chapterLevelTask = 5, mainQuests = 1;

    [Widget("GrpLevelUpInfo/NubLegionLevelAfter")] readonly Label lblLevel = null!;
    [Widget("GrpLevelUpInfo/GrpStrength")] readonly Node grpWind = null!;
    [Widget("GrpLevelUpInfo/GrpStrengthLimit")] readonly Node grpMostWind = null!;
    [Widget("GrpLevelUpInfo/GrpHeroes")] readonly Node grpHeroes = null!;
    [Widget("GrpLevelUpInfo/LblNext")] readonly Label lblNext = null!;
    [Widget("GrpLevelUpInfo/GrpReward")] readonly Node grpReward = null!;
    [Widget("LblTap")] readonly Node lblTap = null!;
    [Widget("BtnClose")] readonly Button btnClose = null!;
    [Widget("Light")] readonly Node light = null!;
    [Widget("GrpLevelUpInfo/Title")] readonly Node title = null!;

    Cells<VirtualItem> rewards = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        rewards = Cells<VirtualItem>("GrpLevelUpInfo/GrpReward/List", item => item, (cell, item) => ItemCell.Fill(cell.Node, item));
        lblTap.Active = btnClose.Enabled = false;
        Later(stays, () => lblTap.Active = btnClose.Enabled = true);
    }

    protected override void FillContent()
    {
        base.FillContent();
        var level = newlevel;
        var before = oldlevel is > 0 and var old ? old : level - 1;
        lblLevel.Text = $"{level}";
        Rise(grpWind, oldstamina, newstamina);
        Rise(grpMostWind, Player.GetMaxStamina(before), Player.GetMaxStamina(level));
        Rise(grpHeroes, Player.GetMaxFellowLevel(before), Player.GetMaxFellowLevel(level));
        // What has opened follows on a page of its own.
        lblNext.Text = Ladder.News().Length > 0 ? "" : Ladder.Next();
        VirtualItem[] items = [.. gains.Select(gain => VirtualItem.Creator(gain.item_id, gain.item_type, gain.item_num))];
        grpReward.Active = items.Length > 0;
        rewards.Show(items);
        FinishTasks(level);
        Show();
        ShowEffect("fx_TreasureWakeUp_2_prefab", light);
        ShowEffect("fx_zhuangbeishengjibao_prefab", lblLevel.Node);
        foreach (var (i, place) in new[] { title, grpWind.Find("After"), grpMostWind.Find("After"), grpReward }.Index())
            ShowEffect("fx_zhanduishengjilight_prefab" + (i == 0 ? "" : $" ({i})"), place);
        EventMgr.Raise(EID_STORY_QUERY,
            new JsonValue { ["funcKey"] = "STORY_LEVELUP", ["paramStr"] = new JsonValue { ["level"] = Player.Level } });
    }

    void Rise(Node group, int before, int after)
    {
        var more = after > before;
        FillText(group, "Before", more ? $"{before}" : "");
        group.Find<Picture>("Arrow")!.Enabled = more;
        FillText(group, "After", more ? $"<color={ColorInfo.green}>{after}</color>" : $"{after}");
    }

    /// <summary>The server knows it already, but tells it with the next list only.</summary>
    static void FinishTasks(int level)
    {
        var done = false;
        foreach (var task in (TaskItem[])[.. TaskMgr.Instance.GetTask(levelTask), .. TaskMgr.Instance.GetTask(chapterLevelTask)])
        {
            task.Data = level;
            if (task.IsDone || level < task.Target) continue;
            done = task.IsDone = true;
        }
        if (done) TaskMgr.Instance.TaskSort(mainQuests);
    }

    [Click("BtnClose")]
    void OnClickClose()
    {
        Close();
        Player.FellowInventory.WhenFree(() => Player.FellowInventory.RequestAutoLevelUpFellowList());
        Ladder.Follow();
    }
}
