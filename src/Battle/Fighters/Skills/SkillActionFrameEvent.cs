using System.Text;

namespace Velmora.Game;

/// <summary>Something that a skill does at one step of its course, counted from 0.</summary>
public sealed class SkillActionFrameEvent : IComparable<SkillActionFrameEvent>
{
    SkillActionAttackInfo? attack;

    public string name = "";
    public readonly int skillid;
    public int actionFrame;
    public SkillActionFrameEventType eventType;
    public FrameEventParam[] paramerters = [];

    public SkillActionFrameEvent(int skillid) => this.skillid = skillid;
    public SkillActionFrameEvent(int skillid, ActionEventTable.ActionEventParam row) : this(skillid)
    {
        (actionFrame, eventType, paramerters) = (row.ActionFrame, (SkillActionFrameEventType)row.EventType, row.FrameEParams);
        name = $"{row.ActionFrame},{row.EventType} : {row.Params}";
    }

    public int ParamCount => paramerters.Length;
    FrameEventParam? Param(string name) =>
        name.Length == 0 ? paramerters.FirstOrDefault() : Array.Find(paramerters, entry => entry.name == name);

    /// <summary>0 when there is none. Without a name it is the first one.</summary>
    public long GetN(string name) => Param(name)?.nValue ?? 0;
    public long GetN(int idx) => paramerters.ElementAtOrDefault(idx)?.nValue ?? 0;
    public bool Is(string name) => GetN(name) != 0;
    public string GetStr(string name) => Param(name)?.sValue ?? "";
    public string GetStr(int idx) => paramerters.ElementAtOrDefault(idx)?.sValue ?? "";

    internal void SetN(string name, long value) { if (name.Length > 0) (Param(name) ?? Add(name)).nValue = value; }
    internal void SetStr(string name, string value) { if (name.Length > 0) (Param(name) ?? Add(name)).sValue = value; }
    internal void AddParam(FrameEventParam param) => paramerters = [.. paramerters, param];
    FrameEventParam Add(string name)
    {
        var param = new FrameEventParam { name = name };
        AddParam(param);
        return param;
    }

    /// <summary>An attack for one fighter in one battle: it keeps what happens to it.</summary>
    public SkillActionAttackInfo CreateAttackInfo(BaseSkill skill) => (attack ??= new(this)).For(skill);
    public SkillActionMoveInfo CreateMoveInfo() => new(this);
    public SkillActionCameraInfo CreateCameraInfo() => new(this);

    public int CompareTo(SkillActionFrameEvent? other) => actionFrame.CompareTo(other?.actionFrame ?? 0);

    public override string ToString()
    {
        var text = new StringBuilder();
        var named = paramerters is [{ name.Length: > 0 } first, ..] && first.name != first.sValue;
        foreach (var param in paramerters)
        {
            var value = param.nValue != 0 ? param.nValue.ToString() : param.sValue is { Length: > 0 } words ? $"\"{words}\"" : null;
            if (value is null) continue;
            if (text.Length > 0) text.Append(',');
            if (named) text.Append('"').Append(param.name).Append("\":");
            text.Append(value);
        }
        return $"{actionFrame},{(int)eventType} : {{{text}}}";
    }
}

/// <summary>How a skill moves its caster: after the target, beside it, or by itself. Offsets go ahead and up.</summary>
public readonly record struct SkillActionMoveInfo(float speed, float time, float selfOffsetX, float selfOffsetY, float targetOffsetX,
    float targetOffsetY, float followOffsetX, float followOffsetY)
{
    public SkillActionMoveInfo(SkillActionFrameEvent from) : this(from.GetN("speed") / 100f, from.GetN("time") / 1000f,
        from.GetN("selfx") / 100f, from.GetN("selfy") / 100f, from.GetN("targetx") / 100f, from.GetN("targety") / 100f,
        from.GetN("followx") / 100f, from.GetN("followy") / 100f) { }
}

/// <summary>How the camera looks at a skill.</summary>
public readonly record struct SkillActionCameraInfo(float time, int looktype, float lookoffsetx, float lookoffsety, float offsetx,
    float offsety, float distance, float fov, float followSpeedRate, int moveMode)
{
    public SkillActionCameraInfo(SkillActionFrameEvent from) : this(from.GetN("time") / 1000f, (int)from.GetN("looktype"),
        from.GetN("lookoffsetx") / 100f, from.GetN("lookoffsety") / 100f, from.GetN("offsetx") / 100f, from.GetN("offsety") / 100f,
        from.GetN("distance") / 100f,
        from.GetN("fov"), from.GetN("speedrate"), (int)from.GetN("movemode")) { }
}
