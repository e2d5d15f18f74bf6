using Velmora.Wire;

namespace Velmora.Game;

/// <summary>What resetting a hero's growth would give back: for each kind a free reset, and a full one that costs credits.</summary>
[Scripted]
public sealed partial class PlayerActorResetData(PlayerActor hero)
{
    public const int ResetTypeQuality = 1, ResetTypeLevel = 2, ResetTypePotential = 3, ResetTypeSkill = 4;

    [Scripted("PlayerActorResetData.ItemStruct")]
    public record struct ItemStruct(int ID, int Type, int Count);

    sealed class Refund
    {
        public readonly List<ItemStruct> Normal = [], Full = [];
        public int Cost;
        public void Clear() { Normal.Clear(); Full.Clear(); }
    }

    readonly Gate preview = new(opensOnLoss: true);
    // In the order of the kinds, which is also that of the answer.
    readonly Refund quality = new(), level = new(), potential = new(), skill = new();
    Refund[] All => [quality, level, potential, skill];

    public int GetDataBackCost(int type) => type is >= ResetTypeQuality and <= ResetTypeSkill ? All[type - 1].Cost : 0;

    public List<ItemStruct> GetQualityBackData(bool nomal) => nomal ? quality.Normal : quality.Full;
    public List<ItemStruct> GetLevelBackData(bool nomal) => nomal ? level.Normal : level.Full;
    public List<ItemStruct> GetPotentialBackData(bool nomal) => nomal ? potential.Normal : potential.Full;
    public List<ItemStruct> GetSkillBackData(bool nomal) => nomal ? skill.Normal : skill.Full;

    public void ResetQualityBackData() => quality.Clear();
    public void ResetLevelBackData() => level.Clear();
    public void ResetPotentialBackData() => potential.Clear();
    public void ResetSkillBackData() => skill.Clear();
    public void ResetData() { foreach (var kind in All) kind.Clear(); }
    /// <summary>Whatever grows calls this. Nothing is kept yet: every look asks the server.</summary>
    public void ResetGotDataFlag() { }

    public void RequestBackData(int type) =>
        preview.Send("get_reset_fellow_award", [hero.ID, type, 0], Apply, done: EID_FELLOW_RESET_DATA, mode: BodyMode.Xor);

    void Apply(JsonValue reply)
    {
        ResetData();
        if (reply.Count < All.Length) return;
        foreach (var (kind, refund) in All.Zip(Reading.Records<HeroRefund>(reply)))
        {
            kind.Normal.AddRange(refund.Share.Select(Item));
            kind.Full.AddRange(refund.All.Select(Item));
            kind.Cost = refund.Price;
        }

        static ItemStruct Item(ProtoItemInfo item) => new(item.item_id, item.item_type, item.item_num);
    }
}
