using System.Text.RegularExpressions;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>The content of this checkout, and the code that uses it.</summary>
static class Repository
{
    public static string Root { get; } = Up(AppContext.BaseDirectory);
    public static Content Own { get; } = new(Path.Combine(Root, "content"));

    static readonly List<string> problems = [];
    public static IReadOnlyList<Job> Jobs { get; } = Builder.Jobs(Own, problems);
    public static IReadOnlyList<string> Problems => problems;

    static string Up(string folder) => File.Exists(Path.Combine(folder, "Directory.Build.props")) ? folder
        : Up(Path.GetDirectoryName(folder)!);

    /// <summary>Files that name texts, pictures and sounds: the game's code, its scripts and its pages.</summary>
    static readonly IReadOnlyList<(string File, string Text)> sources =
    [
        .. new[] { "src/Game", "src/Battle" }
            .SelectMany(folder => Directory.EnumerateFiles(Path.Combine(Root, folder), "*.cs", SearchOption.AllDirectories))
            .Where(file => !file.Contains("/obj/")).Select(file => (Path.GetRelativePath(Root, file),
                string.Join('\n', File.ReadLines(file).Where(line => !line.TrimStart().StartsWith("//"))))),
        .. Own.Files("scripts", "*.lua").Concat(Own.Files("pages", "*.xml")).Select(file => ("content/" + file, Own.Text(file))),
    ];

    /// <summary>Where code, scripts and pages have what the pattern finds.</summary>
    public static IEnumerable<(string File, Match Found)> Find(Regex pattern) =>
        sources.SelectMany(source => pattern.Matches(source.Text).Select(match => (source.File, match)));

    /// <summary>Fails with every line: whoever reads it wants to mend them all.</summary>
    public static void None(IEnumerable<string> wrong)
    {
        if (wrong.Distinct().ToList() is { Count: > 0 } all) Assert.Fail(string.Join('\n', all));
    }

    /// <summary>The shipped tables, read as the client does.</summary>
    public static DataTableMgr Tables => tables.Value;
    static readonly Lazy<DataTableMgr> tables = new(() =>
    {
        var file = Jobs.Single(job => job.Target == Wire.Mapping.Tables).Make();
        var at = TableFile.md5Len;
        while (TableFile.Next(file, ref at, out var name, out var start, out var length))
            Assert.True(DataTableMgr.Instance.ParseTable(name, file, length, start, common: true));
        return DataTableMgr.Instance;
    });
}
