namespace Velmora.Tables;

/// <summary>An enemy or other fighter of stages and sea battles. Ids begin above 1000.</summary>
[Table("npc")]
public sealed partial class NpcTable : TableBase
{
    /// <summary>In 1/800.</summary>
    public int Accuracy;
    public int Attack;
    /// <summary>In 1/10000; 0 is the model's own size.</summary>
    public int AvatarScale;
    public int Enchant, Equip;
    /// <summary>Cast on the fighter when the fight starts.</summary>
    public int InitialBuff01, InitialBuff02;
    /// <summary>Mana at the start, and rage if it is the captain.</summary>
    public int InitialSkill, InitialSskil;
    public bool IsHero;
    public int Level;
    /// <summary>Additional life in 1/10000.</summary>
    public int LifeValue;
    public int MagicAttack, MagicDefense;
    /// <summary>The hero whose looks, skills and attributes it has.</summary>
    [Column("NPCID")] public int NpcId;
    [Column("NPCName")] public string? NpcName;
    /// <summary>Bits: 1 boss, 2 elite, 4 cannot be thrown, 8 cannot be pushed, 16 stands still, 32 counts as a hero.</summary>
    public int NpcType;
    public int PhysicsDefense, Quality;
    [Column("Skill", Lenient = true)] public int[] SkillLevels;
    public int Star;
    public string? Description;
}

/// <summary>Attributes of teams that stand in for other players. Ids end at 1000.</summary>
[Table("rank_npc_attr")]
public sealed partial class RankNpcAttrTable : TableBase
{
    public int Attack;
    [Column("Buff_1")] public int Buff1;
    [Column("Buff_2")] public int Buff2;
    public int Life, MagicAttack, MagicDefense, NpcQuality, NpcStar, PhysicsDefense;
    [Column("SkillLevel", Lenient = true)] public int[] SkillLevels;
}

/// <summary>The heroes of such a team, its captain first.</summary>
[Table("rank_npc_hero")]
public sealed partial class RankNpcHeroTable : TableBase
{
    [Column(Whole = true)] public int[] data;

    public int Count => data.Length;
    public int GetItem(int idx) => (uint)idx < (uint)data.Length ? data[idx] : 0;
}
