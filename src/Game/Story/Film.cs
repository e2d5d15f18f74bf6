namespace Velmora.Game;

/// <summary>A scene that pictures and talks tell by turns. One touch on its child "BtnSkip" ends all of it, whoever is talking.</summary>
public sealed class Film : Component
{
    Node? skip;

    public static Film? Shown { get; private set; }

    protected override void OnEnabled()
    {
        Shown = this;
        skip = Node.Find("BtnSkip")!.Copy(UIManager.Instance.UIRoot, active: true);
        skip.Need<Button>().Clicked.Add(End);
    }

    protected override void OnDisabled()
    {
        if (Shown == this) Shown = null;
        skip.IfAlive()?.Destroy();
    }

    public void End()
    {
        UIManager.Instance.StopCurrentDialog();
        Node.Active = false;
    }
}
