using System.Numerics;

namespace Velmora.Game;

/// <summary>While it is switched on, the sea of the scene is drawn in this detail, or not at all: for whatever covers it.</summary>
public sealed class OceanCtrl : Component
{
    public bool hide { get; set; }
    public int detailLevel { get; set; } = 1;

    Sea? ocean;
    int detailLevelBefore = 2;
    bool hasSet;

    protected override void OnEnabled() => Set();
    // The sea may come later.
    protected override void OnFrame() { if (!hasSet) Set(); }

    void Set()
    {
        hasSet = (ocean = Boyancy.Here) is not null;
        if (ocean is null) return;
        if (hide) ocean.Node.Active = false;
        (detailLevelBefore, ocean.Detail) = (ocean.Detail, detailLevel);
    }

    protected override void OnDisabled()
    {
        if (!hasSet || !ocean.IsAlive()) return;
        if (hide) ocean.Node.Active = true;
        (ocean.Detail, hasSet) = (detailLevelBefore, false);
    }
}

/// <summary>The water foams around its node.</summary>
[Scripted]
public sealed class FollowFoamTarget : Component
{
    /// <param name="width">Half of hers, as the length.</param>
    public static void Surround(Node ship, float width, float length) => ship.Add(new FollowFoamTarget { Size = new(width, length) });

    public Sea? ocean;
    /// <summary>Half the width and half the length of what lies in the water.</summary>
    public Vector2 Size { get; set; } = new(2.1f, 6.6f);

    protected override void OnStart()
    {
        ocean ??= Boyancy.Here;
        if (ocean is null) return;
        if (!ocean.Hull.IsAlive()) (ocean.Hull, ocean.HullSize) = (Node, Size);
        else (ocean.SecondHull, ocean.SecondSize) = (Node, Size);
    }
}

/// <summary>Shows or hides a sea when a camera that is near catches sight of certain places.</summary>
public sealed class CustomWaterCulling : Component
{
    const float near = 30;

    /// <param name="vis">Whether the sea is there to be seen from it.</param>
    public sealed record stCullingWater(Node target, float cullingRadius, bool vis);

    public stCullingWater[] cullingTrans = [];
    public Node? ocean;
    /// <summary>The camera of the scene, unless another one is named.</summary>
    public Camera? targetCam;

    (Vector3 Place, bool Seen)[] spheres = [];

    protected override void OnStart()
    {
        targetCam ??= Camera.Main;
        spheres = [.. cullingTrans.Select(entry => (entry.target.Position, false))];
    }

    protected override void OnLate()
    {
        if (targetCam.IfAlive() is not { } camera) return;
        for (var i = 0; i < spheres.Length; i++)
        {
            var (place, before) = spheres[i];
            var seen = Sees(camera, place, cullingTrans[i].cullingRadius);
            spheres[i].Seen = seen;
            if (!seen || before || Vector3.Distance(camera.Node.Position, cullingTrans[i].target.Position) > near) continue;
            ocean.IfAlive()?.Active = cullingTrans[i].vis;
        }
    }

    static bool Sees(Camera camera, Vector3 place, float radius)
    {
        var seen = camera.ToViewport(place);
        if (seen.Z <= 0) return seen.Z > -radius && Vector3.Distance(camera.Node.Position, place) < radius;
        var margin = radius / (2 * seen.Z * MathF.Tan(camera.FieldOfView * MathF.PI / 360));
        return MathF.Abs(seen.X - 0.5f) < 0.5f + margin && MathF.Abs(seen.Y - 0.5f) < 0.5f + margin;
    }
}
