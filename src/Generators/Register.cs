/*
 * Writes a module initializer that adds the marked classes and methods to the Registry when the
 * assembly is loaded, so nothing has to be searched for at run time. Lines gets each class or
 * method that has attributes and returns one call of Registry.Add for each attribute that
 * Registers accepts. Name and Constant turn symbols and attribute arguments back into source, from
 * which the attribute is made anew.
 */
using System.Collections.Immutable;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Velmora.Generators;

/// <summary>Registers every class and static method that bears an attribute derived from RegisterAttribute.</summary>
[Generator]
public sealed class RegisterGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // The first test sees syntax only and is cheap; the second asks for the symbol.
        // Declarations without a registering attribute give an empty string and are dropped.
        var lines = context.SyntaxProvider.CreateSyntaxProvider(
            (node, _) => node is ClassDeclarationSyntax { AttributeLists.Count: > 0 }
                or MethodDeclarationSyntax { AttributeLists.Count: > 0 },
            (found, cancel) => Lines(found.SemanticModel.GetDeclaredSymbol(found.Node, cancel), found.Node))
            .Where(line => line.Length > 0).Collect();
        context.RegisterSourceOutput(lines, (output, all) =>
        {
            if (all.IsEmpty) return;
            // Sorting the lines keeps the output the same in whatever order the files are met.
            // Registration thus follows the text of the lines, not the order in the source.
            output.AddSource("Registrations.g.cs", $$"""
                static class Registrations
                {
                    [System.Runtime.CompilerServices.ModuleInitializer]
                    internal static void Add()
                    {
                {{string.Concat(all.OrderBy(line => line, System.StringComparer.Ordinal))}}    }
                }

                """);
        });
    }

    static string Lines(ISymbol? symbol, SyntaxNode node)
    {
        var text = new StringBuilder();
        foreach (var attribute in symbol?.GetAttributes() ?? ImmutableArray<AttributeData>.Empty)
        {
            // A partial class is met once for each of its declarations: the one that bears the attribute counts.
            if (!Registers(attribute.AttributeClass) || attribute.ApplicationSyntaxReference is not { } place
                || !node.Span.Contains(place.Span) || place.SyntaxTree != node.SyntaxTree) continue;
            // The nearest declaration around the attribute has to be this very node.
            if (attribute.ApplicationSyntaxReference.GetSyntax().FirstAncestorOrSelf<MemberDeclarationSyntax>() != node) continue;
            var arguments = string.Join(", ", attribute.ConstructorArguments.Select(Constant));
            var fields = string.Join(", ", attribute.NamedArguments.Select(argument => argument.Key + " = " + Constant(argument.Value)));
            // [Mark(3, Late = true)] becomes new MarkAttribute(3) { Late = true }, with the full
            // name of the class.
            var made = $"new {Name(attribute.AttributeClass!)}({arguments}){(fields.Length > 0 ? " { " + fields + " }" : "")}";
            // A class comes with a factory or null, a static method with its containing type and
            // itself. Instance methods give nothing. The written code names its targets directly,
            // so they must be visible within the assembly.
            text.Append(symbol switch
            {
                INamedTypeSymbol type => $"        Velmora.Engine.Registry.Add(new({made}, typeof({Name(type)}), "
                    + $"{(Makes(type) ? $"static () => new {Name(type)}()" : "null")}, null));\n",
                IMethodSymbol { IsStatic: true } method => $"        Velmora.Engine.Registry.Add(new({made}, "
                    + $"typeof({Name(method.ContainingType)}), null, {Name(method.ContainingType)}.{method.Name}));\n",
                _ => "",
            });
        }
        return text.ToString();
    }

    /// <summary>
    /// The climb starts at the attribute's own class, so RegisterAttribute itself counts as well.
    /// </summary>
    static bool Registers(INamedTypeSymbol? type)
    {
        for (; type is not null; type = type.BaseType)
            if (type.Name == "RegisterAttribute" && type.ContainingNamespace.ToDisplayString() == "Velmora.Engine") return true;
        return false;
    }

    /// <summary>
    /// Without a factory stay abstract and static classes and those whose constructor without
    /// parameters is missing, private or protected. Optional parameters count as parameters.
    /// </summary>
    static bool Makes(INamedTypeSymbol type) => !type.IsAbstract && !type.IsStatic &&
        type.InstanceConstructors.Any(
            made => made.Parameters.IsEmpty && made.DeclaredAccessibility is Accessibility.Public or Accessibility.Internal);

    static string Name(ISymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    /// <summary>
    /// The text has to compile to the same value. A float needs its f, or 6.4 would be a double. An
    /// enum is cast from its number, in parentheses so that a negative one isn't taken for a
    /// subtraction.
    /// </summary>
    static string Constant(TypedConstant constant) => constant.Kind switch
    {
        TypedConstantKind.Array => $"new {Name(constant.Type!)} {{ {string.Join(", ", constant.Values.Select(Constant))} }}",
        TypedConstantKind.Type => $"typeof({Name((ISymbol)constant.Value!)})",
        TypedConstantKind.Enum => $"({Name(constant.Type!)})({constant.Value})",
        _ => constant.Type?.SpecialType == SpecialType.System_Single ? SymbolDisplay.FormatPrimitive(constant.Value!, true, false) + "f"
            : constant.ToCSharpString(),
    };
}
