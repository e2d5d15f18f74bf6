namespace Velmora.Game;

/// <summary>The month cards.</summary>
[Awaits("the month cards")]
public partial class MonthCardData
{
    public void SetCardInfo(JsonValue cards) { }
    public void RequestMonthCardStatus() { }
}
