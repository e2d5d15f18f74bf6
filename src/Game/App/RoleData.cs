using System.Numerics;

namespace Velmora.Game;

/// <summary>How a role of a story looks and moves.</summary>
public sealed class RoleData(JsonValue json)
{
    public List<ModelData> model_data { get; } = [.. json.Elements("model").Select(model => new ModelData(model))];
    public List<AnimationData> animation_data { get; } = [.. json.Elements("animation").Select(animation => new AnimationData(animation))];
    public AIData ai_data { get; } = new(json["ai"]);
    /// <summary>The files say nothing of them; a story may add some.</summary>
    public List<RoleActionData> role_action_data { get; } = [];
}

/// <summary>How somebody strikes: when, how far, and what is seen, heard and felt of it.</summary>
public sealed class RoleActionData
{
    public int id, action_sequence, pabody, hit_effect_id, behit, stiff_time, stiff_type, buff;
    public int[] effect_id = [];
    public float pause, speed, fade_shape_duration, fade_shape_interval, damage_percent, target_speed, self_speed;
    public float screen_shake_time, behit_shake_offset, behit_shake_time;
    public Vector2 time, range, target_position, self_position, screen_shake, inertia, decay;
    public string voice = "", hit_sound = "", skill_sound = "", behit_animation = "", camera = "";
    public bool EffectTrigger, PositionTrigger, CameraTrigger, SpeedTrigger, FrameTrigger;
    public bool ScreenShakeTrigger, ShakeTrigger, InertiaTrigger, SoundTrigger, SkillSoundTrigger;
    public Motion? CameraClip;
    public List<float[]> TimeList = [];
}

public sealed class ModelData(JsonValue json)
{
    public string key { get; } = json.Text("key");
    public string[] model { get; } = [json["model"].Text(0), json["model"].Text(1)];
    public string texture { get; } = json.Text("texture");
}

public sealed class AnimationData(JsonValue json)
{
    public int id { get; } = json.Int("id");
    public string key { get; } = json.Text("key");
    public string name { get; } = json.Text("name");
}

/// <summary>Distances in metres and times in seconds; the file has whole centimetres and milliseconds.</summary>
public sealed class AIData(JsonValue json)
{
    public float attack_cd { get; } = json.Int("attack_cd");
    public float move_distance { get; } = json.Int("move_distance") / 100f;
    public float move_time { get; } = json.Int("move_time") / 1000f;
    public float jump_distance { get; } = json.Int("jump_distance") / 100f;
    public float jump_time { get; } = json.Int("jump_time") / 1000f;
    public float jump_speed { get; } = json.Int("jump_speed") / 100f;
    public float down_speed { get; } = json.Int("down_speed") / 100f;
    public float warning_distance { get; } = json.Int("warning_distance") / 100f;
}

/// <summary>One state of a role: what it plays, shows and sounds like.</summary>
public sealed class RoleStateData(int id) : IDisposable
{
    public int id { get; } = id;
    public int stateid { get; private set; }
    public string? actionName { get; private set; }
    public int[]? effects { get; private set; }
    public string? sound { get; private set; }

    public void Load(JsonValue map)
    {
        (stateid, actionName, sound) = (map.Int("State", 0), map.Text("Animation", ""), map.Text("Sound", ""));
        effects = map["Effects"] is { Count: > 0 } list ? [.. list.Select(effect => effect.Int())] : null;
    }

    public void Dispose() => (actionName, effects, sound) = (null, null, null);
}
