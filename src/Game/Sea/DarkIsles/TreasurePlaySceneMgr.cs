namespace Velmora.Game;

partial class SceneData
{
    public TreasurePlaySceneMgr TreasurePlaySceneMgr => field ??= new();
}

/// <summary>
/// The Dark Isles as the server has told them, and what the player asks there. The server decides which cave comes next.
/// </summary>
[Scripted]
public sealed class TreasurePlaySceneMgr
{
    const int scene = 12001, threeStars = 3, won = 1;

    readonly Gate gate = new(opensOnLoss: true);
    readonly Dictionary<int, TreasureSceneItem> known = [];
    readonly FromTables<List<TreasureSceneItem>> isles;
    int mLastIndex;
    TreasureSceneItem? current;

    public TreasurePlaySceneMgr() => isles = new(tables => [.. tables.Rows<TreasureGameIslandTable>().Select(row => Isle(row.id))]);

    // Other tables change what an island is, not how far the player has come.
    TreasureSceneItem Isle(int id)
    {
        if (known.TryGetValue(id, out var isle)) isle.ConfigData(id); else known[id] = isle = new(id);
        return isle;
    }

    static LocalPlayerInfoData Player => GameMgr.Player;

    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }
    /// <summary>For what a page must know: asks as soon as nothing else is on its way.</summary>
    internal void WhenFree(Action ask) => gate.WhenOpen(ask);
    public List<TreasureSceneItem> AllTreasureScenes => isles.Value;
    /// <summary>Where the player has gone ashore and not yet come to an end.</summary>
    public List<int> EnterList { get; set; } = [];
    public TreasureSceneItem? GetIsland(int islandID) => AllTreasureScenes.Find(isle => isle.IslandID == islandID);

    /// <summary>Where the player is; without a choice, the first one that he has not passed.</summary>
    public TreasureSceneItem? CurrentTreasureScene
    {
        get
        {
            if (current is not null || AllTreasureScenes.Count == 0) return current;
            if (AllTreasureScenes.ElementAtOrDefault(mLastIndex + 1)?.CheckUnlock() == true) mLastIndex++;
            return current = AllTreasureScenes[Math.Min(mLastIndex, AllTreasureScenes.Count - 1)];
        }
        set => current = value;
    }

    public void RequestGetTreasurePlayInfo() => gate.Send("badge_game_get_game_info", [], reply =>
    {
        var states = Reading.Records<IsleState>(reply);
        (mLastIndex, EnterList) = (0, []);
        foreach (var state in states.Where(state => state.Isle != 0))
        {
            // Where a way has ended, no lamp stands any more.
            if (state is not { IsPassed: true, Last: 0 }) EnterList.Add(state.Isle);
            if (GetIsland(state.Isle) is not { } isle) continue;
            isle.Take(state, isNews: false);
            if (isle.IsPass && mLastIndex < states.Length - 1) mLastIndex++;
        }
    }, done: EID_TREASURE_PLAY_GET_INFO);

    /// <summary>Goes ashore. The island is the current one as soon as the server agrees.</summary>
    /// <returns>0 when it was sent.</returns>
    public int RequestTreasurePlayChooseLevel(int islandID, int diff) => gate.Send("badge_game_choose_level", [islandID, diff], _ =>
    {
        EnterList.Add(islandID);
        current = GetIsland(islandID) ?? current;
    }, done: EID_TREASURE_PLAY_CHOOSE_SCENE);

    public int RequestTreasurePlayRestart() => gate.Send("badge_game_restart", [], done: EID_TREASURE_PLAY_RESTART);

    internal static string Describe(TreasureGameSceneTable cave) => new DungeonItem(scene, cave.FightScene, true).Describe;

    /// <summary>Puts the cave on the field that the player has reached.</summary>
    /// <param name="withFoes">Nobody is needed for a fight that is not fought.</param>
    internal void GoIn(TreasureSceneItem isle, bool withFoes)
    {
        var cave = new DungeonItem(scene, isle.CurrentFightSceneID);
        foreach (var (place, wave) in isle.Enemy.Index())
        {
            if (!withFoes) break;
            var foes = wave.Select(PlayerActor.Npc).OfType<PlayerActor>().ToArray();
            var captain = Array.Find(foes, foe => foe.RoleMark >= 2);
            captain?.IsCaptain = true;
            cave.SetRightMonstersWithCaptain(place + 1, foes, (int)(captain?.NPCID ?? 0));
        }
        Player.SceneMgr.CurSceneItem = new(scene, SceneData.SCENE_TYPE_TREASURE) { CurrentDungeon = cave };
    }

    public void RequestTreasurePlayEnterBattle() => Enter(skips: false);
    /// <summary>Wins a cave that was won before, without a fight.</summary>
    public void DoSkipBattle() => Enter(skips: true);

    void Enter(bool skips)
    {
        if (CurrentTreasureScene is not { } isle) { EventMgr.Raise(EID_BATTLE_START_DUNGEON, Gate.Unreadable); return; }
        isle.IsWin = false;
        gate.WhenOpen(() => gate.Send<CaveEntered>("badge_game_enter_scene", [isle.CurrentDungeonID], purse =>
        {
            (Player.Credit, Player.Energy) = (purse.Glints, purse.Oil);
            if (skips) Player.BattleStartEndMgr.EndAtOnce(() => End(isle, skipped: true));
        }, done: EID_BATTLE_START_DUNGEON));
    }

    /// <summary>Of a lost fight nobody has to hear.</summary>
    public void RequestTreasurePlayEndDungeon(int isWin)
    {
        if (CurrentTreasureScene is not { } isle) { EventMgr.Raise(EID_BATTLE_END_DUNGEON, Gate.Unreadable); return; }
        if (isWin == won) End(isle, skipped: false); else EventMgr.Raise(EID_BATTLE_END_DUNGEON, 0);
    }

    // The end of a battle waits for the answer, so it is held back while another request is on its way.
    void End(TreasureSceneItem isle, bool skipped)
    {
        Player.SceneMgr.StartedBattle = false;
        gate.WhenOpen(() => gate.Send<CaveWon>("badge_game_fight_over", [], reply =>
        {
            // A victory that the server doesn't believe ends no way.
            isle.IsWin = true;
            if (skipped && DataTableMgr.Instance.GetTreasureGameSceneTable(isle.CurrentDungeonID) is { } cave)
                UIManager.Instance.MessagePopupSkipBattleItemInfos(
                    RewardProcess.GetDiffRewardsForShow(reply.Gains, null, RewardFrom.Unknown, 0),
                    KeywordsMgr.T("MSG_TREASURE_PLAY_SKIP_BATTLE_GET").Fill(cave.SceneName ?? ""), 0);
            Keep(reply.Gains, reply.Isles, shown: false);
        }, done: EID_BATTLE_END_DUNGEON));
    }

    /// <summary>All caves that are left of the current island, at once.</summary>
    public int RequestTreasurePlaySweepDungeon()
    {
        Player.SceneMgr.StartedBattle = false;
        return CurrentTreasureScene is not { } isle ? 1 : gate.Send<CavesSwept>("badge_game_fastPassIsland", [isle.IslandID], reply =>
        {
            Keep(reply.Gains, reply.Isles, shown: true);
            (Player.Credit, Player.Energy) = (reply.Glints, reply.Oil);
        }, done: EID_TREASURE_PLAY_GET_INFO);
    }

    void Keep(ProtoItemInfo[] items, IsleState[] states, bool shown)
    {
        if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } cave)
            Player.BattleResult.UpdateResult(cave, threeStars, Player.Level, Player.CurrentExp, Player.Gold, items, [], 0, null, null);
        RewardProcess.ProcessReward(RewardFrom.EndDungeon, items, autoShow: shown);
        foreach (var state in states) GetIsland(state.Isle)?.Take(state, isNews: true);
    }

    public void Dispose() { }
}
