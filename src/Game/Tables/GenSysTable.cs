using System.Collections;

namespace Velmora.Game;

/// <summary>Three buttons for developers. Each makes the file of tables that comes with the game out of those of a table server.</summary>
[Bench(80, "Shipped tables", "Make their file anew out of those of a table server", Covers = true)]
public sealed class GenSysTable : Component
{
    static readonly (string Title, int Port)[] targets =
        [("GenSysTable", 20180), ("GenSysTableForAndroid", 20680), ("GenSysTableForIos", 23580)];

    ToolPanel? panel;

    /// <summary>Where the file is written.</summary>
    public string Folder { get; set; } = Directory.GetCurrentDirectory();
    /// <summary>Meanwhile no button is shown.</summary>
    public bool downloading { get; private set { field = value; panel?.Node.Active = !value; } }

    protected override void OnEnabled()
    {
        panel = new(nameof(GenSysTable));
        panel.Back(520, 520, 340, 180);
        foreach (var (place, (title, port)) in targets.Index())
            panel.Button(title, 530, 530 + place * 56, 320, 48, () => Run(DownloadSysTable(Address(port))));
    }

    protected override void OnDisabled() => panel?.Destroy();

    /// <summary>The setting names a machine, with a port only if it is another one.</summary>
    string Address(int port)
    {
        var host = World.Platform.Settings.Text("tableServer", "127.0.0.1");
        return $"http://{(host.Contains(':') ? host : $"{host}:{port}")}/sysconfig?version=-1&unzip=0";
    }

    public IEnumerator DownloadSysTable(string url)
    {
        downloading = true;
        try
        {
            var download = World.Platform.Http.Get(url);
            yield return download;
            if (download.Error.Length > 0) Fail(download.Error);
            else if (ConfigData.Unpacked(download.Bytes) is not { } bundle || !parseServerConfig(bundle))
                Fail($"{download.Address} has sent no tables");
            else
            {
                SaveNormalSysTable();
                Journal.Info("Completed");
                Tell($"The tables are in {Path.Combine(Folder, ConfigData.sysTblName)}");
            }
        }
        finally { downloading = false; }
    }

    static void Fail(string problem) { Log.e("{0}", problem); Tell(problem); }
    static void Tell(string news) { if (UIManager.IsValid) UIManager.Instance.MessagePopUp(news); }

    /// <summary>Takes over all tables, also those that a server may not replace in the game.</summary>
    static bool parseServerConfig(byte[] bytes)
    {
        for (var at = 0; ConfigData.Next(bytes, ref at, out var name, out var value);)
            if (DataTableMgr.Instance.TableRegistered(name)) DataTableMgr.Instance.ConvertJsonData2Table(name, value);
        return bytes.Length > 0;
    }

    void SaveNormalSysTable()
    {
        List<(string, byte[])> tables = [];
        foreach (var name in DataTableMgr.Instance.TableNameList)
        {
            var to = new TableWriter();
            if (DataTableMgr.Instance.WriteTable(name, to)) tables.Add((name, to.Written.ToArray()));
        }
        Disk.Write(Path.Combine(Folder, ConfigData.sysTblName), TableFile.Write(tables));
    }
}
