/*
 * Turns one compass by three toggles, so that the ways of moving things can be compared on the
 * same node. The compass's own toggle plays its tween, the second sends a trigger to its Animator,
 * and the third plays single motions through its MotionPlayer. A player without motions borrows
 * those of the Animator's controller when the page is filled. A way whose component is missing
 * does nothing.
 */
namespace Velmora.Game;

/// <summary>A compass that turns in the three ways in which pages move things: tweens, plans of states, single motions.</summary>
[Page(PAGE_ID_TEST, "ui/test:UGUITestUI", InWorkshop = true)]
[Bench(40, "Motions of pages", "A compass that turns in three ways")]
public sealed class UGUITestPage : UIBasePage
{
    const string compass = "MainTitleUIScreen/GrpBottom/TogLuoPan", turn = "AnmRotation", back = "AnmRotation_reverse";

    [Widget(compass)] readonly Toggle toggle = null!;

    protected override void FillContent()
    {
        base.FillContent();
        SetToggleEventListener(toggle, OnTogTween);
        // The single motions are those of the plan.
        if (toggle.Node.Get<MotionPlayer>() is { Motions.Count: 0 } player)
            player.Motions = [.. toggle.Node.Get<Animator>()?.Controller?.Motions ?? []];
        Show();
    }

    void OnTogTween(bool isOn)
    {
        Journal.Info("Toggle is OnTween");
        if (toggle.Node.Get<TweenRotation>() is not { } tween) return;
        tween.Play(isOn);
        tween.ResetToBeginning();
    }

    [Click("MainTitleUIScreen/GrpBottom/TogAnimation")]
    void OnTogAnimation(bool isON)
    {
        Journal.Info("Toggle is OnAnimaton");
        toggle.Node.Get<Animator>()?.Trigger(isON ? "show" : "hide");
    }

    /// <summary>
    /// Switching on waits its turn in a coroutine, while switching off plays the reverse at once.
    /// </summary>
    [Click("MainTitleUIScreen/GrpBottom/TogOnlyAnimation")]
    void OnTogOnlyAnimation(bool isON)
    {
        Journal.Info("Toggle is OnOnlyAnimaton");
        if (toggle.Node.Get<MotionPlayer>() is not { } player) return;
        if (isON) Run(Queue(player)); else player.Play(back);
    }

    /// <summary>After whatever plays already.</summary>
    static System.Collections.IEnumerator Queue(MotionPlayer player)
    {
        while (player is { IsAlive: true, IsPlaying: true }) yield return null;
        // The wait also ends when the player is gone, so it has to be asked again before it plays.
        if (player.IsAlive) player.Play(turn);
    }
}
