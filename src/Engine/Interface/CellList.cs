using System.Numerics;

namespace Velmora.Engine;

/// <summary>
/// A list of any length in a <see cref="ScrollArea"/> that keeps cells only for what is in sight. Cells are copies of the hidden
/// template in its content and stand beside it, under the names that the page gives them.
/// </summary>
[Scripted]
public sealed class CellList : Component
{
    readonly Dictionary<int, Node> shown = [];
    readonly Stack<Node> spare = [];
    int count;
    bool due;
    Vector2 told = new(-1);

    /// <summary>Fills a cell for an entry.</summary>
    public Action<Node, int>? Fill { get; set; }
    /// <summary>Told with each change of position. Vertically 0 is the top here and 1 the end.</summary>
    public Signal<Vector2> Changed { get; } = new();

    /// <summary>The number of entries. A smaller one hides surplus cells at once; new ones come with <see cref="Refresh"/>.</summary>
    [NotCopied]
    public int Count
    {
        get => count;
        set
        {
            count = Math.Max(0, value);
            foreach (var index in shown.Keys.Where(index => index >= count).ToArray()) Return(index);
            Measure();
        }
    }
    /// <summary>Cells beside each other, or on top of each other in a horizontal list. 0 for as many as fit.</summary>
    public int Columns { get; set; } = 1;
    public Vector2 Gap { get; set; }
    public Sides Padding { get; set; }
    /// <summary>What cells are copied from; without one, the first child of the content.</summary>
    public Node? Template { get; set; }

    ScrollArea Area => Node.Need<ScrollArea>();
    public Node? Content => Area.Moved;
    bool Across => Area is { Horizontal: true, Vertical: false };
    Node? Source => Template.IfAlive() ?? (Template = Content?.Children.FirstOrDefault());
    Vector2 Cell => Source?.NeedBox().Size ?? Vector2.Zero;
    Vector2 Pitch => Vector2.Max(Cell + Gap, Vector2.One);

    /// <summary>Cells in one line, and the room they share.</summary>
    int Beside
    {
        get
        {
            if (Columns > 0) return Columns;
            var room = Across ? Node.NeedBox().Height - Padding.Top - Padding.Bottom + Gap.Y : Node.NeedBox().Width - Padding.Left - Padding.Right + Gap.X;
            return Math.Max(1, (int)((room + 0.5f) / (Across ? Pitch.Y : Pitch.X)));
        }
    }

    protected override void OnCreated() => Source?.Active = false;

    /// <summary>Fills all cells in sight now. The position stays.</summary>
    public void Refresh()
    {
        due = false;
        Measure();
        Show(fill: true);
    }

    /// <summary>Gives the cells back. Those in sight are filled again at the next frame.</summary>
    public void ClearCells()
    {
        foreach (var index in shown.Keys.ToArray()) Return(index);
        due = true;
    }

    /// <summary>Ends all cells; the list stays empty until the next refresh.</summary>
    public void DestroyCells()
    {
        foreach (var cell in shown.Values.Concat(spare)) cell.Destroy();
        shown.Clear();
        spare.Clear();
        count = 0;
        due = false;
    }

    /// <summary>Brings an entry to the start of what is seen. One that does not exist changes nothing.</summary>
    public void ScrollTo(int index)
    {
        if (index < 0 || index >= count) return;
        var line = index / Beside;
        var wanted = Across ? new Vector2(line * Pitch.X, 0) : new Vector2(0, line * Pitch.Y);
        Area.Offset = Vector2.Min(wanted, Area.Hidden);
        if (Running) Show(fill: false);
    }
    public void ScrollToStart() => ScrollTo(0);

    /// <summary>The cell of an entry while it is in sight.</summary>
    public Node? CellOf(int index) => shown.GetValueOrDefault(index);
    /// <summary>Entries in sight with their cells.</summary>
    public IEnumerable<(int Index, Node Cell)> Cells => shown.OrderBy(entry => entry.Key).Select(entry => (entry.Key, entry.Value)).ToArray();

    void Measure()
    {
        if (Content is not { } content) return;
        var offset = Area.Offset;
        var lines = (count + Beside - 1) / Beside;
        var length = lines * (Across ? Pitch.X : Pitch.Y) - (lines > 0 ? Across ? Gap.X : Gap.Y : 0);
        var view = Node.NeedBox().Size;
        var size = Across ? new Vector2(Padding.Left + length + Padding.Right, view.Y) : new Vector2(view.X, Padding.Top + length + Padding.Bottom);
        if (content.NeedBox().Size != size) content.Box!.PlaceAt(0, 0, size.X, size.Y);
        var most = Vector2.Max(Vector2.Zero, size - view);
        Area.Offset = Vector2.Clamp(offset, Vector2.Zero, most);
    }

    protected override void OnLate()
    {
        if (Fill is not null && Content is not null) Show(due);
        due = false;
        var position = Area.Position with { Y = 1 - Area.Position.Y };
        if (position == told) return;
        var first = told.X < 0;
        told = position;
        if (!first) Changed.Raise(position);
    }

    void Show(bool fill)
    {
        if (Source is not { } source || Content is not { } content) return;
        var (view, offset) = (Node.NeedBox().Size, Area.Offset);
        var (start, seen, pitch) = Across ? (offset.X - Padding.Left, view.X, Pitch.X) : (offset.Y - Padding.Top, view.Y, Pitch.Y);
        var first = Math.Max(0, (int)MathF.Floor(start / pitch)) * Beside;
        var last = Math.Min(count, (int)MathF.Ceiling((start + seen) / pitch) * Beside);
        foreach (var index in shown.Keys.Where(index => index < first || index >= last).ToArray()) Return(index);
        for (var index = first; index < last; index++)
        {
            if (shown.TryGetValue(index, out var cell) && !cell.IsAlive()) { shown.Remove(index); cell = null; }
            var fresh = cell is null;
            if (cell is null)
            {
                while (spare.TryPop(out cell) && !cell.IsAlive()) { }
                cell ??= source.Copy(content, false);
                shown[index] = cell;
                cell.Name = source.Name + index;
            }
            var (line, beside) = (index / Beside, index % Beside);
            var (x, y) = Across ? (line, beside) : (beside, line);
            cell.NeedBox().PlaceAt(Padding.Left + x * Pitch.X, Padding.Top + y * Pitch.Y, Cell.X, Cell.Y);
            cell.Active = true;
            if (fresh || fill) World.Guard(() => Fill?.Invoke(cell, index), $"Entry {index} of {Node}");
        }
    }

    void Return(int index)
    {
        if (!shown.Remove(index, out var cell) || !cell.IsAlive()) return;
        cell.Active = false;
        // Its old name may belong to another cell by now.
        cell.Name = "";
        spare.Push(cell);
    }
}
