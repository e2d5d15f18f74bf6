using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Turns a camera by dragging, and flies it while the pointer is held away from the middle of the screen.
/// Its panel pauses the game, and hides the sea and whatever else stands in the scenes.
/// </summary>
public sealed partial class FreeCameraController : Component
{
    /// <summary>Degrees for a drag across the whole screen, and units a second at the end of it.</summary>
    const float turning = 120, speed = 50;
    /// <summary>
    /// A pointer held so long flies the camera. A drag begins beyond the first distance and goes on beyond the second; squares.
    /// </summary>
    const float patience = 0.5f, firstDrag = 5, laterDrag = 0.1f, afterDrag = 0.1f;

    public bool enableCameraMove, enableObjectSwith, disableEventSystem;
    /// <summary>Comes back when this rests.</summary>
    public Node? disabledEventSystemGo;
    public Vector3 positionBackup, anglesBackup;

    float timeFromLastAction, fireDownTime = -1;
    Vector2 fireDownPosition, dragFromPosition;

    protected override void OnEnabled()
    {
        (positionBackup, anglesBackup) = (Node.LocalPosition, Node.LocalAngles);
        OpenPanel();
    }

    protected override void OnDisabled()
    {
        ClosePanel();
        disabledEventSystemGo.IfAlive()?.Active = true;
        disabledEventSystemGo = null;
        (Node.LocalPosition, Node.LocalAngles) = (positionBackup, anglesBackup);
    }

    protected override void OnFrame()
    {
        ShowPanel();
        if (!enableCameraMove) return;
        StopAllAnimations();
        // Also in a pause, which is the best time to look around.
        var time = Clock.RealDelta;
        timeFromLastAction += time;
        if (fireDownTime >= 0) fireDownTime += time;
        var pointer = World.Input.Pointer;
        foreach (var touch in World.Input.Events.OfType<InputEvent.Touch>().Where(touch => touch.Finger == 0))
            if (touch.Kind == TouchKind.Down && !IsOnPanel(touch.Place))
                (timeFromLastAction, fireDownTime, fireDownPosition, dragFromPosition) = (0, 0, touch.Place, touch.Place);
            else if (touch.Kind == TouchKind.Up) (timeFromLastAction, fireDownTime) = (0, -1);
        if (fireDownTime <= 0) return;
        if (Vector2.DistanceSquared(dragFromPosition, pointer) > (dragFromPosition == fireDownPosition ? firstDrag : laterDrag))
        {
            OnFireDrag(dragFromPosition, pointer);
            (dragFromPosition, fireDownTime) = (pointer, afterDrag);
        }
        else if (fireDownTime > patience) OnFireHold(pointer);
    }

    void StopAllAnimations()
    {
        Node.Get<Animator>()?.Enabled = false;
        Node.Get<MotionPlayer>()?.Enabled = false;
    }

    internal void OnFireDrag(Vector2 from, Vector2 to)
    {
        const float degree = MathF.PI / 180;
        var way = (to - from) * turning * degree;
        Node.Rotation = Quaternion.CreateFromAxisAngle(Node.Right, -way.Y / Drawing.Height) * Node.Rotation;
        Node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, way.X / Drawing.Width) * Node.Rotation;
    }

    internal void OnFireHold(Vector2 position)
    {
        var (x, y) = (position.X / Drawing.Width - 0.5f, position.Y / Drawing.Height - 0.5f);
        var way = MathF.Abs(x) > 1 / 4f ? Node.Right * x : MathF.Abs(y) > 1 / 3f ? Node.Up * y : Node.Forward * y;
        Node.Position += way * speed * Clock.RealDelta;
    }
}
