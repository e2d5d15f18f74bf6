using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Shows in a fight what to touch: a ring that follows a widget, a hand, and somebody who says why. A guide script
/// decides what is shown; it hears when a hero's skill is ready, and when the player has touched the ring.
/// </summary>
[Scripted]
public sealed class BattleLead : Component
{
    public delegate void CircleClickCallback();

    sealed record ListenSkillInfo(Fighter Fighter, BaseSkill Skill) { public bool CanCast = Fighter.CanDoSkill(Skill.SkillTypeID); }

    const int tap = 0, drag = 1, order = 10;
    const string voices = "res/herovoice", voice = "GuideVoice_14";
    /// <summary>After so many seconds without a touch the crew does it by itself.</summary>
    const float patience = 15;
    /// <summary>Seconds after which it takes a touch of somebody who was just pressing there: he would learn nothing.</summary>
    const double readable = 2;
    /// <summary>From what is pointed at to the end of the hand.</summary>
    const float reach = 120;
    /// <summary>What takes the touch, at its smallest.</summary>
    const float least = 140;
    static readonly Vector2 resolution = new(Drawing.Width, Drawing.Height);

    /// <summary>None in fights that teach nothing.</summary>
    public static BattleLead? Instance { get; private set; }

    Node bgGrid = null!, grpTip = null!, area = null!;
    Node? fingerClick, fingerDrag, followed;
    Label? tipContent;
    CircleClickCallback? clickCb;
    List<ListenSkillInfo>? listened;
    float waited;

    protected override void OnCreated()
    {
        Instance = this;
        Node.NeedBox().Fill();
        var surface = Node.Need<Surface>();
        (surface.Override, surface.SortOrder) = (true, order);
        Node.Need<GraphicRaycaster>();
        (bgGrid, grpTip) = (Node.Find("bgGrid")!, Node.Find("GrpTooltip")!);
        (tipContent, area) = (grpTip.Find<Label>("ImgBoard/LblContent"), bgGrid.Find("area")!);
        (fingerClick, fingerDrag) = (bgGrid.Find("LightNumber/ImgLightCircle/AnimeFingerTop"),
            bgGrid.Find("LightNumber/ImgLightCircle/AnimeFingerAoYi"));
        // The fight stands still, the hand must not.
        foreach (var moved in Node.Below<Animator>(inactive: true)) moved.Timing = Timing.Real;
        Hide();
        Listen(this, EID_BATTLE_NEW_FIGHTING_START, _ => LeadToAutoMode());
    }
    protected override void OnDestroyed() { if (Instance == this) Instance = null; }

    public string GuideScript
    {
        get;
        set
        {
            field = value;
            listened = null;
            if (value.Length == 0) return;
            BattleSystemNew.Instance?.DoSyncScript(value);
            listened = [.. (BattleSystemNew.Instance?.Battle?.FighterMgr.Fighters ?? [])
                .Where(fighter => fighter is { TeamSide: 0, IsDisposed: false })
                .SelectMany(fighter => new[] { fighter.Hero.AdvanceSkill, fighter.Hero.UltraSkill }.OfType<BaseSkill>()
                    .Where(skill => skill.IsEnabled).Select(skill => new ListenSkillInfo(fighter, skill)))];
        }
    } = "";

    void Call(string function, params ReadOnlySpan<object?> arguments)
    {
        if (GuideScript.Length == 0) return;
        try { GameMgr.Instance.LuaMgr?.Get<LuaFunction>($"{GuideScript}.{function}")?.Call(arguments); }
        catch (ScriptException problem) { Journal.Exception(problem, $"The lesson {GuideScript} fails"); }
    }

    static UIBattleScreen? Screen => UIManager.Instance.CurrentScreen as UIBattleScreen;

    protected override void OnFixedStep() => Watch();
    void Watch()
    {
        foreach (var info in listened?.ToArray() ?? [])
        {
            var can = info.Fighter.CanDoSkill(info.Skill.SkillTypeID);
            if (can == info.CanCast) continue;
            info.CanCast = can;
            if (!can) Call("OnSkillDisable", info.Skill.Id);
            else Call("OnSkillEnable", info.Skill.Id, info.Skill.SkillTypeID == (int)SkillType.Ultra ? Screen?.GetUltraSkillPanel()
                : Screen?.GetSkillPanelOfFighter(info.Fighter));
        }
    }

    public void ShowGuideFollow(string strTitle, string strContent, string spineName, int type, Node followObject)
    {
        followed = followObject;
        ShowGuideAtPosition(strTitle, strContent, spineName, type, followObject.Position, false);
    }
    /// <summary>The script hears of the next touch.</summary>
    public void ShowClickGuideFollow(string strTitle, string strContent, string spineName, Node followObject) =>
        ShowClickGuideFollow(strTitle, strContent, spineName, followObject, null);
    internal void ShowClickGuideFollow(string strTitle, string strContent, string spineName, Node followObject, CircleClickCallback? cb)
    {
        ShowGuideFollow(strTitle, strContent, spineName, tap, followObject);
        clickCb = cb;
    }

    /// <param name="type">0 touch, 1 pull.</param>
    public void ShowGuideAtPosition(string title, string content, string spineName, int type, Vector3 position, bool clearFollowTarget)
    {
        waited = 0;
        Show();
        tipContent?.Text = title.Length == 0 ? content : $"{title}  {content}";
        UIUtility.SetSpineAnimationName(grpTip.Find("ImgFish/Fish"), spineName);
        if (clearFollowTarget) followed = null;
        if (type is tap or drag)
        {
            fingerClick?.Active = type == tap;
            fingerDrag?.Active = type == drag;
            area.Need<Button>().Clicked.Set(() => { if (type == tap) OnClickCircle(); });
            area.Need<DragListener>().Ended.Set(_ => { if (type == drag) Call("OnDragCricle"); });
        }
        bgGrid.Active = true;
        if (World.Interface.Pointer.TapsOn) area.Need<Group>().Rest(readable);
        Follow();
    }

    void OnClickCircle()
    {
        if (clickCb is not { } own) { Call("OnClickCircle"); return; }
        clickCb = null;
        own();
    }

    public void Show() => SetShown(true);
    public void Hide() => SetShown(false);
    void SetShown(bool shown)
    {
        Node.Get<Surface>()?.Enabled = shown;
        grpTip.Active = shown;
    }

    /// <summary>Some fights begin with the switch that lets the crew fight by itself.</summary>
    void LeadToAutoMode()
    {
        if (BattleSystemNew.Instance is not { Battle: { CurrentBattleInfo.guide_automode: true, IsLockAutoMode: false,
            IsAutoCastSkill: false } battle } || Screen?.GetAutoSwitchGo() is not { } toggle) return;
        BattleShareData.PauseBattle(true);
        MusicMgr.Instance?.PlaySound(voices, voice);
        ShowClickGuideFollow("", KeywordsMgr.T("MSG_GUIDE_SWITCH_AUTO_MODE"), "", toggle, () =>
        {
            Hide();
            BattleShareData.PauseBattle(false);
            battle.SwitchAutoMode();
            // A press that comes just too late would switch it off again.
            toggle.Need<Group>().Rest(2);
        });
    }

    protected override void OnLate()
    {
        if (!grpTip.IsActive) return;
        Follow();
        if (BattleSystemNew.Instance is not { IsPausedByPlayer: var paused }) return;
        // It would lie over the page of the pause.
        Node.Get<Surface>()?.Enabled = !paused;
        if (!paused && (waited += Clock.RealDelta) > patience) OnClickCircle();
    }

    void Follow()
    {
        if (followed.IsAlive() && Interface.OnCanvas(followed!) is { Width: > 0 } seen)
        {
            bgGrid.NeedBox().Place = new(seen.MidX - resolution.X / 2, resolution.Y / 2 - seen.MidY);
            // All of what is pointed at takes the touch, not only what lies under the ring.
            area.NeedBox().Size = Vector2.Max(new(least), new(seen.Width, seen.Height));
        }
        var (ring, half) = (bgGrid.NeedBox().Place, grpTip.NeedBox().Size / 2);
        // Whoever speaks stands in the lower left corner, unless the ring is there; higher up he would hide those who fight.
        var mirrored = ring.X - 250 - half.X < -resolution.X / 2;
        grpTip.LocalScale = new(mirrored ? -1 : 1, 1, 1);
        if (tipContent is { Node: var words })
            words.LocalScale = words.LocalScale with { X = MathF.Abs(words.LocalScale.X) * (mirrored ? -1 : 1) };
        // At the right edge the hand comes from the left.
        foreach (var hand in new[] { fingerClick, fingerDrag })
            hand?.LocalScale = hand.LocalScale with { X = ring.X + reach > resolution.X / 2 ? -1 : 1 };
        var (across, up) = (mirrored ? resolution.X / 2 - half.X : half.X - resolution.X / 2, half.Y - resolution.Y / 2);
        var rises = MathF.Abs(ring.X - across) < half.X + reach && ring.Y - 100 < up + half.Y;
        grpTip.LocalPosition = new(across, rises ? -up : up, 0);
    }
}
