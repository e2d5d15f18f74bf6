using System.Numerics;

namespace Velmora.Game;

/// <summary>How a force counts: over time or at once, and whether heavy things resist it.</summary>
public enum ForceMode { Force, Acceleration, Impulse, VelocityChange }

/// <summary>Something that forces move and turn. It meets nothing on its way.</summary>
public sealed class RigidBody : Component
{
    public bool UseGravity;
    public float Drag = 2, AngularDrag = 1, Mass = 1;
    public Vector3 Velocity, AngularVelocity;
    /// <summary>The point around which it turns, in its own space.</summary>
    public Vector3 CentreOfMass;

    /// <summary>What it has of turning for each unit of mass.</summary>
    float Inertia => MathF.Max((Node.Get<Collider>()?.Size ?? Vector3.One).LengthSquared() / 18, 0.01f);
    Vector3 Middle => Node.ToWorld(CentreOfMass);

    public void AddForce(Vector3 force, ForceMode mode) => Velocity += Change(force, mode);

    /// <param name="place">Where in the world it is pushed.</param>
    public void AddForceAtPosition(Vector3 force, Vector3 place, ForceMode mode)
    {
        AddForce(force, mode);
        AddTorque(Vector3.Cross(place - Middle, force), mode);
    }

    public void AddTorque(Vector3 torque, ForceMode mode) => AngularVelocity += Change(torque, mode) / Inertia;

    /// <summary>How fast a place of it moves.</summary>
    public Vector3 VelocityAt(Vector3 place) => Velocity + Vector3.Cross(AngularVelocity, place - Middle);

    Vector3 Change(Vector3 force, ForceMode mode)
    {
        if (mode is ForceMode.Force or ForceMode.Acceleration) force *= (float)Clock.FixedStep;
        return mode is ForceMode.Force or ForceMode.Impulse ? force / Mass : force;
    }

    protected override void OnFixedStep()
    {
        var time = (float)Clock.FixedStep;
        if (UseGravity) Velocity.Y -= 9.81f * time;
        Velocity *= MathF.Max(1 - Drag * time, 0);
        AngularVelocity *= MathF.Max(1 - AngularDrag * time, 0);
        Node.Position += Velocity * time;
        if (AngularVelocity.Length() is not (> 1e-6f and var speed)) return;
        var middle = Middle;
        Node.Rotation = Quaternion.CreateFromAxisAngle(AngularVelocity / speed, speed * time) * Node.Rotation;
        Node.Position += middle - Middle;
    }
}
