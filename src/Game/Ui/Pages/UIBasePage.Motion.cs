using System.Collections;

namespace Velmora.Game;

// How it comes and goes. Each movement ends the one before, wherever that is.
partial class UIBasePage
{
    /// <summary>Seconds after which a movement counts as over.</summary>
    const double longest = 2;

    Routine? moving;
    Hold? scene;

    public bool IsPageAnimation { get; private set; }
    /// <summary>Takes its own buttons; not while it comes or goes.</summary>
    public bool IsEnabled { get => field && !IsPageAnimation; set; } = true;

    /// <param name="again">What covered it fades over it. If both faded at the same time, the dark behind them would shine through.</param>
    void PageAnimationIn(bool again)
    {
        SetTemplates(true);
        group?.Alpha = 1;
        Node.LocalScale = System.Numerics.Vector3.One;
        Node.NeedBox().Place = default;
        foreach (var template in templates) LetRise(template.IfAlive()?.Find("AnimeMidRect"), !again);
        Move(!again && !Pages.IsCovered && (Enter)PageAnimInType is Enter.Fade or Enter.Top or Enter.Left or Enter.Grow
            ? PageAnimInType : ANIM_NO);
    }

    // The title bar stands still while the rest arrives.
    static void LetRise(Node? content, bool on)
    {
        if (content?.Need<Rise>() is not { } rise) return;
        (rise.From, rise.Seconds, rise.Fades) = (12, 0.2f, false);
        rise.Enabled = false;
        rise.Enabled = on;
    }

    bool atOnce;
    internal void HideAtOnce()
    {
        atOnce = true;
        try { Hide(); }
        finally { atOnce = false; }
    }

    UIBasePage? cover;
    /// <summary>Hides or closes it because another page comes over it: it stays in sight until that has come.</summary>
    internal void LeaveUnder(UIBasePage page, bool closes = false)
    {
        cover = page;
        try { if (closes) Close(); else Hide(); }
        finally { cover = null; }
    }
    /// <summary>It is hidden, and still seen through the page that comes.</summary>
    internal bool IsStanding { get; private set; }

    /// <summary>Nothing is seen through it once it is there.</summary>
    bool IsSolid => !IsShow3DBackground && !IsWindow && Node.Get<IStage>() is null;

    // Resident pages are opened so often that they go at once.
    void PageAnimationOut()
    {
        if (!IsResidentPage && cover is { IsSolid: true } above && Node.Get<HeroStage>() is not { IsInFront: true }) StandUnder(above);
        else Move(!atOnce && !IsResidentPage && (Leave)PageAnimOutType is Leave.Fade or Leave.Right ? PageAnimOutType : ANIM_NO);
    }

    void StandUnder(UIBasePage above)
    {
        moving?.Stop();
        IsPageAnimation = IsStanding = true;
        moving = Run(Stand());
        IEnumerator Stand()
        {
            try
            {
                yield return null;
                yield return Wait.Until(() => !above.IsPageAnimation, longest);
            }
            finally { IsPageAnimation = IsStanding = false; }
            EndMove();
        }
    }

    void SetTemplates(bool on) { foreach (var template in templates) if (template.IsAlive) template.Active = on; }

    void Move(int type)
    {
        moving?.Stop();
        // Of two bars at the same place the upper one stands: half seen over each other, both would pale.
        if (UIManager.IsValid) TopMenu?.Need<Group>().Alone = Pages.HasBarBelow(this);
        var movement = UIManager.IsValid ? Pages.GetAnimatorController(type) : null;
        IsPageAnimation = movement is not null;
        if (movement is null) EndMove(); else moving = Run(Play(movement));
    }

    IEnumerator Play(Controller movement)
    {
        // Of two that follow each other over a third, the first stays until the second is there: else the third would flash up.
        if (!IsShow && UIManager.Asks(OpenPara, "overlap"))
        {
            yield return null;
            yield return null;
            yield return Wait.Until(() => !Pages.IsOpening, longest);
        }
        var animator = Node.Need<Animator>();
        animator.Enabled = false;
        (animator.Controller, animator.Timing) = (movement, Timing.Real);
        animator.Enabled = true;
        // Whoever comes back while it fades would see it vanish all the same. From then on the page may also move itself.
        try { yield return Wait.Until(() => animator.Current.Time >= 1, longest); }
        finally { animator.Enabled = false; }
        IsPageAnimation = false;
        EndMove();
    }

    void EndMove()
    {
        try { NotifyAnimEnd(); }
        catch (Exception problem) { Journal.Exception(problem, $"{this} has come or gone"); }
        if (IsShow || IsDisposed) return;
        SetTemplates(false);
        CanvasEnabled = false;
        if (!IsOpened && Opening is null && IsAutoDispose && PageType == 0) Dispose();
    }

    /// <summary>It only darkens what lies behind it, so neither the page below nor the scene goes away for it.</summary>
    internal bool IsWindow => templates is [var first, ..]
        && first.IfAlive()?.Children.FirstOrDefault()?.Get<Picture>()?.Sprite is { } back && back == Sprites.Find("dim");

    /// <summary>It has come, or gone.</summary>
    public virtual void NotifyAnimEnd()
    {
        if (!IsShow || IsShow3DBackground || IsWindow) return;
        var before = scene;
        scene = Pages.HideScene(this);
        before?.Dispose();
    }
}
