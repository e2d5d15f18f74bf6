namespace Velmora.Game;

/// <summary>What the player has won, as amounts and not as totals.</summary>
public sealed record Gains(RewardFrom From, ProtoItemInfo[] Items)
{
    /// <summary>On a page of their own.</summary>
    public void Show() => RewardProcess.ShowReward(From, Items);
    /// <summary>In passing, one after the other.</summary>
    public void Toast() =>
        UIMessage.Instance.MessagePopUp([.. Items.Select(item => VirtualItem.Creator(item.item_id, item.item_type, item.item_num))]);
}

/// <summary>
/// Everything that the server gives passes here. Records state new totals, so the gains are worked out before anything is applied;
/// then each record is applied once, and a bad one costs only itself.
/// </summary>
public static class Intake
{
    const int taskScore = 50;

    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>Applies the records and tells what they have brought.</summary>
    /// <param name="merge">Several records of one item become one.</param>
    /// <param name="totalExp">All the experience that the player had before; 0 when it is what he has now.</param>
    public static Gains Take(ProtoItemInfo[] records, RewardFrom from = RewardFrom.Unknown, bool merge = false,
        Action<ProtoItemInfo[]>? sort = null, int totalExp = 0)
    {
        if (merge) records = Merge(records);
        var gains = Gained(records, from, sort, totalExp);
        Apply(records);
        return new(from, gains);
    }

    public static void Apply(IEnumerable<ProtoItemInfo> records)
    {
        foreach (var record in records)
        {
            try { Apply(record); }
            catch (Exception problem) { Journal.Exception(problem, $"The reward {record.SummaryToJson()} is lost"); }
        }
    }

    /// <summary>Each record is an object of its own: heroes, equipment, gems, badges, and what never stacks.</summary>
    static bool Single(ProtoItemInfo record) =>
        record.item_type == (int)EItemType.FELLOW || Goods.IsPiece(record.item_type) || !RewardProcess.CanMerge(record.item_id);

    /// <summary>Keeps the largest total of each item; of experience, which begins anew with a level, the last.</summary>
    internal static ProtoItemInfo[] Merge(ProtoItemInfo[] records)
    {
        var merged = new List<ProtoItemInfo>();
        foreach (var record in records)
        {
            var place = Single(record) ? -1 : merged.FindIndex(known => known.item_id == record.item_id);
            if (place >= 0)
            {
                if (record.item_id != (int)EItemID.LEAGUE_EXP && merged[place].item_num >= record.item_num) continue;
                merged.RemoveAt(place);
            }
            merged.Add(record);
        }
        return [.. merged];
    }

    internal static ProtoItemInfo[] Gained(ProtoItemInfo[] records, RewardFrom from, Action<ProtoItemInfo[]>? sort, int totalExp)
    {
        var shown = (ProtoItemInfo[])records.Clone();
        // What the player will have after the records so far.
        var totals = new Dictionary<int, int>();
        var heroes = new HashSet<int>();
        for (var i = 0; i < shown.Length; i++)
        {
            ref var record = ref shown[i];
            var id = record.item_id;
            if (record.item_type == (int)EItemType.FELLOW)
            {
                // A hero whom the player has already becomes souls.
                var souls = id + PlayerActorUtil.SoulOffset;
                if (Player.FellowInventory.ContainsID(id) || !heroes.Add(id))
                    totals[souls] = Before(souls, (int)EItemType.SOUL) + Stones(id);
            }
            if (Single(record)) continue;
            var total = record.item_num;
            record.item_num = id switch
            {
                (int)EItemID.CrossServiceResouceScore => total - Player.CrossServiceResourceMgr.CurrentScore,
                (int)EItemID.LEAGUE_EXP => Experience(record, ref totalExp),
                _ => Math.Abs(total - Before(id, record.item_type)),
            };
            totals[id] = total;
        }
        sort?.Invoke(shown);
        return from == RewardFrom.Lottery ? shown : Array.FindAll(shown, record => RewardProcess.CanShowReward(record.item_id));

        int Before(int id, int type) => totals.TryGetValue(id, out var total) ? total : Player.GetItemCount(id, type);
    }

    /// <summary>The record counts from the beginning of a level, which stands behind.</summary>
    static int Experience(ProtoItemInfo sent, ref int before)
    {
        int Below(int level) => DataTableMgr.Instance.GetRoleLevelTable(level)?.TotalExp ?? 0;
        if (before == 0) before = Player.CurrentExp + Below(Player.Level - 1);
        var level = Math.Max(sent.GetExtra(0), Player.Level);
        var now = sent.item_num + Below(level - 1);
        // An older server doesn't name the level: less than before means that it is already the next.
        if (now < before) now = sent.item_num + Below(level);
        var gain = Math.Max(now - before, 0);
        before += gain;
        return gain;
    }

    /// <summary>The souls that a hero becomes when the player has him already.</summary>
    internal static int Stones(int hero) => DataTableMgr.Instance.GetHeroStoneTable(PlayerActorUtil.GetRoleStar(hero))?.StoneNum ?? 0;

    internal static void Apply(ProtoItemInfo record)
    {
        var (id, num) = (record.item_id, record.item_num);
        if (id == taskScore) { TaskMgr.Instance.TaskScore = Math.Max(TaskMgr.Instance.TaskScore, num); return; }
        switch ((EItemType)record.item_type)
        {
            case EItemType.BASE: if (!Currency.Set(id, num)) Log.E("unknown currency id:{0}", id); break;
            case EItemType.GEM: Player.GemMgr.AddGem(new(id, record.GemLevel, record.GemID), false); break;
            case EItemType.FELLOW: TakeHero(id); break;
            case EItemType.EQUIP: Player.Equip.AddEquipItem(record.UID, id); break;
            case EItemType.GEM_FRAGMENT: Player.GemMgr.SetFragment(id, num); break;
            case EItemType.BADGE_ITEM: BadgeManager.Instance.ProcessItemInfo(record); break;
            case EItemType.FESTIVAL_SCORE: break;
            case EItemType.FESTIVAL_EXP:
                if (record.extra is [var exp, var level, ..]) (Player.Level, Player.CurrentExp) = (level, exp);
                break;
            default:
                // Marked like this, it is only to be shown.
                if (record.extra is [< 1, ..] && num >= 1) break;
                Player.Inventory.SetItem(id, record.item_type, num);
                break;
        }
    }

    static void TakeHero(int id)
    {
        if (!Player.FellowInventory.ContainsID(id))
        {
            Player.FellowInventory.AddFellow(id);
            EventMgr.Raise(EID_UI_FELLOW_GET, 0);
            return;
        }
        TurnIntoSouls(id);
    }

    internal static void TurnIntoSouls(int id)
    {
        if (Stones(id) is not (> 0 and var stones)) { Log.E("hero {0} becomes no souls: tables say nothing of him", id); return; }
        Player.Inventory.AddItem(id + PlayerActorUtil.SoulOffset, (int)EItemType.SOUL, stones);
        Player.FellowInventory.AllFellowToPeaceID.Add(id);
    }
}
