namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(24)] public partial GuildData GuildMgr { get; }
    [Owned(44, Relogin.SameRole)] public partial GuildBattleData GuildBattleData { get; }
}
