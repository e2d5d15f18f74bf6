using System.Numerics;

namespace Velmora.Game;

/// <summary>What a tool draws over everything: lines, buttons and switches. It goes with <see cref="Destroy"/>.</summary>
sealed class ToolPanel
{
    /// <summary>Above all pages; touches reach it also while the pages get none.</summary>
    internal const int Order = 200;
    static readonly Vector2 full = new(Drawing.Width, Drawing.Height);

    static readonly Vector2 switchSize = new(60, 30);

    readonly Node root;
    float size = 15;

    /// <param name="scale">How large everything is drawn; at 2 the panel has half the width and height.</param>
    public ToolPanel(string name, float scale = 1)
    {
        root = new(name) { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        root.NeedBox().Size = full;
        root.Add(new Surface { SortOrder = Order });
        root.Add<GraphicRaycaster>();
        Node = new("Sheet", root) { LocalScale = new(scale) };
        Node.NeedBox().Size = full / scale;
        size /= scale;
    }

    /// <summary>Holds everything that is added.</summary>
    public Node Node { get; }
    public void Destroy() => root.IfAlive()?.Destroy();

    /// <summary>Something dark to read them on.</summary>
    public Node Back(float x, float y, float width, float height)
    {
        var back = Place("Back", x, y, width, height, null);
        back.Add(new Picture { Sprite = Sprites.Find("bench_top"), Hit = true });
        return back;
    }

    public Label Line(string text, float x, float y, float width, float height, Colour? colour = null, Node? under = null)
    {
        var label = Place(text, x, y, width, height, under).Add<Label>();
        (label.Text, label.FontSize, label.Level) = (text, size, Level.Middle);
        label.Plain = label.Spill = true;
        if (colour is { } own) label.Colour = own;
        return label;
    }

    public Button Button(string text, float x, float y, float width, float height, Action click, Node? under = null)
    {
        var node = Place(text, x, y, width, height, under);
        node.Add(new Picture { Sprite = Sprites.Find("btn_normal"), Hit = true });
        Line(text, 4, 0, width - 8, height, under: node).Align = Align.Centre;
        var button = node.Add<Button>();
        button.Clicked.Add(click);
        return button;
    }

    /// <summary>A switch with what it does beside it.</summary>
    public Toggle Toggle(string text, float x, float y, float width, float height, bool on, Action<bool> changed, Node? under = null)
    {
        var node = Place(text, x, y, width, height, under);
        var knob = Place("Knob", size - switchSize.X / 2, height / 2 - switchSize.Y / 2, switchSize.X, switchSize.Y, node);
        knob.LocalScale = new(size / switchSize.Y);
        knob.Add(new Picture { Sprite = Sprites.Find(on ? "switch_on" : "switch_off"), Hit = true });
        var toggle = knob.Add(new Toggle { OnFace = Sprites.Find("switch_on"), OffFace = Sprites.Find("switch_off") });
        toggle.IsOn = on;
        toggle.Changed.Add(changed);
        Line(text, size * 2 + 4, 0, width - size * 2 - 4, height, under: node);
        return toggle;
    }

    Node Place(string name, float x, float y, float width, float height, Node? under)
    {
        var node = new Node(name, under ?? Node);
        node.NeedBox().PlaceAt(x, y, width, height);
        return node;
    }
}
