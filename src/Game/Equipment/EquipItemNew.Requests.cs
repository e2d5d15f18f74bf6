namespace Velmora.Game;

partial class EquipItemNew
{
    // One request for each piece at a time.
    readonly Gate gate = new(opensOnLoss: true);

    /// <summary>Uses up the pieces that <see cref="EquipForConsume"/> names.</summary>
    public int RequestEquipBreakthough()
    {
        var given = EquipForConsume.ToArray();
        return gate.Send<ProtoEquipBreakthrough>("equip_break_through",
            [EquipID, JsonValue.ListOf(given.Select(id => (JsonValue)id))], reply =>
        {
            foreach (var id in given) GameMgr.Player.Equip.RemoveEquipItem(id);
            EquipForConsume.Clear();
            BreakthroughLevel = reply.breakthroughLevel;
            EquipDataNew.Refresh(WearActor);
            Intake.Apply(reply.items);
        }, done: EID_EQUIP_BREAKTHROUGHT_UP);
    }

    /// <summary>Imbues the crystal that is chosen.</summary>
    public int RequestEquipEnchant() =>
        gate.Send<ProtoEquipEnchant>("equip_imbue_crystal", [EquipID, EnchantData.ChooseCrystal?.ID ?? 0], reply =>
    {
        EnchantData.EnchantCount = reply.enchantCount;
        EnchantData.SetUseCrystal(reply.useCrystalInfo);
        Intake.Apply(reply.items);
    }, done: EID_EQUIP_ENCHANT_SUCCESS);

    /// <summary>Makes it as it was when it was new, and gives back what went into it.</summary>
    public int RequestEquipReset() => gate.Send<ProtoEquipReset>("equip_reset", EquipID, reply =>
    {
        RewardProcess.ProcessReward(RewardFrom.Unknown, reply.items);
        Intake.Apply(reply.costItems);
        (BreakthroughLevel, EquipRefineCount) = (0, 0);
        EquipForConsume.Clear();
        ConfigEquipItem(1);
        EquipDataNew.Refresh(WearActor);
    }, done: EID_EQUIP_RESET);
}
