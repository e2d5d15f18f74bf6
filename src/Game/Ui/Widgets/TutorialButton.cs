using System.Numerics;

namespace Velmora.Game;

/// <summary>Marks a button or toggle to which the guide of the scripts can point.</summary>
[Scripted]
public sealed partial class TutorialButton : Component
{
    protected override void OnStart()
    {
        if (Node.Get<Control>() is not (Button or Toggle)) Journal.Error("TutorialButton need Button or Toggle component.");
    }
}
