using System.Numerics;

namespace Velmora.Game;

/// <summary>Something that is done once on the way: a movement, for a while, perhaps turned to something.</summary>
public sealed class NpcAct
{
    const float turnsInto = 0.5f, apart = 0.2f;

    /// <summary>Where on the path it may begin.</summary>
    public required int[] actPathPercents { get; init; }
    public string anim { get; init; } = "Idle";
    /// <summary>Any of them ends it; without them he goes on as before.</summary>
    public string[] endAnims { get; init; } = [];
    /// <summary>Degrees to which he turns meanwhile; zero leaves him as he is.</summary>
    public Vector3 rot { get; init; }
    public float totalTime { get; init; } = 2;
    public bool Completed { get; private set; }
    public bool Executing { get; private set; }
    /// <summary>Seconds since it ended.</summary>
    public double CompletedTime => Now - completedTime;

    static double Now => World.Current.Clock.Now;
    int actPathPercent;
    double beginExecuteTime, completedTime = double.MinValue;
    Quaternion oldRot;
    Node? who;
    Walk? walk;

    public bool CanExecute(int percent)
    {
        if (actPathPercents.Length == 0) return false;
        if (actPathPercent == 0) actPathPercent = actPathPercents[RandUtils.Rand(0, actPathPercents.Length)];
        return actPathPercent > 0 && percent == actPathPercent && !Executing && CompletedTime > apart;
    }

    internal void DoAct(Node node, Walk by)
    {
        (who, walk, Executing, Completed, beginExecuteTime) = (node, by, true, false, Now);
        if (anim.Length > 0) by.Play(anim, turnsInto);
        if (rot == default) return;
        oldRot = node.LocalRotation;
        node.LocalAngles = rot;
    }

    public void Update()
    {
        if (Completed || Now - beginExecuteTime < totalTime) return;
        (completedTime, Completed) = (Now, true);
        if (anim.Length > 0) walk?.Play(endAnims.Length > 0 ? endAnims[RandUtils.Rand(0, endAnims.Length)] : "Run", turnsInto);
        if (rot != default) who.IfAlive()?.LocalRotation = oldRot;
    }

    public void Reset() => (actPathPercent, Executing) = (0, false);
}

/// <summary>Somebody who stays where he is and does one thing or the other.</summary>
[Scripted]
public sealed class NpcIdleAct : Component
{
    const float turnsInto = 0.5f;

    public string idleAnim { get; set; } = "Idle";
    public string anim { get; set; } = "";
    public float idleTime { get; set; } = 6;
    public float animTime { get; set; } = 3;

    Walk walk = null!;
    bool bIdle;
    float left;

    protected override void OnCreated() => walk = new(Node);
    protected override void OnFrame()
    {
        if ((left -= Clock.Delta) > 0) return;
        bIdle = !bIdle;
        if ((bIdle ? idleAnim : anim) is { Length: > 0 } next) walk.Play(next, turnsInto);
        left = bIdle ? idleTime : animTime;
    }
}
