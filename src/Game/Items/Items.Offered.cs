namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class InventoryData
{
    /// <summary>Sorts the list itself, best first.</summary>
    public List<VirtualItem> SortItemByQuaily(List<VirtualItem> items)
    {
        Common.ExchangeSort(items, (one, other) => one.Quality > other.Quality);
        return items;
    }
}

partial class ItemStore
{
    public int ContainsNum(int id) => GetItemQuantity(id);
    public void RemoveItem(int id, int count) { if (GetItem(id) is { } held) SetItem(id, held.Type, held.Count - count); }

    public void RemoveItemMax(int id)
    {
        if (GetItem(id) is not { } held) return;
        items.Remove(held);
        Changed(held, held.Type);
    }
}

partial class PortraitData
{
    /// <summary>Any but the last one.</summary>
    public int GetRandIconID() => Portraits.Count == 0 ? 0 : Portraits[RandUtils.Rand(0, Portraits.Count - 1)].ID;

    public Sprite? LoadSpecialIcon(int id) => Find(id) is { } portrait ? portrait.LoadSpecialSprite()
        : UIUtility.LoadSprite(PortraitItem.Package, PortraitItem.UsualSpecial);

    public Sprite? LoadFrame(int id) => GetFrameItem(id) is { } frame ? frame.LoadSprite()
        : UIUtility.LoadSprite(PortraitItem.Package, FrameItem.Usual);

    public Sprite? LoadGuildIcon(GuildIconItem icon) => icon.LoadSprite();
}

partial class PortraitItem
{
    public Sprite? LoadSpecialSprite() => UIUtility.LoadSprite(Package, SpecialName) ?? UIUtility.LoadSprite(Package, UsualSpecial);
}

partial class VirtualItem
{
    public void AddToBag(VirtualItem item) { }
    public static string GetPosDes(int pos) => (uint)pos < (uint)positions.Length ? positions[pos] : "";
}

static partial class RewardProcess
{
    public static void ProcessJsonReward(JsonValue json) => ProcessJson(json, true);
    public static void ProcessJsonRewardNotShow(JsonValue json) => ProcessJson(json, false);

    static void ProcessJson(JsonValue json, bool show)
    {
        // Of a list with a broken record the others still count.
        try { ProcessReward(RewardFrom.Unknown, Reading.Array(json, ProtoItemInfo.CreateFromJson, lenient: true), show); }
        catch (JsonException problem) { Log.E("{0}, {1}", problem.StackTrace, problem.Message); }
    }

    public static void ProcessCurrency(int id, int num) => Intake.Apply([new(id, (int)EItemType.BASE, num)]);

    public static ProtoItemInfo[] LuaGetDiffRewardsForShow(ProtoItemInfo[] rewards) =>
        GetDiffRewardsForShow(rewards, null, RewardFrom.Unknown, 0);
}

static partial class UIUtility
{
    /// <summary>Applies one item: its count is the new total.</summary>
    public static void ReceiveReward(VirtualItem? item)
    {
        switch ((EItemType?)item?.Type)
        {
            case null: break;
            case EItemType.FELLOW when Player.FellowInventory.ContainsID(item!.ID): Intake.TurnIntoSouls(item.ID); break;
            case EItemType.FELLOW: Player.FellowInventory.AddFellow(item!.ID); break;
            case EItemType.BASE: ReceiveCurrency(item!); break;
            default: Player.Inventory.SetItem(item!); break;
        }
    }

    public static void ReceiveCurrency(VirtualItem item)
    {
        if (item.Type != (int)EItemType.BASE) return;
        if ((EItemID)item.ID is EItemID.GOLD or EItemID.DIAMOND or EItemID.STAMINA or EItemID.PRESTIGE or EItemID.LEAGUE_EXP
            or EItemID.MEDAL_OF_HONOUR or EItemID.SHIPFAME or EItemID.VIP_EXP or EItemID.GemLowCoin or EItemID.GemHighCoin)
            Currency.Set(item.ID, item.Count);
        else Log.e("未识别的货币类型！ ID：{0}", item.ID);
    }

    public static void ReceiveRewardFromServer(int id, int type, int count)
    {
        switch ((EItemType)type)
        {
            case EItemType.BASE: ReceiveCurrencydFromServer(id, count); break;
            // The roster makes souls of a hero that it has.
            case EItemType.FELLOW: Player.FellowInventory.AddFellow(id); break;
            default: Player.Inventory.SetItem(id, type, count); break;
        }
    }

    public static void ReceiveCurrencydFromServer(int id, int count)
    {
        if ((EItemID)id is EItemID.GOLD or EItemID.DIAMOND or EItemID.STAMINA or EItemID.ENEGY or EItemID.MEDAL_OF_HONOUR
            or EItemID.VIP_EXP) Currency.Set(id, count);
    }

    public static void ReceiveEquip(int equipID, int equipItemID) => Player.Equip.AddEquipItem(equipID, equipItemID);
    public static void ReveiveGemFromServer(int instanceId, int itemId) => Player.GemMgr.AddGem(new(itemId, 0, instanceId), false);
    public static void ReceiveRewardWithRawData(JsonValue data) => RewardProcess.ProcessItemInfo(ProtoItemInfo.CreateFromJson(data));
}

static partial class VirtualItemExtend
{
    public static Sprite? LoadItemIconSprite(VirtualItem? item)
    {
        if (item is null || Place(item) is not { } place) return null;
        return ResMgr.Instance.LoadSprite(place.Package, place.Name);
    }

    public static Sprite? LoadBigImage(BadgeItem badge) => ResMgr.Instance.LoadSprite("res/bigbadge", badge.BigImage);
}
