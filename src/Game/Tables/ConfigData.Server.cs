using System.Collections;
using System.IO.Compression;
using Velmora.Wire;

namespace Velmora.Game;

// What the game server sends. It is applied over many frames, and only one bundle at a time.
partial class ConfigData
{
    readonly HashSet<string> changed = [];
    bool applying, again;

    /// <summary>The version that was sent with the last request.</summary>
    public string CacheMd5 { get; private set; } = "";
    public bool bRequesting { get; private set; }

    /// <summary>Asks the server for its tables, unless that is under way. Event 9001 follows, except when the server refuses.</summary>
    public void UpdateServerCfgFromServer()
    {
        if (bRequesting) return;
        if (applying) { again = true; return; }
        bRequesting = true;
        CacheMd5 = ReadSysConfigMD5(ServerName);
        var server = ServerName;
        Client.Instance.Send(new("get_system_config", BodyMode.Xor, CacheMd5)
        {
            CallbackForObj = reply => OnUpdateServerCfgFromServer(server, reply),
            Dropped = () => bRequesting = false,
        });
    }

    void OnUpdateServerCfgFromServer(string? server, JsonValue reply)
    {
        bRequesting = false;
        if (server == ServerName && reply is { Kind: JsonKind.List } && int.TryParse(reply[0].ToString(), out var code) && code == 0)
            World.Current.Run(parseDownloadData(reply[1].Live<Ext>()?.Data ?? []));
    }

    /// <summary>Applies a bundle as it was sent, keeps its tables for the next start, and notes its version.</summary>
    public IEnumerator parseDownloadData(byte[] payload)
    {
        var server = ServerName;
        applying = true;
        try
        {
            if (payload.Length > 0)
            {
                var version = TableFile.Digest(payload);
                Log.w("更新数据生成新md5:{0}", version);
                if (Unpacked(payload) is not { } bundle) yield break;
                var whole = new Result();
                yield return parseServerConfig(bundle, server, whole);
                if (!whole.Read || server != ServerName) yield break;
                yield return SaveDynamicTable(server, whole);
                // With a table missing or nothing kept, the server has to send it all again.
                if (whole.Complete && server == ServerName) WriteSysConfigMD5(version);
            }
            EventMgr.Raise(EID_Data_AllConfigLoaded, 0);
        }
        finally
        {
            applying = false;
            if (again)
            {
                again = false;
                UpdateServerCfgFromServer();
            }
        }
    }

    /// <summary>What became of a bundle.</summary>
    sealed class Result
    {
        /// <summary>Every record could be decoded.</summary>
        public bool Read;
        /// <summary>No table was dropped, and the file was written.</summary>
        public bool Complete = true;
    }

    const int mostUnpacked = 64 << 20;

    internal static byte[]? Unpacked(byte[] payload)
    {
        try
        {
            using var unzip = new GZipStream(new MemoryStream(payload), CompressionMode.Decompress);
            var (bytes, part) = (new MemoryStream(), new byte[1 << 16]);
            while (unzip.Read(part) is > 0 and var count)
            {
                bytes.Write(part, 0, count);
                if (bytes.Length > mostUnpacked) throw new InvalidDataException($"they are larger than {mostUnpacked >> 20} MB");
            }
            return bytes.ToArray();
        }
        catch (InvalidDataException problem)
        {
            Log.e("The server's tables cannot be unpacked: {0}", problem.Message);
            return null;
        }
    }

    /// <summary>The next table of a bundle; false at its end.</summary>
    internal static bool Next(byte[] bytes, ref int at, out string name, out JsonValue value)
    {
        value = JsonValue.Null;
        if (!TableFile.Next(bytes, ref at, out name, out var start, out var length)) return false;
        try { value = MsgPack.DeserializeBytes(bytes.AsSpan(start, length), PackStyle.Bundle); }
        catch (MessagePackException problem) { throw new TableException($"{name}: {problem.Message}"); }
        return true;
    }

    IEnumerator parseServerConfig(byte[] bytes, string? server, Result result)
    {
        for (var at = 0; server == ServerName;)
        {
            try
            {
                if (!Next(bytes, ref at, out var name, out var value)) break;
                if (Store.TableRegistered(name) && Store.IsDynamicTable(name)) result.Complete &= Store.ConvertJsonData2Table(name, value);
                changed.Add(name);
            }
            catch (TableException problem)
            {
                Log.e("The server's tables are damaged: {0}", problem.Message);
                yield break;
            }
            yield return null;
        }
        result.Read = true;
    }

    IEnumerator SaveDynamicTable(string? server, Result result)
    {
        List<(string, byte[])> tables = [];
        foreach (var name in Store.TableNameList.ToArray())
        {
            if (server != ServerName) yield break;
            if (!Store.IsDynamicTable(name)) continue;
            var to = new TableWriter();
            try
            {
                if (!Store.WriteTable(name, to)) continue;
                tables.Add((name, to.Written.ToArray()));
            }
            catch (Exception problem)
            {
                Journal.Exception(problem, $"Table {name} is left out of the file");
                result.Complete = false;
            }
            yield return null;
        }
        result.Complete &= WriteServerFile(server, dynamicTblName, TableFile.Write(tables));
    }
}
