using SkiaSharp;

namespace Velmora.Engine;

/// <summary>
/// Pictures of the interface by themselves: the pieces of the kit in their states, and every page with its sample content.
/// </summary>
public static class Gallery
{
    /// <summary>Writes them all. Returns what is wrong in kit and pages.</summary>
    /// <param name="pages">The folder with the page files.</param>
    /// <param name="only">A single page by the name of its file.</param>
    public static IReadOnlyList<PageProblem> Write(string folder, string pages, string? only = null)
    {
        Directory.CreateDirectory(folder);
        var problems = new List<PageProblem>(Kit.Current.Problems);
        if (only is null) WriteKit(folder, problems);
        foreach (var file in PageReader.Files(pages))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            if (only is not null && !name.Equals(only, StringComparison.OrdinalIgnoreCase)) continue;
            var (root, wrong) = PageReader.Read(Path.GetRelativePath(pages, file), File.ReadAllText(file), name);
            problems.AddRange(wrong);
            File.WriteAllBytes(Path.Combine(folder, name + ".png"), Picture(root));
        }
        return problems;
    }

    /// <summary>One page as a PNG file.</summary>
    public static byte[] Picture(Node template, Action<Node>? prepare = null)
    {
        var world = World.Current;
        var stage = Open(template, prepare);
        // Layouts and lists settle, and what fades in has arrived.
        for (var i = 0; i < 10; i++) world.Step(1 / 15d);
        using var paper = SKSurface.Create(new SKImageInfo(Drawing.Width, Drawing.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        paper.Canvas.Clear(new SKColor(0x11, 0x32, 0x43));
        foreach (var layer in world.Interface.Layers.Where(layer => layer.Node.IsWithin(stage))) layer.Draw(paper.Canvas);
        stage.DestroyNow();
        using var image = paper.Snapshot();
        using var file = image.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    /// <summary>Shows one page by itself, with its samples. Destroy the result to close it.</summary>
    public static Node Open(Node template, Action<Node>? prepare = null)
    {
        var stage = new Node("Gallery") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        stage.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        stage.Add<Surface>();
        stage.Add<GraphicRaycaster>();
        var page = template.Copy(stage, true);
        prepare?.Invoke(page);
        FillSamples(page);
        return stage;
    }

    static void FillSamples(Node page)
    {
        foreach (var list in page.Below<CellList>(inactive: true))
        {
            list.Fill ??= Vary;
            if (list.Count == 0) list.Count = list.Node.Get<Sample>()?.Count ?? 30;
        }
        foreach (var sample in page.Below<Sample>(inactive: true).ToArray())
            if (sample.Node.Get<CellList>() is null && sample.Node.Children.LastOrDefault() is { } row)
                for (var i = 1; i < sample.Count; i++) Vary(row.Copy(sample.Node, true), i);
    }

    /// <summary>Shows other things in each row.</summary>
    static void Vary(Node row, int index)
    {
        foreach (var picture in row.Below<Picture>(inactive: true))
        {
            if (!Kit.Current.Samples.TryGetValue(picture.Node.Name, out var sample)
                || sample.Beside != "." && picture.Node.Parent?.Find(sample.Beside) is null) continue;
            var name = sample.Sprites[(index * 3 + index / sample.Sprites.Length) % sample.Sprites.Length];
            picture.Sprite = Sprites.Find(name[0] == '*'
                ? picture.Sprite?.Name.TrimEnd(['0', '1', '2', '3', '4', '5', '6', '7', '8', '9']) + name[1..] : name) ?? picture.Sprite;
        }
    }

    static void WriteKit(string folder, List<PageProblem> problems)
    {
        var (x, y, line, sheet) = (24f, 24f, 0f, 1);
        List<(int Place, Action<Node> State)> states = [];
        var canvas = Node.Template("Sheet");
        canvas.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        void Finish()
        {
            File.WriteAllBytes(Path.Combine(folder, $"kit-{sheet++}.png"), Picture(canvas, shown =>
            {
                foreach (var (place, state) in states) state(shown.Children[place]);
            }));
            states.Clear();
            canvas = Node.Template("Sheet");
            canvas.NeedBox().Size = new(Drawing.Width, Drawing.Height);
            (x, y, line) = (24, 24, 0);
        }
        // Effects are seen only in motion.
        foreach (var (name, piece) in Kit.Current.Pieces.Where(piece => !piece.Key.StartsWith("fx_")))
        {
            var (made, wrong) = PageReader.Read(piece.File, $"<{name} {piece["example"]?.Replace('\'', '"')}/>");
            problems.AddRange(wrong);
            foreach (var (state, set) in States(made))
            {
                var size = made.NeedBox().Size;
                // Some bear their name below them.
                var height = made.Below<Label>(inactive: true).Select(label => made.Box!.Corners()[1].Y - label.Box.Corners()[0].Y)
                    .Append(size.Y).Max();
                if (x + size.X > Drawing.Width) (x, y, line) = (24, y + line + 52, 0);
                if (y + height + 30 > Drawing.Height) Finish();
                states.Add((canvas.Children.Count, set));
                made.Copy(canvas, true).Box!.PlaceAt(size.X > Drawing.Width - 48 ? 0 : x, y, size.X, size.Y);
                var caption = new Node("Caption", canvas);
                caption.NeedBox().PlaceAt(x, y + height + 8, 200, 18);
                var text = caption.Add<Label>();
                (text.Text, text.FontSize, text.Spill) = (name + state, 13, true);
                (x, line) = (x + Math.Max(size.X, text.WantedWidth) + 28, Math.Max(line, height));
            }
        }
        Finish();
    }

    /// <summary>The states in which a piece looks different.</summary>
    static IEnumerable<(string Name, Action<Node> Set)> States(Node piece)
    {
        yield return ("", _ => { });
        switch (piece.Get<Control>())
        {
            case Button { Quiet: false }:
                yield return (", pressed", node => node.Get<Picture>()!.State = Engine.Picture.Look.Pressed);
                yield return (", switched off", node => node.Get<Button>()!.Interactable = false);
                break;
            case Toggle: yield return (", off", node => node.Get<Toggle>()!.IsOn = false); break;
            case Field { Focused: not null }:
                yield return (", in use", node =>
                {
                    World.Current.Interface.Pointer.Focus = node.Get<Field>();
                    node.Get<Field>()!.Text = "Wren";
                });
                break;
        }
    }
}
