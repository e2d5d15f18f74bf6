using System.Text.RegularExpressions;
using static Velmora.Game.Conditions;
using static Velmora.Tables.ConditionKind;

namespace Velmora.Game;

/// <summary>A function of the game that opens step by step: the shop, the arena, the guild. Once open, it stays open.</summary>
[Scripted]
public sealed class FunctionItem
{
    readonly ConditionParam[] showTip = [];
    readonly string tip = "";

    public FunctionItem(int id)
    {
        ID = id;
        if (id == 0) return;
        if (DataTableMgr.Instance.GetFunctionOpenTable(id) is not { } row) { Log.e("功能开启：{0}不存在", id); return; }
        UnLockCondition = ConditionParam.Of(row.UnlockRequirements);
        showTip = ConditionParam.Of(row.conditions);
        Name = row.Description ?? "";
        IconName = row.icon ?? "";
        TextImgName = row.iconTxt ?? "";
        tip = row.tips ?? "";
    }

    public int ID { get; }
    public string Name { get; } = "";
    public string IconName { get; } = "";
    public string TextImgName { get; set; } = "";
    public IReadOnlyList<ConditionParam> UnLockCondition { get; } = [];
    public bool Completed { get; set; }

    public string Tip
    {
        get
        {
            try { return Regex.Unescape(tip); }
            // What only looks like an escape is meant as it stands.
            catch (ArgumentException) { return tip; }
        }
    }

    /// <summary>The kinds by which functions are unlocked; a function with another one stays closed.</summary>
    public static bool CheckCondition(ConditionParam param) => param.type is PlayerLevel or Vip or StagePassed or GuildLevel && Met(param);

    public bool UnLocked() => Completed |= UnLockCondition.All(CheckCondition);
    /// <summary>The function is still closed and may be announced.</summary>
    public bool NeedShowTip() => !Completed && showTip.Length > 0 && showTip.All(CheckCondition) && !UnLockCondition.All(CheckCondition);

    public static string GetDes(ConditionParam param)
    {
        switch (param.type)
        {
            case PlayerLevel: return KeywordsMgr.T("LV{0}").Fill(param.argument);
            case Vip: return KeywordsMgr.T("VIP{0}").Fill(param.argument);
            case GuildLevel: return KeywordsMgr.T("MSG_GUILD_LEVEL").Fill(param.argument);
            case StagePassed:
                var stage = new DungeonItem(param.argument, param.exArgument, true);
                return KeywordsMgr.T("NOTICE_PASS")
                    + KeywordsMgr.T(stage.Type == 1 ? "SCENE_TYPE_COMMON" : "SCENE_TYPE_ELITE") + stage.Name;
            default: return "";
        }
    }

    /// <summary>What is still missing, for a message.</summary>
    public string UnLockDes() =>
        UnLockCondition.Count == 0 ? "" : string.Join(",", UnLockCondition.Select(GetDes)) + KeywordsMgr.T("NOTICE_LOCK");
    /// <summary>The first thing that is missing.</summary>
    public string UnLockShortDes() => UnLockCondition.Count == 0 ? ""
        : GetDes(UnLockCondition.FirstOrDefault(need => !CheckCondition(need)) ?? UnLockCondition[0]) + KeywordsMgr.T("NOTICE_LOCK");
    public string UnLockShortDesWithFun() =>
        UnLockShortDes() is { Length: > 0 } missing ? KeywordsMgr.T("{0}：{1}").Fill(Name, missing) : "";

    public void FillIcon(Picture image) => Fill(image, IconName);
    public void FillTextImg(Picture image) => Fill(image, TextImgName);
    static void Fill(Picture image, string name)
    {
        if (ResMgr.Instance.LoadSprite("res/atlas_maincity", name) is { } sprite) image.Sprite = sprite;
        else Log.w("fill function img failed ");
    }
}
