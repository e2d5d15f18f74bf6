namespace Velmora.Game;

/// <summary>The cards that are good for a month.</summary>
public sealed class MonthCardData() : PaidGifts<MonthCardItem>(VipChargeData.TypeMonthCard)
{
    public const int NotHave = 0, CanDrawMoney = 1, GotMoney = 2;

    protected override MonthCardItem Make(int id) => new(id);
    protected override int Mark => ERD_MONTH_CARD_TOP;

    public Dictionary<int, MonthCardItem> MonthCards => All;
    public MonthCardItem? GetMonthCard(int id) => All.GetValueOrDefault(id);
    public void SetCardInfo(JsonValue cards) => Set(cards);
    public int RequestMonthCardStatus() => Request("month_card_status", EID_MONTH_CARD_INFO);
}

public sealed class MonthCardItem(int id) : PaidGift(id, countsToday: true)
{
    /// <summary>Glints for each day.</summary>
    public int GetCredit { get; set; } = Player.VipChargeInfo.MonthCardTables.GetValueOrDefault(id)?.MonthCredits ?? 0;
    public int ShowMonthCardState => State;
    public int RequestMonthCardReceive() => Claim("month_card_gift", KeyID, EID_MONTH_CARD_INFO);
}
