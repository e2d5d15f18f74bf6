using System.Collections;
using System.Numerics;

namespace Velmora.Game;

/// <summary>Shows, hides and times the effects of pages. An effect for a page at order N lies at N + 1.</summary>
[Scripted]
public sealed partial class EffectUtility
{
    static EffectUtility? mInstance;
    public static EffectUtility Instance => mInstance ??= new();
    public static void Dispose() => mInstance = null;

    // Frames of these types glow by the quality of the item.
    static readonly EItemType[] glowing = [EItemType.CONSUMABLE, EItemType.EQUIP, EItemType.EQUIP_UP_MATERAIL,
        EItemType.EQUIP_CONBINE_SCROLL,
        EItemType.GEM_QUALITY_UP_MATERIAL, EItemType.GEM_FRAGMENT, EItemType.SHIP_UP_FRAGMENT, EItemType.BADGE_ITEM,
        EItemType.BADGE_ENCHANT_ITEM];

    readonly Dictionary<string, string> sounds = [];
    readonly OneAtATime shown = new();

    EffectUtility()
    {
        if (GameMgr.Instance.IfAlive()?.LuaMgr is not { } lua) return;
        if (lua.Stated<Dictionary<string, string>>("common/EffectSound", "EffectSound") is { } table)
            sounds = table;
        else Log.e("null effectsound config");
    }

    /// <summary>Orders everything that draws in an effect, and switches its particles on; whether it is seen is up to its root.</summary>
    public void SetEffectSortingOrder(Node? effect, int order, int delta)
    {
        if (!effect.IsAlive()) return;
        foreach (var renderer in effect.Below<Renderer>(inactive: true).ToArray())
        {
            renderer.Order = order + delta;
            if (renderer is Particles && renderer.Node != effect) renderer.Node.Active = true;
        }
    }

    /// <summary>An effect that is there already, or one that the page lists.</summary>
    public Node? ShowEffectNewSync(Node? parentGO, UIEffectCfg? effectCfg, string effectName, int sortingOrder, bool isShow)
    {
        if (!parentGO.IsAlive() || effectName.Length == 0) return null;
        var effect = parentGO.Find(effectName);
        if (effect is not null) SetEffectSortingOrder(effect, sortingOrder, 1);
        // Hiding one that isn't in memory must not bring it to light later.
        else effect = isShow ? effectCfg?.ShowEffect(effectName, parentGO, sortingOrder)
            : effectCfg?.CreateEffect(effectName, parentGO, sortingOrder);
        if (effect is not null) effect.Active = isShow;
        return effect;
    }

    /// <summary>For effects of two parts, one just above the page and one above what covers it.</summary>
    public void ShowEffectForDiffLayer(Node? parent, string? path, int sortingOrder, bool isShow)
    {
        if (UIUtility.SetVisible(parent, path, isShow)?.Children is not [var first, ..]) return;
        SetParticleRendererOrderInLayer(first, sortingOrder + 1);
        if (first.Children is [var second, ..]) SetParticleRendererOrderInLayer(second, sortingOrder + 3);
    }
    public void SetParticleRendererOrderInLayer(Node trans, int order) => trans.Get<Particles>()?.Order = order;

    /// <summary>The glow of an item's frame: names for purple, for orange and above, for heroes of mark S and of mark SS.</summary>
    public void ShowEffectByVirtualItem(Node? parentGo, VirtualItem? item, UIEffectCfg? effectCfg, string[] effectNames,
        int sortingOrder, bool addCanvas)
    {
        if (effectNames.Length != 4 || !Prepare(parentGo, item, effectCfg, effectNames, sortingOrder, addCanvas)) return;
        var type = (EItemType)item!.Type;
        var name = type is EItemType.FELLOW or EItemType.SOUL
            ? PlayerActorUtil.GetRoleMarkById(item.ID) switch { 4 => effectNames[3], 2 or 3 => effectNames[2], _ => null }
            : glowing.Contains(type) ? ByQuality(item, effectNames) : null;
        if (name is not null) ShowEffectNewSync(parentGo, effectCfg, name, sortingOrder, true);
    }

    static string? ByQuality(VirtualItem item, string[] names) => item.Quality switch { >= 5 => names[1], 4 => names[0], _ => null };

    bool Prepare(Node? parent, VirtualItem? item, UIEffectCfg? effects, string[] names, int order, bool surface)
    {
        if (!parent.IsAlive() || effects is null) return false;
        foreach (var name in names) ShowEffectNewSync(parent, effects, name, order, false);
        if (item is not null && surface) UIUtility.SetGameObjectCanvasOrder(parent, order + 1);
        return item is not null;
    }

    public void HideEffectByGameObject(Node? parent)
    {
        foreach (var particles in parent.IfAlive()?.Below<Particles>().ToArray() ?? []) particles.Node.Active = false;
    }

    /// <summary>Shows an effect with its sound for a time. There is one such effect in the game.</summary>
    public void ShowUIEffect(Node? go, float time) => shown.Show(go, time, () => Sound(go!));

    /// <summary>Moves an object by the way between two places, in steps of a twentieth of a second.</summary>
    public void TweenTo(UIBasePage page, Node go, Vector3 oldPos, Vector3 newPos, float time)
    {
        page.Run(Steps());
        IEnumerator Steps()
        {
            var count = (int)(time / 0.05f);
            for (var i = 0; i < count && go.IsAlive; i++)
            {
                go.Position += new Vector3(newPos.X - oldPos.X, newPos.Y - oldPos.Y, 0) / count;
                yield return Wait.Seconds(0.05f);
            }
        }
    }

    /// <summary>Plays the sound that the scripts have for it.</summary>
    internal void Sound(Node effect) { if (sounds.TryGetValue(effect.Name, out var name)) MusicMgr.Instance?.PlayUISound(name); }
}
