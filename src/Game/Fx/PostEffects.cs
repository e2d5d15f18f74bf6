namespace Velmora.Game;

/// <summary>
/// Lets the picture of its camera rush towards the middle, as long as it is switched on. Whoever adds it switches it on.
/// </summary>
public sealed class RadialBlurEffectMgr : Component
{
    /// <summary>How far a camera blurs at the usual strength.</summary>
    const float usual = 1.2f / 2.2f;

    public float SampleDist { get; set; } = 1;
    public float SampleStrength { get; set; } = 2.2f;

    protected override void OnCreated() => Enabled = false;
    protected override void OnEnabled() => Node.Get<Camera>()?.Blur = SampleDist * SampleStrength * usual;
    protected override void OnDisabled() => Node.Get<Camera>()?.Blur = 0;
}

/// <summary>Takes the colour out of all that its camera has in its picture.</summary>
public class CameraGrey : Component
{
    protected override void OnEnabled() => Node.Get<Camera>()?.Grey = 1;
    protected override void OnDisabled() => Node.Get<Camera>()?.Grey = 0;
}
/// <summary>The same by its other name.</summary>
public sealed class CameraBlur : CameraGrey;

/// <summary>One picture for all cameras that are shown through a widget. It is there as long as somebody holds it.</summary>
public static partial class PostEffectHelper
{
    static int sharedRenderTextureRefCount;

    /// <summary>Shows it.</summary>
    public static Picture? renderTargetRawImage { get; set; }
    /// <summary>It is never wider, in pixels.</summary>
    public static int renderTextureWidth { get; set; } = 640;

    static void Show(Target? texture)
    {
        if (renderTargetRawImage.IfAlive() is not { } picture) return;
        picture.Texture = texture;
        picture.Node.Active = texture is not null;
    }
}
