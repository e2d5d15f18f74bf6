using static Velmora.Game.EnumInfo;

namespace Velmora.Game;

// Islands that open one after the other, and the fights on them.
partial class TheWorldOfAdventureData
{
    /// <summary>The list is known, and its last island still has something to fight.</summary>
    const int current = 2;

    string token = "";

    bool asked;
    /// <summary>Asks once, quietly, so that the city can tell whether something waits.</summary>
    internal void Learn()
    {
        if (asked || hasGetSceneList) return;
        asked = true;
        RequestSceneList();
    }

    /// <returns>0 when it was sent, 1 when another request is on its way, 2 when what is known still holds.</returns>
    public int RequestSceneList()
    {
        if (gate.Busy) return RPCCallRecord.Busy;
        if (islands.Count > 0 && islands.Values.Last() is { IsPassed: false }) return current;
        return gate.Send("get_scene_info", [mSceneType], reply =>
        {
            hasGetSceneList = true;
            // Whoever looks at an island goes on with it, so what is known of it is renewed and not exchanged.
            var told = reply.Pairs.Select(entry => (Id: int.TryParse(entry.Key, out var id) ? id : 0, Stages: entry.Value))
                .OrderBy(entry => entry.Id)
                .Select(entry => (islands.GetValueOrDefault(entry.Id) ?? new AdventureSceneItem(entry.Id)).Take(entry.Stages))
                .Where(island => island.SceneItem.Type == mSceneType).ToArray();
            islands.Clear();
            foreach (var island in told.TakeWhile(island => !island.IsAllDungeonPassed(DungeonOpenStatus.NotOpen)))
                islands[island.SceneItem.Id] = island;
        }, ended: code =>
        {
            if (code == 0)
            {
                OpenNext();
                RequestGetAdventureSweepList();
                RequestGetAdventureBoxInfo(-1);
                RequestGetAdventureTreasureList();
            }
            Raise(EID_THE_WORLD_OF_ADVENTURE_GET_SCENE_LIST, code);
        });
    }

    static void Raise(int type, int code) => EventMgr.Raise(type, new object?[] { code, mSceneType });

    /// <summary>The island after the last one, once that is passed and the captain has grown enough.</summary>
    internal SceneItem? Ahead => islands.Count > 0 && !islands.Values.Last().IsPassed ? null
        : TranscriptTool.GetNextSceneItem(mSceneType, islands.Keys.DefaultIfEmpty(-1).Last());
    void OpenNext() { if (Ahead is { } next && next.LowLevel <= Player.Level) RequestOpenNewScene(next.Id); }

    // What follows from an answer of the server goes out beside the wishes of the page, which wait for each other.
    readonly Gate opening = new(opensOnLoss: true), boxes = new(opensOnLoss: true), sweeps = new(opensOnLoss: true);

    /// <summary>The island that has opened since the chart was last seen; 0 for none.</summary>
    internal int Sighted { get; set; }

    public void RequestOpenNewScene(int id)
    {
        if (islands.ContainsKey(id)) return;
        opening.Send("open_new_scene", [mSceneType, id], reply =>
        {
            islands[id] = new AdventureSceneItem(id).Take(reply);
            Sighted = id;
        }, ended: code =>
        {
            if (code == 0) RequestGetAdventureBoxInfo(-1);
            Raise(EID_THE_WORLD_OF_ADVENTURE_OPEN_NEW_SCENE, code);
        });
    }

    public void RequestStartDungeon()
    {
        // One that was never ended does not count any more.
        if (StartedBattle && BattleShareData.IsInBattle || CurrentSelectedDungeon?.DungeonItem is not { } stage) return;
        fights.WhenOpen(() =>
        {
            BattleShareData.LastVerifyServerTeamData = null;
            fights.Send<StageBegun>("start_scene", [mSceneType, stage.ScreenId, stage.Id, 0, Crews.Own], begun =>
            {
                token = begun.Token;
                if (begun.Crew is { Count: > 0 } team) BattleShareData.LastVerifyServerTeamData = team;
                StartedBattle = true;
            }, done: EID_THE_WORLD_OF_ADVENTURE_START_DUNGEON);
        });
    }

    /// <param name="won">1 for a victory.</param>
    public void RequestEndDungeon(int won)
    {
        if (CurrentSelectedDungeon?.DungeonItem is not { } stage) return;
        StartedBattle = false;
        var proof = won >= 1 && stage.CheckLevel >= 2 ? LogicBattleRecorder.LastBattleVerifyParam ?? JsonValue.Null : JsonValue.Null;
        JsonValue args = [mSceneType, stage.ScreenId, stage.Id, 0, won, token, Crews.Own, proof];
        fights.WhenOpen(() => fights.Send<ProtoAdventureEndBattle>("balance_scene", args, reply =>
        {
            gains.Clear();
            gains[DungeonRewardType.DungeonDrop] = UnRepetitionReward(Take(reply.dungeonDrops));
            gains[DungeonRewardType.RandomBoxDrop] =
                UnRepetitionReward(RewardProcess.TransformProtoItemInfoArrayToVirtualItemList(reply.randomBoxs));
            Apply(reply.playerInfo);
            if (won == 1) Won(stage);
        }, done: EID_BATTLE_END_DUNGEON));
    }

    static void Apply(PlayerEndBattleInfo total) =>
        Player.TakeTotals(total.Level, total.Exp, total.Golds, total.Stamina, total.StaminaTime);

    void Won(DungeonItem stage)
    {
        if (GetAdventureSceneItemById(stage.ScreenId) is not { } island
            || island.GetAdventureDungeonItem(stage.Id) is not { } passed) return;
        passed.DungeonStatus = (int)DungeonOpenStatus.Passed;
        // A boss who is beaten again must not close what lies behind him.
        if (island.AdventureDungeonItems.ElementAtOrDefault(island.AdventureDungeonItems.IndexOf(passed)
            + 1) is { DungeonStatus: (int)DungeonOpenStatus.NotOpen } next) next.DungeonStatus = (int)DungeonOpenStatus.Opened;
        if (island.IsPassed) OpenNext();
        RequestGetAdventureBoxInfo(-1);
    }
}
