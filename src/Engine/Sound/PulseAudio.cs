using System.Runtime.InteropServices;

namespace Velmora.Engine;

/// <summary>The sound server of many Linux machines.</summary>
static class PulseAudio
{
    const int playback = 1, noSuchThing = 5;
    [StructLayout(LayoutKind.Sequential)]
    readonly struct Form() { readonly int format = 3, rate = 44100; readonly byte channels = 2; }

    /// <summary>It runs and has no loudspeakers at all. SDL, which asks it for their name, would take the whole game down.</summary>
    public static bool IsEmpty
    {
        get
        {
            if (!OperatingSystem.IsLinux()) return false;
            try
            {
                var stream = pa_simple_new(null, "Velmora", playback, null, "Velmora", new Form(), 0, 0, out var problem);
                if (stream != 0) pa_simple_free(stream);
                return stream == 0 && problem == noSuchThing;
            }
            catch (DllNotFoundException) { return false; }
        }
    }

    const string library = "libpulse-simple.so.0";
    [DllImport(library)] static extern nint pa_simple_new(string? server, string name, int direction, string? device, string stream,
        in Form form, nint channels, nint buffer, out int problem);
    [DllImport(library)] static extern void pa_simple_free(nint stream);
}
