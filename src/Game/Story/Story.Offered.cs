namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class UIDialogController
{
    /// <summary>Writes down where a speaker stands, for whoever places him.</summary>
    public void PrintAssetTransform(Node asset)
    {
        Log.e("asset {2}: local position:{0}, position: {1}", asset.LocalPosition, asset.Position, asset.Name);
        if (asset.Parent is { } parent)
            Log.e("asset parent {2}: local position:{0}, position: {1}", parent.LocalPosition, parent.Position, parent.Name);
        foreach (var node in new[] { asset, asset.Find("imgHalfBody") })
            if (node?.Get<Box>() is { } box) Log.e("{0}: {1} to {2}, at {3}, size {4}", node.Name, box.AnchorMin, box.AnchorMax, box.Place, box.Size);
    }
}
