namespace Velmora.Game;

/// <summary>What movements in templates call by name: effects, sounds, and the end of an animation for whoever waits for it.</summary>
public sealed partial class UIAnimationEvent : Component
{
    UIBasePage? Page => Node.Above<UIBasePage>();

    /// <summary>Switches something below on and draws it before the page, unless the page does it in its own way.</summary>
    public void ActiveEffect(string effectName)
    {
        if (Page is { } page && page.ActiveAnimEffect(effectName) || Node.Find(effectName) is not { } effect) return;
        effect.Active = true;
        if (effect.Above<Surface>() is { } surface) UIUtility.SetParticleSortingOrder(effect, (Page?.SortingOrder ?? surface.Order) + 2);
    }

    public void DisActiveEffect(string effectName)
    {
        if (Page?.DisActiveAnimEffect(effectName) != true) Node.Find(effectName)?.Active = false;
    }

    public void PlayUISound(string soundName) => MusicMgr.Instance?.PlayUISound(soundName);
    public void HideSelf() => Node.Active = false;
    public void OnAnimCompleted(string pageName) => EventMgr.Raise(EID_ANIMATION_COMPLETED, pageName);
}

partial class UIBasePage
{
    /// <summary>True when the page shows the named effect of an animation itself.</summary>
    public virtual bool ActiveAnimEffect(string effectName) => false;
    public virtual bool DisActiveAnimEffect(string effectName) => false;
}
