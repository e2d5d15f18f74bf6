using System.Collections;

namespace Velmora.Game;

// What a hero is, as icons and texts. Numbers that nobody knows look like the last kind of their table.
partial class UIUtility
{
    static string Attribute(int type) => type switch { 1 => "POWER", 2 => "AGILITY", 3 => "INTELLIGENCE", _ => "" };
    static string Camp(int camp, string other = "MAIN_CAMP_SELVANE") => camp switch
    {
        1 => "MAIN_CAMP_SELVANE",
        2 => "MAIN_CAMP_NAVY",
        3 => "MAIN_CAMP_SEA_MONSTER",
        4 => "MAIN_CAMP_OTHER",
        _ => other,
    };

    public static string GetQualityName(string name, int quality) =>
        Quality.Coloured(name + PlayerActorUtil.GetQualityNameTail(quality), PlayerActorUtil.GetQualityRank(quality));
    public static void FillFellowName(PlayerActor? fellow, Label? lblName)
    {
        if (fellow is not null) Write(lblName, GetQualityName(fellow.Name, fellow.Quality));
    }

    // Marks tell how good a hero or a ship is.
    public static void FillFellowMark(PlayerActor? fellow, Picture? imgIcon)
    {
        if (fellow is null || imgIcon is null) Log.e("error data"); else FillShipMark(fellow.RoleMarkStr, imgIcon);
    }
    public static void FillFellowMark(string? spriteName, Picture? imgIcon)
    {
        if (!string.IsNullOrEmpty(spriteName)) Looks.Put(imgIcon, Looks.Common, spriteName, "Fellow_A");
    }
    public static void FillFellowMark(int fellowID, Picture? imgIcon)
    {
        if (Tables.GetRoleTable(fellowID) is { } role) FillFellowMarkWithFellowABS(role.FellowABS, imgIcon);
    }
    public static void FillFellowMarkWithFellowABS(int fellowABS, Picture? imgIcon) =>
        Looks.Put(imgIcon, Looks.Common, "Fellow_" + PlayerActorUtil.GetMark(fellowABS), null);
    public static void FillShipMark(string shipMark, Picture? imgIcon) => FillFellowMark("Fellow_" + shipMark, imgIcon);
    public static void FillGetFellowSABByFellow(Picture? img, PlayerActor? fellow)
    {
        if (fellow is not null) Looks.Put(img, "res/atlas_gethero", "Icon_" + fellow.RoleMarkStr, null);
    }
    public static void FillFellowAbilityLevelIcon(string level, Picture? img) => Looks.Put(img, Looks.Common, "icon_hero_" + level, null);

    public static void FillFellowMainAttributeIcon(PlayerActor? fellow, Picture? imgIcon)
    {
        if (fellow is null || imgIcon is null) Log.e("error data"); else FillFellowMainAttributeIcon(fellow.MainAttributeType, imgIcon);
    }
    public static void FillFellowMainAttributeIcon(int type, Picture? imgIcon) =>
        Looks.Put(imgIcon, Looks.Common, type switch { 1 => "Kind_Power", 2 => "Kind_Agility", _ => "Kind_Brains" });
    public static string MainAttr2Text(int mainAttrType) =>
        Attribute(mainAttrType) is { Length: > 0 } name ? KeywordsMgr.T("MAIN_ATTR_" + name) : "";
    public static string GetMainAttrText(PlayerActor actor) => MainAttr2Text(actor.MainAttributeType);
    public static string GetMainAttrText(int id) => MainAttr2Text(PlayerActorUtil.GetRoleMainAttrType(id));

    public static void FillFellowMainType(PlayerActor? actor, Picture? icon)
    {
        if (actor is not null) Looks.Kind(icon, actor.CharacterType);
    }
    public static void FillFellowMainType(int CharacterType, Picture? icon) => Looks.Kind(icon, CharacterType);
    public static void FillFellowMainTypeText(PlayerActor? actor, Label? lbl)
    {
        if (actor is not null) FillFellowMainTypeText(actor.CharacterType, lbl);
    }
    public static void FillFellowMainTypeText(int characterType, Label? lbl) =>
        Write(lbl, KeywordsMgr.T("MAIN_TYPE_"
            + characterType switch { 0 => "DAMAGE", 1 => "DEFENCE", 2 => "TREATMENT", 4 => "MAGIC_DAMAGE", _ => "ASSIST" }));

    public static void FillFellowMainCamp(PlayerActor? actor, Picture? icon)
    {
        if (actor is not null) FillMainCampImg(actor.FellowCampID, icon);
    }
    // The pictures are numbered in another order than the camps.
    public static void FillMainCampImg(int campKind, Picture? icon) =>
        Looks.Put(icon, Looks.Common, "Fellow_HeroKind" + campKind switch { 2 => 2, 3 => 1, 4 => 3, _ => 0 });
    public static void FillFellowMainCampText(PlayerActor? actor, Label? text)
    {
        if (actor is not null) Write(text, KeywordsMgr.T(Camp(actor.FellowCampID)));
    }
    public static void FillFellowMainCampTextWithColor(PlayerActor? actor, Label? text)
    {
        if (actor is not null) Write(text, FontColorInfo.Coloured(KeywordsMgr.T(Camp(actor.FellowCampID)), actor.FellowCampID switch
        {
            2 => ColorInfo.trainingNavy, 3 => ColorInfo.trainingSeaMonster, 4 => ColorInfo.trainingSavage, _ => ColorInfo.trainingPirate,
        }));
    }
    public static void FillMainCampText(int campKind, Label? text) =>
        Write(text, KeywordsMgr.T($"EXPEDITION_SHIP_CAMP_{Camp(campKind)["MAIN_CAMP_".Length..]}"));

    public static void FillFellowPosition(PlayerActor? actor, Picture? img)
    {
        if (actor is null || img is null)
            Log.e("null actor or image");
        else Looks.Put(img, Looks.Common, $"Fellow_Position{(int)actor.PositionRule - 1}");
    }
    public static void FillFellowPositionText(PlayerActor? actor, Label? lbl)
    {
        if (actor is null || lbl is null) Log.e("null actor or text");
        else if ((int)actor.PositionRule is > 0 and < 4 and var place)
            Write(lbl, KeywordsMgr.T("MSG_PLAYERACTOR_POSITION_" + place switch { 1 => "FRONT", 2 => "MIDDLE", _ => "BACK" }));
    }

    public static void FillFellowStar(int starNum, Node?[] star) => Looks.Stars(star, starNum);

    public static void FillSkill(BaseSkill? skill, Picture? imgIcon)
    {
        if (skill is null) return;
        Looks.Put(imgIcon, "ui/comm/skilllib", skill.SkillDataInfo.skillIcon);
        imgIcon.IfAlive()?.Node.Get<TipsEvent>()?.skill = skill;
    }
    internal static string SkillLevel(BaseSkill skill) => skill.Level < 1 ? KeywordsMgr.T("NOTICE_LOCK_INFO") : $"Lv.{skill.Level}";
    /// <summary>One of the four skills that pages show of a hero.</summary>
    public static BaseSkill? SkillAt(PlayerActor? actor, int index) => index switch
    {
        0 => actor?.UltraSkill,
        1 => actor?.AdvanceSkill,
        2 => actor?.AutoSkill03,
        3 => actor?.AutoSkill04,
        _ => null,
    };
    public static void FillPlayerSkillInfo(PlayerActor? actor, int index, Node? itemGo)
    {
        if (actor is null || !itemGo.IsAlive()) return;
        var skill = SkillAt(actor, index);
        itemGo.Active = skill is not null;
        if (skill is null) return;
        FillText(itemGo, "Name", skill.SkillName);
        FillSkill(skill, itemGo.Find<Picture>("ImgSkill"));
    }
    public static void FillTarget(Label? lbl, SkillData? skill)
    {
        if (lbl is null) Log.e("null text");
        else if (skill is null) Log.e("null skill");
        else Write(lbl, KeywordsMgr.T(skill.maxTargetNumber == 1 ? "MSG_PLAYERACTOR_TARGET_SINGLE" : "MSG_PLAYERACTOR_TARGET_SOME"));
    }

    /// <summary>What a hero says stands in angle brackets within the description.</summary>
    public static void FillFellowDescription(string desc, Label? lblDescription, Label? lblQuotation)
    {
        var (from, to) = (desc.IndexOf('<'), desc.LastIndexOf('>'));
        var quotation = from >= 0 && to > from ? desc[(from + 1)..to] : "";
        Write(lblQuotation, quotation);
        // With half of a pair nobody knows where it would end.
        Write(lblDescription, from < 0 != to < 0 ? "" : quotation.Length > 0 ? desc.Replace($"<{quotation}>", "") : desc);
    }
    public static void FillFellowDescription(int id, Label? lblDescription, Label? lblQuotation) =>
        FillFellowDescription(PlayerActorUtil.GetRoleDescription(id), lblDescription, lblQuotation);
    public static void FillGetFellowScrollPaintByFellow(Picture? img, PlayerActor? fellow)
    {
        if (fellow is not null) Looks.Put(img, "res/heropaint", $"role-{fellow.ID}");
    }
    public static Sprite? LoadRoleHalfBody(int roleid) =>
        Tables.GetRoleTable(roleid) is { } role ? LoadSprite("res/heropaint", $"role-{role.ActorType}") : null;

    const string cabins = "res/atlas_adjutant";
    public static void FillCabinBg(AdjutantCabinItem? cabin, Picture? imgFrame)
    {
        if (cabin is not null) Looks.Put(imgFrame, cabins, $"Cabin_border_item_0_{cabin.CabinID}");
    }
    public static void FillCabinItem(AdjutantCabinItem? cabin, Picture? imgFrame)
    {
        if (cabin is not null) Looks.Put(imgFrame, cabins, $"Cabin_border_jns_{cabin.CabinID}_{cabin.Quailty}");
    }
    public static void FillCabinName(AdjutantCabinItem? cabin, Label? lblName)
    {
        if (cabin is not null) Write(lblName, Quality.Coloured(cabin.Name + cabin.LevelName, cabin.Quailty));
    }

    static readonly Queue<string> gains = [];
    /// <summary>What has grown, by attribute. The texts wait until they are shown.</summary>
    public static Dictionary<int, float> AttrUpData
    {
        set { foreach (var (attribute, by) in value) gains.Enqueue($"{PlayerActorUtil.GetAttrName(attribute)}+{(int)by}"); }
    }

    // Slots: an icon, a frame, a row of stars and a level, wherever a page has them.
    public static void FillFellow(PlayerActor? fellow, Picture? imgIcon, Picture? imgFrame, Node?[]? star, Label? lblLv)
    {
        Looks.Stars(star ?? [], fellow?.Star ?? 0);
        lblLv.IfAlive()?.Node.Parent?.Active = fellow is not null;
        if (fellow is null) { FillEmpty(imgFrame); return; }
        Looks.Icon(imgIcon, fellow);
        Looks.Frame(imgFrame, fellow);
        Write(lblLv, $"{fellow.Level}");
    }
    public static void FillFellow(int fellowID, int quality, int starNum, int level, Picture? imgIcon, Picture? imgFrame,
        Node?[]? star, Label? lblLv)
    {
        Looks.Icon(imgIcon, fellowID);
        FillFrameByQuality(quality, imgFrame);
        Looks.Stars(star ?? [], starNum);
        Write(lblLv, $"{level}");
        lblLv.IfAlive()?.Node.Parent?.Active = true;
    }

    public static void FillFellowSkin(PlayerActor? player, Node? fellowGo, bool isHave, bool isShowFragment, int showFlag)
    {
        if (player is not null) HeroCard.Fill(fellowGo, player, isHave, showFlag, piece: isShowFragment);
    }
}
