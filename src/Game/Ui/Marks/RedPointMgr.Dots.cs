using System.Numerics;

namespace Velmora.Game;

partial class RedPointMgr
{
    const string name = "redpoint";
    const float size = 14;

    sealed record Dot(Node Node, int Id, Func<bool> Lit);
    readonly List<Dot> dots = [];
    readonly HashSet<int> changed = [];
    static Texture? face;

    /// <summary>Something a mark depends on has changed: its dots are looked at again, once in this frame.</summary>
    public static void Changed(int id)
    {
        Instance.changed.Add(id);
        Listening.Refill(Instance, Instance.Refresh);
    }

    void Refresh()
    {
        dots.RemoveAll(dot => !dot.Node.IsAlive);
        foreach (var dot in dots.Where(dot => changed.Contains(dot.Id)).ToArray()) dot.Node.Active = dot.Lit();
        changed.Clear();
    }

    /// <summary>Much ripens with time alone, so the dots in sight are looked at in turn, ten a second.</summary>
    internal void Look()
    {
        var now = World.Current.Clock.Now;
        if (dots.Count == 0 || Math.Abs(now - looked) < 0.1f) return;
        looked = now;
        turn = (turn + 1) % dots.Count;
        if (dots[turn] is { Node: { IsAlive: true, Parent.IsActive: true } node } dot) node.Active = dot.Lit();
    }
    double looked;
    int turn;

    /// <summary>From the upper right corner of the widget to the middle of its dot.</summary>
    public Vector3 GetRedPointPositon(int id) =>
        DataTableMgr.Instance.GetRedPointTable(id)?.Pos is [var x, var y, ..] ? new(x, y, 0) : default;

    /// <summary>
    /// Puts a dot on a widget and lights it if its mark is lit. Called at every fill, since cells change what they show.
    /// </summary>
    /// <param name="place">The mark whose place in the table counts, when it is not the same.</param>
    public static void Put(Node? widget, int id, long host = 0, int second = 0, int? place = null, float scale = 1) =>
        Instance.Put(widget, widget, id, place ?? id, scale, () => Lit(id, host, second));

    void Put(Node? widget, Node? rect, int id, int place, float scale, Func<bool> lit) => Put(widget, id, lit, dot =>
    {
        var box = Draw(dot, scale);
        if (rect is null) return;
        // On its own widget it keeps to the corner, also when that grows with its text.
        if (rect == widget) box.AnchorMin = box.AnchorMax = Vector2.One;
        box.Place = (rect == widget ? default : rect.NeedBox().Size / 2) + Flat(GetRedPointPositon(place));
    });
    static Vector2 Flat(Vector3 place) => new(place.X, place.Y);

    static Box Draw(Node dot, float scale)
    {
        dot.NeedBox().Size = new(size);
        dot.Add(new Picture { Sprite = Sprites.Find("badge") });
        dot.LocalScale = new(scale);
        return dot.Box!;
    }

    void Put(Node? widget, int id, Func<bool> lit, Action<Node> make)
    {
        if (!widget.IsAlive()) return;
        var dot = widget.Find(name);
        if (dot is null) make(dot = new(name, widget));
        // A cell that was recycled shows something else now.
        dots.RemoveAll(known => known.Node == dot || !known.Node.IsAlive);
        dots.Add(new(dot, id, lit));
        dot.Active = lit();
    }

    // The same for scripts, in the forms that they know.
    public void AddRedPoint(Node? parentGo, Node? rect, int type, int hostId, int hostId2, float scale) =>
        Put(parentGo, rect, type, type, scale, () => Lit(type, hostId, hostId2));
    public void AddRedPoint(Node? parentGo, Node? rect, int type, long hostId) =>
        Put(parentGo, rect, type, type, 1, () => Lit(type, hostId));
    public void AddRedPoint(Node? parentGo, Node? rect, int checkType, int positionType, long hostId) =>
        Put(parentGo, rect, checkType, positionType, 1, () => Lit(checkType, hostId));
    public void AddRedPoint(Node? parentGo, Node? rect, int type) => Put(parentGo, rect, type, type, 1, () => Lit(type));
    public void AddRedPoint(Node? parentGo, int type) => Put(parentGo, type);
    public void AddRedPoint(Node? parentGo, int type, int hostId, float width, float height) =>
        Put(parentGo, type, () => Lit(type, hostId),
            dot => Draw(dot, 1).Place = new Vector2(width, height) / 2 + Flat(GetRedPointPositon(type)));
    public void AddRedPointByState(Node? parentGo, Node? rect, int type, bool state) => Put(parentGo, rect, type, type, 1, () => state);
}
