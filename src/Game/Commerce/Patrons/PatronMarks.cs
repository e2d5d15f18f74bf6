namespace Velmora.Game;

/// <summary>Something that was paid for waits to be taken.</summary>
static class PatronMarks
{
    static LocalPlayerInfoData Player => GameMgr.Player;

    [Mark(ERD_MONTH_CARD_TOP)] internal static bool Cards() =>
        Player.MonthCard.MonthCards.Values.Any(card => card.ShowMonthCardState == MonthCardData.CanDrawMoney);
    /// <summary>One that hasn't been bought counts as well.</summary>
    [Mark(ERD_XIAO_WO_TOP)] internal static bool Packages() =>
        Player.LianTongPackage.Packages.Values.Any(package => package.PackageState != LianTongPackageData.HaveGet
            && package.OpenLevel <= Player.Level);
    [Mark(ERD_FIRST_PAY_TOP)] internal static bool FirstPay() => Player.FirstPayState == 1;
}
