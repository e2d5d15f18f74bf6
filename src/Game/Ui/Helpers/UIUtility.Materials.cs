/*
 * Changes how things already on a page or in a scene are drawn: greyness, shader values, layers,
 * order, sea and shadows. The grey methods end in one of two places, the Grey switch of a Picture
 * or the material value that the private Grey sets for a Board. Effects on a whole scene are found
 * by walking its roots and matching layers or names. Nothing is remembered here, so a look lasts
 * until another call sets it back. The calls act at once, except for the delayed layer change,
 * which runs as a routine on GameMgr.
 */
using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// Pictures know how to be grey by themselves, masked or not, so the many names for grey come down to one switch.
partial class UIUtility
{
    public static void FillGreyMaterial(Picture? img) { if (img is not null) img.Grey = true; }
    public static void FillGreyMaterial(Board? spriteRenderer) => Grey(spriteRenderer, true);
    public static void FillGreyMaterial(Node? parent, string? path, bool isGrey)
    {
        if (At<Picture>(parent, path) is { } picture) picture.Grey = isGrey;
    }
    public static void FillGreyMaterialWithMask(Board? spriteRenderer) => Grey(spriteRenderer, true);
    public static void FillGreyMaterialWithMask(Picture? img) => FillGreyMaterial(img);
    public static void LuaFillGreyMaterialWithMask(Picture? img) => FillGreyMaterial(img);
    public static void FillDefaultMaterial(Board? spriteRenderer) => Grey(spriteRenderer, false);
    public static void FillWorldMapDefaultMaterial(Board? spriteRenderer) => FillDefaultMaterial(spriteRenderer);
    public static void FillDefaultMaterial(Picture? img) { if (img is not null) img.Grey = false; }
    /// <summary>By the name of a built-in look: those with "Grey" in it are grey.</summary>
    public static void FillMaterial(Picture? img, string materialName)
    {
        // The match heeds case, and a name without "Grey" also turns an earlier grey off: "UIGrey"
        // gives true, "UIgrey" false.
        if (img is not null) img.Grey = materialName.Contains("Grey", StringComparison.Ordinal);
    }
    /// <summary>True shows the normal colours.</summary>
    public static void SetGreyMaterial(Picture? img, bool b) { if (img is not null) img.Grey = !b; }

    static void Grey(Renderer? renderer, bool grey) { if (renderer is not null) renderer.Material.Set("_UseGreyScale", grey ? 1f : 0); }

    /// <summary>Figures in the half light of a projection.</summary>
    public static void GetShader(Node? go)
    {
        foreach (var figure in go.IfAlive()?.Below<Figure>().ToArray() ?? [])
            figure.Material.Set("_Color", new Vector4(0.47f, 0.47f, 0.47f, 1));
    }

    public static void ChangeCityFloorRefPart(Node? go, float val)
    {
        // The value is written only where the material has such a property; other props stay as
        // they are.
        if (go.IfAlive()?.Get<Prop>()?.Material is { } material && material.Has("_refpartfrom1to0")) material.Set("_refpartfrom1to0", val);
    }

    public static void SetGameObjectLayer(Node? go, string layerName) => Common.SetGameObjectLayer(go.IfAlive(), layerName);
    public static void DelaySetGameObjectLayer(Node? go, string layerName) =>
        GameMgr.Instance.Run(DoDelaySetGameObjectLayer(go, layerName));
    public static IEnumerator DoDelaySetGameObjectLayer(Node? go, string layerName)
    {
        yield return Wait.Seconds(0.8f);
        // The node is checked here, after the wait, because SetGameObjectLayer asks IfAlive: one
        // destroyed within the 0.8 seconds is handed on as null.
        SetGameObjectLayer(go, layerName);
    }

    public static void SetGameGraphicQuality(int level)
    {
        // A level outside Low to High is ignored and the present one stays; it is not clamped.
        if (level is >= GameSettings.GraphicLevelLow and <= GameSettings.GraphicLevelHigh) GameSettings.Instance.GraphicLevel = level;
    }
    public static int GetGameGraphicQuality() => GameSettings.Instance.GraphicLevel;

    /// <summary>1 shows the sea.</summary>
    public static void SetOceanEnabled(int enabled)
    {
        foreach (var sea in World.Current.Scenes.Loaded.SelectMany(scene => scene.Roots)
            .SelectMany(root => root.Below<Sea>(inactive: true)).ToArray())
            if (sea.Node.Layer == Layers.Number("Water")) sea.Enabled = enabled == 1;
    }

    /// <summary>Gives a model the shader that the scene asks for, and its shadow.</summary>
    public static void SetSceneSettingShader(Node? t)
    {
        if (!t.IsAlive()) return;
        BattleConfig.Instance.SetObjectShadow(t);
        // Without a SceneSetting the model still gets its shadow and keeps its shader.
        SceneSetting.Instance?.SetConfigShader(t, skinOnly: false);
    }

    public static void SetParticleSortingOrder(Node? particle, int order)
    {
        foreach (var particles in particle.IfAlive()?.Below<Particles>(inactive: true) ?? []) particles.Order = order;
    }

    public static void SetCanvasSortingOrder(Node? go, int sortingOrder)
    {
        // Override is set along with the order, and a node without a Surface is left alone.
        if (go.IfAlive()?.Get<Surface>() is { } surface) (surface.Override, surface.SortOrder) = (true, sortingOrder);
    }

    /// <summary>Gives it a surface of its own; 0 changes nothing.</summary>
    public static void SetGameObjectCanvasOrder(Node? go, int sortingOrder)
    {
        if (sortingOrder == 0 || !go.IsAlive()) return;
        // This must come first, since SetCanvasSortingOrder passes over a node that has no
        // Surface.
        go.Need<Surface>();
        SetCanvasSortingOrder(go, sortingOrder);
    }

    /// <summary>Replaces the one strong light of a scene and its shadows by those that are projected.</summary>
    public static void SetShadownLightByQuality(string? sceneName)
    {
        var scenes = World.Current.Scenes;
        // An empty name means all loaded scenes; a name that is not found gives an empty list, so
        // nothing changes.
        foreach (var scene in string.IsNullOrEmpty(sceneName) ? scenes.Loaded : scenes.Find(sceneName) is { } one ? [one] : [])
        {
            if (scene.Roots.FirstOrDefault(root => root.Name == "RealTimeLight") is { } light) light.Active = false;
            // Shadow roots match by the start of their name, so "realtime_shadow_2" goes off too,
            // while "shadow_collider" must match in full.
            foreach (var root in scene.Roots.ToArray())
                if (root.Name.StartsWith("realtime_shadow", StringComparison.Ordinal)) root.Active = false;
                else if (root.Name == "shadow_collider") root.Active = true;
        }
    }
}
