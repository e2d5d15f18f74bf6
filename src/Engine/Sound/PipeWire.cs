namespace Velmora.Engine;

/// <summary>The newer sound server of Linux machines.</summary>
static class PipeWire
{
    /// <summary>Often only its library is there. SDL would ask it all the same, and once in some thousand starts wait forever.</summary>
    public static bool Runs
    {
        get
        {
            static string? Told(string name) => Environment.GetEnvironmentVariable(name);
            var door = Told("PIPEWIRE_REMOTE") ?? "pipewire-0";
            return new[] { Told("PIPEWIRE_RUNTIME_DIR"), Told("XDG_RUNTIME_DIR"), "/run/pipewire" }
                .Any(folder => folder is not null && File.Exists(Path.Combine(folder, door)));
        }
    }
}
