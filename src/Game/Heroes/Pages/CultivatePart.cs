using System.Collections;

namespace Velmora.Game;

/// <summary>Level and quality: tales give experience, mementos the next quality.</summary>
[Template("ui/fellow:CultivatePart")]
sealed partial class CultivatePart(UIFellowAttrPage page) : HeroPart(page)
{
    const int firstTale = 200, tales = 4;
    const float framesPerSecond = 30;

    [Widget("GrpUp/SliderFellowStone")] readonly Slider mFellowExpSlider = null!;
    [Widget("GrpUp/SliderFellowStone/Amount")] readonly Label mExpText = null!;

    /// <summary>Tales for one hero that the server has not heard of, and what he was like before.</summary>
    sealed record Uses(PlayerActor Hero, int Level, int Exp);
    Uses? uses;
    Batch<Uses> batch = null!;

    Cells<VirtualItem> potions = null!;
    Cells<VirtualItem> materials = null!;
    Routine? sliding;

    protected override void Initialize()
    {
        batch = new(tales, Send, EID_USE_POTION, TakeBack);
        potions = Cells<VirtualItem>("GrpUp/GrpPotion", tale => tale.ID, FillPotion);
        materials = Cells<VirtualItem>("GrpDown/NoMax/GrpPotion", need => need.ID, (cell, need) => CostCell.Fill(cell.Node, new(need.ID, need.Type, need.Count)));
        Listen(this, EID_USE_POTION, OnRequestItemUsePotion);
        Listen(this, EID_UI_FELLOW_QUALITY_UP, OnQualityUpEvt);
    }

    protected override void Fill()
    {
        Values("GrpUp/GrpAttribute", id => (int)Hero.GetAttr(id));
        if (sliding is not { Ended: false }) mFellowExpSlider.Value = Filled;
        FillExp();
        potions.Show(Enumerable.Range(firstTale, tales).Select(id => Player.Inventory.GetItem(id) ?? VirtualItem.Creator(id, (int)EItemType.CONSUMABLE, 0)).OfType<VirtualItem>());
        FillQuality();
    }

    float Filled => Hero.ExpMax < 1 ? 1 : Math.Min((float)Hero.Exp / Hero.ExpMax, 1);

    void FillExp()
    {
        mExpText.Text = Player.IsLevelMax(Hero.Level) ? KeywordsMgr.T("HAD_MAX_LEVEL") : $"{Hero.Exp}/{Hero.ExpMax}";
        Text("GrpUp/LV", $"Lv.{Hero.Level}");
        Text("GrpUp/MaxLevel", KeywordsMgr.T("MSG_FELLOWINFO_MAX_FELLOW_LEVEL").Fill(Hero.LevelMax));
    }

    void FillPotion(Cell cell, VirtualItem tale)
    {
        var hold = cell.Node.Need<UsePotionEvent>();
        hold.Use = frames => UseTale(tale.ID, frames);
        hold.Busy = () => sliding is { Ended: false };
        ItemCell.Fill(cell.Node, tale, tale.Count > 0 ? $"{tale.Count}" : "", hold.Click);
        cell["ImgIcon"]?.Get<Picture>()?.Grey = tale.Count < 1;
    }

    /// <summary>Tells him one tale. It counts at once, and the server hears of all of them together.</summary>
    bool UseTale(int id, int frames)
    {
        if (Hero.RequestingUsePotion || Page.mbDoingAnim) return true;
        if (VirtualItem.Creator(id) is not { } tale) return false;
        if (Player.Level < tale.UseLevel) return Not("MSG_FELLOW_LEVELLIMIT", tale.UseLevel);
        if (Hero.Exp >= Hero.ExpMax && Hero.Level >= Hero.LevelMax) return Not("MSG_FELLOWEXP_PAGE_FELLOWLEVEL_OVERFLOW");
        if (!Player.Inventory.SimulateCostItem(id, 1))
        {
            UITipsMgr.Instance.ShowFindPathDlg(id, 0, true);
            return false;
        }

        if (uses?.Hero != Hero) uses = new(Hero, Hero.Level, Hero.Exp);
        var (level, fill) = (Hero.Level, Filled);
        Hero.LevelUp(tale.UseValue);
        batch.Add(uses, id - firstTale);
        Slide(fill, Hero.Level - level + Filled - fill, frames);
        if (Hero.Level > level) Risen(level);
        FillExp();
        potions.Refresh();
        return true;

        static bool Not(string key, int number = 0)
        {
            UIManager.Instance.MessagePopUp(KeywordsMgr.T(key).Fill(number));
            return false;
        }
    }

    int Send(Uses sent, int[] counts)
    {
        var items = counts.Select((count, i) => VirtualItem.Creator(firstTale + i, (int)EItemType.CONSUMABLE, count)).OfType<VirtualItem>().Where(tale => tale.Count > 0).ToArray();
        var answer = Page.Ask(() => sent.Hero.RequestUsePotion(items));
        if (answer == RPCCallRecord.Sent && uses == sent) uses = null;
        return answer;
    }

    void TakeBack(Uses refused, int[] counts)
    {
        (refused.Hero.Level, refused.Hero.Exp, refused.Hero.DataDirty) = (refused.Level, refused.Exp, true);
        Costs.TakeBack(counts.Select((count, i) => new ItemData(firstTale + i, (int)EItemType.CONSUMABLE, count)).Where(tale => tale.Count > 0));
        if (uses == refused) uses = null;
        Refresh();
    }

    // Whoever comes forward next may do so at once.
    public override bool Settle()
    {
        batch?.Flush();
        return false;
    }
    public override void Changed() => sliding?.Stop();

    void Slide(float from, float length, int frames)
    {
        sliding?.Stop();
        sliding = Page.Run(GoSlider(from, length, frames / framesPerSecond));
    }

    IEnumerator GoSlider(float from, float length, float seconds)
    {
        for (var time = 0f; time < seconds; time += World.Current.Clock.Delta)
        {
            // Each full bar is a level.
            var fill = from + length * time / seconds;
            mFellowExpSlider.Value = fill < 1 ? fill : fill % 1;
            yield return null;
        }
        mFellowExpSlider.Value = Filled;
    }

    void Risen(int from)
    {
        Page.ShowEffect("fx_hero_levelup_prefab", mFellowExpSlider.Node, 0.6f);
        Page.ShowLevels(from);
        Page.FillFellowList();
        Page.FillGrpInfo();
        Refresh();
    }

    // The tales that fill the current level, asked for at once.
    Uses? oneLevel;

    [Click("GrpUp/BtnGo")]
    void OnClickLevelUpOneLevel()
    {
        if (Page.mbDoingAnim || batch.Busy) return;
        if (Hero.Level >= Hero.LevelMax) { UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_FELLOWEXP_PAGE_FELLOWLEVEL_OVERFLOW")); return; }
        if (GetLevelUpExpItem(Hero.ExpMax - Hero.Exp) is not { } items) { UITipsMgr.Instance.ShowFindPathDlg(firstTale, true); return; }
        var asked = new Uses(Hero, Hero.Level, Hero.Exp);
        if (Page.Ask(() => Hero.RequestUsePotion(items)) == RPCCallRecord.Sent) oneLevel = asked;
    }

    /// <summary>The small tales first. Null when all of them are not enough.</summary>
    static VirtualItem[]? GetLevelUpExpItem(int need)
    {
        List<VirtualItem> items = [];
        for (var id = firstTale; id < firstTale + tales && need > 0; id++)
        {
            if (Player.Inventory.GetItem(id) is not { Count: > 0, UseValue: > 0 } held) continue;
            var count = Math.Min(held.Count, (need + held.UseValue - 1) / held.UseValue);
            need -= (int)Math.Min((long)count * held.UseValue, need);
            items.Add(VirtualItem.Creator(id, held.Type, count)!);
        }
        return need < 1 ? [.. items] : null;
    }

    void OnRequestItemUsePotion(CoreEvent e)
    {
        var asked = oneLevel;
        oneLevel = null;
        if (e.Code != 0) return;
        if (asked is not null && asked.Hero == Hero && Hero.Level > asked.Level) Risen(asked.Level);
        Refresh();
    }
}
