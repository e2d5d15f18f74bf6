using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

/// <summary>The Back Room, on the second day of a month.</summary>
public sealed class RoomPlayTests() : Playing(level: 40, ServerTime.Until(new DateTime(Noon.Date.Year, Noon.Date.Month, 2, 12, 0, 0)))
{
    const string page = "MysteryPubUIPage/", buttons = page + "OutcomePanel/GrpButton/", door = "MainCityUIScreen/GrpBuilding/BtnBackRoom";
    static readonly int[] news = [PAGE_ID_FELLOW_GET_SCROLL, PID_FELLOW_GET, PAGE_ID_GET_HERO_TO_PEACE];

    /// <summary>Whoever steps on stage meanwhile is sent to the ship.</summary>
    static IEnumerator Round(string order)
    {
        yield return Hand.Tap(order);
        yield return Until(() => Hand.Find(buttons + "BtnOK") is null);
        while (Hand.Find(buttons + "BtnOK") is null)
        {
            if (UIManager.Instance.CurrentPage is { IsShow: true } shown && news.Contains(shown.PageID)) shown.Close();
            yield return null;
        }
    }

    [Fact]
    public void EachDrawIsSeenInTheHeartsAndTheDoorGoesWithTheGuest()
    {
        BeginAs("Gustava");
        Play(Hand.Tap(door), Round(page + "GrpMid/BtnBuyTen"), Round(buttons + "BtnBuyAgain"));
        // Money changes while the cards lie there.
        EventMgr.Raise(GameEventIDs.EID_UI_REFRESH, 0);
        var seen = new List<string>();
        Play(Hand.Tap(buttons + "BtnOK"), Until(() =>
        {
            var amount = Text(page + "GrpFriend/Amount");
            if (amount.Length > 0 && !seen.Contains(amount)) seen.Add(amount);
            return amount == "20/60";
        }));
        // The last round only: what the one before had earned is in the bar already.
        Assert.Equal(Enumerable.Range(10, 11).Select(favour => $"{favour}/60").TakeLast(seen.Count), seen);
        Assert.InRange(seen.Count, 10, 11);
        Assert.StartsWith("3% of all draws", Text(page + "GrpMid/LblChance"));

        Play(Hand.Tap(page + "TopMenu/BtnBack"), Hand.See("MainCityUIScreen/Dock"));
        PassTime(TimeSpan.FromHours(4 * 24 + 3));
        Play(Until(() => !Player.ActivityLottery.CanStart()), Hand.See(door));
        PassTime(TimeSpan.FromHours(3));
        Play(Until(() => Hand.Find(door) is null));
        Assert.Empty(Failures);
    }

    [Fact]
    public void APatternOfTheMonthIsSoughtInItsRoom()
    {
        const int homing = 17072;
        const string way = "WayFind/ImgFrame/Image/Mask/List/Path0";
        BeginAs("Gustava");
        UITipsMgr.Instance.ShowFindPathDlg(homing, true);
        Play(Until(() => Text(way + "/GrpText/Need") == "Not open yet."));
        Ahead += TimeSpan.FromDays(14);
        WhileAway(_ => { });
        UITipsMgr.Instance.ShowFindPathDlg(homing, true);
        Play(Hand.Tap(way), Hand.See("EquipPubUIPage"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverTapsOnWhileHisCardsAreTurnedOrdersNoOthers()
    {
        const int voucher = (int)EItemID.DRAWCARDSUPPLY;
        BeginAs("Gustava");
        Ahead += TimeSpan.FromDays(14);
        WhileAway(kept => kept["items"].First(item => item.Int(1) == voucher)[2] = 500);
        int Vouchers() => Player.Inventory.GetItemQuantity(voucher);
        var had = Vouchers();
        Play(RoomStops.PatternRoom(), RoomStops.Crates());
        var price = had - Vouchers();
        Play(TapOn(Hand.Find("EquipPubUIPage/OutcomePanel/GrpButton/BtnBuyAgain")!, 30));
        Assert.Equal(had - 2 * price, Vouchers());
        Assert.Empty(Failures);
    }
}
