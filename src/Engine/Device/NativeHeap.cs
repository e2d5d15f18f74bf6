using System.Runtime.InteropServices;

namespace Velmora.Engine;

/// <summary>The memory of the native libraries: pictures and, without a graphics chip, all that a card would hold.</summary>
public static class NativeHeap
{
    // M_MMAP_THRESHOLD, and a size that only pictures reach: what changes in every frame stays quick.
    const int largestKept = -3, picture = 1 << 20;
    // M_TRIM_THRESHOLD and M_TOP_PAD. Without a graphics chip a frame takes and frees up to 30 MB.
    const int leastGivenBack = -1, frame = 32 << 20, leastTaken = -2, step = 4 << 20;

    /// <summary>
    /// Freed pictures go back to the system at once, which the C library of Linux would soon learn to keep.
    /// What each frame needs stays: to ask for it anew would take longer than to draw.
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
