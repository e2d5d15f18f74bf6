using System.Numerics;

namespace Velmora.Game;

/// <summary>The name of somebody in a scene, over him wherever the camera sees him. Where two would touch only one is read.</summary>
[Scripted]
public sealed partial class LookForCamera : Component, IClicked
{
    const float above = 1.74f, tall = 34, line = 22, gap = 8, apart = 30, quick = 8;
    static readonly List<LookForCamera> written = [];

    /// <summary>The one who looks on; without it that of the scene.</summary>
    public Node? camera { get; private set; }
    public Node? Whom { get; set; }
    public Action? Touched { get; set; }
    /// <summary>Others give way to this name.</summary>
    public bool IsFirst { get; set; }
    /// <summary>What else is written there; names keep clear of all that is right below it.</summary>
    public Node? Plates { get; set; }
    /// <summary>None before it was seen for the first time.</summary>
    public Label? Text { get; private set; }
    /// <summary>In seconds.</summary>
    public float fTotalFadeTime { get; set; } = 1;

    /// <summary>Through whom the player sees the scene.</summary>
    internal static Camera? Viewer => World.Current.Scenes.FindActive("CameraContainer")?.Find<Camera>("Camera");

    Picture body = null!;
    string curRoleName = "";
    Vector2 at = new(float.MinValue);
    float alpha = 1, fade, lift, half, room = 1;
    bool crowded;

    protected override void OnCreated()
    {
        var box = Node.NeedBox();
        (box.AnchorMin, box.AnchorMax, box.Pivot, box.Size) = (default, default, new(0.5f, 0), new(200, 26));
        Text = Node.Need<Label>();
        (Text.FontSize, Text.Rim, Text.Align, Text.Spill) = (16, 2, Align.Centre, true);
        body = new Node("Body", Node).Add(new Picture { Plain = true, Colour = default, Hit = true });
        var under = body.Node.NeedBox();
        (under.AnchorMin, under.AnchorMax, under.Pivot) = (new(0.5f), new(0.5f), new(0.5f));
        SetRoleName(curRoleName);
    }

    protected override void OnEnabled() => written.Add(this);
    protected override void OnDisabled() => written.Remove(this);

    public void SetRoleName(string? name)
    {
        curRoleName = name ?? "";
        if (Text is null) return;
        Text.Text = PlayerText.Defuse(curRoleName);
        half = Text.WantedWidth / 2;
        body.Node.NeedBox().Size = new(half * 2 + gap, tall);
    }

    /// <summary>Lets the name come, or go.</summary>
    public void FadeName(bool fadeIn) => (alpha, fade) = fadeIn ? (0, 1) : (1, -1);
    public void Hide() => (alpha, fade) = (0, 0);

    void IClicked.Click(PointerEvent touch) => Touched?.Invoke();

    protected override void OnLate()
    {
        alpha = Math.Clamp(alpha + fade * Clock.Delta / MathF.Max(fTotalFadeTime, 0.01f), 0, 1);
        var eye = camera.IfAlive()?.Get<Camera>() ?? Viewer;
        var seen = alpha > 0 && eye is not null && Whom.IsAlive();
        (Node.Need<Group>().Alpha, body.Hit) = (seen ? alpha * room : 0, seen && !crowded);
        if (!seen) { (at, crowded) = (new(float.MinValue), false); return; }
        var place = eye!.ToViewport(Whom!.Position + new Vector3(0, above, 0));
        var own = new Vector2(place.X * Drawing.Width, place.Y * Drawing.Height);
        var free = Free(own) - own.Y;
        lift = at.X == float.MinValue ? free : lift + (free - lift) * MathF.Min(1, Clock.Delta * quick);
        Node.NeedBox().Place = at = own with { Y = own.Y + lift };
        // Whoever has given way waits until there is some more room.
        crowded = !IsFirst && written.Exists(other => other != this && !other.crowded && Touches(other, crowded ? apart : gap));
        room = Math.Clamp(room + (crowded ? -1 : 1) * quick * Clock.Delta, 0, 1);
    }

    bool Touches(LookForCamera other, float gap) =>
        MathF.Abs(other.at.X - at.X) < half + other.half + gap && MathF.Abs(other.at.Y - at.Y) < line + gap;

    /// <summary>How high it must lie above plates.</summary>
    float Free(Vector2 own)
    {
        foreach (var taken in Plated().OrderBy(taken => taken.Y))
            if (MathF.Abs(taken.Centre.X - own.X) < taken.Width / 2 + half + gap && own.Y < taken.Top && own.Y + line > taken.Y)
                own.Y = taken.Top;
        return own.Y;
    }

    IEnumerable<Rect> Plated()
    {
        if (Plates.IfAlive() is not { } plates || Node.Parent is not { Box.Rect: var ground } over) yield break;
        foreach (var plate in plates.Children)
        {
            if (!plate.Active || plate.Box is not { } box) continue;
            var corner = over.ToLocal(box.Corners()[0]);
            yield return new(corner.X - ground.X, corner.Y - ground.Y, box.Width, box.Height);
        }
    }
}
