using System.Runtime.InteropServices;

namespace Velmora.Engine;

/// <summary>The memory of the native libraries: pictures and, without a graphics chip, all that a card would hold.</summary>
public static class NativeHeap
{
    // M_MMAP_THRESHOLD, and more than any picture takes.
    const int largestKept = -3, picture = 1 << 25;
    // M_TRIM_THRESHOLD and M_TOP_PAD. Without a graphics chip a frame takes and frees up to 30 MB.
    const int leastGivenBack = -1, frame = 32 << 20, leastTaken = -2, step = 4 << 20;
    // M_ARENA_MAX
    const int mostStores = -8;

    /// <summary>
    /// The C library would keep a store for each of the game's 40 threads. Those that there are already stay, so this is the first thing
    /// that the game does; ./play does it sooner still, in the environment.
    /// </summary>
    public static void Share() => Try(() => mallopt(mostStores, 1));

    /// <summary>
    /// What pictures and frames have needed stays at hand for the next ones: to ask the system for it anew takes longer than to draw.
    /// Whatever is more than a frame's worth goes back.
    /// </summary>
    internal static void Prepare()
    {
        foreach (var (option, value) in ((int, int)[])[(largestKept, picture), (leastGivenBack, frame), (leastTaken, step)])
            Try(() => mallopt(option, value));
    }

    /// <summary>
    /// Gives back what has been freed since the last time. Each thread that reads
    /// pictures keeps a store of its own, which only grows by itself.
    /// </summary>
    public static void GiveBack() => Try(() => malloc_trim(0));

    static void Try(Func<int> call)
    {
        if (!OperatingSystem.IsLinux()) return;
        try { _ = call(); }
        catch (EntryPointNotFoundException) { } // Another C library, with ways of its own.
    }

    [DllImport("libc")] static extern int malloc_trim(nint left);
    [DllImport("libc")] static extern int mallopt(int option, int value);
}
