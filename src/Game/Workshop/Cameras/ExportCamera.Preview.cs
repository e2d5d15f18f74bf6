/*
 * Plays how one of the placed cameras would behave in a fight. OnFrame compares the wish simulate
 * with the state doingSimulate and starts or stops the preview. Two routines then share
 * simulatePostion, simulateFocus and simulateFov: SimulateCamera sets these goals one after the
 * other, while DoCameraSimulateMove calls Step each frame to bring the camera nearer to them.
 * SimulateChild stores the camera's own values in backup before either is started, and
 * StopSimulate ends both and puts the values back.
 */
using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// What a camera does in a fight, without one: first the way by which it comes, then everything that it may look at.
partial class ExportCamera
{
    /// <summary>
    /// The first is in degrees of the angle of view, the second in units a second.
    /// </summary>
    const float arrived = 0.001f, slowest = 0.5f;

    public bool simulate;
    /// <summary>Which one is shown.</summary>
    public int simulateCameraId = 1;
    public float speedRate = 1;
    /// <summary>Place, direction and angle of view arrive together.</summary>
    public bool syncSpeed;

    bool doingSimulate;
    Camera? doingSimulateCamera;
    (Vector3 Position, Vector3 Angles, float Fov) backup;
    Vector3 simulatePostion, simulateFocus;
    float simulateFov;
    Routine? timeline, moving;
    readonly Gizmos gizmos = new();

    public bool IsSimulating => doingSimulate;
    public float MoveSpeed => moveSpeed * speedRate;
    public float RotateSpeed => rotateSpeed * speedRate;
    public float FovSpeed => fovSpeed * speedRate;

    protected override void OnFrame()
    {
        // The id counts from 1, the index from 0. If SimulateChild gives up, doingSimulate stays
        // false and the next frame tries again.
        if (simulate && !doingSimulate) SimulateChild(simulateCameraId - 1);
        else if (!simulate && doingSimulate) StopSimulate();
        if (!doingSimulate) UpdateCameraOption(); else Mark();
    }

    /// <summary>The field, and what the camera has to look at.</summary>
    void Mark()
    {
        if (doingSimulateCamera.IfAlive() is not { } shown) return;
        FieldOf(shown)?.Outline(gizmos, new(1, 0.89f, 0.57f, 1));
        gizmos.Cube(simulateFocus, 0.5f, new(1, 0, 0, 1));
        gizmos.Show(shown);
    }
    protected override void OnDisabled()
    {
        StopSimulate();
        // None of them may stay between the player and the harbour.
        foreach (var (_, node) in Cameras) node.Active = false;
    }

    internal void SimulateChild(int idx)
    {
        if (doingSimulate) return;
        var (name, way) = (camera + (idx + 1), GetChildComponentsNameStartWith<Camera>(Node, start + (idx + 1)));
        foreach (var child in Node.Children) child.Active = child.Name == name;
        if (Node.Find(name) is not { } shown || GetCameraOptionByNode(shown) is not { lockMode: not CameraLockMode.All } option) return;
        // There must be exactly one camera below the node, a field beside it, and a view that is
        // not parallel to the field's middle plane. The state changes only after these tests, so
        // there is nothing to undo when one fails.
        if (Only(shown) is not { } found || FieldOf(found) is not { } box || CameraField.Of(found, box) is not { } seen) return;
        (doingSimulate, doingSimulateCamera) = (true, found);
        backup = (found.Node.Position, found.Node.Angles, found.FieldOfView);
        timeline = Run(SimulateCamera(found, seen, option, way));
        moving = Run(DoCameraSimulateMove(found));
    }

    void StopSimulate()
    {
        if (!doingSimulate) return;
        // Both routines end before the camera gets its values back, so that no later step moves it
        // away again.
        timeline?.Stop();
        moving?.Stop();
        gizmos.Hide();
        if (doingSimulateCamera.IfAlive() is { } shown) (shown.Node.Position, shown.Node.Angles, shown.FieldOfView) = backup;
        (doingSimulate, doingSimulateCamera, timeline, moving) = (false, null, null, null);
    }

    /// <summary>
    /// The offset keeps the camera's distance and direction to the focus. Mode Y then holds the
    /// height from backup, and Position holds the whole place, so that the camera can only turn.
    /// </summary>
    void LookAt(Vector3 focus, CameraField seen, CameraLockMode mode) => (simulateFocus, simulatePostion) = (focus, mode switch
    {
        CameraLockMode.Y => (focus + seen.Offset) with { Y = backup.Position.Y },
        CameraLockMode.Position => backup.Position,
        _ => focus + seen.Offset,
    });

    IEnumerator SimulateCamera(Camera shown, CameraField seen, AdditionBattleCameraOption option, Camera[] way)
    {
        LookAt(seen.Focus, seen, option.lockMode);
        simulateFov = backup.Fov;
        if (way.Length > 0)
        {
            yield return Come(shown, seen.Offset.Length(), option, way);
            LookAt(seen.Centre + seen.Up * (1 - seen.Size.Y / 2), seen, option.lockMode);
            simulateFov = backup.Fov;
            yield return Wait.Seconds(6);
            (speedRate, syncSpeed) = (1, false);
        }
        foreach (var fov in new[] { option.minFov, option.maxFov })
        {
            simulateFov = fov;
            yield return Wait.Seconds(3);
        }
        // Heights count from the middle of the field: with a field 4.5 high and the default
        // options they run from -2.25 to 7.75, and side is 8. The four stops below go round that
        // rectangle edge by edge.
        var (floor, height, side) = (-seen.Size.Y / 2, option.maxFocusHeight, option.maxFocusWidth / 2);
        Vector3 Place(float up, float ahead, float right = 0) => seen.Centre + seen.Up * up + seen.Forward * ahead + seen.Right * right;
        foreach (var (up, ahead) in new[] { (floor + height, side), (floor + height, -side), (floor, -side), (floor, side) })
        {
            LookAt(Place(up, ahead), seen, option.lockMode);
            foreach (var fov in new[] { option.maxFov, option.minFov })
            {
                simulateFov = fov;
                yield return Wait.Seconds(1.5f);
            }
        }
        while (true)
        {
            LookAt(Place(Any(floor, floor + height), Any(-side, side), Any(-seen.Size.X / 2, seen.Size.X / 2)), seen, option.lockMode);
            simulateFov = Any(option.minFov, option.maxFov);
            yield return Wait.Seconds(1.5f);
        }

        static float Any(float least, float most) => least + Random.Shared.NextSingle() * (most - least);
    }

    /// <summary>Cuts to the first stop, and goes on from there to each further one.</summary>
    IEnumerator Come(Camera shown, float distance, AdditionBattleCameraOption option, Camera[] way)
    {
        (speedRate, syncSpeed) = (option.startCameraSpeed, option.syncStartCameraSpeed);
        (shown.Node.Position, shown.Node.Angles, shown.FieldOfView) = (way[0].Node.Position, way[0].Node.Angles, way[0].FieldOfView);
        // The goal is where the camera already stands, so that Step holds it there during the
        // wait.
        Aim(way[0]);
        yield return Wait.Seconds(1);
        foreach (var stop in way.Skip(1))
        {
            Aim(stop);
            while (!Arrived()) yield return null;
        }

        void Aim(Camera at)
        {
            (simulatePostion, simulateFov) = (at.Node.Position, at.FieldOfView);
            simulateFocus = simulatePostion + at.Node.Forward * distance;
        }
        bool Arrived()
        {
            var place = shown.Node.Position;
            var focus = place + shown.Node.Forward * (simulateFocus - simulatePostion).Length();
            // Squared distances below 0.001 count as met, which is about 0.03 units. Comparing the
            // focus as well makes sure that the direction has arrived.
            return VectorClose(place, simulatePostion) && VectorClose(focus, simulateFocus)
                && MathF.Abs(shown.FieldOfView - simulateFov) < arrived;
        }
    }

    IEnumerator DoCameraSimulateMove(Camera shown)
    {
        while (true)
        {
            // Waits first, so that the timeline can set its goals before a step reads them.
            yield return null;
            Step(shown, Clock.RealDelta, Clock.Delta);
        }
    }

    /// <summary>One step towards the place and the focus that are wanted.</summary>
    internal void Step(Camera shown, float real, float scaled)
    {
        var (move, turn, zoom, stretch) = (MoveSpeed, RotateSpeed, FovSpeed, MoveSpeed);
        var wanted = simulateFocus - simulatePostion;
        var place = shown.Node.Position;
        var focus = place + shown.Node.Forward * wanted.Length();
        var now = focus - place;
        var (angle, longer) = (CameraSteps.Angle(wanted, now), MathF.Abs(wanted.Length() - now.Length()));
        var (away, astray) = (Vector3.Distance(simulatePostion, place), Vector3.Distance(simulateFocus, focus));
        var wider = MathF.Abs(simulateFov - shown.FieldOfView);
        if (syncSpeed)
        {
            // The slowest of moving, turning and zooming sets the time, and the others are slowed
            // to match. With place and focus both 40 units away at speed 20, 80 degrees to turn at
            // 80 and 15 to zoom at 30, time is 2, so turn becomes 40 and zoom 7.5. Each step works
            // this out anew.
            var time = MathF.Max(MathF.Max(MathF.Min(away, astray) / move, angle / turn), wider / zoom);
            // A time of 0 means that nothing is left to do, and dividing by it must be avoided.
            if (time > 0) (move, turn, zoom, stretch) = (astray / time, angle / time, wider / time, longer / time);
        }
        else if (angle > 0 && turn > 0) stretch = longer / (angle / turn);

        // Even with a stretch of 0 the length may still change by 0.5 units a second.
        now = CameraSteps.Turned(now, wanted, turn * real, MathF.Max(stretch, slowest) * scaled);
        // The end nearer to its goal moves, and the other follows in the new direction and length.
        if (away <= astray)
        {
            place = BattleMath.MoveTowards(place, simulatePostion, move * real);
            focus = place + now;
        }
        else
        {
            focus = BattleMath.MoveTowards(focus, simulateFocus, move * real);
            place = focus - now;
        }
        shown.Node.Position = place;
        shown.Node.LookAt(focus, Vector3.UnitY);
        shown.FieldOfView = CameraSteps.Approach(shown.FieldOfView, simulateFov, zoom * real);
    }
}
