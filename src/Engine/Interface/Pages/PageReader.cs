namespace Velmora.Engine;

/// <summary>Makes a tree of nodes from a page file and the kit. What is wrong is told and left out; the rest is made.</summary>
public sealed class PageReader
{
    /// <summary>What attributes in braces stand for, and what fills the place of "content".</summary>
    sealed record Scope(IReadOnlyDictionary<string, string> Given, Filling? Filling);
    sealed record Filling(List<Element> Children, Scope Scope) { public bool Used { get; set; } }
    static readonly Scope nothing = new(new Dictionary<string, string>(), null);

    static readonly Dictionary<string, Type[]> kinds = new()
    {
        ["box"] = [], ["page"] = [],
        ["picture"] = [typeof(Picture)], ["label"] = [typeof(Label)],
        ["button"] = [typeof(Picture), typeof(Button)], ["toggle"] = [typeof(Picture), typeof(Toggle)],
        ["slider"] = [typeof(Picture), typeof(Slider)], ["field"] = [typeof(Picture), typeof(Field)],
        ["scroll"] = [typeof(Picture), typeof(Clip), typeof(ScrollArea)],
        ["cells"] = [typeof(Picture), typeof(Clip), typeof(ScrollArea), typeof(CellList)],
        ["surface"] = [typeof(Surface), typeof(GraphicRaycaster)],
        ["row"] = [typeof(Arrange)], ["column"] = [typeof(Arrange)], ["grid"] = [typeof(Arrange)],
    };

    readonly Kit kit;
    readonly List<PageProblem> problems = [];
    PageReader(Kit kit) => this.kit = kit;

    [AssetKind(typeof(Template), ".xml")]
    internal static Asset Load(AssetSource source)
    {
        var (root, problems) = Read(source.ToString(), new TextAsset(source.Bytes).Text, source.Name);
        foreach (var problem in problems) Journal.Warn(problem.ToString());
        return new Template(root);
    }

    /// <summary>The page files of a folder, without those of the kit.</summary>
    public static IEnumerable<string> Files(string folder) => Directory.EnumerateFiles(folder, "*.xml", SearchOption.AllDirectories)
        .Where(file => Path.GetRelativePath(folder, file).Split(Path.DirectorySeparatorChar)[0] != "kit").Order(StringComparer.Ordinal);

    /// <summary>Reads one page. Its root bears the name given in the file, else that of the file.</summary>
    public static (Node Root, IReadOnlyList<PageProblem> Problems) Read(string file, string text, string? name = null, Kit? kit = null)
    {
        var reader = new PageReader(kit ?? Kit.Current);
        // Sizes that depend on the page are reckoned within a whole one.
        var canvas = Node.Template("");
        canvas.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        name ??= Path.GetFileNameWithoutExtension(file);
        if (Element.Read(file, text, reader.problems) is { } element)
        {
            element.Attributes.TryAdd("name", name);
            if (reader.Build(element, canvas, nothing) is { } root) return (root, reader.problems);
        }
        return (new(name, canvas), reader.problems);
    }

    Node? Build(Element element, Node parent, Scope scope)
    {
        if (element.Kind == "content")
        {
            if (scope.Filling is { } filling) { filling.Used = true; BuildAll(filling, parent); }
            return null;
        }
        if (element["repeat"] is { } wanted)
        {
            var times = LookReader.Fill(wanted, scope.Given);
            if (!int.TryParse(times, out var count)) problems.Add(element.Problem($"has repeat=\"{times}\", which is no number"));
            for (var i = 0; i < count; i++)
                Make(element, parent, Fill(element, new Dictionary<string, string>(scope.Given) { ["i"] = $"{i}" }),
                    new(element.Children, scope with { Given = new Dictionary<string, string>(scope.Given) { ["i"] = $"{i}" } }));
            return null;
        }
        return Make(element, parent, Fill(element, scope.Given), new(element.Children, scope));
    }

    void BuildAll(Filling filling, Node parent) { foreach (var child in filling.Children) Build(child, parent, filling.Scope); }

    static Dictionary<string, string> Fill(Element element, IReadOnlyDictionary<string, string> given) =>
        element.Attributes.ToDictionary(attribute => attribute.Key, attribute => LookReader.Fill(attribute.Value, given));

    /// <summary>Makes an element with its attributes; a piece is made as what stands in it, until something plain is reached.</summary>
    Node? Make(Element element, Node parent, Dictionary<string, string> attributes, Filling inside, string? kind = null)
    {
        kind ??= element.Kind;
        if (depth > deepest) { problems.Add(element.Problem("holds itself, or too many others within each other")); return null; }
        depth++;
        try { return MakeHere(element, parent, attributes, inside, kind); }
        finally { depth--; }
    }
    const int deepest = 100;
    int depth;

    Node? MakeHere(Element element, Node parent, Dictionary<string, string> attributes, Filling inside, string kind)
    {
        AddStyle(element, attributes);
        if (kit.Pieces.TryGetValue(kind, out var piece))
        {
            // What the piece declares is for its inside, everything else for its outermost element.
            var given = piece.Attributes.Where(attribute => attribute.Key is not ("name" or "example")).ToDictionary();
            var body = piece.Children[0];
            var rest = new Dictionary<string, string>();
            foreach (var (name, value) in attributes) (given.ContainsKey(name) ? given : rest)[name] = value;
            var own = Fill(body, given);
            foreach (var (name, value) in rest) own[name] = value;
            var made = Make(element, parent, own, new(body.Children, new(given, inside)), body.Kind);
            if (made is not null && !inside.Used) BuildAll(inside, made);
            return made;
        }
        // A few old ones begin with a small letter.
        if (char.IsUpper(kind[0]) || !kinds.ContainsKey(kind) && Setter.Find(kind) is not null)
        {
            Attach(element, kind, parent, attributes);
            return null;
        }
        if (!kinds.TryGetValue(kind, out var components))
        {
            problems.Add(element.Problem($"is neither a piece of the kit nor one of {string.Join(", ", kinds.Keys)}"));
            return null;
        }
        return Make(element, parent, attributes, inside, kind, components);
    }

    Node Make(Element element, Node parent, Dictionary<string, string> attributes, Filling inside, string kind, Type[] components)
    {
        if (attributes.TryGetValue("name", out var name) && parent.Find(name) is not null && name.Length > 0)
            problems.Add(element.Problem($"has the name of another one beside it, so code finds only the first"));
        var node = new Node(name ?? char.ToUpperInvariant(kind[0]) + kind[1..], parent);
        attributes.Remove("name");
        attributes.Remove("repeat");
        var place = new Placing(node, attributes);
        try { place.Apply(); }
        catch (Exception problem) when (Element.IsSlip(problem)) { problems.Add(element.Problem(problem.Message)); }
        var setter = new Setter(element, problems);
        foreach (var type in components) setter.Add(node.Add((Component)Activator.CreateInstance(type)!));
        if (kind is "row" or "column" or "grid") node.Get<Arrange>()!.Kind = Enum.Parse<ArrangeKind>(kind, true);
        // An empty place between two rows can be dragged too.
        if (kind is "scroll" or "cells") node.Get<Picture>()!.Hit = true;
        foreach (var (attribute, value) in attributes)
            try { if (!place.Special(attribute, value)) setter.Set(attribute, value); }
            catch (Exception problem) when (Element.IsSlip(problem)) { problems.Add(element.Problem($"{attribute}: {problem.Message}")); }
        BuildAll(inside, node);
        // It grows when it is filled, and what is read first stays where it is.
        if (kind == "scroll" && node.Children.FirstOrDefault() is { Box: { } content } list
            && list.Get<Arrange>() is { FitHeight: true }) content.Hang();
        setter.Link(node);
        return node;
    }

    void AddStyle(Element element, Dictionary<string, string> attributes)
    {
        // Styles may build on others; what stands nearer to the element wins.
        for (var depth = 0; attributes.Remove("style", out var style) && depth < 8; depth++)
            foreach (var name in style.Split(' ', StringSplitOptions.RemoveEmptyEntries).Reverse())
                if (kit.Styles.TryGetValue(name, out var found))
                {
                    foreach (var (attribute, value) in found.Attributes) if (attribute != "name") attributes.TryAdd(attribute, value);
                }
                else problems.Add(element.Problem($"has the style \"{name}\", which the kit lacks"));
    }

    /// <summary>An element with a capital letter adds a component of that class to the element around it.</summary>
    void Attach(Element element, string kind, Node node, Dictionary<string, string> attributes)
    {
        if (Setter.Find(kind) is not { } type) { problems.Add(element.Problem("is no class of a component")); return; }
        var setter = new Setter(element, problems);
        setter.Add(node.Components.FirstOrDefault(component => component.GetType() == type)
            ?? node.Add((Component)Activator.CreateInstance(type)!));
        foreach (var (attribute, value) in attributes) setter.Set(attribute, value);
        setter.Link(node);
    }
}
