namespace Velmora.Game;

/// <summary>Holds the movement beside it while its surface isn't drawn, and begins it anew when it is.</summary>
public sealed class AutoReplayAnimatorByCanvasEnable : Component
{
    bool lastCheckState = true;
    /// <summary>Without one, the nearest around it.</summary>
    public Surface? canvas { get; set; }

    protected override void OnFrame()
    {
        canvas ??= Node.Above<Surface>();
        if (canvas.IfAlive() is not { } surface || Node.Get<Animator>() is not { } animator || surface.Enabled == lastCheckState) return;
        lastCheckState = surface.Enabled;
        animator.Speed = lastCheckState ? 1 : 0;
        if (lastCheckState) animator.Play(0);
    }
}

/// <summary>Keeps as much room in a row as something takes that is shown larger or smaller than it is.</summary>
public sealed class ScaledContentSizeFitter : Component
{
    public Node? ScaledGameObject { get; set; }
    public bool ScaledWidth { get; set; }
    public bool ScaledHeight { get; set; }

    protected override void OnFrame()
    {
        if (ScaledGameObject.IfAlive() is not { Box: { } box } shown) return;
        var room = Node.Need<LayoutItem>();
        if (ScaledWidth) room.Width = box.Width * shown.LocalScale.X;
        if (ScaledHeight) room.Height = box.Height * shown.LocalScale.Y;
    }
}

/// <summary>A bar in a scene: the longer, the higher its value. It begins at its left end.</summary>
public sealed class Scale3DSlider : Component
{
    float lastValue = float.NaN;
    public Node? bar { get; set; }
    /// <summary>How wide it is when it is full, and where its middle lies when it is empty.</summary>
    public float maxScale { get; set; } = 1;
    public float mostLeft { get; set; }
    /// <summary>From 0 to 1.</summary>
    public float value { get; set; }

    protected override void OnFrame()
    {
        if (value == lastValue || bar.IfAlive() is not { } filled) return;
        lastValue = value;
        filled.LocalScale = filled.LocalScale with { X = maxScale * value };
        filled.LocalPosition = filled.LocalPosition with { X = mostLeft * (1 - value) };
    }
}
