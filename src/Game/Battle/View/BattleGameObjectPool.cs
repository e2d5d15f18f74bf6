namespace Velmora.Game;

/// <summary>Keeps copies of templates that are needed again and again, switched off.</summary>
public sealed partial class BattleGameObjectPool : Component
{
    const int MAX_OBJECT_COUNT_TOTAL = 200, MAX_OBJECT_COUNT_PER_ORIGIN = 5;

    static BattleGameObjectPool? instance;
    readonly Dictionary<Node, Queue<Node>> pool = [];

    public static bool HasInstance => instance is { IsAlive: true };
    public static BattleGameObjectPool Instance
    {
        get
        {
            if (HasInstance) return instance!;
            var home = new Node("BattleGameObjectPool");
            World.Current.Scenes.Keep(home);
            return instance = home.Add<BattleGameObjectPool>();
        }
    }

    int Total => pool.Values.Sum(queue => queue.Count);
    Queue<Node> Of(Node origin) => pool.TryGetValue(origin, out var queue) ? queue : pool[origin] = [];

    public Node? PopGameObject(Node? origin)
    {
        if (origin is null) return null;
        // Some have gone with whatever they hung on.
        while (Of(origin).TryDequeue(out var used)) if (used is { IsAlive: true, IsDoomed: false }) return used;
        return origin.Copy();
    }

    /// <param name="ignoreCount">It is kept, however many there are.</param>
    public void ReclaimGameObject(AutoReclaim? ar, Node? origin, Node go, bool detachFromParent, bool ignoreCount)
    {
        if (origin is null || !go.IsAlive) return;
        ar?.Enabled = false;
        go.Active = false;
        if (!ignoreCount && (Of(origin).Count >= MAX_OBJECT_COUNT_PER_ORIGIN || Total >= MAX_OBJECT_COUNT_TOTAL)) { go.Destroy(); return; }
        if (detachFromParent) go.SetParent(Node);
        Of(origin).Enqueue(go);
    }

    /// <summary>Makes copies ahead.</summary>
    public void Precache(Node origin, int cnt)
    {
        var ready = Enumerable.Range(0, Math.Min(cnt, MAX_OBJECT_COUNT_PER_ORIGIN)).Select(_ => PopGameObject(origin)!).ToArray();
        foreach (var go in ready) ReclaimGameObject(null, origin, go, true, false);
    }

    public void Clean()
    {
        foreach (var go in pool.Values.SelectMany(queue => queue)) go.IfAlive()?.Destroy();
        pool.Clear();
    }

    protected override void OnDestroyed()
    {
        Clean();
        if (instance == this) instance = null;
    }
}

/// <summary>Hands its object back to the pool after a while.</summary>
public sealed class AutoReclaim : Component
{
    float liveTime;

    public float aliveTime { get; set; }
    public Node? origin { get; set; }
    public bool detachFromParent { get; set; }
    public bool ignoreCount { get; set; }

    public void Reclaim() => BattleGameObjectPool.Instance.ReclaimGameObject(this, origin, Node, detachFromParent, ignoreCount);

    protected override void OnEnabled() => liveTime = 0;
    protected override void OnFrame()
    {
        if (liveTime <= aliveTime) { liveTime += Clock.Delta; return; }
        Reclaim();
        EventMgr.Raise(EID_RECLAIM_GAMEOBJECT, this);
    }
}
