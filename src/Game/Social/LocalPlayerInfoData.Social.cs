namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(35)] public partial MailData Mail { get; }
    [Owned(41, Relogin.SameRole)] public partial FriendData Friend { get; }
}
