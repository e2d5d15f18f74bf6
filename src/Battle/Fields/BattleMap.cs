namespace Velmora.Game;

public enum GameMode { GameMode_Normal, GameMode_Escape, GameMode_Resource }

/// <summary>What a battle has to know of its map.</summary>
[Scripted]
public class BattleMap
{
    public string levelname = "", triggername = "", bgmusic = "";
    /// <summary>The waves in their order.</summary>
    public BattleInfo[]? battles;
    public string? script_win, script_failed;
    public GameMode gameMode;
    public bool disableAbort;
    /// <summary>In seconds; 0 for none.</summary>
    public float maxTime;
}
