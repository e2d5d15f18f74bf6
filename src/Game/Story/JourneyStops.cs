using System.Collections;

namespace Velmora.Game;

/// <summary>The tour plays the first chapter as a newcomer does, and looks at those who talk on the way.</summary>
static class JourneyStops
{
    const int place = 3140, sail = 30;

    static UIDialogNew? Talk => Hand.Find("UIDialogNew")?.Get<UIDialogNew>();
    static Button? Find(string path) => Hand.Find(path)?.Get<Button>() is { Usable: true } button ? button : null;

    /// <summary>Does whatever leads on, until there is something to see.</summary>
    static IEnumerator Onward(Func<bool> seen)
    {
        DialogManager.Silent = false;
        while (!seen())
        {
            if (Talk is { } talk) talk.OnClick();
            else if (UIDialogController.Instance is { IsDialogEnd: false } town) town.OnClick();
            else if (Find("PlotUIPage/BtnNext") is { } next) next.Click();
            else if (Find("BattleEndVictoryPage/BtnBack") is { } back) back.Click();
            else if (BattleSystemNew.Instance is { Battle.CurrentBattleField.CurrentState: LogicBattleFieldStateType.Fighting } fight)
                Win(fight);
            else if (Find("GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain") is { } begin) begin.Click();
            else if (UIManager.Instance.ExistPage) UIManager.Instance.GoBack();
            else Find("MainCityUIScreen/BtnSail")?.Click();
            yield return Wait.Seconds(0.3f);
        }
    }

    // He is here for the story.
    static void Win(BattleSystemNew fight) { foreach (var foe in fight.Battle!.FighterMgr.RightGroup.ToArray()) foe.ProcessSelfKill(); }

    static IEnumerator Line(int dialogue, int line)
    {
        yield return Onward(() => Talk is { } talk && talk.DialogID == dialogue && talk.Line >= line);
        yield return Wait.Seconds(3);
    }

    [Stop(place, "painted", sail)] internal static IEnumerator Painted()
    {
        // Whoever has grown has been there.
        if (Hand.IsLost |= GameMgr.Player.Level > 1) yield break;
        yield return Line(10001011, 3);
    }
    [Stop(place + 1, "guarded", sail)] internal static IEnumerator Guarded() => Line(10001011, 7);
    [Stop(place + 2, "item-nine", sail)] internal static IEnumerator ItemNine() => Line(10001013, 2);
    [Stop(place + 3, "pawnshop", sail)]
    internal static IEnumerator Pawnshop()
    {
        yield return Onward(() => Hand.Find("PlotUIPage/LblContent") is not null);
        yield return Wait.Seconds(3);
    }
    [Stop(place + 4, "its-lit", sail)] internal static IEnumerator ItsLit() => Line(10001033, 2);
    [Stop(place + 5, "a-cook", sail)] internal static IEnumerator ACook() => Line(10001053, 6);
    [Stop(place + 6, "nine-pages", sail)] internal static IEnumerator NinePages() => Line(10001073, 5);
    [Stop(place + 7, "finder", sail)] internal static IEnumerator Finder() => Line(10001102, 4);
    [Stop(place + 8, "light-goes-out", sail)] internal static IEnumerator LightGoesOut() => Line(10001105, 0);
    [Stop(place + 9, "new-list", sail)] internal static IEnumerator NewList() => Line(10001105, 4);

    /// <summary>What is told has a picture of its own place.</summary>
    static IEnumerator Told(int dialogue, int line)
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        DialogManager.Silent = false;
        UIManager.Instance.PerformDialog(dialogue);
        yield return Line(dialogue, line);
    }
    [Stop(place - 10, "ebb-street")] internal static IEnumerator EbbStreet() => Told(10003011, 0);
    [Stop(place - 9, "no-light")]
    internal static IEnumerator NoLight()
    {
        yield return Told(10009031, 0);
        yield return Told(10009031, 0);
    }
}
