namespace Velmora.Game;

/// <summary>
/// Asks whether somebody wants a good, and how many, and says what they cost: the piece "how_many" in the template of a shop. It stays
/// with what it was opened for as long as there is any of it.
/// </summary>
sealed class HowMany
{
    const string frame = "ImgFrame/", item = frame + "GrpItem/";

    readonly Node node;
    readonly Quantity? quantity;

    /// <param name="buy">What was chosen, and how many purchases of it.</param>
    public HowMany(UIBasePage page, Node node, Action<ShopItem, int> buy)
    {
        (this.node, quantity) = (node, node.Find<Quantity>(frame + "ImgOperateInfoBG"));
        quantity?.Changed.Add(_ => FillCosts());
        quantity?.Refused.Add(most =>
            UIManager.Instance.MessagePopUp(KeywordsMgr.T(most ? "MSG_SHOP_BUY_MAX" : "MSG_INVENTORY_SELL_MIN")));
        page.SetButtonEventListener(node.Find<Button>(frame + "BtnClose"), Close);
        page.SetButtonEventListener(node.Find<Button>(frame + "BtnBuy"), () =>
        {
            if (Good is { } good) buy(good, quantity?.Value ?? 1);
        });
        Close();
    }

    public ShopItem? Good { get; private set; }
    /// <summary>Purchases that are left of a good.</summary>
    public Func<ShopItem, int> Left { get; init; } = good => good.Left;

    public void Ask(ShopItem good)
    {
        Good = good;
        node.Active = true;
        Fill();
        quantity?.Value = 1;
    }

    public void Close() => (node.Active, Good) = (false, null);

    /// <summary>The shelves were filled anew.</summary>
    public void Keep(IEnumerable<ShopItem> goods)
    {
        if (Good is not { } before) return;
        Good = goods.FirstOrDefault(good => good.ShopItemID == before.ShopItemID && good.Index == before.Index && good.Left > 0);
        if (Good is null) Close(); else Fill();
    }

    /// <summary>What it is, how many the player has, and what he can pay.</summary>
    public void Fill()
    {
        if (Good is not { } good) return;
        ItemCell.Fill(node.Find(item + "Item"), good, good.Count == 1 ? "" : null);
        UIUtility.FillText(node, item + "Name", Quality.Coloured(good));
        UIUtility.FillText(node, item + "Amount", KeywordsMgr.T("MSG_SHOP_HAVE")
            + (ShopMark.Pieces(good) is null ? $"{GameMgr.Player.GetItemCount(good.ID, good.Type)}" : ShopMark.Progress(good)));
        UIUtility.FillText(node, item + "LblDescribe", UIUtility.TransformTextColorTag(good.Description, good.Quality));
        quantity?.Most = Math.Min(Costs.Most(good.Prices), Left(good));
        FillCosts();
    }

    void FillCosts()
    {
        if (Good?.Prices is not { } prices) return;
        for (var place = 0; node.Find($"{frame}GrpCosts/GrpCost{place}") is { } cost; place++)
        {
            cost.Active = place < prices.Length;
            if (!cost.Active) continue;
            var price = prices[place];
            UIUtility.FillSpesialIcon(price.ID, cost.Find<Picture>("Coin"));
            UIUtility.FillText(cost, "Amount", Toned.Price(price.ID, price.Type, (long)price.Count * (quantity?.Value ?? 1)));
        }
        node.Find<Picture>(frame + "BtnBuy")?.Grey = Costs.Missing(prices) is not null;
    }
}
