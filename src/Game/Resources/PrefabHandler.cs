using System.Numerics;

namespace Velmora.Game;

/// <summary>Puts copies of templates under its object, once, and leaves.</summary>
public sealed class PrefabHandler : Component
{
    public List<Node?> prefabs = [];
    public string layerName { get; set; } = "";
    public bool autoActivePrefab { get; set; }
    /// <summary>Where the copies go, by the same index; without one to the middle of the object.</summary>
    public List<Node?> syncTransforms = [];
    public bool loadOnAwake { get; set; }

    protected override void OnCreated() { if (loadOnAwake) Fill(); }
    protected override void OnStart() { if (!loadOnAwake) Fill(); }

    void Fill()
    {
        if (prefabs.Count == 0) return;
        for (var i = 0; i < prefabs.Count; i++)
        {
            if (prefabs[i].IfAlive() is not { } template) continue;
            var copy = template.Copy(Node, active: false);
            (copy.LocalPosition, copy.LocalAngles, copy.LocalScale) = (Vector3.Zero, Vector3.Zero, Vector3.One);
            if (Layers.Number(layerName) is >= 0 and var layer) foreach (var node in copy.Tree()) node.Layer = layer;
            if (syncTransforms.ElementAtOrDefault(i).IfAlive() is { } place)
                (copy.Position, copy.Angles, copy.LocalScale) = (place.Position, place.Angles, place.LocalScale);
            copy.Active = autoActivePrefab;
        }
        Destroy();
    }
}

/// <summary>Puts a model under its object.</summary>
public sealed class MountModel : Component
{
    public string modelName { get; set; } = "";

    protected override void OnStart()
    {
        if (modelName.Length == 0) return;
        Load.Model("monster/kaichang", modelName, under: Node).For(this, model =>
        {
            if (model is not null)
                (model.LocalPosition, model.LocalRotation, model.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        });
    }
}

/// <summary>Names the battle effects that a preload brings into memory.</summary>
public sealed class EffectPreload : Component { public string[] PreloadEffects { get; set; } = []; }

/// <summary>Names the models or sounds that a preload brings into memory.</summary>
public sealed class ModelPreload : Component { public string[] PreloadModels { get; set; } = []; }
