/*
 * Moves a camera so that a set of movable boxes stays in its picture, without a fight. OnStart
 * finds or builds the field, the boxes and the camera, and OnFrame does nothing while field or
 * camera is missing. With simulate on, each frame puts a goal chosen by the lock mode into
 * toPosition and toLookAt, and UpdateCurrentCamera goes one limited step towards it before it
 * adapts the angle of view. With simulate off, Capture can take the camera's present stand as the
 * new default.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>How the camera of <see cref="BattleCameraEmulator"/> stands and moves.</summary>
public sealed class EmuCameraConfig
{
    /// <summary>From the focus to the camera, in the space of the field.</summary>
    public Vector3 cameraOffset = new(12, 3, 0);
    public float minFov = 18, maxFov = 50, defaultFov = 30;
    public float rotSpeed = 30, moveSpeed = 30, fovSpeed = 30;
    public CameraLockMode lockMode = CameraLockMode.Y;
    public float leftMargin = 0.05f, rightMargin = 0.05f, upMargin = 0.05f, downMargin = 0.05f;
}

/// <summary>
/// A battle camera without a battle. It stands beside a box "field" with the boxes "fighter1" to "fighter10" in it, and keeps them in the
/// picture wherever they are put.
/// </summary>
[Bench(72, "A camera at work", "Ten boxes on a field, and a camera that follows them")]
public sealed partial class BattleCameraEmulator : Component
{
    const int fighters = 10;

    public EmuCameraConfig config = new();
    public bool simulate;
    /// <summary>The present place of the camera becomes its usual one.</summary>
    public bool getCurrentCamera;
    /// <summary>The boxes go to the next of their places.</summary>
    public bool changePosition;

    BoxVolume? fieldBox;
    BoxVolume?[] fighterBoxes = [];
    Vector3[]? initPositions;
    Camera? emuCamera;
    int positionType = 12;
    Vector3 toPosition, toLookAt;

    readonly List<Vector3> toDrawSpheres = [];
    readonly Dictionary<Vector3, Vector3> toDrawLines = [];
    readonly Gizmos gizmos = new();

    public CameraLockMode LockMode { get => config.lockMode; set => config.lockMode = value; }

    IEnumerable<BoxVolume> Boxes => fighterBoxes.OfType<BoxVolume>();

    protected override void OnStart()
    {
        if (Node.Parent?.Find("field") is null) Furnish();
        emuCamera = Node.Get<Camera>();
        fieldBox = Node.Parent?.Find("field")?.Get<BoxVolume>();
        // A missing fighter leaves a null, so that index i stays fighter i + 1 here, in
        // initPositions and in Place.
        fighterBoxes = [.. Enumerable.Range(1, fighters).Select(number => Node.Parent?.Find($"field/fighter{number}")?.Get<BoxVolume>())];
        // Kept from the first start, so that a later one does not take moved boxes for the home
        // places.
        initPositions ??= [.. fighterBoxes.Select(box => box?.Node.LocalPosition ?? default)];
    }

    protected override void OnEnabled() => emuCamera?.Enabled = true;
    protected override void OnDisabled()
    {
        emuCamera?.Enabled = false;
        gizmos.Hide();
    }

    protected override void OnFrame()
    {
        if (fieldBox is null || emuCamera is null) return;
        // Done before the goals are set, so that the camera reacts to the new places in the same
        // frame. Clearing the flag makes it one move for each request.
        if (changePosition)
        {
            ChangePosition();
            changePosition = false;
        }
        if (simulate)
        {
            (toPosition, toLookAt) = config.lockMode switch
            {
                CameraLockMode.Y => (Position with { Y = DefaultPosition.Y }, Focus),
                CameraLockMode.Position => (DefaultPosition, Focus),
                CameraLockMode.All => (DefaultPosition, DefaultFocus),
                _ => (Position, Focus),
            };
            UpdateCurrentCamera(Clock.RealDelta);
        }
        else if (getCurrentCamera) Capture();
        DrawBoxes();
    }

    /// <summary>
    /// Subtracting LocalDefaultFocus makes LocalDefaultPosition give this stand again. The limits
    /// are then widened to hold the new default: 55 degrees turns 18 to 50 into 18 to 55.
    /// </summary>
    void Capture()
    {
        (config.cameraOffset, config.defaultFov) = (Field.ToLocal(Node.Position) - LocalDefaultFocus, emuCamera!.FieldOfView);
        (config.minFov, config.maxFov) = (MathF.Min(config.minFov, config.defaultFov), MathF.Max(config.maxFov, config.defaultFov));
        getCurrentCamera = false;
    }

    // Whoever looks at it before it has begun sees nothing.
    Node Field => fieldBox?.Node ?? Node;
    (Vector3 Centre, Vector3 Size) Bounds
    {
        get
        {
            var (least, most) = fieldBox?.Bounds ?? default;
            return ((least + most) / 2, most - least);
        }
    }

    // In the space of the field, then in the world.
    public Vector3 LocalDefaultFocus => Vector3.UnitY * (1 - Bounds.Size.Y / 2) + Bounds.Centre - Field.Position;
    public Vector3 LocalDefaultPosition => LocalDefaultFocus + config.cameraOffset;
    public Vector3 LocalPosition => LocalFocus + config.cameraOffset;
    public Vector3 DefaultFocus => Field.ToWorld(LocalDefaultFocus);
    public Vector3 DefaultPosition => Field.ToWorld(LocalDefaultPosition);
    public Vector3 Focus => Field.ToWorld(LocalFocus);
    public Vector3 Position => Field.ToWorld(LocalPosition);

    /// <summary>The middle of all boxes, as the margins shift it.</summary>
    public Vector3 LocalFocus
    {
        get
        {
            // Aggregate without a start value throws on an empty sequence.
            if (!Boxes.Any()) return LocalDefaultFocus;
            var a = Field.ToLocal(Boxes.Select(box => box.Bounds.Least).Aggregate(Vector3.Min));
            var b = Field.ToLocal(Boxes.Select(box => box.Bounds.Most).Aggregate(Vector3.Max));
            // With heights from 0 to 10, upMargin 0.1 and downMargin 0.3 this gives (10 * 0.2 + 0
            // * 0.4) / 0.6 = 3.33: a third of the span lies below the focus, which leaves more
            // room under the boxes.
            var up = Between(a.Y, b.Y, config.upMargin, config.downMargin);
            return new(a.X, up, Between(a.Z, b.Z, config.rightMargin, config.leftMargin));

            // Margins that leave nothing mean the middle.
            static float Between(float a, float b, float ofA, float ofB) =>
                MathF.Abs(1 - ofA - ofB) < 1e-5f ? (a + b) / 2 : (b * (0.5f - ofB) + a * (0.5f - ofA)) / (1 - ofA - ofB);
        }
    }

    /// <summary>The angle with which all boxes fill the picture.</summary>
    public float CalculateFov()
    {
        if (config.lockMode == CameraLockMode.All || !Boxes.Any()) return emuCamera!.FieldOfView;
        var half = new Vector3(0.5f);
        var ends = Boxes.SelectMany(box => new[] { box.Bounds.Least, box.Bounds.Most });
        // The middle of the picture is added so that least cannot exceed 0.5 nor most fall below
        // it; none of the four distances taken from them is then negative.
        var seen = ends.Select(emuCamera!.ToViewport).Append(half).ToArray();
        var (least, most) = (seen.Aggregate(Vector3.Min), seen.Aggregate(Vector3.Max));
        // The farthest end decides: at 0.9 the boxes need 2 * 0.4 = 0.8 of the picture, so 30
        // degrees become 24. Scaling the angle in proportion is only approximate, but each
        // simulated frame measures again.
        return 2 * MathF.Max(MathF.Max(0.5f - least.X, 0.5f - least.Y), MathF.Max(most.X - 0.5f, most.Y - 0.5f)) * emuCamera!.FieldOfView;
    }

    void UpdateCurrentCamera(float passed)
    {
        var (wanted, move) = (toLookAt - toPosition, config.moveSpeed * passed);
        var place = Node.Position;
        // A camera has a direction but no distance, so its present focus is taken to be as far
        // ahead as the wanted one.
        var focus = place + Node.Forward * wanted.Length();
        var now = focus - place;
        var flat = CameraSteps.Turned(now with { Y = 0 }, wanted with { Y = 0 }, config.rotSpeed * passed, move);
        now = flat with { Y = CameraSteps.Approach(now.Y, wanted.Y, move) };
        // The end that is nearer to its goal moves, and the other is set from it by now, so that
        // the turn just computed is kept.
        if (Vector3.DistanceSquared(toPosition, place) <= Vector3.DistanceSquared(toLookAt, focus))
        {
            place = BattleMath.MoveTowards(place, toPosition, move);
            focus = place + now;
        }
        else
        {
            focus = BattleMath.MoveTowards(focus, toLookAt, move);
            place = focus - now;
        }
        Node.Position = place;
        Node.LookAt(focus, Vector3.UnitY);
        // Measured after the move, since the boxes' places in the picture depend on where the
        // camera stands. minFov is applied last and wins if the limits cross.
        var fov = MathF.Max(MathF.Min(CalculateFov(), config.maxFov), config.minFov);
        emuCamera!.FieldOfView = config.lockMode == CameraLockMode.All ? config.defaultFov
            : CameraSteps.Approach(emuCamera.FieldOfView, fov, config.fovSpeed * passed);
    }
}
