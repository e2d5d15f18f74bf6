using System.Collections;

namespace Velmora.Game;

/// <summary>A tool for developers: three buttons, each of which makes the file of tables that comes with the game out of a table server's.</summary>
public sealed class GenSysTable : Component
{
    static readonly (string Title, int Port)[] targets = [("GenSysTable", 20180), ("GenSysTableForAndroid", 20680), ("GenSysTableForIos", 23580)];

    readonly List<Node> buttons = [];

    /// <summary>Where the file is written.</summary>
    public string Folder { get; set; } = Directory.GetCurrentDirectory();

    protected override void OnCreated()
    {
        var host = World.Platform.Settings.Text("tableServer", "127.0.0.1");
        Node.Add<Surface>();
        foreach (var (title, port) in targets)
        {
            var button = new Node(title, Node);
            button.NeedBox().PlaceAt(20, 20 + buttons.Count * 60, 320, 50);
            button.Add<Label>().Text = title;
            button.Add<Button>().Clicked.Add(() => Run(DownloadSysTable($"http://{host}:{port}/sysconfig?version=-1&unzip=0")));
            buttons.Add(button);
        }
    }

    void Show(bool shown) { foreach (var button in buttons) button.Active = shown; }

    public IEnumerator DownloadSysTable(string url)
    {
        Show(false);
        try
        {
            var download = World.Platform.Http.Get(url);
            yield return download;
            if (download.Error.Length > 0) Log.e("{0}: {1}", download.Address, download.Error);
            else if (ConfigData.Unpacked(download.Bytes) is { } bundle && parseServerConfig(bundle))
            {
                SaveNormalSysTable();
                Journal.Info("Completed");
            }
        }
        finally { Show(true); }
    }

    /// <summary>Takes over all tables, also those that a server may not replace in the game.</summary>
    static bool parseServerConfig(byte[] bytes)
    {
        if (bytes.Length == 0) Log.e("The server has sent no tables");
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
