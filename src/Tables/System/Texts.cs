using System.Globalization;

namespace Velmora.Tables;

/// <summary>Texts under an entry id, read by the scripts.</summary>
[Table("load")]
public sealed partial class LoadTable : TableBase
{
    [Column(Whole = true, EachUnder = "content")] public Keyed<string?> data;

    public int DataCount => data.Count;
    public string? GetContent(int entry) => data[entry];
}

/// <summary>The rules of a page, under the page's id.</summary>
[Table("help_info")]
public sealed partial class HelpInfoTable : TableBase
{
    public string? Content, Description;
}

/// <summary>How a result code of the server is shown.</summary>
[Table("error")]
public sealed partial class ErrorTable : TableBase
{
    [Column(AnyText = true)] public string? Description;
    public int ErrorType;
}

/// <summary>A word for which chat checks outgoing messages.</summary>
[Table("sensitive_words", Listed = true)]
public sealed partial class SensitiveWordTable : TableBase
{
    [Column(Whole = true)] public string? word;
}

[Table("server_list")]
public sealed partial class ServerNameDesTable : TableBase
{
    [Column("ServerName")] public string? Name;
    [Column("ServerDesc")] public string? Des;
}

/// <summary>Parts of names: a random name joins entry 0 of one row with entry 1 of another.</summary>
[Table("rand_name", Listed = true)]
public sealed partial class RandNameTable : TableBase
{
    [Column(Whole = true)] public string?[] NameList;
}

partial class DataTableMgr
{
    public List<string?> GetSensitiveWordList() => [.. Rows<SensitiveWordTable>().Select(row => row.word)];

    /// <summary>A server's name, or its number while there is none.</summary>
    public string? GetServerAreaId(int serverId) => GetServerNameDesTable(serverId) is { } row ? row.Name
        : serverId.ToString(CultureInfo.InvariantCulture);
    /// <summary>The same for the server of a character: the first three digits of his id.</summary>
    public string? GetServerAreaIdByCid(long cid)
    {
        var digits = cid.ToString(CultureInfo.InvariantCulture);
        return int.TryParse(digits.AsSpan(0, Math.Min(3, digits.Length)), CultureInfo.InvariantCulture, out var server)
            ? GetServerAreaId(server) : "";
    }
}
