namespace Velmora.Game;

// The triggers of the maps, dropped with the other files.
partial class DataMgr
{
    public Dictionary<string, BattleTriggers> triggers_map { get; } = [];

    /// <summary>Simulations may ask from other threads.</summary>
    public BattleTriggers GetBattleTriggers(string name)
    {
        lock (triggers_map)
        {
            if (triggers_map.TryGetValue(name, out var known)) return known;
            try { if (TryRead(name, missing: false) is { } file) return triggers_map[name] = BattleTriggers.Read(file); }
            catch (JsonException problem) { Log.E("The triggers of a map are left out: {0}", problem.Message); }
            return BattleTriggers.None;
        }
    }
}
