namespace Velmora.Game;

/// <summary>
/// One of the day's short fights: a few tries a day, a boss who is never quite beaten, and a reward for the share of
/// his life that the team takes. Each mode states its <see cref="Ways"/>; everything else is the same.
/// </summary>
[Scripted]
public abstract partial class DayFights : IDisposable
{
    const int threeStars = 3;

    /// <param name="Type">The scene type, by which pages and battles know the mode.</param>
    /// <param name="Scene">Where its battles belong.</param>
    /// <param name="Rules">Its row in "challenge_game_info".</param>
    /// <param name="Calls">What the names of its server calls begin with.</param>
    /// <param name="Counted">The event after the tries were told, and the one after the stages.</param>
    /// <param name="Gold">The second gain is the player's new gold; otherwise things.</param>
    protected sealed record Ways(int Type, int Scene, int Rules, string Calls, int Counted, int Informed, bool Gold);

    static readonly Dictionary<int, Func<SceneData, DayFights>> modes = new()
    {
        [SceneData.SCENE_TYPE_RESOURCE_GOLD] = scenes => scenes.GoldResourceScene,
        [SceneData.SCENE_TYPE_RESOURCE_EXP] = scenes => scenes.ExpResourceScene,
        [SceneData.SCENE_TYPE_GOLDCLASH] = scenes => scenes.GoldClashScene,
        [SceneData.SCENE_TYPE_MAGICCLASH] = scenes => scenes.MagicClashScene,
    };
    /// <summary>The mode of a scene type; null for battles of another kind.</summary>
    public static DayFights? Of(int sceneType) => modes.TryGetValue(sceneType, out var mode) ? mode(GameMgr.Player.SceneMgr) : null;

    readonly Ways ways;
    readonly Gate gate = new(opensOnLoss: true);
    readonly FromTables<int> most;
    readonly int[] ids;
    FromTables<(DateTime Day, List<ResourceSceneItem> List)> stages;
    OfToday<int> used;

    /// <param name="ids">Of the stages, in their order.</param>
    protected DayFights(Ways ways, params int[] ids)
    {
        (this.ways, this.ids, stages) = (ways, ids, Fresh());
        most = new(tables => tables.GetChallengeGameInfoTable(ways.Rules)?.MaxEnterTimes ?? 0);
    }

    protected virtual ResourceSceneItem Stage(int id) => new(ways.Rules, id);
    /// <summary>What the stages bring may change with the day.</summary>
    protected virtual DateTime Today => default;
    FromTables<(DateTime, List<ResourceSceneItem>)> Fresh() =>
        new(_ => (Today, [.. ids.Select(Stage).Where(stage => stage.FightDungeonID > 0)]));
    public List<ResourceSceneItem> ResourceSceneItem
    {
        get
        {
            if (stages.Value.Day != Today) stages = Fresh();
            return stages.Value.List;
        }
    }

    protected static LocalPlayerInfoData Player => GameMgr.Player;
    protected Gate Gate => gate;
    protected string Call(string what) => ways.Calls + what;

    public int SceneType => ways.Type;
    /// <summary>Now, or when the request that is on its way has ended.</summary>
    public void WhenFree(Action ask) => gate.WhenOpen(ask);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    /// <summary>The tries of today are known, or the server has refused to tell them.</summary>
    public bool IsGetRestCount { get; private set; }
    /// <summary>Nobody has to ask for the tries again.</summary>
    public bool KnowsCount => used.Value is not null;
    public int MaxPlayCount => most.Value;
    /// <summary>Tries used today.</summary>
    public int HavePlayCount { get => used.Value ?? 0; set => used.Value = value; }
    public int RestPlayCount => used.Value is { } count ? MaxPlayCount - count : 0;
    /// <summary>The stage that the next fight or sweep is about.</summary>
    public ResourceSceneItem? CurrentScene { get; set; }
    /// <summary>How far the player has come. This may be told while he already fights elsewhere.</summary>
    internal ResourceSceneItem? Reached { get; private set; }
    /// <summary>How much of the boss's life the team has taken, from 0 to 100.</summary>
    public float DamageRatio { get; set; }
    public bool IsTimeOut { get; set; }

    protected virtual void TakeCount(TriesUsed tries) => HavePlayCount = tries.Used;
    protected void Counted(TriesUsed tries) { TakeCount(tries); IsGetRestCount = true; }

    public int RequestRestCount() => gate.Send<TriesUsed>(Call("get_today_times"), JsonValue.List(), TakeCount, ended: code =>
    {
        IsGetRestCount = true;
        EventMgr.Raise(ways.Counted, code);
    });

    public int RequestInfo() => gate.Send(Call("get_info"), JsonValue.List(), TakeInfo, done: ways.Informed);

    protected virtual void TakeInfo(JsonValue won) => TakeWon([.. won.Select(id => id.Int())]);
    /// <summary>Ids of the stages that have been won. The player has reached the one behind them, if it is open.</summary>
    protected void TakeWon(int[] won)
    {
        var last = -1;
        foreach (var (place, stage) in ResourceSceneItem.Index())
            if (won.Contains(stage.SceneID)) (stage.IsPass, last) = (true, place);
        var next = ResourceSceneItem.ElementAtOrDefault(last + 1);
        Reached = next is not null && (last < 0 || next.CheckUnLockCondition()) ? next
            : ResourceSceneItem.ElementAtOrDefault(Math.Max(last, 0));
    }

    /// <summary>Makes a stage the one that is fought or swept next.</summary>
    public void Choose(ResourceSceneItem stage)
    {
        CurrentScene = stage;
        Player.SceneMgr.CurSceneItem = new(ways.Scene, ways.Type) { CurrentDungeon = new(ways.Scene, stage.FightDungeonID) };
    }

    // A battle waits for the answers to these, so they are held back while another request is on its way.
    public void RequestEnterBattle()
    {
        // Otherwise the server would hear of the damage of the battle before.
        DamageRatio = 0;
        if (CurrentScene is { } stage) gate.WhenOpen(() => gate.Send(Call("fight"), [stage.SceneID], done: EID_BATTLE_START_DUNGEON));
        else EventMgr.Raise(EID_BATTLE_START_DUNGEON, Gate.Unreadable);
    }

    /// <summary>A percent that has begun is paid whole.</summary>
    internal static int Paid(float percent) => (int)MathF.Ceiling(percent);
    protected virtual JsonValue EndArgs(ResourceSceneItem stage) => [stage.SceneID, Paid(DamageRatio)];

    /// <summary>A lost fight costs nothing, so nobody has to hear of it.</summary>
    public void RequestEndDungeon(bool won)
    {
        if (!won || CurrentScene is not { } stage)
        {
            Player.BattleResult.Clean();
            EventMgr.Raise(EID_BATTLE_END_DUNGEON, won ? Gate.Unreadable : 0);
            return;
        }
        Player.SceneMgr.StartedBattle = false;
        var args = EndArgs(stage);
        gate.WhenOpen(() => gate.Send<DayFightGains>(Call("fight_over"), args, reply =>
        {
            var (items, extra) = Gains(reply);
            // Past five it was one of yesterday's, and the server tells what there is today.
            if (KnowsCount) HavePlayCount++;
            if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } dungeon)
                Player.BattleResult.UpdateResult(dungeon, threeStars, Player.Level, Player.CurrentExp, Player.Gold,
                    items, [], 0, extra, null);
            Keep(items, extra, RewardFrom.EndDungeon);
        }, done: EID_BATTLE_END_DUNGEON, ended: code => { if (code != 0) Player.BattleResult.Clean(); }));
    }

    /// <returns>0 when it was sent.</returns>
    public int RequestSweep() => CurrentScene is not { } stage || Player.SceneMgr.CurSceneItem?.CurrentDungeon is not { } dungeon ? 1
        : gate.Send<DayFightGains>(Call("quickly_fight"), [stage.SceneID], reply =>
    {
        var (items, extra) = Gains(reply);
        HavePlayCount++;
        dungeon.ForgetSweep();
        (dungeon.Exp, dungeon.Gold) = (0, ways.Gold && extra.Length > 0 ? extra[0].item_num - Player.Gold : 0);
        dungeon.mResultDropList.Add([.. Shown(items)]);
        if (!ways.Gold) dungeon.mExDropList.AddRange(Shown(RewardProcess.MergeReward(extra)));
        Keep(items, extra, RewardFrom.SweepDungeon);
    }, done: EID_SWEEP_RESULT, ended: code => EventMgr.Raise(EID_BATTLE_END_DUNGEON, code));

    // The one who gives gold tells of it first.
    (ProtoItemInfo[] Items, ProtoItemInfo[] Extra) Gains(DayFightGains reply) =>
        ways.Gold ? (reply.Second, reply.First) : (reply.First, reply.Second);

    static IEnumerable<VirtualItem> Shown(ProtoItemInfo[] records) =>
        RewardProcess.GetDiffRewardsForShow(records, null, RewardFrom.Unknown, 0).Select(VirtualItem.Creator);

    void Keep(ProtoItemInfo[] items, ProtoItemInfo[] extra, RewardFrom from)
    {
        RewardProcess.ProcessReward(from, items, autoShow: false);
        if (!ways.Gold) RewardProcess.ProcessReward(from, extra, autoShow: false);
        else if (extra.Length > 0) Player.Gold = extra[0].item_num;
    }

    public void Dispose() => GC.SuppressFinalize(this);
}
