using System.Collections;

namespace Velmora.Game;

[Scripted]
public enum SeaBattleState { None, Start, LoadingShip, LeftShow, Dialog, EncounterEnemy, RightShow, BattleStartShow, Fighting, Victory,
Failed, StartingCombat }

/// <summary>
/// Leads a duel from the first sail in sight to its end. The scripts make it when the
/// piece of sea is loaded; who meets whom stands in <see cref="BattleData"/>.
/// </summary>
[Scripted]
public sealed partial class SeaBattleCtrl : Component
{
    const float patience = 15, sinkTime = 3, boardTime = 3;

    public static SeaBattleCtrl? Instance { get => field.IfAlive(); private set; }
    /// <summary>Who meets whom, until the next duel.</summary>
    public static SeaBattleData? BattleData { get; set; }

    public Duel Duel { get; private set; } = null!;
    public SeaBattleConfig Config => Duel.Config;
    public SeaBattleShipCtrl LeftShip => Duel.Left;
    public SeaBattleShipCtrl RightShip => Duel.Right;
    public SeaBattleState CurrentState { get; private set; }
    public float FightingTime => Duel.Time;
    public float LeftSeaBattleTime => CurrentState == SeaBattleState.Fighting ? Duel.Length - Duel.Time : 0;
    public UISeaBattleScreen? UIScreen { get; private set; }

    bool paused, taught;
    /// <summary>Everything stands still, also what is only seen.</summary>
    public bool IsPaused { get => paused || taught; set => StandStill(value, taught); }
    /// <summary>It also stands still until a lesson has been followed. A pause in between changes nothing about that.</summary>
    public bool IsTaught { set => StandStill(paused, value); }

    void StandStill(bool byHand, bool byLesson)
    {
        var stood = IsPaused;
        (paused, taught) = (byHand, byLesson);
        if (stood != IsPaused) TimeScaleManager.Instance.DoPause(IsPaused);
    }
    void GoOn() => StandStill(false, false);

    /// <summary>For the scripts: the place is there. Without anybody to fight, there is no duel.</summary>
    public static bool Begin()
    {
        if (BattleData is null) return false;
        new Node("SeaBattle").Add(new SeaBattleCtrl());
        return true;
    }

    protected override void OnCreated()
    {
        Instance = this;
        SeaBattleManager.Instance.IsLoadingToBattle = false;
        var faster = BattleConfig.Instance.seabattle_speedup_level;
        Duel = new(BattleData!, faster > 0 && GameMgr.Player.Level >= faster, new Random(World.Platform.Random.Next(0, int.MaxValue)));
        Duel.Watcher = this;
        MakeField();
        Run(Course());
    }

    /// <summary>One thing after the other.</summary>
    IEnumerator Course()
    {
        CurrentState = SeaBattleState.LoadingShip;
        var waited = 0f;
        // A ship that never comes is fought all the same.
        while (!(left.IsLoaded && right.IsLoaded) && waited < patience) { waited += Clock.RealDelta; yield return null; }
        while ((UIScreen = UIManager.Instance.OpenScreen(PAGE_ID_SEA_BATTLE, null) as UISeaBattleScreen) is null)
            yield return Wait.Seconds(0.5f);
        while (!UIScreen.IsShow) yield return null;

        CurrentState = SeaBattleState.LeftShow;
        MusicMgr.Instance?.PlayBGMusic(MusicMgr.music_seabattle);
        yield return Arrives(left);
        if (BattleData!.DialogId > 0)
        {
            CurrentState = SeaBattleState.Dialog;
            UIScreen.PlayDialog(BattleData.DialogId);
            while (UIScreen.IsPlayingDialog) yield return null;
        }
        CurrentState = SeaBattleState.EncounterEnemy;
        UIScreen.EncounterEnemy();
        yield return Wait.Seconds(0.8f);
        CurrentState = SeaBattleState.RightShow;
        yield return Arrives(right);
        CurrentState = SeaBattleState.BattleStartShow;
        UIScreen.ShowBattleStart();
        Run(TakeInSail());
        yield return Wait.Seconds(1.6f);
        CurrentState = SeaBattleState.Fighting;
        UIScreen.ShowFighting();
        MusicMgr.Instance?.PlayBGMusic(MusicMgr.music_seabattle_fighting);
        while (Duel.Result is null) yield return null;

        var result = Duel.Result.Value;
        GoOn();
        CurrentState = result switch
        {
            Duel.Won => SeaBattleState.Victory,
            Duel.Lost => SeaBattleState.Failed,
            _ => SeaBattleState.StartingCombat,
        };
        if (result == Duel.Undecided) UIScreen.ShowCombatStart(); else UIScreen.ShowEnd(result == Duel.Won, sinkTime);
        if (result != Duel.Undecided) (result == Duel.Won ? right : left).Sink();
        yield return Wait.Seconds(result == Duel.Undecided ? boardTime : sinkTime);
        waters.moveSpeed = waters.rotateSpeed = 0;
        SeaBattleManager.Instance.OnSeaBattleEnd(result);
    }

    protected override void OnFixedStep()
    {
        if (CurrentState != SeaBattleState.Fighting || IsPaused) return;
        Duel.Step(Clock.Delta);
        UIScreen?.UpdateTime(LeftSeaBattleTime);
    }

    protected override void OnDestroyed() => GoOn();

    /// <summary>Leaves the duel. It can be taken up again.</summary>
    /// <param name="delayOpenPageId">What opens in the city; 0 for nothing.</param>
    public static void QuitToMaincity(int delayOpenPageId, JsonValue? openParam)
    {
        if (Instance is not { } duel) return;
        duel.GoOn();
        (GameMgr.Player.EndBattlePopPage, GameMgr.Player.EndBattlePopPageParam) = (delayOpenPageId, openParam);
        UIManager.Instance.Travel(Roads.Back(Roads.City, SceneData.SCENE_TYPE_SEA_BATTLE));
    }
}
