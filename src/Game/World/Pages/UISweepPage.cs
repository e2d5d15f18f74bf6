using System.Collections;

namespace Velmora.Game;

/// <summary>Sweeps the current stage and tells what each run has brought.</summary>
[Page(PAGE_ID_DUNGEON_SWEEP, "ui/dungeon:SweepRewardsSPage", Enter.Grow, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UISweepPage : UIBasePage
{
    [Opened("findItemID")] readonly int mFindID;
    [Opened("needCount")] readonly int mNeedCount;
    [Opened("tries")] readonly int tries = int.MaxValue;

    const float nextRun = 0.2f, bannerStays = 1;
    const int places = 7, beside = -112, around = 234, runHigh = 92, runsInSight = 4;

    sealed record Round(int Number, List<VirtualItem> Items, List<VirtualItem> Gala);

    [Widget("ImgFrame")] readonly Node frame = null!;
    [Widget("ImgFrame/BtnOK")] readonly Button btnOk = null!;
    [Widget("ImgFrame/BtnSweepAgain")] readonly Button btnAgain = null!;
    [Widget("ImgFrame/SweepTip")] readonly Node tip = null!;
    [Widget("ImgFrame/ExtraItem")] readonly Node extra = null!;
    [Widget("ImgFrame/MultiGet")] readonly Picture multiple = null!;
    [Widget("GrpSweepEnd")] readonly Node banner = null!;
    Cells<Round> runs = null!;
    Cells<VirtualItem> extras = null!;

    int mSweepNum;
    /// <summary>Runs that are still allowed today; of chapters, as many as the wind lasts.</summary>
    int mTries;
    /// <summary>Runs are being shown, one after the other.</summary>
    bool showing;
    /// <summary>Whoever has risen on the way is congratulated when everything is shown.</summary>
    JsonValue? mJsParam;

    static SceneItem? Scene => Player.SceneMgr.CurSceneItem;
    (SceneItem Scene, DungeonItem Stage) place;
    protected override void TakePlace() => Player.SceneMgr.Return(place.Scene, place.Stage);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mSweepNum = (int)(OpenPara?.Number ?? 0);
        mTries = tries;
        if (Scene is { CurrentDungeon: { } stage }) place = (Scene, stage); else Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        runs = Cells<Round>("ImgFrame/Mask", run => run.Number, Fill);
        extras = Cells<VirtualItem>("ImgFrame/ExtraItem/List", item => item, (cell, item) => ItemCell.Fill(cell.Node, item, Count(item)));
        Listen(this, EID_SWEEP_RESULT, e => { if (e.Code != 0) Close(); else if (!showing) Run(StepFillContent()); });
        Listen(this, EID_LEVEL_UP_POP, e => mJsParam = e.Data as JsonValue ?? mJsParam);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillText(btnAgain.Node, "Text", KeywordsMgr.T(mSweepNum == 1 ? "MSG_SWEEP_AGAIN_ONE" : "MSG_SWEEP_AGAIN_TEN"));
        frame.NeedBox().Height = around + runHigh * Math.Min(mSweepNum, runsInSight);
        OfferMore();
        tip.Active = extra.Active = banner.Active = multiple.Node.Active = false;
        runs.Clear();
        Show();
        ReQuestSweep();
    }

    void OfferMore()
    {
        var more = Scene!.Type != SceneData.SCENE_TYPE_ELITE && mTries > 0;
        btnAgain.Node.Active = more;
        btnOk.Node.NeedBox().Place = new(more ? beside : 0, btnOk.Node.NeedBox().Place.Y);
    }

    [Click("ImgFrame/BtnSweepAgain")]
    void ReQuestSweep()
    {
        if (!showing && Scene is { CurrentDungeon: { } stage } scene)
            Ask(() => Player.SceneMgr.RequestSweep(scene.Type, scene.Id, stage.Id, mSweepNum));
    }

    IEnumerator StepFillContent()
    {
        if (Scene?.CurrentDungeon is not { } stage) yield break;
        showing = true;
        mTries -= mSweepNum;
        OfferMore();
        // A later sweep empties the lists of the stage.
        Round[] all = [.. stage.mResultDropList.Select(
            (items, place) => new Round(place + 1, [.. items], [.. stage.mGalaDropList.ElementAtOrDefault(place) ?? []]))];
        VirtualItem[] more = [.. stage.mExDropList];
        var wanted = all.Sum(Found) + more.Where(IsWanted).Sum(item => item.Count);
        extra.Active = false;
        for (var count = 1; count <= all.Length; count++)
        {
            runs.Show(all[..count]);
            runs.ScrollTo(count);
            FillSweepTip(all[..count].Sum(Found), wanted);
            yield return Wait.Seconds(nextRun);
        }
        extra.Active = more.Length > 0;
        extras.Show(more);
        FillSweepTip(wanted, wanted);
        showing = false;
        Congratulate();
        Looks.Multiple(multiple, Player.CheckMultiGetState(0, true));
        banner.Active = true;
        yield return Wait.Seconds(bannerStays);
        banner.Active = false;
    }

    void Fill(Cell cell, Round run)
    {
        var stage = Scene!.CurrentDungeon!;
        cell.Text("LblTitle", KeywordsMgr.T("MSG_SWEEP_BATTLE_NUMBER").Fill(run.Number));
        foreach (var (name, gain) in new[] { ("Exp", stage.Exp), ("Gold", stage.Gold), ("Ship", stage.ShipFame) })
        {
            cell.Show("GrpCurrency/" + name, gain > 0);
            cell.Text($"GrpCurrency/{name}/LblNumber", $"+{ShortNumber.Thousands(gain)}");
        }
        if (cell["List"] is not { } list) return;
        var all = run.Items.Count + run.Gala.Count;
        while (list.Children.Count < all) list.Children[0].Copy(list).Name = $"Item{list.Children.Count - 1}";
        // Who finds more than usual finds it closer together.
        list.LocalScale = new(Math.Min(1, (float)places / Math.Max(all, 1)));
        foreach (var (place, slot) in list.Children.Index())
        {
            var item = place < run.Items.Count ? run.Items[place] : run.Gala.ElementAtOrDefault(place - run.Items.Count);
            slot.Active = item is not null;
            if (item is null) continue;
            ItemCell.Fill(slot, item, Count(item));
            slot.Find("GalaIcon")?.Active = place >= run.Items.Count;
        }
    }
    static string Count(VirtualItem item) => item.Count == 1 ? "" : ShortNumber.Thousands(item.Count);

    bool IsWanted(VirtualItem item) => mFindID != 0 && item.ID == mFindID;
    int Found(Round run) => run.Items.Concat(run.Gala).Where(IsWanted).Sum(item => item.Count);

    /// <summary>What the player came for. The bag has everything already, but the number rises as it is shown.</summary>
    void FillSweepTip(int got, int all)
    {
        if (mFindID == 0 || Player.Inventory.GetItem(mFindID) is not { } item) return;
        ItemCell.Fill(tip.Find("Item"), item, "");
        FillText(tip, "Name", Quality.Coloured(item));
        FillText(tip, "Amount", KeywordsMgr.T("MSG_SWEEP_TOTAL_FIND").Fill(got));
        var held = item.Count + got - all;
        FillText(tip, "Needed",
            mNeedCount == 0 ? "" : Toned.Part(held, mNeedCount));
        tip.Active = true;
    }

    void Congratulate()
    {
        if (mJsParam is not { } param) return;
        mJsParam = null;
        param["overlap"] = true;
        Pages.OpenWhenIdle(PAGE_ID_PLAYER_LEVEL_UP, param);
    }

    protected internal override void GoBack() => OnClickClose();

    [Click("ImgFrame/BtnOK")]
    void OnClickClose()
    {
        // He would never see what he has paid for.
        if (IsServing) return;
        EventMgr.Raise(EID_SHOW_BOX_EFFECT, 0);
        Close();
        Congratulate();
    }
}
