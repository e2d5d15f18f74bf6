using System.Numerics;

namespace Velmora.Game;

/// <summary>Where one stands to look at a part.</summary>
[Scripted]
public sealed record CameraArgs(Vector3 position, Vector3 rotation, float fov);

/// <summary>Hull, sails, cannons or figurehead of a ship. Each helps all heroes.</summary>
[Scripted]
public sealed partial class ShipPartItem : VirtualItem
{
    public ShipPartItem(int id, int level, int quality = 1) : base(id)
    {
        (ID, this.level, Quality) = (id, level, quality);
        ConfigShipPartItem();
    }

    int level;
    public int ShipPartLevel { get => level; set { level = value; ConfigShipPartItem(); } }
    public int mMaxLevel { get; private set; }

    /// <summary>What the next level costs; nothing with the last one.</summary>
    public ItemData? NeedLevelUpFame { get; private set; }
    public IReadOnlyList<ItemData> ExtensionCost { get; private set; } = [];
    public int mNeedRoleLevel { get; private set; }
    /// <summary>The next level makes the part a better one, and asks for materials.</summary>
    public bool IsExtension() => ExtensionCost.Count > 0;
    /// <summary>Everything that the next level takes.</summary>
    public IReadOnlyList<ItemData> Price => IsExtension() ? ExtensionCost : NeedLevelUpFame is { } fame ? [fame] : [];
    public bool ItemEnoughForLevelUp() => NeedLevelUpFame is { } fame && Costs.Missing([fame, .. ExtensionCost]) is null;

    public int mAttrType { get; private set; }
    public int mAttrValueType { get; private set; }
    public int mAttrValue { get; private set; }
    public string AttributeName => EquipAttributeDate.GetAttrName(mAttrType);
    public string AttributeValue => ShipAttributeData.Amount(mAttrType, mAttrValueType, mAttrValue);
    public string Des => $"{AttributeName} {AttributeValue}";
    public CameraArgs? GetCameraArgs { get; private set; }

    void ConfigShipPartItem()
    {
        if (DataTableMgr.Instance.GetShipPartLevelupTable(ID)?.data is not { } levels) return;
        var next = levels[level + 1];
        (NeedLevelUpFame, ExtensionCost, mNeedRoleLevel) =
            (next?.Cost.FirstOrDefault(), next?.ExtensionCost ?? [], next?.NeedRoleLevel ?? 0);
        mMaxLevel = levels.Count > 0 ? levels.Keys.Max() : 0;
        if (levels[level]?.AttrAdd is [[var attribute, var kind, var amount, ..], ..])
            (mAttrType, mAttrValueType, mAttrValue) = (attribute, kind, amount);
        if (DataTableMgr.Instance.GetShipPartsCameraArgsTable(ID) is { Position: [var x, var y, var z],
            Rotation: [var pitch, var yaw, var roll] } view)
            GetCameraArgs = new(new(x, y, z), new(pitch, yaw, roll), view.Fov);
    }
}
