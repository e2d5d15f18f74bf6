namespace Velmora.Game;

/// <summary>
/// The stage, lent to a page: <c>stage = HeroStage.Take(this); stage.Show(hero)</c>. Several pages may have it; the uppermost one that is
/// seen shows its hero. It is given back with the page.
/// </summary>
public sealed class HeroStage : Component, IStage
{
    const float behind = 2, least = 2, turning = 0.4f, silence = 5;
    static readonly List<HeroStage> lent = [];
    /// <summary>For whose hero the stage looks as it does: it shines by his quality.</summary>
    static HeroStage? dressed;

    UIBasePage page = null!;
    float depth;
    PlayerActor? actor;
    Node? hero;
    // Set by whoever lets him be touched.
    Node? area;
    // Whoever was shown once comes back at once.
    readonly Dictionary<int, Node> models = [];
    int wish, who;
    // When he last said something: on coming in, or to a touch.
    double spoken;

    /// <param name="depth">11 shows heroes before the page, 2 behind it.</param>
    public static HeroStage Take(UIBasePage page, float depth = 11)
    {
        if (page.Node.Get<HeroStage>() is { } own) return own;
        var stage = new HeroStage { page = page, depth = depth };
        if (!stage.IsInFront) UIGameObjectPool.Foresee();
        lent.Add(stage);
        return page.Node.Add(stage);
    }

    /// <summary>Shows a hero when his model has come, or nobody. The latest wish counts.</summary>
    public void Show(PlayerActor? actor)
    {
        var asked = ++wish;
        this.actor = actor;
        if (dressed == this) dressed = null;
        var known = actor is null ? null : models.GetValueOrDefault(actor.ID).IfAlive();
        // The one before stays until the next has come: the stage would be empty meanwhile.
        if (actor is null || known is not null) Enter(known);
        if (actor is null) return;
        // However the player has turned him, he comes forward as the first time.
        if (who != actor.ID && known is not null) AvatarSizeData.SetAvatarRotation(known.Name, known);
        // Nor does he stand there with the words of the one before.
        if (who != actor.ID) area?.Find("HeroCall").IfAlive()?.Destroy();
        (who, spoken) = (actor.ID, Clock.Now);
        UIGameObjectPool.VisibleHeroShow = true;
        // It may be drawn before it is followed, and would stand in the dark.
        if (!IsInFront) UIGameObjectPool.CamDepth = depth;
        UIGameObjectPool.Illuminate();
        if (known is not null) { Follow(); return; }
        PlayerActorExtend.LoadHeroShowAssets(actor, page.PageID, model =>
        {
            if (model is null) return;
            if (asked != wish || !IsAlive || page.IsDisposed) { model.Destroy(); return; }
            Enter(models[actor.ID] = model);
            model.SetParent(UIGameObjectPool.s_HeroShowPlatform, keepWorld: false);
            model.Add(new DragRotationModel { speed = turning, OnClicked = Speak });
            AvatarSizeData.SetAvatarOffsetPosition(page.PageID, model.Name, model);
            AvatarSizeData.SetAvatarRotation(model.Name, model);
            Follow();
        });
    }

    void Enter(Node? next)
    {
        hero.IfAlive()?.Active = false;
        hero = next;
    }

    /// <summary>Turns him: 0 looks at the player.</summary>
    public void Turn(float degrees) => hero.IfAlive()?.LocalAngles = new(0, 180 + degrees, 0);

    /// <summary>Lets the player turn him by dragging over a widget, and hear him by a touch on it.</summary>
    public void Handle(Node widget)
    {
        widget.Need<DragListener>().Dragged.Set(touch =>
        {
            if (Math.Abs(touch.Delta.X) > least) hero.IfAlive()?.Get<DragRotationModel>()?.OnDrag(touch.Delta);
        });
        page.SetButtonEventListener(area = widget, () => hero.IfAlive()?.Get<DragRotationModel>()?.OnClick());
    }

    void Speak(Node model)
    {
        if (Clock.Now < spoken + silence) return;
        spoken = Clock.Now;
        PlayerActorExtend.ReplayHeroVoice(model);
        HeroCall.Caption(area!, who, CallMoment.Tap);
    }

    // Not earlier: a page that comes in this frame would be drawn before a black wall.
    protected override void OnLate() => Follow();

    /// <summary>The hero stands before the page, not behind it.</summary>
    public bool IsInFront => depth > behind;

    /// <summary>
    /// Behind a page the stage is also its backdrop; a hero before a page would stand before those that open over it, too.
    /// When his page goes, whoever still stood there stays until half of it has faded.
    /// </summary>
    bool IsSeen => !IsInFront ? page.IsShow || page.IsStanding
        : hero.IsAlive() && (page.IsShow ? UIManager.Instance.CurrentPage == page && !IsCovered : hero.Active && Lingers(page));

    /// <summary>What lay over his page is closed, and still there.</summary>
    bool IsCovered => UIManager.Instance.Node.Children.Any(node =>
        node.Get<UIBasePage>() is { } above && above.SortingOrder > page.SortingOrder && Lingers(above));
    static bool Lingers(UIBasePage page) =>
        page is { IsShow: false, IsPageAnimation: true } && page.Node.Get<Group>() is { Alpha: > 0.5f };

    static void Follow()
    {
        var seen = lent.FindLast(stage => stage.IsSeen);
        foreach (var stage in lent) stage.hero.IfAlive()?.Active = stage == seen;
        UIGameObjectPool.VisibleHeroShow = seen is not null;
        // A dialog above everything has put it behind itself.
        if (seen is not null && UIManager.Instance.GetMostTopDlg() is null) UIGameObjectPool.CamDepth = seen.depth;
        if (seen != dressed && seen?.actor is { } his)
            UIGameObjectPool.SetHeroShowType(his.RoleMarkStr, PlayerActorUtil.GetQualityRank(his.Quality));
        dressed = seen;
        if (seen is not null)
            UIGameObjectPool.s_HeroShowPlatform?.LocalPosition = AvatarSizeData.Instance.GetPlatformPos(seen.page.PageID);
    }

    protected override void OnDestroyed()
    {
        lent.Remove(this);
        foreach (var model in models.Values) model.IfAlive()?.Destroy();
        Follow();
    }
}
