using System.Collections;

namespace Velmora.Game;

// Whole ways, for the stops of the tour.
partial class Hand
{
    const string victory = "BattleEndVictoryPage/BtnBack", defeat = "BattleEndDefeatPage/GrpButton/BtnBack";
    const float looks = 1.5f;

    /// <summary>What a stop was to show isn't there, nor whatever follows from it: the next one to stop at begins at home.</summary>
    internal static bool IsLost;

    /// <summary>From wherever the stop before has ended: out of its fight or off its sea, its talk and all pages.</summary>
    public static IEnumerator Home()
    {
        IsLost = false;
        // Until that is answered, no page closes and none opens.
        while (UIManager.Instance.IsNetworkWarningPopup)
        {
            ComeBack();
            yield return null;
        }
        var fights = BattleShareData.IsInBattle || SeaBattleCtrl.Instance is not null;
        // Nor does he go back to the page from which he went to fight.
        if (fights) (GameMgr.Player.EndBattlePopPage, GameMgr.Player.EndBattlePopPageParam) = (0, null);
        var away = !Workshop.IsOpen && (fights || !GameMgr.Instance.IsInMainCity);
        if (BattleShareData.IsInBattle) BattleShareData.QuitBattle(Roads.City);
        else if (SeaBattleCtrl.Instance is not null) SeaBattleCtrl.QuitToMaincity(0, null);
        else if (away) UIManager.Instance.Travel(Roads.Back(Roads.City));
        if (away) yield return See("MainCityUIScreen/Dock");
        if (UIManager.Instance.IsDoingDialog) UIManager.Instance.StopCurrentDialog();
        DialogManager.Silent = true;
        UIManager.Instance.CloseAllOpenedPages();
    }

    /// <summary>When the line is lost and the game asks whether to reconnect, somebody has to say so.</summary>
    internal static void ComeBack()
    {
        if (UIManager.IsValid && UIManager.Instance.IsNetworkWarningPopup
            && Find("PopupAgainOK/GrpFrame/BtnOK")?.Get<Button>() is { Usable: true } yes) yes.Click();
    }

    /// <summary>
    /// Presses one after the other, then looks at what the last one names: <c>Hand.Follow("GrpBuilding/BtnBeacon", "TowerUIPage")</c>.
    /// </summary>
    public static IEnumerator Follow(params string[] way) => Follow(looks, way);
    public static IEnumerator Follow(float seconds, params string[] way)
    {
        foreach (var path in way[..^1]) yield return Tap(path);
        yield return See(way[^1]);
        yield return Wait.Seconds(seconds);
    }

    /// <summary>The same, from the harbour.</summary>
    public static IEnumerator FromHarbour(params string[] way) => FromHarbour(looks, way);
    public static IEnumerator FromHarbour(float seconds, params string[] way)
    {
        yield return Home();
        yield return Follow(seconds, way);
    }

    /// <summary>The same, from a page that is opened alone.</summary>
    public static IEnumerator FromPage(int page, params string[] way) => FromPage(page, null, way);
    public static IEnumerator FromPage(int page, JsonValue? para, params string[] way)
    {
        yield return Home();
        UIManager.Instance.OpenPage(page, para);
        yield return Follow(way);
    }

    /// <summary>A page, alone.</summary>
    public static IEnumerator Alone(int page, JsonValue? para = null)
    {
        yield return Home();
        yield return Wait.Seconds(0.5f);
        UIManager.Instance.OpenPage(page, para ?? new());
        yield return Wait.Seconds(2);
    }

    /// <summary>Asks for captains of the harbour, for pictures that need company. A newcomer hears of none.</summary>
    internal static IEnumerator Company()
    {
        var loft = GameMgr.Player.NetLoft;
        if (loft.Ladder.Count == 0) loft.RequestLadder(1);
        yield return Wait.Until(() => loft.Ladder.Count > 0, longestAnswer);
    }
    internal static List<LoftRung> Captains => GameMgr.Player.NetLoft.Ladder;

    /// <summary>Presses one after the other, and waits for what comes of it.</summary>
    public static IEnumerator Press(float seconds, params string[] way)
    {
        foreach (var path in way) yield return Tap(path);
        yield return Wait.Seconds(seconds);
    }

    /// <summary>Presses one after the other, and watches the fight that comes of it for a moment.</summary>
    public static IEnumerator Fight(params string[] way)
    {
        foreach (var path in way) yield return Tap(path);
        yield return Fighting(3);
    }

    /// <summary>Waits until there has been a fight for so many seconds.</summary>
    public static IEnumerator Fighting(float seconds = 0)
    {
        Sought = "a fight";
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting } field
            || field.FightingTime < seconds) yield return null;
    }

    /// <summary>Waits until a fight has been won or lost, and looks at its end.</summary>
    public static IEnumerator Fought(string won = victory)
    {
        Sought = "the end of a fight";
        const LogicBattleFieldStateType fighting = LogicBattleFieldStateType.Fighting;
        bool IsOver() => Find(won) is not null || Find(defeat) is not null;
        while (!IsOver() && BattleSystemNew.Instance?.Battle?.CurrentBattleField is not { CurrentState: fighting })
            yield return null;
        // However fast time runs here, the server believes in no fight that is over at once.
        const double believable = 4;
        var clock = System.Diagnostics.Stopwatch.StartNew();
        TimeScaleManager.Instance.DoPause(true);
        while (clock.Elapsed.TotalSeconds < believable) yield return null;
        TimeScaleManager.Instance.DoPause(false);
        while (!IsOver()) yield return null;
        yield return Wait.Seconds(4);
    }

    /// <summary>Leaves the end of a fight for what is seen behind it.</summary>
    public static IEnumerator Leave(string behind, string won = victory) => Follow(Find(won) is null ? defeat : won, behind);
}
