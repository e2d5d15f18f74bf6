namespace Velmora.Game;

/// <summary>The crystals in a piece of equipment: how many fit, and what they do.</summary>
[Scripted]
public partial class EnchantData : IDisposable
{
    public const int MAX_ENCHANT_STAR = 4, CRYSTAL_MAX_QUALITY = 5, CRYSTAL_COMBINE_SHOW_MAX_NUM = 6;

    int chosen;

    public EnchantData(int itemID)
    {
        EquipItemID = itemID;
        var tables = DataTableMgr.Instance;
        if (tables.GetEquipTable(itemID) is not { } row) return;
        if (tables.GetEquipBreakThrouhtTable(row.CampQuality)?.data is not { } steps || steps[steps.Count] is not { } last) return;
        var best = tables.Rows<CrystalItemTable>()
            .Where(crystal => crystal.Level <= row.CrystalLevel && row.CrystalAttrType.Contains(crystal.AttrType))
            .Select(crystal => crystal.Exp).DefaultIfEmpty().Max();
        (MaxEnchantCount, MaxEnchantExp) = (last.ImbueTimes, best * last.ImbueTimes);
    }

    public int EquipItemID { get; }
    public int EnchantCount { get; set; }
    public int EnchantExp { get; set; }
    /// <summary>With all breakthroughs, and the best crystals that fit.</summary>
    public int MaxEnchantCount { get; }
    public int MaxEnchantExp { get; set; }
    /// <summary>The places that the breakthroughs so far have opened.</summary>
    public int CurrentCanEnchantCount { get; set; }
    public int RestEnchantCount => CurrentCanEnchantCount - EnchantCount;
    public int EnchantStar => MaxEnchantExp / MAX_ENCHANT_STAR is not 0 and var star ? EnchantExp / star : 0;

    /// <summary>By crystal how many are in it, and by buff the level that they give.</summary>
    public Keyed<int> UseCrystalDic { get; } = [];
    public Keyed<int> BuffLevelDic { get; } = [];
    public List<EnchantCampPlus> CampPlusList { get; set; } = [];

    /// <summary>For the next imbuing. Once the bag holds none any more, nothing is chosen.</summary>
    public CrystalItem? ChooseCrystal
    {
        get => GameMgr.Player.Inventory.GetItemQuantity(chosen) is > 0 and var held ? new(chosen) { Count = held } : null;
        set => chosen = value?.ID ?? 0;
    }

    /// <summary>[[crystal, count] …]</summary>
    public void SetUseCrystal(JsonValue respone)
    {
        var sent = respone.Where(pair => pair.Count >= 2).Select(pair => (ID: pair.Int(0), Count: pair.Int(1))).ToArray();
        UseCrystalDic.Clear();
        foreach (var (id, count) in sent) UseCrystalDic.TryAdd(id, count);
        SetEnchantInfo();
        LocalPlayerInfoData.PowerChanged();
    }

    public void SetEnchantInfo()
    {
        EnchantExp = 0;
        BuffLevelDic.Clear();
        CampPlusList.Clear();
        foreach (var (id, count) in UseCrystalDic)
        {
            if (DataTableMgr.Instance.GetCrystalItemTable(id) is not { } crystal) continue;
            EnchantExp += count * crystal.Exp;
            BuffLevelDic[crystal.BuffID] += count * crystal.Addition;
            if (DataTableMgr.Instance.GetRoleBuffFunTable(crystal.BuffID)?.data is not [_, ..]) continue;
            var plus = EnchantCampPlus.Of(crystal, count);
            var known = CampPlusList.FindIndex(bonus => (bonus.CampType, bonus.PlusType) == (plus.CampType, plus.PlusType));
            if (known >= 0) CampPlusList[known] = plus with { PlusValue = plus.PlusValue + CampPlusList[known].PlusValue };
            else CampPlusList.Add(plus);
        }
        // Camp by camp, each where it was met first.
        CampPlusList = [.. CampPlusList.GroupBy(bonus => bonus.CampType).SelectMany(camp => camp)];
    }

    public void Dispose() { }
}
