using System.Numerics;

namespace Velmora.Game;

/// <summary>Marks a button or toggle to which the guide of the scripts can point.</summary>
[Scripted]
public sealed class TutorialButton : Component
{
    public int BtnId { get; set; }
    public bool IsBackButton { get; set; }
    public Vector2 FlagOffset { get; set; }
    public Vector3 FlagRotation { get; set; }

    protected override void OnStart()
    {
        if (Node.Get<Control>() is not (Button or Toggle)) Journal.Error("TutorialButton need Button or Toggle component.");
    }
}
