namespace Velmora.Game;

/// <summary>
/// The older intake of single items, for scripts only; features use <see cref="Intake"/>. It knows fewer currencies,
/// and new heroes come without the event that announces them.
/// </summary>
[Scripted]
public static partial class UIUtility
{
    static LocalPlayerInfoData Player => GameMgr.Player;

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
