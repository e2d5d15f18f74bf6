namespace Velmora.Engine;

/// <summary>
/// Base of the attributes by which a class or a static method registers itself: pages by id, tables by name, marks by id.
/// A generator collects them, so no central list is edited.
/// </summary>
public abstract class RegisterAttribute : Attribute;

/// <summary>One registered class or static method.</summary>
/// <param name="Attribute">The attribute as written on it.</param>
/// <param name="Type">The class, or the class that holds the method.</param>
/// <param name="Create">Makes a new object; null for methods and for classes without a constructor that needs nothing.</param>
/// <param name="Method">The method as a delegate of its natural type; null for classes.</param>
public sealed record Registration(RegisterAttribute Attribute, Type Type, Func<object>? Create, Delegate? Method);

/// <summary>Everything that registered itself, by kind of attribute. Filled when an assembly is first used.</summary>
public static class Registry
{
    static readonly Dictionary<Type, List<Registration>> all = [];

    public static void Add(Registration entry)
    {
        lock (all)
        {
            if (!all.TryGetValue(entry.Attribute.GetType(), out var list)) all[entry.Attribute.GetType()] = list = [];
            list.Add(entry);
        }
    }

    /// <summary>The registrations made with one attribute, in the order of their names.</summary>
    public static IReadOnlyList<Registration> Of<T>() where T : RegisterAttribute
    {
        lock (all)
            return all.TryGetValue(typeof(T), out var list) ? [.. list.OrderBy(entry => entry.Type.FullName, StringComparer.Ordinal)] : [];
    }
}
