using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Velmora.Game;

/// <summary>Compiles the pages while the player looks around the harbour. Whichever he opens then needn't wait for the compiler.</summary>
static class Foresight
{
    const BindingFlags made = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
    const BindingFlags own = made | BindingFlags.Static | BindingFlags.DeclaredOnly;
    static bool begun;

    /// <summary>Once, when the harbour stands, and only where it can be seen.</summary>
    public static IEnumerator Begin()
    {
        if (begun || !World.Current.Drawing.IsSeen) yield break;
        begun = true;
        yield return Wait.Seconds(1);
        new Thread(() => World.Guard(Compile, "Compiling ahead")) { IsBackground = true, Name = "foresight" }.Start();
    }

    static void Compile()
    {
        // Widgets are copied from their templates.
        Assembly[] game = [typeof(Node).Assembly, typeof(Foresight).Assembly];
        foreach (var type in game.SelectMany(part => part.GetTypes()))
            if (IsOfPage(type)) Compile(type); else if (IsWidget(type)) Node.PrepareCopies(type);
    }
    static bool IsWidget(Type type) => type.IsSubclassOf(typeof(Component)) && !type.IsAbstract
        && type.GetConstructor(made, []) is not null;

    static void Compile(Type type)
    {
        if (type.ContainsGenericParameters || type.IsSubclassOf(typeof(Delegate))) return;
        foreach (var method in type.GetMethods(own).Concat<MethodBase>(type.GetConstructors(made)))
            if (!method.IsAbstract && !method.ContainsGenericParameters) RuntimeHelpers.PrepareMethod(method.MethodHandle);
    }

    /// <summary>A page, a part of one, or what the compiler has made of their lambdas and routines.</summary>
    static bool IsOfPage(Type type) => type.IsSubclassOf(typeof(UIBasePage)) || type.IsSubclassOf(typeof(UIBasePanel))
        || type.DeclaringType is { } outer && IsOfPage(outer);
}
