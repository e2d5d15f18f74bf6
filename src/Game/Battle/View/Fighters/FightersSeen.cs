using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Where everybody is seen. The fight lets them strike from their places in the rows, metres away; a viewer sees those who strike each
/// other with their hands as one group, face to face, and all groups side by side as on a stage, so that nobody hides another. The fight
/// knows nothing of it. As long as the same people strike each other, nobody's place changes.
/// </summary>
sealed class FightersSeen(LogicBattle battle)
{
    /// <summary>Between two who strike each other, from one to the next behind him, to the last at most, and between groups.</summary>
    const float reach = 1.7f, rank = 1.1f, last = 3.6f, room = 1.35f;
    /// <summary>So much nearer to the viewer is each than the one before him, who would hide him when he leans forward to strike.</summary>
    const float nearer = 0.6f;
    /// <summary>How far before the middle of the field somebody may be seen; nearer ones would fill the picture and leave it.</summary>
    const float nearest = 2.2f;
    /// <summary>Rows are seen this much closer to the middle than the fight has them, and so everybody is seen larger.</summary>
    const float closer = 0.75f;
    /// <summary>Strikers go to those who don't strike with their hands.</summary>
    const float goes = 1, stays = 10;

    readonly List<Group> groups = [];
    readonly Stack<(float Place, float Weight, int Count)> rows = [];

    /// <summary>People who belong together, from left to right around their middle.</summary>
    internal sealed class Group
    {
        public readonly List<FighterGoCtrl> People = [];
        public float Order, Place, Weight, Deep, Left, Right;
    }

    /// <summary>In each frame, so it leaves no garbage.</summary>
    public void Arrange()
    {
        if (battle.CurrentBattleField is not { } field || BattleCamera.Instance is { HasCutAway: true }) return;
        Gather();
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var group in groups)
            foreach (var one in group.People)
                (low, high) = (Vector3.Min(low, Home(one.Fighter)), Vector3.Max(high, Home(one.Fighter)));
        var stage = new Stage(field, (low + high) / 2, battle.OwnSide == 0 ? 1 : -1);
        foreach (var group in groups) LineUp(group, stage);
        groups.Sort(static (a, b) => (a.Order, a.People[0].Fighter.InstanceId).CompareTo((b.Order, b.People[0].Fighter.InstanceId)));
        SideBySide();
        foreach (var group in groups)
            foreach (var one in group.People)
                one.Goal = stage.ToWorld(group.Place + one.Offset.X, group.Deep + one.Offset.Y);
    }

    /// <summary>Whoever strikes somebody belongs to him, and to those who strike him.</summary>
    void Gather()
    {
        groups.Clear();
        foreach (var fighter in battle.FighterMgr.Fighters)
        {
            if (fighter.Ctrl is not { } seen) continue;
            (seen.Group, seen.IsStruck) = (seen.Alone, false);
            seen.Group.People.Clear();
            if (fighter is not { IsSpawned: true, IsAlive: true }) continue;
            seen.Group.People.Add(seen);
            groups.Add(seen.Group);
        }
        foreach (var fighter in battle.FighterMgr.Fighters)
        {
            if (fighter.Ctrl is not { Group.People.Count: > 0, Foe.Ctrl: { Group.People.Count: > 0 } foe } seen) continue;
            foe.IsStruck = true;
            if (seen.Group == foe.Group) continue;
            groups.Remove(seen.Group);
            foe.Group.People.AddRange(seen.Group.People);
            foreach (var one in seen.Group.People) one.Group = foe.Group;
        }
    }

    void LineUp(Group group, Stage stage)
    {
        var people = group.People;
        // Whoever is struck stands in front.
        people.Sort(static (a, b) => (b.IsStruck, a.Fighter.InstanceId).CompareTo((a.IsStruck, b.Fighter.InstanceId)));
        (group.Left, group.Right) = (Side(people, true), Side(people, false));
        (group.Order, group.Weight, group.Place, group.Deep) = (0, 0, 0, 0);
        // An ultimate is choreographed for the places of the fight.
        var near = new Vector2(battle.FighterMgr.SoloFighter is null ? closer : 1, 1);
        foreach (var one in people)
        {
            var weight = one.Foe is null ? stays : goes;
            var place = one.Foe is null && !one.IsThere ? one.Fighter.Position : Home(one.Fighter);
            var wanted = stage.ToStage(place) * near - one.Offset;
            // Groups stay in the order in which they are seen, whoever joins them; those who come run in the order of their places.
            group.Order += people.Count > 1 ? (stage.ToStage(one.Node.Position).X - one.Offset.X) / people.Count
                : one.IsComing ? stage.ToStage(Home(one.Fighter)).X : wanted.X;
            group.Weight += weight;
            group.Place += weight * wanted.X;
            group.Deep += weight * wanted.Y;
        }
        (group.Place, group.Deep) = (group.Place / group.Weight, group.Deep / group.Weight);
    }
    static Vector3 Home(Fighter fighter) => fighter.CurrentBattleField?.GetFighterPreferPosition(fighter) ?? fighter.Position;

    /// <summary>One behind the other. Returns how much room they need.</summary>
    static float Side(List<FighterGoCtrl> people, bool own)
    {
        var (edge, size, ranks, count) = (0f, people[0].Growth, 0, 0);
        foreach (var one in people) if (one.Fighter.IsOwn == own) ranks++;
        foreach (var one in people)
        {
            if (one.Fighter.IsOwn != own) continue;
            if (people.Count > 1) edge += (count == 0 ? reach * one.Growth : MathF.Min(rank, last / ranks) * (size + one.Growth)) / 2;
            one.Offset = new(own ? -edge : edge, nearer * count++);
            size = one.Growth;
        }
        return edge + room / 2 * size;
    }

    /// <summary>Each as near to where it wants to be as the others let it: neighbours without room between them share the way.</summary>
    void SideBySide()
    {
        var before = 0f;
        for (var i = 0; i < groups.Count; i++)
        {
            if (i > 0) before += groups[i - 1].Right + groups[i].Left;
            var row = (Place: groups[i].Place - before, groups[i].Weight, Count: 1);
            while (rows.TryPeek(out var near) && near.Place > row.Place)
            {
                rows.Pop();
                var weight = near.Weight + row.Weight;
                row = ((near.Place * near.Weight + row.Place * row.Weight) / weight, weight, near.Count + row.Count);
            }
            rows.Push(row);
        }
        for (var i = groups.Count - 1; rows.TryPop(out var row);)
            for (var count = row.Count; count > 0; count--, i--)
            {
                groups[i].Place = row.Place + before;
                if (i > 0) before -= groups[i - 1].Right + groups[i].Left;
            }
    }

    /// <summary>The field as its viewer sees it: from left to right, where the nearer ones are larger, and towards him.</summary>
    readonly struct Stage(LogicBattleField field, Vector3 middle, int turn)
    {
        readonly Vector3 right = field.Forward * turn, near = field.Right * turn;
        readonly float away = BattleCamera.Instance?.Config?.offset.X ?? 1000;

        public Vector2 ToStage(Vector3 place)
        {
            place -= middle;
            var deep = MathF.Min(Vector3.Dot(place, near), nearest);
            return new(Vector3.Dot(place, right) * away / (away - deep), deep);
        }
        public Vector3 ToWorld(float x, float deep) => middle + right * (x * (away - deep) / away) + near * deep;
    }
}
