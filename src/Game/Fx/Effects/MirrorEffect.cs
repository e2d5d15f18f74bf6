using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Turns the particles right below its effect around, as long as it is enabled: the effect then fits somebody who is seen mirrored.
/// </summary>
public sealed class MirrorEffect : Component
{
    protected override void OnEnabled() => Turn();
    protected override void OnDisabled() => Turn();

    // Done twice, everything is as before.
    void Turn()
    {
        foreach (var part in Node.Children) if (part.Get<Particles>() is not null)
            part.LocalAngles = new Vector3(0, 180, 0) + part.LocalAngles * new Vector3(-1, -1, 1);
    }
}
