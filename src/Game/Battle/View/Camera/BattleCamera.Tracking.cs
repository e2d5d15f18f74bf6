using System.Numerics;

namespace Velmora.Game;

// Where the camera wants to be, and how it gets there.
partial class BattleCamera
{
    const float interval = 0.1f, borderBlank = 0.05f, bottomBlank = 0.2f, widestForOne = 120;

    Vector3 toFocus, toPosition, currentFocus, currentPosition;
    float toFov, currentFov, untilTarget, untilFov, fovRate = 1;
    /// <summary>Until it has had a place in the fight, there is nowhere to glide from.</summary>
    bool placed;

    bool Follows => CurrentCameraMode is CameraMode.Camera_BattleAuto or CameraMode.Camera_FollowLeftFighters;
    float SpeedRate => FollowFighterHelper.IsActive ? FollowFighterHelper.FollowSpeedRate : moveRate;
    CameraMoveMode MoveMode => FollowFighterHelper.IsActive ? FollowFighterHelper.MoveMode : moveWay;
    bool EnableAutoFov => CurrentCameraMode == CameraMode.Camera_BattleAuto && !FollowFighterHelper.IsActive;

    public bool IsCurrentCloseToTarget => QivHelper.FEqual(currentPosition, toPosition, 0.001f)
        && QivHelper.FEqual(currentFocus, toFocus, 0.001f) && MathF.Abs(currentFov - toFov) < 0.0001f;

    protected override void OnLate()
    {
        if (Config is null || field is null) return;
        if (CurrentSSkillCamera.IsAlive() || IsPlayingAnimation && CurrentCameraMode != CameraMode.Camera_FbxAnimSmoothIn)
        {
            // Meanwhile everybody has moved.
            untilTarget = 0;
            return;
        }
        var passed = Clock.RealDelta;
        if (CurrentCameraMode is CameraMode.Camera_TweeningMove or CameraMode.Camera_FbxAnimSmoothIn) UpdateCurrent(passed);
        if (!Follows) return;
        if (CurrentCameraMode != CameraMode.Camera_BattleAuto || untilTarget <= 0) { UpdateTo(); untilTarget = interval; }
        untilTarget -= passed;
        if (EnableAutoFov)
        {
            if (untilFov <= 0) { toFov = CalculateFov(); untilFov = interval; }
            untilFov -= passed;
        }
        UpdateCurrent(passed);
    }

    void UpdateTo()
    {
        if (FollowFighterHelper is { IsActive: true } helper)
        {
            (toFocus, toFov) = (helper.GetFocus(), helper.Fov);
            toPosition = helper.UseAutoCameraPosition ? Config!.lockMode == 2 ? fieldPosition
                : Beside(field!.InverseTransformPoint(toFocus)) : helper.GetCameraPosition();
            return;
        }
        if (CurrentCameraMode == CameraMode.Camera_FollowLeftFighters)
        {
            var (focus, ahead, offset) = (battle.FighterMgr.LeftFighterFocus, battle.FighterMgr.LeftFighterForward, FollowCameraOffset);
            (toFocus, toFov) = (focus, FollowCameraFov);
            toPosition = focus + BattleMath.Cross(BattleMath.Up, ahead) * offset.X + BattleMath.Up * offset.Y + ahead * offset.Z;
            return;
        }
        var (size, depth) = (field!.Size, Config!.maxFocusWidth / 2);
        var middle = Vector3.Clamp(field.GetFightersAutoFocusLocal(), new(-size.X / 2, -size.Y / 2, -depth),
            new(size.X / 2, MathF.Max(Config.maxFocusHeight - size.Y / 2, -size.Y / 2), depth));
        toFocus = Config.lockMode == 3 ? fieldFocus : field.TransformPoint(middle);
        toPosition = MirrorSwapPosition(Config.lockMode is 2 or 3 ? fieldPosition : Beside(middle));
    }

    /// <summary>Some are seen larger than they are to be hit.</summary>
    static float SeenHeight(Fighter fighter) => MathF.Max(fighter.HitHeight, fighter.Ctrl?.Extent.Y ?? 0);

    /// <summary>The map's distance from a place on the field.</summary>
    Vector3 Beside(Vector3 local)
    {
        var place = field!.TransformPoint(local + Config!.offset);
        return Config.lockMode == 1 ? place with { Y = fieldPosition.Y } : place;
    }

    /// <summary>The angle in which everybody is seen with a little room around.</summary>
    public float CalculateFov()
    {
        if (Config is null || field is null) return currentFov;
        if (Config.lockMode == 3) return Config.defaultFov;
        var reach = 0f;
        foreach (var fighter in battle.FighterMgr.Fighters)
        {
            if (fighter is not { IsSpawned: true, IsDisposed: false, IsVisible: true, DyingTime: <= 1, IsDieFly: false }) continue;
            var local = Vector3.Abs(field.InverseTransformPoint(fighter.SeenPlace)) - field.Size * 0.501f;
            if (local.X > 0 || local.Y > 0 || local.Z > 0) continue;
            var place = Node.ToLocal(fighter.SeenPlace);
            var side = fighter.HitRadius + (fighter.Ctrl?.Extent.X ?? 0);
            Vector3 low = OnScreen(place with { X = place.X - side }), high = OnScreen(place + new Vector3(side, SeenHeight(fighter), 0));
            reach = MathF.Max(reach, 2 * MathF.Max(MathF.Max(0.5f + borderBlank - low.X, 0.5f + bottomBlank - low.Y),
                MathF.Max(high.X + borderBlank - 0.5f, high.Y + borderBlank - 0.5f)));
        }
        if (reach == 0) return currentFov;
        var fov = float.RadiansToDegrees(2 * MathF.Atan(reach * MathF.Tan(float.DegreesToRadians(RealCamera.FieldOfView) / 2)));
        return Math.Clamp(fov, Config.minFov,
            battle.FighterMgr.SoloFighter is null ? MathF.Max(Config.maxFov, Config.minFov) : widestForOne);

        Vector3 OnScreen(Vector3 place) => RealCamera.ToViewport(Node.ToWorld(place));
    }

    void UpdateCurrent(float passed)
    {
        if (SpeedRate >= 100) { SetCurrentCamera(EnableAutoFov, immediate: true); return; }
        var step = Config!.moveSpeed * SpeedRate * passed;
        switch (MoveMode)
        {
            case CameraMoveMode.Camera_SyncFocusPosition: TurnAndMove(passed); break;
            case CameraMoveMode.Camera_MoveFocusPosition: MoveFocus(); MovePosition(); break;
            case CameraMoveMode.Camera_MoveFocusFirst: if (MoveFocus()) MovePosition(); break;
            case CameraMoveMode.Camera_MovePositionFirst: if (MovePosition()) MoveFocus(); break;
        }
        SetCurrentCamera(EnableAutoFov, immediate: !placed);

        bool MoveFocus() => QivHelper.FEqual(currentFocus = BattleMath.MoveTowards(currentFocus, toFocus, step), toFocus, 0.001f);
        bool MovePosition() =>
            QivHelper.FEqual(currentPosition = BattleMath.MoveTowards(currentPosition, toPosition, step), toPosition, 0.001f);
    }

    /// <summary>
    /// Place, direction and angle arrive together. Near its goal the camera goes slowly; distances count by their squares.
    /// </summary>
    void TurnAndMove(float passed)
    {
        var (move, turn, zoom) = (Config!.moveSpeed * SpeedRate, Config.rotSpeed * SpeedRate, Config.fovSpeed * SpeedRate);
        var wanted = toFocus - toPosition;
        currentPosition = Node.Position;
        currentFocus = currentPosition + Node.Forward * wanted.Length();
        var now = currentFocus - currentPosition;
        var angle = Angle(wanted, now);
        float away = Vector3.DistanceSquared(currentPosition, toPosition), astray = Vector3.DistanceSquared(currentFocus, toFocus),
            nearer = MathF.Min(away, astray);
        if (syncSpeed && CurrentCameraMode is CameraMode.Camera_BattleAuto or CameraMode.Camera_FbxAnimSmoothIn)
            move = nearer < 0.5f ? MathF.Max(0.1f, nearer * move * 0.1f) : nearer < 10 ? nearer * move * 0.1f : move;
        var (difference, usual) = (MathF.Abs(toFov - currentFov), zoom);
        var time = MathF.Max(MathF.Max(nearer / move, angle / turn), difference / zoom);
        if (syncSpeed && time > 0) (turn, move, zoom) = (angle / time, astray / time, difference / time);
        fovRate = zoom / usual;

        now = Towards(now, wanted, angle, turn * passed);
        if (astray < away)
        {
            currentFocus = BattleMath.MoveTowards(currentFocus, toFocus, move * passed);
            currentPosition = currentFocus - now;
        }
        else
        {
            currentPosition = BattleMath.MoveTowards(currentPosition, toPosition, move * passed);
            currentFocus = currentPosition + now;
        }
    }

    static float Angle(Vector3 a, Vector3 b) =>
        float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / MathF.Max(a.Length() * b.Length(), 1e-6f), -1, 1)));
    /// <summary>Turns one direction towards another by at most some degrees. Both are equally long.</summary>
    static Vector3 Towards(Vector3 from, Vector3 to, float between, float degrees)
    {
        if (between <= degrees || between < 0.001f) return to;
        var axis = Vector3.Cross(from, to);
        if (axis.LengthSquared() < 1e-10f) axis = Vector3.UnitY;
        return Vector3.Transform(from, Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), float.DegreesToRadians(degrees)));
    }

    void GetCurrentCameraValues()
    {
        (currentPosition, currentFov) = (Node.Position, RealCamera.FieldOfView);
        currentFocus = currentPosition + Node.Forward * (Config?.offset ?? Vector3.One).Length();
        (toPosition, toFocus, toFov) = (currentPosition, currentFocus, currentFov);
        ResetChildTransform();
    }

    void SetCurrentCamera(bool autoFov, bool immediate)
    {
        if (immediate) (currentPosition, currentFocus, placed) = (toPosition, toFocus, true);
        Node.Position = currentPosition;
        Node.LookAt(currentFocus);
        if (immediate) currentFov = autoFov ? CalculateFov() : toFov;
        else
        {
            var step = (Config?.fovSpeed ?? 0) * SpeedRate * Clock.RealDelta
                * (MoveMode == CameraMoveMode.Camera_SyncFocusPosition ? fovRate : 1);
            currentFov += Math.Clamp(toFov - currentFov, -step, step);
        }
        RealCamera.FieldOfView = MathF.Max(currentFov, 0.1f);
    }
}
