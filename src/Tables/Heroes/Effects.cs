using System.Numerics;

namespace Velmora.Tables;

/// <summary>What an effect is attached to.</summary>
public enum EffectFollowType
{
    Effect_Follow_None, Effect_Follow_Self, Effect_Follow_Target, Effect_Follow_Camera_Back, Effect_Follow_Bullet,
    Effect_Follow_Camera_Normal,
    Effect_Follow_Self_Bloodbar, Effect_Follow_Target_Bloodbar, Effect_Follow_Self_Floor, Effect_Follow_Target_Floor,
}

/// <summary>Where an effect that follows nothing is placed.</summary>
public enum EffectTargetType
{
    Effect_Target_None, Effect_Target_Self, Effect_Target_Target, Effect_Target_Bullet = 4, Effect_Target_Self_Floor,
    Effect_Target_Target_Floor,
    Effect_Target_To_Self, Effect_Self_To_Target,
}

/// <summary>What happens at a frame of a skill.</summary>
public enum SkillActionFrameEventType
{
    FE_HideNode = 1, FE_PlaySound, FE_ScaleTime, FE_PlayEffect, FE_Attack, FE_Summon, FE_Buff, FE_Move, FE_ShakeCamera, FE_EnterSoloMode,
    FE_LeaveSoloMode, FE_ScaleCaster, FE_ChangeShape, FE_ChangeCamera, FE_PlayPrefab, FE_Unbeatable, FE_UseCameraAction, FE_SetDownSpeed,
    FE_Change_Face, FE_Change_Camera_Weight, FE_PlayRepeatSound, FE_PauseFighters, FE_ResumeFighters, FE_HideFighters, FE_ShowFighters,
    FE_DisableFighters, FE_EnableFighters, FE_HideScene, FE_ShowScene, FE_DisableScene, FE_EnableScene, FE_StopCameraAction,
    FE_PlayUnscaleTimeEffect,
    FE_Weapon_Rotate_To_Target, FE_Weapon_Restore_Rotation, FE_PlayEffectEx, FE_Disable_Attack_Shake, FE_Focus_Fighter,
    FE_LookAtTarget, FE_Skill_End,
    FE_Predict_Targets, FE_Fix_HurtWordPosition, FE_Unfix_HurtWordPosition,
}

/// <summary>A visual effect of the battle.</summary>
[Table("effect")]
public sealed partial class EffectTable : TableBase
{
    public int Delay;
    [Column(AnyText = true)] public string? Des;
    /// <summary>The visual's name in the package "fight-effect".</summary>
    [Column(AnyText = true)] public string? Effect;
    /// <summary>An <see cref="EffectFollowType"/>.</summary>
    public int FollowType;
    /// <summary>In milliseconds; 0 has no end.</summary>
    public int LifeTime;
    public Vector3 MirrorRotation;
    [Column(AnyText = true)] public string? Name;
    public Vector3 Offset, Rotation;
    [Column(AnyText = true)] public string? Sound;
    /// <summary>1 repeats.</summary>
    public int SoundRepeat;
    /// <summary>The node of the view that holds it.</summary>
    [Column(AnyText = true)] public string? TargetObjName;
    /// <summary>An <see cref="EffectTargetType"/>.</summary>
    public int TargetType;
}

/// <summary>What a skill does frame by frame.</summary>
[Table("action_event")]
public sealed partial class ActionEventTable : TableBase
{
    [Column(Whole = true)] public ActionEventParam[] ActionEventList;

    public sealed partial class ActionEventParam : TableRecord
    {
        /// <summary>Counted from 0 at the start of the cast, 30 a second.</summary>
        public int ActionFrame;
        /// <summary>A <see cref="SkillActionFrameEventType"/>.</summary>
        public int EventType;
        /// <summary>The text of a JSON object, and its fields in their order.</summary>
        [Column(AnyText = true)] public string? Params;
        [Column(FileOnly = true)] public FrameEventParam[] FrameEParams;

        public override void Parse(JsonValue value)
        {
            ParseColumns(value);
            FrameEParams = [.. Bundle.Record(JsonText.Read(Params!, "Params")).Pairs.Select(pair => new FrameEventParam
            {
                name = pair.Key,
                nValue = pair.Value.Kind == JsonKind.Int ? pair.Value.Long() : pair.Value.IsNumber ? (long)pair.Value.Real() : 0,
                sValue = pair.Value.Kind == JsonKind.Text ? pair.Value.Text() : null,
            })];
        }
    }
}

/// <summary>A named number or text of a frame event. The file keeps 32 bits of the number.</summary>
public sealed partial class FrameEventParam : TableRecord
{
    public string? name;
    public long nValue { get; set; }
    public string? sValue;

    public override void Deserialize(TableReader stream) => (name, nValue, sValue) = (stream.Text(), stream.Int(), stream.Text());
    public override void Serialize(TableWriter stream)
    {
        stream.Text(name);
        stream.Int((int)nValue);
        stream.Text(sValue);
    }
}
