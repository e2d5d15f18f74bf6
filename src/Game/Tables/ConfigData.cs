using System.Collections;
using Velmora.Wire;

namespace Velmora.Game;

/// <summary>
/// The road of the design tables into the store: the shipped file, then what was kept of the current server's own tables,
/// then what that server sends. Tables of the shipped file are never replaced by a server. One table is read in each frame.
/// </summary>
[Scripted]
public sealed partial class ConfigData
{
    internal const string sysTblName = "systable";
    const string dynamicTblName = "dynamic_systable", versionName = "sysnconfigversion", none = "0";

    static ConfigData() => DataTableMgr.LocalTime = () => TimeSync.LocalDateTime;

    static ConfigData? instance;
    public static ConfigData Instance => instance ??= new();

    /// <summary>The current game server; its tables have a folder of this name.</summary>
    public string? ServerName { get; set; }
    /// <summary>No table of the last file was unreadable.</summary>
    public bool Valid { get; private set; } = true;
    public bool LoadedLoacalSys { get; private set; }

    static DataTableMgr Store => DataTableMgr.Instance;

    /// <summary>Where the copy of the shipped file is damaged, or a full disk has no room for one, the file itself is read.</summary>
    public IEnumerator LoadLocalSysConfigTable()
    {
        var path = Path.Combine(Platform.PatchPath, "sysconfig", sysTblName);
        var file = File.Exists(path) ? File.ReadAllBytes(path) : null;
        if (file is not null && TableFile.Damage(file) is { } damage)
        {
            Log.e(damage == "" ? "读取动态配置文件失败" : "本地文件被修改:" + damage);
            LoadedLoacalSys |= damage == "";
            WriteSysConfigMD5(none);
            // The next start copies it again.
            Disk.Clear(path);
            file = null;
        }
        var shipped = Path.Combine(Platform.BaseAssetBundleUrl, Mapping.Tables);
        if (file is null && File.Exists(shipped)) file = File.ReadAllBytes(shipped);
        if (file is not null && TableFile.Damage(file) is null) yield return ParseDataTable(file, TableFile.md5Len, common: true);
        // What a newer server has sent may have columns that this program doesn't know. Its own tables are whole.
        if (!Valid && File.Exists(shipped)) yield return ParseDataTable(File.ReadAllBytes(shipped), TableFile.md5Len, common: true);
    }

    public IEnumerator LoadLocalServerDynamicTable()
    {
        var path = ServerFile(ServerName, dynamicTblName);
        var file = path is not null && File.Exists(path) ? File.ReadAllBytes(path) : null;
        var damage = file is null ? null : TableFile.Damage(file);
        // Without these tables the server must send them all, whatever version was noted.
        if (file is null || damage is not null) WriteSysConfigMD5(none);
        if (damage == "") Log.SE("读取动态配置文件失败");
        else if (damage is not null) Log.e("本地文件dynamic被修改:" + damage);
        else if (file is not null) yield return ParseDataTable(file, TableFile.md5Len, common: false);
        LoadedLoacalSys = true;
        MemoryUtil.CollectManagedMem();
    }

    /// <summary>Reads tables until one fails. Those before it stay.</summary>
    public IEnumerator ParseDataTable(byte[] bytes, int startIdx, bool common)
    {
        using var rush = World.Current.Rush.Hold();
        Valid = true;
        foreach (var whole in Store.ParseTables(bytes, startIdx, common))
        {
            Valid = whole;
            if (!Valid) WriteSysConfigMD5(none);
            else yield return null;
        }
    }

    /// <summary>The version of the tables that are kept of a server: "0" when there are none.</summary>
    public static string ReadSysConfigMD5(string? serverName)
    {
        var path = ServerFile(serverName, versionName);
        if (path is null || !File.Exists(path)) return none;
        var text = File.ReadAllText(path);
        return text.Length == 0 ? none : text.Trim();
    }

    public void WriteSysConfigMD5(string version) => WriteServerFile(ServerName, versionName, System.Text.Encoding.UTF8.GetBytes(version));

    static bool WriteServerFile(string? server, string name, ReadOnlySpan<byte> bytes)
    {
        if (ServerFile(server, name) is not { } path) return false;
        try
        {
            Disk.Write(path, bytes);
            return true;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Log.e("{0} could not be written: {1}", name, problem.Message);
            return false;
        }
    }

    /// <summary>None when the server's name is no plain name of a folder.</summary>
    static string? ServerFile(string? server, string name) =>
        string.IsNullOrEmpty(server) || server[^1] is '.' or ' ' || server.Any(letter => letter < ' ' || "<>:\"/\\|?*".Contains(letter))
            ? null : Path.Combine(Platform.PersistentDataPath, server, name);
}
