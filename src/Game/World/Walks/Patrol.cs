/*
 * Drives a captain frame by frame through one of two state machines that share the same fields.
 * The player's own looks for a path to currentScreen, walks it to its end and rests until the
 * screen changes. Another one takes a random path, pauses on the way, fades at the end and stays
 * hidden until waits has run out, then begins again. Walk does the moving and animating, while
 * PathUtils supplies the paths; without any, the own captain idles and the others stay unseen.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// A captain in the harbour. The player's own follows him to the part of the quay where he is busy, and now and then is pleased
/// with himself; others come along, stop once to look around, and are gone for a while.
/// </summary>
[Scripted]
public sealed class Patrol : Component
{
    public enum PatrolPathState { NONE, HAVEPATH, MOVING, END }

    const float restsFirst = 5, idles = 4, cheers = 2, looks = 2, fades = 1;
    const int places = 3;

    public long playerId { get; set; }
    /// <summary>
    /// May be set before OnCreated, when there is no label yet; OnCreated then hands the name over
    /// itself.
    /// </summary>
    public string str_RoleName { get; set { field = value; lookCam?.SetRoleName(value); } } = "";
    public bool ShowName { get; set { field = value; lookCam?.Node.Active = value; } } = true;
    public bool isMine { get; set; }
    /// <summary>The part of the quay that the player looks at, from 0 to 2.</summary>
    public int currentScreen { get; set; }
    /// <summary>How far behind the paths he goes, so that two of them can meet.</summary>
    public float Lane { get; init; }
    /// <summary>The player has chosen another face.</summary>
    public Action? Disguised { get; init; }
    /// <summary>He is out of sight for a while.</summary>
    public Action? Gone { get; init; }
    /// <summary>Where names are written; without it he has none.</summary>
    public Node? Names { get; set; }

    int face;
    Walk walk = null!;
    LookForCamera? lookCam;
    PatrolPathState state;
    /// <summary>
    /// A previousScreen of -1 means that he hasn't looked for a path yet. pauseAt is a percent of
    /// the path, as Walk.Step returns it.
    /// </summary>
    int previousScreen = -1, pauseAt;
    bool walked, paused, cheering;
    /// <summary>
    /// waits counts down, both for pauses and for the time out of sight. rested only grows, so the
    /// first long rest is asked of him once and not at each place.
    /// </summary>
    float waits, rested, fading;

    protected override void OnCreated()
    {
        walk = new(Node) { Beside = new(0, 0, -Lane) };
        // Either the creator's flag or a matching ID makes him the player's own.
        isMine |= playerId == GameMgr.Player.ID;
        if (Names.IfAlive() is { } over)
        {
            var bar = UIGameObjectPool.FetchPlayerName();
            bar.SetParent(over, keepWorld: false);
            bar.MoveToFirst();
            lookCam = bar.Need<LookForCamera>();
            (lookCam.Whom, lookCam.Touched, lookCam.Plates, lookCam.IsFirst) = (Node, Meet, over.Find("GrpBuilding"), isMine);
            lookCam.SetRoleName(str_RoleName);
            bar.Active = ShowName;
        }
        if ((isMine ? PathUtils.s_MinePathMgr : PathUtils.s_OtherPathMgr) is { } paths) Node.Position = paths.born;
        face = GameMgr.Player.PortraitIconID;
        if (isMine) Listen(this, EID_UI_REFRESH, _ =>
        {
            str_RoleName = GameMgr.Player.NickName;
            // The event also comes for other changes, so Disguised is called only when the icon
            // differs from the one last seen.
            if (face == GameMgr.Player.PortraitIconID) return;
            face = GameMgr.Player.PortraitIconID;
            Disguised?.Invoke();
        });
        else Hide();
    }

    protected override void OnDestroyed() => UIGameObjectPool.GarbagePlayerName(lookCam.IfAlive()?.Node);

    void Meet() { if (isMine) UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_PLAYER_INFOR, null); else UIViewPlayerPage.Visit(playerId); }

    void Hide()
    {
        walk.Show(false);
        lookCam?.Hide();
    }

    protected override void OnFrame() { if (isMine) UpdateSelfPath(); else UpdateOtherPath(); }

    /// <summary>
    /// Null for a screen outside 0 to 2, and when the terrain or its marked point can't be found.
    /// </summary>
    static Vector3? Place(int screen) =>
        screen is < 0 or >= places ? null : World.Current.Scenes.FindActive("terrain")?.Find($"MinePoint/point_{screen}")?.Position;

    void UpdateSelfPath()
    {
        if (PathUtils.s_MinePathMgr is not { PathNum: > 0 } paths) { walk.Play("Idle"); return; }
        switch (state)
        {
            case PatrolPathState.NONE:
                // The first search starts where he stands; later ones start from the marked point
                // of the screen he was sent to last.
                var from = previousScreen < 0 ? Node.Position : Place(previousScreen);
                var reverse = false;
                var path = from is { } here && Place(currentScreen) is { } there ? paths.RandPath(here, there, out reverse) : null;
                // Only on the first search will any path do that begins or ends near him, even if
                // it doesn't lead to the current screen.
                if (path is null && previousScreen < 0) path = paths.RandPath(Node.Position, out reverse);
                // Without a path he goes to END, and previousScreen still moves on, so he rests
                // where he is instead of searching again each frame.
                if (path is not null) walk.Take(path, reverse);
                (state, previousScreen) = (path is null ? PatrolPathState.END : PatrolPathState.HAVEPATH, currentScreen);
                break;
            case PatrolPathState.HAVEPATH or PatrolPathState.MOVING:
                walk.Play("Run");
                if (walk.Arrived) { state = PatrolPathState.END; break; }
                state = PatrolPathState.MOVING;
                walk.Step(Clock.Delta);
                break;
            default:
                // The screen is compared only here, so a change made while he walks waits until he
                // has arrived.
                if (currentScreen != previousScreen) state = PatrolPathState.NONE; else Rest();
                break;
        }
    }

    void Rest()
    {
        rested += Clock.Delta;
        waits -= Clock.Delta;
        // Both values are worked out from the old cheering: once 5 seconds have passed he cheers
        // for 2, then idles for 4, and so on.
        if (rested > restsFirst && waits <= 0) (cheering, waits) = (!cheering, cheering ? idles : cheers);
        walk.Play(cheering ? "Victory" : "Idle", cheering ? 0.5f : 0.1f);
        // At the last place he looks at his ship.
        if (currentScreen < places - 1 && LookForCamera.Viewer is { } eye) walk.Face(eye.Node.Position - Node.Position, Clock.Delta);
    }

    void UpdateOtherPath()
    {
        // Goes before the states, because state is already NONE while he fades and he would
        // otherwise set out again.
        if (fading > 0) { Fade(); return; }
        if (waits > 0 && (waits -= Clock.Delta) > 0) return;
        switch (state)
        {
            case PatrolPathState.NONE:
                // The paths are checked first, since a yes from CanRandomPath uses up the second
                // that all captains share.
                if (PathUtils.s_OtherPathMgr is not { PathNum: > 0 } paths || !PathUtils.CanRandomPath()) return;
                if (paths.RandPath() is not { IsAlive: true } path) return;
                // His first walk is always forwards; later ones may run from end to start.
                walk.Take(path, walked && RandUtils.Rand(0, 2) == 1);
                (walked, pauseAt, state) = (true, RandUtils.Rand(30, 70), PatrolPathState.HAVEPATH);
                break;
            case PatrolPathState.HAVEPATH:
                // A step of no time puts him at the start of the path while still hidden. Shown
                // earlier, he would appear for a moment where he vanished, or still dissolved.
                walk.Step(0);
                walk.Fade(1);
                walk.Show(true);
                lookCam?.FadeName(true);
                state = PatrolPathState.MOVING;
                break;
            case PatrolPathState.MOVING:
                walk.Play("Run");
                if (walk.Arrived) { state = PatrolPathState.END; break; }
                // The same percent can last for several frames; paused keeps him from stopping
                // again in the next one.
                if (walk.Step(Clock.Delta) != pauseAt || paused) break;
                (paused, waits) = (true, looks);
                walk.Play("Idle");
                break;
            default:
                walk.Play("Idle");
                lookCam?.FadeName(false);
                (state, fading) = (PatrolPathState.NONE, fades);
                break;
        }
    }

    void Fade()
    {
        fading -= Clock.Delta;
        walk.Fade(MathF.Max(fading / fades, 0));
        if (fading > 0) return;
        Hide();
        // Counted from the moment he is hidden; until it runs out, UpdateOtherPath returns before
        // it looks for a path.
        waits = RandUtils.Rand(5, 20);
        Gone?.Invoke();
    }
}
