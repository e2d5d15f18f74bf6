/*
 * Runs the bar at the bottom: progress, the sweep's countdown and button, and a strip of what it
 * has brought. FillInfoBottom draws everything anew from Data after an event. In between,
 * StepSweep looks every half second, renews the button and countdown, and lets LookAtSweep move
 * the crew's mark and announce a change of stage. haul and swept keep what was last seen, so that
 * only the difference is told as news.
 */
using System.Collections;

namespace Velmora.Game;

// The bar below: how far the player has come, and the sweep, which needs nobody.
partial class UITheWorldOfAdventurePage
{
    const int all = -1;
    /// <summary>
    /// The first four are seconds; the last two are heights for the clock, with the button and
    /// without it.
    /// </summary>
    const float look = 0.5f, fresh = 5, told = 3, setsOut = 1.5f, overButton = -5, inItsPlace = -52;
    const string bar = "GrpBottom/";

    [Widget(bar + "BtnSweep")] readonly Button sweep = null!;
    [Widget(bar + "Now")] readonly Label now = null!;
    [Widget(bar + "Time")] readonly Node clock = null!;

    /// <summary>A thing that the sweep has brought so far.</summary>
    sealed class Haul(VirtualItem item) { public readonly VirtualItem Item = item; public int News; }

    Cells<Haul> strip = null!;
    readonly List<Haul> haul = [];
    /// <summary>What is swept just now.</summary>
    (AdventureSceneItem Island, AdventureDungeonItem Stage)? swept;
    /// <summary>
    /// Seconds since the last look, set back by StepSweep and whenever no sweep runs.
    /// </summary>
    double sinceLook;

    void PrepareSweep()
    {
        // Entries are told apart by item ID, since FillInfoBottom makes new Haul objects for the
        // same items.
        strip = Cells<Haul>(bar + "GrpItem/Mask/List", entry => entry.Item.ID, (cell, entry) =>
        {
            Looks.Icon(cell.Node.Find<Picture>("ImgItem/ImgIcon"), entry.Item);
            Looks.Frame(cell.Node.Find<Picture>("ImgItem/ImgFrame"), entry.Item);
            cell.Text("ImgItem/Amount", ShortNumber.Thousands(entry.Item.Count));
            cell.Text("ImgItem/GrpChange/ImgPropertyBG/LblContent", $"+{ShortNumber.Thousands(entry.News)}");
            cell.Show("ImgItem/GrpChange", entry.News > 0);
        });
        foreach (var news in new[] { EID_THE_WORLD_OF_ADVENTURE_GET_SWEEP_LIST, EID_THE_WORLD_OF_ADVENTURE_BUY_SWEEP, EID_UI_REFRESH })
            Listen(this, news, _ => Refill(this, FillInfoBottom));
        Listen(this, EID_THE_WORLD_OF_ADVENTURE_START_SWEEP, e =>
        {
            // This refusal has a message of its own; after it, any code but 0 ends here.
            if (e.Code == StageRules.NothingToSweep) Pages.MessagePopUp(KeywordsMgr.T("ADVENTURE_NOTICE_NO_SCENE_TO_SWEEP"));
            if (e.Code != 0) return;
            SetCurrentBigMapOnCenter(0);
            FillInfoBottom();
            ShowFor("StartSweepUIPage", setsOut, banner =>
            {
                FillText(banner, "ImgFrame/Text", KeywordsMgr.T("MSG_SWEEP_DUNGEONS_NUMBER").Fill(Data.GetSweepDungeonTotalCount()));
                banner.Find("ImgFrame/Times")?.Active = false;
            });
        });
        Listen(this, EID_THE_WORLD_OF_ADVENTURE_GET_SWEEP_REWARD,
            e => Gained(e.Code, EnumInfo.DungeonRewardType.SweepSceneDrop, UIAdventurePopGetPage.OfSweep));
        RedPointMgr.Put(sweep.Node, EID_ADVENTURE_SWEEP_REWARD);
    }

    static int Left => Data.GetCurrentSweepRemainTime(all);

    void FillInfoBottom()
    {
        // Read once, so that the clock, strip and button below agree on whether a sweep runs.
        var left = Left;
        // Forgetting the stage keeps the first look at the next sweep from being told as a change.
        if (left < 1) (swept, sinceLook) = (null, 0);
        // Whoever looks at one island sweeps none.
        sweep.Node.Active = near < 0;
        FillAfloat();
        clock.Active = left > 0;
        // Depends on the button's state set above: -5 while it is shown, -52 when the clock stands
        // alone.
        clock.NeedBox().Place = clock.NeedBox().Place with { Y = sweep.Node.Active ? overButton : inItsPlace };
        Template.Find(bar + "GrpItem")?.Active = left > 0;
        haul.Clear();
        // Entries made here have News 0, so a redraw shows no gains.
        if (Data.GetCurrentSweepRewardDic() is { } found) haul.AddRange(found.Values.Select(item => new Haul(item)));
        strip.Show(haul);
        // Has to come before FillProgress, which names the island found in swept. A redraw is no
        // news, hence tell is false.
        LookAtSweep(tell: false);
        FillProgress();
        FillSweepButton(left);
        RedPointMgr.Changed(EID_ADVENTURE_SWEEP_REWARD);
    }

    /// <summary>
    /// A running sweep goes first, then the player's own progress; the last text stands if its
    /// island or stage is missing.
    /// </summary>
    void FillProgress() => now.Text = swept is { } place ? place.Island.SceneItem.Name
        : Data.GetCurrentProgressSceneItem() is { } island && Data.GetCurrentProgressDungeonItem() is { } stage
        ? $"{island.SceneItem.Name}: {stage.DungeonItem.Name}" : KeywordsMgr.T("ADVENTURE_SHOW_NO_PROGRESS");

    void FillSweepButton(int left)
    {
        var (ready, most) = (Data.IsCanGetReward(all), Data.GetSceneSweepInitCount(all));
        var rest = Math.Max(most - Data.GetCurrentSweepCount(all), 0);
        // From an hour on as a clock, from a minute on as minutes, below that as two digits: 7
        // seconds read "07".
        FillText(clock, "Text", left >= 3600 ? TimeLeft.AsClock(left) : left >= 60 ? TimeLeft.AsMinutes(left) : $"{left:00}");
        // A price stands on the button only while a sweep runs that is not ready and cannot be
        // finished for free.
        var costs = !ready && left > 0 && !Data.HasFreeFinish;
        // Yellow for a reward to take or a sweep to finish, normal while sweeps are left, grey
        // when none are.
        Looks.Put(sweep.Node.Get<Picture>(), "res/atlas_newcommon",
            ready || left > 0 ? "btn_yellow" : rest > 0 ? "btn_normal" : "btn_grey", null);
        sweep.Node.Find("Diamond")?.Active = costs;
        sweep.Node.Find("Text")?.Active = !costs;
        FillText(sweep.Node, "Diamond/Cost", KeywordsMgr.T("ADVENTURE_SHOW_FILISH_NOW").Fill(Data.GetCurrentSweepRemainCost(all)));
        FillText(sweep.Node, "Text",
            ready ? KeywordsMgr.T("ADVENTURE_SHOW_GET_REWARD") : left > 0 ? KeywordsMgr.T("ADVENTURE_SHOW_FREE_FILISH_NOW")
            : KeywordsMgr.T("ADVENTURE_SHOW_SWEEP_COUNT").Fill(rest > 0 ? ColorInfo.green : ColorInfo.red, rest, most));
    }

    [Click(bar + "BtnSweep")]
    void OnClickBtnSweep()
    {
        // Reward, running sweep, new start: the same order in which FillSweepButton chooses its
        // text. Change both together, or the button does something other than it says.
        if (Data.IsCanGetReward(all)) AskAndWait(() => Data.RequestGetSweepReward(all, all, 1));
        else if (Left > 0)
        {
            // A free finish goes before the player's means; the cost matters only without one.
            if (Data.HasFreeFinish || Player.Credit >= Data.GetCurrentSweepRemainCost(all))
                Ask(() => Data.RequestBuyAdventureSceneSweep(all));
            else UITipsMgr.Instance.OfferGlints();
        }
        else if (!Data.IsCanSweep(all)) Pages.MessagePopUp(KeywordsMgr.T("ADVENTURE_NOTICE_SWEEP_COUNT_NOT_ENOUGH"));
        else if (!islands.Any(island => island.IsPassed)) Pages.MessagePopUp(KeywordsMgr.T("ADVENTURE_NOTICE_NO_SCENE_TO_SWEEP"));
        else Pages.Confirm(KeywordsMgr.T("ADVENTURE_NOTICE_OPEN_SWEEP"),
            () => Ask(() => Data.RequestStartAdventureSceneSweep(all, 1)), "BTN_YES", "BTN_NO");
    }

    /// <summary>
    /// Adds up the clock's Delta, so it has to be called on every tick. While the strip is hidden
    /// the first test already ends it and no time is counted.
    /// </summary>
    void StepSweep()
    {
        // It goes on while the player looks at one island.
        if (Template.Find(bar + "GrpItem") is not { Active: true } || (sinceLook += World.Current.Clock.Delta) < look) return;
        sinceLook = 0;
        // Time has run out: the full redraw hides the strip, and with it these looks stop.
        if (Left is not (> 0 and var left)) { FillInfoBottom(); return; }
        FillSweepButton(left);
        LookAtSweep(tell: true);
    }

    /// <summary>Where the crew is by now. All that was swept since the last look goes into the strip.</summary>
    void LookAtSweep(bool tell)
    {
        // island and stage are relied on only when runs is true, so the later uses need no null
        // check.
        var runs = Data.GetCurrentAdventureSweepDungeon(out var island, out var stage, out _, out var share, Left) && Left > 0;
        foreach (var (place, tile) in tiles.Index())
        {
            var here = runs && place < islands.Length && islands[place] == island;
            if (tile.Find("Sweep") is not { } progress) continue;
            progress.Active = here;
            if (!here) continue;
            progress.Find<Slider>("SliderExp")?.Value = share;
            // Cut off, not rounded: a share of 0.678 reads 67%.
            FillText(progress, "SliderExp/Percent", $"{(int)(share * 100)}%");
        }
        if (!runs || swept?.Stage == stage) return;
        // Kept before swept is overwritten, because the notice names the stage just left. If there
        // was none, this look only remembers where the crew is.
        var before = swept;
        swept = (island!, stage!);
        if (!tell || before is not { } last) return;
        FillProgress();
        AddHaul();
        Run(TellStage(last.Stage.DungeonItem.Name));
    }

    void AddHaul()
    {
        foreach (var item in Data.GetCurrentSweepRewardDic()?.Values ?? Enumerable.Empty<VirtualItem>())
        {
            var known = haul.Find(entry => entry.Item.ID == item.ID);
            // A new item starts at count 0, so its whole amount counts as news.
            if (known is null) haul.Add(known = new(VirtualItem.Creator(item.ID, item.Type, 0)));
            // Must come before the count is raised: with 12 known and 15 told, News is 3 and the
            // count then becomes 15.
            known.News = item.Count - known.Item.Count;
            known.Item.Count = item.Count;
        }
        strip.Show(haul);
        // The gains are marked for five seconds; then News is cleared and the same entries are
        // drawn without them.
        Later(fresh, () =>
        {
            foreach (var entry in haul) entry.News = 0;
            strip.Refresh();
        });
    }

    /// <summary>
    /// Shows the name of the stage just left for three seconds.
    /// </summary>
    IEnumerator TellStage(string name)
    {
        if (Template.Find(bar + "GrpChange") is not { } notice) yield break;
        FillText(notice, "ImgPropertyBG/LblContent", name);
        notice.Active = true;
        yield return Wait.Seconds(told);
        notice.Active = false;
    }
}
