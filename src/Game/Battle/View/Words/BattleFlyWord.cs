using System.Numerics;

namespace Velmora.Game;

public enum FlywordType { SkillCrit, SkillHurt, AttackCrit, AttackHurt, Broken, Block, Dodge, Treatment, Dot, SkillWord }

/// <summary>
/// The layer on which numbers and words fly up over fighters, and where their life bars hang. Its child "Item" holds the templates.
/// </summary>
public sealed partial class BattleFlyWord : Component
{
    const int maxFlyWord = 10;
    const float min_flyword_interval = 0.12f, shown = 1.5f;

    // Where one side has its own, it ends in 1.
    static readonly (FlywordType Type, string Name, bool BySide, int Ahead)[] templates =
    [
        (FlywordType.SkillCrit, "SkillCrit", true, 2), (FlywordType.SkillHurt, "SkillRedWord", true, 5),
        (FlywordType.AttackCrit, "AttackCrit", true, 2),
        (FlywordType.AttackHurt, "AttackRedWord", true, 5), (FlywordType.Broken, "Spt_Stiff", false, 1),
        (FlywordType.Block, "Spt_Block", false, 1),
        (FlywordType.Dodge, "Spt_Dodge", false, 1), (FlywordType.Treatment, "Treatment", false, 3), (FlywordType.Dot, "Dot", false, 3),
        (FlywordType.SkillWord, "SkillWord", false, 5),
    ];

    readonly record struct FlywordParam(Fighter fighter, FlywordType flywordType, string? text, float lifeTime,
        UIFixWordInfo? fixWordInfo);

    readonly Dictionary<(FlywordType, bool Left), Node> origins = [];
    readonly Dictionary<int, double> lastOfFighter = [];
    readonly List<AutoReclaim> alive = [];
    readonly TimeDelayManager<FlywordParam> waiting;
    Node? redBar, greenBar;

    public BattleFlyWord() => waiting = new(word =>
    {
        if (!word.fighter.IsDisposed) FlyWord(word.fighter, word.flywordType, word.text, word.lifeTime, word.fixWordInfo);
    });

    /// <summary>Lets it lie above the battle and below the pages.</summary>
    public void InitCanvas()
    {
        var surface = Node.Need<Surface>();
        (surface.Override, surface.SortOrder) = (true, 3);
    }

    protected override void OnStart()
    {
        Node.NeedBox().Fill();
        if (Node.Find("Item") is not { } item) return;
        item.Active = false;
        (redBar, greenBar) = (item.Find("MoveHolder/BloodBar"), item.Find("MoveHolder/BloodBarGreen"));
        foreach (var (type, name, bySide, ahead) in templates)
        {
            if (item.Find("FlyWord/" + name) is not { } usual) continue;
            Take(usual, left: false);
            if (bySide && item.Find($"FlyWord/{name}1") is { } own)
                Take(own, left: true);
            else origins[(type, true)] = origins[(type, false)];

            void Take(Node template, bool left)
            {
                BattleGameObjectPool.Instance.Precache(origins[(type, left)] = QivHelper.CreateTransformHolder(template)!, ahead);
            }
        }

        // Some may have come while this was loading.
        foreach (var fighter in World.Scenes.Any<BattleView>()?.Battle?.FighterMgr.Fighters ?? []) InstantBloodBar(fighter);
        Listen(this, EID_FIGHTER_SPAWN, e => InstantBloodBar((Fighter)e.Data!));
        Listen(this, EID_FIGHTER_HURT, e =>
        {
            if (e.Data is UIEventParamFighterHurt hurt)
                FlyWordWithInterval(hurt.mFighter, hurt.FlyType, $"{hurt.mHurtVal}", shown, hurt.mFixWordInfo);
        });
        Listen(this, EID_FIGHTER_HEAL, e =>
        {
            if (e[1] is not 0) FlyWordWithInterval((Fighter)e[0]!, FlywordType.Treatment, $"+{e[1]}", shown, null);
        });
        Listen(this, EID_FIGHTER_DODGE, e => FlyWordWithInterval((Fighter)e.Data!, FlywordType.Dodge, null, shown, null));
        Listen(this, EID_FIGHTER_IMMUNITY, e => FlyWordWithInterval((Fighter)e.Data!, FlywordType.Block, null, shown, null));
        Listen(this, EID_RECLAIM_GAMEOBJECT, e => alive.Remove((AutoReclaim)e.Data!));
    }

    protected override void OnFrame() => waiting.Update(Clock.Delta);

    /// <summary>The newest word stands where it belongs; older ones rise until they are above it.</summary>
    protected override void OnLate()
    {
        taken.Clear();
        for (var i = alive.Count - 1; i >= 0; i--)
            if (alive[i].Node.Get<FighterFlyWord>() is { IsSeen: true } word) taken.Add(word.MakeWay(taken, Clock.Delta));
    }
    readonly List<Rect> taken = [];

    /// <summary>Words of one fighter follow each other; those of others don't wait for them.</summary>
    public void FlyWordWithInterval(Fighter fighter, FlywordType flywordType, string? text, float lifeTime, UIFixWordInfo? fixWordInfo)
    {
        var due = Math.Max(lastOfFighter.GetValueOrDefault(fighter.InstanceId) + min_flyword_interval, Clock.Now);
        lastOfFighter[fighter.InstanceId] = due;
        waiting.Add(new(fighter, flywordType, text, lifeTime, fixWordInfo), (float)(due - Clock.Now));
    }

    public Node? GetFlyWordOrigin(FlywordType flywordType, bool left) => origins.GetValueOrDefault((flywordType, left));

    public void FlyWord(Fighter fighter, FlywordType flywordType, string? text, float lifeTime, UIFixWordInfo? fixWordInfo)
    {
        if (GetFlyWordOrigin(flywordType, fighter.IsOwn) is not { } origin) return;
        CheckFlywordNum(origin);
        var word = BattleGameObjectPool.Instance.PopGameObject(origin)!;
        Hang(word);
        word.MoveToLast();
        word.Need<FighterFlyWord>().Set(fighter, text, fixWordInfo);
        var timer = word.Need<AutoReclaim>();
        (timer.ignoreCount, timer.aliveTime, timer.origin, timer.detachFromParent, timer.Enabled) = (true, lifeTime, origin, false, true);
        word.Active = true;
        alive.Add(timer);
    }

    /// <summary>Lets a picture fly up over somebody, such as that of his skill.</summary>
    /// <param name="color">Of the light behind it.</param>
    public void FlySkillWord(Fighter? fighter, Sprite sprite, Colour color, float lifeTime)
    {
        const float room = 150;
        if (GetFlyWordOrigin(FlywordType.SkillWord, left: false)?.Copy(Node, active: false) is not { } word) return;
        Hang(word);
        if (fighter is not null) PutOver(fighter, word, room);
        if (word.Find<Picture>("SkillWord/ImgLight") is not { } light || word.Find<Picture>("SkillWord/ImgSkillWordBg") is not { } picture)
        {
            word.Destroy();
            return;
        }
        (light.Colour, picture.Sprite) = (color, sprite);
        word.Add(new AutoDestory { lifeTime = lifeTime });
        word.Active = true;
    }

    void Hang(Node node)
    {
        node.SetParent(Node, keepWorld: false);
        node.LocalScale = Vector3.One;
        node.NeedBox();
    }

    /// <summary>Of too many words the oldest goes, one of the same kind first.</summary>
    void CheckFlywordNum(Node origin)
    {
        if (alive.Count < maxFlyWord) return;
        var oldest = alive.Find(word => word.origin == origin) ?? alive[0];
        alive.Remove(oldest);
        oldest.Reclaim();
    }

    void InstantBloodBar(Fighter fighter)
    {
        if ((fighter.IsOwn ? greenBar : redBar)?.Copy(Node, active: true) is not { } bar) return;
        Hang(bar);
        bar.Add(new FighterLifeBar { fighter = fighter });
    }

    /// <summary>
    /// Puts a widget where a fighter's life bar is: forward and up from his feet, as his model says.
    /// However near the camera is, it keeps so much room below the upper edge.
    /// </summary>
    /// <returns>False for somebody behind whoever looks on.</returns>
    internal static bool PutOver(Fighter fighter, Node widget, float room)
    {
        if (BattleCamera.CurrentFighterCamera is not { } camera
            || fighter is not { Actor.IsDisposed: false, Ctrl: { BarPlace: var offset } shown }) return true;
        var seen = camera.ToViewport(shown.Node.Position + fighter.Forward * offset.X + BattleMath.Up * offset.Y);
        widget.NeedBox().Place = new((seen.X - 0.5f) * 1280, MathF.Min((seen.Y - 0.5f) * 720, 360 - room));
        return seen.Z > 0;
    }
}

/// <summary>One word or number, which stays over its fighter.</summary>
public sealed class FighterFlyWord : Component
{
    /// <summary>It flies up by itself, too.</summary>
    const float room = 130;
    /// <summary>How much of its size a line of digits fills, and how fast one rises above another.</summary>
    const float high = 0.8f, pace = 700, edge = 8;
    /// <summary>So far down reach the wave, the time and a boss's life.</summary>
    internal const float Panels = 66;
    /// <summary>How far the life bar reaches up; below it is his face.</summary>
    internal const float Bar = 8;
    Fighter? fighter;
    string? text;
    UIFixWordInfo? fixInfo;
    Label? label;
    Vector2 size;
    float lift;

    internal void Set(Fighter fighter, string? text, UIFixWordInfo? fixInfo) =>
        (this.fighter, this.text, this.fixInfo) = (fighter, text, fixInfo);

    protected override void OnEnabled()
    {
        Node.Need<Group>().Alpha = 1;
        lift = 0;
        label = Node.Below<Label>(inactive: true).FirstOrDefault();
        label?.Text = text;
        size = label is null ? Vector2.Zero : new(label.WantedWidth, label.FontSize * high);
        if (fixInfo is { } at)
            Node.NeedBox().Place = new(at.x + RandUtils.Rand(-at.randomX, at.randomX), at.y + RandUtils.Rand(-at.randomY, at.randomY));
        else OnFrame();
    }
    protected override void OnFrame()
    {
        // While somebody has the stage for himself, the others are hidden, and so is what flies over them.
        if (fighter is not null && fixInfo is null)
            Node.Need<Group>().Alpha = BattleFlyWord.PutOver(fighter, Node, room) && fighter.Ctrl is not { IsVisible: false } ? 1 : 0;
    }

    internal bool IsSeen => fixInfo is null && label?.Node.Get<Group>() is { Alpha: > 0.2f };

    /// <summary>Rises above whatever is in its way.</summary>
    /// <returns>The place that it takes.</returns>
    internal Rect MakeWay(List<Rect> taken, float passed)
    {
        var box = Node.NeedBox();
        var extent = size * label!.Node.LocalScale.Y;
        var least = box.Place + label.Node.NeedBox().Place - extent / 2;
        var start = least;
        // Whoever stands at the edge has his numbers beside it.
        var side = Drawing.Width / 2f - edge;
        if (MathF.Abs(box.Place.X) < side) least.X = MathF.Max(MathF.Min(least.X, side - extent.X), -side);
        least.Y = MathF.Max(least.Y, box.Place.Y + Bar);
        var free = least.Y + lift;
        for (var i = 0; i < taken.Count; i++)
        {
            var other = taken[i];
            if (least.X >= other.Right || other.X >= least.X + extent.X || free >= other.Top || other.Y >= free + extent.Y) continue;
            (free, i) = (other.Top, -1);
        }
        lift = MathF.Min(free - least.Y, lift + pace * passed);
        // Whole, or not at all.
        if (least.Y + lift + extent.Y > Drawing.Height / 2f - Panels) Node.Need<Group>().Alpha = 0;
        box.Place += least - start + new Vector2(0, lift);
        return new(least.X, least.Y + lift, extent.X, extent.Y);
    }
}
