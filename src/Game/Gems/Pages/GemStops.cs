using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at gems.</summary>
static class GemStops
{
    const int place = 1500;
    static UIManager Pages => UIManager.Instance;
    static GemData Store => GameMgr.Player.GemMgr;
    static GemItem Gem => Store.AllGems[0];

    [Stop(place, "gem-cabinet")] internal static IEnumerator Cabinet() => Hand.Alone(PAGE_ID_GEMLIST);
    [Stop(place + 1, "gem-box")] internal static IEnumerator Box() => Hand.Alone(PAGE_ID_TREASURE_VIEW);

    [Stop(place + 2, "gem-furnace")]
    internal static IEnumerator Furnace()
    {
        // Who wears all his gems has some to spare for as long as the picture takes.
        long[] spare = [900011, 900012, 900013, 900014];
        foreach (var (i, id) in spare.Index()) Store.AddGem(new(Store.AllGems[i % Store.AllGems.Count].ID, 0, id), true);
        yield return Hand.Alone(PAGE_ID_GEMLIST, new() { ["openPart"] = 1 });
        yield return Hand.Tap("TreasureListUIPage/AnimeMidRect/GrpBtn/BtnBlue");
        yield return Hand.Tap("TreasureListUIPage/AnimeMidRect/GrpBtn/BtnGo");
        yield return Wait.Seconds(1);
        foreach (var id in spare) Store.RemoveGem(id);
    }

    [Stop(place + 3, "gem")] internal static IEnumerator Wake() => Hand.Alone(PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = Gem.GemID });
    [Stop(place + 4, "gem-gain")] internal static IEnumerator Gain() => Hand.Press(0.7f, "TreasureWakeUIPage/GrpLevelNomax/BtnRefine");
    [Stop(place + 5, "gem-woken")] internal static IEnumerator Woken() => Hand.Follow(1, "TreasureWakeUpSuccess/ImgFrame");
    [Stop(place + 6, "gem-blessing")] internal static IEnumerator Bless() =>
        Hand.Press(1, "TreasureWakeUpSuccess/Touch", "TreasureDetailUIPage/TabAll/Tab2", "TreasureWishUIPage/BtnGoTen");
    [Stop(place + 7, "gem-begins-again")]
    internal static IEnumerator Reset() => Hand.Alone(PAGE_ID_GEM_RESET, new() { ["id"] = Gem.GemID });
    [Stop(place + 8, "gem-sheet")]
    internal static IEnumerator Sheet() => Hand.Alone(PAGE_ID_GEM_INFO, new() { ["gem"] = JsonValue.Live(Gem) });
    [Stop(place + 9, "gem-told")] internal static IEnumerator Told() => Hand.Alone(PAGE_ID_PUBLIC_GEM_INFO, new() { ["itemId"] = 500203 });
    [Stop(place + 10, "gem-made")] internal static IEnumerator Made() => Hand.Alone(PAGE_ID_GET_GEM, new() { ["id"] = 5002 });

    [Stop(place + 11, "gems-to-use-up")]
    internal static IEnumerator Consume()
    {
        for (var i = 0; i < 4; i++) Store.AddGem(new(Gem.ID, i == 3 ? 2 : 0, 900001 + i), true);
        yield return Hand.Alone(PAGE_ID_SELECT_CONSUME, new() { ["id"] = Gem.ID, ["gemid"] = Gem.GemID, ["needCount"] = 3 });
        yield return Hand.Tap("GemSelectUIPage/ImgFrame/BtnBest");
        yield return Wait.Seconds(0.5f);
    }

    [Stop(place + 12, "gem-really")]
    internal static IEnumerator Really()
    {
        Gem.GemForConsume = [900004];
        yield return Hand.Home();
        Pages.MessageHighLevelGemDialog(KeywordsMgr.T("MSG_GEM_CONSUM_GEM"), KeywordsMgr.T("BTN_OK"),
            KeywordsMgr.T("BTN_CANCEL"), Gem.GemID, null);
        yield return Wait.Seconds(1);
    }

    [Stop(place + 13, "which-gem")] internal static IEnumerator Change() =>
        Hand.Alone(PAGE_ID_CHANGE_GEM_LIST, new() { ["actorid"] = GameMgr.Player.FellowInventory.GetAllFellow()[0].ID });
}
