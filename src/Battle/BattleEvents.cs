/*
 * Gives each battle event its own number, by which a listener tells them apart.
 */
namespace Velmora.Game;

/// <summary>What <see cref="IBattleListener.Raise"/> tells.</summary>
public static class BattleEvents
{
    /// <summary>
    /// Assemblies using these constants compile the values in, so changing one means rebuilding
    /// them.
    /// </summary>
    public const int
        EID_BATTLE_NEW_NEXT_WAVE = 20013,
        EID_BATTLE_NEW_RESTART = 20017,
        EID_BATTLE_NEW_TIMEOUT = 20020,
        EID_BATTLE_NEW_STARTING_FIGHT = 20025,
        EID_BATTLE_NEW_BATTLE_STATE_CHANGE = 20027,
        EID_BATTLE_NEW_FIELD_STATE_CHANGE = 20028,
        EID_BATTLE_NEW_HIT_FLY = 20033,
        EID_BATTLE_NEW_SCENE_BUFF = 20034;
}
