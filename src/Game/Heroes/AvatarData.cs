using System.Numerics;

namespace Velmora.Game;

/// <summary>The model of a hero or fighter.</summary>
[Scripted]
public sealed class AvatarData
{
    public readonly int id;
    /// <summary>Where name and life bar stand, in metres: forward and up.</summary>
    public readonly Vector2 namePos, bloodBarPos;
    /// <summary>The model's name.</summary>
    public readonly string prefab = "";
    public readonly float scale;
    public readonly string bodyTexture = "", headTexture = "", leftWeapon = "", rightWeapon = "", leftWeaponNode = "",
        rightWeaponNode = "", weaponTexture = "";
    /// <summary>Effects that are shown from the start.</summary>
    public readonly int[]? initEffects;
    public readonly bool valid;

    public AvatarData(int id)
    {
        if (DataTableMgr.Instance.GetAvatarTable(id) is not { } row) return;
        this.id = id;
        namePos = new Vector2(row.NamePosX, row.NamePosY) * 0.01f;
        bloodBarPos = new Vector2(row.BloodBarX, row.BloodBarY) * 0.01f;
        (prefab, scale) = (row.AvatarPrefab ?? "", row.AvatarScale / 10000f);
        (bodyTexture, headTexture, weaponTexture) = (row.BodyTexture ?? "", row.HeadTexture ?? "", row.WeaponTexture ?? "");
        (leftWeapon, rightWeapon, leftWeaponNode, rightWeaponNode) =
            (row.LeftWeapon ?? "", row.RightWeapon ?? "", row.LeftWeaponNode ?? "", row.RightWeaponNode ?? "");
        initEffects = StringUtil.split2Int(row.Effects, ',');
        valid = true;
    }

    /// <summary>The dressed-up variant of a model that pages show.</summary>
    internal static string ShowName(string? prefab) =>
        (prefab ?? "").Replace("Skin", "heroshow", StringComparison.Ordinal).Replace("skin", "heroshow", StringComparison.Ordinal);
}
