namespace Velmora.Game;

/// <summary>The player's gems, the parts of others, and the box in which more are found.</summary>
[Scripted]
public sealed partial class GemData
{
    public const int OpenOneBox = 1, OpenTenBox = 2, GEM_MAX_NUM = BagRules.MostGems;

    readonly List<GemItem> gems = [];
    // By the gem that they make.
    readonly Keyed<List<FragmentItem>> fragments = [];
    // Kinds that the player has, or has had since the login.
    readonly HashSet<int> met = [];
    List<GemItem>? guide;
    bool sorted;

    public GemData() => Listen(this, EID_00_00_TIME_NOTIFY, _ =>
    {
        BoxFreeCnt = 1;
        RedPointMgr.Changed(ERD_SHOP_GEM_BOX);
    });

    /// <summary>Worn ones first, then those that a bond asks for, then the best.</summary>
    public List<GemItem> AllGems { get { SortGemItem(); return gems; } }
    public void SortGemItem()
    {
        if (sorted) return;
        Sort(gems, gem => (!gem.Equiped, !gem.IsRelationGem, -gem.GemQuality, -gem.Level, gem.ID));
        sorted = true;
    }
    public void ResetSorted() => sorted = false;
    /// <summary>Somebody has put one on or taken it off, or the line-up is another.</summary>
    public void ResetGemItemsSort()
    {
        ResetSorted();
        foreach (var gem in gems) gem.ResetRelationGem();
    }
    static List<GemItem> Sort<TKey>(List<GemItem> gems, Func<GemItem, TKey> key) => Common.SortBy(gems, key);

    public GemItem? GetGem(long GemID) => gems.Find(gem => gem.GemID == GemID);
    public List<GemItem> GetAllGemsNotWear() => AllGems.FindAll(gem => !gem.Equiped);
    public bool HaveUnEquipedGem => gems.Exists(gem => !gem.Equiped);
    /// <summary>The copies that a gem may use up to rise.</summary>
    public List<GemItem> GetCanUseGems(long curgemid, int id) =>
        gems.FindAll(gem => gem.ID == id && gem.GemID != curgemid && !gem.Equiped);
    public int GetCanUseGemCount(long curgemid, int id) => GetCanUseGems(curgemid, id).Count;
    /// <summary>All of a kind, the least first.</summary>
    public List<GemItem> GetGemById(int id) =>
        [.. AllGems.Where(gem => gem.ID == id && gem.Type == (int)EItemType.GEM).OrderBy(gem => gem.Level).ThenBy(gem => gem.BlessCount)];

    /// <summary>The kinds that the player has never had.</summary>
    public List<GemItem> AllGemGuide => guide ??= [.. DataTableMgr.Instance.Rows<TreasureAttrFellowTable>()
        .Where(row => !met.Contains(row.id)).Select(row => new GemItem(row.id, 0, 0))];

    /// <summary>What nobody wears, as the bag shows it.</summary>
    public List<InventoryItem> SortGemItemForInventory() =>
        Sort(gems.FindAll(gem => !gem.Equiped), gem => (gem.SortVal, -gem.Quality, gem.ID, -gem.BlessCount))
        .ConvertAll(gem => new InventoryItem(gem.ID, gem.Type, gem.Count, 0, gem.GemID, gem.IsNew)
        {
            IconName = gem.IconName, Quality = gem.Quality,
        });

    /// <summary>What the furnace would give.</summary>
    public List<VirtualItem> GetMeltMeterials(List<GemItem> gemItems) =>
        EquipProgress.Sum(gemItems.SelectMany(gem => gem.Progress.Melted)).ConvertAll(VirtualItem.Creator);

    /// <param name="isBegin">The player had it before; otherwise it is marked as new.</param>
    public void AddGem(GemItem item, bool isBegin)
    {
        if (item.GemID == 0) return;
        if (!gems.Contains(item))
        {
            if (!isBegin) item.IsNew = true;
            gems.Add(item);
            ResetSorted();
        }
        met.Add(item.ID);
        if (guide?.Find(kind => kind.ID == item.ID) is { } kind) guide.Remove(kind);
    }
    public void RemoveGem(long GemID) { if (GetGem(GemID) is { } gem) gems.Remove(gem); }

    /// <summary>
    /// Takes a list of the server's. Gems that are known already are brought up to date: heroes and pages hold on to them.
    /// </summary>
    public void SyncGemInfo(JsonValue response)
    {
        if (response.Count < 1) return;
        foreach (var record in Reading.Records<GemRecord>(response))
            if (GetGem(record.Number) is { } held) held.Read(record); else AddGem(new(record), true);
        ResetSorted();
        HasGotGems = true;
    }
    bool HasGotGems;

    public bool HasGotFragmentInfo { get; private set; }
    public List<FragmentItem>? GetFragment(int gemid) => fragments[gemid];
    public int[] FragmentGem => [.. fragments.Keys];
    public int GetFragmentCount(int id) => fragments.Values.SelectMany(parts => parts).FirstOrDefault(part => part.ID == id)?.Count ?? 0;
    public int GetGemByGemFragmentID(int fragmentID) => DataTableMgr.Instance.GetTreasureFragmentTable(fragmentID)?.ItemID ?? 0;
    /// <summary>All six parts are there.</summary>
    public bool CanCompoundFragment(int id) => fragments[id] is { Count: >= FragmentItem.Places };

    /// <summary>So many of a part are left.</summary>
    public void SetFragment(int id, int count)
    {
        var gem = GetGemByGemFragmentID(id);
        met.Add(gem);
        if (fragments[gem] is not { } parts)
        {
            if (count < 1) return;
            fragments[gem] = parts = [];
        }
        var held = parts.Find(part => part.ID == id);
        if (count < 1) { if (held is not null) parts.Remove(held); return; }
        if (held is null) parts.Add(held = new(id));
        held.Count = count;
    }

    void TakeFragments(GemPart[] parts)
    {
        fragments.Clear();
        foreach (var part in parts) SetFragment(part.Part, part.Count);
    }
}
