using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;
using Velmora.Game;
using Velmora.Tables;
using static Velmora.Tests.Repository;

namespace Velmora.Tests;

/// <summary>
/// Friends who haven't updated yet get the same scripts and tables. At a name that their program doesn't offer, a script ends: they wait
/// for the harbour, or for a fight.
/// </summary>
public partial class OlderProgramTests
{
    const string list = "tests/Content.Tests/offered.txt";

    [Fact]
    public void ScriptsRunInOlderPrograms()
    {
        var known = File.ReadLines(Path.Combine(Root, list)).Where(line => !line.StartsWith('#'))
            .SelectMany(line => line.Split(' ')).ToHashSet();
        var offered = new[] { typeof(Node), typeof(DataTableMgr), typeof(GameMgr) }.SelectMany(one => one.Assembly.GetTypes())
            .SelectMany(Offered).ToHashSet();
        None(from file in Own.Files("scripts", "*.lua")
             from Match word in Word().Matches(NeedsNothing().Replace(Own.Text(file), " "))
             where offered.Contains(word.Value) && !known.Contains(word.Value)
             select $"{file}: {word.Value} may be missing in older programs. Use it in a pcall, or see {list}");
    }

    /// <summary>
    /// Columns have no names in the file. At one that a program doesn't know it stops reading, and most of the game is missing.
    /// </summary>
    [Fact]
    public void TablesCanBeReadByOlderPrograms()
    {
        const string known = "db441a749cc17449027eaf39e2a83fa1";
        var now = TableFile.Digest(Encoding.UTF8.GetBytes(string.Join('\n',
            RowClass.All.Where(rows => rows.Name is not null).Select(rows => rows.Name + Form(rows.Type)).Order(StringComparer.Ordinal))));
        Assert.True(now == known, $"""
            Tables have other columns. Friends with an older program have to update: raise the last number of Client in
            src/ContentBuilder/Builder.cs. Then, or if only whole tables have come, write {now} here.
            """);
    }

    static string Form(Type type) => type switch
    {
        { IsArray: true } => $"{Form(type.GetElementType()!)}[]",
        { IsGenericType: true } => $"{type.Name}<{Form(type.GenericTypeArguments[0])}>",
        _ when type.IsSubclassOf(typeof(TableRecord)) =>
            $"({string.Join(',', type.GetFields(BindingFlags.Public | BindingFlags.Instance).Select(column => Form(column.FieldType)))})",
        _ => type.Name,
    };

    static IEnumerable<string> Offered(Type type)
    {
        var open = type.IsDefined(typeof(ScriptedAttribute), false);
        return type.GetMembers().Where(member => open || member.IsDefined(typeof(ScriptedAttribute), false))
            .Select(member => member.Name).Concat(open ? [type.Name] : []);
    }

    [GeneratedRegex(@"\b[A-Z]\w*")] private static partial Regex Word();
    /// <summary>Comments, texts, what is tried with care, and the doors, which stay closed where they are unknown.</summary>
    [GeneratedRegex("""--[^\n]*|"[^"\n]*"|pcall\(function\(\).*?\bend\)|(?<![.:\w])(page|mark|opens)\.\w+""", RegexOptions.Singleline)]
    private static partial Regex NeedsNothing();
}
