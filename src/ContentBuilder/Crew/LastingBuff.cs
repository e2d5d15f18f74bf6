namespace Velmora.ContentBuilder;

/// <summary>A buff that somebody brings into a fight and keeps to its end.</summary>
static class LastingBuff
{
    const int wholeFight = 600_000;

    /// <param name="target">Whom it helps: 0 only himself.</param>
    internal static JsonValue Row(string name, int target = 0) => new()
    {
        ["Name"] = name, ["Description"] = "", ["BuffTarget"] = target, ["BuffTime"] = wholeFight, ["BuffTimeDe"] = 0,
        ["AvilablePeriod"] = 0, ["EffectID"] = 0, ["Limitation"] = "", ["Rate"] = 0, ["FollowSkill"] = 0, ["BuffFunctionType"] = 0,
        ["SortValue"] = 0, ["SelectTargetRule"] = JsonValue.List(), ["FilterTargetRule"] = JsonValue.List(),
    };

    /// <summary>What it does, by numbers of functions and in 1/10000.</summary>
    internal static JsonValue Does(IEnumerable<(int Function, int Value)> changes) =>
        JsonValue.ListOf(changes.Select(change => new JsonValue
    {
        ["BuffFuctionType"] = change.Function, ["Value"] = change.Value, ["Description"] = "", ["AddPercent"] = 0,
    }));
}
