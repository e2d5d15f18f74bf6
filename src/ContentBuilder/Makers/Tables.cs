using System.IO.Compression;
using System.Text.RegularExpressions;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.ContentBuilder;

/// <summary>
/// Design tables, each a file tables/NAME.json of row id, field and value (or several, see <see cref="TableSource"/>). They ship in one
/// file with the client; those below tables/server/ are the game server's, which hands them out when a player has come aboard.
/// </summary>
public static partial class DesignTables
{
    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        var owned = content.Files("tables/server", "*.json");
        return
        [
            new("sysconfig/systable", TableSource.Inputs(content),
                () => Named(() => TableSource.File(content), content, "tables")) { Also = tools },
            // For the tool that makes the shipped file out of a table server's.
            new("server/alltables", TableSource.Inputs(content),
                () => Zip(Named(() => TableContent.Bundle(TableSource.All(content).Select(table => (table.Key, table.Value)),
                    table => MsgPack.SerializeBytes(table, PackStyle.Bundle)), content, "tables"))) { Also = tools },
            new("server/tables", owned, () => Short(Zip(Named(() => TableContent.Bundle(Read(content, owned),
                table => MsgPack.SerializeBytes(table, PackStyle.Bundle)), content, "tables/server")))) { Also = tools },
        ];
    }

    // Columns may have come or gone.
    static readonly string tools = typeof(TableContent).Module.ModuleVersionId.ToString();

    static IEnumerable<(string, JsonValue)> Read(Content content, IReadOnlyList<string> files) =>
        files.Select(file => (Content.Name(file), content.Json(file)));

    /// <summary>Problems begin with table and row; whoever reads them looks for a file and a line.</summary>
    static byte[] Named(Func<byte[]> make, Content content, string folder)
    {
        try { return make(); }
        catch (TableException problem)
        {
            throw new FormatException(string.Join('\n', problem.Message.Split('\n').Select(line => Placed(line, content, folder))));
        }
    }

    public static string Placed(string problem, Content content, string folder)
    {
        var (table, rest) = (problem[..Math.Max(0, problem.IndexOf(':'))], problem[(problem.IndexOf(':') + 1)..].Trim());
        var row = Row().Match(rest).Groups[1].Value;
        foreach (var file in content.Files(folder, table + "*.json", deep: false)
            .Where(file => row.Length > 0 && Content.Name(file).Split('.')[0] == table))
            if (content.Text(file).Split('\n').ToList()
                .FindIndex(line => line.TrimStart(' ', '\t', '{').StartsWith($"\"{row}\"")) is >= 0 and var at)
                return $"{file}, line {at + 1}: {rest}";
        return $"{folder}/{table}.json: {rest}";
    }

    [GeneratedRegex(@"^(?:row )?(\d+)")] private static partial Regex Row();

    /// <summary>They are handed out in a single answer.</summary>
    static byte[] Short(byte[] packed) => packed.Length < Frames.BodyLimit * 0.9 ? packed : throw new FormatException(
        $"tables/server: packed they take {packed.Length >> 10} KB, and the game server can hand out {Frames.BodyLimit >> 10}");

    static byte[] Zip(byte[] bytes)
    {
        var to = new MemoryStream();
        using (var zip = new GZipStream(to, CompressionLevel.Optimal)) zip.Write(bytes);
        return to.ToArray();
    }
}
