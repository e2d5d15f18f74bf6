namespace Velmora.Game;

/// <summary>
/// The older intake of single items, for scripts only; features use <see cref="Intake"/>. It knows fewer currencies,
/// and new heroes come without the event that announces them.
/// </summary>
[Scripted]
public static partial class UIUtility
{
    static LocalPlayerInfoData Player => GameMgr.Player;
}
