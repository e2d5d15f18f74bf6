using static Velmora.Tables.ConditionKind;

namespace Velmora.Game;

/// <summary>
/// Decides about every condition by its kind. Whoever uses it says which kinds he knows and describes them in his own words.
/// </summary>
public static class Conditions
{
    public static bool Met(ConditionParam param)
    {
        var player = GameMgr.Player;
        return param.type switch
        {
            PlayerLevel => player.Level >= param.argument,
            Stars or TowerFlags => Held(param) >= param.argument,
            Vip => player.VIPLv >= param.argument,
            // The id of a scene begins with its type.
            ScenePassed => player.SceneMgr.GetSceneItem(param.argument / 10000, param.argument) is { HasPassed: true },
            StagePassed => player.SceneMgr.GetSceneItem(1, param.argument)?.GetDungeonItem(param.exArgument) is { HasPassed: 1 },
            GuildLevel => player.GuildID != 0 && player.GuildMgr.CurGuildItem is { } guild && guild.GuildLevel >= param.argument,
            _ => false,
        };
    }

    /// <summary>How many there are of what is counted; null for all else.</summary>
    internal static int? Held(ConditionParam param) => param.type switch
    {
        Stars => GameMgr.Player.SceneMgr.GetStar(),
        TowerFlags => GameMgr.Player.TowerMgr.FlageCount,
        _ => null,
    };
}
