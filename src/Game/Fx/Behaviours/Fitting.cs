using System.Numerics;

namespace Velmora.Game;

/// <summary>Grows until a rectangle of it fills the view of a camera.</summary>
public sealed class AutoFillCamera : Component
{
    public Vector3 localLeftBottom { get; set; }
    public Vector3 localRightTop { get; set; }
    public Camera? fillCamera { get; set; }

    protected override void OnEnabled()
    {
        fillCamera ??= Node.Parent?.Get<Camera>();
        Node.LocalScale = Vector3.One;
    }

    protected override void OnFrame() { if (fillCamera is { IsAlive: true } eye) FillCamera(eye); }

    public void FillCamera(Camera camera)
    {
        CheckLayer(camera.Mask);
        Node.LocalScale = Vector3.One;
        var (low, high) = (camera.ToViewport(Node.ToWorld(localLeftBottom)), camera.ToViewport(Node.ToWorld(localRightTop)));
        static float Fit(float size) => size == 0 ? 1 : 1 / size;
        Node.LocalScale = new(Fit(high.X - low.X), Fit(high.Y - low.Y), 1);
    }

    /// <summary>Moves it to a layer that the camera draws.</summary>
    public void CheckLayer(int layerMask)
    {
        if (layerMask != 0 && (layerMask >> Node.Layer & 1) == 0) QivHelper.SetLayer(Node, BitOperations.TrailingZeroCount(layerMask));
    }
}

/// <summary>Looks equally large however wide the camera sees.</summary>
public sealed class FillCameraFov : Component
{
    /// <summary>The angle of view at which it has its own size.</summary>
    public float oneFov { get; set; }
    public bool scaleZ { get; set; }

    Camera? myCamera;

    protected override void OnFrame()
    {
        if (oneFov < 1) return;
        if (!IsCameraShowMe(myCamera)) myCamera = SearchMyCamera();
        if (myCamera is null) return;
        var size = Half(myCamera.FieldOfView) / Half(oneFov);
        Node.LocalScale = new(size, size, scaleZ ? size : 1);
    }

    static float Half(float degrees) => MathF.Tan(degrees / 2 * 0.017453292f);

    public bool IsCameraShowMe(Camera? cam) => cam is { Running: true } && (cam.Mask >> Node.Layer & 1) != 0;
    public Camera? SearchMyCamera() =>
        Node.Above<Camera>() is { } near && IsCameraShowMe(near) ? near : Node.Parent?.Below<Camera>().FirstOrDefault(IsCameraShowMe)
            // What stands free in a scene is seen by whoever sees the scene.
            ?? new[] { Camera.Main, LookForCamera.Viewer }.FirstOrDefault(IsCameraShowMe);
}

/// <summary>Lets a camera see as wide as the one above it.</summary>
public sealed class AutoSyncParentFov : Component
{
    const float defaultFov = 30;

    protected override void OnStart() { if (Node.Parent?.Get<Camera>() is { FieldOfView: 0 } above) above.FieldOfView = defaultFov; }
    protected override void OnFrame() => CameraFovSync.Copy(Node.Parent?.Get<Camera>(), Node.Get<Camera>());
}

/// <summary>Lets a camera see as wide as another one, or the one above it.</summary>
public sealed class CameraFovSync : Component
{
    public Camera? syncCamera { get; set; }

    protected override void OnFrame() => Copy(syncCamera ??= Node.Parent?.Get<Camera>(), Node.Get<Camera>());
    internal static void Copy(Camera? from, Camera? to)
    {
        if (from is { IsAlive: true, FieldOfView: not (0 or float.NaN) } && to is not null) to.FieldOfView = from.FieldOfView;
    }
}

/// <summary>Stands where a motion leads at some moment, and glides to another moment of it.</summary>
[Scripted]
public sealed class CameraController : Component
{
    const float strength = 5, there = 0.001f;

    public float m_nowcameracount { get; set; }
    public float m_cameracount { get; set; }
    bool changescreen;

    public void ChangePosition(float nowcameracount, float cameracount) =>
        (m_nowcameracount, m_cameracount, changescreen) = (nowcameracount, cameracount, true);

    protected override void OnFrame()
    {
        if (!changescreen || Node.Get<MotionPlayer>() is not { } anima
            || (anima.Default ?? anima.Motions.FirstOrDefault()) is not { } motion) return;
        m_nowcameracount = Tweener.SpringLerp(m_nowcameracount, m_cameracount, strength, Clock.Delta);
        if (MathF.Abs(m_nowcameracount - m_cameracount) < there) (m_nowcameracount, changescreen) = (m_cameracount, false);
        anima.Sample(motion.Name, m_nowcameracount);
    }
}
