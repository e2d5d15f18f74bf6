namespace Velmora.Game;

/// <summary>Nobody talks behind the buttons of the city: they step back until it is over.</summary>
sealed class Hush
{
    Node? hidden;

    public void Begin()
    {
        if (UIManager.Instance.UIRoot.Find("UIMainScreen") is { Active: true } buttons) (hidden = buttons).Active = false;
    }

    public void End()
    {
        // Who has left the city meanwhile has no use for them.
        if (hidden is { IsAlive: true, Children.Count: > 0 }) hidden.Active = true;
        hidden = null;
    }
}
