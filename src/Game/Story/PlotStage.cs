using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// The place of a scene in space, with a stage in it and a camera that cuts from view
/// to view. It has a layer of its own, so the city may lie where it is.
/// </summary>
public sealed class PlotStage : Component
{
    const int layer = 25;
    /// <summary>
    /// Where the views begin, what they look at, and how wide; the stage is 7.5 metres
    /// ahead of 0. They look low, so that feet stand above the words.
    /// </summary>
    static readonly (Vector3 From, Vector3 At, float Degrees)[] views =
    [
        (new(-0.8f, 0.7f, 1.2f), new(-0.2f, -0.3f, 7.5f), 36),
        (new(0, 0.35f, 0.5f), new(0, -0.32f, 7.5f), 30),
        (new(1.6f, 0.45f, 4.3f), new(-1.2f, -0.34f, 7.5f), 37),
        (new(-1.6f, 0.45f, 4.3f), new(1.2f, -0.34f, 7.5f), 37),
        (new(-3.6f, 0.5f, 4.4f), new(0.35f, -0.2f, 7.5f), 28),
        (new(3.6f, 0.5f, 4.4f), new(-0.35f, -0.2f, 7.5f), 28),
    ];
    /// <summary>The whole place, both, one of them alone, and one over the shoulder of the other.</summary>
    public const int Wide = 0, Both = 1, Left = 2, Right = 3, OverLeft = 4, OverRight = 5;
    /// <summary>A view lives: it comes nearer, by this share in the first second and slower later, but never past the most.</summary>
    const float nearer = 0.012f, most = 0.2f;

    UIBasePage page = null!;
    Scene? place;
    Node? stage;
    Air airBefore = null!;
    Camera? eye;
    int view;
    float since;

    static Drawing Drawing => World.Current.Drawing;

    /// <summary>None before the place has come.</summary>
    public PlotDialogueMgr? Manager { get; private set; }

    /// <param name="ready">Called when the place is there; also when there is none, and people then stand in the dark.</param>
    public static PlotStage Take(UIBasePage page, string scene, Action ready)
    {
        var own = page.Node.Add(new PlotStage { page = page, airBefore = Drawing.Air });
        Load.Scene("map_scene/" + scene, scene).Into(own, arrived => { if (own.Arrive(arrived)) ready(); });
        return own;
    }

    bool Arrive(Scene? arrived)
    {
        if (!IsAlive || page.IsDisposed)
        {
            if (arrived is not null) World.Current.Scenes.Unload(arrived.Name);
            return false;
        }
        place = arrived;
        var root = Node.Template("Root3D");
        // Places are seen from +x.
        stage = new("Dialogue", root) { LocalPosition = new(7.5f, 0.9f, 0), LocalAngles = new(0, -90, 0) };
        foreach (var side in (string[])["Left", "Right"]) _ = new Node(side, stage);
        Manager = stage.Add<PlotDialogueMgr>();
        eye = new Node("Eye", stage).Add(new Camera { Mask = 1 << layer, Depth = 1, Near = 0.2f, Far = 400 });
        (arrived ?? World.Current.Scenes.Active).Add(root);
        foreach (var thing in (arrived?.Roots ?? [root]).ToArray())
        {
            QivHelper.SetLayer(thing, layer);
            foreach (var light in thing.Below<Light>().ToArray())
            {
                light.Mask = 1 << layer;
                // An eye prefers the light of its own root to that of the city.
                light.Node.SetParent(stage);
            }
            foreach (var camera in thing.Below<Camera>(inactive: true)) if (camera != eye)
                camera.Node.Root.Active = camera.Node.Root == thing && camera.Node.Root.Name != "CameraContainer";
        }
        // The place keeps its own light, and the city the one of the hour.
        eye.Air = arrived?.Roots.SelectMany(thing => thing.Below<Surroundings>()).FirstOrDefault()?.Air ?? new();
        Drawing.Air = airBefore;
        GameMgr.Instance.InitMainCity();
        Cut(Wide);
        return true;
    }

    /// <summary>From one picture to the next, as films do.</summary>
    public void Cut(int to)
    {
        (view, since) = (Math.Clamp(to, 0, views.Length - 1), 0);
        Look();
    }

    protected override void OnFrame()
    {
        since += Clock.Delta;
        Look();
    }

    void Look()
    {
        if (eye is not { IsAlive: true }) return;
        var (from, at, degrees) = views[view];
        eye.Node.LocalPosition = Vector3.Lerp(from, at, most * (1 - MathF.Exp(-nearer / most * since)));
        eye.Node.LocalRotation = Turn.Towards(at - eye.Node.LocalPosition, Vector3.UnitY);
        eye.FieldOfView = degrees;
    }

    protected override void OnDestroyed()
    {
        if (stage is null) return;
        stage.Root.Destroy();
        if (place is not null) World.Current.Scenes.Unload(place.Name);
    }
}
