using Velmora.Engine;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>The design tables: costs, rewards and limits are those that the players see. Damaged ones are refused.</summary>
public sealed class Design
{
    const int moved = 1;

    readonly string? content;
    readonly byte[] shipped;
    readonly Lazy<DataTableMgr> tables;
    readonly Lazy<(byte[] Bytes, string Version)> bundle;

    /// <param name="content">The folder of the built content; null when there are no tables.</param>
    /// <param name="given">Tables that have been read already.</param>
    public Design(string? content = null, DataTableMgr? given = null)
    {
        this.content = content;
        shipped = File("sysconfig/systable");
        if (shipped.Length > 0 && TableFile.Damage(shipped) is not null)
            throw new TableException("The design tables are damaged: build the content anew");
        tables = new(() => given ?? ReadInto(new()));
        bundle = new(() => File("server/tables") is { Length: > 0 } bytes ? (bytes, TableFile.Digest(bytes)) : ([], ""));
    }

    public DataTableMgr Tables => tables.Value;
    /// <summary>All of them, packed, for whoever makes the shipped file.</summary>
    internal byte[] Bundle => File("server/alltables");

    byte[] File(string name) => content is not null && Path.Combine(content, name) is var file && System.IO.File.Exists(file)
        ? System.IO.File.ReadAllBytes(file) : [];

    internal DataTableMgr ReadInto(DataTableMgr tables)
    {
        // Rules that lack some of their tables would take and give the wrong things.
        if (shipped.Length > 0 && !tables.ParseTables(shipped, TableFile.md5Len, common: true).All(whole => whole))
            throw new TableException("The design tables cannot be read; the journal names the place");
        return tables;
    }

    /// <summary>What the content has now, for a captain who logs in: he has just fetched it, and is shown its prices.</summary>
    internal Design Newest()
    {
        try
        {
            if (File("sysconfig/systable").AsSpan().SequenceEqual(shipped)) return this;
            var newest = new Design(content);
            _ = newest.Tables;
            return newest;
        }
        catch (Exception problem) when (problem is TableException or IOException)
        {
            Journal.Exception(problem, "The rules stay as they were");
            return this;
        }
    }

    /// <summary>The server's own tables, unless the client has them already.</summary>
    [Method("get_system_config", "_", Strangers = true)]
    internal static JsonValue Hand(Session session, JsonValue args)
    {
        var (bytes, version) = session.Design.bundle.Value;
        var known = args[0];
        return [0, JsonValue.Live(new Ext(moved, known.Kind == JsonKind.Text && known.Text() == version ? [] : bytes))];
    }
}
