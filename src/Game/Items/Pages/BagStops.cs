using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the bag of somebody who has a little of everything.</summary>
static class BagStops
{
    const int place = 3200;

    static IEnumerator Tab(int tab)
    {
        yield return Hand.Tap($"InventoryUIPage/TabAll/Tab{tab}");
        yield return Wait.Seconds(0.7f);
    }

    [Stop(place, "bag")] internal static IEnumerator Bag() => Hand.FromHarbour("Dock/GrpButton/BtnBag", "InventoryUIPage/InventoryInfo");
    [Stop(place + 1, "bag-gear")] internal static IEnumerator Gear() => Tab(3);
    [Stop(place + 2, "bag-badges")] internal static IEnumerator Badges() => Tab(5);

    static readonly long[] spare = [.. Enumerable.Range(0, 8).Select(i => 900021L + i)];
    [Stop(place + 3, "bag-gems")]
    internal static IEnumerator Gems()
    {
        // Who wears all his gems has some to spare for as long as the picture takes.
        var store = GameMgr.Player.GemMgr;
        var worn = store.AllGems.ToArray();
        foreach (var (id, gem) in spare.Zip(worn.Concat(worn))) store.AddGem(new(gem.ID, 0, id), true);
        return Tab(6);
    }

    /// <summary>Only a bag without gems tells where they are.</summary>
    [Stop(place + 4, "bag-no-gems")]
    internal static IEnumerator NoGems()
    {
        foreach (var id in spare) GameMgr.Player.GemMgr.RemoveGem(id);
        yield return Tab(5);
        yield return Tab(6);
        Hand.IsLost |= Hand.Find("InventoryUIPage/GrpNothing/BtnWay") is null;
    }

    [Stop(place + 5, "badge-for-somebody")]
    internal static IEnumerator Wear()
    {
        yield return Hand.Home();
        UIManager.Instance.OpenPage(PAGE_ID_BADGE_LIST, new() { ["current_fellow"] = GameMgr.Player.FightTeamData.Shown!.Actors[0].ID });
        yield return Wait.Seconds(1.5f);
    }
}
