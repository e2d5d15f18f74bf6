namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(36)] public partial FunctionOpenData FunctionOpen { get; }
}
