using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Velmora.Engine;

/// <summary>
/// A field that <see cref="Widgets.Bind"/> sets to the node or component at this path of the page's template.
/// An array takes a path with "{i}", which counts from 0.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WidgetAttribute(string path) : Attribute
{
    public string Path => path;
    /// <summary>The length of an array.</summary>
    public int Count { get; init; }
    /// <summary>The first number in place of "{i}".</summary>
    public int First { get; init; }
}

/// <summary>
/// A method that is called when the widget at this path is clicked. For a toggle it is called when that is switched on, or at each
/// change if it takes a bool; for a field, when Enter is pressed there. With "{i}" in the path it takes the number.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ClickAttribute(string path) : Attribute
{
    public string Path => path;
    public int Count { get; init; } = 1;
    /// <summary>The first number in place of "{i}".</summary>
    public int First { get; init; }
}

/// <summary>
/// Names the template whose widgets a class binds, such as "ui/pages:MailUIPage". Attributes that register pages build on it.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false, AllowMultiple = true)]
public class TemplateAttribute(string template) : RegisterAttribute
{
    public string Template => template;
}

/// <summary>Binds the fields of page classes to their templates, and checks that they fit.</summary>
public static class Widgets
{
    sealed record Bound(FieldInfo Field, WidgetAttribute Widget, bool MayMiss)
    {
        public Type Kind => Field.FieldType.IsArray ? Field.FieldType.GetElementType()! : Field.FieldType;
        public IEnumerable<string> Paths => Field.FieldType.IsArray
            ? Enumerable.Range(Widget.First, Widget.Count).Select(i => Widget.Path.Replace("{i}", $"{i}")) : [Widget.Path];
    }
    static readonly ConcurrentDictionary<Type, Bound[]> known = new();

    static Bound[] Of(Type type) => known.GetOrAdd(type, static type =>
    {
        var nullable = new NullabilityInfoContext();
        var all = new List<Bound>();
        for (var at = type; at is not null; at = at.BaseType)
            foreach (var field in at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic
                | BindingFlags.DeclaredOnly))
                if (field.GetCustomAttribute<WidgetAttribute>() is { } widget)
                    all.Add(new(field, widget, nullable.Create(field).WriteState == NullabilityState.Nullable));
        return [.. all];
    });

    /// <summary>
    /// Sets every field with <see cref="WidgetAttribute"/>. What is missing leaves a field that may be null at null; for any other
    /// an unseen stand-in is made, so that a faulty template costs one widget and not the page.
    /// </summary>
    public static void Bind(object page, Node template)
    {
        foreach (var bound in Of(page.GetType()))
        {
            if (!bound.Field.FieldType.IsArray) { bound.Field.SetValue(page, Find(bound, template, bound.Widget.Path, page)); continue; }
            var all = Array.CreateInstance(bound.Kind, bound.Widget.Count);
            foreach (var (path, i) in bound.Paths.Select((path, i) => (path, i))) all.SetValue(Find(bound, template, path, page), i);
            bound.Field.SetValue(page, all);
        }
    }

    sealed record Clicked(MethodInfo Method, ClickAttribute Click)
    {
        public IEnumerable<(string Path, int Number)> Places =>
            Enumerable.Range(Click.First, Click.Count).Select(i => (Click.Path.Replace("{i}", $"{i}"), i));
    }
    static readonly ConcurrentDictionary<Type, Clicked[]> clicks = new();

    static Clicked[] ClicksOf(Type type) => clicks.GetOrAdd(type, static type =>
    {
        var all = new List<Clicked>();
        for (var at = type; at is not null; at = at.BaseType)
            foreach (var method in Marked(at))
                foreach (var click in method.GetCustomAttributes<ClickAttribute>(false)) all.Add(new(method, click));
        return [.. all];
    });

    static readonly ConcurrentDictionary<Assembly, MetadataReader> names = new();
    static unsafe MetadataReader Names(Assembly part) => names.GetOrAdd(part, static part =>
        part.TryGetRawMetadata(out var start, out var length) ? new(start, length) : throw new BadImageFormatException(part.FullName));

    /// <summary>
    /// Its own methods with any attribute. Asked for all of them, the runtime would describe them to itself for ever, with those
    /// that are inherited: 30,000 for the pages of the game. Code that is changed while the game runs is known to the runtime only.
    /// </summary>
    static IEnumerable<MethodInfo> Marked(Type type) => type.IsGenericType || MetadataUpdater.IsSupported
        ? type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        : Names(type.Assembly).GetTypeDefinition((TypeDefinitionHandle)MetadataTokens.Handle(type.MetadataToken)).GetMethods()
            .Where(method => Names(type.Assembly).GetMethodDefinition(method).GetCustomAttributes().Count > 0)
            .Select(method => type.Module.ResolveMethod(MetadataTokens.GetToken(method))).OfType<MethodInfo>()
            .Where(method => !method.IsStatic);

    /// <summary>
    /// The paths at which a page wants to be clicked, and what is to be called there with the new state: true for a button.
    /// </summary>
    public static IEnumerable<(string Path, Action<bool> Call)> Clicks(object page)
    {
        foreach (var clicked in ClicksOf(page.GetType()))
            foreach (var (path, number) in clicked.Places) yield return (path, Call(clicked.Method, page, number));
    }

    static Action<bool> Call(MethodInfo method, object page, int number)
    {
        if (method.GetParameters() is not [var parameter])
        {
            var plain = method.CreateDelegate<Action>(page);
            return on => { if (on) plain(); };
        }
        if (parameter.ParameterType == typeof(bool)) return method.CreateDelegate<Action<bool>>(page);
        var counted = method.CreateDelegate<Action<int>>(page);
        return on => { if (on) counted(number); };
    }

    static object? Find(Bound bound, Node template, string path, object page)
    {
        var node = path.Length == 0 ? template : template.Find(path);
        if (Part(node, bound.Kind) is { } found) return found;
        if (bound.MayMiss) return null;
        Journal.Warn($"{page.GetType().Name}.{bound.Field.Name} finds no {bound.Kind.Name} at \"{path}\" in {template.Name}");
        node ??= new(path, template, active: false);
        if (bound.Kind == typeof(Node)) return node;
        return bound.Kind == typeof(Box) ? node.NeedBox() : node.Add((Component)Activator.CreateInstance(bound.Kind)!);
    }

    static object? Part(Node? node, Type kind) =>
        node is null || kind == typeof(Node) ? node : kind == typeof(Box) ? node.Box
            : node.Components.FirstOrDefault(kind.IsInstanceOfType);

    /// <summary>
    /// Compares classes with the templates they name. Gives a line for each widget that is missing, with class, field, path and file.
    /// </summary>
    /// <param name="open">Gives the template of a name and the file it comes from; null when there is none.</param>
    public static IEnumerable<string> Check(Assembly assembly, Func<string, (Node Root, string File)?> open)
    {
        foreach (var type in assembly.GetTypes())
            foreach (var template in type.GetCustomAttributes<TemplateAttribute>())
            {
                var all = Of(type);
                if (all.Length + ClicksOf(type).Length == 0) continue;
                if (open(template.Template) is not { } found)
                {
                    yield return $"{type.Name} wants the template {template.Template}, for which there is no file";
                    continue;
                }
                foreach (var bound in all.Where(bound => !bound.MayMiss))
                    foreach (var path in bound.Paths)
                    {
                        var node = path.Length == 0 ? found.Root : found.Root.Find(path);
                        if (Part(node, bound.Kind) is not null) continue;
                        var there = node is null ? Missing(found.Root, path)
                            : "there is "
                                + string.Join(", ", node.Components.Select(part => part.GetType().Name).DefaultIfEmpty("only a box"));
                        yield return $"{found.File}: {type.Name}.{bound.Field.Name} wants a {bound.Kind.Name} at \"{path}\"; {there}";
                    }
                foreach (var clicked in ClicksOf(type))
                    foreach (var (path, _) in clicked.Places)
                        if (path.Length > 0 && found.Root.Find(path) is null)
                            yield return $"{found.File}: {type.Name}.{clicked.Method.Name} wants something to click at \"{path}\"; "
                                + $"{Missing(found.Root, path)}";
            }
    }

    static string Missing(Node node, string path)
    {
        foreach (var step in path.Split('/'))
        {
            if (node.Find(step) is not { } next)
                return $"{node.Name} has no {step}, only "
                    + string.Join(", ", node.Children.Select(child => child.Name).DefaultIfEmpty("nothing"));
            node = next;
        }
        return "";
    }
}
