namespace Velmora.Game;

/// <summary>Begins and ends fights with the server.</summary>
public partial class BattleStartEndMgr
{
    /// <summary>The scripts send the result and leave the battle.</summary>
    public void LeaveBattleField(bool isVictory, int battleStar, int scale)
    {
        if (GameMgr.Instance.LuaMgr is { IsAlive: true } lua)
            lua.Call("BattleStartEndMgr.LeaveBattleField", lua.Get<LuaTable>("BattleStartEndMgr"), isVictory, battleStar, scale);
    }
}
