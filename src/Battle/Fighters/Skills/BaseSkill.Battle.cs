namespace Velmora.Game;

/// <summary>
/// The slots of skills: two plain attacks, two that come by themselves, the one that the player gives, and the ultimate one.
/// </summary>
public enum SkillType { Attack1, Attack2, Auto1, Auto2, Advance, Ultra, TypeCount }

// What a battle knows of a skill.
partial class BaseSkill
{
    SkillActionFrameEvent[]? events;
    SkillActionFrameEvent[]? tempEvents;
    SkillLockManager.SkillMutexLockData[]? locks;

    SkillType Slot => (SkillType)SkillTypeID;
    public bool IsNormalAttack => Slot is SkillType.Attack1 or SkillType.Attack2;
    public bool IsAutoSkill => Slot is SkillType.Auto1 or SkillType.Auto2;
    public bool IsManualSkill => Slot is SkillType.Advance or SkillType.Ultra;
    /// <summary>Starts once, by itself, when the fight begins.</summary>
    public bool IsPassiveSkill => SkillAttributeData is { initCd: 0, cd: > 1000 };
    /// <summary>Its place among the skills that are unlocked; -1 for those that always are.</summary>
    public int SkillSeq => Slot switch
    {
        SkillType.Advance => 0,
        SkillType.Auto1 => 1,
        SkillType.Auto2 => 2,
        SkillType.Ultra => 3,
        _ => -1,
    };
    // What a start takes. The costs in the tables only say what must be there.
    public int ManaCost => Slot == SkillType.Advance ? 1000 : 0;
    public int RageCost => Slot == SkillType.Ultra ? 3000 : 0;

    public float GetBuffRate(BuffData buff) => buff.rate == 0 ? 1 : buff.rate * (SkillAttributeData.buffRateGrow * (Level - 1) + 1);

    /// <summary>The timeline. Events of one frame keep the order of the table.</summary>
    public SkillActionFrameEvent[] ActionFrameEvents => tempEvents ?? (events ??= LoadEventsData());
    internal void SetFrameEvents(SkillActionFrameEvent[] events) => this.events = events;
    /// <summary>Replaces the timeline until it is set to null again.</summary>
    internal void SetTempFrameEvents(SkillActionFrameEvent[]? events) => tempEvents = events;
    public void ResortEvents() => events = [.. (events ?? LoadEventsData()).OrderBy(entry => entry.actionFrame)];
    /// <summary>After a change of numbers their names tell them again.</summary>
    internal void UpdateEventNames() { foreach (var entry in ActionFrameEvents) entry.name = entry.ToString(); }

    /// <summary>Blows that come later, counted in steps, can be seen coming, and stopped.</summary>
    const int soon = 36;
    /// <summary>The first blow, if it can be seen coming.</summary>
    public SkillActionFrameEvent? HeavyBlow => ActionFrameEvents.FirstOrDefault(
        what => what.eventType == SkillActionFrameEventType.FE_Attack) is { actionFrame: > soon } blow ? blow : null;

    SkillActionFrameEvent[] LoadEventsData() => DataTableMgr.Instance.GetActionEventTable(Id) is not { } row ? []
        : [.. row.ActionEventList.Select(entry => new SkillActionFrameEvent(Id, entry)).OrderBy(entry => entry.actionFrame)];

    public SkillLockManager.SkillMutexLockData[] SkillLocks => locks ??= GetSkillLocks();

    SkillLockManager.SkillMutexLockData[] GetSkillLocks()
    {
        if (SkillAttributeData.skillLock.Length == 0)
        {
            var times = BattleConfig.Instance.castSkillOption;
            var level = SkillLockManager.GetLockLevelBySkillType(SkillTypeID);
            return [new(Slot == SkillType.Ultra ? 1 : 0, level, Slot > SkillType.Ultra ? 0 : level switch
            {
                0 => times.defaultSkillTypeLevelLockTime0, 1 => times.defaultSkillTypeLevelLockTime1,
                2 => times.defaultSkillTypeLevelLockTime2, _ => times.defaultSkillTypeLevelLockTime3,
            })];
        }
        // [[level, type, milliseconds], …]; a wrong entry costs only itself.
        var found = new List<SkillLockManager.SkillMutexLockData>();
        if (!JsonText.TryRead(SkillAttributeData.skillLock, out var entries)) Journal.Error($"The locks of skill {Id} cannot be read");
        foreach (var entry in entries is { Kind: JsonKind.List } ? entries.Elements() : [])
        {
            try
            {
                var (level, type, time) = (entry.Int(0), entry.Int(1), entry.Int(2));
                found.Add(level is >= 0 and < SkillLockManager.levels ? new(type, level, time * 0.001f)
                    : throw new JsonException($"there is no level {level}"));
            }
            catch (JsonException problem) { Journal.Error($"A lock of skill {Id} is wrong: {problem.Message}"); }
        }
        return [.. found];
    }
}
