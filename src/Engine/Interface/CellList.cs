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
    // Where the lines of each section begin.
    readonly List<(int First, int End, float Start)> parts = [];
    int count;
    bool due, entering;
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
    /// <summary>
    /// Entries that begin a section, on a new line below a heading. Headings are nodes in the content; those of empty sections are hidden.
    /// </summary>
    [NotCopied]
    public IReadOnlyList<(int First, Node? Heading)> Sections { get; set; } = [];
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
            var room = Across ? Node.NeedBox().Height - Padding.Top - Padding.Bottom + Gap.Y
                : Node.NeedBox().Width - Padding.Left - Padding.Right + Gap.X;
            return Math.Max(1, (int)((room + 0.5f) / (Across ? Pitch.Y : Pitch.X)));
        }
    }

    protected override void OnCreated() => Source?.Active = false;
    protected override void OnEnabled() => entering = shown.Count == 0;
    // Whoever comes back finds it as he left it.
    protected override void OnDisabled() { foreach (var cell in shown.Values) cell.IfAlive()?.Get<Rise>()?.Enabled = false; }
    /// <summary>A script that fills it holds it as well: neither would ever leave memory.</summary>
    protected override void OnDestroyed()
    {
        Fill = null;
        shown.Clear();
        spare.Clear();
    }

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
        parts.Clear();
        count = 0;
        due = false;
    }

    /// <summary>Brings an entry to the start of what is seen. One that does not exist changes nothing.</summary>
    /// <param name="clear">Below the end of the list that fades when something comes before.</param>
    public void ScrollTo(int index, bool clear = false)
    {
        if (index < 0 || index >= count) return;
        var (first, _, start) = parts.Find(part => index < part.End);
        var line = (index - first) / Beside;
        var room = clear ? Clipping.Fades - (Across ? Padding.Left : Padding.Top) : 0;
        var wanted = Across ? new Vector2(start + line * Pitch.X - room, 0) : new Vector2(0, start + line * Pitch.Y - room);
        Area.Offset = Vector2.Clamp(wanted, Vector2.Zero, Area.Hidden);
        if (Running) Show(fill: false);
    }
    public void ScrollToStart() => ScrollTo(0);

    /// <summary>The cell of an entry while it is in sight.</summary>
    public Node? CellOf(int index) => shown.GetValueOrDefault(index);
    /// <summary>Entries in sight with their cells.</summary>
    public IEnumerable<(int Index, Node Cell)> Cells =>
        shown.OrderBy(entry => entry.Key).Select(entry => (entry.Key, entry.Value)).ToArray();

    void Measure()
    {
        if (Content is not { } content) return;
        var offset = Area.Offset;
        var view = Node.NeedBox().Size;
        var (pitch, gap) = Across ? (Pitch.X, Gap.X) : (Pitch.Y, Gap.Y);
        var length = 0f;
        parts.Clear();
        for (var i = 0; i < Math.Max(1, Sections.Count); i++)
        {
            var (first, heading) = Sections.ElementAtOrDefault(i);
            first = Math.Min(first, count);
            var end = i + 1 < Sections.Count ? Math.Min(Sections[i + 1].First, count) : count;
            heading.IfAlive()?.Active = end > first;
            if (end > first && heading.IsAlive())
            {
                var height = heading.NeedBox().Height;
                heading.Box!.PlaceAt(Padding.Left, Padding.Top + length, view.X - Padding.Left - Padding.Right, height);
                length += height + gap;
            }
            parts.Add((first, end, length));
            length += (end - first + Beside - 1) / Beside * pitch;
        }
        if (count > 0) length -= gap;
        var size = Across ? new Vector2(Padding.Left + length + Padding.Right, view.Y)
            : new Vector2(view.X, Padding.Top + length + Padding.Bottom);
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
        foreach (var index in shown.Keys.Where(
            index => !parts.Exists(part => InSight(part) is var (first, last) && index >= first && index < last)).ToArray()) Return(index);
        // Filling a cell may change the list.
        for (int i = 0, above = 0; i < parts.Count; i++)
        {
            var (part, (first, last)) = (parts[i], InSight(parts[i]));
            for (var index = first; index < last; index++) Place(index, part, above + (index - first) / Beside + (index - first) % Beside);
            above += Math.Max(last - first + Beside - 1, 0) / Beside;
        }
        if (shown.Count > 0) entering = false;

        (int First, int Last) InSight((int First, int End, float Start) part) => (
            part.First + Math.Max(0, (int)MathF.Floor((start - part.Start) / pitch)) * Beside,
            Math.Min(part.End, part.First + (int)MathF.Ceiling((start - part.Start + seen) / pitch) * Beside));

        void Place(int index, (int First, int End, float Start) part, int turn)
        {
            if (shown.TryGetValue(index, out var cell) && !cell.IsAlive()) { shown.Remove(index); cell = null; }
            var fresh = cell is null;
            if (cell is null)
            {
                while (spare.TryPop(out cell) && !cell.IsAlive()) { }
                cell ??= source.Copy(content, false);
                // The first cells come in one after another, from the upper left; later ones stand where the player scrolls.
                if (entering) cell.Need<Rise>().After = Math.Min(turn, 7) * 0.03f;
                cell.Get<Rise>()?.Enabled = entering;
                shown[index] = cell;
                cell.Name = source.Name + index;
            }
            var (along, beside) = (part.Start + (index - part.First) / Beside * pitch, (index - part.First) % Beside);
            var (x, y) = Across ? (along, beside * Pitch.Y) : (beside * Pitch.X, along);
            cell.NeedBox().PlaceAt(Padding.Left + x, Padding.Top + y, Cell.X, Cell.Y);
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
