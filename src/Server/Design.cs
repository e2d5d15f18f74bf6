using Velmora.Engine;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>The design tables: costs, rewards and limits are those that the players see.</summary>
/// <param name="content">The folder of the built content; null when there are no tables.</param>
/// <param name="given">Tables that have been read already.</param>
public sealed class Design(string? content = null, DataTableMgr? given = null)
{
    const int moved = 1;

    readonly Lazy<DataTableMgr> tables = new(() => given ?? Read(content));
    readonly Lazy<(byte[] Bytes, string Version)> bundle =
        new(() => File("server/tables", content) is { } bytes ? (bytes, TableFile.Digest(bytes)) : ([], ""));

    public DataTableMgr Tables => tables.Value;
    /// <summary>All of them, packed, for whoever makes the shipped file.</summary>
    internal byte[] Bundle => File("server/alltables", content) ?? [];

    static byte[]? File(string name, string? content) =>
        content is not null && Path.Combine(content, name) is var file && System.IO.File.Exists(file)
            ? System.IO.File.ReadAllBytes(file) : null;

    static DataTableMgr Read(string? content) => ReadInto(new(), content);
    internal static DataTableMgr ReadInto(DataTableMgr tables, string? content)
    {
        // Rules that lack some of their tables would take and give the wrong things.
        if (File("sysconfig/systable", content) is { } file && !tables.ParseTables(file, TableFile.md5Len, common: true).All(whole => whole))
            throw new TableException("The design tables are damaged; the journal names the place");
        return tables;
    }

    /// <summary>The server's own tables, unless the client has them already.</summary>
    [Method("get_system_config")]
    internal static JsonValue Hand(Session session, JsonValue args)
    {
        var (bytes, version) = session.Design.bundle.Value;
        var known = args.Kind == JsonKind.List ? args[0] : args;
        return [0, JsonValue.Live(new Ext(moved, known.Kind == JsonKind.Text && known.Text() == version ? [] : bytes))];
    }
}
