namespace Velmora.Game;

/// <summary>
/// A captain in the harbour. The player's own stands at the quay and now and then is pleased with himself; others come along, stop once to look
/// around, and are gone for a while.
/// </summary>
[Scripted]
public sealed class Patrol : Component
{
    public enum PatrolPathState { NONE, HAVEPATH, MOVING, END }

    const float restsFirst = 5, idles = 4, cheers = 2, looks = 2;

    public long playerId { get; set; }
    public string str_RoleName { get; set; } = "";
    public bool ShowName { get; set; } = true;
    public bool isMine { get; private set; }
    /// <summary>He is on his way, or stands there.</summary>
    public bool IsSeen => isMine || state == PatrolPathState.MOVING;

    Walk walk = null!;
    PatrolPathState state;
    int pauseAt;
    bool paused, cheering;
    float waits, rested;

    protected override void OnCreated()
    {
        walk = new(Node);
        isMine = playerId == GameMgr.Player.ID;
        if ((isMine ? PathUtils.s_MinePathMgr : PathUtils.s_OtherPathMgr) is { } paths) Node.Position = paths.born;
        walk.Show(isMine);
        if (isMine) Listen(this, EID_UI_REFRESH, _ => str_RoleName = GameMgr.Player.NickName);
    }

    protected override void OnFrame() { if (isMine) UpdateSelfPath(); else UpdateOtherPath(); }

    void UpdateSelfPath()
    {
        switch (state)
        {
            case PatrolPathState.NONE:
                if (PathUtils.s_MinePathMgr?.RandPath(Node.Position, out var reverse) is { } path) { walk.Take(path, reverse); state = PatrolPathState.MOVING; }
                else state = PatrolPathState.END;
                break;
            case PatrolPathState.MOVING:
                walk.Play("Run");
                walk.Step(Clock.Delta);
                if (walk.Arrived) state = PatrolPathState.END;
                break;
            default: Rest(); break;
        }
    }

    void Rest()
    {
        rested += Clock.Delta;
        waits -= Clock.Delta;
        if (rested > restsFirst && waits <= 0) (cheering, waits) = (!cheering, cheering ? idles : cheers);
        walk.Play(cheering ? "Victory" : "Idle");
        if (World.Scenes.FindActive("CameraContainer")?.Find<Camera>("Camera") is { } eye) walk.Face(eye.Node.Position - Node.Position, Clock.Delta);
    }

    void UpdateOtherPath()
    {
        if (waits > 0 && (waits -= Clock.Delta) > 0) return;
        switch (state)
        {
            case PatrolPathState.NONE:
                if (!PathUtils.CanRandomPath() || PathUtils.s_OtherPathMgr?.RandPath() is not { IsAlive: true } path) return;
                walk.Take(path, RandUtils.Rand(0, 2) == 1);
                (pauseAt, paused, state) = (RandUtils.Rand(30, 70), false, PatrolPathState.MOVING);
                walk.Step(0);
                walk.Show(true);
                break;
            case PatrolPathState.MOVING:
                walk.Play("Run");
                var at = walk.Step(Clock.Delta);
                if (walk.Arrived)
                {
                    walk.Show(false);
                    (state, waits) = (PatrolPathState.NONE, RandUtils.Rand(5, 20));
                }
                else if (at == pauseAt && !paused)
                {
                    (paused, waits) = (true, looks);
                    walk.Play("Idle");
                }
                break;
        }
    }
}
