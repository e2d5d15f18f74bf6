namespace Velmora.Game;

partial class SceneData
{
    public GoldResourceSceneData GoldResourceScene => field ??= new();
    public ExpResourceSceneData ExpResourceScene => field ??= new();
}

/// <summary>Gull Rock: gulls for the share of the boss that the team takes.</summary>
[Scripted]
public sealed partial class GoldResourceSceneData() : DayFights(new(SceneData.SCENE_TYPE_RESOURCE_GOLD, 30002, 2, "gold_scene_",
    EID_RESOURCE_GOLD_GET_FINISH_COUNT, EID_RESOURCE_GOLD_GET_INFO, Gold: true), 1, 2, 3, 4, 5, 6, 7, 8)
{
}

/// <summary>Story Cove: tales for the heroes.</summary>
[Scripted]
public sealed partial class ExpResourceSceneData() : DayFights(new(SceneData.SCENE_TYPE_RESOURCE_EXP, 30001, 3, "experience_scene_",
    EID_RESOURCE_EXP_GET_FINISH_COUNT, EID_RESOURCE_EXP_GET_INFO, Gold: false), 1, 2, 3, 4, 5, 6, 7, 8)
{
}
