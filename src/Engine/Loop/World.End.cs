namespace Velmora.Engine;

partial class World
{
    readonly List<IMortal> doomed = [];

    /// <summary>Whatever is to be destroyed goes at the end of the frame.</summary>
    internal void Doom(IMortal thing)
    {
        if (thing is Node node)
        {
            if (node.IsDoomed) return;
            node.IsDoomed = true;
        }
        doomed.Add(thing);
    }

    void Bury()
    {
        // Callbacks of the dying may doom others.
        for (var i = 0; i < doomed.Count; i++)
            if (doomed[i] is Node node) node.DestroyNow(); else ((Component)doomed[i]).End();
        doomed.Clear();
    }
}
