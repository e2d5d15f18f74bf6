using System.Globalization;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class CrystalItem
{
    public int BuffLevel => row?.Addition ?? 0;
}

partial class EquipAttributeDate
{
    public float GetAttrVal(int id) => this[id];
}

partial class EquipDataNew
{
    public IReadOnlyCollection<int> FightFormulaKeys => formula.Value.Keys;
    public static List<int> EquipMasterNeedLevel => masterLevels.Value;

    public List<EquipItemNew> GetEquipmentById(int id) =>
        [.. pieces.Where(piece => piece.ID == id && piece.Type == (int)EItemType.EQUIP).OrderBy(piece => piece.EquipLevel)
            .ThenBy(piece => piece.EquipRefineCount)];

    /// <summary>The hero whose slots are compared below.</summary>
    readonly PlayerActor? mCurFellow;
    public EquipDataNew(PlayerActor fellow) : this() => mCurFellow = fellow;

    public FellowEquip?[] CurEquipItem { get; } = new FellowEquip?[EQUIPMENT_MAX];

    public FellowEquip? this[int index]
    {
        get
        {
            if ((uint)index < EQUIPMENT_MAX) return CurEquipItem[index];
            Log.e("超出引用装备下标！Index: {0}", index);
            return null;
        }
        set { if ((uint)index < EQUIPMENT_MAX) CurEquipItem[index] = value; }
    }

    /// <summary>Why the last answer of <see cref="CanQualityUp"/> was no.</summary>
    public string QualityUpFailMSG { get; private set; } = "";

    /// <summary>All six pieces are worth the hero's next quality.</summary>
    public bool CanQualityUp
    {
        get
        {
            if (mCurFellow is not { Quality: <= 4 } hero) return false;
            var poor = Array.FindIndex(CurEquipItem, piece => piece is null || piece.Quality <= hero.Quality);
            if (poor >= 0) QualityUpFailMSG = "装备{0}没有满足升级条件".Fill(CurEquipItem[poor]?.Name ?? "");
            return poor < 0;
        }
    }

    public bool CheckQuality(int index) => this[index] is { } piece && mCurFellow?.Quality >= piece.EquipQuality;
    public bool CheckLevel(int index) => this[index]?.NextEquip is { } next && mCurFellow?.Level >= next.EquipLVNeed;

    public bool CheckEquipMaterial(int index) => this[index] is { } piece && piece.LevelUpCondition.Materials
        .TrueForAll(need => GameMgr.Player.Inventory.GetItemQuantity(need.ID) >= need.Count);

    public bool CheckStepUpCondition(int index) => CheckEquipMaterial(index) && CheckLevel(index);
    public bool CheckLevelUpCondition(int index) => CheckQuality(index) && CheckStepUpCondition(index);
    public bool[] CanEquipLevelUp() => [.. Enumerable.Range(0, EQUIPMENT_MAX).Select(CheckLevelUpCondition)];
    public bool GetFellowEquipCanLevelUp() => CanEquipLevelUp().Contains(true);

    /// <summary>Sorts the array itself.</summary>
    public EquipItemNew[] SortEquipItemChooseToMelt(EquipItemNew[] EquipItems) =>
        Common.SortBy(EquipItems, (EquipItemNew piece) => (-piece.EquipFight, -piece.EquipQuality));
}

partial class EquipItemNew
{
    /// <summary>The hero's level that it takes.</summary>
    public int EquipLVNeed => 0;

    /// <summary>Worn by the hero for whom it is made.</summary>
    public bool Activated => wearer == ExclusiveFellowID;

    public void LevelUpTo(int level) => ConfigEquipItem(level);
    public bool GetIsGroup() => Tables.GetEquipGroupTable(GroupID) is not null;

    /// <summary>The money for the next five times, as far as they are allowed.</summary>
    public int GetRefineFiveMoney()
    {
        var total = 0L;
        for (var step = refined + 1; step <= Math.Min(refined + 5, CanRefineCount); step++)
            total += Progress.RefinePrice(step).Skip(1).Sum(money => (long)money.Count);
        return (int)Math.Min(total, int.MaxValue);
    }

    public int AttrCount => AttrHave.Count;
    public int HideAttrCount => HideAttrHave.Count;
    public void GetAttrDes(int id, out string Des) => Des = EquipAttributeDate.GetAttrName(id);
    public float GetReallyValue(int type, int value) => EquipAttributeDate.Value(type, value);
}

/// <summary>A piece in a hero's slot that becomes another one when its conditions are met.</summary>
[Scripted]
public sealed class FellowEquip(int fellowID, int id, int level, int seq) : EquipItemNew(fellowID, id, level, seq)
{
    public EquipItemNew? NextEquip { get; set; }
    public EquipLevelUpCondition LevelUpCondition { get; } = new();
}

[Scripted]
public sealed class EquipLevelUpCondition
{
    public List<VirtualItem> Materials { get; } = [];
    public int Gold { get; set; }
    public int Quality { get; set; }
}

partial class FellowEquipNew
{
    /// <summary>Dresses somebody in pieces that nobody owns.</summary>
    public void EquipAll(int[] equipID, int[] level)
    {
        for (var seq = 0; seq < equipID.Length; seq++) Equip(seq, equipID[seq], level[seq]);
    }

    public void Equip(int seq, int equipID, int level)
    {
        if (equipID != 0 && Has(seq) && CurEquipItem[seq]?.ID != equipID) this[seq] = new(Fellow.ID, equipID, level, seq);
    }
}
