using System.Collections;
using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// A scene with cameras of its own, in which somebody's blow is seen in place of the fight. Its background hangs as "beijing" below the
/// camera "Camera_beijing".
/// </summary>
public sealed class FullScreenSkillEffect : Component
{
    const float wider = 1.5f;

    ScreenLoan? loan;

    /// <summary>The scene that plays now; none else.</summary>
    public static FullScreenSkillEffect? ActiveInstance { get; private set; }
    public Camera? ActiveFighterCamera { get; private set; }

    /// <param name="follow">The scene moves along with the fighter.</param>
    public void Play(string name, float time, bool follow, bool hideSelf, bool mirrorCamera)
    {
        loan?.End();
        Enabled = true;
        if (Node.Get<FighterGoCtrl>() is not { Model: { } model } seen || Node.Above<BattleView>() is not { } view) return;
        if (BattlePrecacheManager.Instance.GetMonsterPrefabGo(name)?.Copy(null, active: false) is not { } scene)
        {
            Log.E("There is no skill scene \"{0}\"", name);
            return;
        }
        if (follow) scene.SetParent(Node, keepWorld: false);
        // Giants fill it as everybody does.
        (scene.Position, scene.Rotation, scene.LocalScale) = (Node.Position, Node.Rotation, new(model.LocalScale.Y));
        QivHelper.SetObjectCameraMirror(scene, mirrorCamera);
        foreach (var camera in scene.Below<Camera>(inactive: true))
            if (camera.Node.Name == "Camera_beijing" && camera.Node.Find("beijing") is { } ground)
                ground.LocalScale *= new Vector3(wider, 1, 1);

        var (layer, scale) = (seen.Fighter.Layer, model.LocalScale);
        // It is his scene alone, whoever stands or lies near him.
        Node[] others = [.. seen.Fighter.FighterMgr.AllFighters.Where(other => other != seen.Fighter)
            .Select(other => other.Ctrl?.Model).OfType<Node>()];
        foreach (var other in others) Common.SetGameObjectLayer(other, BattleLayers.Hidden);
        if (hideSelf) Common.SetGameObjectLayer(model, BattleLayers.Hidden);
        // The cameras are mirrored already.
        model.LocalScale = scale with { X = MathF.Abs(scale.X) };
        EffectManager.Instance.OnFullScreenEffectStart();
        scene.Active = true;
        ActiveInstance = this;
        ActiveFighterCamera = scene.Below<Camera>().FirstOrDefault(camera => (camera.Mask & Layers.Mask(BattleLayers.Fighters)) != 0);
        loan = view.Perform("scene " + name, Borrowed.Picture | Borrowed.Panels | Borrowed.Effects, time * 2 + 1,
            Course(), End, seen.Fighter);

        IEnumerator Course() { yield return Wait.Seconds(time); }
        void End()
        {
            // Its cameras would draw this frame too, with everybody in it.
            scene.IfAlive()?.Active = false;
            scene.IfAlive()?.Destroy();
            foreach (var other in others) Common.SetGameObjectLayer(other.IfAlive(), layer);
            if (model.IsAlive())
            {
                if (hideSelf) Common.SetGameObjectLayer(model, layer);
                model.LocalScale = scale;
            }
            if (ActiveInstance == this) ActiveInstance = null;
            ActiveFighterCamera = null;
            EffectManager.Instance.OnFullScreenEffectEnd();
        }
    }

    protected override void OnDisabled() => loan?.End();
}
