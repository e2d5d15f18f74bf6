using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Keeps a ship on the water. It lifts her at some points of her box, each as far as it is under water, so she rides the waves and rights
/// herself after a blow.
/// </summary>
public class Boyancy : Component
{
    const float mostLift = 3;
    // So light that the water carries a ship at her waterline, and heavy enough to go down with a hole in her.
    const float afloat = 0.4f, holed = 1, draught = afloat * 9.81f / 4;

    /// <summary>The one of the scene, unless another one is named.</summary>
    public Sea? ocean;
    /// <summary>Force for each unit of depth, and what it is all multiplied by.</summary>
    public float mag = 1, forceRate = 1;
    /// <summary>Points across her width and along her length, at least two each, and their height.</summary>
    public float ax = 2, ay = 2, ypos;
    public float dampCoeff = 0.2f;
    /// <summary>What pulls her down altogether once she sinks; no point knows how much of it is its own.</summary>
    public float sinkForce = 3;
    public bool sink;

    internal List<Vector3> blobs = [];
    internal List<float> sinkForces = [];

    protected RigidBody Body { get; private set; } = null!;
    internal static Sea? Here => World.Current.Scenes.All<Sea>().FirstOrDefault();

    /// <summary>Puts a ship on the water, where she lies at the height of her node, in her own foam.</summary>
    /// <param name="size">Width, height and length.</param>
    /// <param name="floats">How she does it: only so, or steered too.</param>
    public static T Launch<T>(Node ship, Vector3 size, Sea? sea, T floats) where T : Boyancy
    {
        ship.Add(new Collider { Size = size });
        ship.Add(new RigidBody { UseGravity = sea is not null, Mass = afloat });
        ship.Add(new FollowFoamTarget { ocean = sea, Size = new(size.X * 0.5f, size.Z * 0.6f) });
        (floats.ocean, floats.ypos) = (sea, -draught);
        return ship.Add(floats);
    }

    protected override void OnStart()
    {
        ocean ??= Here;
        Body = Node.Need<RigidBody>();
        Body.CentreOfMass = new(0, -1, 0);
        var size = Node.Get<Collider>()?.Size ?? Vector3.One;
        for (var i = 0; i < ax; i++)
            for (var j = 0; j < ay; j++) blobs.Add(new(size.X * (i / (ax - 1) - 0.5f), ypos, size.Z * (j / (ay - 1) - 0.5f)));
        float[] luck = [.. blobs.Select(_ => MathF.Pow(World.Platform.Random.Next(0.01f, 1), 2))];
        sinkForces = [.. luck.Select(part => sinkForce * part / luck.Sum())];
    }

    protected override void OnFixedStep()
    {
        if (!ocean.IsAlive()) return;
        foreach (var (place, share) in blobs.Select(Node.ToWorld).Zip(sinkForces))
        {
            var force = mag * (ocean.Enabled ? place.Y - ocean.HeightAt(place.X, place.Z) : place.Y);
            if (sink) force = MathF.Max(force, -mostLift) + share;
            var lift = -(force + Body.VelocityAt(place).Y * dampCoeff) * forceRate;
            Body.AddForceAtPosition(new(0, lift, 0), place, ForceMode.Force);
        }
    }

    public void Sink(bool isActive) => (sink, Body.Mass) = (isActive, isActive ? holed : Body.Mass);
}
