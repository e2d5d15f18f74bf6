namespace Velmora.Game;

/// <summary>
/// Hosts the battle of the battle scene: begins what <see cref="BattleShareData"/> holds, shows it with
/// the battle screen, pauses it, speeds it up and ends it. It lives as long as its scene.
/// </summary>
public sealed partial class BattleSystemNew : BattleView, IBattleListener
{
    const float fast = 2;

    /// <summary>Null outside a battle scene.</summary>
    public static BattleSystemNew? Instance { get; private set; }
    /// <summary>The next battle leaves its panel away.</summary>
    internal static bool hidebattlescreen;

    /// <summary>The way out is about to open.</summary>
    internal bool IsLeaving { get; set; }

    [Scene(BattleShareData.battle_scene_entry)]
    internal static void Build(Scene scene) => new Node(nameof(BattleSystemNew)).Add<BattleSystemNew>();

    internal static void LoadBattle(string story, int stage)
    {
        var map = DataMgr.Instance.GetMapItemData(stage);
        var way = new JsonValue { ["to"] = Roads.Battle, ["loading_img"] = map?.loadingImage ?? map?.levelname ?? "" };
        if (story.Length == 0) story = map?.loadingText ?? "";
        if (story.Length > 0) way["loading_text"] = story;
        UIManager.Instance.Travel(way);
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnStart()
    {
        IsSpeedUp = false;
        FighterAi.global_ai_disable_by_external = false;
        BattleShareData.Reset(true);
        try
        {
            if (BattleShareData.StartBattleInfo is { } info) Begin(info);
            else if (BattleShareData.ReplayBattleRecorder is { } record) Begin(record);
            else Log.E("There is no battle to begin");
        }
        catch (Exception problem)
        {
            Journal.Exception(problem, "A battle cannot begin");
            End();
        }
        if (Battle is not null)
        {
            if (BattleShareData.ForceSkipFirstBattle) OfferSkip();
            return;
        }
        // Nobody may be left in a scene without a battle.
        if (World.Scenes.Active != Node.Scene) World.Scenes.Unload(BattleShareData.battle_scene_entry);
        else BattleShareData.LeaveToCity();
    }

    protected override void OnDestroyed()
    {
        ShutDownCurrentBattle();
        // The next battle scene may be there already.
        if (Instance != this) return;
        Instance = null;
        BattleShareData.Reset(false);
    }

    /// <summary>Doubles the speed of everything.</summary>
    public static bool IsSpeedUp
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            TimeScaleManager.Instance.SpeedRate = value ? fast : 1;
        }
    }
    public static void SetSpeedUp(bool b)
    {
        if (b == IsSpeedUp) return;
        IsSpeedUp = b;
        EventMgr.Raise(EID_BATTLE_NEW_SPEED_CHANGE);
    }

    /// <summary>Jumps to the end, whoever wins then.</summary>
    public void Skip()
    {
        Loans.EndAll();
        Battle?.Skip();
    }

    public void ShutDownCurrentBattle()
    {
        DoPause(false);
        StopRoutines();
        EndSkip();
        End();
        TimeScaleManager.Instance.Reset();
        GameMgr.Instance.IfAlive()?.DoSomethingBeforeToMainScene(false);
    }

    public override void End()
    {
        if (Battle is null) return;
        base.End();
        HideBattleUI();
        EventMgr.Raise(EID_BATTLE_NEW_DISPOSED);
    }

    /// <summary>Opens a page, which learns that it comes out of a battle, and ends the battle once it is there.</summary>
    /// <param name="pageid">0 for none.</param>
    public void ShutdownAndOpenPage(int pageid, JsonValue? openParam)
    {
        if (Battle is null) return;
        if (pageid <= 0) { ShutDownCurrentBattle(); return; }
        openParam ??= new();
        openParam["open_from_battle"] = true;
        UIManager.Instance.OpenWhenIdle(pageid, openParam, opened: page =>
        {
            if (page is null) { BattleShareData.LeaveToCity(); return; }
            ShutDownCurrentBattle();
            // No road leads there that would bring it.
            MusicMgr.Instance?.PlayBGMusic(MusicMgr.music_worldmap);
        });
    }
}
