namespace Velmora.Game;

/// <summary>Dice for glints. Each purchase of a day brings more, and costs more.</summary>
[Page(PAGE_ID_BUY_DICE, "ui/commprefab:PopupBuyPhysical", Enter.Grow, Leave.Fade)]
public sealed class UIBuyDicePage : BuyMoneyPage
{
    static TreasureShipGameData Game => TreasureShipGameData.Instance;
    static TreasureShipGameCommonInfoTable? Rules => DataTableMgr.Instance.GetTreasureShipGameCommonInfoTable();

    static readonly MoneyOffer offer = new()
    {
        Item = EItemID.Dice,
        Used = () => Game.gameInfo.buyDiceTimes,
        Allowed = () => Vip.CurVipItem.BuyDiceCnt,
        Gain = () => Of(Rules?.DiceNumber),
        Price = (_, _) => Of(Rules?.DicePrice),
        Request = _ => Game.RequestTreasureShipGameBuyDice(),
        Done = EID_BUY_DICE_SUCCESS,
        NoMore = "TREASURE_SHIP_GAME_DICE_BUY_TIMES_NOT_ENOUTH",
    };
    private protected override MoneyOffer Offer => offer;

    /// <summary>What stands for the next purchase; after the last one its line goes on.</summary>
    static int Of(int[]? steps) => steps is { Length: > 0 } ? steps[Math.Clamp(Game.gameInfo.buyDiceTimes, 0, steps.Length - 1)] : 0;

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_TREASURE_SHIP_GAME_INFO_CHANGED, _ => Refill(this, FillInfo));
    }

    protected override void FillContent()
    {
        if (Game.gameInfo.currentOppoIndex == 0) Ask(Game.RequestTreasureShipGameInfo);
        base.FillContent();
    }

    protected override void FillInfo()
    {
        base.FillInfo();
        Frame.Find<Label>("Title/Text")?.Text = KeywordsMgr.T("TREASURE_SHIP_GAME_DIAMOND_EXCHANGE_DICE");
        Frame.Find<Picture>("Image/ImgItem")?.Sprite = Sprites.Find("symbols:dice");
    }

    protected override void TellPoor() => UITipsMgr.Instance.OfferGlints();

    protected override void Bought()
    {
        UIMessage.Instance.MessagePopUp(VirtualItem.Creator((int)EItemID.Dice, (int)EItemType.CONSUMABLE, Game.GetDiceNumber));
        FillInfo();
    }
}
