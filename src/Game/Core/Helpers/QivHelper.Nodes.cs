namespace Velmora.Game;

partial class QivHelper
{
    public static void SetLayer(Node node, int layer) { foreach (var below in node.Tree()) below.Layer = layer; }

    /// <summary>The first node of exactly that name, from here down.</summary>
    public static Node? SearchFirstInChildrenByName(Node node, string name) => node.Tree().FirstOrDefault(below => below.Name == name);

    /// <summary>Puts an empty node between an object and its parent, to move it without touching its own place.</summary>
    public static Node? CreateTransformHolder(Node? node)
    {
        if (node is null) return null;
        var holder = new Node("Holder_" + node.Name, node.Parent, active: node.IsActive);
        node.SetParent(holder);
        node.Active = true;
        return holder;
    }

    /// <summary>Shows an object and plays a motion or state of it; without a name what it plays by itself, from the start.</summary>
    public static void PlayGoAnim(Node node, string? animOrStateName)
    {
        node.Active = true;
        var named = !string.IsNullOrEmpty(animOrStateName);
        if (node.TryGet<MotionPlayer>(out var player))
        {
            player.Enabled = true;
            player.Play(named ? animOrStateName : null);
        }
        else if (node.TryGet<Animator>(out var animator))
        {
            animator.Enabled = true;
            if (named) animator.Play(animOrStateName!);
        }
    }

    public static void StopGoAnim(Node node)
    {
        node.Active = true;
        if (node.TryGet<MotionPlayer>(out var player)) player.Stop();
        else if (node.TryGet<Animator>(out var animator)) animator.Enabled = false;
    }

    static void Replay(MotionPlayer? animation, float speed)
    {
        if (animation?.Default is not { } motion) return;
        animation[motion.Name]!.Speed = speed;
        animation.Play(motion.Name);
    }

    /// <summary>Whether anything still moves. A looping state does so for ever, or for one pass.</summary>
    public static bool IsPlayingAnim(IEnumerable<Animator?>? animators, bool ignoreRepeatMotion) =>
        animators?.Any(animator => animator is { Running: true } && Busy(animator, ignoreRepeatMotion)) ?? false;
    public static bool IsPlayingAnim(Node node, bool ignoreRepeatMotion) =>
        IsPlayingAnim(node.Below<Animator>(), ignoreRepeatMotion)
            || node.Below<Puppet>().Any(puppet => puppet is { Running: true, IsPlaying: true });
    static bool Busy(Animator animator, bool onePass) =>
        animator.IsFading || animator.Current is { Length: > 0 } state && (state.Time < 1 || state.Loops && !onePass);

    /// <summary>
    /// Left and right change places in the picture that all cameras below make together, also those that are off: the last one turns it.
    /// </summary>
    public static void SetObjectCameraMirror(Node node, bool mirror)
    {
        var cameras = node.Below<Camera>(inactive: true).ToArray();
        var last = cameras.MaxBy(camera => camera.Depth);
        foreach (var camera in cameras) camera.Node.Need<CameraImageMirror>().Enabled = mirror && camera == last;
    }

    /// <summary>Lets an object throw a shadow. All shadows look alike, so the material does not matter.</summary>
    public static void SetObjectSimpleShadow(Node node, Material? shadowMaterial)
    {
        foreach (var renderer in node.Below<Renderer>(inactive: true)) renderer.CastsShadow = true;
    }
}
