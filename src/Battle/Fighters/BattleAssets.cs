namespace Velmora.Game;

/// <summary>What a battle may show and play, each thing once, for whoever loads it before the fight.</summary>
public sealed class BattleAssets
{
    readonly OrderedDictionary<string, bool> sounds = [], models = [], cameraClips = [], templates = [];
    readonly OrderedDictionary<int, bool> effects = [], bullets = [], buffs = [];

    public IEnumerable<string> Sounds => sounds.Keys;
    /// <summary>Models of monsters.</summary>
    public IEnumerable<string> Models => models.Keys;
    public IEnumerable<string> CameraClips => cameraClips.Keys;
    /// <summary>What bullets look like.</summary>
    public IEnumerable<string> Templates => templates.Keys;
    public IEnumerable<int> Effects => effects.Keys;

    static void Add(OrderedDictionary<string, bool> to, string? name) { if (!string.IsNullOrEmpty(name)) to.TryAdd(name, true); }
    void AddEffect(long id) { if (id > 0) effects.TryAdd((int)id, true); }

    public void Add(Fighter fighter)
    {
        var actor = fighter.Actor;
        foreach (var buff in actor.StartBuffs) AddBuff(buff.Id);
        foreach (var skill in fighter.Skills) if (skill is { IsEnabled: true } && actor.IsSkillUnLocked(skill.SkillSeq)) Add(skill);
    }

    public void Add(BaseSkill skill)
    {
        foreach (var what in skill.ActionFrameEvents)
            switch (what.eventType)
            {
                case SkillActionFrameEventType.FE_PlaySound: foreach (var sound in what.paramerters) Add(sounds, sound.sValue); break;
                case SkillActionFrameEventType.FE_PlayEffect or SkillActionFrameEventType.FE_PlayUnscaleTimeEffect:
                    foreach (var effect in what.paramerters) AddEffect(effect.nValue); break;
                case SkillActionFrameEventType.FE_PlayEffectEx: AddEffect(what.GetN("effect")); break;
                case SkillActionFrameEventType.FE_Buff: foreach (var buff in what.paramerters) AddBuff((int)buff.nValue); break;
                case SkillActionFrameEventType.FE_PlayPrefab: Add(models, what.GetStr("prefabname")); break;
                case SkillActionFrameEventType.FE_UseCameraAction when what.GetN("type") == 0:
                    Add(cameraClips, what.GetStr("name")); break;
                case SkillActionFrameEventType.FE_Attack:
                    var attack = what.CreateAttackInfo(skill);
                    AddBullet(attack.bulletID);
                    AddEffect(attack.hitEffect);
                    Add(sounds, attack.hitSound);
                    AddBuff(attack.buffID);
                    break;
            }
    }

    void AddBullet(int id)
    {
        if (id <= 0 || !bullets.TryAdd(id, true)) return;
        var bullet = SecondActorData.Of(id);
        Add(templates, bullet.effect);
        Add(sounds, bullet.sound);
        AddEffect(bullet.festroyEffectId);
    }

    /// <summary>With those that it casts.</summary>
    void AddBuff(int id)
    {
        if (id <= 0 || !buffs.TryAdd(id, true) || BuffData.Of(id) is not { } buff) return;
        AddEffect(buff.effectID);
        foreach (var function in buff.buffFunctions) if (BattleBuffDataMgr.IsBuffTrigger(function.functionType)) AddBuff(function.value);
    }
}
