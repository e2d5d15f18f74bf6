namespace Velmora.Game;

/// <summary>Shows or hides parts of a model for some steps.</summary>
public sealed class SwitchNode : Component
{
    sealed record SwitchNodeInfo(Node ctrlNode, bool show) { public int frames; }

    readonly List<SwitchNodeInfo> infos = [];

    public void Swith(string node, int frameCount, bool show, bool usePath)
    {
        if ((usePath ? Node.Find(node) : QivHelper.SearchFirstInChildrenByName(Node, node)) is not { } found) return;
        infos.Add(new(found, show) { frames = frameCount });
        found.Active = show;
    }

    static void Stop(SwitchNodeInfo info) => info.ctrlNode.IfAlive()?.Active = !info.show;

    protected override void OnFixedStep() => infos.RemoveAll(info =>
    {
        if (--info.frames >= 0) return false;
        Stop(info);
        return true;
    });
    protected override void OnDisabled()
    {
        infos.ForEach(Stop);
        infos.Clear();
    }
}
