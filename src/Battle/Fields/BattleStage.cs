namespace Velmora.Game;

/// <summary>What a battle has to know of its stage: who fights there, and how it is to begin and end.</summary>
[Scripted]
public abstract class BattleStage
{
    /// <summary>0 when no table knows the stage.</summary>
    public int Id { get; set; }
    /// <summary>The scene to which it belongs.</summary>
    public int ScreenId { get; set; }
    /// <summary>The scene type: it decides how the battle begins and ends, and whom it is fought against.</summary>
    public int Type { get; set; }
    /// <summary>The server's name for the battle that has begun.</summary>
    public string Token { get; set; } = "";
    /// <summary>From 2 on the server wants to check the battle.</summary>
    public int CheckLevel { get; protected set; }
    /// <summary>The NPC ids of bosses who introduce themselves.</summary>
    public List<int> ShowEnemyBossIntro { get; set; } = [];
    /// <summary>The power of the enemies, which counts in every hit.</summary>
    public int RightMonsterForce { get; set; }

    // By the number of the wave; places and whole waves may be empty.
    protected internal abstract IBattleActor?[]?[]? Helpers { get; }
    protected internal abstract IBattleActor?[]?[]? Enemies { get; }
    public abstract int LeftMonsterCaptain(int wave);
    public abstract int RightMonsterCaptain(int wave);
}

public interface IBattleScene
{
    /// <summary>The one to be fought next.</summary>
    BattleStage? Stage { get; }
}
