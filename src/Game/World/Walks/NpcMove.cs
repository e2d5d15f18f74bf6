namespace Velmora.Game;

/// <summary>Townspeople on errands: they walk their paths one after the other, or any of them, and do something on the way.</summary>
public sealed class NpcMove : Component
{
    const float nearlyThere = 0.99f, turnsInto = 0.4f;

    /// <param name="startAnim">These two are for those who walk any one path at a time.</param>
    /// <param name="disappear">Once he has arrived, he goes in somewhere.</param>
    public sealed record stPathParam(PathBezier path, string startAnim = "", string endAnim = "",
        bool disappear = false, float beginDisappear = 0, params NpcAct[] acts);

    public required stPathParam[] paths { get; init; }
    public bool loop { get; init; } = true;
    /// <summary>Any one path at a time, not all of them in a row.</summary>
    public bool onlyOne { get; init; }
    /// <summary>Seconds before he sets out again.</summary>
    public float internalTime { get; init; } = 2;
    /// <summary>He stays where he is.</summary>
    public bool forbid { get; set; }
    /// <summary>He looks where he goes.</summary>
    public bool adjustRot { get; init; } = true;

    Walk walk = null!;
    int curIndex;
    NpcAct? mCurNpcAct;
    bool bFinished;
    float since;

    stPathParam Now => paths[curIndex];

    protected override void OnCreated()
    {
        walk = new(Node) { Turns = adjustRot };
        if (paths.Length > 0) Begin(onlyOne ? RandUtils.Rand(0, paths.Length) : 0);
    }

    void Begin(int path)
    {
        curIndex = path;
        walk.Take(Now.path, reverse: false);
        mCurNpcAct = Now.acts.Length == 0 ? null : Now.acts[RandUtils.Rand(0, Now.acts.Length)];
        mCurNpcAct?.Reset();
        walk.Show(true);
        PlayAnim(onlyOne && Now.startAnim.Length > 0 ? Now.startAnim : "Run");
    }

    public void PlayAnim(string name) { if (name.Length > 0) walk.Play(name, turnsInto); }

    protected override void OnFrame()
    {
        if (forbid || paths.Length == 0 || !Now.path.IsAlive) return;
        if (mCurNpcAct is { Executing: true, Completed: false } act) { act.Update(); return; }
        if (bFinished) { Finished(); return; }
        var at = walk.Step(Clock.Delta);
        if (walk.Done < nearlyThere) { if (mCurNpcAct?.CanExecute(at) == true) mCurNpcAct.DoAct(Node, walk); return; }
        if (!onlyOne && curIndex < paths.Length - 1) { Begin(curIndex + 1); return; }
        (bFinished, since) = (true, 0);
        PlayAnim(onlyOne && Now.endAnim.Length > 0 ? Now.endAnim : "Idle");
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
