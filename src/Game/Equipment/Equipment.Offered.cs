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
        return Cut(total);
    }

    public int AttrCount => AttrHave.Count;
    public int HideAttrCount => HideAttrHave.Count;
    public void GetAttrDes(int id, out string Des) => Des = EquipAttributeDate.GetAttrName(id);
    public float GetReallyValue(int type, int value) => EquipAttributeDate.Value(type, value);
}
