using System.Numerics;

namespace Velmora.Game;

/// <summary>Shows effects while a model is in certain states.</summary>
public sealed class StateEffectConfig : Component
{
    /// <param name="lifeTime">In seconds; with 0 it ends with the state.</param>
    /// <param name="nodeName">Where it hangs; empty for the model itself.</param>
    public sealed record StateEffectData(string stateName, Node? effectOrigin, float lifeTime = 0,
        bool destoryOnLeaveState = false, string nodeName = "")
    {
        public int stateHash { get; } = Controller.Hash(stateName);
    }

    sealed record ActiveStateEffect(Node effect, float maxTime, bool destoryOnLeaveState) { public float time { get; set; } }

    public StateEffectData[] stateEffects { get; set; } = [];

    readonly List<ActiveStateEffect> activeEffects = [];
    int lastState;

    protected override void OnFrame()
    {
        if (Node.Get<Animator>()?.Current.Hash is { } state and not 0 && state != lastState)
        {
            lastState = state;
            End(effect => effect.destoryOnLeaveState || effect.maxTime == 0);
            OnEnterState(state);
        }
        foreach (var effect in activeEffects) effect.time += Clock.Delta;
        End(effect => effect.maxTime > 0 && effect.time >= effect.maxTime);
    }

    void OnEnterState(int stateHash)
    {
        foreach (var entry in stateEffects)
        {
            if (entry.stateHash != stateHash || entry.effectOrigin is not { } origin) continue;
            var effect = origin.Copy(FindChildNode(Node, entry.nodeName));
            (effect.LocalPosition, effect.LocalRotation, effect.LocalScale, effect.Active) =
                (Vector3.Zero, Quaternion.Identity, Vector3.One, true);
            activeEffects.Add(new(effect, entry.lifeTime, entry.destoryOnLeaveState));
        }
    }

    public static Node? FindChildNode(Node node, string nodeName) =>
        nodeName.Length == 0 ? node : node.Tree().FirstOrDefault(below => below.Name == nodeName);

    void End(Predicate<ActiveStateEffect> which)
    {
        foreach (var effect in activeEffects.FindAll(which)) effect.effect.IfAlive()?.Destroy();
        activeEffects.RemoveAll(which);
    }

    protected override void OnDisabled()
    {
        End(_ => true);
        lastState = 0;
    }
}
