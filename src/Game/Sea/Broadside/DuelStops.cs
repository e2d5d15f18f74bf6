using System.Collections;

namespace Velmora.Game;

/// <summary>The tour answers a rude letter.</summary>
static class DuelStops
{
    const int place = 1620;
    static SeaBattleManager Sea => SeaBattleManager.Instance;
    static SeaBattleCtrl? Duel => SeaBattleCtrl.Instance;

    [Stop(place, "letters")]
    internal static IEnumerator Letters()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        UIManager.Instance.OpenPage(PAGE_ID_SEA_BATTLE_ACTIVITY, new());
        yield return Hand.See("ShipWarMainUIPage/ImgFrame/GrpTask0");
        yield return Wait.Seconds(1);
    }

    /// <summary>One that waits for an answer, or for the rest of it.</summary>
    [Stop(place + 1, "letter")]
    internal static IEnumerator Letter()
    {
        var waiting = Array.FindIndex(Sea.Activities, id => Sea.IsUnderWay ? id == Sea.ActivityId : !Sea.isFinished(id));
        return Hand.Follow(1, $"ShipWarMainUIPage/ImgFrame/GrpTask{waiting}", "MissonDetailUIPage/GrpDetail");
    }
    [Stop(place + 2, "duel-talk")]
    internal static IEnumerator Talk()
    {
        const string line = "UISeaBattleScreen/Dialog/Item";
        yield return Hand.Follow(0, "MissonDetailUIPage/GrpDetail/BtnChange", line);
        // Until the first one has finished speaking.
        while (Hand.Find(line + "/Content")?.Get<TextShowController>() is { IsEnd: false }) yield return null;
    }
    [Stop(place + 3, "duel-captains")] internal static IEnumerator Captains() => Hand.Follow(0.7f, "UISeaBattleScreen/AnimBattleStart");
    [Stop(place + 4, "duel")] internal static IEnumerator Fight() => Fire(2.6f);
    [Stop(3590, "hard-over", 60)]
    internal static IEnumerator HardOver()
    {
        yield return Begin();
        foreach (var down in new[] { true, false })
        {
            foreach (var key in (Key[])[Key.Right, Key.Up]) World.Current.Input.Post(new InputEvent.Press(key, down));
            yield return Wait.Seconds(down ? 2.5f : 0.1f);
        }
    }

    static IEnumerator Begin()
    {
        if (Duel is null)
        {
            yield return Letters();
            yield return Letter();
            yield return Hand.Tap("MissonDetailUIPage/GrpDetail/BtnChange");
        }
        while (Duel is not { CurrentState: SeaBattleState.Fighting }) yield return null;
    }

    [Stop(place + 5, "duel-hot")] internal static IEnumerator Hot() => Fire(5);
    [Stop(place + 6, "duel-rages")]
    internal static IEnumerator Rage()
    {
        while (Duel is { CurrentState: SeaBattleState.Fighting, LeftShip.IsRaging: false }) yield return Fire(0.5f);
        yield return Fire(1.5f);
    }

    [Stop(place + 7, "duel-sinks")]
    internal static IEnumerator Sinks()
    {
        while (Duel is { CurrentState: SeaBattleState.Fighting }) yield return Fire(1);
        yield return Wait.Seconds(0.5f);
    }

    /// <summary>Touches whenever a bomb is where it should be.</summary>
    internal static IEnumerator Fire(float seconds)
    {
        while (Duel is not { CurrentState: >= SeaBattleState.Fighting }) yield return null;
        for (var time = 0f; time < seconds && Duel is { CurrentState: SeaBattleState.Fighting } duel; time += World.Current.Clock.Delta)
        {
            if (duel.LeftShip.IsRaging || duel.Duel.Track.Bombs is [var oldest, ..] && duel.Duel.Track.IsPerfect(oldest) || duel.IsPaused)
                duel.UIScreen?.Fire();
            yield return null;
        }
        yield return Wait.Seconds(0.25f);
    }

    /// <summary>Cannons that settle nothing.</summary>
    [Stop(3320, "crews-meet", 80)]
    internal static IEnumerator Crews()
    {
        var clock = System.Diagnostics.Stopwatch.StartNew();
        // The tour is in a hurry, and nobody believes in a duel that is over at once. One that is taken up again began long ago.
        var least = Sea.IsUnderWay ? 0 : BroadsideRules.LeastUndecided + 2;
        yield return Begin();
        Duel!.RightShip.Attack /= 3;
        yield return Fire(6);
        Duel.IsPaused = true;
        while (clock.Elapsed.TotalSeconds < least) yield return null;
        Duel.IsPaused = false;
        yield return Hand.See("ShipWarUIPage/ImgFrame/GrpBottom/ImgBG/BtnGo");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(3321, "crews-fight", 60)] internal static IEnumerator CrewsFight() => Hand.Fight("ShipWarUIPage/ImgFrame/GrpBottom/ImgBG/BtnGo");

    [Stop(3322, "answered", 80)] internal static IEnumerator Answered() => Hand.Fought("SeaBattleVictory");

    [Stop(3323, "sea-chest")] internal static IEnumerator Chest() =>
        Hand.Follow("SeaBattleVictory/ImgBackground", "SeaBattleBoxUIPage/GrpBox/btn/BtnBuyTen");
    [Stop(3324, "out-of-the-chest")] internal static IEnumerator Opened() =>
        Hand.Follow(2, "SeaBattleBoxUIPage/GrpBox/btn/BtnBuyTen", "PopupGet/ImgOBJList");
    [Stop(3325, "letters-again", 40)] internal static IEnumerator Again() =>
        Hand.Follow("PopupGet", "SeaBattleBoxUIPage/BtnBack", "ShipWarMainUIPage/ImgFrame/GrpTask0");
}
