using System.Reflection;
using System.Reflection.Emit;
using Velmora.Engine;
using Velmora.Server;

namespace Velmora.Tests;

/// <summary>Calls of the server by which goods come or go, found in the code of their methods and of all that these use.</summary>
static class Traders
{
    static readonly Dictionary<short, OpCode> codes = typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!)
        .ToDictionary(code => code.Value);
    static readonly string[] trades = [nameof(Belongings.Give), nameof(Belongings.GiveContents), nameof(Belongings.Pay),
        nameof(Belongings.PayPiece)];

    internal static IEnumerable<string> Names => Registry.Of<MethodAttribute>()
        .Where(entry => !((MethodAttribute)entry.Attribute).Masters && Trades(entry.Method!.Method))
        .Select(entry => ((MethodAttribute)entry.Attribute).Name);

    static bool Trades(MethodBase method)
    {
        var (seen, waiting) = (new HashSet<MethodBase> { method }, new Queue<MethodBase>([method]));
        while (waiting.TryDequeue(out var next))
            foreach (var used in Used(next))
            {
                if (used.DeclaringType == typeof(Belongings) && trades.Contains(used.Name)) return true;
                if (used.Module == method.Module && seen.Add(used)) waiting.Enqueue(used);
            }
        return false;
    }

    /// <summary>Methods that are called or handed on as delegates.</summary>
    static IEnumerable<MethodBase> Used(MethodBase method)
    {
        if (method.GetMethodBody()?.GetILAsByteArray() is not { } body) yield break;
        var (type, own) = (method.DeclaringType!, method.IsGenericMethod ? method.GetGenericArguments() : null);
        for (var place = 0; place < body.Length;)
        {
            var code = codes[body[place] == 0xFE ? (short)(0xFE00 | body[++place]) : body[place]];
            place++;
            if (code.OperandType == OperandType.InlineMethod
                && method.Module.ResolveMethod(BitConverter.ToInt32(body, place), type.GetGenericArguments(), own) is { } used)
                yield return used;
            place += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(body, place),
                _ => 4,
            };
        }
    }
}
