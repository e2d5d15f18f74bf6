namespace Velmora.Game;

/// <summary>The movements of a skill one after the other, as older tables tell them.</summary>
public sealed class ActionData
{
    public ActionData(int actionGroupId)
    {
        if (DataTableMgr.Instance.GetRoleSkillActionTable(actionGroupId)?.SkillActions is not { Length: > 0 } steps) return;
        ActionID = actionGroupId;
        if (steps.Any(step => step.param2 is not [_, _, ..])) Journal.Error($"A movement of group {actionGroupId} lacks its frames");
        else Actions = [.. steps.OrderBy(step => step.param0).Select(step => new ActionAtomicData(actionGroupId, step))];
    }

    /// <summary>0 where no table knows the group.</summary>
    public int ActionID { get; }
    public IReadOnlyList<ActionAtomicData> Actions { get; } = [];
}

public sealed class ActionAtomicData(int actionId, RoleSkillActionTable.stRoleSkillActItem step)
{
    public int actionId { get; } = actionId;
    public int sequence => step.param0;
    public int animationId => step.param1;
    // In frames
    public int animStart => step.param2[0];
    public int animEnd => step.param2[1];
    public int realFrameCount => step.param5;
}
