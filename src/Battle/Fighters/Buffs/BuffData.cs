using System.Collections.Concurrent;

namespace Velmora.Game;

public readonly record struct BuffFunction(Buff_Function_Type functionType, int value, float addPercent);
public readonly record struct BuffLimitation(Buff_Limitation limitType, int value);

/// <summary>What a buff is and does. One object serves all fighters of all battles, so nobody changes it.</summary>
public sealed class BuffData
{
    static readonly FromTables<ConcurrentDictionary<int, BuffData>> known = new(_ => []);

    /// <summary>0 when there is no such buff.</summary>
    public readonly int buffID;
    public readonly string buffName = "", buffDescription = "";
    /// <summary>In milliseconds.</summary>
    public readonly int maxContinueTime;
    /// <summary>Shown on its carrier; 0 for none.</summary>
    public readonly int effectID;
    public readonly BuffFunction[] buffFunctions = [];
    public readonly Target_Team_Type buffTarget;
    public readonly Buff_Available_Period availablePeriod;
    /// <summary>All must hold, or it has no effect.</summary>
    public readonly BuffLimitation[] limitations = [];
    /// <summary>The chance to land, or to trigger.</summary>
    public readonly float rate;
    /// <summary>It goes to the target of the caster's skill.</summary>
    public readonly bool followSkill;
    public readonly int[] filterRules = [], selectRules = [];
    public readonly int buffType;
    public readonly int sortValue;
    /// <summary>Buffs that are cast when it ends.</summary>
    public readonly int[] stopTriggerBuffs = [];
    /// <summary>Of these at most one, by its chance in 1/10000.</summary>
    public readonly (int Buff, int Rate)[] stopTriggerRandomBuffs = [];
    /// <summary>Those buffs don't grow with what has cast this one.</summary>
    public readonly bool disableTriggerBuffAdd;
    /// <summary>The share of the damage that heals its caster.</summary>
    public readonly float absorbMulti = 1;

    /// <summary>None when there is no such buff.</summary>
    public static BuffData? Of(int id) => known.Value.GetOrAdd(id, static id => new(id)) is { buffID: > 0 } buff ? buff : null;

    public BuffData(int id)
    {
        var tables = DataTableMgr.Instance;
        if (tables.GetRoleBuffTable(id) is not { } row) { Journal.Error($"buff id {id} not found data!"); return; }
        (buffID, buffName, buffDescription, maxContinueTime, effectID) =
            (id, row.Name ?? "", row.Description ?? "", row.BuffTime, row.EffectID);
        (buffTarget, availablePeriod) = ((Target_Team_Type)row.BuffTarget, (Buff_Available_Period)row.AvilablePeriod);
        (rate, followSkill, filterRules, selectRules) = (row.Rate / 10000f, row.FollowSkill, row.FilterTargetRule, row.SelectTargetRule);
        (buffType, sortValue, limitations) = (row.BuffType, row.SortValue, ReadLimitations(row.Limitation));
        buffFunctions = [.. tables.GetRoleBuffFunTable(id)?.data.Select(
            entry => new BuffFunction((Buff_Function_Type)entry.BuffFuctionType, entry.Value, entry.AddPercent / 10000f)) ?? []];

        if (tables.GetRoleBuffExtraTable(id)?.Extra is not { Length: > 0 } text) return;
        try
        {
            var extra = JsonText.Read(text);
            disableTriggerBuffAdd = extra["disable_trigger_buff_add"] is { IsNumber: true } off && off.Int() == 1;
            if (extra.Has("stop_trigger_buff"))
            {
                var buffs = extra["stop_trigger_buff"].Elements();
                stopTriggerBuffs = [.. buffs.Where(entry => entry.Kind != JsonKind.List).Select(entry => entry.Int())];
                stopTriggerRandomBuffs =
                    [.. buffs.Where(entry => entry.Kind == JsonKind.List).Select(entry => (entry.Int(0), entry.Int(1)))];
            }
            if (extra.Has("absorb_multi")) absorbMulti = extra.Int("absorb_multi");
        }
        catch (JsonException problem) { Journal.Exception(problem, $"Buff {id} is wrong"); }
    }

    /// <summary>One that cannot be read limits nothing.</summary>
    BuffLimitation[] ReadLimitations(string? text)
    {
        if (string.IsNullOrEmpty(text)) return [];
        try
        {
            var limits = JsonText.Read(text);
            return limits.Kind != JsonKind.Map ? []
                : [.. limits.Pairs.Select(pair => new BuffLimitation((Buff_Limitation)int.Parse(pair.Key), (int)pair.Value.Real()))];
        }
        catch (Exception problem) when (problem is JsonException or FormatException or OverflowException)
        {
            Journal.Error($"The limitation of buff {buffID} is wrong: {problem.Message}");
            return [];
        }
    }

    public bool Has(Buff_Function_Type function)
    {
        foreach (var entry in buffFunctions) if (entry.functionType == function) return true;
        return false;
    }
}

/// <summary>Classes of buffs, which removal and immunity name by numbers from 201 on.</summary>
public static class BattleBuffDataMgr
{
    public const int negative_buff_class_id = 201, positive_buff_class_id = 202, negative_buff_class_1_id = 203,
        dot_hurt_buff_class_id = 204;

    public static bool IsMatchType(int typevalue, int classifyValue) => classifyValue switch
    {
        negative_buff_class_id => typevalue is >= 1 and <= 100,
        positive_buff_class_id => typevalue is >= 101 and <= 200,
        negative_buff_class_1_id => typevalue is 1 or 2 or 3 or 4 or 11,
        dot_hurt_buff_class_id => typevalue is 1 or 2,
        _ => false,
    };

    /// <summary>Its value is a buff to cast.</summary>
    public static bool IsBuffTrigger(Buff_Function_Type function) =>
        function is Buff_Function_Type.CastBuff_After_Dead or Buff_Function_Type.Attack_Random_Trigger
            or Buff_Function_Type.BeHit_Random_Trigger;
}
