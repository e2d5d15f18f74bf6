/*
 * Collects the marked properties of the whole project and writes one partial class for each owner.
 * Read turns a property and its attribute into plain values; Write turns the sorted properties of
 * one owner into a field and a getter each.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Velmora.Generators;

/// <summary>Writes the body of partial properties marked [Owned], and MakeOwned for those that are made with their owner.</summary>
[Generator]
public sealed class OwnedGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var properties = context.SyntaxProvider.ForAttributeWithMetadataName("Velmora.Game.OwnedAttribute",
            (node, _) => node is PropertyDeclarationSyntax,
            (found, _) => Read((IPropertySymbol)found.TargetSymbol, found.Attributes[0])).Collect();
        context.RegisterSourceOutput(properties, (output, all) =>
        {
            // The properties of an owner have to stay together, since they share one MakeOwned.
            // Sorting by Order also settles in which order MakeOwned reads them.
            foreach (var owner in all.GroupBy(property => (property.Space, property.Owner)))
                output.AddSource($"{owner.Key.Owner}.Owned.g.cs",
                    Write(owner.Key.Space, owner.Key.Owner, owner.OrderBy(property => property.Order).ToImmutableArray()));
        });
    }

    static (string Space, string Owner, string Name, string Type, string Head, int Order, int Relogin, bool Eager,
        bool Static) Read(IPropertySymbol property, AttributeData owned)
    {
        // Both halves of a partial property must have the same accessibility, so it is repeated
        // here. A private one gets no word, as that is the default in a class.
        var access = property.DeclaredAccessibility switch
        {
            Accessibility.Public => "public ",
            Accessibility.Internal => "internal ",
            Accessibility.Protected => "protected ",
            _ => "",
        };
        // The constructor's first argument is the order, the second the relogin. An enum arrives
        // as its underlying int, and the written code casts it back.
        return (property.ContainingNamespace.ToDisplayString(), property.ContainingType.Name, property.Name,
            property.Type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
            access + (property.IsStatic ? "static " : ""), (int)owned.ConstructorArguments[0].Value!,
            (int)owned.ConstructorArguments[1].Value!,
            owned.NamedArguments.Any(argument => argument.Key == "Eager" && argument.Value.Value is true), property.IsStatic);
    }

    static string Write(string space, string owner, ImmutableArray<(string Space, string Owner, string Name, string Type, string Head,
        int Order, int Relogin, bool Eager, bool Static)> properties)
    {
        // MakeOwned reads these properties and drops their values. Nothing written here calls it,
        // so the owner has to; without an eager property there is no MakeOwned to call.
        var eager = properties.Where(property => property.Eager).Select(property => $"        _ = {property.Name};\n").ToArray();
        // A property Bag with order 3 and relogin 1 gets the field ownedBag, made with new(3,
        // (Relogin)1, static () => new()), and a getter that returns ownedBag.Value. Its type
        // therefore needs a constructor that can be called without arguments.
        return $$"""
            #nullable enable
            namespace {{space}};

            partial class {{owner}}
            {
            {{string.Concat(properties.Select(property => $$"""
                    {{(property.Static ? "static " : "")}}readonly global::Velmora.Game.Owned<{{property.Type}}> owned{{property.Name}} =
                        new({{property.Order}}, (global::Velmora.Game.Relogin){{property.Relogin}}, static () => new());
                    {{property.Head}}partial {{property.Type}} {{property.Name}} => owned{{property.Name}}.Value;

                """))}}
            {{(eager.Length == 0 ? "" : $"    void MakeOwned()\n    {{\n{string.Concat(eager)}    }}\n")}}}

            """;
    }
}
