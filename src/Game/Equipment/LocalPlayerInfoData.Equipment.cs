namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(5, Eager = true)] public partial EquipDataNew Equip { get; }
}
