using System.Numerics;

namespace Velmora.Game;

/// <summary>Shows in a picture what a camera sees.</summary>
public sealed class RenderCameraToRawImage : Component
{
    /// <summary>Without one, the camera beside it.</summary>
    public Camera? renderCamera { get; set; }
    public Picture? rawImage { get; set; }
    /// <summary>In pixels; without it as large as the picture.</summary>
    public Vector2 textureSize { get; set; }
    public Target? renderTexture { get; private set; }

    protected override void OnStart() { if (renderTexture is null) RecreateRenderTexture(); }
    protected override void OnDestroyed() => Drop();

    public void RecreateRenderTexture()
    {
        renderCamera ??= Node.Get<Camera>();
        if (renderCamera.IfAlive() is not { } camera || rawImage.IfAlive() is not { } picture) return;
        Drop();
        var size = textureSize is { X: > 0.5f, Y: > 0.5f } ? textureSize : picture.Box.Size;
        static int Pixels(float length) => (int)MathF.Ceiling(MathF.Max(length, 1));
        picture.Texture = camera.Target = renderTexture = new(Pixels(size.X), Pixels(size.Y));
    }

    public void Drop()
    {
        renderTexture?.Drop();
        renderTexture = null;
    }
}

/// <summary>While it is switched on, the camera beside it sees everything the other way around.</summary>
public sealed class CameraImageMirror : Component
{
    protected override void OnEnabled() => Node.Get<Camera>()?.Mirrored = true;
    protected override void OnDisabled() => Node.Get<Camera>()?.Mirrored = false;
}
