using System.Runtime.InteropServices;

namespace Velmora.Engine;

/// <summary>Facts about the machine. Graphics facts are filled in when a window opens.</summary>
public sealed class Device
{
    public string Model { get; init; } = $"{RuntimeInformation.OSArchitecture} desktop";
    public string Name { get; init; } = Environment.MachineName;
    public string System { get; init; } = RuntimeInformation.OSDescription;
    public int Processors { get; init; } = Environment.ProcessorCount;
    /// <summary>In megabytes.</summary>
    public int Memory { get; init; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
    public string Graphics { get; set; } = "none";
    public int GraphicsMemory { get; set; } = 2048;
    /// <summary>Phones and tablets limit what they show; a desktop never does.</summary>
    public bool IsHandheld { get; init; }
    public int Width { get; set; } = 1280;
    public int Height { get; set; } = 720;
    /// <summary>From 0 to 5; players choose among 2, 3 and 4.</summary>
    public int Quality { get; set; } = 4;
    /// <summary>Whether any network can be reached: false only when the machine is truly offline.</summary>
    public bool IsOnline => global::System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable();
}
