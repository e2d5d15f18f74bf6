/*
 * Sends the bag's requests for the item list, for use, sale, chests and level boxes, and changes
 * the player's data only from the reply. They share one gate, so a sale is refused while a chest
 * is being opened. After an unreadable reply Doubt clears IsGotItemList, and the next
 * RequestItemList asks the server instead of answering from memory.
 */
namespace Velmora.Game;

// Each of them gives 0 when it was sent and 1 while another is on its way.
partial class InventoryData
{
    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    /// <summary>The server has done something that could not be read: only a new list can tell what.</summary>
    void Doubt(int code) { if (code == Gate.Unreadable) IsGotItemList = false; }

    /// <summary>4 when the list is known: the event has been raised already.</summary>
    public int RequestItemList() =>
        IsGotItemList ? Gate.Known(EID_ITEM_LIST_INFO) : gate.Send("item_list", null, SyncItemList, done: EID_ITEM_LIST_INFO);

    /// <param name="heroId">0 when it is not for a hero.</param>
    public int RequestUseItem(int type, int id, int count, int heroId)
    {
        // Filled by the reply and read when the request has ended; it stays null when the item is
        // not for a hero.
        JsonValue? gained = null;
        return gate.Send<ItemUsed>("item_use", [type, id, count, heroId], reply =>
        {
            var (used, news) = (reply.Item, reply.News);
            // The result is thrown away on purpose: should reading the total fail, it fails here,
            // before SetItem has touched the bag. The next line does the same for a hero's two
            // numbers.
            if (heroId == 0 && (EItemType)used.item_type is EItemType.STAMINA_ITEM or EItemType.ENEGY_ITEM) _ = news.Int(1);
            if (heroId != 0) gained = JsonValue.List(news.Int(0), news.Int(1));
            SetItem(used.item_id, used.item_type, used.item_num);
            if (heroId == 0) Used(used, news);
            else GameMgr.Player.FellowInventory.SetGrowth(GameMgr.Player.FellowInventory.GetFellow(heroId), news.Int(0), news.Int(1));
        }, ended: code =>
        {
            Doubt(code);
            // Listeners get a number on failure but a list of two numbers after use on a hero.
            // Success without a hero raises only the refresh.
            if (code != 0) EventMgr.Raise(EID_BAG_USE_ITEM, code);
            else
            {
                if (gained is not null) EventMgr.Raise(EID_BAG_USE_ITEM, new List<int> { gained.Int(0), gained.Int(1) });
                EventMgr.Raise(EID_UI_INVENTORY_REFRESH, 0);
            }
        });
    }

    static void Used(ProtoItemInfo item, JsonValue news)
    {
        var player = GameMgr.Player;
        switch ((EItemType)item.item_type)
        {
            case EItemType.STAMINA_ITEM: Gain(EItemID.STAMINA, player.CurrentStamina, total => player.CurrentStamina = total); break;
            case EItemType.ENEGY_ITEM: Gain(EItemID.ENEGY, player.Energy, total => player.Energy = total); break;
            case EItemType.PORTRAIT_ITEM:
                player.AddHead(PortraitData.Instance.GetPortraitIdByItemId(item.item_id));
                UIManager.Instance.MessageDialog(KeywordsMgr.T("MSG_GET_HEAD"), KeywordsMgr.T("BTN_OK"), null, false);
                break;
        }

        // The server sends the new total, and the message shows the difference: 80 before and a
        // total of 110 show 30. The total is set even when there is no item to show.
        void Gain(EItemID id, int before, Action<int> set)
        {
            var total = news.Int(1);
            if (VirtualItem.Creator((int)id) is { } shown)
            {
                shown.Count = total - before;
                UIMessage.Instance.MessagePopUp(shown);
            }
            set(total);
        }
    }

    /// <summary>What has a number of its own is named by it: gems, equipment and badges.</summary>
    public int RequestSellItem(List<ItemData> items)
    {
        // Copied before sending, so that the reply removes what was asked for even if the caller
        // changes his list meanwhile.
        var sold = items.Select(item => (ID: item.ID, item.Type)).ToArray();
        return gate.Send<ProtoSellItem>("sell",
            [JsonValue.ListOf(items.Select(item => JsonValue.List(item.Type, item.ID, item.Count)))], reply =>
        {
            Intake.Apply(reply.items);
            var player = GameMgr.Player;
            // A total, set after the records and so overriding any gold among them.
            player.Gold = reply.gold;
            // Stacks have no case here: their counts change only through the records applied
            // above.
            foreach (var (id, type) in sold)
                switch ((EItemType)type)
                {
                    case EItemType.EQUIP: player.Equip.RemoveEquipItem(id); break;
                    case EItemType.GEM: player.GemMgr.RemoveGem(id); break;
                    case EItemType.BADGE_ITEM: BadgeManager.Instance.RemoveBadgeByInstanceId(id); break;
                }
        }, done: EID_UI_INVENTORY_REFRESH, ended: code =>
        {
            Doubt(code);
            EventMgr.Raise(EID_SELL_FELLOW_FRAMEMENT, code);
        });
    }

    public int RequestUseChestItem(int type, int itemID, int count) => Open("use_chest_item", [type, itemID, count]);
    /// <param name="items">The chosen contents: type, id and count.</param>
    public int RequestSelectiveChestItem(int type, int itemID, JsonValue items) => Open("choose_chest_item", [type, itemID, items]);
    int Open(string method, JsonValue args) => gate.Send<ProtoUseChestItem>(method, args, reply =>
    {
        // Merging keeps the largest total of a stacking item: with 3 held, records of 5 and 8
        // become one of 8, a gain of 5.
        var gains = Intake.Take(reply.items, merge: true);
        Intake.Apply(reply.chestItem);
        gains.Show();
    }, done: EID_UI_INVENTORY_REFRESH, ended: Doubt);

    public int RequestUseLevelBox(int itemId) => gate.Send<LevelBoxOpened>("use_level_box", [itemId], opened =>
    {
        // The box goes through Apply alone, to stay out of the gains: Take works with absolute
        // differences, so a box count falling from 3 to 2 would count as 1 won.
        Intake.Apply([opened.Box]);
        // Not merged, so a repeated item gains step by step: with 3 held, totals of 5 and 8 give 2
        // and then 3.
        Intake.Take(opened.Contents, RewardFrom.LevelBox).Show();
    }, done: EID_UI_INVENTORY_REFRESH, ended: Doubt);
}
