/*
 * Turns members marked with a place into code that fills them from a JSON list. Line describes one
 * member as strings: the opening and closing of its type, a statement that reads it and one that
 * writes it. The output step groups these by type and joins them into one partial type. Value
 * builds the reading expression and Written the writing one, both calling themselves for elements,
 * so a change to one has to be matched in the other. Types in the namespace Velmora.Tables alone
 * get the writing half.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Velmora.Generators;

/// <summary>
/// Writes Read for records whose members say with [At(3)] where in a reply they stand. Those that both sides share can be written, too.
/// </summary>
[Generator]
public sealed class PositionsGenerator : IIncrementalGenerator
{
    const string at = "Velmora.Tables.AtAttribute", shared = "Velmora.Tables";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var members = context.SyntaxProvider.ForAttributeWithMetadataName(at,
            (node, _) => node is VariableDeclaratorSyntax or PropertyDeclarationSyntax,
            (found, _) => Line(found.TargetSymbol, found.Attributes[0])).Collect();
        context.RegisterSourceOutput(members, (output, all) =>
        {
            // Space, Head, Tail and Parent depend on the type alone, so the first member can speak
            // for the group. Angle brackets are replaced for the file name: Pair<T> goes to
            // Pair_T_.At.g.cs. Members that share a place become an #error, which stops the build.
            foreach (var type in all.GroupBy(member => member.Type))
                output.AddSource($"{type.Key.Replace('<', '_').Replace('>', '_')}.At.g.cs", $$"""
                #nullable enable
                namespace {{type.First().Space}};

                {{type.First().Head}}
                {{string.Concat(type.Select(member => member.Text))}}    }
                {{(type.First().Space == shared ? Writer(type.First().Name, type.First().Parent, type.Select(member => member.Written)) : "")}}
                {{type.First().Tail}}
                {{string.Concat(type.GroupBy(member => member.Place).Where(same => same.Count() > 1)
                    .Select(same => $"#error {same.Count()} members of {type.Key} stand at [At({same.Key})]\n"))}}
                """);
        });
    }

    /// <summary>The record can stand wherever a value is expected.</summary>
    static string Writer(string name, string? parent, IEnumerable<string> lines) => $$"""
            public static implicit operator global::Velmora.Engine.JsonValue({{name}} record)
            {
                global::Velmora.Engine.JsonValue json = {{(parent is null ? "[]" : $"({parent})record")}};
        {{string.Concat(lines)}}        return json;
            }
            global::Velmora.Engine.JsonValue global::Velmora.Tables.IAnswer.Write() => this;
        """;

    /// <summary>
    /// The result holds strings and no symbols. Strings compare by value, so an edit that leaves a
    /// member as it was needn't write its type again.
    /// </summary>
    static (string Type, string Name, string? Parent, string Space, string Head, string Tail, string Place, string Text, string Written)
        Line(ISymbol member, AttributeData place)
    {
        var (owner, space) = (member.ContainingType, member.ContainingNamespace.ToDisplayString());
        // HasPlaces also looks further up, so a base without places of its own still counts when
        // one of its ancestors has some; base.Read then reaches that ancestor's Read.
        var parent = owner.BaseType is { } above && HasPlaces(above) ? above.Name : null;
        // A class right below ProtoBase overrides Read as well, but unless places are found above
        // it, parent is null and base.Read isn't called.
        var inherits = parent is not null || owner.BaseType?.Name == "ProtoBase";
        // A shared type names IAnswer even when its base does, because Writer implements Write
        // explicitly and C# allows that only where the type itself lists the interface.
        var face = space == shared ? " : global::Velmora.Tables.IAnswer" : inherits ? "" : " : global::Velmora.Tables.IRecord";
        // Structs and sealed classes can't declare virtual members.
        var modifier = inherits ? "override " : owner.IsValueType || owner.IsSealed ? "" : "virtual ";
        var head = $"partial {Kind(owner)} {owner.Name}{face}\n{{\n"
            + $"    public {modifier}void Read(global::Velmora.Engine.JsonValue json)\n    {{";
        // Inherited members are read before the type's own.
        if (parent is not null) head += "\n        base.Read(json);";
        var tail = "}";
        // Goes from the inside out and wraps one more type each time: for A.B.C the head opens A,
        // then B, then C, and the tail closes three braces. The enclosing types have to be
        // partial, too.
        for (var outer = owner.ContainingType; outer is not null; outer = outer.ContainingType)
            (head, tail) = ($"partial {Kind(outer)} {outer.Name} {{\n{head}", tail + " }");

        var type = member is IFieldSymbol field ? field.Type : ((IPropertySymbol)member).Type;
        // An array argument is flattened into the steps around it. Text is quoted and numbers are
        // not, so the steps 3 and "name" lead to json[3]["name"].
        var steps = place.ConstructorArguments
            .SelectMany(argument => argument.Kind == TypedConstantKind.Array ? argument.Values : [argument])
            .Select(step => SymbolDisplay.FormatPrimitive(step.Value!, true, false)).ToArray();
        var source = "json" + string.Concat(steps.Select(step => $"[{step}]"));
        bool Says(string name) => place.NamedArguments.Any(argument => argument.Key == name && argument.Value.Value is true);
        // A nullable member is optional without saying so. An optional member keeps the value it
        // has when its place is missing; others are assigned in any case.
        var optional = Says("Optional") || type.NullableAnnotation == NullableAnnotation.Annotated;
        // A record that isn't there is told as an empty list.
        var there = IsRecord(type) ? $"{source}.Count > 0" : $"!{source}.IsNone";
        // What isn't expected isn't looked for.
        if (place.ConstructorArguments[0].Value is int)
        {
            // The length is tested before the last step is taken: an optional number at 5, 2 is
            // read if json[5].Count > 2 && !json[5][2].IsNone.
            var last = steps.Length - 1;
            there = $"json{string.Concat(steps.Take(last).Select(step => $"[{step}]"))}.Count > {steps[last]} && {there}";
        }
        var text = $"        {(optional ? $"if ({there}) " : "")}{member.Name} = {(Says("AsNumber") ? $"global::Velmora.Tables.Reading.One({source})" : Value(type, source, Says("Lenient")))};\n";
        // The braces are needed: Written may declare a variable called known, and two such members
        // in one method would clash without a scope of their own.
        var written = $"        {{ json.Put({Written(type, "record." + member.Name, Says("AsNumber"))}, {string.Join(", ", steps)}); }}\n";
        // The place is the whole path, so 2 and 2, 0 are different places while 2, 0 given twice
        // is an error.
        return (owner.ToDisplayString(), owner.Name, parent, space, head, tail, string.Join(", ", steps), text, written);
    }

    /// <summary>
    /// Each part of a partial type must be declared as the same kind. A record class comes out as
    /// record alone, a record struct as record struct.
    /// </summary>
    static string Kind(INamedTypeSymbol type) =>
        (type.IsRecord ? "record " : "") + (type.IsValueType ? "struct" : type.IsRecord ? "" : "class");

    static bool HasPlaces(INamedTypeSymbol type) =>
        type.GetMembers().Any(member => member.GetAttributes().Any(attribute => attribute.AttributeClass?.ToDisplayString() == at))
            || type.BaseType is { } parent && HasPlaces(parent);

    /// <summary>
    /// Strings fall out by their SpecialType, lists by being generic and arrays by not being named
    /// types.
    /// </summary>
    static bool IsRecord(ITypeSymbol type) =>
        type is INamedTypeSymbol { TypeKind: TypeKind.Class, IsGenericType: false, SpecialType: SpecialType.None, Name: not "JsonValue" };

    /// <summary>The value of a member as its place in the list holds it.</summary>
    static string Written(ITypeSymbol type, string value, bool asNumber = false)
    {
        // A flag that is told as a number is written as 1 or 0.
        if (asNumber) return $"{value} ? 1 : 0";
        if (type.TypeKind == TypeKind.Enum) return $"(int){value}";
        // These are widened to int here; Value casts them back when it reads.
        if (type.SpecialType is SpecialType.System_Byte or SpecialType.System_Int16 or SpecialType.System_UInt16) return $"(int){value}";
        if (type.SpecialType != SpecialType.None || type.Name == "JsonValue") return value;
        if (type is IArrayTypeSymbol array)
        {
            // Removing the annotation before the next call is what ends the recursion. A member
            // int[]? Rates gives record.Rates is { } known ? Writing.Each(known, static item =>
            // item) : null.
            if (type.NullableAnnotation != NullableAnnotation.Annotated) return Each(array.ElementType);
            return $"{value} is {{ }} known ? {Written(type.WithNullableAnnotation(NullableAnnotation.NotAnnotated), "known")} : null";
        }
        // Apart from Nullable, a generic type is written as a list of its first type argument.
        if (type is INamedTypeSymbol { IsGenericType: true } generic)
            return generic.Name == "Nullable" ? $"{value} is {{ }} known ? {Written(generic.TypeArguments[0], "known")} : null"
                : Each(generic.TypeArguments[0]);
        // A record that is null is written as an empty list, which fits the test for Count > 0
        // that Line makes for optional records.
        return type.NullableAnnotation == NullableAnnotation.Annotated ? $"{value} is {{ }} known ? known : []" : value;

        string Each(ITypeSymbol item) => $"global::Velmora.Tables.Writing.Each({value}, static item => {Written(item, "item")})";
    }

    static string Value(ITypeSymbol type, string json, bool lenient = false)
    {
        var name = type.WithNullableAnnotation(NullableAnnotation.None).ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);
        // Being lenient applies to the list and isn't handed down to lists within it. A lenient
        // List<int> at 3 gives Reading.List(json[3], static item => item.Int(), lenient: true).
        string Each(ITypeSymbol item) => $"static item => {Value(item, "item")}{(lenient ? ", lenient: true" : "")}";
        switch (type.SpecialType)
        {
            case SpecialType.System_Int32: return json + ".Int()";
            case SpecialType.System_Int64: return json + ".Long()";
            case SpecialType.System_Single: return json + ".Float()";
            case SpecialType.System_Double: return json + ".Real()";
            case SpecialType.System_String: return json + ".Text()";
            case SpecialType.System_Boolean: return $"global::Velmora.Tables.Reading.Flag({json})";
            case SpecialType.System_Byte or SpecialType.System_Int16 or SpecialType.System_UInt16: return $"({name}){json}.Long()";
        }
        if (type.TypeKind == TypeKind.Enum) return $"({name}){json}.Int()";
        if (type is IArrayTypeSymbol array)
        {
            // Some know older forms of a whole list.
            var own = !lenient && array.ElementType.GetMembers("ParseArray").Length > 0;
            // ParseArray takes the list and nothing else, so a lenient member is read by
            // Reading.Array even if its element type has a ParseArray.
            var item = array.ElementType.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);
            return own ? $"{item}.ParseArray({json})" : $"global::Velmora.Tables.Reading.Array({json}, {Each(array.ElementType)})";
        }
        if (type is INamedTypeSymbol { IsGenericType: true } generic)
        {
            var parts = generic.TypeArguments;
            // Reads the inner type; the assignment makes it nullable again.
            if (generic.Name == "Nullable") return Value(parts[0], json);
            if (generic.Name is "List" or "IReadOnlyList") return $"global::Velmora.Tables.Reading.List({json}, {Each(parts[0])})";
        }
        // What no case above has taken is read as a record, other generic types included.
        return type.Name == "JsonValue" ? json : $"global::Velmora.Tables.Reading.Record<{name}>({json})";
    }
}
