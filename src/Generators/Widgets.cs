using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Velmora.Generators;

/// <summary>Fields with [Widget] and [Opened] are set when their page is bound or opened, which the compiler cannot see.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class WidgetFields : DiagnosticSuppressor
{
    static readonly ImmutableArray<SuppressionDescriptor> known = ImmutableArray.CreateRange(
        new[] { "CS8618", "CS0649", "CS0169", "CS0414" }
            .Select(id => new SuppressionDescriptor("VEL" + id.Substring(2), id, "set by its page")));
    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions => known;

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (var diagnostic in context.ReportedDiagnostics)
        {
            if (diagnostic.Location.SourceTree is not { } tree) continue;
            var node = tree.GetRoot(context.CancellationToken).FindNode(diagnostic.Location.SourceSpan);
            var symbol = context.GetSemanticModel(tree).GetDeclaredSymbol(node, context.CancellationToken);
            if (symbol?.GetAttributes().Any(attribute => attribute.AttributeClass?.Name is "WidgetAttribute" or "OpenedAttribute") == true)
                context.ReportSuppression(
                    Suppression.Create(known.First(entry => entry.SuppressedDiagnosticId == diagnostic.Id), diagnostic));
        }
    }
}
