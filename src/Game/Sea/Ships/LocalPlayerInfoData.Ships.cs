namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(12)] public partial ShipData Ship { get; }
}
