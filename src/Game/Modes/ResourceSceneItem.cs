namespace Velmora.Game;

/// <summary>A stage of one of the day's short fights: what it brings, what opens it and what spares the fight.</summary>
[Scripted]
public sealed class ResourceSceneItem
{
    const int rock = 2, cove = 3, bells = 8, sparks = 10;

    readonly ConditionParam[] unlock = [], sweep = [];

    /// <param name="type">The mode's row in "challenge_game_info".</param>
    public ResourceSceneItem(int type, int sceneID)
    {
        SceneID = sceneID;
        if (type is rock or bells && DataTableMgr.Instance.GetGoldSceneTable(sceneID) is { } gold)
        {
            (Description, MaxGold, FightDungeonID, RecommendMight, ShowItems) =
                (gold.Description ?? "", gold.MaxGold, gold.FightSceneID, gold.Might, gold.Items);
            (unlock, sweep) = (ConditionParam.Of(gold.SceneUnlockConditions), ConditionParam.Of(gold.SceneQuicklyFightUnlockConditions));
        }
        if (type == cove && DataTableMgr.Instance.GetExperienceSceneTable(sceneID) is { } story)
        {
            (Description, MaxGold, FightDungeonID, RecommendMight, ShowItems) =
                (story.Description ?? "", story.MaxExperience, story.FightSceneID, story.Might, story.Items);
            (unlock, sweep) = (ConditionParam.Of(story.SceneUnlockConditions), ConditionParam.Of(story.SceneQuicklyFightUnlockConditions));
        }
    }

    /// <summary>A stage that brings something else each day.</summary>
    /// <param name="weekday">From Monday 1 to Sunday 7.</param>
    public ResourceSceneItem(int type, int sceneID, int weekday)
    {
        SceneID = sceneID;
        if (type != sparks || DataTableMgr.Instance.GetMagicClashSceneTable(sceneID) is not { MagicClashList.Length: > 0 } row) return;
        var today = row.Of(weekday);
        (Description, FightDungeonID, RecommendMight, ShowItems) =
            (today.Description ?? "", today.FightSceneID, today.Might, today.Items);
        (unlock, sweep) = (ConditionParam.Of(today.SceneUnlockConditions), ConditionParam.Of(today.SceneQuicklyFightUnlockConditions));
    }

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
    public bool CheckCondition(ConditionParam param) => param.type is ConditionKind.PlayerLevel or ConditionKind.Stars
        or ConditionKind.TowerFlags or ConditionKind.Vip or ConditionKind.ScenePassed or ConditionKind.StagePassed
        && Conditions.Met(param);

    public string GetDes(ConditionParam param)
    {
        var player = GameMgr.Player;
        return param.type switch
        {
            ConditionKind.PlayerLevel => KeywordsMgr.T("LV{0}").Fill(param.argument),
            ConditionKind.Stars => player.SceneMgr.GetStar() + KeywordsMgr.T("NOTICE_STAR"),
            ConditionKind.TowerFlags => player.TowerMgr.FlageCount + KeywordsMgr.T(""),
            ConditionKind.Vip => KeywordsMgr.T("VIP{0}").Fill(param.argument),
            ConditionKind.ScenePassed when param.argument % 100 is >= 1 and <= 20 and var chapter =>
                KeywordsMgr.T("MSG_WORLDMAP_PASS_SCENE").Fill(KeywordsMgr.T($"MSG_NUMBER_{chapter}")),
            ConditionKind.StagePassed => KeywordsMgr.T("NOTICE_PASS") + new DungeonItem(param.argument, param.exArgument, true).Name,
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
