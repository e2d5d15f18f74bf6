namespace Velmora.Game;

/// <summary>Whoever plays, as far as battles have to know him.</summary>
public interface IBattlePlayer
{
    /// <summary>Where he stands.</summary>
    SceneItem? Scene { get; }
    /// <summary>Those whom he has picked for a kind of stage. For others, and for 0, his line-up.</summary>
    List<LogicBattleFighterStartInfo> Crew(int sceneType);
    bool HasPassed(DungeonItem stage);
    /// <summary>He has come far enough to let fights go faster.</summary>
    bool MaySpeedUp { get; }
    /// <summary>What he has chosen in earlier fights.</summary>
    bool Chose(string what);
    void Choose(string what, bool on);
}
