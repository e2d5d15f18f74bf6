namespace Velmora.Game;

/// <summary>Something that was paid for waits to be taken. Offers are news until they have been looked at.</summary>
static class PatronMarks
{
    static LocalPlayerInfoData Player => GameMgr.Player;
    static readonly Stored<bool> knowsPatrons = new("knows_patrons_{id}", false);
    static readonly Stored<int> packagesSeen = new("packages_seen_{id}", -1);

    [Mark(ERD_MONTH_CARD_TOP)] internal static bool Cards() =>
        Player.MonthCard.MonthCards.Values.Any(card => card.ShowMonthCardState == MonthCardData.CanDrawMoney);
    [Mark(ERD_XIAO_WO_TOP)] internal static bool Packages() => Player.LianTongPackage.Packages.Values.Any(package =>
        package.OpenLevel <= Player.Level && package.PackageState switch
        {
            LianTongPackageData.HaveBuy => true,
            LianTongPackageData.NotHave => package.OpenLevel > packagesSeen.Value,
            _ => false,
        });
    /// <summary>The player has looked at all that he may buy.</summary>
    internal static void SeePackages()
    {
        packagesSeen.Value = Player.Level;
        RedPointMgr.Changed(ERD_XIAO_WO_TOP);
    }

    /// <summary>Whoever has paid for the first time is a patron now, and may not know what that brings.</summary>
    [Mark(ERD_FIRST_PAY_TOP)] internal static bool FirstPay() => Player.FirstPayState == 1 && !knowsPatrons.Value;
    internal static void SeePrivileges()
    {
        if (!FirstPay()) return;
        knowsPatrons.Value = true;
        RedPointMgr.Changed(ERD_FIRST_PAY_TOP);
    }
}
