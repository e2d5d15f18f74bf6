using System.Runtime.InteropServices;

namespace Velmora.Engine;

/// <summary>The memory of the native libraries: pictures and, without a graphics chip, all that a card would hold.</summary>
public static class NativeHeap
{
    // M_MMAP_THRESHOLD, and a size that only pictures reach: what changes in every frame stays quick.
    const int largestKept = -3, picture = 1 << 20;

    /// <summary>Freed pictures go back to the system at once. By itself the C library of Linux soon learns to keep them.</summary>
    internal static void GiveBackPictures() => Try(() => mallopt(largestKept, picture));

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
