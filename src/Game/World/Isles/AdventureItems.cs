namespace Velmora.Game;

partial class EnumInfo
{
    /// <summary>How far the player has come with a stage of the islands.</summary>
    public enum DungeonOpenStatus { NotOpen, Opened, Passed }
    /// <summary>What has brought the gains that wait to be shown.</summary>
    public enum DungeonRewardType { DungeonDrop = 1, SceneBoxDrop, RandomBoxDrop, SweepSceneDrop }
}

/// <summary>A stage of an island, and how far the player has come with it.</summary>
public sealed partial class AdventureDungeonItem(DungeonItem dungeonItem) : IComparable<AdventureDungeonItem>
{
    public DungeonItem DungeonItem { get; } = dungeonItem;
    public int DungeonStatus { get; set; }
    public int EnterNum { get; set; }
    public int SweepNum { get; set; }
    public int LastEnterTime { get; set; }
    /// <summary>The chest behind whoever sits there; null for most.</summary>
    public BoxData? BoxData { get; set; }

    public bool IsPassed => DungeonStatus == (int)EnumInfo.DungeonOpenStatus.Passed;
    public bool IsBoss => DungeonItem.DungeonType == EnumInfo.DungeonMonsterType.Boss;
    /// <summary>Whoever is on holiday can be beaten again, for the time.</summary>
    public bool CanFight => DungeonStatus == (int)EnumInfo.DungeonOpenStatus.Opened || IsPassed && IsBoss;

    public int CompareTo(AdventureDungeonItem? other) => other is null ? 1 : DungeonItem.CompareTo(other.DungeonItem);
}

/// <summary>An island with its stages and chests.</summary>
public sealed class AdventureSceneItem(int id) : IComparable<AdventureSceneItem>
{
    public SceneItem SceneItem { get; } = new(id);
    /// <summary>In the order in which they are played.</summary>
    public List<AdventureDungeonItem> AdventureDungeonItems =>
        field ??= [.. SceneItem.DungeonItems.Select(stage => new AdventureDungeonItem(stage)).Order()];
    public List<BoxData> BoxDataList { get; set; } = [];

    public AdventureDungeonItem? GetAdventureDungeonItem(int id) => AdventureDungeonItems.Find(stage => stage.DungeonItem.Id == id);
    /// <summary>Every stage is as far as that; false without stages.</summary>
    public bool IsAllDungeonPassed(EnumInfo.DungeonOpenStatus status) =>
        AdventureDungeonItems.Count > 0 && AdventureDungeonItems.TrueForAll(stage => stage.DungeonStatus == (int)status);
    public bool IsPassed => IsAllDungeonPassed(EnumInfo.DungeonOpenStatus.Passed);
    /// <summary>It has just been opened.</summary>
    public bool IsFightFirstDungeon() => AdventureDungeonItems is [{ DungeonStatus: (int)EnumInfo.DungeonOpenStatus.Opened }, ..];
    public int CompareTo(AdventureSceneItem? other) => other is null ? 1 : SceneItem.CompareTo(other.SceneItem);

    /// <summary>Takes an <see cref="IslandStage"/> for each stage; those that the island doesn't have are passed over.</summary>
    internal AdventureSceneItem Take(JsonValue stages)
    {
        foreach (var (key, sent) in stages.Pairs)
        {
            if (!int.TryParse(key, out var id) || GetAdventureDungeonItem(id) is not { } stage) continue;
            var told = Reading.Record<IslandStage>(sent);
            (stage.DungeonStatus, stage.EnterNum, stage.SweepNum, stage.LastEnterTime) =
                (told.State, told.Entered, told.Swept, told.LastEntry);
        }
        return this;
    }
}

/// <summary>How a layer of an island goes along with the finger.</summary>
public sealed class AdventureMapSpeedRate : Component
{
    public float SpeedRate { get; set; } = 1;
    /// <summary>It has no ends.</summary>
    public bool IsCirculation { get; set; } = true;

    float? start;
    /// <summary>How far it has moved from where the template has put it.</summary>
    internal float Way
    {
        get => Node.NeedBox().Place.X - (start ??= Node.NeedBox().Place.X);
        set => Node.NeedBox().Place = new((start ??= Node.NeedBox().Place.X) + value, Node.NeedBox().Place.Y);
    }
}
