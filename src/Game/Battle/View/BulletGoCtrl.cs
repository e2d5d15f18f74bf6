using System.Numerics;

namespace Velmora.Game;

/// <summary>A bullet as it is seen, a little behind the one that hits.</summary>
public sealed class BulletGoCtrl : Component
{
    public Bullet? Bullet { get; private set; }

    /// <summary>None for bullets that nobody sees.</summary>
    internal static BulletGoCtrl? Create(Bullet bullet)
    {
        if (bullet.Caster.Ctrl is null || BattlePrecacheManager.Instance.PopAssetGo(bullet.BulletData.effect) is not { } go) return null;
        bullet.LayerName = BattleLayers.Effects;
        var ctrl = go.Need<BulletGoCtrl>();
        ctrl.Bullet = bullet;
        bullet.ForceSync(go);
        go.Position += ctrl.aside = ctrl.Aside();
        ctrl.Grow();
        var followed = bullet.BulletData.followType switch
        {
            EffectFollowType.Effect_Follow_Self or EffectFollowType.Effect_Follow_Self_Bloodbar => bullet.Caster,
            EffectFollowType.Effect_Follow_Target or EffectFollowType.Effect_Follow_Target_Bloodbar => bullet.Target,
            _ => null,
        };
        go.Below<MirrorEffect>(inactive: true).FirstOrDefault()?.Enabled = followed?.Ctrl is { IsMirror: true };
        foreach (var trail in go.Below<Trail>(inactive: true)) trail.Clear();
        go.Active = true;
        return ctrl;
    }

    protected override void OnFrame()
    {
        Node.Position -= aside;
        Bullet?.UpdateTransform(Node);
        Node.Position += aside = Aside();
        Grow();
    }
    Vector3 aside;
    /// <summary>It flies from where its caster is seen to where its target is.</summary>
    Vector3 Aside()
    {
        if (Bullet is not { Target.Ctrl: { } target } bullet) return aside;
        float passed = (bullet.Position - bullet.Caster.Position).Length(), left = (bullet.TargetPosition - bullet.Position).Length();
        return Vector3.Lerp(bullet.Caster.Ctrl?.Aside ?? default, target.Aside, passed / MathF.Max(passed + left, 0.1f));
    }

    /// <summary>Only the picture: what the bullet hits must not depend on whether it is seen.</summary>
    void Grow() => Node.LocalScale = new(Bullet?.BulletData.scale.X ?? 1);

    /// <param name="burst">It ends in the field, with its last effect.</param>
    internal void End(bool burst)
    {
        if (Bullet is { } bullet && burst && bullet.BulletData.festroyEffectId is > 0 and var effect)
            EffectManager.Instance.PlayEffect(effect, bullet.Caster, bullet.Target, Node);
        Bullet = null;
        Node.Destroy();
    }
}
