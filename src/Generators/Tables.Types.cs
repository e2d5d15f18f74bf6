/*
 * Chooses the source text that handles a column by the column's type. Read, Write, Make and Shape
 * tell collections from records and simple values and call themselves for elements, so nested
 * collections need no case of their own. Read and Write have to branch alike, or a written table
 * couldn't be read back.
 */
using Microsoft.CodeAnalysis;

namespace Velmora.Generators;

// How each type of a column is read, written, made and checked.
partial class TablesGenerator
{
    static string Name(ITypeSymbol type) =>
        type.WithNullableAnnotation(NullableAnnotation.NotAnnotated).ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);
    static bool Collects(ITypeSymbol type) => type is IArrayTypeSymbol || type.Name == "Keyed";

    /// <summary>An array or a map of records or simple values: what its elements are, and the operation that handles it.</summary>
    static ITypeSymbol? Element(ITypeSymbol type, out string operation)
    {
        // This says Map for simple types, too; only a result that isn't null gives it a meaning.
        operation = type is IArrayTypeSymbol ? "List" : "Map";
        return type is IArrayTypeSymbol list ? list.ElementType
            : type is INamedTypeSymbol { Name: "Keyed" } map ? map.TypeArguments[0] : null;
    }

    /// <summary>
    /// Lists of int have a call of their own: int[][] gives from.List(static from =&gt;
    /// from.Ints()), Keyed&lt;string&gt; gives from.Map(static from =&gt; from.Text()).
    /// </summary>
    static string Read(ITypeSymbol type) => Element(type, out var operation) is { } element
        ? element.SpecialType == SpecialType.System_Int32 && operation == "List" ? "from.Ints()"
            : Derives(element, "TableRecord") ? $"from.{operation}<{Name(element)}>()"
            : $"from.{operation}(static from => {Read(element)})"
        : Derives(type, "TableRecord") ? $"from.One<{Name(type)}>()" : $"from.{Simple(type)}()";

    static string Write(ITypeSymbol type, string value) => Element(type, out var operation) is { } element
        ? element.SpecialType == SpecialType.System_Int32 && operation == "List" ? $"to.Ints({value})"
            : Derives(element, "TableRecord") ? $"to.{operation}({value})"
            : $"to.{operation}({value}, static (to, value) => {Write(element, "value")})"
        : Derives(type, "TableRecord") ? $"{value}.Serialize(to)" : $"to.{Simple(type)}({value})";

    /// <summary>
    /// A JsonValue is handed on as it is. Lists of int get no short cut here: they become
    /// Bundle.List with Bundle.Int for each element.
    /// </summary>
    static string Make(ITypeSymbol type, string value) =>
        type.Name == "JsonValue" ? value : Element(type, out var operation) is { } element
        ? Derives(element, "TableRecord") ? $"Bundle.{operation}<{Name(element)}>({value})"
            : $"Bundle.{operation}({value}, static value => {Make(element, "value")})"
        : Derives(type, "TableRecord") ? $"Bundle.One<{Name(type)}>({value})" : $"Bundle.{Simple(type)}({value})";

    /// <summary>
    /// Both kinds of vector share one shape.
    /// </summary>
    static string Shape(ITypeSymbol type) => type.Name == "JsonValue" ? "Shape.Any" : Element(type, out var operation) is { } element
        ? $"Shape.{operation}({Shape(element)})"
        : Derives(type, "TableRecord") ? $"Shape.One<{Name(type)}>()" : type.Name is "Vector2" or "Vector3" ? "Shape.Vector"
        : $"Shape.{Simple(type)}";

    /// <summary>
    /// A type without a case yields a name such as NoColumnHasTheType_Double, so the compiler's
    /// error tells which type is missing.
    /// </summary>
    static string Simple(ITypeSymbol type) => type.SpecialType switch
    {
        SpecialType.System_Int32 => "Int",
        SpecialType.System_Single => "Float",
        SpecialType.System_Boolean => "Flag",
        SpecialType.System_String => "Text",
        _ => type.Name is "Vector2" or "Vector3" ? type.Name : $"NoColumnHasTheType_{type.Name}",
    };
}
