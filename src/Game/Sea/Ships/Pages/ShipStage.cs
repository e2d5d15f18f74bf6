using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// The water off Slip Nine behind a page, with one ship on it and a camera that
/// circles her: <c>stage = ShipStage.Take(this); stage.Show(ship)</c>.
/// It has a layer of its own, so the city may lie where it is.
/// </summary>
public sealed class ShipStage : Component, IStage
{
    const string scene = "slip";
    const int layer = 24;
    const float round = 9, faster = 3, slack = 2, usualLength = 16, shownLength = 10, leastView = 15, partView = 27, view = 30,
        perPixel = 0.03f, perNotch = 2;
    // Where on the page she lies: this far left of the middle and below it, in heights of the page.
    const float aside = 0.25f, below = 0.3f, eyeHeight = 0.16f;

    static Drawing Drawing => World.Current.Drawing;

    UIBasePage page = null!;
    Scene? place;
    Air airBefore = null!;
    Camera? eye;
    Node? berth, ship;
    readonly Dictionary<string, Node> models = [];
    readonly HashSet<string> coming = [];
    string wish = "";
    float turn = -52, pace = 1, zoom = view, near = view;
    bool close;
    /// <summary>From which side a part of her is well seen.</summary>
    float? side;

    public static ShipStage Take(UIBasePage page)
    {
        if (page.Node.Get<ShipStage>() is { } own) return own;
        var stage = page.Node.Add(new ShipStage { page = page, airBefore = Drawing.Air });
        Load.Scene("map_scene/" + scene, scene).Into(stage, stage.Arrive);
        return stage;
    }

    void Arrive(Scene? arrived)
    {
        if (arrived is null) return;
        if (!IsAlive || page.IsDisposed) { World.Current.Scenes.Unload(arrived.Name); return; }
        place = arrived;
        arrived.Add(berth = Node.Template("Berth"));
        foreach (var root in arrived.Roots) QivHelper.SetLayer(root, layer);
        var lights = arrived.Roots.SelectMany(root => root.Below<Light>()).ToArray();
        foreach (var light in lights) light.Mask = 1 << layer;
        var sea = arrived.Roots.SelectMany(root => root.Below<Sea>()).FirstOrDefault();
        Boyancy.Launch(berth, new(shownLength * 0.3f, 3, shownLength * 0.75f), sea, new Boyancy());
        eye = arrived.Roots.SelectMany(root => root.Below<Camera>(inactive: true)).FirstOrDefault();
        if (eye is not null)
        {
            (eye.Mask, eye.Depth) = (1 << layer, 1);
            // The water keeps its own light, and the city the one of the hour.
            eye.Air = Drawing.Air;
            // An eye prefers the light of its own root to that of the city.
            foreach (var light in lights) light.Node.SetParent(eye.Node.Root);
            // Whoever looks for the camera of the city shall not find this one.
            eye.Node.Root.Name = "ShipStage";
        }
        Drawing.Air = airBefore;
        Bring();
    }

    /// <summary>Shows her as soon as her model has come. The latest wish counts.</summary>
    public void Show(ShipItem wanted)
    {
        if (wish == wanted.ModelAsset) return;
        Circle();
        wish = wanted.ModelAsset;
        Bring();
    }

    // She is fetched while the water is still on its way.
    void Bring()
    {
        if (wish.Length == 0) return;
        if (models.TryGetValue(wish, out var known)) { Float(known); return; }
        var asked = wish;
        if (!coming.Add(asked)) return;
        Load.Model("ships", asked).For(this, model =>
        {
            coming.Remove(asked);
            if (model is not null) QivHelper.SetLayer(models[asked] = model, layer);
            model?.Add(new ShipInWind());
            model?.Active = false;
            if (asked == wish) Float(model);
        });
    }

    /// <summary>Until she is here, the one before her stays: with a new star it is the same ship, only larger.</summary>
    void Float(Node? model)
    {
        const float tallest = 8.7f;
        if (berth is null) return;
        ship.IfAlive()?.Active = false;
        if ((ship = model) is null) return;
        ship.SetParent(berth, keepWorld: false);
        ship.Active = true;
        ship.LocalScale = Vector3.One;
        var parts = ship.Below<Prop>(inactive: true).Select(part => part.Bounds).ToArray();
        if (parts.Length == 0) return;
        var (length, height) = (parts[0].Size.Z, parts.Max(part => part.High.Y) - ship.Position.Y);
        // Large ships look larger, but all find room, also below their names.
        ship.LocalScale = new(MathF.Min(shownLength / length * MathF.Pow(length / usualLength, 0.35f), tallest / height));
    }

    /// <summary>Turns her until a part of her is well seen, and looks a little closer. The next touch ends it.</summary>
    public void Regard(CameraArgs part) => (side, pace) = (MathF.Atan2(part.position.X, part.position.Z) * 180 / MathF.PI, 0);

    void Attend(float step)
    {
        const float quick = 4;
        if (side is not { } wanted) return;
        var (follows, away) = (MathF.Min(quick * step, 1), wanted - turn);
        turn += (away - 360 * MathF.Round(away / 360)) * follows;
        zoom += (partView - zoom) * follows;
    }

    /// <summary>From afar, and around her.</summary>
    public void Circle() => (pace, zoom, side) = (1, view, null);

    /// <summary>She has just come home: the camera stays before her and comes closer.</summary>
    public void Admire(bool on)
    {
        (close, turn, pace) = (on, on ? -38 : turn, 1);
        near = view * 1.8f;
    }

    /// <summary>
    /// Lets the player turn her by dragging over a widget, look closer with the wheel or two fingers, and let go with a touch.
    /// </summary>
    public void Handle(Node widget)
    {
        var drag = widget.Need<DragListener>();
        drag.Dragged.Set(touch =>
        {
            if (Pinching()) return;
            side = null;
            if (MathF.Abs(touch.Delta.X) > slack) pace = touch.Delta.X > 0 ? faster * 4 : -faster * 4;
        });
        drag.Ended.Set(_ => pace = 0);
        widget.Need<WheelListener>().Turned = notches => Zoom(-notches * perNotch);
        page.SetButtonEventListener(widget, () => (side, pace) = (null, 1));
    }

    float distance;
    bool Pinching()
    {
        var fingers = World.Interface.Pointer.Fingers.Take(2).ToArray();
        var now = fingers.Length == 2 ? (fingers[0].Place - fingers[1].Place).Length() : 0;
        if (now > 0 && distance > 0) Zoom((distance - now) * perPixel);
        distance = now;
        return now > 0;
    }
    void Zoom(float by) => (side, zoom) = (null, Math.Clamp(zoom + by, leastView, view));

    protected override void OnFrame()
    {
        if (eye is not { IsAlive: true } || place is null) return;
        // While the page goes, the city is there again.
        foreach (var root in place.Roots) root.Active = page.IsOpened;
        var step = World.Clock.Delta;
        if (!close) turn += pace * round * step;
        Attend(step);
        near = MathF.Max(near - view * 0.8f / 0.75f * step, view);
        // She lies at anchor.
        if (berth.IsAlive()) berth.LocalAngles = berth.LocalAngles with { Y = 0 };
        // The middle of the picture lies beside and above her, so she is seen beside the panels.
        eye.FieldOfView = close ? near : zoom;
        var half = MathF.Tan((close ? view : zoom) * MathF.PI / 360);
        var away = shownLength * (close ? 2.1f : 2.5f);
        var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180);
        var (from, right) = (new Vector3(sin, 0, cos), new Vector3(-cos, 0, sin));
        var middle = new Vector3(0, below * 2 * half * away, 0) + (close ? default : right * (aside * 2 * half * away));
        eye.Node.Position = middle + from * away + new Vector3(0, eyeHeight * away * 0.35f, 0);
        eye.Node.Rotation = Turn.Towards(middle - eye.Node.Position, Vector3.UnitY);
    }

    protected override void OnDestroyed()
    {
        foreach (var model in models.Values) model.IfAlive()?.Destroy();
        if (place is not null) World.Current.Scenes.Unload(place.Name);
    }
}

/// <summary>Tells of the wheel over a node.</summary>
public sealed class WheelListener : Component, IWheeled
{
    public Action<float>? Turned { get; set; }
    void IWheeled.Wheel(PointerEvent touch, float notches) => Turned?.Invoke(notches);
}
