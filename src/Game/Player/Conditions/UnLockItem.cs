using static Velmora.Game.Conditions;
using static Velmora.Tables.ConditionKind;

namespace Velmora.Game;

/// <summary>What it takes to enter the scenes of an element of the world map. Without any condition it stays closed.</summary>
[Scripted]
public sealed class UnLockItem
{
    public const int UnlockByLevel = 1, UnlockByStarCount = 2, UnlockByTask = 3, UnlockByTimeClockA = 4, UnlockByTimeClockB = 5,
        UnlockByTowerFlag = 6,
        UnlockByVIPLevel = 7, UnlockByActivity = 8, UnlockByLevelRange = 9, UnlockByPassScene = 12, UnlockByPassDungeon = 13,
        UnlockByGuildLevel = 14;

    public UnLockItem(int unlockId)
    {
        if (DataTableMgr.Instance.GetUnlockRequiredTable(unlockId) is { } row)
            (id, EnterCondition, UnLockCondition) = (unlockId, row.AccessArgument, row.UnlockCondition);
        Type = DataTableMgr.Instance.GetFunctionJumpTable(unlockId)?.ElementType ?? 0;
    }

    /// <summary>0 when no table states requirements.</summary>
    public int id { get; }
    public int Type { get; }
    public IReadOnlyList<ConditionParam> EnterCondition { get; } = [];
    public IReadOnlyList<ConditionParam> UnLockCondition { get; } = [];

    public bool CheckEnterCondition() => All(EnterCondition);
    public bool CheckUnLockCondition() => All(UnLockCondition);
    static bool All(IReadOnlyList<ConditionParam> conditions) => conditions.Count > 0 && conditions.All(CheckCondition);

    public static bool CheckCondition(ConditionParam param) =>
        param.type is PlayerLevel or Stars or TowerFlags or Vip or ScenePassed && Met(param);

    /// <summary>Mostly what the player has, not what is needed.</summary>
    public static string GetDes(ConditionParam param) => param.type switch
    {
        PlayerLevel => KeywordsMgr.T("LV{0}").Fill(param.argument),
        Stars => GameMgr.Player.SceneMgr.GetStar() + KeywordsMgr.T("NOTICE_STAR"),
        TowerFlags => GameMgr.Player.TowerMgr.FlageCount + KeywordsMgr.T(""),
        Vip => KeywordsMgr.T("VIP{0}").Fill(GameMgr.Player.VIPLv),
        ScenePassed => KeywordsMgr.T("MSG_WORLDMAP_PASS_SCENE").Fill(KeywordsMgr.T($"MSG_NUMBER_{param.argument % 100}")),
        _ => "",
    };
    public string GetEnterDes() => string.Join(",", EnterCondition.Select(GetDes)) + KeywordsMgr.T("NOTICE_LOCK");

    /// <summary>The sprite that stands for a kind of condition.</summary>
    public static Sprite? LoadSprite(int type) => type switch
    {
        TowerFlags => ResMgr.Instance.LoadSprite("ui/comm/skin", "Token_Tower"),
        Stars => ResMgr.Instance.LoadSprite("ui/comm/skin", "Star1_Dungeons"),
        _ => null,
    };
}
