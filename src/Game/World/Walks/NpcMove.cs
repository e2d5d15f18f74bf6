using System.Numerics;

namespace Velmora.Game;

/// <summary>Townspeople on errands: they walk their paths one after the other, or any of them, and do something on the way.</summary>
public sealed class NpcMove : Component
{
    const float nearlyThere = 0.99f;

    /// <param name="disappear">Once he has arrived, he goes in somewhere.</param>
    public sealed record stPathParam(PathBezier path, string startAnim = "", string endAnim = "", bool disappear = false, float beginDisappear = 0, params NpcAct[] acts);

    public required stPathParam[] paths { get; init; }
    public bool loop { get; init; } = true;
    /// <summary>Any one path at a time, not all of them in a row.</summary>
    public bool onlyOne { get; init; }
    /// <summary>Seconds before he sets out again.</summary>
    public float internalTime { get; init; } = 2;

    Walk walk = null!;
    int curIndex;
    NpcAct? mCurNpcAct;
    bool bFinished;
    float since;

    stPathParam Now => paths[curIndex];

    protected override void OnCreated()
    {
        walk = new(Node);
        if (paths.Length > 0) Begin(onlyOne ? RandUtils.Rand(0, paths.Length) : 0);
    }

    void Begin(int path)
    {
        curIndex = path;
        walk.Take(Now.path, reverse: false);
        mCurNpcAct = Now.acts.Length == 0 ? null : Now.acts[RandUtils.Rand(0, Now.acts.Length)];
        mCurNpcAct?.Reset();
        walk.Show(true);
        if (onlyOne && Now.startAnim.Length > 0) walk.Play(Now.startAnim);
    }

    protected override void OnFrame()
    {
        if (paths.Length == 0 || !Now.path.IsAlive) return;
        if (mCurNpcAct is { Executing: true, Completed: false } act) { act.Update(Clock.Delta, walk); return; }
        if (bFinished) { Finished(); return; }
        walk.Play("Run");
        var at = walk.Step(Clock.Delta);
        if (walk.Done < nearlyThere) { if (mCurNpcAct?.CanExecute(at) == true) mCurNpcAct.DoAct(Node, walk); return; }
        if (!onlyOne && curIndex < paths.Length - 1) { Begin(curIndex + 1); return; }
        (bFinished, since) = (true, 0);
        walk.Play(onlyOne && Now.endAnim.Length > 0 ? Now.endAnim : "Idle");
    }

    void Finished()
    {
        since += Clock.Delta;
        if (Now.disappear && since >= Now.beginDisappear) walk.Show(false);
        if (!loop || since < internalTime) return;
        bFinished = false;
        Begin(onlyOne ? RandUtils.Rand(0, paths.Length) : 0);
    }
}

/// <summary>Something that is done once on the way: a movement, for a while, perhaps turned to something.</summary>
public sealed class NpcAct
{
    /// <summary>Where on the path it may begin.</summary>
    public required int[] actPathPercents { get; init; }
    public string anim { get; init; } = "Idle";
    /// <summary>Degrees to which he turns meanwhile.</summary>
    public float? rot { get; init; }
    public float totalTime { get; init; } = 2;
    public bool Completed { get; private set; }
    public bool Executing { get; private set; }

    int actPathPercent;
    float since;

    public bool CanExecute(int percent)
    {
        if (actPathPercents.Length == 0 || Executing) return false;
        if (actPathPercent == 0) actPathPercent = actPathPercents[RandUtils.Rand(0, actPathPercents.Length)];
        // A frame may have passed over the very percent.
        return percent >= actPathPercent;
    }

    internal void DoAct(Node who, Walk walk)
    {
        (Executing, Completed, since) = (true, false, 0);
        walk.Play(anim);
        if (rot is { } degrees) who.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180);
    }

    internal void Update(float seconds, Walk walk)
    {
        if ((since += seconds) < totalTime) return;
        Completed = true;
        walk.Play("Run");
    }

    public void Reset() => (actPathPercent, Executing, Completed) = (0, false, false);
}

/// <summary>Somebody who stays where he is and does one thing or the other.</summary>
public sealed class NpcIdleAct : Component
{
    public string idleAnim { get; init; } = "Idle";
    public required string anim { get; init; }
    public float idleTime { get; init; } = 6;
    public float animTime { get; init; } = 3;

    Walk walk = null!;
    bool busy;
    float left;

    protected override void OnCreated() => walk = new(Node);
    protected override void OnFrame()
    {
        if ((left -= Clock.Delta) > 0) return;
        walk.Play(busy ? anim : idleAnim);
        left = busy ? animTime : idleTime;
        busy = !busy;
    }
}
