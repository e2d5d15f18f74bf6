using System.Numerics;

namespace Velmora.Game;

/// <summary>What the movements of a story scene call by name. Two things in one text are parted by a colon.</summary>
public sealed partial class StoryActionHelper : Component
{
    static (string First, string? Second) Split(string? text) => text?.Split(':') switch
    {
        [var first, var second] => (first, second),
        [var one] => (one, null),
        _ => ("", null),
    };
    Node? Thing(string path) => path.Length == 0 ? null : Node.Find(path) ?? World.Scenes.FindActive(path);

    readonly List<Node> covers = [];

    /// <summary>Lays a copy of a child over the whole interface, under its name and "_c", until the scene is gone.</summary>
    public void AttachUIComponent(string path)
    {
        if (Node.Find(path) is not { } template) return;
        var cover = template.Copy(UIManager.Instance.UIRoot, active: true);
        cover.Name = template.Name + "_c";
        cover.NeedBox().Fill();
        cover.LocalScale = Vector3.One;
        covers.Add(cover);
    }
    // Skipped scenes are only hidden.
    protected override void OnDisabled()
    {
        foreach (var cover in covers) cover.IfAlive()?.Destroy();
        covers.Clear();
    }

    /// <summary>"rig:camera": a movement leads one of the scene's cameras.</summary>
    public void PlayCameraAnim(string strParam)
    {
        const string first = "Camera", second = "Camera2";
        if (Split(strParam) is not (var path, { } name) || path.Length == 0 || Node.Find(path) is not { } rig) return;
        if (World.Scenes.FindActive("CameraContainer") is not { } cameras || cameras.Find(name) is not { } camera) return;
        if (rig.Get<Animator>() is not { } animator || rig.Get<CameraFbxAnim>() is not { } movement) return;
        camera.Active = true;
        movement.controlCamera = camera;
        movement.Enabled = animator.Enabled = true;
        // There are two, of which one is seen.
        if (name is first or second) cameras.Find(name == first ? second : first)?.Active = false;
    }

    /// <summary>"path:true" shows something, any other word hides it.</summary>
    public void SetObjectVisible(string strParam)
    {
        if (Split(strParam) is (var path, { } flag) && Thing(path) is { } thing) thing.Active = flag == "true";
    }
}
