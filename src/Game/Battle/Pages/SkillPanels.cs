/*
 * Keeps the panels of a fighter and of the captain in step with the battle and turns touches into
 * skills. Setting Fighter fills a panel and runs OnFrame once; from then on OnFrame refreshes the
 * bars and tells SkillOrder.Follow whether the skill is ready. Battle events merely queue texts,
 * which OnFrame releases one after another through Words. A touch reaches SkillOrder.Give, which
 * notes the wish, and Follow passes it on when the fighter can act. Disabling a panel ends its
 * listening and removes the words still in the air.
 */
namespace Velmora.Game;

/// <summary>
/// A hero in battle as the player sees him below: his card, life and mana, and the skill that he casts when he is touched.
/// </summary>
public sealed class FighterSkillPanel : Component
{
    const float weak = 0.2f, between = 0.25f;
    static readonly Colour away = new(0.39f, 0.39f, 0.39f), hurt = new(1, 0.32f, 0.32f), fallen = new(0.13f, 0.13f, 0.13f);

    readonly Queue<(string Text, PanelFlywordEventType Kind)> words = [];
    readonly SkillOrder order = new(SkillType.Advance);
    double lastWord;
    (bool Stands, bool Comes) state;

    /// <summary>Null hides the panel.</summary>
    public Fighter? Fighter
    {
        get;
        set
        {
            // Set before Fill, whose closing OnFrame reads the fighter from here.
            field = value;
            Node.Active = value is not null;
            if (value is not null) Fill(value);
        }
    }

    UIBasePage Page => Node.Above<UIBasePage>()!;

    void Fill(Fighter fighter)
    {
        // What still waits was said by the fighter before.
        words.Clear();
        HeroCard.Fill(Node.Find("GrpFellow"), fighter.Hero);
        Node.Find("Assist")?.Active = fighter.NpcId > 0;
        UIUtility.FillSkill(fighter.Hero.AdvanceSkill, Node.Find<Picture>("BtnSkill/ImgSkill"));
        Page.FillText(Node, "BtnSkill/LblName", "");
        // The panel and its button give the same order. If one touch reaches both, the second call
        // does nothing, since Give ignores an order already given.
        Page.SetButtonEventListener(Node, () => order.Give(this));
        Page.SetButtonEventListener(Node.Find<Button>("BtnSkill"), () => order.Give(this));
        Colour(fighter);
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (Fighter is not { } fighter) return;
        // The lower bound of 1 keeps a maximum of zero from dividing by zero. A life of 250 out of
        // 1000 gives 0.25.
        Node.Find<Slider>("BloodSlider")?.Value = Math.Clamp((float)fighter.Life / Math.Max(fighter.MaxLife, 1), 0, 1);
        // The bar is full at 1000 mana: 400 fills it to 0.4 and leaves 0.6 of the button covered
        // by the wait picture.
        var mana = Math.Clamp(fighter.Mana / 1000f, 0, 1);
        Node.Find<Slider>("YellowSlider")?.Value = mana;
        Node.Find<Picture>("BtnSkill/Wait")?.Part = 1 - mana;
        var ready = fighter.IsAlive && mana >= 1 && fighter.Hero.AdvanceSkill is { IsEnabled: true };
        Node.Find("SkillEnable")?.Active = ready;
        order.Follow(fighter, ready);
        if (state != (fighter.IsAlive, fighter.IsRealAlive)) Colour(fighter);
        Flag(fighter);
        // One word leaves at a time, more than a quarter of a second after the last. A kind
        // without a configured look is taken from the queue and dropped, and still uses up its
        // turn.
        if (words.Count > 0 && Clock.Now > lastWord + between)
        {
            lastWord = Clock.Now;
            var (text, kind) = words.Dequeue();
            if (BattleMessageCfg.Instance.GetPanelFlywordCfg(kind) is { } look) Words.Fly(Node, text, look);
        }
    }

    /// <summary>What he suffers from, the worst first.</summary>
    void Flag(Fighter fighter)
    {
        if (Node.Find<Picture>("Debuff") is not { } flag) return;
        // Read at first use and then kept. The order of the components is the order of rank: the
        // first kind that the fighter has is shown, and a fallen one shows none.
        flags ??= [.. Node.Above<BattleUIConfig>()?.buffFlags ?? []];
        var suffered = fighter.IsAlive ? Array.Find(flags, kind => fighter.HaveBuffType((int)kind.buffType)) : null;
        flag.Node.Active = suffered is not null;
        if (suffered is not null) flag.Sprite = suffered.sprite;
    }
    BuffUIFlagCfg[]? flags;

    void Colour(Fighter fighter)
    {
        // Noted here, so that OnFrame can tell when the tint no longer fits his state.
        state = (fighter.IsAlive, fighter.IsRealAlive);
        // The cases are tried in order: gone altogether, fallen, weak, well. With a maximum of
        // 1000, a living fighter with 150 life is tinted as hurt and one with 250 isn't.
        var tint = fighter.IsDisposed || !fighter.IsRealAlive ? away : !fighter.IsAlive ? fallen
            : fighter.Life < weak * fighter.MaxLife ? hurt : new Colour(1, 1, 1);
        foreach (var name in (string[])["ImgFellow", "ImgFrame"]) Node.Find<Picture>("GrpFellow/" + name)?.Colour = tint;
    }

    protected override void OnEnabled()
    {
        Listen(this, EID_BATTLE_NEW_ENTER_SKILL, e =>
        {
            // Fighters with an NpcId don't call out their skill, and other kinds of skill pass in
            // silence.
            if (Is(e[0]) && Fighter!.NpcId == 0 && e[1] is BaseSkill { SkillTypeID: (int)SkillType.Advance } skill)
                Say(skill.SkillName, PanelFlywordEventType.CastSkill);
        });
        Listen(this, EID_BATTLE_NEW_CAST_BUFF, e =>
        {
            if (Is(e[0]) && e[2] is BuffData buff) Say(Texts(buff.buffID)?.cast, PanelFlywordEventType.CastBuff);
        });
        Listen(this, EID_BATTLE_NEW_ADD_BUFF, e =>
        {
            if (!Is(e[0]) || e[1] is not BattleBuff buff || Texts(buff.BuffId) is not { } texts) return;
            // A buff may have both texts, and then the bad one rises first. Say drops whichever is
            // empty.
            Say(texts.negativeEffect, PanelFlywordEventType.NegativeBuff);
            Say(texts.positiveEffect, PanelFlywordEventType.PositiveBuff);
        });
        Listen(this, EID_BATTLE_NEW_HIT_FLY, e =>
        {
            // The first argument is the one who throws, the second the one who is thrown. Whoever
            // is both speaks as the thrower alone.
            if (Is(e[0])) Say(KeywordsMgr.T("MSG_HIT_FLY"), PanelFlywordEventType.HitFly);
            else if (Is(e[1])) Say(KeywordsMgr.T("MSG_BE_HIT_FLY"), PanelFlywordEventType.BeHitFly);
        });
        // Without the null check, an event that names nobody would match a panel that has no
        // fighter.
        bool Is(object? who) => who is not null && who == Fighter;
        static BattleMessageCfg.BuffTextCfg? Texts(int buff) => BattleMessageCfg.Instance.GetBuffTextCfg(buff);
    }
    protected override void OnDisabled()
    {
        StopListening(this);
        Words.Rest(Node);
    }

    // Whoever throws four people into the air says so once.
    void Say(string? text, PanelFlywordEventType kind)
    {
        // Just the waiting words are compared, so the same text may be queued again once it has
        // risen.
        if (text is { Length: > 0 } && !words.Contains((text, kind))) words.Enqueue((text, kind));
    }
}

/// <summary>The captain's ultimate skill, which the rage of all feeds.</summary>
public sealed class FighterSSkillPanel : Component
{
    /// <summary>
    /// Rage gained from blows is gathered up to this amount before a hint speaks of it, so that
    /// small gains don't flood the panel.
    /// </summary>
    const int enough = 50;

    readonly SkillOrder order = new(SkillType.Ultra);
    /// <summary>
    /// The seconds say how long the next hint has to wait after this one.
    /// </summary>
    readonly Queue<(string Text, float Seconds)> hints = [];
    double next, lastHurt;
    int fromHurt;

    /// <summary>Null hides the panel.</summary>
    public Fighter? Fighter
    {
        get;
        set
        {
            field = value;
            Node.Active = value is not null;
            if (value is null) return;
            hints.Clear();
            UIUtility.FillSkill(value.Actor.UltraSkill, Node.Find<Picture>("BtnSkill/ImgSkill"));
            Node.Above<UIBasePage>()!.FillText(Node, "BtnSkill/LblName", "");
            Node.Above<UIBasePage>()!.SetButtonEventListener(Node.Find<Button>("BtnSkill"), () => order.Give(this));
            OnFrame();
        }
    }

    protected override void OnFrame()
    {
        if (Fighter is not { } captain) return;
        var rage = Math.Clamp((float)captain.Rage / Math.Max(captain.MaxRage, 1), 0, 1);
        Node.Find<Slider>("Slider")?.Value = rage;
        Node.Find<Picture>("BtnSkill/Wait")?.Part = 1 - rage;
        Node.Find("Glow")?.Active = rage >= 1;
        order.Follow(captain, captain.IsAlive && rage >= 1);
        // With the rage at zero, the gains gathered so far no longer count towards a hint.
        if (captain.Rage == 0) fromHurt = 0;
        // Gains of 20 and 35 make 55, which is told as one hint if more than a second has passed
        // since the last of this kind.
        if (fromHurt >= enough && Clock.Now > lastHurt + 1)
        {
            Hint("MSG_BATTLE_HURT_RECOVERY", fromHurt);
            (fromHurt, lastHurt) = (0, Clock.Now);
        }
        if (hints.Count == 0 || Clock.Now < next) return;
        var (text, seconds) = hints.Dequeue();
        next = Clock.Now + seconds;
        Words.Fly(Node, text);
    }

    void Hint(string key, int gain) => Say(KeywordsMgr.T(key), gain);
    void Say(string text, int gain)
    {
        // The text and its number follow each other: a text that rises at 10.00 lets the number
        // rise from 10.25 and the next hint from 10.60.
        hints.Enqueue((text, 0.25f));
        hints.Enqueue(($"+{gain}", 0.35f));
    }

    protected override void OnEnabled() => Listen(this, EID_FIGHTER_ADD_RAGE, e =>
    {
        // With full rage nothing is gathered or told, nor when the event's arguments aren't a
        // positive gain and a type.
        if (Fighter is not { } captain || captain.Rage >= captain.MaxRage || e[0] is not int gain || gain < 1
            || e[1] is not int type) return;
        switch ((AddRageType)type)
        {
            case AddRageType.Hurt: fromHurt += gain; break;
            case AddRageType.Kill_Award: Hint("MSG_BATTLE_KILL_GOT", gain); break;
            case AddRageType.Skill when e[2] is string { Length: > 0 } skill: Say(skill, gain); break;
        }
    });
    protected override void OnDisabled()
    {
        StopListening(this);
        Words.Rest(Node);
    }
}

/// <summary>
/// What the player asks a fighter to do while the panel glows. Somebody who is resting, in the middle of a blow or struck dumb
/// does it as soon as he can, and before a fight as soon as it begins.
/// </summary>
sealed class SkillOrder(SkillType skill)
{
    /// <summary>
    /// Whether an order would be taken now, as the last Follow found it, and whether one is
    /// waiting. Give relies on the panel calling Follow steadily.
    /// </summary>
    bool possible, given;

    public void Give(Component panel)
    {
        if (!possible || given) return;
        // The panel swells to 1.12 of its size at half time and is back at 1 in the end.
        given = true;
        // He has heard it.
        Tween.Run(panel, 0.25f, share => panel.Node.LocalScale = new(1 + 0.12f * MathF.Sin(share * MathF.PI)));
    }

    /// <param name="ready">He has the strength for it, which the skill uses up.</param>
    public void Follow(Fighter fighter, bool ready)
    {
        // While the battle casts skills by itself, no orders are taken.
        possible = ready && !fighter.Battle.IsAutoCastSkill;
        // An order lapses as soon as it is no longer possible. That also ends a fulfilled one,
        // once the skill has used up the strength; until then the check for an arranged skill
        // below keeps it from being arranged twice at a time.
        given &= possible;
        if (given && fighter.ArrangedSkillType < 0 && fighter.CanDoSkill((int)skill)) fighter.ArrangeManualSkill((int)skill);
    }
}

static class Words
{
    const float usual = 0.9f, pace = 75;

    /// <summary>Lets a text rise from the panel's own template.</summary>
    public static void Fly(Node panel, string text, BattleMessageCfg.PanelFlywordCfg? look = null)
    {
        if (panel.Find("GrpFlyword/Text") is not { } template) return;
        // Copied inactive, so that text, look and movement are complete before it appears.
        var word = template.Copy(template.Parent, active: false);
        var label = word.Need<Label>();
        label.Text = text;
        if (look is not null) (label.Colour, label.FontSize) = (look.color, look.fontSize);
        // None overtakes another.
        var time = look?.time / 1000f ?? usual;
        // The way grows with the time, so that all words rise at the same speed: 1000 milliseconds
        // give 75 upwards, the usual 0.9 seconds 67.5.
        word.Add(new AutoFlyUIElement { time = time, offset = new(0, pace * time, 0) });
        word.Active = true;
    }
    /// <summary>A panel that comes back stands still and says nothing of before.</summary>
    public static void Rest(Node panel)
    {
        // A touch's swelling may have been broken off halfway.
        panel.LocalScale = System.Numerics.Vector3.One;
        // Copied into an array first, because destroying the nodes changes the tree that is being
        // searched.
        foreach (var word in panel.Below<AutoFlyUIElement>(inactive: true).ToArray()) word.Node.Destroy();
    }
}
