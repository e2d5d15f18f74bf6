namespace Velmora.Game;

/// <summary>What a fighter of a stage, or of a team that stands in for other players, has in place of a hero's growth.</summary>
[Scripted]
public sealed class NpcBaseData
{
    /// <summary>Up to here an id names a group of attributes, above it a row of "npc".</summary>
    const int lastGroup = 1000;

    public int attack, magicAttack, defence, magicDefence, level, star, quality, currentMana, currentRage, buffId0, buffId1, npcType;
    public float accuracy;
    /// <summary>Additional life in 1/10000.</summary>
    public float currentLife;
    public float avatarScale = 1;
    /// <summary>The row of "npc"; 0 for a group, whose fighters do not count as enemies.</summary>
    public int npcId;
    public int attributeGroupId;
    /// <summary>Whose looks, skills and attributes the fighter has.</summary>
    public int fellowId;
    public string npcName = "";
    /// <summary>The row's own list: not to be changed.</summary>
    public int[]? skillLevels;
    public bool isvalid;

    public NpcBaseData() { }
    public NpcBaseData(int id)
    {
        if (id > lastGroup) ReadFromConfig(npcId = id);
        else ReadArenaNpcAttr(attributeGroupId = id);
    }

    void ReadFromConfig(int id)
    {
        if (DataTableMgr.Instance.GetNpcTable(id) is not { } row) { Log.oe("NPC配置不存在！ID: " + id); return; }
        (attack, magicAttack, defence, magicDefence, accuracy) =
            (row.Attack, row.MagicAttack, row.PhysicsDefense, row.MagicDefense, row.Accuracy / 800f);
        (fellowId, npcName, level, star, quality, npcType) = (row.NpcId, row.NpcName ?? "", row.Level, row.Star, row.Quality, row.NpcType);
        (currentMana, currentRage, buffId0, buffId1, currentLife) =
            (row.InitialSkill, row.InitialSskil, row.InitialBuff01, row.InitialBuff02, row.LifeValue);
        if (row.AvatarScale != 0) avatarScale = row.AvatarScale / 10000f;
        (skillLevels, isvalid) = (row.SkillLevels, true);
    }

    void ReadArenaNpcAttr(int group)
    {
        if (DataTableMgr.Instance.GetRankNpcAttrTable(group) is not { } row) return;
        (attack, magicAttack, defence, magicDefence) = (row.Attack, row.MagicAttack, row.PhysicsDefense, row.MagicDefense);
        (star, quality, buffId0, buffId1, currentLife) = (row.NpcStar, row.NpcQuality, row.Buff1, row.Buff2, row.Life);
        (skillLevels, isvalid) = (row.SkillLevels, true);
    }

    /// <summary>An enemy of the exploration, at a level drawn anew. The caller says whom it looks like.</summary>
    public static NpcBaseData CreateWorldExploreNpcData(int battleGroup, int battleId)
    {
        var row = DataTableMgr.Instance.GetExploreFightGroupTable(battleGroup, battleId)
            ?? throw new ArgumentException($"No enemies of group {battleGroup} in the exploration's scene {battleId}");
        return new()
        {
            attack = row.Attack, magicAttack = row.MagicAttack, defence = row.PhysicsDefense, magicDefence = row.MagicDefense,
            star = row.NpcStar, quality = row.NpcQuality,
            buffId0 = row.Buff1, buffId1 = row.Buff2, currentLife = row.Life, isvalid = true,
            level = World.Current.Platform.Random.Next(row.MinLevel, Math.Max(row.MinLevel, row.MaxLevel)),
        };
    }
}
