using System.Globalization;
using System.Numerics;

namespace Velmora.Game;

/// <summary>How the camera follows the fight on one field of a map.</summary>
[Scripted]
public sealed class MapCameraConfig
{
    public int id, groupID;
    /// <summary>From the middle of the field to the camera, along the field's right, up and forward.</summary>
    public Vector3 offset;
    public float fov, minFov = 18, maxFov = 50;
    public float moveSpeed = 30, rotSpeed = 150, fovSpeed = 30;
    public int lockMode = 1;
    public float leftMargin, rightMargin, upMargin, downMargin = 0.2f;
    public bool enableSkillCamera, enableShake;
    public float maxFocusHeight = 10, maxFocusWidth = 16;
    public Vector3 defautPosition;
    public bool hasDefaultPosition;
    public Vector3 fieldCenter, fieldSize, fieldForward = Vector3.UnitZ, fieldUp = Vector3.UnitY;
    public bool forceField;
    public Vector3[]? startPositions, startAngles;
    public float[]? startFovs;
    public bool hasStartCamera, syncStartSpeed = true;
    public float startSpeed = 0.5f;

    public MapCameraConfig() { }

    /// <summary>From a camera file, whose numbers are texts.</summary>
    public MapCameraConfig(JsonValue record)
    {
        (id, fov) = (record.Int("id"), Decimal(record["fov"]));
        (maxFocusHeight, maxFocusWidth) = (Or("max_focus_height", maxFocusHeight), Or("max_focus_width", maxFocusWidth));
        if (record.Has("lock_mode"))
            lockMode = record["lock_mode"].IsNumber ? record.Int("lock_mode")
                : int.Parse(record.Text("lock_mode"), CultureInfo.InvariantCulture);

        var position = ReadCameraVector3(record["position"]);
        var ahead = Vector3.Transform(Vector3.UnitZ, Turn.Of(ReadCameraVector3(record["angles"])));
        var (centre, size) = (ReadCameraVector3(record["field_center"]), ReadCameraVector3(record["field_size"]));
        var (forward, up) = (Vector3.Normalize(ReadCameraVector3(record["field_forward"])),
            Vector3.Normalize(ReadCameraVector3(record["field_up"])));
        // Where the view meets the upright plane through the middle of the field.
        var right = Vector3.Cross(forward, up);
        var towards = Vector3.Dot(right, ahead);
        // One that looks along it never meets it.
        var distance = towards == 0 ? 0 : (Vector3.Dot(right, centre + up * (1 - size.Y / 2)) - Vector3.Dot(right, position)) / towards;
        var away = -ahead * distance;
        offset = new(-Vector3.Dot(away, right), Vector3.Dot(away, up), Vector3.Dot(away, forward));

        (minFov, maxFov) = (Or("min_fov", minFov), Or("max_fov", maxFov));
        (leftMargin, rightMargin, upMargin, downMargin) =
            (Or("margin_left", leftMargin), Or("margin_right", rightMargin), Or("margin_up", upMargin), Or("margin_down", downMargin));
        (enableShake, enableSkillCamera) = (record.Int("shake", 0) == 1, record.Int("skill_camera", 0) == 1);
        (defautPosition, hasDefaultPosition) = (position, true);
        if (record.Has("start"))
        {
            var shots = record["start"].ToArray();
            (startPositions, startAngles) = (Array.ConvertAll(shots, shot => ReadCameraVector3(shot["position"])),
                Array.ConvertAll(shots, shot => ReadCameraVector3(shot["angles"])));
            (startFovs, hasStartCamera, startSpeed) =
                (Array.ConvertAll(shots, shot => Decimal(shot["fov"])), shots.Length > 0, Or("start_speed", startSpeed));
        }

        float Or(string key, float or) => record.Has(key) ? Decimal(record[key]) : or;
    }

    public static Vector3 ReadCameraVector3(JsonValue array) => new(Decimal(array[0]), Decimal(array[1]), Decimal(array[2]));
    static float Decimal(JsonValue value) => float.Parse(value.Text(), CultureInfo.InvariantCulture);

    /// <summary>The one for a field in a group, else the first for that field.</summary>
    public static MapCameraConfig? Find(MapCameraConfig[]? all, int id, int group) =>
        all?.FirstOrDefault(camera => camera.id == id && camera.groupID == group) ?? all?.FirstOrDefault(camera => camera.id == id);
}

/// <summary>Cameras that a map brings along in its scene.</summary>
[Scripted]
public sealed class SceneCameraConfig : Component
{
    public MapCameraConfig[]? cameraConfigs { get; set; }
    public int maxGroupId { get; set; }

    public MapCameraConfig? GetCameraConfigById(int id, int groupid) => MapCameraConfig.Find(cameraConfigs, id, Math.Max(groupid, 0));

    /// <summary>Takes the place of one for the same field and group.</summary>
    public void AddCameraConfig(MapCameraConfig cfg)
    {
        var known = Array.FindIndex(cameraConfigs ?? [], camera => camera.id == cfg.id && camera.groupID == cfg.groupID);
        if (known >= 0) { cameraConfigs![known] = cfg; return; }
        cameraConfigs = [.. cameraConfigs ?? [], cfg];
        maxGroupId = Math.Max(maxGroupId, cfg.groupID);
    }
}
