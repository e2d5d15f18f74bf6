namespace Velmora.Game;

/// <summary>For testers: lists what stands at the top of all scenes and switches it off and on.</summary>
public sealed class GraphicHideHelper : Component
{
    /// <summary>Rests while the list is open.</summary>
    public Node? disabledEventSystemGo { get; set; }
    Node? sheet;

    protected override void OnEnabled()
    {
        disabledEventSystemGo.IfAlive()?.Active = false;
        sheet = new("GraphicHideHelper", Node);
        sheet.NeedBox().Size = new(Drawing.Width - 150, Drawing.Height - 150);
        sheet.Add(new Surface { Override = true, SortOrder = 200 });
        sheet.Add<GraphicRaycaster>();
        sheet.Add(new Arrange { Kind = ArrangeKind.Grid, Columns = 4, Cell = new(270, 28), Gap = new(5, 5) });
        // Its own root would take the list along.
        foreach (var root in World.Scenes.Loaded.SelectMany(scene => scene.Roots)
            .Where(root => root.Active && !Node.IsWithin(root)).ToArray())
            Entry(root.Name, label =>
            {
                if (!root.IsAlive) return;
                root.Active = !root.Active;
                label.Colour = root.Active ? Colour.White : Colour.White.Fade(0.4f);
            });
        Entry("Quit", _ => Enabled = false);
    }

    protected override void OnDisabled()
    {
        sheet.IfAlive()?.Destroy();
        disabledEventSystemGo.IfAlive()?.Active = true;
    }

    void Entry(string name, Action<Label> click)
    {
        var entry = new Node(name, sheet);
        var label = entry.Add(new Label { Text = name, Plain = true });
        entry.Add<Button>().Clicked.Add(() => click(label));
    }
}
