using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class AnimationEventHelper
{
    public void DoCustomEvent(int idx)
    {
        if (idx < 0 || idx >= customEvents.Length) { Journal.Warn($"{Node.Path} has no event {idx}"); return; }
        if (customEvents[idx] is { evType: CustomEventType.ChangeTargetAnimatorState, strParams: [var state, ..] } what)
            ChangeTargetAnimatorState(what.objs, state);
    }
}

partial class AutoDestory
{
    public void DestorySelf() => Node.Destroy();
}

partial class FlowerShowController
{
    public int ShowCount
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            for (var i = 0; i < flowers; i++) Node.Find($"Flower{i}")?.Active = i < value;
        }
    }
}

partial class LevelAnimController
{
    /// <summary>What the moment said at which it stands.</summary>
    public int eventValue { get; set; }

    public float PlayingSpeed => Player?.Current?.Speed ?? 0;
    public void PlayObjectAnim(Node? go, string animName) => go.IfAlive()?.Get<MotionPlayer>()?.Play(animName);

    public void OnAnimEvent(int value)
    {
        if (eventAction != 1 || Player?.Current is not { } line) return;
        (line.Speed, eventValue) = (0, value);
    }
}
