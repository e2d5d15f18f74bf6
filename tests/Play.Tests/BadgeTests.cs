using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class BadgeTests() : Playing(level: 60)
{
    static BadgeManager Badges => BadgeManager.Instance;

    void Ask(Func<int> request, Func<bool> done)
    {
        Assert.Equal(0, request());
        Play(Until(done));
    }

    /// <summary>
    /// A badge is worn, strengthened, enchanted and taken apart, and four of them become one. The power follows each time.
    /// </summary>
    [Fact]
    public void BadgesAreWornSewnAndEnchanted()
    {
        BeginAs("Nan");
        Play(Until(() => Badges.hasGetItemInfo));
        var hero = Player.FightTeamData.CurrentActiveTeamPrefab!.Actors.First(hero => hero.BadgeItem is null);
        var simple = Badges.BadgeItems.Where(badge => badge is { Star: 1, FellowId: 0 }).GroupBy(badge => badge.ID)
            .First(kind => kind.Count() > 1).ToArray();
        var (badge, copy, power) = (simple[0], simple[1], hero.CompareCombatPower);

        Ask(() => Badges.RequestEquipFellowBadge(hero.ID, badge.InstanceId), () => hero.BadgeItem == badge);
        var worn = hero.CompareCombatPower;
        Assert.True(worn > power);
        var said = badge.UpgradeDetailString;
        Ask(() => Badges.RequestBadgeLevelUp(badge.InstanceId, copy.InstanceId), () => badge.Level == 1);
        Assert.Equal((said, false), (badge.DetailString, Badges.BadgeItems.Contains(copy)));
        Assert.True(hero.CompareCombatPower > worn);

        Ask(() => Badges.RequestBadgeReborn(badge.InstanceId), () => badge.Level == 0);
        Assert.Equal((worn, 1), (hero.CompareCombatPower, Badges.GetUpdradeItemCount(badge)));
        Ask(() => Badges.RequestChangeFellowBadge(hero.ID, badge.InstanceId, 0), () => hero.BadgeItem is null);
        Assert.Equal(power, hero.CompareCombatPower);

        var great = Badges.BadgeItems.Find(badge => badge.CanEnchant)!;
        Ask(() => Badges.RequestBadgeAddEnchant(great.InstanceId, 32001), () => great.EnchantId == 32001);
        Assert.Equal(("Faintly Moonlit " + great.Name, 0), (great.FullName, Player.Inventory.GetItemQuantity(32001)));

        var (gulls, count) = (Player.Gold, Badges.BadgeItems.Count);
        Ask(() => Badges.RequestBadgeMergeStar([.. Badges.BadgeItems.Where(badge => badge is { Star: 1, FellowId: 0 }).Take(4)
            .Select(badge => badge.InstanceId)]), () => Badges.BadgeItems.Count == count - 3);
        Assert.Equal((gulls - 10000, 2), (Player.Gold, Badges.BadgeItems[^1].Star));
        Assert.Empty(Failures);
    }

    /// <summary>He is paid for one badge, and several have gone into it.</summary>
    [Fact]
    public void AnImprovedBadgeIsNotSoldUnasked()
    {
        const string bag = "InventoryUIPage/";
        BeginAs("Nora");
        Play(Until(() => Badges.hasGetItemInfo));
        var great = Badges.BadgeItems.Find(badge => badge is { CanEnchant: true, FellowId: 0 })!;
        Ask(() => Badges.RequestBadgeAddEnchant(great.InstanceId, 32001), () => great.EnchantId == 32001);
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Hand.Tap(bag + "TabAll/Tab5"),
            Until(() => Text(bag + "InventoryInfo/LblName").Contains("Moonlit")), Hand.Tap(bag + "InventoryInfo/GrpButton/BtnBack"),
            Hand.Tap(bag + "GrpSell/ImgFrame/BtnBuy"), Hand.Tap("GrpFrame/BtnCancel"));
        Assert.Contains(great, Badges.BadgeItems);
    }

    [Fact]
    public void ACopyThatWasEnchantedSinceItWasLaidOutIsNotUsedUpUnasked()
    {
        BeginAs("Nell");
        Play(Until(() => Badges.hasGetItemInfo));
        const int own = 1, other = 2, strong = 3;
        var great = Badges.BadgeItems.Find(badge => badge.CanEnchant)!;
        var last = DataTableMgr.Instance.Rows<BadgeTable>().First(kind => kind.ID == great.ID).Items[^1].Level;
        JsonValue Copy(int number, int level) => JsonValue.List(great.Type, great.ID, 1, number, 0, great.Star, level, 0);
        WhileAway(kept => kept["badges"] = JsonValue.List(Copy(own, last - 1), Copy(strong, 1), Copy(other, 0)));
        Play(Until(() => Badges.hasGetItemInfo));
        var copy = Badges.GetBadgeItemByInstanceID(other)!;
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_BADGE_DETAIL, new() { ["item"] = own });
        Play(Hand.See(UIPageIDs.PAGE_ID_BADGE_DETAIL));
        Ask(() => Badges.RequestBadgeAddEnchant(other, 32001), () => copy.EnchantId != 0);
        Play(Hand.Tap("StrengthPart/GrpDown/BtnGo"), Until(() => !Client.Instance.IsWaiting && !UIManager.Instance.IsOpening));
        Assert.Contains(copy, Badges.BadgeItems);
        Assert.IsAssignableFrom<MessageDialogPage>(UIManager.Instance.CurrentPage);
        // Whoever says yes loses that one, and not the stronger one. His own has come to its last level.
        Play(Hand.Tap("GrpFrame/BtnOK"), Until(() => Badges.BadgeItems.Count == 2), Hand.See("StrengthPart/GrpMax"));
        Assert.Equal((null, last), (Badges.GetBadgeItemByInstanceID(other), Badges.GetBadgeItemByInstanceID(own)!.Level));
        Assert.Empty(Failures);
    }

    [Fact]
    public void NobodySewsAwayWhatHeHasImprovedByFillingUp()
    {
        BeginAs("Nora");
        const int kind = 31101, star = 1, enchantment = 32001;
        static JsonValue Badge(int number, int level, int enchantment) =>
            JsonValue.List((int)EItemType.BADGE_ITEM, kind, 1, number, 0, star, level, enchantment);
        WhileAway(kept => kept["badges"] = JsonValue.List(Badge(1, 0, 0), Badge(2, 0, 0), Badge(3, 5, 0), Badge(4, 0, enchantment)));
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_BADGE_COMBINE);
        Play(Hand.Tap("BadgeCombineUIPage/ImgFrame/GrpLeft/BtnADD"), Hand.See("GrpLeft/BadgeSlot1/GrpBadge"));
        Assert.Null(Hand.Find("GrpLeft/BadgeSlot2/GrpBadge"));
        Assert.Empty(Failures);
    }

    /// <summary>What somebody wears is not used up, and nothing is lost by trying.</summary>
    [Fact]
    public void AWornBadgeIsSafeAndAGreatOneIsSewn()
    {
        BeginAs("Ned");
        Play(Until(() => Badges.hasGetItemInfo));
        var worn = Badges.BadgeItems.Find(badge => badge.FellowId != 0)!;
        var refused = false;
        Listening.Listen(this, GameEventIDs.EID_UI_INVENTORY_REFRESH, e => refused = e.Code != 0);
        Assert.Equal(0, Player.Inventory.RequestSellItem([new(worn.InstanceId, worn.Type, 1)]));
        Play(Until(() => refused));
        Assert.Contains(worn, Badges.BadgeItems);
        Assert.Equal(worn, Player.FellowInventory.GetFellow(worn.FellowId)!.BadgeItem);
        Listening.StopListening(this);

        // Those of five stars are found nowhere, but sewn.
        const int sharpElbow = 31105;
        UITipsMgr.Instance.ShowFindPathDlg(sharpElbow, true);
        Play(Hand.Tap("WayFind/ImgFrame/Image/Mask/List/Path0"), Hand.See("BadgeCombineUIPage/ImgFrame/GrpLeft"));
    }
}
