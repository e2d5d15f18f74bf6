using System.Numerics;

namespace Velmora.Game;

/// <summary>One row of one side: five places, and where the row stands along the way between the sides.</summary>
public sealed class FighterBlock
{
    public const int block_slot_count = 5;
    public const float front_block_attack_distance = 2.5f, back_block_attack_distance = 7.5f;

    static readonly int[][] orders = [[], [1], [3, 4], [0, 3, 4], [0, 2, 3, 4], [0, 1, 2, 3, 4]];
    static readonly int[] threeInFront = [2, 3, 4];

    readonly Vector2[] places;
    readonly Fighter?[] slots = new Fighter?[block_slot_count];
    readonly int side;
    readonly bool resources, autoAdjust;
    Vector2 center;

    public FighterBlock(int side, Position_Type positionType, bool useResourcePostionCfg, bool autoAdjust)
    {
        (this.side, resources, this.autoAdjust) = (side, useResourcePostionCfg, autoAdjust);
        var rows = BattleConfig.Instance.resourceBattlePosition;
        places = !resources ? BattleConfig.Instance.battlePosition.positionInBlock : side != 0 ? rows.enemy : positionType switch
        {
            Position_Type.Position_Front => rows.front, Position_Type.Position_Middle => rows.middle,
            Position_Type.Position_Back => rows.back, _ => [],
        };
        BlockAttackDistance = positionType == Position_Type.Position_Front ? front_block_attack_distance : back_block_attack_distance;
    }

    /// <summary>The distance at which it likes to fight.</summary>
    public float BlockAttackDistance { get; }
    public float BlockOffset { get; internal set; }
    public int FighterCount { get; private set; }
    public bool IsFighterInBlock(Fighter fighter) => slots[fighter.SlotIndexOfBlock] == fighter;

    /// <summary>A sixth fighter gets no place.</summary>
    internal void AddFighter(Fighter fighter)
    {
        if (FighterCount >= block_slot_count) return;
        Put(fighter, Array.LastIndexOf(slots, null));
        FighterCount++;
        Changed();
    }
    internal bool RemoveFighter(Fighter fighter)
    {
        if (FighterCount == 0 || !IsFighterInBlock(fighter)) return false;
        slots[fighter.SlotIndexOfBlock] = null;
        FighterCount--;
        Changed();
        return true;
    }

    void Put(Fighter fighter, int slot)
    {
        slots[slot] = fighter;
        fighter.SlotIndexOfBlock = slot;
    }

    void Changed()
    {
        if (autoAdjust && FighterCount > 0) Adjust();
        // The middle of the places that are taken, and of the row itself.
        float deepest = 100, low = 0, high = 0;
        for (var i = 0; i < slots.Length; i++)
            if (slots[i] is not null)
                (deepest, low, high) = (MathF.Min(deepest, places[i].X), MathF.Min(low, places[i].Y), MathF.Max(high, places[i].Y));
        center = new(FighterCount == 0 ? 0 : 0.5f * deepest, 0.5f * (low + high));
    }

    /// <summary>By the line-up, into the places for so many.</summary>
    void Adjust()
    {
        var fighters = slots.OfType<Fighter>().ToList();
        BattleOrder.SortList(fighters, (a, b) => a.PositionValue - b.PositionValue);
        var config = BattleConfig.Instance.resourceBattlePosition;
        var order = resources ? fighters.Count switch
        {
            1 => config.slotSelect1,
            2 => config.slotSelect2,
            3 => config.slotSelect3,
            4 => config.slotSelect4,
            _ => config.slotSelect5,
        }
            : fighters.Count == 3 && fighters[0].IsFront ? threeInFront : orders[fighters.Count];
        Array.Clear(slots);
        for (var i = 0; i < fighters.Count; i++) Put(fighters[i], order[i]);
    }

    /// <summary>Relative to the middle of the field.</summary>
    public Vector3 GetFighterPosition(Fighter fighter)
    {
        var place = places[fighter.SlotIndexOfBlock];
        if (resources) return new(place.Y, 0, place.X + BlockOffset);
        var behind = place.X - center.X;
        return new(place.Y - center.Y, 0, side == 0 ? BlockOffset - behind : BlockOffset + behind);
    }

    public void GetFighterPosRange(ref Vector3 min, ref Vector3 max)
    {
        foreach (var fighter in slots)
            if (fighter is not null && GetFighterPosition(fighter) is var place)
                (min, max) = (Vector3.Min(min, place), Vector3.Max(max, place));
    }
}
