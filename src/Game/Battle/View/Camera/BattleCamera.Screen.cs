using System.Numerics;

namespace Velmora.Game;

/// <summary>How far the curtain between two fields is.</summary>
public enum BattleTransitionState { BTS_None, BTS_Out, BTS_Black, BTS_In }

// What the camera shows of the scene, the curtain before it, and how it shakes.
partial class BattleCamera
{
    const string closing = "TransitionBattle_Out", opening = "TransitionBattle_In";
    static readonly Vector4 curtainColour = new(0.031f, 0.094f, 0.133f, 1);

    int usualMask;
    bool showScene = true, turnsBlack;

    /// <param name="cycle">Seconds of one swing; 0 for the usual one.</param>
    public void Shake(float leftRight, float updown, float forwardbackward, float time, float cycle)
    {
        var node = RealCamera.Node;
        var shake = node.Get<Shake>() ?? node.Add(new Shake { Enabled = false, unscaleTime = true, autoDisable = true });
        if (cycle <= 0) cycle = BattleConfig.Instance.shakeCycleTime;
        (shake.positionShake, shake.cycleTime, shake.fCycleCount) = (new(leftRight, updown, forwardbackward), cycle, time / cycle);
        shake.Restart();
    }

    /// <summary>Lets everything rush towards the middle of the picture, where that isn't too dear.</summary>
    public void StartBlur()
    {
        const int wide = 1290;
        var (level, width) = (GameSettings.Instance.GraphicLevel, World.Platform.Device.Width);
        if (level > GameSettings.GraphicLevelMiddle || level == GameSettings.GraphicLevelMiddle && width <= wide)
            RealCamera.Node.Need<RadialBlurEffectMgr>().Enabled = true;
    }
    public void StopBlur() => RealCamera.Node.Get<RadialBlurEffectMgr>()?.Enabled = false;

    Camera backScreen = null!;

    /// <summary>Behind an ultimate skill stands a picture of its own.</summary>
    void AddBackScreen()
    {
        var node = Node.Find("BackScreenCamera") ?? new Node("BackScreenCamera", Node);
        backScreen = node.Need<Camera>();
        (backScreen.Size, backScreen.Clear, backScreen.Background, backScreen.Enabled) = (20, Clear.Colour, new(0, 0, 0, 1), false);
        (backScreen.Mask, backScreen.Depth) = (Layers.Mask(BattleLayers.Back), RealCamera.Depth - 1);
    }

    /// <summary>Leaves only the fighters and their effects.</summary>
    public void HideScene() { showScene = false; UpdateLayer(); }
    public void ShowScene() { showScene = true; UpdateLayer(); }

    public bool IsBlack { get; private set; }
    public void BlackCamera() { IsBlack = true; UpdateLayer(); }
    public void UnBlackCamera() { IsBlack = false; UpdateLayer(); }

    void UpdateLayer()
    {
        RealCamera.Mask = IsBlack ? 0 : showScene ? usualMask : Layers.Mask(BattleLayers.Fighters);
        RealCamera.Clear = IsBlack ? Clear.Colour : showScene ? Clear.Sky : Clear.Depth;
        RealCamera.Background = curtainColour;
    }

    Node? Curtain => RealCamera.Node.Find("EFX_TransitionBattle");
    public BattleTransitionState CurrentBattleTransionState =>
        Curtain is not { IsActive: true } curtain || curtain.Find<Animator>("TransitionBattle") is not { Current: var now }
            ? BattleTransitionState.BTS_None
        : now.Is(closing) ? now.Time < 1 ? BattleTransitionState.BTS_Out : BattleTransitionState.BTS_Black
        : now.Is(opening) && now.Time < 1 ? BattleTransitionState.BTS_In : BattleTransitionState.BTS_None;

    /// <summary>Closes the curtain.</summary>
    /// <param name="blackCamera">Behind it the camera shows nothing any more.</param>
    public void PlayBattleTransitionOut(bool blackCamera)
    {
        if (!Draw(closing)) BlackCamera();
        turnsBlack = blackCamera;
    }
    public void PlayBattleTransitionIn() => Draw(opening);
    /// <summary>Closes it and opens it again.</summary>
    public void PlayBattleTransition()
    {
        PlayBattleTransitionOut(blackCamera: false);
        opensAgain = true;
    }
    bool opensAgain;
    public void HideBattleTransition()
    {
        UnBlackCamera();
        Curtain?.Active = false;
    }

    bool Draw(string movement)
    {
        UnBlackCamera();
        turnsBlack = opensAgain = false;
        if (Curtain is not { } curtain) return false;
        curtain.Active = true;
        curtain.Find<Animator>("TransitionBattle")?.Play(movement);
        return true;
    }

    protected override void OnFrame()
    {
        backScreen.Enabled = field is not null && battle.FighterMgr.SoloFighter is not null;
        if (Curtain is not { Active: true }) return;
        var state = CurrentBattleTransionState;
        if (state == BattleTransitionState.BTS_None) HideBattleTransition();
        else if (state == BattleTransitionState.BTS_Black && opensAgain) PlayBattleTransitionIn();
        else if (state == BattleTransitionState.BTS_Black && turnsBlack && !IsBlack) BlackCamera();
    }
}
