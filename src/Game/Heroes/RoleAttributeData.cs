namespace Velmora.Game;

/// <summary>Who a hero or fighter is, and what he starts with.</summary>
public sealed class RoleAttributeData
{
    internal static readonly RoleAttributeData None = new();

    public readonly int id, avatarID, headID, characterType, roleMark, sex, mainAttr, actorType, positionValue, star, fragmentNum,
        skillID, ultraSkillID;
    public readonly int autoSkill01, autoSkill02, autoSkill03, autoSkill04, FellowCampID, MaxStar;
    public readonly string description = "", spesialDes = "", powerLevel = "", viabilityLevel = "", controlLevel = "",
        assistLevel = "", FellowCampDesc = "";
    /// <summary>A fighter of a stage has a name of his own.</summary>
    public string name = "";
    /// <summary>The row was found.</summary>
    public readonly bool valid;
    // By attribute id; 0 for what a role does not state.
    readonly int[] attrs = new int[PlayerActor.s_AttrNum + 1];

    RoleAttributeData() { }
    public RoleAttributeData(int id)
    {
        this.id = id;
        if (DataTableMgr.Instance.GetRoleTable(id) is not { } row) return;
        (name, description, spesialDes) = (row.Name ?? "", row.Description ?? "", row.SpecialDesc ?? "");
        (avatarID, headID, characterType, roleMark, sex) = (row.AvatarID, row.HeadID, row.CharacterType, row.FellowABS, row.Sex);
        (mainAttr, actorType, positionValue, star, fragmentNum, MaxStar) =
            (row.MainAttr, row.ActorType, row.Position, row.Star, row.FragmentNum, row.StarLimit);
        (skillID, ultraSkillID) = (row.SkillID, row.SskillID);
        (autoSkill01, autoSkill02, autoSkill03, autoSkill04) = (row.AutoSkill01, row.AutoSkill02, row.AutoSkill03, row.AutoSkill04);
        (powerLevel, viabilityLevel, controlLevel, assistLevel) =
            (row.PowerLevel ?? "", row.ViabilityLevel ?? "", row.ControlLevel ?? "", row.AssistLevel ?? "");
        (FellowCampID, FellowCampDesc) = (row.FellowCampID, row.FellowCampDesc ?? "");
        (attrs[1], attrs[2], attrs[3], attrs[22], attrs[23]) = (row.Power, row.Agility, row.Magic, row.Physique, row.Perception);
        (attrs[4], attrs[5], attrs[6], attrs[7], attrs[8]) = (row.Life, row.Attack, row.MagicAttack, row.PhysicsDefense, row.MagicDefense);
        // Cut to whole numbers: battles are decided and replayed with it.
        attrs[10] = row.Crit / 10000;
        valid = true;
    }

    public int GetAttr(int attrId) => (uint)attrId < (uint)attrs.Length ? attrs[attrId] : 0;
}

/// <summary>What each hero level adds to the main attributes, by star.</summary>
public sealed class RoleGrowAttributeData
{
    public const int MostStars = 18;

    public readonly int id;
    public readonly float[] power = new float[MostStars], agility = new float[MostStars], intelligence = new float[MostStars],
        physique = new float[MostStars], perception = new float[MostStars];
    public readonly bool valid;

    public RoleGrowAttributeData(int id)
    {
        if (DataTableMgr.Instance.GetRoleStarUpAttrTable(id) is not { } row) return;
        this.id = id;
        foreach (var (star, grows) in row.data)
        {
            if (star is < 1 or > MostStars) continue;
            (power[star - 1], agility[star - 1], intelligence[star - 1]) =
                (grows.Power / 10000f, grows.Agility / 10000f, grows.Magic / 10000f);
            (physique[star - 1], perception[star - 1]) = (grows.Physique / 10000f, grows.Perception / 10000f);
        }
        valid = true;
    }
}
