using System.Collections;

namespace Velmora.Game;

/// <summary>
/// Brings what a scene will need into memory: a template lists models, effects and sounds, and one hidden instance of each
/// is made, so that the first real one comes quickly. They go with the task.
/// </summary>
sealed class LoadPreLoadAssetTask(ResMgr manager, string package, string name) : LoadAssetTask(manager, package, name, typeof(Template))
{
    IEnumerator? steps;
    Node? mPreLoadGo;

    public override void Update()
    {
        steps ??= Steps();
        if (!IsDone && !steps.MoveNext()) IsDone = true;
    }

    IEnumerator Steps()
    {
        var list = new LoadAssetTask(Manager, Package, Name, typeof(Template));
        while (!Ended(list)) yield return null;
        if (ResMgr.Copy(list.Asset as Template) is not { } holder) yield break;
        mPreLoadGo = holder;
        holder.Name = "PreLoad";
        MusicMgr.Instance?.PreloadUISound(holder.Find<ModelPreload>("Sound")?.PreloadModels ?? []);

        foreach (var (names, home) in new (string[]?, Func<string, string>)[]
        {
            (holder.Find<ModelPreload>("Model")?.PreloadModels, model => "monster/" + model),
            (holder.Find<EffectPreload>("Effect")?.PreloadEffects, _ => "fight-effect"),
        })
        {
            var parts = Array.ConvertAll(names ?? [], name => Load.Part<Template>(Manager, home(name), name));
            while (!Array.TrueForAll(parts, Ended)) yield return null;
            foreach (var part in parts)
            {
                if ((part.Asset as Template).IfAlive()?.Root.Copy(holder, active: false) is not { } copy) continue;
                foreach (var node in copy.Tree()) node.Layer = Math.Max(0, Layers.Number("3D"));
                UIUtility.SetSceneSettingShader(copy);
            }
        }
    }

    static bool Ended(LoadAssetTask part)
    {
        part.Update();
        return part.IsDone;
    }

    public override void Dispose()
    {
        base.Dispose();
        mPreLoadGo.IfAlive()?.Destroy();
    }
}
