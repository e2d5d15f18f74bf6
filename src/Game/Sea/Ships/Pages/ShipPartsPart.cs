namespace Velmora.Game;

/// <summary>Hull, sails, cannons and figurehead. Every fifth level makes a part a better one.</summary>
[Template("ui/ship:ShipStrengthUIPage")]
sealed class ShipPartsPart(UIShipPage page) : UIBasePanel(page)
{
    const float pause = 0.5f;

    [Widget("ImgFrameRight")] readonly Node parts = null!;
    [Widget("ImgFrameRight/Level")] readonly Label lblMost = null!;
    [Widget("Lock")] readonly Node locked = null!;

    Cells<ShipPartItem> rows = null!;
    BetterPart? better;
    (int Part, int Row, int Power, bool Better) asked;
    double tapped = double.MinValue;

    protected override void Initialize()
    {
        rows = Cells<ShipPartItem>("ImgFrameRight/Scroll/List", part => part.ID, FillPart);
        Listen(this, EID_SHIP_PART_INFO, e => { if (e.Code == 0) OnImproved(); });
    }

    protected override void Fill()
    {
        var ship = page.Ship;
        (parts.Active, locked.Active) = (ship is { IsUnLock: true }, ship is not { IsUnLock: true });
        if (!parts.Active) return;
        lblMost.Text = $"Lv.{ship!.ShipParts.Select(part => part.mMaxLevel).DefaultIfEmpty().Max()}";
        // The bar above has everything else that parts cost.
        UIUtility.FillSpesialIcon((int)EItemID.SHIPFAME, parts.Find<Picture>("Renown/Image"));
        page.FillText(parts, "Renown/LblNum", ShortNumber.Money(Player.ShipFame));
        rows.Show(ship.ShipParts);
    }

    public override void Hide()
    {
        if (IsShown) page.StepBack();
        base.Hide();
    }

    internal static int Frame(int quality) => Math.Clamp((quality + 1) / 2, 1, 6);
    /// <summary>Each colour has two steps, as with heroes.</summary>
    internal static string Name(ShipPartItem part, int quality) =>
        $"<color={ColorInfo.shipRank[Math.Clamp(quality, 1, ColorInfo.shipRank.Length) - 1]}>{part.Name}"
            + (quality % 2 == 0 ? " +1</color>" : "</color>");

    void FillPart(Cell cell, ShipPartItem part)
    {
        Looks.Icon(cell["Item/ImgIcon"]?.Get<Picture>(), part);
        UIUtility.FillFrameByQuality(Frame(part.Quality), cell["Item/ImgFrame"]?.Get<Picture>());
        cell.Text("Item/LblNumber", "");
        cell.Tap("Item", () => page.Regard(part));
        cell.Text("LblName", Name(part, part.Quality));
        cell.Text("LblProperty", part.Des);
        cell.Text("Unlock/LblLv", $"Lv.{part.ShipPartLevel}");
        cell.Text("Max/LblLv", $"Lv.{part.ShipPartLevel}");
        var (price, more) = (part.Price.ElementAtOrDefault(0), part.Price.ElementAtOrDefault(1));
        var done = part.ShipPartLevel >= part.mMaxLevel;
        cell.Show("Unlock", !done);
        cell.Show("Max", done);
        cell.Show("Unlock/GrpCost", price is not null);
        cell.Show("Unlock/BtnGo", price is not null);
        if (price is null) return;
        FillCost(cell, price, "Image", "LblNum");
        FillCost(cell, more, "More", "LblMore");
        cell.Text("Unlock/BtnGo/Text", KeywordsMgr.T(part.IsExtension() ? "SHIP_PART_BETTER" : "MSG_SHIP_TO_LEVEL_UP"));
        cell.Tap("Unlock/GrpCost", () => { if (Costs.Missing(part.Price) is { } lack) UIShipPage.ShowPath(lack.ID, (int)lack.Needed); });
        page.Raises(cell["Unlock/BtnGo"], () => Improve(part, cell.Index));
    }

    static void FillCost(Cell cell, ItemData? cost, string icon, string number)
    {
        cell.Show($"Unlock/GrpCost/{icon}", cost is not null);
        cell.Show($"Unlock/GrpCost/{number}", cost is not null);
        if (cost is null) return;
        UIUtility.FillSpesialIcon(cost.ID, cell[$"Unlock/GrpCost/{icon}"]?.Get<Picture>());
        cell.Text($"Unlock/GrpCost/{number}", Toned.Price(cost.ID, cost.Type, cost.Count));
    }

    bool Improve(ShipPartItem part, int row)
    {
        if (page.Ship is not { } ship) return false;
        if (World.Current.Clock.Real - tapped < pause) return true;
        if (Player.Level < part.mNeedRoleLevel) { UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_LOW_LEVEL")); return false; }
        if (Costs.Missing(part.Price) is { } lack) { UIShipPage.ShowPath(lack.ID, (int)lack.Needed); return false; }
        tapped = World.Current.Clock.Real;
        var wish = (part.ID, row, Player.FightPower, part.IsExtension());
        if (page.AskAndWait(() => UIShipPage.Ships.RequestShipPartLevelUp(ship.ShipID, 0, part)) != 0) return false;
        asked = wish;
        return true;
    }

    void OnImproved()
    {
        page.Fill();
        if (page.Ship?.FindShipPartByID(asked.Part) is not { } part) return;
        page.Regard(part);
        page.ShowGrowth(asked.Power, KeywordsMgr.T("MSG_ALL_FELLOW") + part.AttributeName, part.AttributeValue);
        if (asked.Better) (better ??= new(page)).Tell(part, Shine); else Shine();
    }
    void Shine() => page.ShowEffect("EFX_ship_levelup_prefab", rows.CellOf(asked.Row)?.Find("Item"), 1);
}

/// <summary>A part has become a better one.</summary>
[Template("ui/ship:ShipLevelUpUIPage")]
sealed class BetterPart(UIShipPage page) : UIBasePanel(page)
{
    ShipPartItem part = null!;
    Action then = () => { };

    public void Tell(ShipPartItem news, Action closed)
    {
        (part, then) = (news, closed);
        Show(page.PageBody!);
    }

    protected override void Fill()
    {
        foreach (var (side, quality) in new[] { ("Before", part.Quality - 1), ("After", part.Quality) })
        {
            Looks.Icon(Body!.Find<Picture>($"ImgFrame/{side}/ImgItem"), part);
            UIUtility.FillFrameByQuality(ShipPartsPart.Frame(quality), Body.Find<Picture>($"ImgFrame/{side}/ImgFrame"));
            page.FillText(Body, $"ImgFrame/{side}/Name", ShipPartsPart.Name(part, quality));
        }
        page.FillText(Body, "ImgFrame/GrpAttribute/Item/LblValue", part.Des);
    }

    [Click("BtnClose")]
    void OnClickClose()
    {
        Hide();
        then();
    }
}
