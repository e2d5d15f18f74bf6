using System.Numerics;

namespace Velmora.Game;

/// <summary>Who is on his feet in the harbour: the player's captain, others who are known there, and people with errands.</summary>
[Scripted]
public static class HarbourWalkers
{
    const int passers = 3, known = 12, gulls = 4, firstFigure = 9001, lastFigure = 9060, cook = 9012;
    // Behind those who stand at the quay; both ends lie outside the picture.
    static readonly Vector3[][] ways =
    [
        [new(-16, 0, 0.6f), new(-6, 0, 1.1f), new(3, 0, 0.7f), new(15, 0, 0.9f)],
        [new(15, 0, 1.4f), new(6, 0, 0.8f), new(-4, 0, 1.3f), new(-16, 0, 1)],
        [new(-16, 0, 1.2f), new(-9, 0, 0.5f), new(-1, 0, 1.2f), new(7, 0, 0.6f), new(15, 0, 1.2f)],
    ];
    static readonly Vector3[] errand = [new(16, 0, 1.8f), new(9, 0, 1.5f), new(7.4f, 0, 1), new(2, 0, 1.6f), new(-16, 0, 1.7f)];
    static readonly Vector3 berth = new(3, 0, 2.4f);
    // Bollards, lamps, and the awnings of the stalls.
    static readonly Vector3[] perches = [new(-2.4f, 0.54f, -3.1f), new(-6.4f, 0.54f, -3.1f), new(-10.4f, 0.54f, -3.1f), new(3.9f, 3.12f, 0.8f), new(-0.4f, 3.12f, 0.8f), new(8.2f, 2.25f, -1.5f)];

    /// <summary>For each visit to the city, once its scene is there.</summary>
    /// <param name="over">Where names are written.</param>
    public static void Open(Node over)
    {
        var place = new Node("Walks");
        place.Add(new TimeOfDay { Lamps = [(new(3.9f, 3.05f, 0.9f), 1.6f), (new(-0.4f, 3.05f, 0.9f), 1.6f), (new(-16.6f, 8.6f, -13.6f), 6)] });
        var own = new Node("Own", place).Add(new PathMgr { isMine = true, born = berth });
        var others = new Node("Others", place).Add(new PathMgr { isMine = false, born = ways[0][0] });
        foreach (var way in ways) others.AddPath(PathBezier.Lay(others.Node, 22, way));
        own.AddPath(PathBezier.Lay(own.Node, 3, berth, berth with { X = berth.X - 0.1f, Z = berth.Z + 0.3f }));
        var player = GameMgr.Player;
        Bring(player.PortraitIconID, player.ID, player.NickName);

        // The cook needs something from the market again.
        Figure(cook, node => node.Add(new NpcMove
        {
            paths = [new(PathBezier.Lay(place, 14, errand), disappear: true, acts: new NpcAct { actPathPercents = [45, 60], totalTime = 4, rot = 180 })], onlyOne = true, internalTime = 15,
        }));

        World.Current.Scenes.FindActive("CameraContainer")?.Find("Camera")?.Need<CustomAnimatorCulling>();
        HarbourFolk.Open(place, over, Figure);
        var free = perches.ToList();
        for (var i = 0; i < gulls; i++) new Node("Gull", place).Add(new Gull { Perches = free });

        // Those whom the harbour talks about.
        ProtocolProxy.RequestCommon("rank_of_char_might_history", [1, known], reply =>
        {
            if (reply.Int(0) != 0 || !place.IsAlive) return;
            var captains = reply[1][0].Where(entry => entry.Long(1) != player.ID).ToList();
            for (var i = 0; i < passers && captains.Count > 0; i++)
            {
                var chosen = RandUtils.Rand(0, captains.Count);
                Bring(captains[chosen].Int(6), captains[chosen].Long(1), captains[chosen].Text(2));
                captains.RemoveAt(chosen);
            }
        }, popupWaiting: false);

        void Bring(int face, long id, string name)
        {
            var figure = face is >= firstFigure and <= lastFigure ? face : firstFigure;
            Figure(figure, node =>
            {
                var walker = node.Add(new Patrol { playerId = id, str_RoleName = name });
                HarbourFolk.MakeWayFor(node);
                if (over.IsAlive) new Node($"Name{id}", over).Add(new WalkerName { Walker = walker });
            });
        }

        void Figure(int figure, Action<Node> arrive) => Load.Model($"monster/skin{figure}", $"heroshow{figure}").For(place, node =>
        {
            if (node is null) return;
            node.SetParent(place, keepWorld: false);
            node.Add<AutoRealTimeShadow>();
            node.Add<RegisterCulling>();
            arrive(node);
        });
    }
}

/// <summary>A name over a captain who walks through the scene. Whoever touches it gets to know him.</summary>
sealed class WalkerName : Component, IClicked
{
    const float height = 2.05f, width = 110, tall = 34;

    public required Patrol Walker { get; init; }
    Label label = null!;
    Picture body = null!;

    protected override void OnCreated()
    {
        Node.MoveToFirst();
        var box = Node.NeedBox();
        (box.AnchorMin, box.AnchorMax, box.Pivot, box.Size) = (default, default, new(0.5f, 0), new(200, 26));
        label = Node.Add(new Label { FontSize = 16, Rim = 2, Align = Align.Centre, Spill = true });
        body = new Node("Body", Node).Add(new Picture { Plain = true, Colour = default, Hit = true });
        var under = body.Node.NeedBox();
        (under.AnchorMin, under.AnchorMax, under.Pivot, under.Size) = (new(0.5f), new(0.5f), new(0.5f), new(width, tall));
    }

    void IClicked.Click(PointerEvent touch)
    {
        if (Walker.isMine) UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_PLAYER_INFOR, null);
        else UIViewPlayerPage.Visit(Walker.playerId);
    }

    protected override void OnFrame()
    {
        if (!Walker.IsAlive) { Node.Destroy(); return; }
        if (World.Scenes.FindActive("CameraContainer")?.Find<Camera>("Camera") is not { } eye) return;
        label.Text = Walker is { ShowName: true, IsSeen: true } ? PlayerText.Defuse(Walker.str_RoleName) : "";
        body.Hit = Walker.IsSeen;
        var at = eye.ToViewport(Walker.Node.Position + new Vector3(0, height, 0));
        Node.NeedBox().Place = new(at.X * Drawing.Width, at.Y * Drawing.Height);
    }
}
