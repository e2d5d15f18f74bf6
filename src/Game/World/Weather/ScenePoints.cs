using System.Numerics;

namespace Velmora.Game;

/// <summary>Shows something else in the scenes, for a time or for ever.</summary>
public sealed class ShowSceneGameObject : Component
{
    public string path { get; set; } = "";
    /// <summary>In seconds; 0 for ever.</summary>
    public float time { get; set; }
    Node? go;

    protected override void OnEnabled()
    {
        go = HideSceneGameObject.Find(path);
        go?.Active = true;
        if (time > 0 && go is not null) Later(time, HideObject);
    }
    public void HideObject() => go.IfAlive()?.Active = false;
}

/// <summary>Stays beside whatever carries it as it stood at first, however that turns.</summary>
public sealed class KeepWorldOffset : Component
{
    Vector3 offset, worldAngles;
    public bool keepWorldRotation { get; set; } = true;

    protected override void OnStart() => (offset, worldAngles) = (Node.LocalPosition, Node.Angles);
    protected override void OnFrame()
    {
        if (keepWorldRotation) Node.Angles = worldAngles;
        if (Node.Parent is { } carrier) Node.Position = carrier.Position + offset;
    }
}

/// <summary>A place on a map where somebody or something stands once the map is there.</summary>
public sealed class SceneObjectPoint : Component
{
    public string modelName { get; set; } = "";
    /// <summary>What he does there.</summary>
    public string animName { get; set; } = "";
    /// <summary>Parts of him that aren't wanted.</summary>
    public string[] hideNodes { get; set; } = [];
    /// <summary>He was asked for, whether he came or not.</summary>
    public bool Loaded { get; private set; }

    /// <summary>Those who stand on a map; null for the many on which nobody does.</summary>
    public static Load<Node>? Triggers(MapItemData map)
    {
        const string package = "triggers";
        var known = ResMgr.Instance.Mapping.Packages.GetValueOrDefault(package)?.Assets.Contains(map.triggername) == true;
        return known ? Game.Load.One(package, map.triggername) : null;
    }
    public static void LoadAll(Node triggers)
    {
        triggers.Name = "Triggers";
        foreach (var point in triggers.Below<SceneObjectPoint>(inactive: true)) point.Load();
    }

    public void Load()
    {
        if (Loaded) return;
        Loaded = true;
        ResMgr.Instance.LoadMonsterAsset(modelName, OnObjectLoad);
    }

    void OnObjectLoad(Node? model)
    {
        if (model is null) { Log.E("Scene Object {0}:{1} load failed!", modelName, modelName); return; }
        if (!IsAlive) { model.Destroy(); return; }
        var size = model.LocalScale;
        model.SetParent(Node, keepWorld: false);
        (model.LocalPosition, model.LocalRotation, model.LocalScale) = (Vector3.Zero, Quaternion.Identity, size);
        Common.SetGameObjectLayer(model, "3D");
        foreach (var part in hideNodes) model.Find(part)?.Active = false;
        if (animName.Length == 0) return;
        if (model.Get<Animator>() is { } animator) animator.Play(animName); else model.Get<MotionPlayer>()?.Play(animName);
    }
}
