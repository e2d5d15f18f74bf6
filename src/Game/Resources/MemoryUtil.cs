namespace Velmora.Game;

/// <summary>Gives memory back when scenes change. Never called in the middle of play.</summary>
public static partial class MemoryUtil
{
    /// <summary>Off for whoever hurries through scene after scene: it would be a third of his work.</summary>
    internal static bool Compacts { get; set; } = true;

    /// <summary>Collects in the background, so that no frame waits for it. The system gets what the collection before has freed.</summary>
    public static void CollectManagedMem()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        Task.Run(NativeHeap.GiveBack);
    }
    /// <summary>
    /// Moves what is in use together and gives the gaps back, about a third of what a scene leaves. All wait for it,
    /// for some 50 milliseconds.
    /// </summary>
    public static void Compact()
    {
        if (!Compacts) return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        Task.Run(() =>
        {
            // Pictures free their memory only then.
            GC.WaitForPendingFinalizers();
            NativeHeap.GiveBack();
        });
    }

    public static void CollectLuaMem() => GameMgr.Instance?.LuaMgr.IfAlive()?.Collect();
    public static void CollectManagedAndLuaMem() { CollectLuaMem(); CollectManagedMem(); }
}
