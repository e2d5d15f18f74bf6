namespace Velmora.Game;

/// <summary>Is there on the highest graphic level only.</summary>
public sealed class FX_b : Component
{
    internal const int Highest = 4;
    protected override void OnCreated() { if (Enabled && World.Platform.Device.Quality < Highest) Node.Destroy(); }
}

/// <summary>Shows on the highest graphic level only.</summary>
public sealed class FX_hide : Component
{
    protected override void OnCreated() { if (Enabled && World.Platform.Device.Quality < FX_b.Highest) Node.Active = false; }
}
