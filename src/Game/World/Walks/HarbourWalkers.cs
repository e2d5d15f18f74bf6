using System.Numerics;

namespace Velmora.Game;

/// <summary>Who is on his feet in the harbour: the player's captain, others who are known there, and people with errands.</summary>
[Scripted]
public static class HarbourWalkers
{
    const int passers = 3, famous = 20, gulls = 4, anyCaptain = 9000, cook = 9012;
    // Behind those who stand at the quay; both ends lie outside the picture.
    static readonly Vector3[][] ways =
    [
        [new(-16, 0, 0.6f), new(-6, 0, 1.1f), new(3, 0, 0.7f), new(15, 0, 0.9f)],
        [new(15, 0, 1.4f), new(6, 0, 0.8f), new(-4, 0, 1.3f), new(-16, 0, 1)],
        [new(-16, 0, 1.2f), new(-9, 0, 0.5f), new(-1, 0, 1.2f), new(7, 0, 0.6f), new(15, 0, 1.2f)],
    ];
    static readonly Vector3[] errand = [new(16, 0, 1.8f), new(9, 0, 1.5f), new(7.4f, 0, 1), new(2, 0, 1.6f), new(-16, 0, 1.7f)];
    // Where the player's captain stands: at the stairs, before the houses, and at his ship.
    static readonly Vector3[] stands = [new(3, 0, 2.4f), new(7, 0, 0.7f), new(-3.8f, 0, 1.5f)];
    // Bollards, lamps, and the awnings of the stalls.
    static readonly Vector3[] perches = [new(-2.4f, 0.54f, -3.1f), new(-6.4f, 0.54f, -3.1f), new(-10.4f, 0.54f, -3.1f),
        new(3.9f, 3.12f, 0.8f), new(-0.4f, 3.12f, 0.8f), new(8.2f, 2.25f, -1.5f)];

    static Patrol? captain;
    /// <summary>The player's captain goes to a part of the quay: 0 the stairs, 1 the houses, 2 the ship.</summary>
    public static void Call(int part) => captain.IfAlive()?.currentScreen = part;

    /// <summary>For each visit to the city, once its scene is there.</summary>
    /// <param name="over">Where names are written.</param>
    /// <param name="standing">Who stands on the quay anyway. Nobody meets his double there.</param>
    public static void Open(Node over, int[] standing)
    {
        var place = new Node("Walks");
        LayWays(place);
        var player = GameMgr.Player;
        var seen = standing.Where(who => who != Face(player.PortraitIconID)).ToHashSet();
        BringOwn();

        // The cook needs something from the market again.
        Figure(cook, node => node.Add(new NpcMove
        {
            paths = [new(PathBezier.Lay(place, 14, errand), disappear: true,
                acts: new NpcAct { actPathPercents = [45, 60], totalTime = 4, rot = new(0, 180, 0) })], onlyOne = true, internalTime = 15,
        }));

        LookForCamera.Viewer?.Node.Need<CustomAnimatorCulling>();
        HarbourFolk.Open(place, over, (who, arrive) => Figure(who, arrive));
        var free = perches.ToList();
        for (var i = 0; i < gulls; i++) new Node("Gull", place).Add(new Gull { Perches = free });

        // Captains who are in the game, and those whom the harbour talks about. Of these nobody walks there twice.
        HashSet<long> walking = [];
        AskWhoIsThere(there =>
        {
            foreach (var (i, one) in there.Index()) Pass(i, one, twin: true);
            if (there.Length < passers) AskForFamous(there.Length, [.. there.Select(one => one.Player)]);
        });

        void AskWhoIsThere(Action<QuayCaptain[]> tell) => ProtocolProxy.RequestCommon("quay_company", [passers], reply =>
        {
            if (reply.Int(0) == 0 && place.IsAlive) tell(Reading.Records<QuayCaptain>(reply[1]));
        }, popupWaiting: false);

        void AskForFamous(int there, HashSet<long> known) =>
            ProtocolProxy.RequestCommon("rank_of_char_might_history", [1, famous], reply =>
        {
            if (reply.Int(0) != 0 || !place.IsAlive) return;
            var captains = Reading.Records<FightRankItem>(Reading.Record<FamePage>(reply[1]).Places)
                .Where(captain => captain.characterid != player.ID && !known.Contains(captain.characterid)).ToList();
            for (var i = there; i < passers; i++)
            {
                captains.RemoveAll(captain => seen.Contains(Face(captain.iconId)));
                if (captains.Count == 0) return;
                var chosen = captains[RandUtils.Rand(0, captains.Count)];
                Pass(i, new() { Player = chosen.characterid, Name = chosen.name, Portrait = chosen.iconId }, twin: false);
            }
        }, popupWaiting: false);

        void Pass(int lane, QuayCaptain who, bool twin)
        {
            walking.Add(who.Player);
            Figure(Face(who.Portrait), node =>
            {
                node.Add(new Patrol
                {
                    playerId = who.Player, str_RoleName = who.Name, Names = over, Lane = lane * 0.55f - 0.3f,
                    Gone = () => AskWhoIsThere(there => Follow(lane, node, who, there)),
                });
                HarbourFolk.MakeWayFor(node);
            }, twin);
        }

        // Whoever has come to the harbour since takes the place of one who has left it; and some come back with another face.
        void Follow(int lane, Node node, QuayCaptain before, QuayCaptain[] there)
        {
            if (!node.IsAlive) return;
            var same = there.FirstOrDefault(one => one.Player == before.Player);
            if (same is not null && (same.Name, same.Portrait) == (before.Name, before.Portrait)) return;
            if ((same ?? there.FirstOrDefault(one => !walking.Contains(one.Player))) is not { } next) return;
            walking.Remove(before.Player);
            node.Destroy();
            Pass(lane, next, twin: true);
        }

        void BringOwn(Node? before = null) => Figure(Face(player.PortraitIconID), node =>
        {
            captain = node.Add(new Patrol
            {
                playerId = player.ID, str_RoleName = player.NickName, Names = over, Disguised = () => BringOwn(node),
            });
            HarbourFolk.MakeWayFor(node);
            before.IfAlive()?.Destroy();
            new Node("YoungGull", place).Add(new YoungGull { Friend = node });
            Load.Asset<Template>("fight-effect", "Fx_Cheer").For(node, cheer =>
                node.Add(new StateEffectConfig { stateEffects = [new("Victory", cheer?.Root, 3)] }));
        }, twin: true);

        void Figure(int figure, Action<Node> arrive, bool twin = false)
        {
            if (seen.Add(figure) || twin) Load.Model($"monster/skin{figure}", $"heroshow{figure}").For(place, node =>
            {
                if (node is null) return;
                node.SetParent(place, keepWorld: false);
                node.Add<AutoRealTimeShadow>();
                node.Add<RegisterCulling>();
                arrive(node);
            });
        }
    }

    /// <summary>The ways of the player's captain around those who stand between them, and the ways of all others.</summary>
    static void LayWays(Node place)
    {
        var marks = new Node("MinePoint", new Node("terrain"));
        foreach (var (i, stand) in stands.Index()) new Node($"point_{i}", marks) { LocalPosition = stand };
        var own = new Node("Own", place).Add(new PathMgr { isMine = true, born = stands[0] + new Vector3(0.1f, 0, -0.3f) });
        var others = new Node("Others", place).Add(new PathMgr { isMine = false, born = ways[0][0] });
        foreach (var way in ways) others.AddPath(PathBezier.Lay(others.Node, 19, way));
        var (stairs, houses, ship) = (stands[0], stands[1], stands[2]);
        own.AddPath(PathBezier.Lay(own.Node, 2, own.born, stairs));
        own.AddPath(PathBezier.Lay(own.Node, 3, stairs, new(4, 0, 1.4f), houses));
        own.AddPath(PathBezier.Lay(own.Node, 4.5f, stairs, new(1.6f, 0, 2.2f), new(-2.2f, 0, 1.1f), new(-3.6f, 0, 1.9f), ship));
        own.AddPath(PathBezier.Lay(own.Node, 7, houses, new(3.4f, 0, 1.2f), new(-2.2f, 0, 1.1f), new(-3.6f, 0, 1.9f), ship));
    }

    static int Face(int portrait) => HeroRules.IsHero(portrait) ? portrait : anyCaptain;
}
