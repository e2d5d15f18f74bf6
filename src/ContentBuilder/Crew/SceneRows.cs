namespace Velmora.ContentBuilder;

/// <summary>A row of "scene_setting". What a maker doesn't say is as in most scenes.</summary>
sealed record SceneRow(int Type, string Name, string Description)
{
    public int SceneDiff { get; init; } = 1;
    public int LowLevel { get; init; } = 1;
    /// <summary>The scene that has to be won before.</summary>
    public int PreposeSceneID { get; init; }
    public int StarNum { get; init; }
    public IEnumerable<int> Chest { get; init; } = [];
    public string AssetPath { get; init; } = "";
    public int ConsumeMoney { get; init; }

    public static implicit operator JsonValue(SceneRow row) => new()
    {
        ["Name"] = row.Name, ["Description"] = row.Description, ["Type"] = row.Type, ["SceneDiff"] = row.SceneDiff,
        ["LowLevel"] = row.LowLevel, ["PreposeSceneID"] = row.PreposeSceneID, ["StarNum"] = row.StarNum,
        ["Chest"] = Crew.List(row.Chest), ["AssetPath"] = row.AssetPath, ["Path"] = "0",
        ["ConsumeMoney"] = row.ConsumeMoney,
    };
}

/// <summary>A row of "scene": one stage. What a maker doesn't say is as in most stages.</summary>
sealed record StageRow(int DungeonID, int Type, int Turn, string Name)
{
    public const int Usual = 0, Small = 1, Boss = 2, Proven = 2;

    public string Description { get; init; } = "";
    public string Dialog { get; init; } = "";
    public string UnlockDescription { get; init; } = "";
    /// <summary>Who waits there: <see cref="Usual"/>, <see cref="Small"/> or <see cref="Boss"/>.</summary>
    public int DungeonType { get; init; }
    public int Energy { get; init; }
    public int RushMax { get; init; }
    public int PreDungeonID { get; init; }
    public int ActiveOpenLevel { get; init; } = 1;
    public int TeamExp { get; init; }
    public int HeroExp { get; init; }
    public int Money { get; init; }
    public int ShipCoin { get; init; }
    /// <summary><see cref="Proven"/> where the server wants to see how a victory was fought.</summary>
    public int CheckLevel { get; init; } = 1;
    public int DropID { get; init; }
    public IEnumerable<int> DropList { get; init; } = [];
    /// <summary>The chest behind the stage.</summary>
    public int MonsterBox { get; init; }
    public string SweepExp { get; init; } = "";
    public int PosX { get; init; }
    public int PosY { get; init; }
    public IEnumerable<int> Waves { get; init; } = [1];
    /// <summary>Everybody who is shown before the fight; then those of them who are no bosses, and the bosses.</summary>
    public IEnumerable<int> ShowMonster { get; init; } = [];
    public IEnumerable<int> ShowEnemyMonster { get; init; } = [];
    public IEnumerable<int> ShowEnemyBoss { get; init; } = [];

    public static implicit operator JsonValue(StageRow row) => new()
    {
        ["DungeonID"] = row.DungeonID, ["Type"] = row.Type, ["Turn"] = row.Turn, ["Name"] = row.Name,
        ["Description"] = row.Description, ["Dialog"] = row.Dialog, ["UnlockDescription"] = row.UnlockDescription,
        ["BossFlag"] = row.DungeonType == Boss ? 1 : 0, ["DungeonType"] = row.DungeonType,
        ["Energy"] = row.Energy, ["RushMax"] = row.RushMax, ["PreDungeonID"] = row.PreDungeonID,
        ["ActiveOpenLevel"] = row.ActiveOpenLevel, ["TeamExp"] = row.TeamExp, ["HeroExp"] = row.HeroExp,
        ["Money"] = row.Money, ["ShipCoin"] = row.ShipCoin, ["CheckLevel"] = row.CheckLevel,
        ["DropID"] = row.DropID, ["DropList"] = Crew.List(row.DropList), ["MonsterBox"] = row.MonsterBox,
        ["StarJudgement"] = JsonValue.List(), ["SweepExp"] = row.SweepExp, ["PosX"] = row.PosX, ["PosY"] = row.PosY,
        ["Waves"] = Crew.List(row.Waves), ["ShowMonster"] = Crew.List(row.ShowMonster),
        ["ShowEnemyMonster"] = Crew.List(row.ShowEnemyMonster), ["ShowEnemyBoss"] = Crew.List(row.ShowEnemyBoss),
        ["ShowEnemyBossIntro"] = Crew.List(row.ShowEnemyBoss),
    };
}
