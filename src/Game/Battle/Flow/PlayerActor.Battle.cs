namespace Velmora.Game;

// What battles ask of him, beyond what pages ask as well.
partial class PlayerActor : IBattleActor
{
    const int isHero = 32;

    bool IBattleActor.IsHero => !IsNpc || (NpcData!.npcType & isHero) != 0;
    int IBattleActor.FightLevel => Math.Max(Level, Pieces.Select(piece => piece.EquipLevel).DefaultIfEmpty().Max());
    int IBattleActor.FightForce => NpcData is null ? CombatPower : CompareCombatPower;
    int IBattleActor.StartMana => NpcData?.currentMana ?? 0;
    int IBattleActor.StartRage => NpcData?.currentRage ?? 0;
    (int Id, int Level)? IBattleActor.Ship => GetExpeditionShip() is { } ship ? (ship.ID, ship.ShipLevel) : null;

    IEnumerable<EquipItemNew> Pieces => (EquipmentNew?.CurEquipItem ?? []).OfType<EquipItemNew>();

    IReadOnlyList<StartBuff> IBattleActor.StartBuffs
    {
        get
        {
            List<StartBuff> buffs = [];
            if (IsNpc) buffs.AddRange([new(NpcData!.buffId0), new(NpcData.buffId1)]);
            buffs.AddRange((Gem?.BuffID ?? []).Select(buff => new StartBuff(buff)));
            if (BadgeItem is { } badge) buffs.AddRange([new(badge.BuffID, 0, badge), new(badge.EnchantItem?.BuffID ?? 0)]);
            // Pieces with the same buff strengthen it together.
            var worn = new OrderedDictionary<int, int>();
            foreach (var (buff, level) in Pieces.SelectMany(piece => piece.EnchantData.BuffLevelDic))
                worn[buff] = worn.GetValueOrDefault(buff) + level;
            buffs.AddRange(worn.Select(buff => new StartBuff(buff.Key, buff.Value)));
            return buffs.FindAll(buff => buff.Id > 0);
        }
    }
}
