namespace Velmora.Game;

/// <summary>
/// Lets the picture of its camera rush towards the middle, as long as it is switched on. Whoever adds it switches it on.
/// </summary>
public sealed class RadialBlurEffectMgr : Component
{
    /// <summary>How far a camera blurs at the usual strength.</summary>
    const float usual = 1.2f / 2.2f;

    public static RadialBlurEffectMgr? Instance { get; private set; }

    public float SampleDist { get; set; } = 1;
    public float SampleStrength { get; set; } = 2.2f;

    protected override void OnCreated()
    {
        Instance = this;
        Enabled = false;
    }
    protected override void OnEnabled() => Node.Get<Camera>()?.Blur = SampleDist * SampleStrength * usual;
    protected override void OnDisabled() => Node.Get<Camera>()?.Blur = 0;
    protected override void OnDestroyed() { if (Instance == this) Instance = null; }
}

/// <summary>Takes the colour out of all that its camera has in its picture.</summary>
public class CameraGrey : Component
{
    protected override void OnEnabled() => Node.Get<Camera>()?.Grey = 1;
    protected override void OnDisabled() => Node.Get<Camera>()?.Grey = 0;
}
/// <summary>The same by its other name.</summary>
public sealed class CameraBlur : CameraGrey;

/// <summary>
/// One picture for all cameras that are seen on the interface instead of the screen. It is there as long as anybody holds it.
/// </summary>
public static class PostEffectHelper
{
    static int sharedRenderTextureRefCount;

    /// <summary>Shows it; none where nobody has made a place for it.</summary>
    public static Picture? renderTargetRawImage { get; set; }
    /// <summary>It is never wider than this.</summary>
    public static int renderTextureWidth { get; set; } = 640;
    public static Target? SharedRenderTexture { get; private set; }

    /// <param name="aspect">Width by height; 0 for that of the screen.</param>
    public static void RefSharedRenderTexture(float aspect)
    {
        sharedRenderTextureRefCount++;
        if (SharedRenderTexture is not null) return;
        var screen = World.Current.Platform.Device;
        if (aspect == 0) aspect = screen.Width / (float)screen.Height;
        var width = Math.Min(screen.Width, renderTextureWidth);
        SharedRenderTexture = new(width, QivHelper.Round(width / aspect));
        Show(SharedRenderTexture);
    }

    public static void UnRefSharedRenderTexture()
    {
        if (sharedRenderTextureRefCount == 0 || --sharedRenderTextureRefCount > 0) return;
        Show(null);
        SharedRenderTexture?.Drop();
        SharedRenderTexture = null;
    }

    static void Show(Target? picture)
    {
        if (renderTargetRawImage.IfAlive() is not { } place) return;
        place.Texture = picture;
        place.Node.Active = picture is not null;
    }
}
