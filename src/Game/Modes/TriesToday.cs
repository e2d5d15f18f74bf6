namespace Velmora.Game;

/// <summary>
/// How often a way to play is left today: <c>[TriesToday(FunctionID.ShipPlay)] static (int Left, int Most)? Voyages() => …</c>.
/// Null while it isn't known. Whoever learns it later raises EID_UI_REFRESH.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TriesTodayAttribute(int function) : RegisterAttribute
{
    public int Function => function;
    /// <summary>Whoever has none left has nothing more to do there today.</summary>
    public bool Closes { get; init; } = true;
}

static class TriesToday
{
    static readonly Dictionary<int, (Func<(int Left, int Most)?> Count, bool Closes)> told =
        Registry.Of<TriesTodayAttribute>().ToDictionary(
        entry => ((TriesTodayAttribute)entry.Attribute).Function,
        entry => ((Func<(int, int)?>)entry.Method!, ((TriesTodayAttribute)entry.Attribute).Closes));

    static LocalPlayerInfoData Player => GameMgr.Player;
    static DayFights[] Modes => [Player.SceneMgr.GoldResourceScene, Player.SceneMgr.ExpResourceScene, Player.SceneMgr.GoldClashScene,
        Player.SceneMgr.MagicClashScene];

    /// <summary>Null for what isn't counted, and for what isn't known.</summary>
    public static (int Left, int Most)? Of(int function) => told.GetValueOrDefault(function).Count?.Invoke();
    /// <summary>Nothing is left to do there today.</summary>
    public static bool IsOver(int function) => told.GetValueOrDefault(function) is { Count: not null, Closes: true }
        && Of(function) is { Left: <= 0 };

    /// <summary>Asks for all that isn't known yet.</summary>
    public static void Learn()
    {
        foreach (var mode in Modes) if (!mode.KnowsCount) mode.RequestRestCount();
        if (IsOpen(FunctionID.ShipPlay) && !Player.Ship.ShipTrade.GetState) Player.Ship.ShipTrade.RequestShipTradeState();
        if (IsOpen(FunctionID.WorldExplore)) WorldExploreData.Instance.RequestWorldExploreCount();
        if (IsOpen(FunctionID.Expedition) && Of(FunctionID.Expedition) is null) Player.ExpeditionMgr.Learn(Tell);
        if (IsOpen(FunctionID.CrossServiceResource) && Of(FunctionID.CrossServiceResource) is null)
            Player.CrossServiceResourceMgr.RequestGetMyFreightInfo();
        if (IsOpen(FunctionID.SeaBattleActivity) && !SeaBattleManager.Instance.HasGetDataFromServer)
            SeaBattleManager.Instance.RequestRefresh(-1, _ => Tell());
    }
    static void Tell() => EventMgr.Raise(EID_UI_REFRESH, 0);
    static bool IsOpen(int function) => UIManager.Instance.CheckFunction(function);

    [TriesToday(FunctionID.ShipPlay)]
    internal static (int, int)? Voyages() =>
        Player.Ship.ShipTrade is { GetState: true } trade ? (trade.TradeRestTimes, TradeRules.Voyages) : null;
    [TriesToday(FunctionID.CoinResourceDungeon)] internal static (int, int)? Rock() => Tries(Player.SceneMgr.GoldResourceScene);
    [TriesToday(FunctionID.ExpResourceDungeon)] internal static (int, int)? Cove() => Tries(Player.SceneMgr.ExpResourceScene);
    // There more tries can be bought, and the wall and its prizes are there all day.
    [TriesToday(FunctionID.GOLDCLASH, Closes = false)]
    internal static (int, int)? Bells() => Tries(Player.SceneMgr.GoldClashScene, Player.SceneMgr.GoldClashScene.HaveBuyCount);
    [TriesToday(FunctionID.MAGICCLASH, Closes = false)]
    internal static (int, int)? Sparks() => Tries(Player.SceneMgr.MagicClashScene, Player.SceneMgr.MagicClashScene.HaveBuyCount);
    static (int, int)? Tries(DayFights mode, int bought = 0) =>
        mode.KnowsCount ? (Math.Max(mode.RestPlayCount, 0), mode.MaxPlayCount + bought) : null;
}
