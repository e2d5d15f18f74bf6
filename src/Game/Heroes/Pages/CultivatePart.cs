namespace Velmora.Game;

/// <summary>Level and quality: tales give experience, mementos the next quality.</summary>
[Template("ui/fellow:CultivatePart")]
sealed partial class CultivatePart(UIFellowAttrPage page) : HeroPart(page)
{
    const int firstTale = 200, kinds = 4;

    [Widget("GrpUp/SliderFellowStone")] readonly Slider mFellowExpSlider = null!;
    [Widget("GrpUp/SliderFellowStone/Amount")] readonly Label mExpText = null!;

    Tales tales = null!;
    Cells<VirtualItem> potions = null!;
    Cells<VirtualItem> materials = null!;
    Routine? sliding;

    protected override void Initialize()
    {
        tales = new(firstTale, kinds, Send, EID_USE_POTION, Refresh);
        potions = Cells<VirtualItem>("GrpUp/GrpPotion", tale => tale.ID, FillPotion);
        materials = Cells<VirtualItem>("GrpDown/NoMax/GrpPotion", need => need.ID,
            (cell, need) => CostCell.Fill(cell.Node, new(need.ID, need.Type, need.Count)));
        Listen(this, EID_USE_POTION, OnRequestItemUsePotion);
        Listen(this, EID_UI_FELLOW_QUALITY_UP, OnQualityUpEvt);
    }

    protected override void Fill()
    {
        Values("GrpUp/GrpAttribute", id => (int)Hero.GetAttr(id));
        if (sliding is not { Ended: false }) mFellowExpSlider.Value = Tales.Filled(Hero);
        FillExp();
        potions.Show(Enumerable.Range(firstTale, kinds)
            .Select(id => Player.Inventory.GetItem(id) ?? VirtualItem.Creator(id, (int)EItemType.CONSUMABLE, 0)).OfType<VirtualItem>());
        FillQuality();
    }

    void FillExp()
    {
        mExpText.Text = Tales.Told(Hero);
        Text("GrpUp/LV", $"Lv.{Hero.Level}");
        Text("GrpUp/MaxLevel", KeywordsMgr.T("MSG_FELLOWINFO_MAX_FELLOW_LEVEL").Fill(Hero.LevelMax));
        // Whether the tales in the bag are enough for the next level.
        var need = Hero.ExpMax - Hero.Exp;
        var told = Enumerable.Range(firstTale, kinds).Sum(id =>
            Player.Inventory.GetItem(id) is { } tale ? (long)tale.Count * tale.UseValue : 0);
        Text("GrpUp/LblReach", Hero.Level < Hero.LevelMax && need > 0
            ? KeywordsMgr.T("TALES_REACH").Fill(Toned.Short(ShortNumber.Money(told), told < need), ShortNumber.Money(need)) : "");
    }

    void FillPotion(Cell cell, VirtualItem tale)
    {
        var hold = cell.Node.Need<UsePotionEvent>();
        hold.Use = frames =>
        {
            Page.Raised = cell.Node;
            return UseTale(tale.ID, frames, hold.IsHeld);
        };
        hold.Busy = () => sliding is { Ended: false } || tales.Sending;
        ItemCell.Fill(cell.Node, tale, tale.Count > 0 ? $"{tale.Count}" : "", hold.Click);
        cell["ImgIcon"]?.Get<Picture>()?.Grey = tale.Count < 1;
    }

    bool UseTale(int id, int frames, bool held)
    {
        if (Page.mbDoingAnim) return false;
        if (Player.Inventory.GetItemQuantity(id) < 1)
        {
            // No page opens under a finger that is still pressed.
            if (!held) UITipsMgr.Instance.ShowFindPathDlg(id, 0, true);
            return false;
        }
        var (level, fill) = (Hero.Level, Tales.Filled(Hero));
        if (!tales.Tell(Hero, id, Risen)) return false;
        sliding?.Stop();
        sliding = Page.Run(Tales.GoSlider(Hero, () => mFellowExpSlider, level, fill, frames));
        FillExp();
        potions.Refresh();
        return true;
    }

    int Send(PlayerActor hero, int[] counts) => Page.Ask(() => hero.RequestUsePotion(
        [.. counts.Select((count, i) => VirtualItem.Creator(firstTale + i, (int)EItemType.CONSUMABLE, count)).OfType<VirtualItem>()
            .Where(tale => tale.Count > 0)]));

    // Whoever comes forward next may do so at once.
    public override bool Settle()
    {
        tales?.Flush();
        return false;
    }
    // Skills and potential go by the level, too.
    public override void Hide()
    {
        Settle();
        base.Hide();
    }
    public override void Changed() => sliding?.Stop();

    void Risen(int from)
    {
        Page.ShowEffect("fx_hero_levelup_prefab", mFellowExpSlider.Node, 0.6f);
        Page.ShowLevels(from);
        Page.FillFellowList();
        Page.FillGrpInfo();
        Refresh();
    }

    // The tales that fill the current level, asked for at once.
    (PlayerActor Hero, int Level)? oneLevel;

    [Click("GrpUp/BtnGo")]
    void OnClickLevelUpOneLevel()
    {
        if (Page.mbDoingAnim || tales.Busy) return;
        if (Tales.Limit(Hero) is { } limit) { UIManager.Instance.MessagePopUp(KeywordsMgr.T(limit)); return; }
        // He was full when his captain rose, and nobody has told him since.
        if (Hero.Exp >= Hero.ExpMax)
        {
            Player.FellowInventory.FillUp(Hero);
            Player.FellowInventory.WhenFree(() => Page.Ask(Player.FellowInventory.RequestAutoLevelUpFellowList));
            return;
        }
        if (GetLevelUpExpItem(Hero.ExpMax - Hero.Exp) is not { } items) { UITipsMgr.Instance.ShowFindPathDlg(firstTale, true); return; }
        var asked = (Hero, Hero.Level);
        if (Page.Ask(() => Hero.RequestUsePotion(items)) == RPCCallRecord.Sent) oneLevel = asked;
    }

    /// <summary>The small tales first. Null when all of them are not enough.</summary>
    static VirtualItem[]? GetLevelUpExpItem(int need)
    {
        List<VirtualItem> items = [];
        for (var id = firstTale; id < firstTale + kinds && need > 0; id++)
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
        if (asked is { } && asked.Value.Hero == Hero && Hero.Level > asked.Value.Level) Risen(asked.Value.Level);
        Refresh();
    }
}
