namespace Velmora.Game;

/// <summary>The Thousand Steps: the landings up to the one that the player has reached, and their fights.</summary>
[Scripted]
public sealed partial class TowerManager
{
    const int firstWave = 0;

    readonly Dictionary<int, TowerData> towers = [];
    readonly Gate gate = new(opensOnLoss: true);
    string token = "";
    int stars;

    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>Which tower is climbed: the first is the Wick.</summary>
    public int Type { get; set; } = 1;
    public TowerData CurrentTowerData => towers.TryGetValue(Type, out var known) ? known : towers[Type] = new(Type);
    public TowerItem[] Landings => CurrentTowerData.TowerItems;
    public int Reached => CurrentTowerData.Reached;
    public TowerItem? Current => CurrentTowerData.Current;
    /// <summary>Ships and others wait for flags, so whoever counts them has to know them.</summary>
    public int FlageCount
    {
        get
        {
            if (Reached == 0 && !asked && Player.FunctionOpen.CheckFunction(FunctionID.Tower))
            {
                asked = true;
                Learn(new(), EID_UI_REFRESH);
            }
            return towers.Values.Sum(tower => tower.FlagCount);
        }
    }
    bool asked;
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    public int RequestTowerInfo() => Learn(gate, EID_TOWER_LIST_INFO);
    int Learn(Gate gate, int done)
    {
        var tower = CurrentTowerData;
        return gate.Send("tower_max_info", [tower.Type], floors =>
        {
            foreach (var told in Reading.Records<StepsLanding>(floors))
                if (Array.Find(tower.TowerItems, landing => landing.LevelID == told.Number) is { } landing)
                    (landing.Flags, landing.BrokeTimestamp) = (told.Flags, told.Broken);
            tower.Reached = floors.Count;
        }, done: done, mode: Wire.BodyMode.Xor);
    }

    /// <summary>Puts the people of a landing on the field; the scripts begin and end the fight.</summary>
    public void Climb(TowerItem landing)
    {
        var (tower, place) = (landing.Parent, landing.Parent.TowerScene);
        if (place.DungeonItems.ElementAtOrDefault(Steps.View(landing.Level)) is not { } stage) return;
        Player.BattleStartEndMgr.StartBattle(() =>
        {
            (Type, tower.Current, place.CurrentDungeon) = (tower.Type, landing, stage);
            Player.SceneMgr.CurSceneItem = place;
            Player.BattleStartEndMgr.SetEnemy(firstWave, landing.Enemies);
        });
    }

    /// <summary>The player stands on a landing, in a fight or at its end, or a script says so.</summary>
    public bool IsTowerMode
    {
        get => field || CurrentTowerData.Holds(Player.SceneMgr.CurSceneItem) && BattleShareData.IsInBattle;
        set;
    }

    /// <summary>From a won fight straight on to the next landing. False when wind is short or the way up is broken.</summary>
    public bool StartNextBattle()
    {
        // He is on his way there already.
        if (Player.BattleStartEndMgr.IsStarting) return true;
        if (Landings.ElementAtOrDefault(Current?.Level ?? 0) is not { } next) return false;
        // There may be more for sale.
        var hindrance = Player.CurrentStamina < Steps.Wind ? KeywordsMgr.T("MSG_WIND_NEEDED").Fill(Steps.Wind, Player.CurrentStamina)
            : next.RemainSecs > 0 ? KeywordsMgr.T("MSG_TOWER_REPAIR_BRIDGE") : null;
        if (hindrance is null) Climb(next); else UIManager.Instance.MessagePopUp(hindrance);
        return hindrance is null;
    }
    /// <summary>The same landing once more.</summary>
    public void StartBattle() { if (Current is { } landing) Climb(landing); }

    // A battle waits for both answers.
    public void RequestStartTower() => gate.WhenOpen(() => gate.Send<StepsBegun>("tower_enter_scene", [Type, Current!.LevelID, Crews.Own],
        begun => (token, Player.CurrentStamina) = (begun.Token, begun.Wind), done: EID_BATTLE_START_TOWER, mode: Wire.BodyMode.Xor));

    public void RequestEndTower(int battleStar, int isVictory) => gate.WhenOpen(() =>
    {
        stars = battleStar;
        var tower = CurrentTowerData;
        gate.Send<StepsFought>("tower_end_scene", [Type, Current!.LevelID, Crews.Own, battleStar, isVictory, token], reply =>
        {
            var items = reply.Gains;
            if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } stage)
                Player.BattleResult.UpdateResult(stage, stars, Player.Level, Player.CurrentExp, Player.Gold, items, [], 0, null, null);
            // Nobody learns anything here, but everybody wants to be seen.
            foreach (var hero in TranscriptTool.GetCurrentTeam().Select(Player.FellowInventory.GetFellow).OfType<PlayerActor>())
                Player.BattleResult.FellowExps.Add(new(hero.ID, hero.Level, hero.Exp, 0));
            RewardProcess.ProcessReward(RewardFrom.EndDungeon, items, autoShow: false);
            if (isVictory != 1 || reply is not { Next: { } next, Broken: { } broken }) return;
            tower.Current!.Flags = Math.Max(tower.Current.Flags, Math.Clamp(stars, 1, Steps.Flags));
            if (Array.Find(tower.TowerItems, landing => landing.LevelID == next) is not { } reached) return;
            (tower.Reached, reached.BrokeTimestamp) = (Math.Max(tower.Reached, reached.Level), broken);
        }, done: EID_BATTLE_END_TOWER, mode: Wire.BodyMode.Xor);
    });

    public int RequestRepair() => Current is { } landing ? RequestRepair(landing) : RPCCallRecord.Nothing;
    public int RequestRepair(TowerItem landing) => gate.Send("tower_repair_broken_time", [landing.Parent.Type, landing.LevelID], reply =>
    {
        landing.BrokeTimestamp = 0;
        Player.Credit = reply.Int(0);
    }, done: EID_BATTLE_REPAIR_TOWER, mode: Wire.BodyMode.Xor);
}
