namespace Velmora.Game;

/// <summary>Nobody talks behind the buttons of the city: they step back until it is over.</summary>
sealed class Hush
{
    Node? hidden;

    public void Begin()
    {
        if (UIManager.Instance.UIRoot.Find("UIMainScreen") is { Active: true } buttons) (hidden = buttons).Active = false;
    }

    /// <param name="speaker">The page that closes.</param>
    public void End(UIBasePage? speaker = null)
    {
        // Who has left the city meanwhile has no use for them, and over another page they stay away.
        if (hidden is { IsAlive: true, Children.Count: > 0 } && !UIManager.Instance.IsSceneHidden(apartFrom: speaker))
            hidden.Active = true;
        hidden = null;
    }
}
