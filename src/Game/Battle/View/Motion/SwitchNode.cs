using System.Numerics;

namespace Velmora.Game;

/// <summary>Shows or hides parts of a model for some steps.</summary>
public sealed class SwitchNode : Component
{
    /// <summary>What a fighter holds belongs to his one mesh: it hangs on these joints.</summary>
    static readonly string[] weapons = ["WeaponR", "WeaponL"];

    sealed record SwitchNodeInfo(Node ctrlNode, bool show, bool isCombinedWeapon) { public int frames; }

    readonly List<SwitchNodeInfo> infos = [];

    /// <param name="node">A path or a name. Where nothing has it and it tells of a weapon, it is whatever the model holds.</param>
    public void Swith(string node, int frameCount, bool show, bool usePath)
    {
        var found = usePath ? Node.Find(node) : QivHelper.SearchFirstInChildrenByName(Node, node);
        var armed = node.Contains("weapon", StringComparison.OrdinalIgnoreCase);
        // A model that came in several meshes has made one of them, and keeps another without what he holds.
        if (armed && Node.Get<CombineSkinnedMeshes>() is { mSMR: not null }) found = Node;
        Node?[] parts = found is not null ? [found]
            : armed ? [.. weapons.Select(name => QivHelper.SearchFirstInChildrenByName(Node, name))] : [];
        foreach (var part in parts.OfType<Node>())
        {
            infos.Add(new(part, show, found is null) { frames = frameCount });
            Put(infos[^1], show);
        }
    }

    void Put(SwitchNodeInfo info, bool shown)
    {
        if (!info.ctrlNode.IsAlive) return;
        if (info.ctrlNode == Node) { Node.Get<CombineSkinnedMeshes>()?.SetWeaponVisible(shown); return; }
        if (info.isCombinedWeapon) info.ctrlNode.LocalScale = shown ? Vector3.One : Vector3.Zero; else info.ctrlNode.Active = shown;
    }

    protected override void OnFixedStep() => infos.RemoveAll(info =>
    {
        if (--info.frames >= 0) return false;
        Put(info, !info.show);
        return true;
    });
    // The motion puts the joints back in each frame.
    protected override void OnLate() { foreach (var info in infos) if (info.isCombinedWeapon) Put(info, info.show); }
    protected override void OnDisabled()
    {
        foreach (var info in infos) Put(info, !info.show);
        infos.Clear();
    }
}
