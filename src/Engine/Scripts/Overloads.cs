/*
 * Builds one function that stands for several C# methods of the same name. Choose prepares a
 * candidate for each method once; every call then scores the arguments on the stack against each
 * candidate through Fit and runs the best one. The scores have to follow what Reader can convert,
 * because the chosen form reads the same stack places afterwards.
 */
using System.Reflection;

namespace Velmora.Engine;

/// <summary>Chooses among methods of one name by the number and kinds of the arguments.</summary>
static unsafe class Overloads
{
    sealed record Candidate(MethodBase Method, Type[] Types, int Needed, bool Endless)
    {
        /// <summary>
        /// Compiled when the form first wins a call, then kept.
        /// </summary>
        public Func<Lua, int>? Run;
    }

    public static Func<Lua, int> Choose(string name, int first, MethodBase[] methods, Func<MethodBase, Func<Lua, int>> compile)
    {
        var candidates = methods.Select(method =>
        {
            // Scripts do not pass out parameters, so leaving them out keeps Types[i] in line with
            // stack place first + i.
            var parameters = method.GetParameters().Where(parameter => !parameter.IsOut).ToArray();
            var endless = parameters is [.., var last] && Bridge.IsRest(last);
            // Needed counts the parameters that are neither optional nor a rest; Fit rejects a
            // call that leaves out one of a value type.
            return new Candidate(method,
                [.. parameters.Select(parameter => Nullable.GetUnderlyingType(parameter.ParameterType) ?? parameter.ParameterType)],
                parameters.Count(parameter => !parameter.IsOptional && !Bridge.IsRest(parameter)), endless);
        }).OrderBy(candidate => candidate.Types.Length).ToArray();

        return lua =>
        {
            // With first 2 and three values on the stack there are two arguments.
            var count = Native.lua_gettop(lua.state) - first + 1;
            // A nil at the end counts as left out.
            while (count > 0 && !Reader.Has(lua, first + count - 1)) count--;
            Candidate? best = null;
            // Starting at -1 lets a score of 0 win, such as a call without arguments. Only a
            // higher score replaces the best, so on a tie the form with fewer parameters stays, as
            // the candidates are sorted by length.
            var most = -1;
            foreach (var candidate in candidates)
            {
                var fit = Fit(lua, first, count, candidate);
                if (fit > most) (most, best) = (fit, candidate);
            }
            if (best is null) throw new ScriptException(
                $"No form of {name} takes ({string.Join(", ", Enumerable.Range(first, count).Select(i => Reader.Name(lua, i)))})");
            return (best.Run ??= compile(best.Method))(lua);
        };
    }

    static int Fit(Lua lua, int first, int count, Candidate candidate)
    {
        var types = candidate.Types;
        if (count > types.Length && !candidate.Endless) return -1;
        var sum = 0;
        // Runs past the given arguments up to Needed, so that missing ones are judged as nil.
        for (var i = 0; i < Math.Max(count, candidate.Needed); i++)
        {
            var rest = candidate.Endless && i >= types.Length - 1;
            var fit = i >= candidate.Needed && !Reader.Has(lua, first + i) ? 0
                : Fit(lua, first + i, rest ? types[^1].GetElementType()! : types[i]);
            if (fit < 0) return -1;
            // A rest argument adds just 1: for the value 3, a form with an int gets 5 * 2 = 10 and
            // one with a rest of ints gets 1.
            sum += rest ? 1 : fit * 2;
        }
        return sum;
    }

    /// <summary>How well an argument fits a type; below 0 not at all.</summary>
    static int Fit(Lua lua, int index, Type type)
    {
        if (type.IsByRef) type = type.GetElementType()!;
        var kind = Native.lua_type(lua.state, index);
        // Nil can become null but no value type.
        if (kind <= LuaKind.Nil) return type.IsValueType ? -1 : 0;
        if (type == typeof(object)) return 0;
        var json = type == typeof(JsonValue);
        switch (kind)
        {
            case LuaKind.Bool: return type == typeof(bool) ? 5 : json ? 2 : -1;
            case LuaKind.Number:
                var whole = Native.lua_isinteger(lua.state, index) != 0;
                if (type == typeof(string) || type.IsEnum || json) return json ? 2 : 1;
                if (!type.IsPrimitive || type == typeof(bool)) return -1;
                // A whole 7 scores 5 for int, 4 for long, 3 for double and 2 for float. 2.5 scores
                // 5 for double, 4 for float and 2 for int, where reading cuts the fraction off.
                // 3000000000 scores 4 for long and 1 for int.
                if (type == typeof(double) || type == typeof(float)) return (whole ? 2 : 4) + (type == typeof(double) ? 1 : 0);
                // An id too long for an int must find the form that takes it.
                return !whole ? 2 : type == typeof(long) ? 4
                    : type == typeof(int) && Native.lua_tointegerx(lua.state, index, null) is >= int.MinValue and <= int.MaxValue ? 5 : 1;
            case LuaKind.Text: return type == typeof(string) ? 5 : type == typeof(byte[]) ? 3 : json ? 2 : -1;
            case LuaKind.Table: return type == typeof(LuaTable) ? 5 : json ? 4
                : Collection.Is(type) || type.IsGenericType && type.IsInterface ? 3 : -1;
            case LuaKind.Function: return type == typeof(LuaFunction) ? 5 : type.IsSubclassOf(typeof(Delegate)) ? 4 : -1;
            default:
                var thing = lua.Object(index);
                // The exact class beats a base class, which beats an interface.
                return !type.IsInstanceOfType(thing) ? -1 : thing!.GetType() == type ? 5 : type.IsInterface ? 3 : 4;
        }
    }
}
