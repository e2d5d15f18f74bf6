namespace Velmora.Game;

/// <summary>One kind of tale, and everybody who would like to hear it.</summary>
[Page(PAGE_ID_FELLOWEXPPAGE, "ui/fellow:FellowEXPUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIFellowEXPPage : UIBasePage
{
    [Opened("itemId")] readonly int id;

    const float pressTime = 1.2f, onceTime = 0.3f, acceleration = 0.07f, minTime = 0.02f, frameTime = 0.01f, quiet = 2;

    [Widget("Image/GrpItem/Item")] readonly Node chosen = null!;
    [Widget("Image/GrpItem/LblName")] readonly Label lblName = null!;
    [Widget("Image/GrpItem/LblDescribe")] readonly Label lblDescribe = null!;

    readonly Dictionary<int, Routine> sliding = [];
    Cells<PlayerActor> rows = null!;
    Tales? tales;
    /// <summary>Who has risen here last, and what he was worth before.</summary>
    (PlayerActor Hero, int Power)? risen;

    /// <summary>With nothing in the bag, it is the kind alone.</summary>
    public VirtualItem? ExpItem { get; private set; }
    public int ExpItemCount => ExpItem is null ? 0 : Player.Inventory.GetItemQuantity(ExpItem.ID);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        ExpItem = Player.Inventory.GetItem(id) ?? VirtualItem.Creator(id);
        if (ExpItem is null) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        rows = Cells<PlayerActor>("Image/GrpChangeFrame/Mask", hero => hero.ID, FillItem, "Hero");
        Refills(Fill, EID_FELLOW_LIST_INFO, EID_BAG_USE_ITEM);
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (ExpItem is not { } item) { Close(); return; }
        tales?.Flush();
        tales = new(item.ID, 1, (hero, counts) => Ask(() => Player.Inventory.RequestUseItem(item.Type, item.ID, counts[0], hero.ID)),
            EID_BAG_USE_ITEM, () => Refill(this, Fill), quiet);
        Ask(() => Player.FellowInventory.RequestFellowList());
        Fill();
        Show();
    }

    void Fill()
    {
        ItemCell.Fill(chosen, ExpItem, $"{ExpItemCount}");
        lblName.Text = Quality.Coloured(ExpItem!);
        lblDescribe.Text = ExpItem!.Description;
        rows.Show(Player.FellowInventory.GetAllFellow());
    }

    void FillItem(Cell cell, PlayerActor hero)
    {
        var hold = cell.Node.Need<UsePotionEvent>();
        hold.PressTime = pressTime;
        hold.Pace = held => (int)MathF.Round(MathF.Max(minTime, onceTime - acceleration * held) / frameTime);
        hold.Busy = () => Slides(hero) || tales!.Sending;
        hold.Use = frames => Use(hero, frames);
        HeroCard.Fill(cell.Node, hero, tap: hold.Click);
        UIUtility.FillFellowName(hero, cell["LblName"]?.Get<Label>());
        UIUtility.FillFellowMark(hero, cell["ImgKind"]?.Get<Picture>());
        if (!Slides(hero)) cell["SliderFellowStone"]?.Get<Slider>()?.Value = Tales.Filled(hero);
        cell.Text("SliderFellowStone/Amount", Tales.Told(hero));
    }

    bool Slides(PlayerActor hero) => sliding.GetValueOrDefault(hero.ID) is { Ended: false };

    bool Use(PlayerActor hero, int frames)
    {
        if (ExpItemCount < 1)
        {
            Pages.MessagePopUp(KeywordsMgr.T("MSG_FELLOWEXP_PAGE_ITEM_NULL"));
            return false;
        }
        var (level, fill, power) = (hero.Level, Tales.Filled(hero), hero.CompareCombatPower);
        if (!tales!.Tell(hero, ExpItem!.ID, _ => ShowEffect("fx_hero_levelup_prefab", CellOf(hero), 1))) return false;
        if (hero.Level > level && risen?.Hero != hero) risen = (hero, power);
        if (sliding.Remove(hero.ID, out var before)) before.Stop();
        sliding[hero.ID] = Run(Tales.GoSlider(hero, () => CellOf(hero)?.Find<Slider>("SliderFellowStone"), level, fill, frames));
        ItemCell.Fill(chosen, ExpItem, $"{ExpItemCount}");
        rows.Refresh(hero.ID);
        return true;
    }

    Node? CellOf(PlayerActor hero) => rows.CellOf(rows.Items.ToList().IndexOf(hero));

    /// <summary>Whoever has risen is seen once more, as he was and as he is.</summary>
    public override int Close(JsonValue? parameter = null)
    {
        if (IsOpened && risen is var (hero, power)) Pages.OpenWhenIdle(PID_FELLOW_QUALITY_UP, new()
        {
            ["overlap"] = true, ["fellowID"] = hero.ID, ["oldCombatPow"] = power, ["opentype"] = UIFellowQualityUpPage.OpenLevelUp,
        });
        risen = null;
        return base.Close(parameter);
    }

    public override void Hide()
    {
        tales?.Flush();
        base.Hide();
    }
}
