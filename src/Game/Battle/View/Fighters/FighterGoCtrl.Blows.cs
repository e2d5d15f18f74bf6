using System.Numerics;

namespace Velmora.Game;

// Both who strikes and who is struck feel each blow. The fight knows nothing of it.
partial class FighterGoCtrl
{
    /// <summary>For so long both hold still at a blow; then they hurry until they are in time again.</summary>
    const float held = 0.08f, hurry = 1.5f;
    const float bending = 0.4f, bent = 0.05f;
    static readonly (string Joint, float Degrees)[] bends = [("Spine", 14), ("Chest", 14), ("Head", 22)];

    float holds, behind, sinceHit = bending;
    (Node Node, float Degrees)[]? joints;

    void Feel(SkillHitFighterInfo hit)
    {
        sinceHit = 0;
        if (hit.AttackInfo.bulletID > 0) return;
        holds = held;
        if (hit.Caster.Ctrl is { Foe: not null } striker) striker.holds = held;
    }

    void HoldStill()
    {
        if (lifting > 0 || Fighter.IsPaused || Fighter.CurrentStateId == FighterStateType.Stark || holds <= 0 && behind <= 0) return;
        behind += holds > 0 ? Clock.Delta : Clock.Delta * (1 - hurry);
        holds -= Clock.Delta;
        Animator?.Speed = holds > 0 ? 0 : behind > 0 ? hurry : 1;
    }

    /// <summary>Bends him back from a blow, whatever he is doing.</summary>
    protected override void OnLate()
    {
        if (sinceHit >= bending || avatar is null) return;
        sinceHit += Clock.Delta;
        joints ??= [.. from bend in bends
                       let node = QivHelper.SearchFirstInChildrenByName(avatar, bend.Joint)
                       where node is not null
                       select (node, bend.Degrees)];
        var left = Math.Clamp((bending - sinceHit) / (bending - bent), 0, 1);
        var share = sinceHit < bent ? sinceHit / bent : left * left;
        foreach (var (node, degrees) in joints)
            node.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, -float.DegreesToRadians(degrees) * share);
    }
}
