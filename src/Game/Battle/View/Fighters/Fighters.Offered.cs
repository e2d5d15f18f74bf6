using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class AvatarController
{
    public Animator? Animator => Node.Get<Animator>();

    /// <summary>Passes from one value to another in some seconds, also while the time stands still.</summary>
    [Scripted] public void ChangeMaterialValue(Material material, string argName, float from, float to, float duration) =>
        Tween.Run(this, duration, share => material.Set(argName, float.Lerp(from, to, share)), Ease.Linear);

    [Scripted] public void ChangeMaterialColor(Material material, string argName, Colour from, Colour to, float duration) =>
        Tween.Run(this, duration, share => material.Set(argName, from.Mix(to, share) is var now
            ? new Vector4(now.R, now.G, now.B, now.A) : default), Ease.Linear);

    /// <summary>Of these textures it keeps those that his tables name.</summary>
    [Scripted] public void SetDynamicTextures(Texture[] texes)
    {
        Texture? Named(string? name, Texture? or) => Array.Find(texes, texture => texture.Name == name) ?? or;
        DynamicBodyTexture = Named(Data?.bodyTexture, DynamicBodyTexture);
        (head, weapon) = (Named(Data?.headTexture, head), Named(Data?.weaponTexture, weapon));
    }
    Texture? head, weapon;
    [Scripted] public Texture? DynamicBodyTexture { get; private set; }
    [Scripted] public Texture? DynamicHeadTexture => head ?? DynamicBodyTexture;
    [Scripted] public Texture? DynamicWeaponTexture => weapon ?? DynamicBodyTexture;
}

partial class FighterController
{
    public bool IsInTransition => Animator is { IsFading: true };

    public void StopRun()
    {
        if (CurrentStateName != "Run") { Animator?.Reset("Run"); return; }
        ResetMovePath();
        Animator?.Set("IsRunning", false);
    }

    public void ForceBreakAttack() { if (CurrentBehavior is FighterAttackBehavior) Animator?.Play("Idle"); }
    public void StopVertigo() => VertigoTime = 0;

    /// <summary>What finds him his ways; models bring none.</summary>
    public AgentComponent? NavAgent => Node.Get<AgentComponent>();
    public float StoppingDistance { get; private set; }
    public bool IsGroupMoving { get; set; }
    Routine? walking;

    /// <summary>Runs there around whatever stands in between, until he is that near.</summary>
    public void RunToWithNav(Vector3 targetPosition, float stopDistance, bool isGroupMove)
    {
        if (NavAgent is not { agent: var feet }) return;
        (StoppingDistance, IsGroupMoving, CurrentMoveSpeed) = (stopDistance, isGroupMove, 0);
        feet.GoTo(targetPosition);
        walking?.Stop();
        walking = Run(Walk(feet, targetPosition));
    }

    IEnumerator Walk(Agent feet, Vector3 to)
    {
        const float near = 0.1f;
        while (feet.search) yield return null;
        while (feet.path.Count > 0 && Vector3.Distance(Node.Position, to) > StoppingDistance + near)
        {
            Run();
            yield return null;
        }
        feet.path = [];
        StopRun();
    }
}

partial class FighterGoCtrl
{
    /// <summary>The box around his model.</summary>
    public Bounds Bound => (Model?.Below<Figure>() ?? []).Select(part => part.Bounds).Aggregate(new Bounds(Node.Position, Node.Position),
        (all, part) => new(Vector3.Min(all.Low, part.Low), Vector3.Max(all.High, part.High)));

    /// <summary>Where a part of him is, seen from his feet; nowhere else for one that he lacks.</summary>
    [Scripted]
    public Vector3 GetChildRelativePosition(string name) =>
        QivHelper.SearchFirstInChildrenByName(Node, name) is { } part ? Node.ToLocal(part.Position) : Vector3.Zero;
}

/// <summary>
/// Makes one mesh of a model that comes in several. Its faces lie below each other in its picture, and what he holds can be left out.
/// </summary>
[Scripted]
public sealed class CombineSkinnedMeshes : Component
{
    public const int mFaceGroupNum = 4;

    public bool EnableCombined { get; set; } = true;
    /// <summary>These stay as they are; one of that name is switched off.</summary>
    public Node[] DontCombineRender { get; set; } = [];
    public string hideNotCombineRender { get; set; } = "";
    public bool NeedHideWeapon { get; set; }

    public Figure? mSMR { get; private set; }
    Mesh? whole, unarmed;
    Range face;
    int shown;

    protected override void OnLate()
    {
        if (!EnableCombined || whole is not null) return;
        Figure[] parts = [.. Node.Below<Figure>().Where(part => part.Node != Node && part.Mesh is { Pulls: not null, Rest: not null }
            && !DontCombineRender.Contains(part.Node))];
        foreach (var left in DontCombineRender) if (left.Name == hideNotCombineRender) left.Active = false;
        if (parts.Length == 0) return;
        whole = CombineSceneSkinnedMesh.Combine(parts);
        var (point, corner, kept) = (0, 0, new List<int>());
        foreach (var part in parts)
        {
            var mesh = part.Mesh!;
            var name = mesh.Name.Length > 0 ? mesh.Name : part.Node.Name;
            if (name.Contains("face", StringComparison.Ordinal)) face = point..(point + mesh.Points.Length);
            if (!name.Contains("weapon", StringComparison.OrdinalIgnoreCase))
                kept.AddRange(whole.Triangles[corner..(corner + mesh.Triangles.Length)]);
            (point, corner) = (point + mesh.Points.Length, corner + mesh.Triangles.Length);
        }
        if (NeedHideWeapon) unarmed = new(whole.Points, [.. kept], whole.Pulls, whole.Rest);
        mSMR = Node.Get<Figure>() ?? Node.Add(new Figure());
        (mSMR.Mesh, mSMR.Joints, mSMR.Material) = (whole, [.. parts.SelectMany(part => part.Joints)], parts[0].Material);
        foreach (var part in parts) part.Destroy();
    }

    /// <summary>One of four, counted from 0.</summary>
    public void ChangeFace(int lookIndex)
    {
        if (whole is null || lookIndex < 0) return;
        var look = lookIndex % mFaceGroupNum;
        foreach (ref var point in whole.Points.AsSpan(face))
            point.Surface = point.Surface with { Y = point.Surface.Y + (look - shown) / (float)mFaceGroupNum };
        shown = look;
        whole.Changed();
        unarmed?.Changed();
    }

    public void SetWeaponVisible(bool bVisbile) { if (unarmed is not null) mSMR!.Mesh = bVisbile ? whole : unarmed; }
}
