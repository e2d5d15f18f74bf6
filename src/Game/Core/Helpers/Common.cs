using System.Collections;

namespace Velmora.Game;

/// <summary>Routine work on scene objects, and a sort that keeps equal elements in their order.</summary>
public static partial class Common
{
    public static void SetGameObjectLayer(Node? node, string layerName) => SetGameObjectLayer(node, Layers.Number(layerName));
    public static void SetGameObjectLayer(Node? node, int layer) { if (node is not null && layer >= 0) QivHelper.SetLayer(node, layer); }

    /// <summary>Moves what lies on one layer to another.</summary>
    public static void SetGameObjectLayerFrom(Node? node, string fromLayer, string toLayer) =>
        SetGameObjectLayerFrom(node, Layers.Number(fromLayer), Layers.Number(toLayer));
    public static void SetGameObjectLayerFrom(Node? node, int fromLayer, int toLayer)
    {
        if (toLayer < 0) return;
        foreach (var below in node?.Tree() ?? []) if (below.Layer == fromLayer) below.Layer = toLayer;
    }

    /// <summary>Leaves out every node on a layer of the mask, with all that hangs below it.</summary>
    public static void SetGameObjectLayerExcept(Node? node, int layer, int exceptLayerMask)
    {
        if (node is null || (exceptLayerMask >> node.Layer & 1) == 1) return;
        node.Layer = layer;
        foreach (var child in node.Children) SetGameObjectLayerExcept(child, layer, exceptLayerMask);
    }

    const string plainShader = "Mobile/Unlit (Supports Lightmap)";

    public static bool GetActive(Component? component) => component is { IsAlive: true, Running: true };

    static SoundListener? ears;

    /// <summary>
    /// Plays a sound once over all others, where the player's ears are. Gives the source, or null when nothing was played.
    /// </summary>
    public static SoundSource? PlaySound(Sound? clip, float volume = 1, float pitch = 1)
    {
        if (clip is null || volume <= 0.01f) return null;
        var scenes = World.Current.Scenes;
        if (!GetActive(ears))
            ears = scenes.All<SoundListener>().FirstOrDefault(GetActive) ?? scenes.Any<Camera>()?.Node.Add<SoundListener>();
        if (ears is null || !GetActive(ears)) return null;
        var source = ears.Node.Need<SoundSource>();
        source.Pitch = pitch;
        source.PlayOnce(clip, volume);
        return source;
    }

    /// <summary>Sorts the list itself by a key that is worked out once for each entry; equal ones keep their order.</summary>
    public static TList SortBy<TList, T, TKey>(TList list, Func<T, TKey> key) where TList : IList<T>
    {
        foreach (var (place, entry) in list.OrderBy(key).ToArray().Index()) list[place] = entry;
        return list;
    }

    /// <summary>
    /// Exchanges each element with every later one that comes before it. Where the
    /// rule does not decide, players know the order that this leaves.
    /// </summary>
    public static void ExchangeSort<T>(IList<T> list, Func<T, T, bool> comesBefore) => BattleOrder.ExchangeSort(list, comesBefore);
    public static void SortList<T>(List<T> list, Comparison<T> comparison) => BattleOrder.SortList(list, comparison);
}
