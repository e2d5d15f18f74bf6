using Velmora.Game;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

public sealed class ShortTests() : Playing(level: 30)
{
    /// <summary>He is led to more, and comes back to the price that he can pay now.</summary>
    [Fact]
    public void WhoeverLacksGlintsIsLedToMoreAndFindsThatHeHasEnough()
    {
        BeginAs("Penny");
        // Only patrons are sold skill points.
        WhileAway(kept => kept["record"]["vip_level"] = 15);
        foreach (var (page, first, button, price) in ((int, string, string, string)[])
        [
            (PAGE_ID_ARENA_MAIN, "BtnBuyTries", "PopupBuyTimes/GrpFrame/BtnBuy", "PopupBuyTimes/GrpFrame/ImgCurrency0/LblNum"),
            (PAGE_ID_TREASURE_VIEW, "", "ImgFrame/BtnTen", "ImgFrame/BtnTen/Price/LblNumber"),
            (PAGE_ID_CREATE_GUILD, "GuildUIPage/TabAll/Tab2", "", "GuildCreate/BtnFresh/Amount"),
            (PAGE_ID_BUY_DUNGEON_TIMES, "", "PopupFresh/GrpFrame/BtnOK", ""),
        ])
        {
            Player.Credit = 0;
            UIManager.Instance.OpenPage(page);
            if (first.Length > 0) Play(Hand.Tap(first));
            if (price.Length > 0) Play(Until(() => Text(price).StartsWith("<color"), price));
            if (button.Length > 0) Play(Hand.Tap(button)); else UITipsMgr.Instance.OfferGlints();
            Play(Hand.See(PAGE_ID_VIP_RECHARGE));
            Player.Credit = 1000;
            Play(Hand.Tap("VIPUIPage/TopMenu/BtnBack"), Hand.See(page));
            if (price.Length > 0) Assert.DoesNotContain("<color", Text(price));
            UIManager.Instance.CloseAllOpenedPages();
        }
        var crew = Player.FellowInventory;
        (crew.SkillPoint, crew.SkillPointLastRefreshTime, Player.Credit) = (0, (long)TimeSync.ServerTimeSeconds, 0);
        crew.RequestBuySkillPoint();
        Play(Hand.See(PAGE_ID_VIP_RECHARGE));
        Assert.Empty(Failures);
    }
}
