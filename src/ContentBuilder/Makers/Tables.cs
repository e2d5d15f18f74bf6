using System.IO.Compression;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.ContentBuilder;

/// <summary>
/// Design tables, each a file tables/NAME.json of row id, field and value (or several, see <see cref="TableSource"/>). They ship in one file with the client; those below
/// tables/server/ are the game server's, which hands them out when a player has come aboard.
/// </summary>
static class DesignTables
{
    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        var owned = content.Files("tables/server", "*.json");
        return
        [
            new("sysconfig/systable", TableSource.Inputs(content), () => Named(() => TableSource.File(content), "tables")) { Also = tools },
            new("server/tables", owned, () => Zip(Named(() => TableContent.Bundle(Read(content, owned), MsgPack.SerializeBytes), "tables/server"))) { Also = tools },
        ];
    }

    // Columns may have come or gone.
    static readonly string tools = typeof(TableContent).Module.ModuleVersionId.ToString();

    static IEnumerable<(string, JsonValue)> Read(Content content, IReadOnlyList<string> files) => files.Select(file => (Content.Name(file), JsonText.Read(content.Bytes(file), file)));

    /// <summary>Problems begin with the name of a table; whoever reads them looks for a file.</summary>
    static byte[] Named(Func<byte[]> make, string folder)
    {
        try { return make(); }
        catch (TableException problem) { throw new FormatException(string.Join('\n', problem.Message.Split('\n').Select(line => $"{folder}/{line[..Math.Max(0, line.IndexOf(':'))]}.json{line[Math.Max(0, line.IndexOf(':'))..]}"))); }
    }

    static byte[] Zip(byte[] bytes)
    {
        var to = new MemoryStream();
        using (var zip = new GZipStream(to, CompressionLevel.Optimal)) zip.Write(bytes);
        return to.ToArray();
    }
}
