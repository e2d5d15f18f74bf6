using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>Words of a table that pages show are there.</summary>
public partial class ColumnTests
{
    /// <summary>A class asks another for a field, a property or a new object.</summary>
    sealed record Use(Type By, Type Of, string Name);

    static readonly HashSet<Use> uses = [.. new[] { typeof(Game.VirtualItem), typeof(Game.LogicBattle) }
        .SelectMany(one => one.Assembly.GetTypes()).SelectMany(Uses)];
    static readonly HashSet<string> pages =
    [
        .. Repository.Find(Class()).Where(found => found.File.Contains("/Pages/") || found.File.Contains("/Ui/"))
            .Select(found => found.Found.Groups[1].Value),
    ];
    [GeneratedRegex(@"\b(?:class|struct|record) (\w+)")] private static partial Regex Class();

    [Fact]
    public void EveryColumnThatIsShownIsFilled() => Repository.None(
        from kind in RowClass.All
        where kind.Name is { } name && Repository.Tables.TableExisted(name)
        let rows = Repository.Tables.GetTableByName(kind.Name!)!.Values.ToArray()
        where rows.Length > 0
        from column in rows[0].GetType().GetFields()
        where column.FieldType == typeof(string) && rows.All(row => string.IsNullOrEmpty((string?)column.GetValue(row)))
        where IsShown(column)
        select $"{kind.Name}.{column.Name}: pages show it, and no row has this word");

    /// <summary>By a page that reads the row, or one that asks a model for what this has from the row.</summary>
    static bool IsShown(FieldInfo column)
    {
        var readers = uses.Where(use => use.Of == column.DeclaringType && use.Name == column.Name).Select(use => use.By).ToHashSet();
        var models = uses.Where(use => readers.Contains(use.By) && use.Name == ".ctor").Select(use => use.Of).Concat(readers).ToHashSet();
        return readers.Any(IsPage) || uses.Any(use => use.Name == column.Name && IsPage(use.By)
            && models.Any(use.Of.IsAssignableFrom) && HandsOn(use.Of, column));
    }

    static bool IsPage(Type type) => pages.Contains(type.Name.Split('`')[0]);

    /// <summary>Not a property that finds words of its own where the table has none.</summary>
    static bool HandsOn(Type model, FieldInfo column) => model.GetProperty(column.Name, own)?.GetMethod is not { } getter
        || getter.IsDefined(typeof(CompilerGeneratedAttribute)) || Game.Calls.Of(getter).Contains(column);

    const BindingFlags own = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static
        | BindingFlags.Instance;

    static IEnumerable<Use> Uses(Type type)
    {
        // Lambdas and routines stand in classes of their own, within the one that a reader sees.
        var seen = type;
        while (seen.DeclaringType is { } outer) seen = outer;
        return type.GetMethods(own).Concat<MethodBase>(type.GetConstructors(own)).SelectMany(Game.Calls.Of)
            .Where(member => member.DeclaringType is not null)
            .Select(member => new Use(seen, member.DeclaringType!, member.Name.Replace("get_", "")));
    }
}
