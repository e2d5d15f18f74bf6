namespace Velmora.Game;

/// <summary>
/// Whoever shows a battle and lets the player take part. The battle tells it what happens and asks it only whether the picture is ready to
/// go on; nothing here changes who wins. A battle without a listener runs through on its own, and so does one whose listener only hears.
/// </summary>
public partial interface IBattleListener
{
    /// <summary>Set when the battle is shown inside a page instead of on the whole screen.</summary>
    ShowBattleOption? PageOption => null;
    void Raise(int eventId, object? data = null) { }

    // Loading
    void StartLoad(LogicBattle battle) { }
    bool IsLoading => false;

    // The player's hands
    void OnAutoModeChange() { }
    bool IsSpeedUp => false;
    void SetSpeedUp(bool on) { }

    // The battle screen
    void ShowBattleUI() { }
    void HideBattleUI() { }
    bool IsBattleUIShow => true;
    void PlayBGMusic(string name) { }
    void ShowArenaStarting() { }
    void CloseArenaStarting() { }
    void ShowStartFighting() { }
    bool IsShowBossIntro => false;
    void OnFightingStart() { }

    // The camera
    /// <summary>A wave begins: its camera is chosen now, by chance among those of its field.</summary>
    void ChooseCamera(BattleInfo wave) { }
    /// <summary>Where the chosen camera wants the fight to be, if it does.</summary>
    BattleField? ForcedField => null;
    void BlackScreen() { }
    void UnBlackCamera() { }
    void InitFieldCamera() { }
    void SetBattleCamera() { }
    void SetVictoryCamera() { }
    void SetFollowCamera() { }
    void TransitionInCamera() { }
    void TransitionOutCamera() { }
    /// <summary>Runs the wave's opening shot, if its camera has one.</summary>
    void PerformStartCamera() { }
    /// <summary>An opening shot or a transition into the battle is running.</summary>
    bool IsCameraBusy => false;

    // Scripted content
    void ProcessTriggerEvent(TriggerEvent what) { }
    void DoScript(string name) { }
    void DoSyncScript(string name) { }
    void SetGuideScript(string? name) { }
    /// <summary>A level script holds the course of the battle.</summary>
    bool IsDoingScript => false;
    /// <summary>Shows an animation in place of the fight; an unknown one has ended at once.</summary>
    void DoAnimation(string name) { }
    bool IsPlayingAnimation => false;
    void EndAnimation(string name) { }
    void PerformDialog(int id) { }
    bool IsDoingDialog => false;

    /// <summary>Takes a fallen fighter off the field at once.</summary>
    void RemoveModel(Fighter fighter) { }
    /// <summary>The battle is over and recorded.</summary>
    void OnBattleEnd(LogicBattle battle) { }
}

/// <summary>How a battle is shown inside a page.</summary>
public sealed partial class ShowBattleOption
{
    /// <summary>Kept for the page that shows it.</summary>
    public Target? mTargetTexture;
    public bool mIsUndead;
    /// <summary>After this many seconds of fighting the right side falls.</summary>
    public float mShowRemainTime;
    /// <summary>The page joins a fight that is under way: nobody walks in.</summary>
    public bool mIsMidayEnter;
}
