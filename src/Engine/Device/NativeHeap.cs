using System.Runtime.InteropServices;

namespace Velmora.Engine;

/// <summary>The memory of the native libraries: pictures and, without a graphics chip, all that a card would hold.</summary>
static class NativeHeap
{
    // M_MMAP_THRESHOLD, and a size that only pictures reach: what changes in every frame stays quick.
    const int largestKept = -3, picture = 1 << 20;

    /// <summary>Freed pictures go back to the system at once. By itself the C library of Linux soon learns to keep them.</summary>
    public static void GiveBackPictures()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { _ = mallopt(largestKept, picture); }
        catch (EntryPointNotFoundException) { } // Another C library, with ways of its own.
    }

    [DllImport("libc")] static extern int mallopt(int option, int value);
}
