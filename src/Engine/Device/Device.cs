using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Velmora.Engine;

/// <summary>Facts about the machine. Graphics facts are filled in when a window opens.</summary>
public sealed class Device
{
    public string Model { get; init; } = $"{RuntimeInformation.OSArchitecture} desktop";
    public string Name { get; init; } = Environment.MachineName;
    public string System { get; init; } = RuntimeInformation.OSDescription;
    /// <summary>In megabytes.</summary>
    public int Memory { get; init; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
    public string Graphics { get; set; } = "none";
    /// <summary>Without one the processor draws.</summary>
    public bool HasGraphicsChip => !Graphics.Contains("llvmpipe", StringComparison.Ordinal);
    public int GraphicsMemory { get; set; } = 2048;
    /// <summary>Phones and tablets limit what they show; a desktop never does.</summary>
    public bool IsHandheld { get; init; }
    public int Width { get; set; } = 1280;
    public int Height { get; set; } = 720;
    /// <summary>From 0 to 5; players choose among 2, 3 and 4.</summary>
    public int Quality { get; set; } = 4;
    /// <summary>
    /// The game draws no more frames in a second. Several motions are a constant amount a frame, so only tests change it.
    /// </summary>
    public int MostFrames { get; set; } = 30;
    /// <summary>Tells whether any network can be reached. A game on a server of the same machine needs none.</summary>
    public Func<bool> Network { get; set; } = global::System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable;
    public bool IsOnline => Network();

    /// <summary>
    /// Shows a web page in the player's browser. Anything that is no web address is refused, for it could start a program.
    /// </summary>
    public bool Browse(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme is not ("http" or "https"))
        {
            Journal.Warn($"\"{address}\" is no web address and is not opened");
            return false;
        }
        try { return Browser(page.AbsoluteUri); }
        catch (Exception problem) { Journal.Warn($"No browser could be opened: {problem.Message}"); return false; }
    }
    /// <summary>Opens an address in the browser; tests put something else here.</summary>
    public Func<string, bool> Browser { get; set; } =
        address => Process.Start(new ProcessStartInfo(address) { UseShellExecute = true }) is not null;
}
