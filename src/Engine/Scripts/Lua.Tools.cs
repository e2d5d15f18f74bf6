/*
 * Holds the C# functions that the sandbox script is given, and the lookups behind its type names.
 * Class answers a path with the description of a type, and Member later answers a name on that
 * type, found again by its number. Each tool pushes its results and returns how many there are.
 */
namespace Velmora.Engine;

// What Sandbox.lua needs of the program, in the order in which it takes them.
public sealed unsafe partial class Lua
{
    static readonly ScriptCall[] tools =
    [
        new("source", 0, Source), new("class", 0, Class), new("member", 0, Member),
        new("list", 1, Collection.Item), new("list", 1, Collection.Assign), new("list", 1, Collection.Count),
        new("list", 1, Collection.Keys),
        new("==", 0, lua => lua.Answer(Equals(lua.Object(1), lua.Object(2)))),
        new("tostring", 0, lua => lua.Answer(lua.Object(1)?.ToString())),
        new("coroutine.create", 0, Guard),
        new("IsValid", 0, lua => lua.Answer(Reader.Has(lua, 1) && lua.Object(1) is not IMortal { IsAlive: false })),
        new("JsonValue", 0, lua => { lua.PushObject(Reader.Json(lua, 1) ?? JsonValue.Map()); return 1; }),
        new("print", 0, lua => { Journal.Info(lua.Text(1) ?? ""); return 0; }),
    ];

    int Answer(object? value)
    {
        Push(value);
        return 1;
    }

    static int Source(Lua lua)
    {
        var path = Reader.Text(lua, 1) ?? "";
        // A path names a script of the packages, never a file elsewhere.
        var outside = path.StartsWith('/') || path.Contains("..") || path.Contains('\\') || path.Contains(':');
        return lua.Answer(outside ? null : lua.texts(path));
    }

    static int Class(Lua lua)
    {
        var path = lua.Text(1)!;
        // A type wins over a scope of the same path. With only "Ui.Button" registered, "Ui" gives
        // true, "Ui.Button" the description and "Ux" null.
        if (Exposed.Find(path) is { } type) lua.PushHandle(lua.Describe(lua.makeType, type));
        else lua.Push(Exposed.IsScope(path) ? true : null);
        return 1;
    }

    static int Member(Lua lua)
    {
        var type = Exposed.Numbered(Reader.Whole<int>(lua, 1));
        var name = lua.Text(3) ?? Reader.Name(lua, 3);
        // Nested types come first, but one that is not open falls through to the ordinary member
        // lookup.
        if (type.GetNestedType(name) is { } inner && Exposed.IsOpen(inner))
        {
            lua.Push("constant");
            lua.PushHandle(lua.Describe(lua.makeType, inner));
            return 2;
        }
        var member = ScriptMember.Of(type, Reader.Flag(lua, 2), name)
            ?? throw new ScriptException($"{type.Name} has nothing named {name} that scripts may use");
        if (member.Constant is { } constant)
        {
            lua.Push("constant");
            return 1 + lua.Answer(constant);
        }
        // Three results follow: the kind, the call, and a third that is the width of a method or
        // the setter of a property. A property without a setter gets nil there, so the count stays
        // 3.
        lua.Push(member.Method is null ? "property" : "method");
        lua.Push((member.Method ?? member.Getter)!);
        if (member.Method is not null) lua.Push((long)member.Width);
        else if (member.Setter is { } setter) lua.Push(setter);
        else lua.Push((string?)null);
        return 3;
    }
}
