namespace Velmora.Game;

/// <summary>One attack of a skill: what it reaches, how it strikes and how it looks.</summary>
public sealed class SkillActionAttackInfo
{
    /// <summary>Whose attack it is.</summary>
    public BaseSkill skill { get; private set; } = null!;
    /// <summary>It has been counted as a link of a combo.</summary>
    public bool hasCombo;

    /// <summary>Above 0 it fires that bullet instead of striking at once.</summary>
    public readonly int bulletID;
    public readonly int buffID, hitType;
    /// <summary>Below 0 it heals.</summary>
    public readonly float damagePercent;
    /// <summary>0 leaves it to the caster.</summary>
    public readonly float hitrate;

    // Where: length, height and width of a box, and its offset ahead and up
    public readonly SkillRangeType rangeType;
    public readonly float rangeX, rangeY, rangeZ, rangeOffsetX, rangeOffsetY;
    public readonly bool normalizeRangeDir, reselectTarget;

    // How often: steps between attacks and between targets, seconds between blows
    public readonly int repeatCount, repeatIntervalFrame, targetInterval, multiHitCount;
    public readonly float multiHitIntervalTime;

    // What becomes of the target
    public readonly float targetMoveUp, targetMoveBack, targetMoveTime, stiffTime, hoverTime;
    public readonly int breakLevel;

    // How it looks and sounds
    public readonly int hitEffect;
    public readonly string hitSound;
    public readonly float shaketime, shakex, shakey, shakez, shakeCycle, timescale, timescaletime, timescalefadein, timescalefadeout,
        behitCameraWeight, cameraWeight;

    public SkillActionAttackInfo(SkillActionFrameEvent from)
    {
        (bulletID, buffID, hitType, damagePercent, hitrate) =
            (Whole("bulletid"), Whole("buffid"), Whole("hittype"), Whole("damage") / 10000f, Part("hitrate", 10000));
        (rangeType, rangeX, rangeY, rangeZ) = ((SkillRangeType)Whole("rt"), Part("rx", 100), Part("ry", 100), Part("rz", 100));
        if (rangeX <= 0) rangeX = 0.01f;
        if (rangeY <= 0) rangeY = 0.01f;
        if (rangeZ == 0) rangeZ = 20;
        (rangeOffsetX, rangeOffsetY) = (Part("roffsetx", 100), Part("roffsety", 100));
        (normalizeRangeDir, reselectTarget) = (Whole("normalizerange") == 1, Whole("reselecttarget") == 1);
        (repeatCount, repeatIntervalFrame, targetInterval) = (Whole("repeatcount"), Whole("repeatinterval"), Whole("targetinterval"));
        (multiHitCount, multiHitIntervalTime) = (Whole("multihit") is not 0 and var blows ? blows : 1, Part("multihitinterval", 1000));
        // Given as height and distance, kept as the speeds that lead there.
        (targetMoveUp, targetMoveBack) = (Speed(Part("fly", 100), 20), Speed(Part("back", 100), 40));
        targetMoveTime = Part("movetime", 1000) is not 0 and var time ? time : 0.2f;
        (stiffTime, hoverTime, breakLevel) = (Part("stiff", 1000), Part("hovertime", 1000), Whole("breaklevel"));
        (hitEffect, hitSound) = (Whole("hiteffect"), from.GetStr("hitsound"));
        (shaketime, shakex, shakey, shakez, shakeCycle) =
            (Part("shaketime", 1000), Part("shakex", 100), Part("shakey", 100), Part("shakez", 100), Part("shakecycle", 1000));
        (timescale, timescaletime, timescalefadein, timescalefadeout) =
            (Part("timescale", 10000), Part("timescaletime", 1000), Part("timescalefadein", 10000), Part("timescalefadeout", 10000));
        (behitCameraWeight, cameraWeight) = (Whole("behitcameraweight"), Whole("cameraweight"));

        int Whole(string name) => (int)from.GetN(name);
        float Part(string name, float unit) => from.GetN(name) / unit;
        static float Speed(float way, float force) => MathF.Sign(way) * MathF.Sqrt(MathF.Abs(way) * force);
    }

    internal SkillActionAttackInfo For(BaseSkill skill)
    {
        var own = (SkillActionAttackInfo)MemberwiseClone();
        own.skill = skill;
        return own;
    }

    /// <summary>How hard it interrupts: from 0, better skills start higher.</summary>
    public int HitLevel => breakLevel != 0 ? breakLevel : (SkillType)skill.SkillTypeID switch
    {
        SkillType.Attack1 or SkillType.Attack2 => Push,
        SkillType.Auto1 or SkillType.Auto2 => Push + 1,
        SkillType.Advance => Push + 5,
        SkillType.Ultra => Push + 10,
        _ => 0,
    };
    int Push => MathF.Abs(targetMoveUp) > 0.00001f ? 2 : MathF.Abs(targetMoveBack) > 0.00001f ? 1 : 0;
}
