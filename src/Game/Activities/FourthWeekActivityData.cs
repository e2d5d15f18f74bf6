namespace Velmora.Game;

/// <summary>The tasks of the fourth week.</summary>
[Awaits("the login-day activities")]
public partial class FourthWeekActivityData
{
    /// <summary>In server seconds.</summary>
    public long StartTime { get; set; }
    public DateTime CalculationStartTime => DateTime.MaxValue;
    public DateTime CalculationEndTime => DateTime.MinValue;

    public void OnUpdateData(JsonValue data) { }
    public void RequestQuestStatus() { }
}
