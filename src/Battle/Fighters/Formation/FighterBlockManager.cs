using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// The formation on one field: a front, a middle and a back row for each side.
/// They slide together until the front lines can reach each other.
/// </summary>
public sealed class FighterBlockManager
{
    const float min_team_distance = 2.5f;

    readonly LogicBattleField field;
    readonly FighterBlock[] left, right;
    readonly Vector3 floorCenter;

    public FighterBlockManager(LogicBattleField field)
    {
        this.field = field;
        floorCenter = new(0, -0.5f * field.Size.Y, 0);
        (left, right) = (Rows(0), Rows(1));

        FighterBlock[] Rows(int side) =>
            [.. new[] { Position_Type.Position_Front, Position_Type.Position_Middle, Position_Type.Position_Back }
            .Select(row => new FighterBlock(side, row, Mode == GameMode.GameMode_Resource, autoAdjust: Mode != GameMode.GameMode_Escape))];
    }

    GameMode Mode => this.field.Battle.GameMode;
    FighterBlock BlockOf(Fighter fighter) => (fighter.TeamSide == 0 ? left : right)[fighter.IsFront ? 0 : fighter.IsMiddle ? 1 : 2];

    internal void AddFighterToPositionBlock(Fighter fighter)
    {
        BlockOf(fighter).AddFighter(fighter);
        UpdateBlocks();
    }
    internal void RemoveFighterFromPositionBlock(Fighter fighter, bool updatePosition)
    {
        if (BlockOf(fighter).RemoveFighter(fighter) && updatePosition) UpdateBlocks();
    }

    /// <summary>Whoever has no place stays where he is.</summary>
    Vector3 GetFighterLocalPos(Fighter fighter) =>
        fighter.PositionType != Position_Type.Position_None && BlockOf(fighter) is var block && block.IsFighterInBlock(fighter)
        ? floorCenter + block.GetFighterPosition(fighter) : field.InverseTransformPoint(fighter.Position);
    public Vector3 GetFighterPosition(Fighter fighter) => field.TransformPoint(GetFighterLocalPos(fighter));

    /// <summary>From the middle of the formation.</summary>
    public Vector3 GetFighterRelativeOffset(Fighter fighter)
    {
        Vector3 min = new(float.PositiveInfinity), max = new(float.NegativeInfinity);
        foreach (var block in left) block.GetFighterPosRange(ref min, ref max);
        foreach (var block in right) block.GetFighterPosRange(ref min, ref max);
        return min.X > max.X ? Vector3.Zero : GetFighterPosition(fighter) - field.TransformPoint((min + max) * 0.5f + floorCenter);
    }

    void UpdateBlocks()
    {
        if (Mode == GameMode.GameMode_Resource) return;
        int i = First(left), j = First(right);
        if (field.CurrentState == LogicBattleFieldStateType.Fighting)
        {
            if (i < 0 || j < 0) return;
            Close(left[i], right[j]);
        }
        else
        {
            // Both front lines are as far from the middle.
            var apart = MathF.Min(Reach(right, j), Reach(left, i));
            if (i >= 0) left[i].BlockOffset = -0.5f * apart;
            if (j >= 0) right[j].BlockOffset = 0.5f * apart;
        }
        if (i >= 0) for (var k = i + 1; k < left.Length; k++) left[k].BlockOffset = left[i].BlockOffset - min_team_distance * (k - i);
        if (j >= 0) for (var k = j + 1; k < right.Length; k++) right[k].BlockOffset = right[j].BlockOffset + min_team_distance * (k - j);

        static int First(FighterBlock[] rows) => Array.FindIndex(rows, block => block.FighterCount > 0);
        static float Reach(FighterBlock[] rows, int first) => first < 0 ? FighterBlock.back_block_attack_distance
            : rows[first].BlockAttackDistance;
    }

    /// <summary>Whoever reaches less far comes nearer.</summary>
    static void Close(FighterBlock left, FighterBlock right)
    {
        var gap = right.BlockOffset - left.BlockOffset;
        var excess = gap - MathF.Min(right.BlockAttackDistance, left.BlockAttackDistance);
        if (excess > 0)
        {
            var share = right.BlockAttackDistance.CompareTo(left.BlockAttackDistance) switch { < 0 => 0, > 0 => 1, _ => 0.5f };
            left.BlockOffset += excess * share;
            right.BlockOffset -= excess * (1 - share);
        }
        else if (gap < min_team_distance)
        {
            var push = 0.5f * (min_team_distance - gap);
            left.BlockOffset -= push;
            right.BlockOffset += push;
        }
    }
}
