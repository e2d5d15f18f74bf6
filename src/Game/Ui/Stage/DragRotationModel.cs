using System.Numerics;

namespace Velmora.Game;

/// <summary>A model that a finger turns around the upright axis. Whoever shows it passes on the drags and taps.</summary>
public sealed class DragRotationModel : Component
{
    const float degreesEach = -0.5f;

    public float speed { get; set; } = 1;
    public Action<Node>? OnClicked { get; set; }

    public void OnDrag(Vector2 delta) => Node.LocalRotation = Turn.Of(0, delta.X * degreesEach * speed, 0) * Node.LocalRotation;
    public void OnClick() => OnClicked?.Invoke(Node);
}
