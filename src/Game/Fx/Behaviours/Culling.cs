using System.Numerics;

namespace Velmora.Game;

/// <summary>Balls that are held against the view of a camera; tells of each that comes into it or leaves it.</summary>
public sealed class VisibilityGroup
{
    Vector3[] places = [];
    bool?[] seen = [];

    public Camera? Camera { get; set; }
    public Action<int, bool>? Changed { get; set; }

    /// <summary>Takes other balls. Each is told of anew.</summary>
    public void Hand(int count) => (places, seen) = (new Vector3[count], new bool?[count]);

    public void Look(Func<int, Vector3> place, float radius)
    {
        if (Camera is not { IsAlive: true } eye) return;
        for (var i = 0; i < seen.Length; i++)
        {
            var sees = Sees(eye, places[i] = place(i), radius);
            if (seen[i] == sees) continue;
            seen[i] = sees;
            Changed?.Invoke(i, sees);
        }
    }

    static bool Sees(Camera eye, Vector3 place, float radius)
    {
        var at = eye.ToViewport(place);
        if (at.Z < eye.Near - radius || at.Z > eye.Far + radius) return false;
        var half = eye.Size > 0 ? eye.Size : MathF.Max(at.Z, eye.Near) * MathF.Tan(eye.FieldOfView * MathF.PI / 360);
        var margin = new Vector2(radius / (half * eye.Aspect), radius / half);
        return at.X > -margin.X && at.X < 1 + margin.X && at.Y > -margin.Y && at.Y < 1 + margin.Y;
    }
}

/// <summary>On a camera: whoever is registered and out of its view doesn't move.</summary>
public sealed class CustomAnimatorCulling : Component
{
    const float size = 1, often = 1;

    /// <summary>Whoever is registered; shared by all such cameras.</summary>
    public static List<RegisterCulling> targets { get; } = [];

    readonly VisibilityGroup group = new();
    RegisterCulling[] handed = [];
    float fLastCheckTime = often;

    protected override void OnCreated() => (group.Camera, group.Changed) = (Node.Get<Camera>(), OnChange);
    // Those in view are told of again.
    protected override void OnEnabled() => fLastCheckTime = often;
    protected override void OnDisabled()
    {
        foreach (var target in targets) target.Move(false);
        handed = [];
        group.Hand(0);
    }

    protected override void OnFrame()
    {
        if ((fLastCheckTime += Clock.Delta) >= often)
        {
            fLastCheckTime = 0;
            if (!targets.SequenceEqual(handed)) group.Hand((handed = [.. targets]).Length);
        }
        group.Look(i => handed[i].IsAlive ? handed[i].Node.Position : default, size);
    }

    void OnChange(int index, bool visible) { if (handed[index].IsAlive) handed[index].Move(visible); }
}

/// <summary>Somebody who need not move while nobody sees him.</summary>
public sealed class RegisterCulling : Component
{
    Animator? animator;
    bool seen;

    protected override void OnCreated() => CustomAnimatorCulling.targets.Add(this);
    protected override void OnDestroyed() => CustomAnimatorCulling.targets.Remove(this);
    protected override void OnStart()
    {
        animator = Node.Below<Animator>().FirstOrDefault();
        Move(seen);
    }

    internal void Move(bool on)
    {
        seen = on;
        // Switched off, it would forget what it does.
        animator.IfAlive()?.Rests = !on;
    }
}

/// <summary>Switches effects on only while they are in view: those named, or all right below.</summary>
public sealed class CustomParticleCulling : Component
{
    public float cullingRadius { get; set; } = 2;
    [NotCopied] public Node?[] targets { get; set; } = [];
    public Camera? targetCam { get; set; }

    readonly VisibilityGroup group = new();
    Vector3[] places = [];

    protected override void OnStart()
    {
        if (targets.Length == 0) targets = [.. Node.Children];
        (group.Camera, group.Changed) = (targetCam ?? Camera.Main ?? LookForCamera.Viewer,
            (i, visible) => targets[i].IfAlive()?.Active = visible);
        places = Array.ConvertAll(targets, target => target.IfAlive()?.Position ?? default);
        foreach (var target in targets) target.IfAlive()?.Active = false;
        group.Hand(targets.Length);
    }

    protected override void OnFrame() => group.Look(i => places[i], cullingRadius);
}
