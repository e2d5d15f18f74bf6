namespace Velmora.Game;

/// <summary>
/// One entry of a list on its way into its cell. Every part is set at each fill: the cell has shown something else before.
/// </summary>
/// <param name="Chosen">It is the selected one.</param>
public readonly record struct Cell(UIBasePage Page, Node Node, int Index, bool Chosen)
{
    public Node? this[string path] => Node.Find(path);
    public void Text(string path, object? value) => Page.FillText(Node, path, value);
    public void Show(string path, bool on) => Node.Find(path)?.Active = on;
    /// <summary>What a touch on the cell does.</summary>
    public void Tap(Action act) => ItemCell.Tap(Node, act);
    public void Tap(string path, Action act) { if (Node.Find(path) is { } part) ItemCell.Tap(part, act); }
    /// <summary>The dot of news, as the mark says for this entry.</summary>
    public void Mark(int id, long host = 0) => RedPointMgr.Put(Node, id, host);
}

/// <summary>
/// A list of a page, filled from objects: <c>mails = Cells&lt;MailItem&gt;("MaskMail", mail => mail.ID, (cell, mail) => ...)</c>, then
/// <c>mails.Show(all, selected: 5)</c>. Cells are copies of the hidden first child; a list element that scrolls keeps only those in sight.
/// </summary>
public sealed class Cells<T>
{
    readonly UIBasePage page;
    readonly Func<T, object> key;
    readonly Action<Cell, T> fill;
    readonly string name;
    readonly CellList? list;
    readonly Node place;
    readonly Node? template;
    readonly List<Node> copies;

    internal Cells(UIBasePage page, Node node, Func<T, object> key, Action<Cell, T> fill, string? name)
    {
        (this.page, this.key, this.fill, list) = (page, key, fill, node.Get<CellList>());
        place = list?.Content ?? node;
        template = list?.Template ?? place.Children.FirstOrDefault();
        this.name = name ?? template?.Name ?? "Item";
        template?.Active = false;
        list?.Fill = Fill;
        // A list within a cell is made again whenever the cell is filled, and goes on with what is there.
        copies = list is not null ? [] : [.. place.Children.Where(child => child != template && child.Name.StartsWith(this.name)
            && int.TryParse(child.Name.AsSpan(this.name.Length), out _))];
    }

    public IReadOnlyList<T> Items { get; private set; } = [];
    /// <summary>The key of the selected entry.</summary>
    public object? Selected { get; private set; }

    /// <summary>Shows these. Selection and position stay where they still fit.</summary>
    /// <param name="selected">The key of the entry to select; without it, the selection stays.</param>
    public void Show(IEnumerable<T> things, object? selected = null)
    {
        var before = Items;
        Items = [.. things];
        const double twice = 0.4;
        // Who chooses, sorts or turns to another tab sees it change at his press, and may go on at once.
        var arranged = World.Current.Input.Used.When == World.Current.Clock.Now;
        if (!arranged && HaveMoved(before)) place.Need<Group>().Rest(twice);
        Selected = selected ?? Selected;
        if (list is not null) { list.Count = Items.Count; list.Refresh(); return; }
        if (template is null) return;
        copies.RemoveAll(copy => !copy.IsAlive);
        while (copies.Count < Items.Count) copies.Add(template.Copy(place, active: false));
        for (var i = 0; i < copies.Count; i++)
        {
            copies[i].Active = i < Items.Count;
            if (i < Items.Count) Fill(copies[i], i);
        }
    }

    /// <summary>
    /// Shows what has become of them meanwhile. Once the page has taken touches each stays where he was and new ones follow, so that
    /// nobody slips under a finger that was meant for another.
    /// </summary>
    public void Update(IEnumerable<T> things) => Show(!page.IsInUse ? things
        : things.OrderBy(thing => IndexOf(key(thing)) is >= 0 and var place ? place : int.MaxValue));

    /// <summary>Where one was, another is now: some have gone, have come before it, or have changed their places.</summary>
    bool HaveMoved(IReadOnlyList<T> before)
    {
        var gap = 0;
        while (gap < Items.Count && gap < before.Count && Equals(key(Items[gap]), key(before[gap]))) gap++;
        return gap < Items.Count && gap < before.Count
            && (IndexOf(key(before[gap])) >= 0 || before.Any(thing => Equals(key(thing), key(Items[gap]))));
    }

    void Fill(Node cell, int index)
    {
        if (index >= Items.Count) return;
        cell.Name = name + index;
        try { fill(new(page, cell, index, Equals(key(Items[index]), Selected)), Items[index]); }
        catch (Exception problem) { Journal.Exception(problem, $"Entry {index} of {place}"); }
    }

    /// <summary>
    /// Shows them in sections, each below a heading in the list's content: <c>mails.Show((fresh, lblFresh), (old, lblOld))</c>.
    /// </summary>
    public void Show(params ReadOnlySpan<(IEnumerable<T> Things, Node? Heading)> sections)
    {
        List<T> all = [];
        List<(int, Node?)> begins = [];
        foreach (var (things, heading) in sections)
        {
            begins.Add((all.Count, heading));
            all.AddRange(things);
        }
        list?.Sections = begins;
        Show(all);
    }

    /// <summary>Fills all cells again.</summary>
    public void Refresh() => Show(Items);
    /// <summary>Fills one cell again, if it is in sight.</summary>
    public void Refresh(object entry) { if (IndexOf(entry) is >= 0 and var index && CellOf(index) is { } cell) Fill(cell, index); }

    public void Select(object? entry)
    {
        if (Equals(entry, Selected)) return;
        var before = Selected;
        Selected = entry;
        if (before is not null) Refresh(before);
        if (entry is not null) Refresh(entry);
    }

    public void ScrollTo(object entry) => list?.ScrollTo(IndexOf(entry), clear: true);
    public void Clear() => Show([]);

    int IndexOf(object entry) { for (var i = 0; i < Items.Count; i++) if (Equals(key(Items[i]), entry)) return i; return -1; }
    /// <summary>The cell of an entry, while there is one.</summary>
    public Node? CellOf(int index) => list is not null ? list.CellOf(index) : copies.ElementAtOrDefault(index);
}

partial class UIBasePage
{
    /// <summary>A list at a path of the template.</summary>
    /// <param name="name">The cells are called this and their number; without it, as their template.</param>
    protected internal Cells<T> Cells<T>(string path, Func<T, object> key, Action<Cell, T> fill, string? name = null)
    {
        if (Template.Find(path) is { } place) return new(this, place, key, fill, name);
        Journal.Warn($"{this} finds no list at \"{path}\" in {Template.Name}");
        return new(this, new Node(path, Template, active: false), key, fill, name);
    }
}
