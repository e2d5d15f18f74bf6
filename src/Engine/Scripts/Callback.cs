/*
 * Wraps a script function in a delegate of a wanted type, so that C# code can call it like any
 * other. Make looks up the maker for the type, which Compile builds from the signature of Invoke,
 * and hands it the function. The delegate pushes its arguments, makes a protected call and reads
 * back at most one result.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;

namespace Velmora.Engine;

/// <summary>Turns functions of the scripts into delegates. The code for each type of delegate is made once.</summary>
static class Callback
{
    static readonly ConcurrentDictionary<Type, Func<LuaFunction, Delegate>> makers = new();

    public static Delegate Make(Type type, LuaFunction function) => makers.GetOrAdd(type, Compile)(function);

    static Func<LuaFunction, Delegate> Compile(Type type)
    {
        var shape = type.GetMethod("Invoke")!;
        var function = Expression.Parameter(typeof(LuaFunction), "function");
        var lua = Expression.Variable(typeof(Lua), "lua");
        var top = Expression.Variable(typeof(int), "top");
        var arguments = shape.GetParameters().Select(parameter => Expression.Parameter(parameter.ParameterType, parameter.Name)).ToArray();
        var answers = shape.ReturnType != typeof(void);

        var steps = new List<Expression> { Expression.Call(lua, nameof(Lua.Prepare), null, function) };
        steps.AddRange(arguments.Select(argument => Writer.Push(lua, argument)));
        steps.Add(Expression.Call(lua, nameof(Lua.Protected), null, top, Expression.Constant(arguments.Length),
            Expression.Constant(answers ? 1 : 0)));
        // Protected leaves the error handler at top + 1 and the result at top + 2. It must be read
        // before End cuts the stack back to top.
        if (answers) steps.Add(Reader.From(lua, Expression.Add(top, Expression.Constant(2)), shape.ReturnType));

        // Begin stands outside the try: if it throws, it has not raised the depth, and End must
        // not lower it.
        var call = Expression.Lambda(type, Expression.Block([lua, top],
            Expression.Assign(lua, Expression.Property(function, nameof(LuaFunction.Lua))),
            Expression.Assign(top, Expression.Call(lua, nameof(Lua.Begin), null)),
            Expression.TryFinally(Expression.Block(steps), Expression.Call(lua, nameof(Lua.End), null, top))), arguments);
        return Expression.Lambda<Func<LuaFunction, Delegate>>(call, function).Compile();
    }
}
