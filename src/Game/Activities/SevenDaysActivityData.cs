namespace Velmora.Game;

/// <summary>The tasks of the first seven days.</summary>
[Awaits("the login-day activities")]
public partial class SevenDaysActivityData
{
    /// <summary>In server seconds.</summary>
    public long StartTime { get; set; }
    public SevenDaysItem[] SevenDayInfos { get; } = [new(), new(), new(), new(), new(), new(), new()];
    public IReadOnlyList<int> ShowTaskIDs => [];
}

public partial class SevenDaysItem
{
    public bool IsGetWelfare { get; set; }
    public List<HalfPriceItem> HalfPriceItems { get; } = [];
}

public partial class HalfPriceItem
{
    public bool isBuy { get; set; }
}
