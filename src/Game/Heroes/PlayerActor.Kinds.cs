namespace Velmora.Game;

// What only some kinds of actors have or do.
partial class PlayerActor
{
    // Enemies
    public virtual NpcBaseData? NpcData => null;
    public virtual long NPCID => 0;
    public virtual bool IsNpc => false;
    public virtual bool IsElite => false;
    public virtual bool IsBoss => false;
    public virtual bool IsImmunityHitFly => false;
    public virtual bool IsImmunityHitBack => false;
    public virtual bool IsDisableMove => false;
    public virtual void SetAttributeNPC(int groupId) { }
    public virtual void SetAttributeNPC(int level, int star, int quality, int[]? skillLvs) { }
    public virtual void SetAttributeNPC(int level, int star, int quality, int equip, int enchant, int[]? skillLvs) { }

    // What heroes wear and are bound to
    public virtual FellowEquipNew? EquipmentNew => null;
    public virtual GemItem? Gem => null;
    public virtual ShipForFellow? ShipAdd { get => null; set { } }
    public virtual FellowAdjutant? AdjutantData => null;
    public virtual RelationData? FellowRelation => null;
    public virtual RolePotentialData? PotentialData => null;
    public virtual PlayerActorResetData? ResetData => null;
    public virtual List<int>? ExclusiveEquip => null;
    public virtual List<int>? GetRecommendEquipIDs(int currentEquipID, int pos) => null;
    public virtual void WearEquip(List<EquipItemNew?> equips) { }
    public virtual void WearEquip(EquipItemNew?[] equips) { }
    public virtual void WearEquipment(int[] equips, int[] level) { }
    public virtual void DropEquipment(long equipid) { }
    public virtual void DropAllEquipment() { }
    public virtual void EquipGem(GemItem? gem) { }
    public virtual void DropGem() { }
    public virtual bool IsARelationHero(int heroId) => false;
    public virtual bool ActivatedRelationItem(int heroId) => false;

    // Growth of heroes
    public virtual int Soul => 0;
    public virtual int SoulMax => 0;
    public virtual int SoulToFellow => 0;
    public virtual void SetAttribute(int level, int star, int quality, int[] skillLv) { }
    public virtual void SetAttribute(int level, int star, int quality, int[] skillLv, RolePotentialData potential,
        int[] equipid, int[] equiplevel) { }
    public virtual void SetAttributeWithFullSkill(int level, int star, int quality) { }
    public virtual void LevelUp(int exp) { }
    public virtual void StarUp() { }
    public virtual void StarDown() { }
    public virtual bool CanStarUp(bool showTips) => false;
    public virtual bool CanRequestQualityUp() => false;
    public virtual void SaveCurrentAttr() { }
    public virtual void CalcDeltaAttr() { }
    public virtual Dictionary<int, float>? CurDeltaAttrs => null;
    public virtual int[]? LevelUpedEquipPos => null;
    public virtual bool IsRequesting { get; set; }
    public virtual bool RequestingUsePotion => false;

    // Requests; -1 is "not sent".
    public virtual int RequestAllEquipUp() => -1;
    public virtual int RequestStarUp() => -1;
    public virtual int RequestLevelUp(int exp, int level, List<VirtualItem> items, int max) => -1;
    public virtual int RequestUsePotion(VirtualItem[]? items) => -1;
    public virtual int RequestQualityUp() => -1;
    public virtual int RequestSkillUp(int[]? skillInSeq) => -1;
    public virtual int RequestReset(int functionType, int resetType) => -1;
}
