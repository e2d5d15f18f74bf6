using Microsoft.CodeAnalysis;

namespace Velmora.Generators;

/// <summary>Tells the script runtime the names of all types that bear the attribute Scripted, on themselves or on a member.</summary>
[Generator]
public sealed class ScriptedGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var names = context.SyntaxProvider.ForAttributeWithMetadataName("Velmora.Engine.ScriptedAttribute", (_, _) => true,
            (found, _) => Names(found.TargetSymbol as INamedTypeSymbol ?? found.TargetSymbol.ContainingType))
            .Where(line => line.Length > 0).Collect();
        // Rows get the attribute from another generator, whose work is not seen here.
        var rows = context.SyntaxProvider.CreateSyntaxProvider(TablesGenerator.MayBeRow,
            (found, cancel) => TablesGenerator.Row(found, cancel) is { } type ? Names(type) : "").Where(line => line.Length > 0).Collect();
        context.RegisterSourceOutput(names.Combine(rows), (output, found) =>
        {
            var all = found.Left.AddRange(found.Right);
            if (all.IsEmpty) return;
            output.AddSource("ScriptedTypes.g.cs", $$"""
                static class ScriptedTypes
                {
                    [System.Runtime.CompilerServices.ModuleInitializer]
                    internal static void Add() => Velmora.Engine.Exposed.Add(typeof(ScriptedTypes).Assembly,
                        {{string.Join(",\n        ", all.Distinct().OrderBy(line => line, System.StringComparer.Ordinal))}});
                }

                """);
        });
    }

    /// <summary>The path that scripts use, and the name that the runtime finds the type by.</summary>
    static string Names(INamedTypeSymbol type)
    {
        if (type.IsGenericType) return "";
        var mark = type.GetAttributes().FirstOrDefault(attribute => attribute.AttributeClass?.Name == "ScriptedAttribute");
        var path = mark?.ConstructorArguments.Select(argument => argument.Value as string).FirstOrDefault() ?? type.Name;
        var full = type.MetadataName;
        for (var outer = type.ContainingType; outer is not null; outer = outer.ContainingType) full = outer.MetadataName + "+" + full;
        if (!type.ContainingNamespace.IsGlobalNamespace) full = type.ContainingNamespace.ToDisplayString() + "." + full;
        return $"\"{path}\", \"{full}\"";
    }
}
