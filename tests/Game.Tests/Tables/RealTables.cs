using Velmora.ContentBuilder;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>The game's own tables, made from the content of this checkout.</summary>
static class RealTables
{
    static readonly Lazy<byte[]> file = new(() => TableSource.File(new(Path.Combine(Checkout(AppContext.BaseDirectory), "content"))));

    /// <summary>As the client and the server find them in the built content.</summary>
    public static byte[] Bytes => file.Value;

    public static string Checkout(string folder) => File.Exists(Path.Combine(folder, "Velmora.slnx")) ? folder
        : Checkout(Path.GetDirectoryName(folder)!);

    public static void Load()
    {
        var at = TableFile.md5Len;
        while (TableFile.Next(file.Value, ref at, out var name, out var start, out var length))
            if (!DataTableMgr.Instance.ParseTable(name, file.Value, length, start, common: true)) throw new TableException(name);
    }
}
