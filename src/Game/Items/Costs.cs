namespace Velmora.Game;

/// <summary>Whether the player can pay: currencies, or what lies in the bag.</summary>
public static class Costs
{
    /// <summary>What there is too little of.</summary>
    public readonly record struct Lack(int ID, int Type, long Held, long Needed)
    {
        public string Name => VirtualItem.Creator(ID)?.Name ?? ID.ToString();
        public string Text => KeywordsMgr.T("SOMETHING_NOT_ENOUGH").Fill(Name);

        /// <summary>
        /// Helps the player to more: buying it, or else where the item is to be found. False when there is no such help.
        /// </summary>
        public bool Offer()
        {
            var tips = UITipsMgr.Instance;
            switch ((EItemType)Type, (EItemID)ID)
            {
                case (EItemType.BASE, EItemID.GOLD): tips.OfferGulls(Needed); return true;
                case (EItemType.BASE, EItemID.DIAMOND): tips.OfferGlints(); return true;
                case (EItemType.BASE, EItemID.STAMINA): tips.OfferWind(Needed); return true;
                case (EItemType.BASE, EItemID.ENEGY): tips.OfferOil(Needed); return true;
                case (EItemType.BASE, _) when VirtualItem.Creator(ID) is not { HasLocation: true }: return false;
                case (_, _) when ShopItem.IsSoldSingly(ID): tips.ShowBuyItemDlg(ID); return true;
                default: tips.ShowFindPathDlg(ID, (int)Math.Min(Needed, int.MaxValue), true); return true;
            }
        }
    }

    public static int Held(int id, int type) => GameMgr.Player.GetItemCount(id, type);

    /// <summary>The first thing that is short, or null when all of it can be paid.</summary>
    /// <param name="times">How often it is to be paid.</param>
    public static Lack? Missing(IEnumerable<ItemData> needs, int times = 1)
    {
        foreach (var need in needs)
        {
            var (held, needed) = (Held(need.ID, need.Type), (long)need.Count * times);
            if (held < needed) return new(need.ID, need.Type, held, needed);
        }
        return null;
    }

    /// <summary>How often it can be paid; what costs nothing sets no limit.</summary>
    public static int Most(IEnumerable<ItemData> needs) =>
        needs.Where(need => need.Count > 0).Select(need => Held(need.ID, need.Type) / need.Count).DefaultIfEmpty(int.MaxValue).Min();

    /// <summary>Pays at once, before the server has confirmed it. Everything or nothing.</summary>
    public static bool Pay(IReadOnlyCollection<ItemData> needs, int times = 1)
    {
        if (Missing(needs, times) is not null) return false;
        foreach (var need in needs) Change(need, -need.Count * times);
        return true;
    }

    /// <summary>Gives back what <see cref="Pay"/> has taken, when the server refuses.</summary>
    public static void TakeBack(IEnumerable<ItemData> needs, int times = 1)
    {
        foreach (var need in needs) Change(need, need.Count * times);
    }

    static void Change(ItemData item, int by)
    {
        var player = GameMgr.Player;
        if (item.Type == (int)EItemType.BASE) player.SetBaseData(item.ID, player.GetBaseMoney(item.ID) + by);
        else player.Inventory.SetItem(item.ID, item.Type, player.Inventory.GetItemQuantity(item.ID) + by);
    }
}
