namespace Velmora.Game;

/// <summary>The player's guild.</summary>
[Awaits("the guild")]
public partial class GuildData
{
    /// <summary>Null without a guild.</summary>
    public GuildItem? CurGuildItem => null;
    public bool HasGotGuildInfo { get; set; }

    public bool HasJoinedGuild() => CurGuildItem is not null;
    public void RequestGuildInfo() { }
    public void Clear() { }
}

public partial class GuildItem
{
    public int GuildLevel { get; set; }
    public bool HasJoinRequest { get; set; }
    public bool HasGotBuildingInfo { get; set; }

    public GuildTrainingData TrainingData { get; } = new();

    [Awaits("the guild")] public void AddVigour(int point) { }
}

/// <summary>The training camp of a guild.</summary>
public partial class GuildTrainingData
{
    [Awaits("the guild's training")] public void RequestTrainingState() { }
}
