using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// Who stands where, and the pictures behind them.
partial class UIDialogNew
{
    const float entrance = 500;

    Node? leftSide, rightSide, centerSide, storyNode, nameBar;
    readonly List<Node> left = [], right = [], center = [], bubbles = [], weather = [];
    readonly Dictionary<Node, (Sprite? Sprite, Colour Colour)> usual = [];
    /// <summary>Where the sides are when they are seen.</summary>
    readonly Dictionary<Node, Vector2> rest = [];
    /// <summary>The picture of who speaks; none when nobody can be seen.</summary>
    Node? speaker;
    TalkData? before;

    protected override void OnCreated()
    {
        (leftSide, rightSide, centerSide) = (Node.Find("Left"), Node.Find("Right"), Node.Find("Center"));
        (storyNode, nameBar) = (Node.Find("Story"), Node.Find("NameBar"));
        foreach (var side in new[] { leftSide, rightSide }.OfType<Node>()) rest[side] = side.NeedBox().Place;
        foreach (var path in (string[])["Background", "Left/Background", "Right/Background", "Center/Background", "Story/Background"])
            if (Node.Find<Picture>(path) is { } picture) usual[picture.Node] = (picture.Sprite, picture.Colour);
        ClearStage();
    }

    List<Node> People(TalkData line) => line.Mode == DialogMode.Theater ? center : line.side == 0 ? left : right;
    Node? Side(List<Node> people) => people == center ? centerSide : people == left ? leftSide : rightSide;

    void ClearStage()
    {
        ClearAllRoles();
        foreach (var node in bubbles.Concat(weather)) node.Destroy();
        bubbles.Clear();
        weather.Clear();
        foreach (var part in new[] { leftSide, rightSide, centerSide, storyNode }) part?.Active = false;
        before = null;
    }

    void ClearAllRoles()
    {
        if (nameBar is { IsAlive: true })
        {
            nameBar.SetParent(Node, keepWorld: false);
            nameBar.Active = false;
        }
        foreach (var people in new[] { left, right, center })
        {
            foreach (var person in people) person.Destroy();
            people.Clear();
        }
        (speaker, before) = (null, null);
    }

    /// <summary>Brings the speaker on, or to the side where he speaks now.</summary>
    IEnumerator DoInitRole(TalkData line)
    {
        speaker = null;
        if (line.roleid == 0) yield break;
        var (people, name) = (People(line), $"{line.roleid}talk");
        var person = left.Concat(right).Concat(center).FirstOrDefault(known => known.Name == name);
        var isNew = person is null;
        if (person is null)
        {
            yield return Bring("ui/dialog/" + name, name, Side(people), made => person = made);
            if (person is null) yield break;
            person.Name = name;
            usualPlace = person.Find("imgHalfBody")?.NeedBox().Place ?? default;
        }
        var moved = !people.Contains(person);
        foreach (var list in new[] { left, right, center }) list.Remove(person);
        people.Add(person);
        person.SetParent(Side(people), keepWorld: false);
        person.MoveToLast();
        // Whoever listens on the other side doesn't hide the words.
        if (Side(people) is { } side && side != centerSide && leftSide is not null && rightSide is not null)
            side.Index = Math.Max(leftSide.Index, rightSide.Index);
        var box = person.NeedBox();
        (box.AnchorMin, box.AnchorMax, box.Pivot) = (new(0.5f, 0), new(0.5f, 0), new(0.5f, 0));
        var mirrored = line.side != 0;
        if (isNew) box.Place = new(people == center ? 0 : mirrored ? entrance : -entrance, 0);
        if (isNew || moved || person.LocalScale.X < 0 != mirrored) person.LocalScale = new(mirrored ? -1 : 1, 1, 1);
        person.Active = true;
        speaker = person;
        var role = person.Need<TalkRole>();
        role.Expression = line.expression;
        role.StopTalk();
        ShowName(line, person, mirrored);
    }

    /// <summary>Waits for a template. What comes too late, or when its line has been skipped, is not wanted any more.</summary>
    IEnumerator Bring(string package, string name, Node? under, Action<Node> take)
    {
        const double patience = 30;
        var (waits, due) = (true, Clock.Seen + patience);
        Node? brought = null;
        try
        {
            Load.One(package, name, under).For(this, made =>
            {
                if (waits) brought = made; else made?.Destroy();
                waits = false;
            });
            while (waits && Clock.Seen < due) yield return null;
            if (brought is not null) take(brought);
            brought = null;
        }
        finally
        {
            waits = false;
            brought?.Destroy();
        }
    }

    static string NameOf(TalkData line) =>
        DataTableMgr.Instance.GetRoleTable(line.roleid)?.Name is { Length: > 0 } known ? KeywordsMgr.T(known) : line.title;

    void ShowName(TalkData line, Node person, bool mirrored)
    {
        var name = NameOf(line);
        if (nameBar is null || line.content.Length == 0 || name.Length == 0) return;
        nameBar.SetParent(person, keepWorld: false);
        nameBar.LocalScale = new(mirrored ? -1 : 1, 1, 1);
        var box = nameBar.NeedBox();
        (box.AnchorMin, box.AnchorMax, box.Pivot, box.Place) = (new(0.5f, 0), new(0.5f, 0), new(0.5f, 0), default);
        nameBar.Active = true;
        UIUtility.FillText(nameBar, "Text", name);
    }

    /// <summary>Everybody finds his place; who is silent steps back.</summary>
    IEnumerator DoUpdateRole(TalkData line)
    {
        var last = before;
        before = line;
        if (speaker is null) yield break;
        foreach (var person in left.Concat(right).Concat(center))
            Tint(person, person == speaker ? Colour.White : config.RoleNoTalkingColor);
        if (line.Mode == DialogMode.Theater)
        {
            if (line.HasOpt("pos")) speaker.NeedBox().Place = new(line.GetIntOpt("pos"), 0);
            yield break;
        }
        if (last is not null && (last.side, last.roleid) == (line.side, line.roleid)) yield break;
        Arrange(left, line.side == 0);
        Arrange(right, line.side != 0);
        yield return Wait.Seconds(config.RoleTranslateTime);
        // After a long frame somebody may still be on his way, and his bubble would open where he was.
        FinishMoves();
    }

    static void Tint(Node person, Colour colour) { foreach (var picture in person.Below<Picture>()) picture.Colour = colour; }

    void Arrange(List<Node> people, bool speaks)
    {
        if (people.Count == 0 || people.Count > config.Places.Length) return;
        // Several who listen leave room for the words of the other side.
        var aside = speaks || people.Count == 1 ? 0 : config.ListeningAside;
        foreach (var (place, person) in people.Index())
        {
            var x = (config.Places[people.Count - 1][place] - aside) * (people == left ? 1 : -1);
            var isFront = place == people.Count - 1;
            Move(person, new(x, 0), speaks && isFront ? config.RoleTalkingScale : config.RoleNoTalkingScale, config.RoleTranslateTime);
        }
    }

    readonly List<(Routine Way, Action Arrive)> moves = [];

    /// <summary>Slides and grows a node. However it is interrupted, it arrives.</summary>
    void Move(Node node, Vector2 place, float scale, float seconds, Action? arrived = null)
    {
        var (from, size, facing) = (node.NeedBox().Place, node.LocalScale.Y, node.LocalScale.X < 0 ? -1 : 1);
        void Step(float share)
        {
            if (!node.IsAlive) return;
            node.NeedBox().Place = Vector2.Lerp(from, place, share);
            var now = size + (scale - size) * share;
            node.LocalScale = new(facing * now, now, 1);
            node.Find("imgHalfBody")?.NeedBox().Place = Standing(node);
            if (share >= 1) arrived?.Invoke();
        }
        moves.Add((Tween.Run(this, seconds, Step, real: false), () => Step(1)));
    }
    void FinishMoves()
    {
        foreach (var (way, arrive) in moves)
        {
            if (way.Ended) continue;
            way.Stop();
            arrive();
        }
        moves.Clear();
    }

    void UpdateSide(TalkData line)
    {
        var mode = line.Mode;
        storyNode?.Active = mode == DialogMode.Story;
        centerSide?.Active = mode == DialogMode.Theater;
        foreach (var (side, speaks) in new[] { (leftSide, line.side == 0), (rightSide, line.side != 0) })
        {
            if (side is null) continue;
            var width = side.NeedBox().Width * (side == leftSide ? -1 : 1);
            var away = rest[side] + new Vector2(width, 0);
            if (mode == DialogMode.Story) side.Active = false;
            else if (mode == DialogMode.Theater && side.Active)
                Move(side, away, config.SideTalkingScale, config.SideTranslateTime, () => side.Active = false);
            if (mode != DialogMode.Normal || !speaks && !side.Active) continue;
            if (!side.Active) side.NeedBox().Place = away;
            side.Active = true;
            Move(side, rest[side], speaks ? config.SideTalkingScale : config.SideNoTalkingScale, config.SideTranslateTime);
        }
        if (mode == DialogMode.Story) foreach (var text in (string[])["Title", "Content"]) UIUtility.FillText(storyNode, text, "");
    }

    void UpdateBackground(TalkData line)
    {
        if (line.HasOpt("bg"))
        {
            var path = line.Mode == DialogMode.Story ? "Story/Background" : "Background";
            SetBackground(path, line.GetStrOpt("bg"));
            if (line.GetStrOpt("bg").Length > 0 && Node.Find<Picture>(path) is { } picture)
                picture.Colour = picture.Colour with { A = line.GetIntOpt("bg_alpha") / 10000f };
        }
        if (line.HasOpt("side_bg"))
            SetBackground(line.Mode == DialogMode.Theater ? "Center/Background" : line.side == 0 ? "Left/Background" : "Right/Background",
                line.GetStrOpt("side_bg"));
    }

    /// <summary>"package:picture", a picture of the kit, or the usual one for an empty name.</summary>
    void SetBackground(string path, string name)
    {
        if (Node.Find<Picture>(path) is not { } picture) return;
        // The latest one wins, also over one that is still on its way.
        Load.DropAll(picture);
        if (name.Length == 0) (picture.Sprite, picture.Colour) = usual[picture.Node];
        else if (name.Split(':') is [var package, var sprite]) Looks.Put(picture, package, sprite);
        else picture.Sprite = Sprites.Find(name);
    }
}
