using System.Numerics;

namespace Velmora.Game;

// He never moves himself: he asks for a state that moves him.
partial class Fighter
{
    static readonly Vector3 here = new(0.01f);

    readonly Queue<MovePath> arrangedPaths = new();

    /// <summary>To follow on the next walk to his place.</summary>
    internal void AddMovePath(MovePath path) => arrangedPaths.Enqueue(path);
    internal void ClearMovePath() => arrangedPaths.Clear();

    /// <summary>Runs to what lies ahead on the same level, and jumps to everything else.</summary>
    public bool AutoMoveTo(Vector3 pos)
    {
        var height = MathF.Abs(pos.Y - Position.Y);
        var ahead = BattleMath.Dot(pos - Position, Forward);
        return BattleMath.CompareUnScrict(height, 0.5f, 100) >= 0 || BattleMath.CompareUnScrict(ahead, 0.5f, 100) <= 0 ? JumpTo(pos)
            : RunTo(pos, null, Vector3.Zero);
    }
    internal bool RunTo(Vector3 pos, Queue<MovePath>? paths, Vector3 pathOffset) =>
        StateData.ProcessTrigger(FighterStateTriggerType.Run, new FighterStateRunParam(pos, paths, pathOffset), 0);
    public bool JumpTo(Vector3 pos) => StateData.ProcessTrigger(FighterStateTriggerType.Jump, pos, 0);
    internal void RunForward() => RunTo(Position + Forward * 10000, null, Vector3.Zero);

    internal void ForceGround() { if (CurrentBattleField is { } field) SetPosition(Position with { Y = field.FloorCenter.Y }); }
    internal void ForceSetFightPosition() { if (CurrentBattleField is { } field) SetPosition(field.GetFighterPreferPosition(this)); }
    internal void SetForwardToFieldForward()
    {
        if (CurrentBattleField is { } field && IsAlive) LookForward(TeamSide == 1 ? -field.Forward : field.Forward, Vector3.Zero);
    }

    /// <summary>Sends him to his place in the formation; false when he stands there, within diff on each axis, or cannot go.</summary>
    public bool AutoRunToFieldFightPosition(Vector3 diff)
    {
        if (CurrentBattleField is not { } field || !IsIdle || IsFighting && HaveBuffFunction(Buff_Function_Type.UnAction)) return false;
        var place = field.GetFighterPreferPosition(this);
        if (arrangedPaths.Count > 0) return RunTo(place, arrangedPaths, field.GetFighterRelativeOffset(this));
        return !field.IsFighterAtPosition(this, place, diff) && AutoMoveTo(place);
    }

    void UpdatePrepareBattle()
    {
        if (Listener?.PageOption is { mIsMidayEnter: true })
        {
            ForceSetFightPosition();
            ForceIdle();
            SetForwardToFieldForward();
            IsReadyToFight = true;
        }
        else if (IsIdle)
        {
            IsReadyToFight = !AutoRunToFieldFightPosition(here);
            if (IsReadyToFight) SetForwardToFieldForward();
        }
    }
}
