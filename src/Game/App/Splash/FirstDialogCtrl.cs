namespace Velmora.Game;

/// <summary>
/// A dialog that a splash scene may hold. The platform service chooses what it would show, and that closes it:
/// with it or without it, the search for updates goes on.
/// </summary>
public sealed class FirstDialogCtrl : Component
{
    public static FirstDialogCtrl? Instance { get; private set; }
    bool closed;

    protected override void OnStart()
    {
        Instance = this;
        Node.Find<Button>("Button")?.Clicked.Set(suicide);
    }

    /// <param name="record">What the service has chosen; it is not displayed.</param>
    public void setContent(JsonValue? record) => suicide();

    /// <summary>Closes the dialog and goes on, once.</summary>
    public void suicide()
    {
        if (closed) return;
        closed = true;
        if (Instance == this) Instance = null;
        Node.Destroy();
        GoOn();
    }

    /// <summary>The next step of the search for updates.</summary>
    public static void GoOn()
    {
        var service = ZUVDataMgr.Instance;
        if (service.Connected) service.RequestPackageUpdate(); else service.init(Constants.GetVersionString());
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
        Journal.Info("FirstDialog On Destroy");
    }
}
