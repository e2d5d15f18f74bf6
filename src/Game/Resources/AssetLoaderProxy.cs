namespace Velmora.Game;

/// <summary>Loads that are asked for now and begun at the end of the frame's loading.</summary>
public static class AssetLoaderProxy
{
    public delegate void LoadAssetCb<T>(T? asset) where T : class;
    sealed record GameObjectLoaderItem(string packageName, string assetName, LoadAssetCb<Node>? cb);

    static List<GameObjectLoaderItem> gameObjectLoaderList = [];

    /// <summary>Gives a new instance of a template.</summary>
    public static void LoadGameObject(string packageName, string assetName, LoadAssetCb<Node>? cb) =>
        gameObjectLoaderList.Add(new(packageName, assetName, cb));

    internal static void Begin(ResMgr manager)
    {
        if (gameObjectLoaderList.Count == 0) return;
        var due = gameObjectLoaderList;
        gameObjectLoaderList = [];
        foreach (var item in due) manager.LoadGameObjectAsset(item.packageName, item.assetName, go => item.cb?.Invoke(go));
    }
}
