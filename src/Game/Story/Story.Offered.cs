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
            if (node?.Get<Box>() is { } box)
                Log.e("{0}: {1} to {2}, at {3}, size {4}", node.Name, box.AnchorMin, box.AnchorMax, box.Place, box.Size);
    }
}

partial class PlotDialogueData
{
    readonly HashSet<int> m_HadTiggerId = [];

    /// <summary>Notes that the present scene has been played.</summary>
    public void EndThisDialogue() { if (m_ItemList is [var first, ..]) m_HadTiggerId.Add(first.ScenarioID); }

    /// <summary>It has not been played yet.</summary>
    public bool IsHadDialogue(int id) => !m_HadTiggerId.Contains(id);
}

partial class UILoadingScreen
{
    Node? brought;

    void Layout(bool postcard, string text = "")
    {
        brought.IfAlive()?.Destroy();
        Template.Find("GrpPlace")?.Active = postcard;
        if (Template.Find<Label>("Lbl_Loading") is not { } words) return;
        words.Node.Active = text.Length > 0;
        words.Text = text;
    }

    /// <summary>Shows the postcard again.</summary>
    public void ResetLoadingType() => Layout(postcard: true);
    /// <summary>Some words in its place.</summary>
    public void SetLoadingTextImg(string text, string imgName) => Layout(postcard: false, text);
    /// <summary>A template of one's own in its place.</summary>
    public void SetLoadingPrefab(string name) => Load.One("ui/" + name, name).For(this, made =>
    {
        if (made is null) return;
        Layout(postcard: false);
        (brought = made).SetParent(Template);
    });
}
