/*
 * Converts values on the Lua stack to C# types. For maps a type to the generic or plain method
 * that reads it, and there are three ways in: Read<T> when the type is known at compile time, Read
 * with a Type when it is not, and From for code built as expressions. Nil gives null for most
 * reference types and false for bool, while numbers and enums refuse it. Tables and functions
 * arrive as handles that hold a reference in the runtime until they are disposed or finalized.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Velmora.Engine;

/// <summary>
/// Reads script values as C# types: one method for each kind of type. What does not fit fails with a <see cref="MismatchException"/>.
/// </summary>
static unsafe partial class Reader
{
    /// <summary>
    /// One copy exists for each T, so the search by reflection happens once and later reads cost a
    /// delegate call.
    /// </summary>
    static class Known<T>
    {
        public static readonly Func<Lua, int, T> Read = For(typeof(T)).CreateDelegate<Func<Lua, int, T>>();
    }

    public static T Read<T>(Lua lua, int index) => Known<T>.Read(lua, index);

    /// <summary>For types that are only known when it runs, such as the elements of a list.</summary>
    public static object? Read(Lua lua, int index, Type type) =>
        late.GetOrAdd(type, static type => Named(nameof(Boxed), type).CreateDelegate<Func<Lua, int, object?>>())(lua, index);
    /// <summary>
    /// Has a name of its own because Named searches by name alone and Read has two public forms.
    /// </summary>
    public static object? Boxed<T>(Lua lua, int index) => Read<T>(lua, index);
    static readonly ConcurrentDictionary<Type, Func<Lua, int, object?>> late = new();

    /// <summary>The code that reads a type.</summary>
    public static Expression From(Expression lua, Expression place, Type type)
    {
        var read = Expression.Call(For(type), lua, place);
        return read.Type == type ? read : Expression.Convert(read, type);
    }

    /// <summary>
    /// The order matters: byte[] must come before the arrays, or it would be read as a table of
    /// numbers instead of the bytes of a text.
    /// </summary>
    static MethodInfo For(Type type)
    {
        if (type == typeof(object)) return Named(nameof(Any));
        if (type == typeof(string)) return Named(nameof(Text));
        if (type == typeof(bool)) return Named(nameof(Flag));
        if (type == typeof(byte[])) return Named(nameof(Bytes));
        if (type == typeof(LuaTable)) return Named(nameof(Table));
        if (type == typeof(LuaFunction)) return Named(nameof(Function));
        if (type == typeof(JsonValue)) return Named(nameof(Json));
        if (type.IsEnum) return Named(nameof(Choice), type);
        // A char is primitive too but Whole and Real do not take it, so it goes on to Object.
        if (type.IsPrimitive && type != typeof(char))
            return Named(type == typeof(float) || type == typeof(double) ? nameof(Real) : nameof(Whole), type);
        if (type.IsSubclassOf(typeof(Delegate))) return Named(nameof(Delegate), type);
        if (Nullable.GetUnderlyingType(type) is { } inner) return Named(nameof(Maybe), inner);
        if (type.IsSZArray) return Named(nameof(Array), type.GetElementType()!);
        if (type.IsGenericType)
        {
            var parts = type.GetGenericArguments();
            // Covers List<T> and the interfaces it implements, such as IEnumerable<T>, since Items
            // always builds a List<T>.
            if (parts.Length == 1 && type.IsAssignableFrom(typeof(List<>).MakeGenericType(parts)))
                return Named(nameof(Items), [type, .. parts]);
            // The single | binds tighter than &&, so both tests of the key type count as one. Maps
            // with other keys fall through to Object.
            if (parts.Length == 2 && parts[0].IsValueType | parts[0] == typeof(string)
                && type.IsAssignableFrom(typeof(Dictionary<,>).MakeGenericType(parts))) return Named(nameof(Map), [type, .. parts]);
        }
        // Accepts only an existing C# object of the type and converts nothing.
        return Named(nameof(Object), type);
    }

    static MethodInfo Named(string name, params Type[] types)
    {
        // A reader must be public and the only public method of its name here, else the search
        // finds nothing or fails as ambiguous. The private Json with a depth does not count.
        var method = typeof(Reader).GetMethod(name, BindingFlags.Static | BindingFlags.Public)!;
        return types.Length == 0 ? method : method.MakeGenericMethod(types);
    }

    /// <summary>Whether there is a value, neither nil nor left out.</summary>
    public static bool Has(Lua lua, int index) => Native.lua_type(lua.state, index) > LuaKind.Nil;

    /// <summary>The object that a method is called on.</summary>
    public static object? Self(Lua lua) =>
        lua.Object(1) is var self && self is IMortal { IsAlive: false } ? throw new ScriptException($"{self} no longer exists") : self;
    /// <summary>
    /// Always throws; the return type lets it stand where a value is expected.
    /// </summary>
    public static object NoSelf<T>(Lua lua) =>
        throw new ScriptException($"A {typeof(T).Name} is needed before the ':' and there is {Name(lua, 1)}");

    public static T Whole<T>(Lua lua, int index) where T : struct, IBinaryInteger<T>
    {
        int fits;
        var value = Native.lua_tointegerx(lua.state, index, &fits);
        // A fraction, or something that is no number, ends up here: 7.5 becomes 7, while nil fails
        // in Cut.
        if (fits == 0) value = Cut(lua, index);
        // Truncating keeps the low bits, and the way back shows whether any were lost: 300 as a
        // byte is 44, which is not 300, so it fails.
        var whole = T.CreateTruncating(value);
        return long.CreateTruncating(whole) == value ? whole : throw Mismatch(lua, index, $"a number that fits {typeof(T).Name}");
    }

    // Divisions give fractions where scripts mean whole numbers.
    static long Cut(Lua lua, int index)
    {
        int fits;
        var value = Native.lua_tonumberx(lua.state, index, &fits);
        // The bound keeps the cast within the range of long and also turns away NaN and the
        // infinities. The cast cuts towards zero, so -2.5 gives -2.
        return fits != 0 && Math.Abs(value) < 9e18 ? (long)value : throw Mismatch(lua, index, "a number");
    }

    public static T Real<T>(Lua lua, int index) where T : struct, IFloatingPoint<T>
    {
        int fits;
        var value = Native.lua_tonumberx(lua.state, index, &fits);
        return fits != 0 ? T.CreateTruncating(value) : throw Mismatch(lua, index, "a number");
    }

    public static T Choice<T>(Lua lua, int index) where T : struct, Enum
    {
        var value = Whole<long>(lua, index);
        // Reads the enum straight from the memory of the long. An enum has at most 8 bytes, so
        // this stays within the value, and it relies on the low bytes coming first.
        return Unsafe.As<long, T>(ref value);
    }

    /// <summary>
    /// Nil and a missing argument lie below Bool and give false. A number or text is refused,
    /// though a script would treat it as true.
    /// </summary>
    public static bool Flag(Lua lua, int index) =>
        Native.lua_type(lua.state, index) <= LuaKind.Bool ? Native.lua_toboolean(lua.state, index) != 0
            : throw Mismatch(lua, index, "true or false");

    public static string? Text(Lua lua, int index) => !Has(lua, index) ? null : lua.Text(index) ?? throw Mismatch(lua, index, "a text");

    public static byte[]? Bytes(Lua lua, int index) => !Has(lua, index) ? null : lua.Bytes(index, out var bytes) ? bytes.ToArray()
        : throw Mismatch(lua, index, "a text");

    public static T? Maybe<T>(Lua lua, int index) where T : struct => Has(lua, index) ? Read<T>(lua, index) : null;

    public static LuaTable? Table(Lua lua, int index) => Kind(lua, index, LuaKind.Table, "a table") ? new(lua, index) : null;

    public static LuaFunction? Function(Lua lua, int index) => Kind(lua, index, LuaKind.Function, "a function") ? new(lua, index) : null;

    /// <summary>
    /// A C# delegate that comes back from a script is used as it is; only a function of the scripts
    /// gets wrapped.
    /// </summary>
    public static T? Delegate<T>(Lua lua, int index) where T : Delegate =>
        lua.Object(index) is T made ? made : Kind(lua, index, LuaKind.Function, "a function") ? lua.Function(index).As<T>() : null;

    /// <summary>
    /// Has three outcomes: false for nil, which callers turn into null, true for the wanted kind,
    /// and an exception for anything else.
    /// </summary>
    static bool Kind(Lua lua, int index, LuaKind wanted, string name) =>
        Has(lua, index) && (Native.lua_type(lua.state, index) == wanted ? true : throw Mismatch(lua, index, name));

    /// <summary>
    /// Nil gives null for reference types but fails for value types, whose default would look like
    /// a real value.
    /// </summary>
    public static T? Object<T>(Lua lua, int index) =>
        lua.Object(index) is T thing ? thing : Has(lua, index) || typeof(T).IsValueType
            ? throw Mismatch(lua, index, $"a {typeof(T).Name}") : default;

    /// <summary>The value as it comes. Whole numbers are int where they fit, else long, as C# takes them when written down.</summary>
    public static object? Any(Lua lua, int index)
    {
        switch (Native.lua_type(lua.state, index))
        {
            case LuaKind.Bool: return Native.lua_toboolean(lua.state, index) != 0;
            case LuaKind.Number:
                // Goes by how Lua stores the number, so 2.0 stays a double.
                if (Native.lua_isinteger(lua.state, index) == 0) return Native.lua_tonumberx(lua.state, index, null);
                var whole = Native.lua_tointegerx(lua.state, index, null);
                // 3000000000 cast to int is -1294967296, which differs, so it stays a long.
                // Without the cast to object both branches would become long, and an int would
                // never come out.
                return whole == (int)whole ? (object)(int)whole : whole;
            case LuaKind.Text: return lua.Text(index);
            case LuaKind.Table: return new LuaTable(lua, index);
            case LuaKind.Function: return new LuaFunction(lua, index);
            default: return lua.Object(index);
        }
    }

    /// <summary>
    /// Gives the exception for the caller to throw, so it fits into expressions. It carries the
    /// place of the argument; for values within a table, Item puts the element or key before the
    /// fault instead.
    /// </summary>
    public static MismatchException Mismatch(Lua lua, int index, string wanted) =>
        new(index, $"should be {wanted} and is {Name(lua, index)}");

    public static string Name(Lua lua, int index) => Native.lua_type(lua.state, index) switch
    {
        LuaKind.Missing or LuaKind.Nil => "nil",
        LuaKind.Bool => "true or false",
        LuaKind.Number => "a number",
        LuaKind.Text => "a text",
        LuaKind.Table => "a table",
        LuaKind.Function => "a function",
        LuaKind.Object => "a " + lua.Object(index)?.GetType().Name,
        _ => "a coroutine",
    };
}
