namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(50, Relogin.Keep)] public partial BattleStartEndMgr BattleStartEndMgr { get; }
    [Owned(51, Relogin.Keep)] public partial BattleResultData BattleResult { get; }
}
