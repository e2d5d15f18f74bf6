using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Velmora.Generators;

/// <summary>Writes Read for records whose members say with [At(3)] where in a reply they stand.</summary>
[Generator]
public sealed class PositionsGenerator : IIncrementalGenerator
{
    const string at = "Velmora.Game.AtAttribute";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var members = context.SyntaxProvider.ForAttributeWithMetadataName(at,
            (node, _) => node is VariableDeclaratorSyntax or PropertyDeclarationSyntax,
            (found, _) => Line(found.TargetSymbol, found.Attributes[0])).Collect();
        context.RegisterSourceOutput(members, (output, all) =>
        {
            foreach (var type in all.GroupBy(member => member.Type))
                output.AddSource($"{type.Key.Replace('<', '_').Replace('>', '_')}.At.g.cs", $$"""
                #nullable enable
                namespace {{type.First().Space}};

                {{type.First().Head}}
                {{string.Concat(type.Select(member => member.Text))}}    }
                {{type.First().Tail}}

                """);
        });
    }

    static (string Type, string Space, string Head, string Tail, string Text) Line(ISymbol member, AttributeData place)
    {
        var owner = member.ContainingType;
        var inherits = owner.BaseType is { } parent && (parent.Name == "ProtoBase" || HasPlaces(parent));
        var modifier = inherits ? "override " : owner.IsValueType || owner.IsSealed ? "" : "virtual ";
        var head = $"partial {Kind(owner)} {owner.Name}{(inherits ? "" : " : global::Velmora.Game.IRecord")}\n{{\n"
            + $"    public {modifier}void Read(global::Velmora.Engine.JsonValue json)\n    {{";
        if (inherits && HasPlaces(owner.BaseType!)) head += "\n        base.Read(json);";
        var tail = "}";
        for (var outer = owner.ContainingType; outer is not null; outer = outer.ContainingType)
            (head, tail) = ($"partial {Kind(outer)} {outer.Name} {{\n{head}", tail + " }");

        var type = member is IFieldSymbol field ? field.Type : ((IPropertySymbol)member).Type;
        var source = "json" + string.Concat(
            place.ConstructorArguments.SelectMany(argument => argument.Kind == TypedConstantKind.Array ? argument.Values : [argument])
            .Select(step => $"[{SymbolDisplay.FormatPrimitive(step.Value!, true, false)}]"));
        bool Says(string name) => place.NamedArguments.Any(argument => argument.Key == name && argument.Value.Value is true);
        var optional = Says("Optional") || type.NullableAnnotation == NullableAnnotation.Annotated;
        var text = $"        {(optional ? $"if (!{source}.IsNone) " : "")}{member.Name} = {Value(type, source, Says("Lenient"))};\n";
        return (owner.ToDisplayString(), owner.ContainingNamespace.ToDisplayString(), head, tail, text);
    }

    static string Kind(INamedTypeSymbol type) =>
        (type.IsRecord ? "record " : "") + (type.IsValueType ? "struct" : type.IsRecord ? "" : "class");

    static bool HasPlaces(INamedTypeSymbol type) =>
        type.GetMembers().Any(member => member.GetAttributes().Any(attribute => attribute.AttributeClass?.ToDisplayString() == at))
            || type.BaseType is { } parent && HasPlaces(parent);

    static string Value(ITypeSymbol type, string json, bool lenient = false)
    {
        var name = type.WithNullableAnnotation(NullableAnnotation.None).ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);
        string Each(ITypeSymbol item) => $"static item => {Value(item, "item")}{(lenient ? ", lenient: true" : "")}";
        switch (type.SpecialType)
        {
            case SpecialType.System_Int32: return json + ".Int()";
            case SpecialType.System_Int64: return json + ".Long()";
            case SpecialType.System_Single: return json + ".Float()";
            case SpecialType.System_Double: return json + ".Real()";
            case SpecialType.System_String: return json + ".Text()";
            case SpecialType.System_Boolean: return $"global::Velmora.Game.Reading.Flag({json})";
            case SpecialType.System_Byte or SpecialType.System_Int16 or SpecialType.System_UInt16: return $"({name}){json}.Long()";
        }
        if (type.TypeKind == TypeKind.Enum) return $"({name}){json}.Int()";
        if (type is IArrayTypeSymbol array) return $"global::Velmora.Game.Reading.Array({json}, {Each(array.ElementType)})";
        if (type is INamedTypeSymbol { IsGenericType: true } generic)
        {
            var parts = generic.TypeArguments;
            if (generic.Name == "Nullable") return Value(parts[0], json);
            if (generic.Name is "List" or "IReadOnlyList") return $"global::Velmora.Game.Reading.List({json}, {Each(parts[0])})";
        }
        return type.Name == "JsonValue" ? json : $"global::Velmora.Game.Reading.Record<{name}>({json})";
    }
}
