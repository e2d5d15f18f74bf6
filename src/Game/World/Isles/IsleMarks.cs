namespace Velmora.Game;

/// <summary>Something on the Far Islands waits to be taken.</summary>
static class IsleMarks
{
    const int all = -1;
    static TheWorldOfAdventureData Data => GameMgr.Player.TheWorldOfAdventureData;

    /// <summary>A sweep is over.</summary>
    [Mark(EID_ADVENTURE_SWEEP_REWARD)] internal static bool Sweep() => Data.IsCanGetReward(all);
    /// <summary>The chest of an island on which nobody is left to beat.</summary>
    [Mark(EID_ADVENTURE_SCENE_BOX)]
    internal static bool Island(long id) => Data.GetAdventureSceneItemById((int)id) is { IsPassed: true }
        && Data.IsCanOpenSceneBox((int)id);
    /// <summary>Any of it, on the way there.</summary>
    [Mark(EID_ADVENTURE)]
    internal static bool Any()
    {
        if (GameMgr.Player.FunctionOpen.CheckFunction(FunctionID.TheWorldOfAdventure)) Data.Learn();
        return Sweep() || Data.IsCanOpenSceneBox(all);
    }
}
