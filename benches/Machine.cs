namespace Velmora.Bench;

static class Machine
{
    /// <summary>How many of its cores others keep busy at this moment; empty where the system doesn't tell.</summary>
    internal static string Busy()
    {
        if (!OperatingSystem.IsLinux()) return "";
        var (idle, all) = Ticks();
        Thread.Sleep(1000);
        var (later, total) = Ticks();
        var busy = (1 - (later - idle) / Math.Max(total - all, 1)) * Environment.ProcessorCount;
        return string.Create(System.Globalization.CultureInfo.InvariantCulture,
            $", while {busy:0.0} of {Environment.ProcessorCount} cores were busy with something else");
    }

    static (double Idle, double All) Ticks()
    {
        // "cpu", then the times of users, nice ones, the system, nobody, and of waiting for disks.
        var times = File.ReadLines("/proc/stat").First().Split(' ', StringSplitOptions.RemoveEmptyEntries)[1..9]
            .Select(double.Parse).ToArray();
        return (times[3] + times[4], times.Sum());
    }
}
