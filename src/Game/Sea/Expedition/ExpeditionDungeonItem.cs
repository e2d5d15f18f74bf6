namespace Velmora.Game;

/// <summary>One of the six fights of a sea. Both sides begin it with what they had left.</summary>
[Scripted]
public sealed class ExpeditionDungeonItem(int battlefieldType, int id)
{
    public const int Shut = 0, Open = 1, Won = 2;
    const int type = SceneData.SCENE_TYPE_YUANZHENG, places = 5, whole = ExpeditionData.Whole;

    readonly Gate gate = new(opensOnLoss: true);
    string token = "";
    int[] lives = [];
    int rage;

    static LocalPlayerInfoData Player => GameMgr.Player;
    static ExpeditionData Expedition => Player.ExpeditionMgr;
    YuanZhengSceneInfoTable.stYuanZhengSceneInfoParam? Row => DataTableMgr.Instance.GetYuanZhengSceneInfoTable(battlefieldType)?.data[id];

    public int ID => id;
    public int SceneID => Row?.SceneID ?? 0;
    public int State { get; set; }
    public bool IsOpen => State > Shut;
    /// <summary>The mean life of the other side, in millionths.</summary>
    public int RestBlood { get; set; } = whole;
    public JsonValue? EnemyJson { get; set; }
    public int[] EnemyBloodRatio { get; set; } = [];
    public ExpeditonEnemyItem? EnemyInfo { get; set; }

    public ItemData[] BoxRewards => DataTableMgr.Instance.GetYuanZhengBoxRewards(battlefieldType, Row?.BoxID ?? 0, Player.Level);
    internal ItemData[] Box => DataTableMgr.Instance.ReduceYuanZhengBox(BoxRewards, Expedition.BattlefieldResetNumber);

    public void Dispose() { }

    internal void Take(ExpeditionFight told)
    {
        State = told.State;
        if (told.Foe is not { } foe) return;
        EnemyJson = foe.Crew;
        TakeLives(foe.Lives);
        EnemyInfo = new(foe.Captain) { Crew = foe.Crew };
    }

    void TakeLives(IEnumerable<int> left)
    {
        EnemyBloodRatio = [.. left.Select(life => life < 0 ? whole : life)];
        RestBlood = EnemyBloodRatio.Sum() / places;
    }

    public void RequestEnterBattle() => gate.WhenOpen(() =>
    {
        if (!Crews.IsReady) return;
        gate.Send<ExpeditionBegun>("enter_scene_yuanzheng", [type, SceneID, ID, Crews.Own],
            begun => (token, lives, rage) = (begun.Token, begun.Lives, begun.Rage), done: EID_EXPEDITION_START_DUNGEON);
    });

    /// <summary>Whoever has no life left stays below. Then somebody else leads.</summary>
    internal LogicBattleStartInfo Fight()
    {
        var info = new LogicBattleStartInfo();
        var own = (Player.FightTeamData.CurrentActiveTeamPrefab?.TeamActors ?? []).Index().Where(place => place.Item?.Actor is not null)
            .Select(place => new LogicBattleFighterStartInfo(place.Item!.Actor!)
            {
                isCaptain = place.Item.IsCaptain, startLife = Left(place.Item.Actor!, lives.ElementAtOrDefault(place.Index)),
            }).ToList();
        if (own.Find(hero => hero.isCaptain) is { startLife: 0 } fallen)
        {
            fallen.isCaptain = false;
            own.Find(other => other.startLife > 0 && other.Hero.MayLead)?.isCaptain = true;
        }
        own.Find(hero => hero.isCaptain)?.startRage = rage;
        var foes = BattleShareData.ParseTeamData(EnemyJson ?? JsonValue.List(), out var captain, out var force);
        info.overrideLeftFighters = own;
        info.overrideRightFighters = [.. foes.Select((foe, place) => new LogicBattleFighterStartInfo(
            foe) { isCaptain = captain != 0 && foe.ID == captain, startLife = Left(foe, EnemyBloodRatio.ElementAtOrDefault(place)) })];
        (info.leftForce, info.rightForce) = (Player.FightPower, force);
        return info;
    }
    // Shares were rounded down; so each point of life comes back.
    static int Left(PlayerActor fighter, int share) => (int)Math.Ceiling((double)fighter.Life * share / whole);

    /// <param name="recordJson">Of a battle that nobody has watched.</param>
    public void RequestEndBattle(int won, JsonValue? recordJson) => gate.WhenOpen(() =>
    {
        int[] own = LogicBattleRecorder.LastBattleLeftLifeMillionPercents ?? [],
            foes = LogicBattleRecorder.LastBattleRightLifeMillionPercents ?? new int[places];
        var heroes = (Player.FightTeamData.CurrentActiveTeamPrefab?.TeamActors ?? []).Where(member => member?.Actor is not null).Zip(own,
            (member, life) => JsonValue.List(member!.ActorId, life));
        JsonValue args = [type, SceneID, ID, won, own.Length == 0 ? 0 : (int)(own.Sum(life => (long)life) / own.Length),
            JsonValue.ListOf(foes.Select(life => (JsonValue)life)), token,
            CheckLevel >= 2 && LogicBattleRecorder.LastBattleVerifyParam is { } proof ? proof : JsonValue.Null, JsonValue.ListOf(heroes),
            LogicBattleRecorder.LastBattleLeftRage];
        gate.Send<ProtoExpeditionEndDungeon>("end_scene_yuanzheng", args, reply => Ended(reply, won == 1, recordJson),
            done: EID_EXPEDITION_END_DUNGEON);
    });
    int CheckLevel => DataTableMgr.Instance.GetSceneTable(SceneID)?.Items[ID]?.CheckLevel ?? 0;

    void Ended(ProtoExpeditionEndDungeon reply, bool won, JsonValue? record)
    {
        Player.ExpeditionScore = reply.score;
        var box = won ? Box : null;
        if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } stage)
            Player.BattleResult.UpdateResult(stage, 3, Player.Level, Player.CurrentExp, Player.Gold,
                [.. reply.items, .. reply.boxItems], [], 0, null, null);
        ProtoItemInfo[] gains = [.. reply.items, .. reply.boxItems];
        var shown = Intake.Take(gains, RewardFrom.EndDungeon).Items;
        if (record is not null) RewardProcess.ShowQuickBattleReward(RewardFrom.EndDungeon,
            reply.score > 0 ? [.. shown, new(ExpeditionData.Points, (int)EItemType.CONSUMABLE, reply.score)] : shown, record, won);
        Expedition.GetSceneItem(SceneID)?.BoxItem = reply.boxItems.Length > 0 ? box : null;
        Expedition.CurrentShip?.Endurance = reply.endurance;
        Expedition.TakeSeas(reply.nextDungeonInfo);
    }
}

