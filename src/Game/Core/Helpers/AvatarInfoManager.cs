namespace Velmora.Game;

/// <summary>Remembers where models hung and on which layers their parts were drawn, so that scripts may borrow them.</summary>
[Scripted]
public sealed class AvatarInfoManager
{
    sealed record AvatarInfo(Node? Parent, Dictionary<Node, int> Layers);

    static readonly AvatarInfoManager ins = new();
    public static AvatarInfoManager instance() => ins;

    readonly Dictionary<Node, AvatarInfo> AvatarInfoMap = [];

    /// <summary>The first call counts, however often the model is borrowed.</summary>
    public void maintainGameObjcet(Node? go)
    {
        foreach (var gone in AvatarInfoMap.Keys.Where(node => !node.IsAlive).ToArray()) AvatarInfoMap.Remove(gone);
        if (go.IsAlive()) AvatarInfoMap.TryAdd(go, new(go.Parent, go.Children.ToDictionary(part => part, part => part.Layer)));
    }

    public void revertGameObject(Node? go)
    {
        if (go is null || !AvatarInfoMap.TryGetValue(go, out var info) || !go.IsAlive) return;
        // Where it came from may have gone meanwhile.
        if (info.Parent is null or { IsAlive: true }) go.SetParent(info.Parent);
        foreach (var (part, layer) in info.Layers) part.IfAlive()?.Layer = layer;
    }
}
