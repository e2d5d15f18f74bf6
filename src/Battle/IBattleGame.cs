namespace Velmora.Game;

/// <summary>The game to which battles belong: it knows the people, the stages and the maps. It hands itself in.</summary>
public interface IBattleGame
{
    static IBattleGame Instance { get; set; } = null!;

    /// <summary>Whoever plays here. Where battles are only decided there may be nobody.</summary>
    IBattlePlayer? Player { get; }
    /// <summary>Fails when the snapshot is none.</summary>
    IBattleActor Actor(JsonValue snapshot);
    /// <summary>Somebody of the table "npc"; null where it doesn't know him.</summary>
    IBattleActor? Npc(int row);
    /// <param name="team">[heroes, ship, captain, power], as servers tell it.</param>
    IBattleActor[] Crew(JsonValue team, out int captain);
    /// <param name="scene">0 for a bare stage, whose fighters are given elsewhere.</param>
    /// <returns>One with the id 0 when no table knows it.</returns>
    BattleStage Stage(int scene, int stage);
    BattleMap? Map(int stage);
    BattleTriggers Triggers(string name);
    /// <summary>Of the left side and the right one, in a guild's halls.</summary>
    int[][]? GuildBuffs(int scene, int stage);
    /// <summary>What is left of somebody in a fight of two ships, in 1/10000.</summary>
    int LifeAtSea(int side, int id, int npc);
    /// <summary>Somebody has learnt or forgotten something.</summary>
    void SkillChanged();
}

/// <summary>Whoever plays, as far as battles have to know him.</summary>
public interface IBattlePlayer
{
    /// <summary>Where he stands.</summary>
    IBattleScene? Scene { get; }
    /// <summary>Those whom he has picked for a kind of stage. For others, and for 0, his line-up.</summary>
    List<LogicBattleFighterStartInfo> Crew(int sceneType);
    bool HasPassed(BattleStage stage);
    /// <summary>He has come far enough to let fights go faster.</summary>
    bool MaySpeedUp { get; }
    /// <summary>What he has chosen in earlier fights.</summary>
    bool Chose(string what);
    void Choose(string what, bool on);
}
