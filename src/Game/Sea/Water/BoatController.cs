using System.Numerics;

namespace Velmora.Game;

/// <summary>A boat that somebody steers. Where nothing can be tilted, the arrow keys do it, and she follows slowly.</summary>
public sealed class BoatController : Boyancy
{
    const float weight = 2.5f, farthest = -70, follows = 10;

    public float m_accelerationFactor = 2, m_turningFactor = 2, m_accelerationTorqueFactor = 35, m_turningTorqueFactor = 35;
    public bool m_enableAudio = true;
    /// <summary>Sounds while she is driven, higher when she is faster.</summary>
    public SoundSource? m_boatAudioSource;
    public float m_boatAudioMinPitch = 0.4f, m_boatAudioMaxPitch = 1.2f;
    /// <summary>Turn with the helm.</summary>
    public List<Node> m_motors = [];

    readonly HashSet<Key> held = [];

    /// <summary>1 with all sails, -1 with hardly any.</summary>
    public float m_verticalInput { get; private set; }
    /// <summary>From -1 to port to 1 to starboard.</summary>
    public float m_horizontalInput { get; private set; }
    public void setInputs(float iVerticalInput, float iHorizontalInput) =>
        (m_verticalInput, m_horizontalInput) = (iVerticalInput, iHorizontalInput);

    protected override void OnStart()
    {
        base.OnStart();
        (Body.Drag, Body.AngularDrag) = (1, 1);
    }

    protected override void OnFrame()
    {
        foreach (var press in World.Input.Events.OfType<InputEvent.Press>())
            if (press.Down) held.Add(press.Key); else held.Remove(press.Key);
        var (now, share) = (new Vector2(m_verticalInput, m_horizontalInput), MathF.Min(weight * Clock.Delta, 1));
        now += (new Vector2(Way(Key.Up, Key.Down), Way(Key.Right, Key.Left)) - now) * share;
        setInputs(now.X, now.Y);

        float Way(Key on, Key back) => (held.Contains(on) ? 1 : 0) - (held.Contains(back) ? 1 : 0);
    }

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        var (ahead, turn, step) = (m_verticalInput, m_horizontalInput, (float)Clock.FixedStep);
        var torque = new Vector3(-m_accelerationTorqueFactor * ahead, turn * m_turningFactor, -turn * m_turningTorqueFactor);
        Body.AddForce(Node.Forward * ahead * m_accelerationFactor, ForceMode.Force);
        Body.AddTorque(Vector3.Transform(torque, Node.Rotation), ForceMode.Force);
        foreach (var motor in m_motors)
        {
            var yaw = MathF.IEEERemainder(motor.LocalAngles.Y, 360);
            motor.LocalAngles = motor.LocalAngles with { Y = float.Lerp(yaw, turn * farthest, follows * step) };
        }
        if (m_enableAudio && m_boatAudioSource.IfAlive() is { } sound) Sound(sound, step);
    }

    void Sound(SoundSource sound, float step)
    {
        const float still = 0.05f;
        var driven = MathF.Abs(m_verticalInput) > still;
        if (driven != sound.IsPlaying) { if (driven) sound.Play(); else sound.Stop(); }
        sound.Pitch = float.Lerp(sound.Pitch, MathF.Max(m_verticalInput * m_boatAudioMaxPitch, m_boatAudioMinPitch), step);
    }
}
