using System.Globalization;

namespace Velmora.Game;

/// <summary>A crystal in the bag, which can be imbued into equipment.</summary>
[Scripted]
public partial class CrystalItem(int id) : VirtualItem(id)
{
    readonly CrystalItemTable? row = DataTableMgr.Instance.GetCrystalItemTable(id);

    /// <summary>1 for damage dealt, 2 for damage taken.</summary>
    public int AttackType => row?.AttrType ?? 0;
    public int CampType => row?.CampType ?? 0;
    public int Level => row?.Level ?? 0;
    public int Exp => row?.Exp ?? 0;
    public int BuffID => row?.BuffID ?? 0;
    /// <summary>What one of it does.</summary>
    public EnchantCampPlus? Plus => row is null ? null : EnchantCampPlus.Of(row, 1);
}

/// <summary>What crystals do against one camp, in 1/10000: more damage dealt (type 1), or less taken (type 2).</summary>
[Scripted]
public record struct EnchantCampPlus(int CampType, int PlusType, int PlusValue)
{
    static readonly string[] camps = ["CAMP_THE_SELVANE", "CAMP_THE_NAVY", "CAMP_THE_HUMFOLK", "CAMP_THE_STRAYS"];

    internal static EnchantCampPlus Of(CrystalItemTable crystal, int count)
    {
        // The buff of the second type lowers the damage.
        var value = DataTableMgr.Instance.GetRoleBuffFunTable(crystal.BuffID)?.data is [var first, ..]
            ? first.Value * (crystal.AttrType == 1 ? 1 : -1) : 0;
        return new(crystal.CampType, crystal.AttrType, count * value * crystal.Addition);
    }

    public readonly string GetDes()
    {
        var camp = CampType >= 1 && CampType <= camps.Length ? KeywordsMgr.T(camps[CampType - 1]) : "";
        return PlusType switch
        {
            1 => KeywordsMgr.T("MSG_HURT").Fill(camp),
            2 => KeywordsMgr.T("MSG_DAMAGE_REDUCTION").Fill(camp),
            _ => camp,
        };
    }
    public readonly string GetValueDes() => (PlusValue / 100f).ToString(CultureInfo.InvariantCulture) + "%";
}
