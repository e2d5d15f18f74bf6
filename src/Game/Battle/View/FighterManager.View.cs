using System.Numerics;

namespace Velmora.Game;

// What the camera follows: the player's side as it is seen.
partial class FighterManager
{
    List<Fighter> Followed => Group(battle.OwnSide);
    (Vector3 Position, Vector3 Forward) Pose(Fighter fighter) => battle.Listener?.Pose(fighter) ?? (fighter.Position, fighter.Forward);

    /// <summary>A metre above the middle of whoever can be seen.</summary>
    public Vector3 LeftFighterFocus
    {
        get
        {
            if (Followed.Count == 0) return Vector3.Zero;
            Vector3? min = null, max = null;
            foreach (var fighter in Followed)
                if (fighter is { IsDisposed: false, IsVisible: true } && Pose(fighter).Position is var place)
                    (min, max) = (Vector3.Min(min ?? place, place), Vector3.Max(max ?? place, place));
            return ((min ?? default) + (max ?? default)) * 0.5f + BattleMath.Up;
        }
    }
    public Vector3 LeftFighterForward => Followed is [var first, ..] ? Pose(first).Forward : BattleMath.Ahead;
}
