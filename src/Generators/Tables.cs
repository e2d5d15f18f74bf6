/*
 * Finds the partial classes that derive from TableRecord and writes the rest of each one. Class
 * collects the columns, assigns their places and then appends constructor, operations, shape and
 * table members to one text. Each Column reads its ColumnAttribute and supplies the expression
 * that converts it from the bundle and the shape that describes it. Lookup adds a typed getter to
 * DataTableMgr for each row class bound to a table, and Names turns names.txt into constants. The
 * order of the columns runs through all of it, since files are read and written in that order.
 */
using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Velmora.Generators;

/// <summary>
/// Writes what table rows have in common: every public field of a class derived from TableRecord is a column, and reading,
/// writing, converting and disposing follow from them. An operation that a class declares itself is left to it;
/// what would have been generated is then there as ReadColumns, WriteColumns, ParseColumns or DisposeColumns.
/// </summary>
[Generator]
public sealed partial class TablesGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // A class that is no row gives the default tuple, whose Source is null, and is dropped by
        // the filter.
        var classes = context.SyntaxProvider.CreateSyntaxProvider(MayBeRow, (found, cancel) =>
            Row(found, cancel) is { } type ? (File: type.ToDisplayString(), Source: Class(type), Lookup: Lookup(type)) : default)
            .Where(found => found.Source is not null);
        context.RegisterSourceOutput(classes, (output, found) => output.AddSource(found.File + ".g.cs", found.Source));
        // The getters are members of one class and so go into one file. Selecting the lookup lines
        // first means that a changed column alone doesn't write that file again.
        context.RegisterSourceOutput(classes.Select((found, _) => found.Lookup).Where(line => line.Length > 0)
            .Collect(), (output, lines) =>
        {
            if (lines.Length > 0)
                output.AddSource("Lookups.g.cs",
                    "#nullable enable\nnamespace Velmora.Tables;\n\npartial class DataTableMgr\n"
                    + $"{{\n{string.Concat(lines.OrderBy(line => line, System.StringComparer.Ordinal))}}}\n");
        });

        // One file at most may match, since its output has a fixed name.
        var names = context.AdditionalTextsProvider.Where(file => file.Path.EndsWith("names.txt"))
            .Select((file, cancel) => file.GetText(cancel)!.ToString());
        context.RegisterSourceOutput(names, (output, text) => output.AddSource("TableName.g.cs", Names(text)));
    }

    /// <summary>
    /// Of a class in several parts, only the part that names the base passes, so the class isn't
    /// written once for each part. ScriptedGenerator uses this test and Row as well and has to find
    /// the same classes.
    /// </summary>
    internal static bool MayBeRow(SyntaxNode node, CancellationToken cancel) => node is ClassDeclarationSyntax { BaseList: not null } found
        && found.Modifiers.Any(SyntaxKind.PartialKeyword);
    internal static INamedTypeSymbol? Row(GeneratorSyntaxContext found, CancellationToken cancel) =>
        found.SemanticModel.GetDeclaredSymbol(found.Node, cancel) is INamedTypeSymbol type && Derives(type, "TableRecord")
            && type.Name != "TableBase" ? type : null;

    static string Names(string text)
    {
        // The first word of a line is the table's name, the last one the constant: "items_cfg
        // Items" gives Items = "items_cfg". A single word serves as both. Empty lines and those
        // that start with # are skipped.
        var names = text.Split('\n').Select(line => line.Trim()).Where(line => line.Length > 0 && line[0] != '#')
            .Select(line => line.Split(' ')).ToArray();
        // InOrder keeps the order of the lines, so moving a line changes it.
        return $"namespace Velmora.Tables;\n\npublic static class TableName\n{{\n" +
            string.Concat(names.Select(name => $"    public const string {name[name.Length - 1]} = \"{name[0]}\";\n")) +
            $"\n    internal static readonly string[] InOrder = [{string.Join(", ", names.Select(name => $"\"{name[0]}\""))}];\n}}\n";
    }

    static string Lookup(INamedTypeSymbol type)
    {
        // A class gets no getter unless its attribute has exactly one constructor argument and
        // that is a string.
        if (type.GetAttributes().FirstOrDefault(
            attribute => attribute.AttributeClass?.Name == "TableAttribute") is not { ConstructorArguments: { Length: 1 } given } bound
            || given[0].Value is not string table) return "";
        // [Table("items")] on a class Item gives GetItem(int id), which returns Row<Item>("items",
        // id). Lookup sets another name, and an empty one leaves the getter out.
        var name = Option(bound, "Lookup") as string ?? "Get" + type.Name;
        return name.Length == 0 ? "" : $"    public {type.Name}? {name}(int id) => Row<{type.Name}>(\"{table}\", id);\n";
    }

    static string Class(INamedTypeSymbol type)
    {
        // The array matters: Place is set on these objects further down, and enumerating again
        // would make new ones without it.
        var columns = Columns(type).ToArray();
        var isRow = Derives(type, "TableBase");
        var table = type.GetAttributes().FirstOrDefault(attribute => attribute.AttributeClass?.Name == "TableAttribute");
        // A row has an id unless its table says WithoutId; one without the attribute has an id,
        // too.
        var hasId = isRow && Option(table, "WithoutId") is not true;
        var byPlace = Marked(type, "ByPlaceAttribute");
        // Reading and writing files use these columns, Parse and Shape those in inBundle. A column
        // marked neither way is in both.
        var inFile = columns.Where(column => !column.Is("BundleOnly")).ToArray();
        var inBundle = columns.Where(column => !column.Is("FileOnly")).ToArray();
        // Only columns of the bundle are counted. If the second of three is FileOnly, the others
        // get the places 0 and 1.
        for (var i = 0; i < inBundle.Length; i++) inBundle[i].Place = byPlace ? i : -1;
        // Such a column takes the entire value instead of one entry, and its shape becomes that of
        // the class.
        var whole = inBundle.FirstOrDefault(column => column.Is("Whole"));

        var body = new StringBuilder();
        // Nullable collections are left out, so Dispose doesn't touch them.
        var lists = columns.Where(column => !column.Nullable && Collects(column.Type)).ToArray();
        // Inherited columns are left out because the constructor of the base makes them.
        var made = columns.Where(column => column.Of(type) && !column.Nullable && column.Type.IsReferenceType
            && column.Type.SpecialType != SpecialType.System_String).ToArray();
        // A class that declares a constructor has to make its collections and records itself.
        if (made.Length > 0 && type.InstanceConstructors.All(found => found.IsImplicitlyDeclared))
            Method($"{(type.IsAbstract ? "protected" : "public")} {type.Name}()",
                made.Select(column => $"{column.Name} = {(column.Type is IArrayTypeSymbol ? "[]" : "new()")};"));
        // The classes that share these columns read and write them.
        if (type.IsAbstract) return Whole();

        // The id comes before the columns, here and in Serialize. Both go through inFile in the
        // same order and have to be changed together.
        Operation("Deserialize", "ReadColumns", "TableReader from", inFile.Select(column => $"{column.Name} = {Read(column.Type)};"),
            hasId ? "id = from.Int();" : null);
        Operation("Serialize", "WriteColumns", "TableWriter to", inFile.Select(column => Write(column.Type, column.Name) + ";"),
            hasId ? "to.Int(id);" : null);
        // A record without collections keeps the Dispose it inherits, while a row gets one even if
        // there is nothing to clear.
        if (lists.Length > 0 || isRow)
            Operation("Dispose", "DisposeColumns", "",
                lists.Select(column => column.Type is IArrayTypeSymbol ? $"{column.Name} = [];" : $"{column.Name}.Clear();"), null);
        // The expressions from Convert refer to row and value by name, so these names must stay. A
        // Whole column reads value itself, and row isn't declared then.
        Operation("Parse", "ParseColumns", "JsonValue value", inBundle.Select(column => $"{column.Name} = {column.Convert()};"),
            whole is not null ? null : byPlace ? "var row = Bundle.Places(value);" : "var row = Bundle.Record(value);");

        if (!Declares("Shape"))
        {
            // Each key is a part of its own: a column numbered from 1 to 3 adds three parts.
            var parts =
                inBundle.SelectMany(
                    column =>
                        column.BundleKeys.Select(key => (column, key)))
                    .Select(
                        part =>
                            $"new Part(\"{part.key}\", {part.column.Shape}{(part.column.Optional ? ", Optional: true" : "")}"
                                + $"{(part.column.Is("Lenient") ? ", Lenient: true" : "")})");
            // The shape is made on first use and then shared by all objects of the class, as it
            // depends on the class alone.
            body.Append("    static Shape? shape;\n    public override Shape Shape => shape ??= ")
                .Append(whole is not null ? whole.Shape
                    : $"new(ShapeKind.{(byPlace ? "Places" : "Record")}, null{string.Concat(parts.Select(part => ",\n        " + part))})")
                .Append(";\n");
        }
        // Parser and Converter are static, so a row that derives from the concrete row of another
        // table hides its parent's pair with new.
        if (isRow && table is not null)
        {
            // For scripts that register a table of such rows.
            var again = type.BaseType is { IsAbstract: false } parent
                && parent.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "TableAttribute") ? "new " : "";
            var rows = $"RowClass.Of(typeof({type.Name}))";
            body.Append($"    public static {again}Keyed<TableBase> Parser(TableReader stream) => {rows}.Parse(stream);\n")
                .Append($"    public static {again}Keyed<TableBase>? Converter(JsonValue data) => {rows}.Convert(data);\n");
        }
        // The rows of a grouped table lie in a map within a map. Grouped and Listed exclude each
        // other: with both, TableShape would be declared twice and not compile.
        if (Option(table, "Grouped") is true) body.Append("    public override Shape TableShape => Shape.Map(Shape.Map(Shape));\n");
        if (Option(table, "Listed") is true) body.Append("    public override Shape TableShape => Shape.List(Shape);\n");

        return Whole();

        string Whole()
        {
            // The innermost class is pushed first, so the stack gives the outermost one first,
            // which is the order in which they have to be opened.
            var outer = new Stack<string>();
            for (var holder = type.ContainingType; holder is not null; holder = holder.ContainingType) outer.Push(holder.Name);
            return "#nullable enable\nusing Velmora.Engine;\n\nnamespace Velmora.Tables;\n\n"
                + $"{string.Concat(outer.Select(name => $"partial class {name} {{\n"))}"
                + $"{(Marked(type, "ScriptedAttribute") ? "" : "[Scripted]\n")}partial class {type.Name}\n"
                + $"{{\n{body}}}\n{string.Concat(outer.Select(_ => "}\n"))}";
        }

        // Only members of the class itself count, not inherited ones, and parameters aren't
        // compared: any Parse that isn't static is enough.
        bool Declares(string name) => type.GetMembers(name).Any(member => !member.IsImplicitlyDeclared && !member.IsStatic);

        // The first line goes into the method under either name, so ReadColumns reads the id as
        // well and a Deserialize that calls it mustn't do so before.
        void Operation(string name, string alone, string takes, IEnumerable<string> lines, string? first) =>
            Method(Declares(name) ? $"void {alone}({takes})" : $"public override void {name}({takes})",
                first is null ? lines : lines.Prepend(first));

        void Method(string head, IEnumerable<string> lines) =>
            body.Append("    ").Append(head).Append("\n    {\n")
                .Append(string.Concat(lines.Select(line => $"        {line}\n"))).Append("    }\n");
    }

    /// <summary>Inherited columns come first.</summary>
    static IEnumerable<Column> Columns(INamedTypeSymbol type)
    {
        // The recursion ends at the common bases, whose fields are no columns.
        if (type.Name is "TableRecord" or "TableBase" or "Object" || type.BaseType is null) return [];
        // The order of declaration is the order in the file. Moving, adding or removing a public
        // field changes what Deserialize expects, and existing files have to be written anew.
        return Columns(type.BaseType).Concat(type.GetMembers().OfType<IFieldSymbol>()
            .Where(field => field is { DeclaredAccessibility: Accessibility.Public, IsStatic: false, IsConst: false,
                IsImplicitlyDeclared: false })
            .Select(field => new Column(field)));
    }

    /// <summary>
    /// One column, as its field and its ColumnAttribute describe it. Shape and Convert each choose
    /// a case by the same options, so an option that changes how a value is converted usually needs
    /// its counterpart in Shape.
    /// </summary>
    sealed class Column(IFieldSymbol column)
    {
        readonly AttributeData? says = column.GetAttributes()
            .FirstOrDefault(attribute => attribute.AttributeClass?.Name == "ColumnAttribute");
        /// <summary>
        /// At -1 the column is looked up by its key. Class sets this before it asks for Convert.
        /// </summary>
        public int Place = -1;

        public string Name => column.Name;
        public ITypeSymbol Type => column.Type;
        public bool Nullable => column.NullableAnnotation == NullableAnnotation.Annotated;
        /// <summary>
        /// With the key Slot, NumberedFrom 1 and NumberedTo 3 give Slot1, Slot2 and Slot3. Without
        /// an end the single key is Slot#, which stands for the open row of numbers.
        /// </summary>
        public IEnumerable<string> BundleKeys => NumberedFrom is not { } first ? [Key] : NumberedTo == 0 ? [Key + "#"]
            : Enumerable.Range(first, NumberedTo - first + 1).Select(number => Key + number);
        string Key => says?.ConstructorArguments.FirstOrDefault().Value as string ?? column.Name;
        /// <summary>
        /// An open row of numbers may be empty, and a column with a value for Or has something to
        /// fall back on.
        /// </summary>
        public bool Optional => NumberedFrom is not null && NumberedTo == 0 || Is("Optional") || Option(says, "Or") is not null;
        public bool Of(INamedTypeSymbol type) => SymbolEqualityComparer.Default.Equals(column.ContainingType, type);
        public bool Is(string option) => Option(says, option) is true;

        /// <summary>Of the row's class, or of the one that defines what the column holds.</summary>
        IMethodSymbol? By => Option(says, "By") is not string name ? null
            : new[] { column.ContainingType, Element(Type, out _)?.ContainingType }
                .SelectMany(owner => owner?.GetMembers(name).OfType<IMethodSymbol>() ?? []).FirstOrDefault();
        /// <summary>
        /// With By, the bundle holds what that method takes, not what the column holds: if it takes
        /// a string[], a list of texts is made and handed to it.
        /// </summary>
        ITypeSymbol Taken => By?.Parameters[0].Type ?? Type;

        string Operation => Is("Values") ? "Values" : Taken is IArrayTypeSymbol ? "List" : "Map";
        string? EachUnder => Option(says, "EachUnder") as string;
        int NumberedTo => Option(says, "NumberedTo") as int? ?? 0;
        int? NumberedFrom => Option(says, "NumberedFrom") as int?;

        /// <summary>
        /// EachUnder "id" on an int[] describes a list of records with one part:
        /// Shape.List(new(ShapeKind.Record, null, new Part("id", Shape.Int))). A numbered column
        /// gives the shape of one element, because each of its keys is a part.
        /// </summary>
        public string Shape => Is("AnyText") ? "Shape.AnyText"
            : EachUnder is { } under ? $"Shape.{(Operation == "List" ? "List" : "Map")}"
                + $"(new(ShapeKind.Record, null, new Part(\"{under}\", {TablesGenerator.Shape(Element(Taken, out _)!)})))"
            : NumberedFrom is not null ? TablesGenerator.Shape(Element(Taken, out _)!)
            : Is("Values") ? Apart(Taken, "value").Shape
            : TablesGenerator.Shape(Taken);

        public string Convert()
        {
            // The source is the entire value, a place such as row[2] or a key such as
            // row["Price"].
            var value = Is("Whole") ? "value" : Place >= 0 ? $"row[{Place}]" : $"row[\"{Key}\"]";
            // The first case that fits wins, so a lenient column ignores EachUnder, numbers and
            // Values. Numbered gets the row instead of one value, since its elements are spread
            // over several keys.
            var made = Is("AnyText") ? $"Bundle.AnyText({value})"
                : Is("Lenient")
                ? $"Bundle.Lenient({value}, static value => {Make(Taken, "value")}{(Is("NotNull") ? ", notNull: true" : "")})"
                : EachUnder is { } under
                ? $"Bundle.{Operation}({value}, static value => {Make(Element(Taken, out _)!, $"value[\"{under}\"]")})"
                : NumberedFrom is { } first
                ? $"Bundle.Numbered(row, \"{Key}\", {first}, {NumberedTo}, static value => {Make(Element(Taken, out _)!, "value")})"
                : Is("Values") ? Apart(Taken, value).Made
                : Option(says, "True") is int yes ? $"Bundle.Flag({value}, {yes})"
                : Make(Taken, value);
            // The wrapping goes outwards from here: the method of By gets the converted value,
            // then comes the test for null, then the one for a missing key. With NullIsEmpty, a
            // null therefore doesn't reach that method.
            if (By is { } by) made = $"{by.ContainingType.ToDisplayString()}.{by.Name}({made})";
            if (Is("NullIsEmpty")) made = $"{value}.Kind == JsonKind.Null ? {Default()} : {made}";
            // An int Count with Or = 5 gives row.Has("Count") ? (Bundle.Int(row["Count"])) : 5.
            // Numbered columns go without the test, because it would ask for the key without a
            // number.
            return Optional && NumberedFrom is null
                ? $"row.Has({(Place >= 0 ? Place.ToString() : $"\"{Key}\"")}) ? ({made}) : {Default()}" : made;
        }

        /// <summary>Lists that the bundle gives as maps, also within a map.</summary>
        static (string Made, string Shape) Apart(ITypeSymbol type, string value)
        {
            // The type must be an array or a Keyed here, as there is no element otherwise.
            var element = Element(type, out var operation)!;
            // The recursion passes through maps and ends at a list. Keyed<int[]> becomes
            // Bundle.Map around Bundle.Values around Bundle.Int, with the shape
            // Shape.Map(Shape.Map(Shape.Int)).
            var (made, shape) = operation == "List" ? (Make(element, "value"), TablesGenerator.Shape(element)) : Apart(element, "value");
            return ($"Bundle.{(operation == "List" ? "Values" : "Map")}({value}, static value => {made})", $"Shape.Map({shape})");
        }

        /// <summary>
        /// Or comes before the default of the type. Without it, collections and records become
        /// empty ones rather than null, even if the column is nullable.
        /// </summary>
        string Default() => Option(says, "Or") is { } or ? SymbolDisplay.FormatPrimitive(or, true, false)!
            : Type.SpecialType switch
            {
                SpecialType.System_String => "\"\"",
                SpecialType.System_Boolean => "false",
                _ => Type.IsValueType ? "default" : Type is IArrayTypeSymbol ? "[]" : "new()",
            };
    }

    static bool Marked(ISymbol symbol, string attribute) => symbol.GetAttributes().Any(mark => mark.AttributeClass?.Name == attribute);
    /// <summary>
    /// Gives null both for a missing attribute and for an option that isn't set, so callers can
    /// pass on what they found without a test.
    /// </summary>
    static object? Option(AttributeData? attribute, string name) =>
        attribute?.NamedArguments.FirstOrDefault(argument => argument.Key == name).Value.Value;

    /// <summary>
    /// The type itself counts as well as its bases, and the namespace has to fit, so a class of the
    /// same name elsewhere isn't taken for a record.
    /// </summary>
    static bool Derives(ITypeSymbol? type, string from)
    {
        for (; type is not null; type = type.BaseType)
            if (type.Name == from && type.ContainingNamespace.ToDisplayString() == "Velmora.Tables") return true;
        return false;
    }
}
