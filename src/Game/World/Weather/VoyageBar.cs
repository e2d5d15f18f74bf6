namespace Velmora.Game;

/// <summary>Shows over the crates on the quay how far the trade ship has come. While she lies in a port there is nothing to see.</summary>
public sealed class VoyageBar : Component
{
    // Nobody sails any more while the game is left.
    static ShipTradeData? Trade => GameMgr.Instance?.LocalPlayerInfo?.Ship.ShipTrade;

    protected override void OnStart()
    {
        Node.Need<FaceCamera>().cameraToLookAt = LookForCamera.Viewer;
        // She may have sailed while the game was closed.
        if (GameMgr.Player.FunctionOpen.CheckFunction(FunctionID.ShipPlay)) Trade?.RequestShipTradeState();
    }

    protected override void OnFrame()
    {
        var own = Trade is { IsSailing: true } trade ? trade.MyTradeShipItemData : null;
        foreach (var part in Node.Children) part.Active = own is not null;
        // Names of passers-by keep clear of it as they do of plates.
        var screen = UIManager.Instance.UIRoot.Find("UIMainScreen")?.Find("MainCityUIScreen");
        screen?.Find("GrpBuilding/Voyage")?.Active = own is not null;
        if (own is not null) Node.Need<Scale3DSlider>().value = own.Sailed;
    }
}
