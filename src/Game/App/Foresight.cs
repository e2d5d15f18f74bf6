using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velmora.Game;

/// <summary>
/// Compiles the pages, and what the richest of them call, while the player looks around the harbour. Whichever he opens then needn't
/// wait for the compiler.
/// </summary>
static class Foresight
{
    const BindingFlags made = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
    const BindingFlags own = made | BindingFlags.Static | BindingFlags.DeclaredOnly;
    static readonly Assembly[] game = [typeof(Node).Assembly, typeof(LogicBattle).Assembly, typeof(Foresight).Assembly];
    /// <summary>Pages that show the most. What they call, others call too.</summary>
    static readonly Type[] richest = [typeof(UITeamChoosePage), typeof(UIFellowAttrPage), typeof(UITreasureShipGame),
        typeof(UITheWorldOfAdventurePage), typeof(UIInventoryPage), typeof(UIDailyActivityPage)];
    static bool begun;

    /// <summary>Once, when the harbour stands, and only where it can be seen.</summary>
    public static IEnumerator Begin()
    {
        if (begun || !World.Current.Drawing.IsSeen) yield break;
        begun = true;
        yield return Wait.Seconds(1);
        // Any effect of pages will do: the package of all of them stays open.
        CacheResPoolMgr.Instance.PreloadUIEffect("fx_DungeonTeamUIPage_kuo_1_prefab");
        new Thread(() => World.Guard(Compile, "Compiling ahead")) { IsBackground = true, Name = "foresight" }.Start();
    }

    static void Compile()
    {
        var types = game.SelectMany(part => part.GetTypes()).ToArray();
        var next = new Stack<MethodBase>();
        foreach (var type in types)
        {
            if (IsOfPage(type)) foreach (var method in MethodsOf(type)) Compile(method);
            else if (IsWidget(type))
            {
                // Widgets are copied from their templates.
                Node.PrepareCopies(type);
                foreach (var method in MethodsOf(type).Where(IsCalledUnseen)) Compile(method);
            }
            // A page asks for its red dots, and for what is left of the day, by their numbers.
            foreach (var method in MethodsOf(type))
                if (method.IsDefined(typeof(MarkAttribute)) || method.IsDefined(typeof(TriesTodayAttribute))) next.Push(method);
        }
        // Only what opens them is followed further; what their buttons call can wait for a touch.
        foreach (var method in richest.SelectMany(MethodsOf).Where(IsCalledUnseen)) next.Push(method);
        var known = new HashSet<MethodBase>();
        while (next.TryPop(out var method))
        {
            if (!known.Add(method) || !Compile(method) || !game.Contains(method.DeclaringType!.Assembly)) continue;
            foreach (var called in Calls.Of(method).OfType<MethodBase>()) next.Push(called);
            // Nobody calls these by their names: what a class begins with, and the steps of a routine.
            if (method.DeclaringType.TypeInitializer is { } start) next.Push(start);
            if (method.IsConstructor && typeof(IEnumerator).IsAssignableFrom(method.DeclaringType))
                foreach (var step in MethodsOf(method.DeclaringType)) next.Push(step);
        }
    }

    /// <summary>False for one that came compiled, or can't be before it is used.</summary>
    static bool Compile(MethodBase method) => method.DeclaringType is { } type && IsOurs(method, type) && Prepare(method, type);

    /// <summary>One that can't be prepared costs no other.</summary>
    internal static bool Prepare(MethodBase method, Type type)
    {
        try
        {
            // Whatever is called through its base or an interface is passed over unless somebody has asked where it lies.
            if (method.IsVirtual) method.MethodHandle.GetFunctionPointer();
            RuntimeHelpers.PrepareMethod(method.MethodHandle, [.. KindsOf(method, type).Select(kind => kind.TypeHandle)]);
            return true;
        }
        // It belongs to a library of another system.
        catch (Exception problem) when (problem is DllNotFoundException or EntryPointNotFoundException) { }
        catch (Exception problem) { Journal.Exception(problem, $"Compiling {type}.{method.Name} ahead"); }
        return false;
    }

    static IEnumerable<Type> KindsOf(MethodBase method, Type type) =>
        type.GetGenericArguments().Concat(method.IsGenericMethod ? method.GetGenericArguments() : []);

    /// <summary>By the engine, from its base, or for a value in a template.</summary>
    static bool IsCalledUnseen(MethodBase method) => method.IsConstructor || method.IsVirtual || method.IsSpecialName;

    static IEnumerable<MethodBase> MethodsOf(Type type) => type.GetMethods(own).Concat<MethodBase>(type.GetConstructors(own));

    /// <summary>Written here, or made for certain values; the rest came compiled.</summary>
    static bool IsOurs(MethodBase method, Type type) =>
        (game.Contains(type.Assembly) || KindsOf(method, type).Any(kind => kind.IsValueType))
        && !type.IsArray && !method.IsAbstract && !method.ContainsGenericParameters && !type.ContainsGenericParameters
        && !type.IsSubclassOf(typeof(Delegate)) && !method.IsDefined(typeof(UnmanagedCallersOnlyAttribute));

    static bool IsWidget(Type type) => type.IsSubclassOf(typeof(Component)) && !type.IsAbstract
        && type.GetConstructor(made, []) is not null;

    /// <summary>A page, a part of one, or what the compiler has made of their lambdas and routines.</summary>
    static bool IsOfPage(Type type) => type.IsSubclassOf(typeof(UIBasePage)) || type.IsSubclassOf(typeof(UIBasePanel))
        || type.DeclaringType is { } outer && IsOfPage(outer);
}
