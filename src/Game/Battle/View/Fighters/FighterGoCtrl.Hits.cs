namespace Velmora.Game;

/// <summary>The data of a hurt, for the numbers that fly up.</summary>
/// <param name="mHurtByType">The slot of the skill; -1 for a buff.</param>
public readonly record struct UIEventParamFighterHurt(Fighter mFighter, int mHurtVal, bool mIsCrit, int mHurtByType,
    UIFixWordInfo? mFixWordInfo)
{
    public FlywordType FlyType => mHurtByType < 0 ? FlywordType.Dot : (mIsCrit, mHurtByType < (int)SkillType.Advance) switch
    {
        (true, true) => FlywordType.AttackCrit,
        (true, false) => FlywordType.SkillCrit,
        (false, true) => FlywordType.AttackHurt,
        _ => FlywordType.SkillHurt,
    };
}

/// <summary>Pins a number to a place of the screen, with some room for chance.</summary>
public sealed record UIFixWordInfo(int x, int y, int randomX, int randomY);

// Hits and skills as they are seen and heard.
partial class FighterGoCtrl
{
    const string no_hit_sound = "none";

    bool secondHitEffect;
    internal double? LastHit { get; private set; }

    internal void OnBeHit(SkillHitFighterInfo hit)
    {
        // A healer's ultimate reaches him in another way.
        if (hit is { IsImmunity: true, IsDamage: false } && hit.Caster == Fighter) return;
        if (hit.IsImmunity) { Raise(EID_FIGHTER_IMMUNITY); return; }
        if (hit.IsDodge) { Raise(EID_FIGHTER_DODGE); return; }
        if (hit.Damage < 0) Raise(EID_FIGHTER_HEAL, Fighter, -QivHelper.Round(hit.Damage));
        if (hit.Damage <= 0) return;

        LastHit = Clock.Now;
        Feel(hit);
        var attack = hit.AttackInfo;
        DoBeHitEffect(attack.hitEffect, hit.Caster);
        DoBeHitSound(attack.hitSound, attack.bulletID > 0);
        if (avatar is not null)
        {
            DoBeHitColor(avatar);
            if (AvatarController.Of(avatar).EnableAttackShake) DoBeHitShake(avatar);
        }
        var place = hit.FixHurtWordEvent is { } fix
            ? new UIFixWordInfo((int)fix.GetN("x"), (int)fix.GetN("y"), (int)fix.GetN("randomx"), (int)fix.GetN("randomy")) : null;
        EventMgr.Raise(EID_FIGHTER_HURT,
            new UIEventParamFighterHurt(Fighter, QivHelper.Round(hit.Damage), hit.IsCrit, hit.Skill.SkillTypeID, place));
        if (hit.Absorb > 0 && !hit.Caster.IsDisposed) Raise(EID_FIGHTER_HEAL, hit.Caster, QivHelper.Round(hit.Absorb));
        if (!hit.IsCombo) return;
        if (hit.Caster.TeamSide == 0) Battle.ComboMgr.HitCount++; else Battle.ComboMgr.RightHitCount++;
    }

    /// <summary>Two usual effects take turns where the attack has none of its own.</summary>
    void DoBeHitEffect(int effect, Fighter caster)
    {
        if (effect == 0)
        {
            effect = (int)(secondHitEffect ? CommonEffectID.CommonEffectID_CommonBeHurt2 : CommonEffectID.CommonEffectID_CommonBeHurt1);
            secondHitEffect = !secondHitEffect;
        }
        EffectManager.Instance.PlayEffect(effect, caster, Fighter);
    }

    static void DoBeHitSound(string sound, bool byBullet)
    {
        if (sound == no_hit_sound || MusicMgr.Instance is not { } music) return;
        var config = BattleConfig.Instance;
        foreach (var name in (sound.Length > 0 ? sound : byBullet ? config.common_bullet_hit_sound : config.common_knife_hit_sound)
            .Split(',')) music.PlaySound(name);
    }

    void DoBeHitColor(Node avatar)
    {
        var (flash, config) = (avatar.Need<BeHitColorChange>(), BattleConfig.Instance);
        flash.Enabled = false;
        (flash.color, flash.time) = Fighter.IsGround ? (config.behitColor, config.behitMeterialTime)
            : (config.onSkyColor, config.behitMeterialTime * 2);
        flash.Enabled = true;
    }

    void DoBeHitShake(Node avatar)
    {
        if (avatar.Get<Shake>() is { } known) { known.Enabled = false; known.Enabled = true; return; }
        var config = BattleConfig.Instance;
        avatar.Add(new Shake
        {
            positionShake = new(0, 0, -config.behitShakeValue), cycleTime = config.shakeCycleTime, cycleCount = 1, unscaleTime = true,
            autoDisable = true, bothDir = false,
        });
    }

    /// <summary>Shakes him the other way than a hit does.</summary>
    [Scripted]
    public void BeHitShake()
    {
        if (Model?.Need<Shake>() is not { } shake) return;
        var config = BattleConfig.Instance;
        (shake.positionShake, shake.cycleTime, shake.cycleCount, shake.autoDisable) =
            (new(0, 0, config.behitShakeValue), config.shakeCycleTime, 1, true);
        shake.Restart();
    }

    internal void OnBuffHurt(int damage)
    {
        if (damage < 1) Raise(EID_FIGHTER_HEAL, Fighter, -damage);
        else EventMgr.Raise(EID_FIGHTER_HURT, new UIEventParamFighterHurt(Fighter, damage, false, -1, null));
    }

    internal void OnEnterSkill(BaseSkill skill)
    {
        var option = BattleConfig.Instance.castSkillOption;
        if (skill.SkillTypeID == (int)SkillType.Advance)
            Stage(option.manualSkillStartEffect, option.manualSkillFighterScale, option.manualSkillFighterScaleTime,
                option.manualSkillFighterScaleFadeinTime, option.manualSkillFighterScaleFadeoutTime);
        else if (skill.SkillTypeID == (int)SkillType.Ultra)
            Stage(option.ultraSkillStartEffect, option.ultraSkillFighterScale, option.ultraSkillFighterScaleTime,
                option.ultraSkillFighterScaleFadeinTime, option.ultraSkillFighterScaleFadeoutTime);
        StartLifting(skill);
        StepUp(skill);
        Raise(EID_BATTLE_NEW_ENTER_SKILL, Fighter, skill);
    }

    /// <summary>He grows, and the others hold their breath.</summary>
    void Stage(int effect, float scale, float time, float fadein, float fadeout)
    {
        if (effect > 0) EffectManager.Instance.PlayEffect(effect, Fighter, Fighter, ignoreTimescale: true);
        if (fadein <= 0 && fadeout <= 0) return;
        StartScale(fadein, scale, time, fadeout);
        if (fadein + time + fadeout > 0) ScaleTimeInfo.Instance.Start(0, fadein + time + fadeout, 0, 0, canInterrupt: false);
    }

    internal void OnLeaveSkill(BaseSkill skill)
    {
        avatar.IfAlive()?.Get<SwitchNode>()?.Enabled = false;
        Node.Get<FullScreenSkillEffect>()?.Enabled = false;
        EndSkill();
        Raise(EID_BATTLE_NEW_LEAVE_SKILL, Fighter, skill);
    }

    public void StartScale(float intime, float scale, float time, float outtime)
    {
        var grown = Node.Need<FighterScaleInfo>();
        grown.Enabled = false;
        (grown.fadeInTime, grown.scaleValue, grown.continueTime, grown.fadeOutTime, grown.Enabled) = (intime, scale, time, outtime, true);
    }

    public void SwitchNode(string childNodeName, int frameCount, bool show)
    {
        if (avatar.IfAlive() is not { } model) return;
        var switches = model.Need<SwitchNode>();
        switches.Enabled = true;
        switches.Swith(childNodeName, frameCount, show, usePath: true);
    }
}
