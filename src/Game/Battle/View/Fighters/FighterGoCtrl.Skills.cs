using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// What skills ask of a model besides its motions.
partial class FighterGoCtrl
{
    internal Node? Model => avatar.IfAlive();
    /// <summary>Another one like him, for pictures of his own.</summary>
    internal Node? CopyModel() => Look is { prefab: { Length: > 0 } name } ? BattlePrecacheManager.Instance.PopAssetGo(name) : null;

    public void SetFaceLook(AvatarFaceLook look) { if (Model is { } model) AvatarController.Of(model).SetFaceLook(look); }

    /// <summary>Shows his blow in a scene of its own, once nothing else has the screen.</summary>
    public void PlayFullScreenEffect(string effect_name, float time, bool follow, bool hideSelf) =>
        Run(WaitPauseEndAndPlayFullScreenEffect(effect_name, time, follow, hideSelf));
    IEnumerator WaitPauseEndAndPlayFullScreenEffect(string effect_name, float time, bool follow, bool hideSelf)
    {
        var skill = Fighter.CurrentSkill;
        while (Battle.IsPaused) yield return null;
        // He may have been broken off, or the fight is over.
        if (Battle.IsDisposed || Fighter.IsDisposed || Fighter.CurrentSkill != skill) yield break;
        Node.Need<FullScreenSkillEffect>().Play(effect_name, time, follow, hideSelf, !Fighter.IsOwn);
    }

    /// <summary>Turns a part of him, such as a weapon, towards somebody for as long as it is told.</summary>
    /// <param name="forwardAxis">Which of its own axes points there: 1 to 3 for x, y and z, 0 for the usual z.</param>
    /// <param name="upAxis">And which of them points up; 0 for the usual y.</param>
    public void StartRotateObject(string nodeName, Node lookAt, float speed, int forwardAxis, int upAxis)
    {
        var known = Node.Components.OfType<FighterSkillRotateWeapon>().FirstOrDefault(turned => turned.NodeName == nodeName);
        known ??= Node.Add(new FighterSkillRotateWeapon { NodeName = nodeName });
        (known.LookAt, known.Speed, known.Enabled) = (lookAt, speed, true);
        known.Grip = Turn.Towards(Axis(forwardAxis, Vector3.UnitZ), Axis(upAxis, Vector3.UnitY));

        static Vector3 Axis(int number, Vector3 usual) =>
            number switch { 1 => Vector3.UnitX, 2 => Vector3.UnitY, 3 => Vector3.UnitZ, _ => usual };
    }
    public void StopRotateObject(string nodeName)
    {
        foreach (var turned in Node.Components.OfType<FighterSkillRotateWeapon>()) if (turned.NodeName == nodeName) turned.Enabled = false;
    }
}

/// <summary>Keeps a part of a model turned towards somebody, whatever the motion does with it.</summary>
public sealed class FighterSkillRotateWeapon : Component
{
    Quaternion? turned;

    public string NodeName { get; set; } = "";
    public Node? LookAt { get; set; }
    /// <summary>In degrees a second; 0 is at once.</summary>
    public float Speed { get; set; }
    /// <summary>How the part lies in its own axes.</summary>
    public Quaternion Grip { get; set; } = Quaternion.Identity;

    protected override void OnDisabled() => turned = null;
    protected override void OnLate()
    {
        if (QivHelper.SearchFirstInChildrenByName(Node, NodeName) is not { } part || !LookAt.IsAlive()) return;
        var from = turned ?? part.Rotation;
        part.Rotation = Turn.Towards(LookAt!.Position + Vector3.UnitY - part.Position, Vector3.UnitY) * Quaternion.Inverse(Grip);
        var between = MathF.Acos(Math.Clamp(MathF.Abs(Quaternion.Dot(from, part.Rotation)), 0, 1)) * 2;
        var share = Speed <= 0 || between < 0.001f ? 1 : MathF.Min(1, float.DegreesToRadians(Speed * Clock.Delta) / between);
        turned = part.Rotation = Quaternion.Slerp(from, part.Rotation, share);
    }
}
