using System.Numerics;

namespace Velmora.Game;

/// <summary>What whoever shows a battle adds to it.</summary>
public static partial class Shown
{
    extension(LogicTransform thing)
    {
        public string LayerName { get => Layers.NameOf(thing.Layer); set => thing.Layer = Math.Max(Layers.Number(value), 0); }

        /// <summary>Puts a node where this is, at once.</summary>
        public void ForceSync(Node node)
        {
            if (thing.Follower is not TransformTrail trail) thing.Follower = trail = new(thing);
            trail.Begin(node);
        }

        /// <summary>Lets a node follow; called once in each frame.</summary>
        public void UpdateTransform(Node node) => (thing.Follower as TransformTrail)?.Follow(node);
    }

    extension(Fighter fighter)
    {
        /// <summary>How he is seen; none where nobody watches, and after he has gone.</summary>
        public FighterGoCtrl? Ctrl { get => fighter.Seen as FighterGoCtrl; internal set => fighter.Seen = value; }
        public PlayerActor Hero => (PlayerActor)fighter.Actor;
        /// <summary>Where he is seen, which may be beside where the fight has him.</summary>
        public Vector3 SeenPlace => fighter.Ctrl?.Node.Position ?? fighter.Position;
    }

    extension(LogicBattleFighterStartInfo start) { public PlayerActor Hero => (PlayerActor)start.actor; }
    extension(SeaBattleShipFighter fighter) { public PlayerActor Hero => (PlayerActor)fighter.actor; }

    extension(LogicBattleScene scene) { public MapItemData Map => scene.MapData as MapItemData ?? new(); }

    extension(BattleConfig config)
    {
        /// <summary>Lets a fighter or a thing on the field throw its shadow.</summary>
        public void SetObjectShadow(Node go) => QivHelper.SetObjectSimpleShadow(go, null);
    }

    // What the camera follows: people as they are seen.
    extension(LogicBattleField field)
    {
        /// <summary>The middle of everybody who can be seen.</summary>
        public Vector3 GetFightersAutoFocusLocal()
        {
            Vector3? min = null, max = null;
            foreach (var fighter in field.Fighters)
            {
                if (fighter.IsDisposed || !fighter.IsVisible || fighter.DyingTime > 1 || fighter.IsDieFly) continue;
                var local = field.InverseTransformPoint(fighter.SeenPlace);
                if (local.Y > field.Size.Y * 0.5f) continue;
                Vector3 low = local - new Vector3(fighter.HitRadius, 0, fighter.HitRadius),
                    high = local + new Vector3(fighter.HitRadius, fighter.HitHeight, fighter.HitRadius);
                (min, max) = (Vector3.Min(low, min ?? low), Vector3.Max(high, max ?? high));
            }
            return ((min ?? Vector3.Zero) + (max ?? Vector3.Zero)) * 0.5f;
        }
    }
    extension(FighterManager fighters)
    {
        /// <summary>A metre above the middle of whoever can be seen.</summary>
        public Vector3 LeftFighterFocus
        {
            get
            {
                Vector3? min = null, max = null;
                foreach (var fighter in fighters.Followed)
                    if (fighter is { IsDisposed: false, IsVisible: true } && Pose(fighter).Position is var place)
                        (min, max) = (Vector3.Min(min ?? place, place), Vector3.Max(max ?? place, place));
                return fighters.Followed.Count == 0 ? default : ((min ?? default) + (max ?? default)) * 0.5f + BattleMath.Up;
            }
        }
        public Vector3 LeftFighterForward => fighters.Followed is [var first, ..] ? Pose(first).Forward : BattleMath.Ahead;
        List<Fighter> Followed => fighters.Group(fighters.Battle.OwnSide);
    }
    static (Vector3 Position, Vector3 Forward) Pose(Fighter fighter) =>
        fighter.Battle.Listener?.Pose(fighter) ?? (fighter.Position, fighter.Forward);
}
