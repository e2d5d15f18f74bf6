using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class UIUtility
{
    public static void AddLoopScrollRectValueChangeEvent(CellList? scroll, Action<LuaTable, Vector2> func, LuaTable table) =>
        scroll?.Changed.Add(place => func(table, place));

    public static Button? AddButtonListenerByPath(Node? top, string? path, Action call, bool reset)
    {
        if (At<Button>(top, path) is not { } button) return null;
        if (reset) button.Clicked.Clear();
        button.Clicked.Add(call);
        EventMgr.Raise(EID_UI_CLICKEVENT, button.Node.Name);
        return button;
    }

    public static LongPressButton? AddButtonLongPressListenerByPath(Node? top, string? path, Action call, bool reset)
    {
        if (At<LongPressButton>(top, path) is not { } button) return null;
        if (reset) button.onLongPress.Clear();
        button.onLongPress.Add(call);
        return button;
    }

    /// <summary>Turns any object into a button.</summary>
    public static void SetGameObjectButton(Node? go, Action? call)
    {
        if (call is not null && go.IsAlive()) go.Need<Button>().Clicked.Set(call);
    }

    public static void SetGameObjectButton(Node? go) => go.IfAlive()?.Need<Button>().Clicked.Clear();

    public static void SetGameObjectChildButtonStatus(Node? go, bool isEnable)
    {
        foreach (var button in go.IfAlive()?.Below<Button>().ToArray() ?? []) button.Enabled = isEnable;
    }

    public static void SetGameObjectGraphicRaycaster(Node? go) => go.IfAlive()?.Need<GraphicRaycaster>();

    public static Motion? GetAnimationClip(Animator? anim, string name) =>
        anim.IfAlive()?.Controller?.States.FirstOrDefault(state => state.Motion?.Name == name)?.Motion;

    public static void FillGreyMaterialInMask2D(Picture? img) => FillGreyMaterial(img);
    public static void FillDefaultMaterialWithMask(Picture? img) => FillDefaultMaterial(img);

    /// <summary>These looks only differ in what they let through, which every picture tells by itself.</summary>
    public static void FillDefaultAlphaMat(Picture? img, string MatName) => FillDefaultMaterial(img);

    public static void CameraAddMask(Camera cam, string maskName) => cam.Mask |= Layers.Mask(maskName);
    public static void CameraRemoveMask(Camera cam, string maskName) => cam.Mask &= ~Layers.Mask(maskName);
    public static void UpdateCameraBlur(Node? camera, float blur) => camera.IfAlive()?.Get<Camera>()?.Blur = blur;
    public static void ChangeOldFaceLook(Node? host, int index) => ChangeFaceLookType(host, index, 0);
    public static string GetIconPackageName(int itemId, int itemType) => Looks.IconPackage(itemId, itemType);

    public static void FillDungeonIcon(int id, Picture? icon)
    {
        if (Tables.GetItemTable(id)?.Resource is { } name) Looks.Put(icon, Looks.Heroes, name, null);
    }

    public static void FillBattleFrame(VirtualItem? item, Picture? imgFrame) => Looks.Frame(imgFrame, item);
    public static void FillEquipFrame(Node? parent, string? path, EquipItemNew? equip) => Looks.Frame(At<Picture>(parent, path), equip);
    public static void FillHeroFrame(int quality, Picture? img) => Looks.HeroFrame(img, quality);

    public static void FillCircleFrame(VirtualItem? item, Picture? imgFrame)
    {
        if (item is not null) Looks.Put(imgFrame, Looks.Frames, item switch
        {
            { ID: >= 9001 and <= 9999 or >= 19001 and <= 19999 } =>
                $"BorderFrame_Circle{PlayerActorUtil.GetQualityRank(item.Quality) - 1}",
            { Type: (int)EItemType.GEM } => item.Quality < 5 ? "FrameCircle01" : "FrameCircle02",
            _ => $"BorderFrame_Circle{item.Quality - 1}",
        });
    }

    public static void FillIconGreyMaterial(Picture? img, Node? trans, float radius = 0) => FillGreyMaterial(img);
    public static void FillGemName(GemItem? gem, Label? lblName) { if (gem is not null) Write(lblName, Quality.Coloured(gem)); }

    public static void FillEquipName(Label? lbl, EquipItemNew? equip)
    {
        if (equip is null) return;
        var (name, quality) = (equip.Name, equip.Quality);
        if (equip.BreakthroughLevel > 0)
            (name, quality) = (KeywordsMgr.T("MSG_EQUIP_BREAKTHROUTH_LEVEL").Fill(equip.BreakthroughLevel) + name, quality + 1);
        if (equip.EquipRefineCount > 0) name += $"+{equip.EquipRefineCount}";
        Write(lbl, ColorInfo.QualityString(name, quality));
    }

    public static string FormatEquipAttribute(string attributeName, int whiteNum, int greenNum, string suffix) =>
        greenNum == 0 ? $"{attributeName}+{whiteNum}{suffix}"
            : $"{attributeName}+{whiteNum} {FontColorInfo.Coloured($"+{greenNum}", FontColorInfo.Green)}{suffix}";

    /// <summary>How much of it the player has.</summary>
    public static void FillItemCount(VirtualItem? item, Label? lbl)
    {
        if (item is not null) Write(lbl, (item.Type, item.ID) switch
        {
            ((int)EItemType.BASE, (int)EItemID.GOLD) => Player.ShowGold,
            ((int)EItemType.BASE, (int)EItemID.DIAMOND) => Player.ShowCredit,
            _ => $"{Player.GetItemCount(item.ID, item.Type)}",
        });
    }

    /// <summary>Gives a page that a script has built a surface of its own below the root of all pages.</summary>
    public static void InitPage(Node? page)
    {
        if (!page.IsAlive()) return;
        var around = new Node("UI" + page.Name, Pages.UIRoot) { Layer = Math.Max(0, Layers.Number("UI")) };
        around.NeedBox().Size = Pages.UIRoot.NeedBox().Size;
        around.Add<Surface>();
        around.Add<GraphicRaycaster>();
        around.Add<Group>();
        page.SetParent(around, keepWorld: false);
        page.LocalScale = System.Numerics.Vector3.One;
        if (page.NeedBox() is { AnchorMin: { X: 0, Y: 0 }, AnchorMax: { X: 1, Y: 1 } } box) box.Fill();
    }

    public static Button[]? GetAllButtonsOnCurrentPage(bool includeInactive) => Pages.CurrentPage?.GetAllButtons(includeInactive);
    public static Toggle[]? GetAllTogglesOnCurrentPage(bool includeInactive) => Pages.CurrentPage?.GetAllToggles(includeInactive);
    public static Button[]? GetAllButtonsOnCurrentScene(bool includeInactive) => Pages.CurrentScreen?.GetAllButtons(includeInactive);
    public static Toggle[]? GetAllTogglesOnCurrentScene(bool includeInactive) => Pages.CurrentScreen?.GetAllToggles(includeInactive);
    public static bool IsPageAnimationOnCurrentPage() => Pages.CurrentPage is { IsPageAnimation: true };
    public static void HideCurrentScreen() => Pages.CurrentScreen?.Hide();
    public static void LoginPlatform(int platform) => LoginParams.PLATFORM = (LOGIN_ENDPOINT_TYPE)platform;

    /// <summary>
    /// The stages among the ways to an item, from a text such as "1:2:3,1:2:4": kind, scene and stage. Kinds above 99 are no stages.
    /// </summary>
    public static bool PathfindingParse(string? itemLocation, out DungeonItem[]? dungeonInfo)
    {
        dungeonInfo = string.IsNullOrEmpty(itemLocation) ? null
            : [.. itemLocation.Split(',').Select(way => Array.ConvertAll(way.Split(':'), int.Parse)).Where(way => way[0] <= 99)
                .Select(way => CreateDungeonItem(way[1], way[2]))];
        return dungeonInfo is not null;
    }

    public static void FillSceneTitle(int dungeonID, Picture? img) => Looks.Put(img, "res/atlas_arenaatlas", $"Chapter_{dungeonID % 100}");
    public static void CleanLayoutComponent(Node? trans, int depth) => SetLayouts(trans, depth, false);
    public static void ResetLayoutComponent(Node? trans, int depth) => SetLayouts(trans, depth, true);

    static void SetLayouts(Node? node, int depth, bool on)
    {
        for (; node is not null && depth > 0; node = node.Parent, depth--)
            foreach (var component in node.Components) if (component is Layout or LayoutItem) component.Enabled = on;
    }

    /// <summary>Where a widget lies in the view of a camera, from 0 to 1 from the lower left.</summary>
    public static Rect ConvertRectTransformRectToViewRect(Camera camera, Node rt)
    {
        var rect = rt.NeedBox().Rect;
        var (low, high) = (camera.ToViewport(rt.ToWorld(new(rect.X, rect.Y, 0))),
            camera.ToViewport(rt.ToWorld(new(rect.Right, rect.Top, 0))));
        return new(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }

    public static void FillFellowMainAttributeText(PlayerActor? fellow, Label? lbl)
    {
        if (fellow is not null)
            Write(lbl, KeywordsMgr.T($"MAIN_ATTR_{(Attribute(fellow.MainAttributeType) is { Length: > 0 } name ? name : "POWER")}_DES"));
    }

    public static void FillMainCampShortText(int camp, Label? text) => Write(text, KeywordsMgr.T(Camp(camp, "MAIN_CAMP_ALL")));

    /// <summary>One star of a row whose stars are numbered from some number on.</summary>
    public static void FillNewStar(Node? starGo, int starNum, int index, int from) =>
        Looks.Stars([.. new Node?[Math.Max(0, index - from)], starGo], starNum, "ui/fellowstar", "Fellow_star0");

    public static Sprite? LoadSkillSprite(string assetName) => LoadSprite("ui/comm/skilllib", assetName);

    public static void FillCabinFrame(AdjutantCabinItem? cabin, Picture? imgFrame)
    {
        if (cabin is not null) Looks.Put(imgFrame, cabins, cabin.FrameName);
    }

    /// <summary>Shows what has grown, one line after another.</summary>
    public static void ShowAttrUpData() => Pages.Run(ShowAttrUpDataCor());

    public static IEnumerator ShowAttrUpDataCor()
    {
        while (gains.TryDequeue(out var text))
        {
            Pages.MessagePopUp(text);
            yield return Wait.Seconds(0.2f);
        }
    }

    public static void FillBattleFellow(PlayerActor fellow, int status, Picture? imgIcon, Picture? imgFrame, Node?[]? star) =>
        FillFellow(fellow, imgIcon, imgFrame, star, null);

    /// <summary>The card of a hero from a list of fame or of another captain.</summary>
    public static void FillFellowSkin(HeroLook? hero, Node? fellowGo, bool isHave, bool isShowFragment)
    {
        if (hero is not null) HeroCard.Fill(fellowGo, hero, isHave, piece: isShowFragment);
    }

    public static void FillFellowSkinForEnemy(PlayerActor? player, Node? fellowGo, bool isShowLevel)
    {
        if (player is null) return;
        HeroCard.Fill(fellowGo, player);
        if (!isShowLevel) FillText(fellowGo, "Level", "");
    }

    public static void FillFellowSkinForEnemy(int playerNpcId, Node? fellowGo, bool isShowLevel)
    {
        if (Tables.GetNpcTable(playerNpcId) is { NpcId: var hero } npc)
            HeroCard.Fill(fellowGo, HeroLook.Of(hero, npc.Quality, PlayerActorUtil.GetRoleStar(hero), 0));
    }

    public static Sprite? LoadChatFace(string? faceName) => LoadSprite("ui/comm/skin", faceName);
}

static partial class UIUtility
{
    public static T? GetComponentByPath<T>(Node? top, string? path, bool create) where T : Component, new() =>
        create ? At(top, path)?.Need<T>() : At<T>(top, path);

    public static Node? FindGo(Node? top, string path) => top.IfAlive()?.Find(path);

    public static void SetImageColor(Node? top, string? path, Colour color)
    {
        if (At<Picture>(top, path) is { } picture) picture.Colour = color;
    }

    public static void EnableComponent(Node? host, string? name, bool isEnabled)
    {
        if (!string.IsNullOrEmpty(name) && host.IfAlive()?.Get(name) is { } component) component.Enabled = isEnabled;
    }

    public static void ColliderEnabled(Node? go, bool enabled)
    {
        if (go.IfAlive()?.Get<Collider>() is { } collider) collider.Enabled = enabled;
    }
}
