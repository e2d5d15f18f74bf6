using System.Collections;
using System.Globalization;
using Velmora.Wire;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class FellowData
{
    public FellowGuideInfo GetFellowGuideInfo(int id) => new() { upstar = GetFellow(id)?.CanStarUp(false) ?? false };

    public bool GetHaveFellowGuideInfo(int id) =>
        GetFellowGuideInfo(id) is var info && (info.upstar || info.upstage || (info.equip?.Contains(true) ?? false));

    public bool GetAllFellowGuideState() => heroes.Exists(hero => GetHaveFellowGuideInfo(hero.ID));

    /// <summary>Goes round at the end.</summary>
    public PlayerActor? GetFellowByIndex(int index)
    {
        if (heroes.Count == 0) return null;
        if (index > heroes.Count) Log.e("index ou of range");
        return heroes[index % heroes.Count];
    }

    public PlayerActor[] GetClassifiedFellow(int type) => [.. heroes.Where(hero => type != 0 && (int)hero.PositionRule == type)];
    static bool CanGoOnExpedition(PlayerActor hero) => hero.Level > 24;
    public PlayerActor[] GetExpeditionClassifiedFellow(int type) => [.. GetClassifiedFellow(type).Where(CanGoOnExpedition)];
    public PlayerActor[] GetAllExpeditionFellow() => [.. heroes.Where(CanGoOnExpedition)];

    /// <summary>
    /// Another player's team: [[snapshot …], [[[ship, ship's number, _, _, level, parts] …] …]]. Only the first ship counts.
    /// </summary>
    public static List<PlayerActor>? ReceiveTeamDataFromServer(JsonValue data)
    {
        if (data.Count <= 0) return null;
        var team = data.Elements(0).Select(PlayerActor.CreatePlayerActor).ToList();
        if (data[1][0][0] is not { Count: > 0 } record) return team;
        var ship = new ShipItem(record.Int(0), record.Int(1), record.Int(4));
        ship.InitShipPart(record[5]);
        foreach (var hero in team) hero.ShipAdd?.SetAtt(ship);
        return team;
    }
}

partial class HeroVoice
{
    /// <summary>For events of an animation: a clip, or package and clip with a semicolon between them.</summary>
    public void PlayAnimSound(string str)
    {
        var parts = str.Split(';', StringSplitOptions.RemoveEmptyEntries);
        if (parts is [var only]) MusicMgr.Instance?.PlaySound(fights, only);
        else if (parts is [var package, var clip, ..]) MusicMgr.Instance?.PlaySound(package, clip);
    }
}

partial class PlayerActor
{
    public int EquipCombatPower => EquipmentNew?.CombatPower ?? 0;

    /// <summary>Empties the slots; the sequence keeps its skills.</summary>
    public void CleanSkillData() => skills = null;

    public float GetPower(int level, float growDelta) =>
        Role.GetAttr(Attr_Power) + (level - 1) * growDelta + (quality?.Power ?? 0) + Worn(Attr_Power);

    public float GetAgility(int level, float growDelta) =>
        Role.GetAttr(Attr_Agility) + (level - 1) * growDelta + (quality?.Agility ?? 0) + Worn(Attr_Agility);

    public float GetIntelligence(int level, float growDelta) =>
        Role.GetAttr(Attr_Intelligence) + (level - 1) * growDelta + (quality?.Magic ?? 0) + Worn(Attr_Intelligence);

    public float GetLife(float power) => Role.GetAttr(Attr_Life) + RoleMainAttrFactor.Power2Life * power + Worn(Attr_Life);

    public float GetAttack(float agility) =>
        Role.GetAttr(Attr_Attack) + RoleMainAttrFactor.Agility2PhysicAttack * agility + Worn(Attr_Attack);

    public float GetDefense(float physique) =>
        Role.GetAttr(Attr_Defense) + RoleMainAttrFactor.Physique2PhysicDefence * physique + Worn(Attr_Defense);

    public float GetMagicAttack(float intelligence) =>
        Role.GetAttr(Attr_MagicAttack) + RoleMainAttrFactor.Intelligence2MagicAttack * intelligence + Worn(Attr_MagicAttack);

    public float GetMagicDefense(float perception) =>
        Role.GetAttr(Attr_MagicDefense) + RoleMainAttrFactor.Perception2MagicDefence * perception + Worn(Attr_MagicDefense);

    public Pro_Type Profession => (Pro_Type)Role.actorType;
    public bool CanReset(int type) => true;
    public bool IsShowBoss { get; set; }
    public List<BadgeItem> NpcBadgeItemList { get => npcBadges ??= []; set => npcBadges = value; }
}

partial class PlayerActorResetData
{
    public int QualityBackCost { get => quality.Cost; set => quality.Cost = value; }
    public int LevelBackCost { get => level.Cost; set => level.Cost = value; }
    public int PotentialBackCost { get => potential.Cost; set => potential.Cost = value; }
    public int SkillBackCost { get => skill.Cost; set => skill.Cost = value; }
}

static partial class PlayerActorUtil
{
    public static string GetRoleMarkImgUrl(int id) => "Fellow_" + GetMark(GetRoleMarkById(id));
    public static string GetShowFellowResourceName(int fellowId) => Role(fellowId)?.ShowEnemyBossResource ?? "";
    public static int GetRoleQuality(int id) => DataTableMgr.Instance.GetItemTable(id)?.Quality ?? 1;
}

/// <summary>How somebody would start and move by the tables. Fights have rules of their own.</summary>
[Scripted]
public sealed class RoleBattleAttributeData
{
    public readonly int startLifePercent, startManaPercent, startRagePercent, increaseManaPercentPerSecond, increaseRagePercentPerSecond,
        far, ballGroupId, actionCd, attackCd, moveDistance, moveTime, jumpDistance, jumpTime, jumpSpeed, downSpeed, warningDistance,
        animationId;
    public readonly int[]? autoSkillSequence;

    public RoleBattleAttributeData(int id)
    {
        if (DataTableMgr.Instance.GetRoleBattleAttTable(id) is not { } row) return;
        (startLifePercent, startManaPercent, startRagePercent) = (row.CurrentLife, row.CurrentMana, row.CurrentRage);
        (increaseManaPercentPerSecond, increaseRagePercentPerSecond) = (row.RecoveryMana, row.RecoveryRage);
        (far, ballGroupId, actionCd, attackCd, animationId) = (row.Far, row.BallID, row.CD, row.AttackCD, row.AnimationID);
        (moveDistance, moveTime, warningDistance, downSpeed) = (row.MoveDistance, row.MoveTime, row.WarningDistance, row.DownSpeed);
        (jumpDistance, jumpTime, jumpSpeed, autoSkillSequence) = (row.JumpDistance, row.JumpTime, row.JumpSpeed, [1]);
    }
}
