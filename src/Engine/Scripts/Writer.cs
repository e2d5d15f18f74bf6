using System.Linq.Expressions;

namespace Velmora.Engine;

/// <summary>Chooses how a C# value of a known type goes to the scripts.</summary>
static class Writer
{
    public static Expression Push(Expression lua, Expression value)
    {
        var form = Type.GetTypeCode(value.Type) switch
        {
            TypeCode.Boolean => typeof(bool),
            TypeCode.SByte or TypeCode.Byte or TypeCode.Int16 or TypeCode.UInt16 or TypeCode.Int32 or TypeCode.UInt32 or TypeCode.Int64
                or TypeCode.UInt64 => typeof(long),
            TypeCode.Single or TypeCode.Double => typeof(double),
            TypeCode.String => typeof(string),
            _ => typeof(object),
        };
        return Expression.Call(lua, typeof(Lua).GetMethod(nameof(Lua.Push),
            System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic, [form])!,
            value.Type == form ? value : Expression.Convert(value, form));
    }
}

// How each kind of value is pushed.
public sealed unsafe partial class Lua
{
    internal void Push(bool value) => Native.lua_pushboolean(state, value ? 1 : 0);
    internal void Push(long value) => Native.lua_pushinteger(state, value);
    internal void Push(double value) => Native.lua_pushnumber(state, value);

    internal void Push(object? value)
    {
        switch (value)
        {
            case null: Native.lua_pushnil(state); break;
            case string text: Push(text); break;
            case bool flag: Push(flag); break;
            case int or long or byte or sbyte or short or ushort or uint or Enum: Push(Convert.ToInt64(value)); break;
            case ulong large: Push((long)large); break;
            case float or double or decimal: Push(Convert.ToDouble(value)); break;
            case char letter: Push(letter.ToString()); break;
            case byte[] bytes: fixed (byte* start = bytes) Native.lua_pushlstring(state, start, (nuint)bytes.Length); break;
            case LuaHandle handle: PushHandle(handle); break;
            case JsonValue { Kind: not (JsonKind.List or JsonKind.Map) } json: Push(Scalar(json)); break;
            default: PushObject(value); break;
        }
    }

    static object? Scalar(JsonValue json) => json.Kind switch
    {
        JsonKind.Bool => json.Bool(),
        JsonKind.Int => json.Long(),
        JsonKind.Real => json.Real(),
        JsonKind.Text => json.Text(),
        JsonKind.Live => json.Live<object>(),
        _ => null,
    };
}
