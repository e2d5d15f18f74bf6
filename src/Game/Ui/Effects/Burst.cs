namespace Velmora.Game;

/// <summary>
/// An effect that ends by itself is over then: asked for again it begins anew, and it doesn't come back with a page that was covered.
/// </summary>
sealed class Burst : Component
{
    Particles[] parts = [];

    /// <summary>Whatever has no end goes on until it is switched off.</summary>
    internal static void Watch(Node effect)
    {
        var parts = effect.Below<Particles>(inactive: true).ToArray();
        if (parts.Length > 0 && !parts.Any(part => part.Loops)) effect.Need<Burst>().parts = parts;
    }

    internal void Again() { foreach (var part in parts) part.Play(); }

    protected override void OnFrame() { if (!parts.Any(part => part.IsPlaying)) Node.Active = false; }
}
