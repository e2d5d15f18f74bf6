using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class StoryActionHelper
{
    /// <summary>"path" or "path:trigger".</summary>
    public void PlayAnimator(string goName)
    {
        var parts = (goName ?? "").Split(':');
        if (Thing(parts[0]) is not { } thing) return;
        if (thing.Get<Animator>() is { } animator)
        {
            animator.Enabled = true;
            if (parts is [_, { Length: > 0 } trigger, ..]) animator.Trigger(trigger);
        }
        else if (thing.Get<MotionPlayer>() is { } player)
        {
            player.Enabled = true;
            player.Play();
        }
    }

    public void DeattachUIComponent(string path)
    {
        if (UIManager.Instance.UIRoot.Find(path) is not { } cover) return;
        cover.Active = false;
        cover.Destroy();
    }
}

partial class UIBasePage
{
    public Node? ShowEffectWithOrderDiff(string name, Node? parent, int orderDiff) =>
        EffectCfg?.ShowEffect(name, parent, SortingOrder + orderDiff);
}

partial class UIEffectCfg
{
    public void ShowEffectAsync(string name, Node? parent, int SortingOrder) => ShowEffect(name, parent, SortingOrder);
}
