namespace Velmora.Game;

/// <summary>The records of the last fights that a player has seen, so that he can report one that went wrong.</summary>
static class KeptFights
{
    const int most = 10;

    static string Folder => Path.Combine(World.Current.Platform.Folders.Saved, "fights");

    /// <summary>The newest first.</summary>
    internal static string[] All =>
        Directory.Exists(Folder) ? [.. Directory.GetFiles(Folder, "*.json").OrderDescending(StringComparer.Ordinal)] : [];

    internal static void Keep(LogicBattleRecorder record)
    {
        // The benches would push out those of the players.
        if (Workshop.IsOpen) return;
        try
        {
            var name = $"{TimeSync.LocalDateTime:yyyy-MM-dd HH.mm.ss} {record.StartInfo.DungeonId}.json";
            Disk.Write(Path.Combine(Folder, name), record.ToJson().ToString());
            foreach (var old in All.Skip(most)) Disk.Delete(old);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Journal.Warn($"A fight isn't kept: {problem.Message}");
        }
    }
}
