namespace Velmora.Game;

// The triggers of the maps, read once and dropped with the other files.
partial class DataMgr
{
    public Dictionary<string, BattleTriggers> triggers_map { get; } = [];

    public BattleTriggers GetBattleTriggers(string name)
    {
        if (name.Length == 0) return BattleTriggers.None;
        lock (triggers_map)
        {
            if (triggers_map.TryGetValue(name, out var known)) return known;
            if (ResMgr.Instance?.LoadTextAsset("triggers", name + ".bytes") is not { } file) return BattleTriggers.None;
            try { return triggers_map[name] = BattleTriggers.Read(JsonText.Read(file.Bytes, name)); }
            catch (JsonException problem) { Log.E("The triggers of a map are left out: {0}", problem.Message); }
            return BattleTriggers.None;
        }
    }
}
