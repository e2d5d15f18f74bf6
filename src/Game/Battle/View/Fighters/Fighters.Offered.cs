using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class AvatarController
{
    /// <summary>Passes from one value to another in some seconds, also while the time stands still.</summary>
    [Scripted] public void ChangeMaterialsValue(string argName, float from, float to, float duration) =>
        Tween.Run(this, duration, share => SetMaterialsValue(argName, float.Lerp(from, to, share)), Ease.Linear);

    [Scripted] public void ChangeMaterialsColor(string argName, Colour from, Colour to, float duration) =>
        Tween.Run(this, duration, share => SetMaterialsColor(argName, from.Mix(to, share)), Ease.Linear);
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
}

partial class FighterGoCtrl
{
    /// <summary>Where a part of him is, seen from his feet; nowhere else for one that he lacks.</summary>
    [Scripted]
    public Vector3 GetChildRelativePosition(string name) =>
        QivHelper.SearchFirstInChildrenByName(Node, name) is { } part ? Node.ToLocal(part.Position) : Vector3.Zero;
}
