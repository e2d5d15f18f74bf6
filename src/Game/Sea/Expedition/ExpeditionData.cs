namespace Velmora.Game;

/// <summary>The expedition: which seas are open, how far the player has come in each, and what is left of his ships.</summary>
[Scripted]
public sealed partial class ExpeditionData
{
    internal const int Whole = ExpeditionRules.Whole;
    /// <summary>The item that stands for what a fight earns in the list of fame.</summary>
    internal const int Points = 61;
    public static int EXPEDITION_SCENE_COUNT { get; set; } = 4;

    readonly Gate gate = new(opensOnLoss: true);
    readonly FromTables<ExpeditionSceneItem[]> seas = new(tables =>
    {
        var all = tables.Rows<YuanZhengSceneInfoTable>()
            .Select((row, place) => new ExpeditionSceneItem(row.id) { Index = place }).ToArray();
        if (all.Length > 0) EXPEDITION_SCENE_COUNT = all.Length;
        return all;
    });
    bool known;
    static readonly Stored<int> skips = new("skipExpeditionBattle{id}", 0);

    static LocalPlayerInfoData Player => GameMgr.Player;
    static VipItem Patron => Player.VIP.CurVipItem;

    /// <summary>Other seas are open, and voyages can begin anew.</summary>
    public ExpeditionData() => Listen(this, EID_SERVER_TIME_NOTIFY, _ =>
    {
        if (!known) return;
        known = false;
        gate.WhenOpen(() => Learn(() => EventMgr.Raise(EID_UI_REFRESH, 0)));
    });

    public ExpeditionSceneItem[] Battlefields => seas.Value;
    public ExpeditionSceneItem? GetSceneItem(int sceneID) => Array.Find(Battlefields, sea => sea.SceneID == sceneID);
    /// <summary>Until the player chooses, the first that is open.</summary>
    public ExpeditionSceneItem? CurrentBattleField { get => field ??= Array.Find(Battlefields, sea => sea.IsOpen); set; }

    /// <summary>All ships of the player; always the same list.</summary>
    public List<ExpeditionShipItem> ShipList { get; } = [];
    /// <summary>The one that sails.</summary>
    public ExpeditionShipItem? CurrentShip { get; set; }
    public ExpeditionShipItem? GetExpeditonShip(int shipItemID) => ShipList.Find(ship => ship.ID == shipItemID);

    public int RepairNumber { get; set; }
    public int BuyRepairNumber { get; set; }
    public int RestRepairNumber => BuyRepairNumber + Patron.ExpeditionFreeShipRepairTimes - RepairNumber;
    public int BattlefieldResetNumber => Battlefields.Sum(sea => sea.ResetNum);
    public int RestBattlefieldResetNumber => Patron.ExpeditionResetTimes - BattlefieldResetNumber;
    public bool IsSkipBattle { get => skips.Value == 1; set { if (value != IsSkipBattle) skips.Value = value ? 1 : 0; } }
    /// <summary>Of the scripts.</summary>
    public Dictionary<int, int> IncreasedDamageDic { get; } = [];

    public void AddExpeditonShip(ShipItem ship)
    {
        if (GetExpeditonShip(ship.ID) is { } known) known.Star = ship.ShipLevel; else ShipList.Add(new(ship));
    }

    /// <summary>Who sails comes first, then the best.</summary>
    public void SortExpeditonShipLit()
    {
        var order = ShipList.OrderByDescending(ship => ship.IsActive).ThenByDescending(ship => ship.Grade, StringComparer.Ordinal)
            .ThenBy(ship => ship.ID).ToArray();
        ShipList.Clear();
        ShipList.AddRange(order);
    }

    public void Dispose() { }

    /// <param name="sceneID">0 for all seas.</param>
    public int RequestGetSceneInfo(int sceneID) => RequestGetSceneInfo(sceneID, () => { });
    /// <param name="entered">The server lets the player in.</param>
    internal int RequestGetSceneInfo(int sceneID, Action entered) =>
        gate.Send("get_scene_yuanzheng", [sceneID], TakeSeas, done: EID_EXPEDITION_GET_SCENE_INFO, ended: code =>
        {
            if (code == 0) entered();
        });
    /// <summary>The same as soon as nothing else is on its way.</summary>
    internal void Enter(int sceneID, Action entered) => gate.WhenOpen(() => RequestGetSceneInfo(sceneID, entered));
    /// <summary>How far he has come everywhere, without entering anywhere.</summary>
    internal int Learn(Action then) => gate.Send("get_scene_yuanzheng", [0], seas =>
    {
        TakeSeas(seas);
        known = true;
    }, ended: code => { if (code == 0) then(); });
    /// <summary>For what a page must know: asks as soon as nothing else is on its way.</summary>
    internal void WhenFree(Action ask) => gate.WhenOpen(ask);

    /// <summary>Seas on which somebody still waits. Afterwards a voyage can begin anew, so the way there stays open.</summary>
    [TriesToday(FunctionID.Expedition, Closes = false)]
    internal static (int, int)? Seas() => Player.ExpeditionMgr is { known: true } expedition
        && expedition.Battlefields.Where(sea => sea.IsOpen).ToArray() is var open
        ? (open.Count(sea => !sea.IsWonForToday), open.Length) : null;
    public int RequestGetShipInfo() =>
        gate.Send<ExpeditionFleet>("get_yuanzheng_ship_info", [0], TakeShips, done: EID_EXPEDITION_SHIP_INFO_GET);
    public int RequestBuyShipRepairNum(int buyNum) => gate.Send<ExpeditionRepairsBought>("get_yuanzheng_ship_buy", [buyNum], reply =>
    {
        TakeShips(reply.Fleet);
        Intake.Apply(reply.Changes);
    }, done: EID_EXPEDITION_SHIP_INFO_REFRESH);
    public int RequestResetScene(int sceneID) => RequestResetScene(sceneID, () => { });
    internal int RequestResetScene(int sceneID, Action begun) => gate.Send<ExpeditionRestarted>("scene_yuanzheng_reset", [sceneID], reply =>
    {
        TakeSeas(reply.Seas);
        Intake.Apply(reply.Changes);
    }, done: EID_EXPEDITION_GET_SCENE_INFO, ended: code => { if (code == 0) begun(); });

    /// <summary>Takes an <see cref="ExpeditionFight"/> for each fight of each sea; a sea that nobody knows is passed over.</summary>
    internal void TakeSeas(JsonValue reply)
    {
        foreach (var (scene, fights) in reply.Pairs)
            if (int.TryParse(scene, out var id) && GetSceneItem(id) is { } sea) sea.Take(fights);
    }

    void TakeShips(ExpeditionFleet fleet)
    {
        (RepairNumber, BuyRepairNumber) = (fleet.Mended, fleet.RepairsBought);
        foreach (var (number, state) in fleet.Ships.Pairs)
        {
            if (!int.TryParse(number, out var id) || Player.Ship.GetShipItemByShipID(id) is not { } owned
                || GetExpeditonShip(owned.ID) is not { } ship) continue;
            var told = Reading.Record<ExpeditionShip>(state);
            (ship.IsActive, ship.Endurance, ship.Crew) = (told.Sails, told.Life, told.Heroes);
            if (ship.IsActive) CurrentShip = ship;
        }
    }

    /// <summary>The server agrees to the fight: it is shown, or decided at once for somebody who skips it.</summary>
    /// <returns>Whether it is shown.</returns>
    public bool EnterFight()
    {
        if (CurrentBattleField?.CurrentDungeonItem is not { } fight) return false;
        var info = fight.Fight();
        if (!IsSkipBattle) { BattleShareData.LoadAndStart(info); return true; }
        var record = LogicBattleSimulator.SimulateBattle(info, 0);
        Player.BattleStartEndMgr.EndAtOnce(() => fight.RequestEndBattle(record.ResultCode > 0 ? 1 : 0, record.ToJson()));
        return false;
    }
    public void EndFight(bool won) => CurrentBattleField?.CurrentDungeonItem?.RequestEndBattle(won ? 1 : 0, null);
}
