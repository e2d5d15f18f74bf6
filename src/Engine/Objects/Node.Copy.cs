using System.Collections;
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Velmora.Engine;

partial class Node
{
    /// <summary>
    /// A deep copy under a parent, or at the root of the active scene. It bears the same name. Public fields and properties of
    /// components are copied; what points into the tree points into the copy; listeners added by code stay behind.
    /// </summary>
    /// <param name="active">The switch of the copy; without it the same as here.</param>
    public Node Copy(Node? parent = null, bool? active = null)
    {
        var twins = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        var copy = Twin(twins);
        foreach (var (source, twin) in twins)
            if (source is Component component) Settings.Copy(component, (Component)twin, twins);
        if (active is { } wanted) copy.ownActive = wanted;
        if (parent is not null) copy.Join(parent, parent.children.Count); else World.Current.Scenes.Active.Add(copy);
        return copy;
    }

    /// <summary>Makes the code that copies a kind of component, on any thread. Otherwise the first copy waits for it.</summary>
    public static void PrepareCopies(Type component) => _ = (Settings.Maker(component), Settings.Copier(component));

    Node Twin(Dictionary<object, object> twins)
    {
        var twin = new Node(Name) { ownActive = ownActive, Layer = Layer, position = position, rotation = rotation, scale = scale };
        twin.Box = Box?.For(twin);
        twins[this] = twin;
        foreach (var component in components)
        {
            var made = Settings.New(component.GetType());
            made.Attach(twin);
            twin.components.Add(made);
            twins[component] = made;
        }
        foreach (var child in children)
        {
            if (child.IsDoomed) continue;
            var below = child.Twin(twins);
            below.Parent = twin;
            twin.children.Add(below);
        }
        return twin;
    }

    /// <summary>The public fields and properties of component types, copied by code that is made once for each type.</summary>
    static class Settings
    {
        public delegate void Copying(Component from, Component to, Dictionary<object, object> twins);
        static readonly ConcurrentDictionary<Type, Copying> known = new();
        static readonly ConcurrentDictionary<Type, Func<Component>> makers = new();

        public static Component New(Type type) => Maker(type)();
        public static void Copy(Component from, Component to, Dictionary<object, object> twins)
        {
            Copier(from.GetType())(from, to, twins);
            to.CopyFrom(from);
        }

        public static Copying Copier(Type type) => known.GetOrAdd(type, Make);
        public static Func<Component> Maker(Type type) => makers.GetOrAdd(type, static type =>
        {
            var empty = type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])
                ?? throw new InvalidOperationException($"{type.Name} cannot be copied: it has no constructor without arguments");
            return Expression.Lambda<Func<Component>>(Expression.New(empty)).Compile();
        });

        static IEnumerable<MemberInfo> Find(Type type)
        {
            const BindingFlags open = BindingFlags.Instance | BindingFlags.Public;
            var fields = type.GetFields(open)
                .Where(field => !field.IsInitOnly && !typeof(Delegate).IsAssignableFrom(field.FieldType)).Cast<MemberInfo>();
            var properties = type.GetProperties(open).Where(property => property is { CanRead: true, CanWrite: true }
                && property.SetMethod!.IsPublic && property.GetMethod!.IsPublic && property.GetIndexParameters().Length == 0
                && !typeof(Delegate).IsAssignableFrom(property.PropertyType) && property.GetCustomAttribute<NotCopiedAttribute>() is null);
            return fields.Concat(properties);
        }

        static Copying Make(Type type)
        {
            var (from, to) = (Expression.Parameter(typeof(Component)), Expression.Parameter(typeof(Component)));
            var twins = Expression.Parameter(typeof(Dictionary<object, object>));
            var (source, twin) = (Expression.Variable(type), Expression.Variable(type));
            List<Expression> steps =
                [Expression.Assign(source, Expression.Convert(from, type)), Expression.Assign(twin, Expression.Convert(to, type))];
            steps.AddRange(Find(type).Select(Copied));
            return Expression.Lambda<Copying>(Expression.Block([source, twin], steps), from, to, twins).Compile();

            Expression Copied(MemberInfo member)
            {
                Expression value = Expression.MakeMemberAccess(source, member);
                // Numbers and words lead nowhere into the tree.
                if (!value.Type.IsValueType && value.Type != typeof(string))
                    value = Expression.Convert(Expression.Call(((Delegate)Follow).Method, value, twins), value.Type);
                return Expression.Assign(Expression.MakeMemberAccess(twin, member), value);
            }
        }

        static object? Follow(object? value, Dictionary<object, object> twins)
        {
            switch (value)
            {
                case Node or Component: return twins.GetValueOrDefault(value, value);
                case Array array when !array.GetType().GetElementType()!.IsPrimitive:
                    var copy = (Array)array.Clone();
                    if (copy.Rank == 1) for (var i = 0; i < copy.Length; i++) copy.SetValue(Follow(copy.GetValue(i), twins), i);
                    return copy;
                case IList list when value.GetType() is { IsGenericType: true } type && type.GetGenericTypeDefinition() == typeof(List<>):
                    var made = (IList)Activator.CreateInstance(type)!;
                    foreach (var item in list) made.Add(Follow(item, twins));
                    return made;
                default: return value;
            }
        }
    }
}

/// <summary>A public property that is a state of the moment and stays behind when its component is copied.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class NotCopiedAttribute : Attribute;
