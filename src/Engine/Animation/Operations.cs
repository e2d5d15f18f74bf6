/*
 * Lets a motion call methods it knows only by name. Make goes through the node's components, looks
 * up a fitting method for each type through a shared cache, and invokes it with the motion's
 * argument converted to the parameter's type.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Velmora.Engine;

/// <summary>Calls public operations of components by name, as motions ask for them.</summary>
static class Operations
{
    static readonly ConcurrentDictionary<(Type, string), MethodInfo?> known = new();

    public static void Make(Node node, MotionCall what)
    {
        var heard = false;
        // Walks a copy, so a called method may add or remove components.
        foreach (var component in node.Components.ToArray())
        {
            // A null result is cached too, sparing types without the method another search.
            if (known.GetOrAdd((component.GetType(), what.Call), Find) is not { } method) continue;
            heard = true;
            World.Guard(() => method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, Arguments(method, what.Argument), null),
                $"{component}, called by a motion");
        }
        if (!heard) Journal.WarnOnce($"A motion calls {what.Call} on {node.Path}, where no component has it");
    }

    /// <summary>
    /// Where overloads exist, the one taking an argument wins over the one without.
    /// </summary>
    static MethodInfo? Find((Type Type, string Name) key) => key.Type.GetMethods(BindingFlags.Instance | BindingFlags.Public)
        .Where(method => method.Name == key.Name && method.GetParameters().Length <= 1 && !method.IsGenericMethod)
        .MaxBy(method => method.GetParameters().Length);

    static object?[] Arguments(MethodInfo method, object? argument)
    {
        if (method.GetParameters() is not [var wanted]) return [];
        var type = wanted.ParameterType;
        // Without an argument, a string parameter gets "", a value type its default.
        if (argument is null) return [type == typeof(string) ? "" : type.IsValueType ? Activator.CreateInstance(type) : null];
        return [type.IsInstanceOfType(argument) ? argument : Convert.ChangeType(argument, type, CultureInfo.InvariantCulture)];
    }
}
