namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(50, Relogin.SameRole)] public partial BattleStartEndMgr BattleStartEndMgr { get; }
    [Owned(51, Relogin.SameRole)] public partial BattleResultData BattleResult { get; }
}
