namespace Velmora.Game;

/// <summary>The same against the clock: the best times of all harbours on the wall, and prizes for quick ones.</summary>
public abstract class ClashPage : TrialPage
{
    const string wall = "ImgFrame/GrpRank/";

    [Widget(wall + "BtnRank")] readonly Node rankTab = null!;
    [Widget(wall + "BtnReward")] readonly Node rewardTab = null!;
    [Widget(wall + "BtnRankGo")] readonly Button rankGo = null!;
    [Widget(wall + "BtnRewardGo")] readonly Button rewardGo = null!;
    Cells<ClashRank> ranks = null!;
    Cells<int> rewards = null!;
    BuyTries? buying;

    protected ClashFights Clash => (ClashFights)Mode;
    protected abstract (int Bought, int Ranked, int Rewarded) MoreNews { get; }
    protected abstract int MostBuys { get; }
    protected abstract int Price(int bought);
    protected abstract int RankPage { get; }
    protected override int Most => Mode.MaxPlayCount + Clash.HaveBuyCount;

    protected override void InitializePage()
    {
        base.InitializePage();
        ranks = Cells<ClashRank>(wall + "BtnRank/PlayerRank", rank => (rank.serverId, rank.characterId), Fill);
        rewards = Cells<int>(wall + "BtnReward/PlayerReward", place => place, FillReward);
        Listen(this, MoreNews.Bought, e => { if (e.Code == 0) Refill(this, FillDungeonInfo); });
        Listen(this, MoreNews.Ranked, e => { if (e.Code == 0) LearnTimes(); });
        Listen(this, MoreNews.Rewarded, e =>
        {
            if (e.Code == 0) FillWall(); else if (e.IsRefused && Stage is { } stage) Clash.RequestRank(stage.SceneID);
        });
        Turn(prizes: false);
        FillText(Template, "ImgFrame/CostTime", "");
        // The wall shall know what the player's team is worth today.
        Player.RequestUpdateFightPower();
    }

    int shown;
    protected override void FillDungeonInfo()
    {
        base.FillDungeonInfo();
        Template.Find("ImgFrame/GrpRight/Times/BtnPlus")?.Active = MostBuys > Clash.HaveBuyCount;
        AskForTimes();
    }

    void AskForTimes()
    {
        if (Stage is { } stage && stage.SceneID != shown && Clash.RequestRank(stage.SceneID) == RPCCallRecord.Sent) shown = stage.SceneID;
    }

    /// <summary>Another stage may have been chosen before they came: then its own are asked for.</summary>
    void LearnTimes()
    {
        if (Stage?.SceneID == shown) FillWall(); else AskForTimes();
    }

    protected override void FillAll()
    {
        // The times may be new after a fight; those that are on their way are.
        if (!Clash.IsReading) shown = 0;
        base.FillAll();
    }

    void FillWall()
    {
        if (Stage is not { } stage) return;
        ranks.Show(Clash.Rankitems);
        rewards.Show(Enumerable.Range(0, Math.Min(Clash.Rewards(stage.SceneID)?.GetRewardNum() ?? 0, Clash.RewardList.Count)));
        rewardGo.Node.Find("redpoint")?.Active = Clash.RewardList.Any(prize => prize.rewardCheck == ClashReward.Ready);
        FillText(Template, "ImgFrame/CostTime", KeywordsMgr.T("CLASH_BEST_TIME")
            .Fill(Clash.SelfBestTime == 0 ? KeywordsMgr.T("CLASH_NO_TIME") : ClashFights.Clock(Clash.SelfBestTime)));
    }

    void Fill(Cell cell, ClashRank rank)
    {
        Places.Fill(cell["GrpRank"], cell.Index + 1, "Rank");
        UIUtility.FillPlayerIcon(rank.head_icon_id, cell.Node.Find<Picture>("GrpRank/Head"));
        cell.Text("GrpRank/Name", PlayerText.Defuse(rank.name));
        cell.Text("GrpRank/Server/ServerName", DataTableMgr.Instance.GetServerNameDesTable(rank.serverId)?.Name);
        cell.Text("GrpRank/Time", ClashFights.Clock(rank.costTime));
        cell.Tap(() => Pages.OpenPage(RankPage, new() { ["rank"] = cell.Index, ["SceenId"] = Stage?.SceneID ?? 0, ["overlap"] = true }));
    }

    void FillReward(Cell cell, int place)
    {
        var (table, state) = (Clash.Rewards(Stage!.SceneID)!, Clash.RewardList[place].rewardCheck);
        cell.Text("Text", KeywordsMgr.T("CLASH_WITHIN").Fill(table.GetTimeNodeByIndex(place) / 1000));
        new Cells<ItemData>(this, cell["Reward"]!, item => item, Prizes.Fill, null).Show(table.GetRewardByIndex(place) ?? []);
        cell.Show("BtnGo", state == ClashReward.Ready);
        cell.Show("BtnNo", state == ClashReward.NotEarned);
        cell.Show("yilingqu", state == ClashReward.Taken);
        cell.Tap("BtnGo", () => Ask(() => Clash.RequestReward(Stage!.SceneID, place)));
        cell.Tap("BtnNo", () => Pages.MessagePopUp(KeywordsMgr.T("MSG_RESOURCE_REWORD_FAIL")));
        cell.Tap("yilingqu", () => Pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_BOX_HAVEGET")));
    }

    void Turn(bool prizes)
    {
        (rankTab.Active, rewardTab.Active) = (!prizes, prizes);
        Looks.Put(rankGo.Node.Get<Picture>(), "res/atlas_newcommon", prizes ? "btn_normal" : "btn_yellow", null);
        Looks.Put(rewardGo.Node.Get<Picture>(), "res/atlas_newcommon", prizes ? "btn_yellow" : "btn_normal", null);
    }
    [Click(wall + "BtnRankGo")] void OnBtnRank() => Turn(prizes: false);
    [Click(wall + "BtnRewardGo")] void OnBtnReward() => Turn(prizes: true);

    [Click("ImgFrame/GrpRight/Times/BtnPlus")]
    void OnBtnAdd() => (buying ??= new(this, () => MostBuys, () => Clash.HaveBuyCount, Price, Clash.RequestBuy)).Show(Template);
}

/// <summary>Bell Clash.</summary>
[Page(PAGE_ID_GOLDCLASH, "ui/dungeon:NewGoldClashUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIGoldClashDungeonPage : ClashPage
{
    protected override int SceneType => SceneData.SCENE_TYPE_GOLDCLASH;
    protected override (int, int) News => (EID_GOLDCLASH_GET_FINISH_COUNT, EID_GOLDCLASH_GET_INFO);
    protected override (int, int, int) MoreNews => (EID_GOLDCLASH_BUYCOUNT, EID_GOLDCLASH_RANK, EID_GOLDCLASH_REWARD);
    protected override int MostBuys => Player.VIP.CurVipItem?.GoldClashBuyTimes ?? 0;
    protected override int Price(int bought) => Player.VIP.GetBuyGoldClashCntCost(bought);
    protected override int RankPage => PAGE_ID_GOLDCLASH_RANK;
}

/// <summary>Spark Clash. What it brings turns with the day. So do the marks of what its boss shrugs off, if they are shown.</summary>
[Page(PAGE_ID_MAGICCLASH, "ui/dungeon:NewMagicClashUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIMagicClashDungeonPage : ClashPage
{
    const string marks = "ImgFrame/GrpRight/ResistAttention/";
    DateTime opened;

    protected override int SceneType => SceneData.SCENE_TYPE_MAGICCLASH;
    protected override (int, int) News => (EID_MAGICCLASH_GET_FINISH_COUNT, EID_MAGICCLASH_GET_INFO);
    protected override (int, int, int) MoreNews => (EID_MAGICCLASH_BUYCOUNT, EID_MAGICCLASH_RANK, EID_MAGICCLASH_REWARD);
    protected override int MostBuys => Player.VIP.CurVipItem?.MagicClashBuyTimes ?? 0;
    protected override int Price(int bought) => Player.VIP.GetBuyMagicClashCntCost(bought);
    protected override int RankPage => PAGE_ID_MAGICCLASH_RANK;

    protected override void FillContent()
    {
        opened = TimeInfo.GameDay;
        base.FillContent();
    }

    int Flag(ResourceSceneItem stage) => ((MagicClashSceneData)Mode).sweepDetail.ElementAtOrDefault(stage.SceneID - 1);
    protected override bool IsSpared(ResourceSceneItem stage) => Flag(stage) == 1;
    protected override bool IsSweepLocked(ResourceSceneItem stage) => Flag(stage) != 1;

    protected override void FillDungeonInfo()
    {
        base.FillDungeonInfo();
        var day = TimeInfo.GameDay.DayOfWeek;
        var physical = day is DayOfWeek.Monday or DayOfWeek.Wednesday or DayOfWeek.Friday;
        Template.Find(marks + "PhysicalResist")?.Active = physical;
        Template.Find(marks + "MagicResist")?.Active = !physical && day != DayOfWeek.Sunday;
        Template.Find(marks + "DoubleResist")?.Active = day == DayOfWeek.Sunday;
    }

    /// <summary>A new day has other sparks.</summary>
    protected override bool MayStart()
    {
        if (TimeInfo.GameDay == opened) return true;
        Pages.MessageDialog(KeywordsMgr.T("MSG_DAILY_ACTIVITY_MAGICCLASH_SHUTPAGE"), KeywordsMgr.T("BTN_OK"), _ => Close(), false);
        return false;
    }
}
