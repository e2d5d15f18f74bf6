namespace Velmora.Game;

/// <summary>A hero, of the player or of somebody else: tables, growth and everything that he wears make his attributes.</summary>
[Scripted]
public sealed partial class HeroPlayerActor(int id) : PlayerActor(id)
{
    public const int FELLOW_STATE_FREE = 0, FELLOW_STATE_AS_ADJUTANT = 1, FELLOW_STATE_IN_TEAM = 2;

    // What he carries, each made when first asked for.
    RolePotentialData? potential;
    RelationData? bonds;
    FellowEquipNew? equipment;
    FellowAdjutant? adjutants;
    ShipForFellow? ships;
    PlayerActorResetData? reset;
    GemItem? gem;

    public override RolePotentialData PotentialData => potential ??= new(this);
    public override RelationData FellowRelation => bonds ??= new(this);
    public override FellowEquipNew EquipmentNew => equipment ??= new(this);
    public override FellowAdjutant AdjutantData => adjutants ??= new(this);
    public override ShipForFellow? ShipAdd { get => ships ??= new(this); set => ships = value; }
    public override PlayerActorResetData ResetData => reset ??= new(this);
    public override GemItem? Gem => gem;

    static FellowData Roster => GameMgr.Player.FellowInventory;

    public override void Initialize(int id, int level)
    {
        base.Initialize(id, level);
        if (!Role.valid) return;
        GrowAttributeData = new(id);
        AvatarData = new(Role.avatarID);
        Exp = 0;
        SetMaxExp(level);
        StoreStar(Role.star);
        StoredQuality = 1;
        GetRoleQualityUpAttributeData(1);
        InitializeSkill();
        valid = AvatarData.valid && GrowAttributeData.valid;
        DataDirty = true;
    }

    /// <summary>An older scale with five qualities, which test tools and scripts use.</summary>
    public override void SetAttribute(int level, int star, int quality, int[] skillLv)
    {
        StoreStar(Math.Min(star, RoleGrowAttributeData.MostStars));
        StoreLevel(level);
        Quality = Math.Min(quality, 5);
        for (var seq = 0; seq < AUTO_SKILL_COUNT; seq++)
            if (GetSkill(seq) is { } skill) skill.Level = seq < skillLv.Length ? skillLv[seq] : 0;
    }

    public override void SetAttribute(int level, int star, int quality, int[] skillLv, RolePotentialData potential,
        int[] equipid, int[] equiplevel)
    {
        SetAttribute(level, star, quality, skillLv);
        this.potential = potential;
        WearEquipment(equipid, equiplevel);
    }

    /// <summary>The third skill begins at level 20, the fourth at 40.</summary>
    public override void SetAttributeWithFullSkill(int level, int star, int quality) =>
        SetAttribute(level, star, quality,
            [level, level, quality <= 2 ? 0 : Math.Max(level - 19, 1), quality <= 3 ? 0 : Math.Max(level - 39, 1)]);

    protected override void Release()
    {
        potential?.Dispose();
        equipment?.Dispose();
        adjutants?.Dispose();
        bonds?.Dispose();
        ships?.Dispose();
        // The gem belongs to the player.
        gem = null;
        base.Release();
    }
}
