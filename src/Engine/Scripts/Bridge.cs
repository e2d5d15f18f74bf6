/*
 * Builds, from reflection data, the functions that read or write a member or call a method for a
 * script. Getter, Setter and Method only wrap a maker in Late; the first call runs it, and what it
 * makes replaces Run in the ScriptCall. The makers join expression steps that read arguments from
 * numbered stack places through Reader, use the member, push the answers through Writer and end
 * with their count. Place 1 holds the object or a constructor's type, so arguments begin at 2, but
 * at 1 for static methods.
 */
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Velmora.Engine;

/// <summary>Makes the calls behind the members that scripts use. The code of each is made when it is first called.</summary>
static class Bridge
{
    /// <summary>
    /// Expression trees match parameters by reference, so the pieces built by different methods fit
    /// into one lambda only because they share this object.
    /// </summary>
    static readonly ParameterExpression lua = Expression.Parameter(typeof(Lua), "lua");

    public static ScriptCall Getter(string name, MemberInfo member) => Late(name, 1, () =>
        member is PropertyInfo { GetMethod: null } ? throw new ScriptException($"{name} can only be set")
            : Compile(Answer(Access(member))));

    /// <summary>Null when only the program itself may set it.</summary>
    public static ScriptCall? Setter(string name, MemberInfo member)
    {
        // A property whose setter has another reach than its getter stays closed: a public get
        // with a private set gives null. Init-only setters are known by the IsExternalInit
        // modifier on their return parameter.
        var open = member switch
        {
            FieldInfo field => !field.IsInitOnly && !field.IsLiteral,
            PropertyInfo { SetMethod: { } set } property => (property.GetMethod is not { } get || Reach(get) == Reach(set)) &&
                !set.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(IsExternalInit)),
            _ => false,
        };
        return !open ? null : Late(name, 1, () =>
        {
            var target = Access(member);
            return Compile([Expression.Assign(target, Reader.From(lua, Expression.Constant(2), target.Type)), Expression.Constant(0)]);
        });
        static MethodAttributes Reach(MethodInfo method) => method.Attributes & MethodAttributes.MemberAccessMask;
    }

    public static ScriptCall Method(string name, MethodBase[] overloads)
    {
        // Places before the first argument are skipped when an error names one: for a method of an
        // object, place 3 is reported as argument 2.
        var first = First(overloads[0]);
        return Late(name, first - 1,
            () => overloads.Length == 1 ? Compile(overloads[0]) : Overloads.Choose(name, first, overloads, Compile));
    }

    // A constructor is called on its type, which stands where the object stands for a method.
    static int First(MethodBase method) => method is MethodInfo { IsStatic: true } ? 1 : 2;

    /// <summary>
    /// The highest stack place a call can fill, or -1 if a by-reference or params parameter occurs.
    /// An instance method with two parameters gives 2 + 2 - 1 = 3, a static one 2.
    /// </summary>
    public static int Width(MethodBase[] overloads) =>
        overloads.Any(method => method.GetParameters().Any(parameter => parameter.ParameterType.IsByRef || IsRest(parameter)))
        ? -1 : overloads.Max(method => method.GetParameters().Length + First(method) - 1);

    public static bool IsRest(ParameterInfo parameter) => parameter.IsDefined(typeof(ParamArrayAttribute), false);

    static ScriptCall Late(string name, int skip, Func<Func<Lua, int>> make)
    {
        // The lambda refers to the variable before the object exists, hence the null. If make
        // throws, Run stays unchanged and the next call tries again.
        ScriptCall call = null!;
        return call = new(name, skip, lua => (call.Run = make())(lua));
    }

    static Func<Lua, int> Compile(MethodBase method)
    {
        var variables = new List<ParameterExpression>();
        var arguments = new List<Expression>();
        var steps = new List<Expression>();
        var answers = new List<Expression>();
        var place = First(method);
        foreach (var parameter in method.GetParameters())
        {
            // For an instance method bool Find(string key, out int value), key is read from place
            // 2, value takes no place, and the script gets the result and then value. A ref
            // parameter is both read and answered, an in parameter only read.
            if (!parameter.ParameterType.IsByRef)
            {
                arguments.Add(Argument(parameter, place++));
                continue;
            }
            var variable = Expression.Variable(parameter.ParameterType.GetElementType()!, parameter.Name);
            variables.Add(variable);
            arguments.Add(variable);
            // Scripts leave out parameters out, and get them after the result.
            if (!parameter.IsOut) steps.Add(Expression.Assign(variable, Reader.From(lua, Expression.Constant(place++), variable.Type)));
            if (!parameter.IsIn) answers.Add(variable);
        }
        Expression call = method is ConstructorInfo made ? Expression.New(made, arguments)
            : Expression.Call(method.IsStatic ? null : Self(method.DeclaringType!), (MethodInfo)method, arguments);
        if (call.Type == typeof(void)) steps.Add(call);
        else
        {
            var result = Expression.Variable(call.Type, "result");
            variables.Add(result);
            steps.Add(Expression.Assign(result, call));
            answers.Insert(0, result);
        }
        steps.AddRange(answers.Select(answer => Writer.Push(lua, answer)));
        // A block has the value of its last expression, so the count must stay last.
        steps.Add(Expression.Constant(answers.Count));
        return Compile(steps, variables);
    }

    static Expression Argument(ParameterInfo parameter, int place)
    {
        var type = parameter.ParameterType;
        if (IsRest(parameter))
            return Expression.Call(typeof(Reader), nameof(Reader.Rest), [type.GetElementType()!], lua, Expression.Constant(place));
        var read = Reader.From(lua, Expression.Constant(place), type);
        if (!parameter.IsOptional) return read;
        // A default of 3 for an int? parameter arrives as a plain int, so it needs the conversion.
        // Null, or no recorded default, gives the default of the type.
        Expression other = parameter.DefaultValue is { } value and not DBNull && value is not Missing
            ? Expression.Convert(Expression.Constant(value), type)
            : Expression.Default(type);
        return Expression.Condition(Expression.Call(typeof(Reader), nameof(Reader.Has), null, lua,
            Expression.Constant(place)), read, other);
    }

    static Expression Access(MemberInfo member)
    {
        var isStatic = member is FieldInfo { IsStatic: true }
            || member is PropertyInfo property && property.GetAccessors(true)[0].IsStatic;
        return Expression.MakeMemberAccess(isStatic ? null : Self(member.DeclaringType!), member);
    }

    // A struct is used where it lies in its box, so that setting a member changes what the script holds.
    static Expression Self(Type type)
    {
        var self = Expression.Call(typeof(Reader), nameof(Reader.Self), null, lua);
        var none = Expression.Call(typeof(Reader), nameof(Reader.NoSelf), [type], lua);
        // TypeAs gives null for an object of another type as well as for none, and only then is
        // NoSelf called.
        return type.IsValueType ? Expression.Unbox(self, type)
            : Expression.Coalesce(Expression.TypeAs(self, type), Expression.Convert(none, type));
    }

    static List<Expression> Answer(Expression value) => [Writer.Push(lua, value), Expression.Constant(1)];

    // Compiling takes four times as long as preparing to interpret, and most members are called a few times only.
    static Func<Lua, int> Compile(List<Expression> steps, IEnumerable<ParameterExpression>? variables = null)
    {
        const int often = 50;
        var code = Expression.Lambda<Func<Lua, int>>(Expression.Block(variables ?? [], steps), lua);
        var run = code.Compile(preferInterpretation: true);
        var calls = 0;
        return lua =>
        {
            // Calls 1 to 49 are interpreted; the 50th compiles first and already runs the compiled
            // code.
            if (++calls == often) run = code.Compile();
            return run(lua);
        };
    }
}
