namespace Velmora.Game;

/// <summary>The training camp of a guild.</summary>
public partial class GuildTrainingData
{
    [Awaits("the guild's training")] public void RequestTrainingState() { }
}

partial class GuildItem
{
    public GuildTrainingData TrainingData { get; } = new();
}

partial class GuildItem
{
    public bool HasOpenPersonalTask => false;
}
