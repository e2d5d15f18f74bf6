using System.Globalization;
using System.Numerics;

namespace Velmora.Game;

/// <summary>What a battle camera may do beside standing where it was put.</summary>
public sealed class AdditionBattleCameraOption
{
    public string name = "";
    /// <summary>Counted from 1.</summary>
    public int id;
    public float maxFov = 50, minFov = 25;
    /// <summary>How far above the floor, and in what width of the field, the focus may be.</summary>
    public float maxFocusHeight = 10, maxFocusWidth = 16;
    public CameraLockMode lockMode = CameraLockMode.Y;
    public bool forceField = true;
    public float startCameraSpeed = 0.5f;
    public bool syncStartCameraSpeed = true;
    public Node? CameraNode { get; set; }
}

/// <summary>
/// Makes battle cameras of those that were put below it: "Camera1" and so on, each beside a field "bf1". Those whose names begin with
/// "StartCamera1" are the way by which the first one comes. Switched to <see cref="simulate"/>, it shows what a camera will do.
/// </summary>
[Bench(70, "Battle cameras", "Place them, see how they follow a fight, give them to a map")]
public sealed partial class ExportCamera : Component
{
    const string camera = "Camera", start = "StartCamera", field = "bf1", records = "SceneCameraConfig";

    public AdditionBattleCameraOption[]? cameraAdditonOptions;
    public int groupID;
    /// <summary>The scene on whose maps they are used from the next fight on.</summary>
    public string map = "";
    /// <summary>Of the preview: units, degrees, and degrees of the angle of view a second.</summary>
    public float moveSpeed = 20, rotateSpeed = 80, fovSpeed = 30;

    IEnumerable<(int Number, Node Node)> Cameras
    {
        get
        {
            for (var number = 1; number <= Node.Children.Count; number++)
                if (Node.Find(camera + number) is { } node) yield return (number, node);
        }
    }
    static Camera? Only(Node node) => node.Below<Camera>().ToArray() is [var only] ? only : null;
    static BoxVolume? FieldOf(Camera camera) => camera.Node.Parent?.Find(field)?.Get<BoxVolume>();

    /// <summary>A first camera at the side of a usual field, to begin with.</summary>
    protected override void OnStart()
    {
        if (map.Length == 0) map = DataMgr.Instance.GetAllMaps().Values.Select(each => each.levelname).FirstOrDefault("");
        if (Node.Children.Count > 0) return;
        // It stands on the ground, as the fields of all maps do.
        var middle = LogicBattleField.default_size.Y / 2 * Vector3.UnitY;
        new Node(field, Node) { LocalPosition = middle }.Add(new BoxVolume { Size = LogicBattleField.default_size });
        var first = new Node(camera + 1, Node) { LocalPosition = middle + new Vector3(12, 2, 0) };
        first.Add(new Camera { FieldOfView = 30, Depth = 5 });
        first.LookAt(Node.ToWorld(middle), Vector3.UnitY);
        first.Active = false;
    }

    /// <summary>Gives all of them to the present scene, and to the maps that are fought on in another one.</summary>
    public void Export() => Export(map);
    public void Export(string sceneName)
    {
        var root = World.Scenes.FindActive(records) ?? new Node(records);
        var into = root.Need<SceneCameraConfig>();
        foreach (var (number, node) in Cameras.ToArray())
        {
            node.Active = true;
            if (Only(node) is not { } found || FieldOf(found) is not { } box) continue;
            if (GetCameraOptionByNode(node) is not { } option || CameraField.Of(found, box) is not { } seen) continue;
            into.AddCameraConfig(Record(number, found, box, option, seen));
        }
        foreach (var place in DataMgr.Instance.GetAllMaps().Values)
            if (place.levelname == sceneName) place.TakeCameras(into.cameraConfigs ?? []);
    }

    MapCameraConfig Record(int number, Camera found, BoxVolume box, AdditionBattleCameraOption option, CameraField seen)
    {
        var record = new MapCameraConfig
        {
            id = number, groupID = groupID, offset = box.Node.ToLocal(seen.Position) - box.Node.ToLocal(seen.Seen),
            fov = found.FieldOfView,
            minFov = MathF.Min(option.minFov, found.FieldOfView), maxFov = MathF.Max(option.maxFov, found.FieldOfView),
            lockMode = (int)option.lockMode, enableSkillCamera = true, enableShake = true,
            maxFocusHeight = option.maxFocusHeight, maxFocusWidth = option.maxFocusWidth,
            defautPosition = seen.Position, hasDefaultPosition = true,
            startSpeed = option.startCameraSpeed, syncStartSpeed = option.syncStartCameraSpeed,
        };
        if (option.forceField)
        {
            (record.forceField, record.fieldCenter, record.fieldSize) = (true, seen.Centre, seen.Size);
            (record.fieldForward, record.fieldUp) = (seen.Forward, seen.Up);
        }
        if (GetChildComponentsNameStartWith<Camera>(Node, start + number) is not { Length: > 0 } way) return record;
        record.hasStartCamera = true;
        record.startPositions = [.. way.Select(stop => stop.Node.Position)];
        record.startAngles = [.. way.Select(stop => stop.Node.Angles)];
        record.startFovs = [.. way.Select(stop => stop.FieldOfView)];
        return record;
    }

    /// <summary>One for each camera, in their order; what was set stays.</summary>
    public void UpdateCameraOption()
    {
        var nodes = Cameras.Select(entry => entry.Node).ToArray();
        if (cameraAdditonOptions?.Length == nodes.Length)
        {
            foreach (var (option, node) in cameraAdditonOptions.Zip(nodes)) (option.name, option.CameraNode) = (node.Name, node);
            return;
        }
        cameraAdditonOptions =
            [.. nodes.Select((node, i) => GetCameraOptionByNode(node) ?? new() { id = i + 1, name = node.Name, CameraNode = node })];
    }

    public AdditionBattleCameraOption? GetCameraOption(int id) => cameraAdditonOptions?.ElementAtOrDefault(id - 1);
    public AdditionBattleCameraOption? GetCameraOptionByName(string name) =>
        cameraAdditonOptions?.FirstOrDefault(option => option.name == name);
    public AdditionBattleCameraOption? GetCameraOptionByNode(Node node) =>
        cameraAdditonOptions?.FirstOrDefault(option => option.CameraNode == node || option.CameraNode is null && option.name == node.Name);

    public static T[] GetChildComponentsNameStartWith<T>(Node t, string startName) where T : Component =>
        [.. t.Children.Where(child => child.Name.StartsWith(startName, StringComparison.Ordinal))
            .OrderBy(child => child.Name, StringComparer.Ordinal).Select(child => child.Get<T>()).OfType<T>()];

    /// <summary>As camera files write it.</summary>
    public static string VectorArrayString(Vector3 v) => string.Create(CultureInfo.InvariantCulture, $"[\"{v.X}\", \"{v.Y}\", \"{v.Z}\"]");
    public static bool VectorClose(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 0.001f;
}
