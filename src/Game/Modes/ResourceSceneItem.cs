namespace Velmora.Game;

/// <summary>A stage of one of the day's short fights: what it brings, what opens it and what spares the fight.</summary>
[Scripted]
public sealed class ResourceSceneItem
{
    const int rock = 2, cove = 3, bells = 8, sparks = 10, days = 3;

    readonly ConditionParam[] unlock = [], sweep = [];

    /// <param name="type">The mode's row in "challenge_game_info".</param>
    public ResourceSceneItem(int type, int sceneID)
    {
        SceneID = sceneID;
        if (type is rock or bells && DataTableMgr.Instance.GetGoldSceneTable(sceneID) is { } gold)
        {
            (Description, MaxGold, FightDungeonID, RecommendMight, ShowItems) =
                (gold.Description ?? "", gold.MaxGold, gold.FightSceneID, gold.Might, gold.Items);
            (unlock, sweep) = (Read(gold.SceneUnlockConditions), Read(gold.SceneQuicklyFightUnlockConditions));
        }
        if (type == cove && DataTableMgr.Instance.GetExperienceSceneTable(sceneID) is { } story)
        {
            (Description, MaxGold, FightDungeonID, RecommendMight, ShowItems) =
                (story.Description ?? "", story.MaxExperience, story.FightSceneID, story.Might, story.Items);
            (unlock, sweep) = (Read(story.SceneUnlockConditions), Read(story.SceneQuicklyFightUnlockConditions));
        }
    }

    /// <summary>A stage that brings something else each day.</summary>
    /// <param name="weekday">From Monday 1 to Sunday 7.</param>
    public ResourceSceneItem(int type, int sceneID, int weekday)
    {
        SceneID = sceneID;
        if (type != sparks || DataTableMgr.Instance.GetMagicClashSceneTable(sceneID) is not { } row) return;
        var day = Enumerable.Range(0, days).LastOrDefault(day => row.GetWeekdayByIndex(day)?.Contains(weekday) == true, days);
        (Description, FightDungeonID, RecommendMight, ShowItems) = (row.GetDescriptionByIndex(day) ?? "", row.GetFightSceneIDByIndex(day),
            row.GetMightByIndex(day), row.GetRewardByIndex(day) ?? []);
        (unlock, sweep) = (Read(row.GetSceneUnlockConditionsByIndex(day)), Read(row.GetSceneQuicklyFightUnlockConditionsByIndex(day)));
    }

    static ConditionParam[] Read(FunctionOpenTable.stUnlockCondition[]? conditions) =>
        Array.ConvertAll(conditions ?? [], condition => new ConditionParam
    {
        type = condition.param0, argument = condition.param1.ElementAtOrDefault(0),
        exArgument = condition.param0 == Conditions.StagePassed ? condition.param1.ElementAtOrDefault(1) : 0,
    });

    public int SceneID { get; }
    /// <summary>It has been won before.</summary>
    public bool IsPass { get; set; }
    /// <summary>The most that it brings: gulls or experience.</summary>
    public int MaxGold { get; }
    /// <summary>The battle that is fought.</summary>
    public int FightDungeonID { get; }
    public int RecommendMight { get; }
    public string Description { get; } = "";
    /// <summary>What the last check has found missing, or its last condition.</summary>
    public string UnLockConditionDes { get; private set; } = "";
    public ItemData[] ShowItems { get; set; } = [];

    /// <summary>Stages ask for nothing else; what isn't known keeps them closed.</summary>
    public bool CheckCondition(ConditionParam param) => param.type is Conditions.PlayerLevel or Conditions.Stars or Conditions.TowerFlags
        or Conditions.Vip or Conditions.ScenePassed or Conditions.StagePassed && Conditions.Met(param);

    public string GetDes(ConditionParam param)
    {
        var player = GameMgr.Player;
        return param.type switch
        {
            Conditions.PlayerLevel => $"LV{param.argument}",
            Conditions.Stars => player.SceneMgr.GetStar() + KeywordsMgr.T("NOTICE_STAR"),
            Conditions.TowerFlags => player.TowerMgr.FlageCount + KeywordsMgr.T(""),
            Conditions.Vip => KeywordsMgr.T("VIP{0}").Fill(param.argument),
            Conditions.ScenePassed when param.argument % 100 is >= 1 and <= 20 and var chapter =>
                KeywordsMgr.T("MSG_WORLDMAP_PASS_SCENE").Fill(KeywordsMgr.T($"MSG_NUMBER_{chapter}")),
            Conditions.StagePassed => KeywordsMgr.T("NOTICE_PASS") + new DungeonItem(param.argument, param.exArgument, true).Name,
            _ => "",
        };
    }

    public bool CheckUnLockCondition()
    {
        UnLockConditionDes = "";
        foreach (var condition in unlock)
        {
            UnLockConditionDes = KeywordsMgr.T("NOTICE_TEAM").Fill(GetDes(condition));
            if (!CheckCondition(condition)) return false;
        }
        return true;
    }

    /// <summary>One of the ways is enough.</summary>
    public bool CheckSweepCondition() => sweep.Length == 0 || sweep.Any(CheckCondition);
    public string GetSweepDes() => string.Join(KeywordsMgr.T("MSG_RESOURCE_OR"), sweep.Select(GetDes)) + KeywordsMgr.T("NOTICE_LOCK");
}
