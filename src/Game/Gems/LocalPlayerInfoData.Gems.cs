namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(25)] public partial GemData GemMgr { get; }
}
