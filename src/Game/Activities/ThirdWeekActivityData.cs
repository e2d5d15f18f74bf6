namespace Velmora.Game;

/// <summary>The tasks of the third week.</summary>
[Awaits("the login-day activities")]
public partial class ThirdWeekActivityData
{
    /// <summary>In server seconds.</summary>
    public long StartTime { get; set; }
    public DateTime CalculationStartTime => DateTime.MaxValue;
    public DateTime CalculationEndTime => DateTime.MinValue;

    public void OnUpdateData(JsonValue data) { }
    public void RequestQuestStatus() { }
}
