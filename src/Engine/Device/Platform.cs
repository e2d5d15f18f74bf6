namespace Velmora.Engine;

/// <summary>What the world stands on. A test hands in its own; without any, everything is kept in memory.</summary>
public sealed class Platform : IDisposable
{
    public Preferences Preferences { get; init; } = new();
    public Folders Folders { get; init; } = new(Path.Combine(Path.GetTempPath(), "velmora"), AppContext.BaseDirectory);
    public IHttp Http { get; init; } = new Http();
    public Randomness Random { get; init; } = new(Environment.TickCount);
    public Device Device { get; init; } = new();
    /// <summary>Addresses and keys of the services around the game. They are handed in, for code and logs must not hold them.</summary>
    public JsonValue Settings { get; init; } = new();

    public void Dispose()
    {
        Preferences.Save();
        (Http as IDisposable)?.Dispose();
    }
}

/// <summary>Where files live.</summary>
/// <param name="Saved">Everything that is written: settings, downloaded packages, caches.</param>
/// <param name="BuiltIn">What came with the program; only read.</param>
public sealed record Folders(string Saved, string BuiltIn);

/// <summary>The shared random source of the main thread. Battles have their own.</summary>
public sealed class Randomness(int seed)
{
    Random source = new(seed);
    /// <summary>Starts over from a seed.</summary>
    public void Seed(int value) => source = new(value);
    /// <summary>From min to below max; min when the range is empty.</summary>
    public int Next(int min, int max) => max > min ? source.Next(min, max) : min;
    /// <summary>From min to max, both possible.</summary>
    public float Next(float min, float max) => min + (max - min) * (source.Next(1 << 24) / (float)((1 << 24) - 1));
}
