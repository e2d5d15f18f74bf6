using System.Numerics;

namespace Velmora.Game;

/// <summary>Lets the button beside it spring under the finger: to another size and back. For those without a pressed look.</summary>
[Scripted]
public sealed class UIButton : Component, IPressed
{
    public float StartScale { get; set; } = 1;
    public float EndScale { get; set; } = 1;
    /// <summary>Of each way, in seconds.</summary>
    public float Duration { get; set; }
    Routine? pulse;

    void IPressed.Down(PointerEvent touch)
    {
        if (Node.Get<Button>() is not { Usable: true }) return;
        pulse?.Stop();
        pulse = Tween.Run(this, Duration * 2,
            share => Put(StartScale + (EndScale - StartScale) * (1 - Math.Abs(share * 2 - 1))), Ease.InOut);
    }

    void Put(float scale) => Node.LocalScale = new Vector3(scale, scale, 1);
    protected override void OnDisabled() { if (pulse is { Ended: false }) Put(1); }
}
