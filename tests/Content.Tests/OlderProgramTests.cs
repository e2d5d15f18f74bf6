using System.Text.RegularExpressions;
using Velmora.Game;
using Velmora.Tables;
using static Velmora.Tests.Repository;

namespace Velmora.Tests;

/// <summary>
/// Friends who haven't updated yet get the same scripts. At a name that their program doesn't offer, a script ends: they wait for the
/// harbour, or for a fight.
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
