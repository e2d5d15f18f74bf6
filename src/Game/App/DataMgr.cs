using System.Collections;

namespace Velmora.Game;

/// <summary>
/// Decides when the design tables are read: the shipped ones and those kept of
/// the last server at the start, the server's own after the login.
/// </summary>
[Scripted]
public sealed partial class DataMgr
{
    static DataMgr? m_Instance;
    public static DataMgr Instance => m_Instance ??= new();

    /// <summary>Both are there and will stay, also while they are read again.</summary>
    public bool LoadedLocalCfg { get; set; }
    /// <summary>A development server for tables; only kept for the scripts.</summary>
    public string ConfigHost { get; set; } = "127.0.0.1";
    public int ConfigPort { get; set; } = 20380;
    public bool IsLoadAllConfig { get; set; }

    static ConfigData Tables => ConfigData.Instance;
    static LocalPlayerInfoData? Player => GameMgr.Instance?.LocalPlayerInfo;

    /// <summary>The shipped tables and those kept of the remembered server; event 9002 follows in any case.</summary>
    public IEnumerator LoadLocalConfig()
    {
        m_Data.Clear();
        if (Player?.CurServer is { } server) Tables.ServerName = server.ServerName;
        yield return Tables.LoadLocalSysConfigTable();
        yield return Tables.LoadLocalServerDynamicTable();
        LoadedLocalCfg = true;
        EventMgr.Raise(EID_Data_LocalConfigLoaded, 0);
        MemoryUtil.CollectManagedMem();
        if (GameMgr.Instance is { IsOffline: true } game) yield return game.BeginOffline();
    }

    /// <summary>The tables of the server that the player has logged in to; event 9001 follows when they are all there.</summary>
    public IEnumerator LoadCurrentServerConfig()
    {
        if (Player?.CurServer is not { } server) { Log.w("No server has been chosen, so there are no tables of one"); yield break; }
        if (Tables.ServerName != server.ServerName)
        {
            Tables.ServerName = server.ServerName;
            yield return Tables.LoadLocalServerDynamicTable();
        }
        Tables.UpdateServerCfgFromServer();
    }

    public IEnumerator LoadAllConfig() { yield break; }

    public void SaveCache() => Player?.Save();

    /// <summary>Forgets everything; the next use begins anew.</summary>
    public void Dispose() { if (m_Instance == this) m_Instance = null; }
    internal static void End() => m_Instance?.Dispose();
}
