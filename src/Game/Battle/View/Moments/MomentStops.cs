using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the great moments of fights.</summary>
static class MomentStops
{
    const int place = 3000;
    static LogicBattle? Battle => BattleSystemNew.Instance?.Battle;

    [Stop(place, "ultimate-slab", 60)] internal static IEnumerator Slab() => Ultimate(9001);
    [Stop(place + 1, "ultimate-poster", 60)] internal static IEnumerator Poster() => Ultimate(9033);
    [Stop(place + 2, "ultimate-split", 60)] internal static IEnumerator Split() => Ultimate(9007);
    [Stop(place + 3, "ultimate-leap", 60)] internal static IEnumerator Leap() => Ultimate(9020);
    [Stop(place + 4, "ultimate-moon", 60)] internal static IEnumerator Moon() => Ultimate(9041);

    static IEnumerator Ultimate(int captain)
    {
        UIManager.Instance.CloseAllOpenedPages();
        if (Battle is not null)
        {
            BattleShareData.QuitBattle(toType: 1);
            yield return Hand.See("MainCityUIScreen/Dock");
        }
        BattleShareData.LoadAndStart(FightStop.FiveAgainstFive(captain));
        while (Battle is not { CurrentBattleField: { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 1 } }) yield return null;
        Battle.UnlockAutoMode(true);
        var leader = Battle.FighterMgr.LeftCaptain!;
        while (World.Current.Scenes.FindActive("ShowSSkill") is null)
        {
            leader.Rage = leader.MaxRage;
            yield return null;
        }
        yield return Wait.Seconds(1.6f);
    }
}
