namespace Velmora.Game;

/// <summary>A fighter that no player owns. It looks like a hero and has his role; the rest comes from the tables of enemies.</summary>
[Scripted]
public sealed class NpcPlayerActor(int id) : PlayerActor(id)
{
    const int boss = 1, elite = 2, neverThrown = 4, neverPushed = 8, standsStill = 16;

    NpcBaseData? npc;
    int power;

    public override NpcBaseData? NpcData => npc;
    public override long NPCID => npc?.npcId ?? 0;
    public override bool IsNpc => NPCID > 0;
    public override bool IsBoss => Is(boss);
    public override bool IsElite => Is(elite);
    public override bool IsImmunityHitFly => Is(neverThrown);
    public override bool IsImmunityHitBack => Is(neverPushed);
    public override bool IsDisableMove => Is(standsStill);
    bool Is(int flag) => IsNpc && (npc!.npcType & flag) != 0;

    protected override float Attribute(int id) => id switch
    {
        Attr_Power or Attr_Agility or Attr_Intelligence or Attr_Physique or Attr_Perception => Grown(id),
        Attr_Attack or Attr_MagicAttack => Derived(id),
        Attr_Defense => Derived(id) + (npc?.defence ?? 0),
        Attr_MagicDefense => Derived(id) + (npc?.magicDefence ?? 0),
        Attr_Crit => Role.GetAttr(id),
        Attr_Accuracy => (npc?.accuracy ?? 0) + 0.99f,
        _ => 0,
    };
    public override int Life => (int)Math.Round((double)Derived(Attr_Life), MidpointRounding.ToEven);

    public override int CompareCombatPower
    {
        get
        {
            if (DataDirty) (power, DataDirty) = (CalcCombatPower(), false);
            return power;
        }
    }
    public int CalcCombatPower() => SumOfPower();

    public override void Initialize(int id, int level)
    {
        base.Initialize(id, level);
        AvatarData = new(Role.avatarID);
        // Nobody can own an enemy, so no item names his portrait.
        if (IconName.Length == 0) IconName = $"icon-{id}";
        GrowAttributeData = new(id);
        Exp = 0;
        SetMaxExp(level);
        StoredQuality = 1;
        InitializeSkill();
        if (npc is not null) SetAttributeNPC(npc.level, npc.star, npc.quality, npc.skillLevels);
        DataDirty = true;
        valid = Role.valid && AvatarData.valid && GrowAttributeData.valid;
    }

    public override void Initialize(int id, NpcBaseData npcData)
    {
        npc = npcData;
        Initialize(id, npcData.level);
        Rename(npcData.npcName);
        StoreStar(npcData.star);
        Quality = npcData.quality;
    }

    public override void SetAttributeNPC(int groupId)
    {
        npc = new(groupId);
        if (npc.npcName.Length > 0) Rename(npc.npcName);
        SetAttributeNPC(npc.level, npc.star, npc.quality, npc.skillLevels);
    }

    /// <summary>A level of 0 and a star that does not exist change nothing.</summary>
    public override void SetAttributeNPC(int level, int star, int quality, int[]? skillLvs)
    {
        if (level > 0) StoreLevel(level);
        if (star is >= 1 and <= RoleGrowAttributeData.MostStars) StoreStar(star);
        Quality = quality;
        SetSkillLevels(skillLvs);
    }

    /// <summary>An older scale with five qualities, which test tools and scripts use. Equipment changes nothing.</summary>
    public override void SetAttributeNPC(int level, int star, int quality, int equip, int enchant, int[]? skillLvs)
    {
        StoreLevel(level);
        StoreStar(Math.Min(star, RoleGrowAttributeData.MostStars));
        Quality = Math.Min(quality, 5);
        SetSkillLevels(skillLvs);
    }

    /// <summary>By sequence, never above what the level allows. Without a list every unlocked skill has level 1.</summary>
    public void SetSkillLevels(int[]? skillLvs)
    {
        foreach (var skill in new[] { AutoSkill01, AutoSkill02 })
            if (skill?.Level < 1) skill.Level = 1;
        for (var seq = 0; seq < AUTO_SKILL_COUNT; seq++)
        {
            if (GetSkill(seq) is not { } skill) continue;
            skill.Level = skillLvs is null ? (IsSkillUnLocked(seq) ? 1 : 0)
                : seq < skillLvs.Length ? Math.Min(skillLvs[seq], GetMaxSkillLevel(seq)) : 0;
        }
    }

    public override JsonValue BaseToJson() => JsonValue.List(Level, npc is null ? 0 : npc.npcId > 0 ? npc.npcId : npc.attributeGroupId);
    public override void ParseBaseData(JsonValue json)
    {
        var (level, id) = ((int)json.Long(0), (int)json.Long(1));
        Initialize(ID, level);
        SetAttributeNPC(id);
    }
}

/// <summary>A hero's souls, shown as the hero: looks of the item, role of the hero.</summary>
[Scripted]
public sealed class HeroFragmentActor(int id) : PlayerActor(id)
{
    public override void Initialize(int id, int level)
    {
        base.Initialize(id - PlayerActorUtil.SoulOffset, level);
        valid = Role.valid;
    }
}
