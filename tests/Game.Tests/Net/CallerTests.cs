using System.Reflection;
using System.Reflection.Emit;
using Velmora.Game;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Whatever the server can do for a captain, a page or a script asks for it: what only tests call is met by nobody.</summary>
public sealed class CallerTests
{
    const BindingFlags all = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance
        | BindingFlags.DeclaredOnly;
    static readonly Dictionary<short, OpCode> codes =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);

    [Fact]
    public void EveryCallOfTheClientIsMade()
    {
        var rules = typeof(MethodAttribute).Assembly.GetTypes().SelectMany(type => type.GetMethods(all))
            .SelectMany(method => method.GetCustomAttributes<MethodAttribute>()).Select(rule => rule.Name).ToHashSet();
        var (senders, used) = (new Dictionary<string, HashSet<MethodBase>>(), new HashSet<MethodBase>());
        foreach (var type in typeof(GameMgr).Assembly.GetTypes())
        {
            // Tours send anything.
            if (type.FullName!.Contains("Stops")) continue;
            foreach (var method in type.GetMethods(all).Concat<MethodBase>(type.GetConstructors(all)))
            {
                var owner = Owner(method);
                foreach (var named in Named(method))
                    if (named is string text && rules.Contains(text))
                    {
                        if (!senders.TryGetValue(text, out var known)) senders[text] = known = [];
                        known.Add(owner);
                    }
                    else if (named is MethodBase other && Owner(other) != owner) used.Add(Owner(other));
            }
        }
        var scripts = string.Join('\n', Directory.EnumerateFiles(Path.Combine(RealTables.Checkout(AppContext.BaseDirectory), "content/scripts"), "*.lua",
            SearchOption.AllDirectories).Select(File.ReadAllText));
        string[] unmade = [.. senders.Where(call => !call.Value.Any(sender => used.Contains(sender) || IsCalledOtherwise(sender)
            || scripts.Contains(":" + sender.Name + "("))).Select(call => call.Key).Order()];
        Assert.True(unmade.Length == 0, string.Join('\n', unmade.Select(call => $"{call}: nobody calls what sends it")));
    }

    /// <summary>By a touch, a push, scripts that a harbour brings along, or whoever knows only the base.</summary>
    static bool IsCalledOtherwise(MethodBase method) =>
        method.GetCustomAttributes().Any(mark => mark.GetType().Namespace?.StartsWith("Velmora", StringComparison.Ordinal) == true)
        || method.IsVirtual || method.IsConstructor;

    /// <summary>The method as it is written: lambdas, local functions and iterators belong to theirs.</summary>
    static MethodBase Owner(MethodBase method)
    {
        if (method is { IsGenericMethod: true } or { DeclaringType.IsGenericType: true })
            method = method.Module.ResolveMethod(method.MetadataToken)!;
        static string Written(string name) => name.StartsWith('<') ? name[1..name.IndexOf('>')] : "";
        var (home, name) = (method.DeclaringType!, Written(method.Name));
        for (; home.Name.StartsWith('<') && home.DeclaringType is { } outer; home = outer)
            if (name.Length == 0) name = Written(home.Name);
        return home.GetMethods(all).FirstOrDefault(each => each.Name == name) ?? method;
    }

    /// <summary>The texts and methods that the body of a method names.</summary>
    static IEnumerable<object> Named(MethodBase method)
    {
        if (method.GetMethodBody()?.GetILAsByteArray() is not { } body) yield break;
        for (var at = 0; at < body.Length;)
        {
            var code = codes[body[at] == 0xfe ? (short)(0xfe00 | body[++at]) : body[at]];
            at++;
            if (code.OperandType is OperandType.InlineString) yield return method.Module.ResolveString(BitConverter.ToInt32(body, at));
            else if (code.OperandType is OperandType.InlineMethod)
                yield return method.Module.ResolveMethod(BitConverter.ToInt32(body, at),
                    method.DeclaringType!.IsGenericType ? method.DeclaringType.GetGenericArguments() : null,
                    method.IsGenericMethod ? method.GetGenericArguments() : null)!;
            at += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(body, at),
                _ => 4,
            };
        }
    }
}
