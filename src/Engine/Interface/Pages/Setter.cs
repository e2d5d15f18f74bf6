using System.Collections.Concurrent;
using System.Reflection;

namespace Velmora.Engine;

/// <summary>Writes attributes into the properties of components: "font-size" goes to FontSize.</summary>
sealed class Setter(Element element, List<PageProblem> problems)
{
    static readonly ConcurrentDictionary<Type, Dictionary<string, PropertyInfo>> known = new();
    readonly List<Component> components = [];
    readonly List<(Component, PropertyInfo, string)> links = [];

    /// <summary>A component class by its bare name, of the engine or of the game.</summary>
    public static Type? Find(string name) => AppDomain.CurrentDomain.GetAssemblies()
        .Where(assembly => assembly == typeof(Component).Assembly
            || assembly.GetReferencedAssemblies().Any(used => used.Name == typeof(Component).Assembly.GetName().Name))
        .SelectMany(assembly => new[] { "Velmora.Engine", "Velmora.Game", "Velmora.Tests" }
            .Select(space => assembly.GetType($"{space}.{name}")))
        .FirstOrDefault(type => type is { IsAbstract: false } && type.IsSubclassOf(typeof(Component)));

    public void Add(Component component) => components.Add(component);

    public void Set(string attribute, string value)
    {
        var name = attribute.Replace("-", "");
        foreach (var component in components)
        {
            var properties = known.GetOrAdd(component.GetType(), static type => type.GetProperties()
                .Where(property => property is { CanWrite: true, SetMethod.IsPublic: true }).ToDictionary(property => property.Name,
                    StringComparer.OrdinalIgnoreCase));
            if (!properties.TryGetValue(name, out var property)) continue;
            // Other nodes may not exist yet.
            if (property.PropertyType == typeof(Node) || property.PropertyType.IsSubclassOf(typeof(Component)))
            {
                links.Add((component, property, value));
                return;
            }
            property.SetValue(component, Values.Read(property.PropertyType, value));
            return;
        }
        problems.Add(element.Problem($"has no attribute \"{attribute}\""));
    }

    /// <summary>Finds the nodes that attributes name by their path from here.</summary>
    public void Link(Node node)
    {
        foreach (var (component, property, path) in links)
        {
            var target = path == "." ? node : node.Find(path);
            object? value = property.PropertyType == typeof(Node) ? target
                : target?.Components.FirstOrDefault(property.PropertyType.IsInstanceOfType);
            if (value is null) problems.Add(element.Problem($"{property.Name}: there is no {property.PropertyType.Name} at \"{path}\""));
            else property.SetValue(component, value);
        }
    }
}
