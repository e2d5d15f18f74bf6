namespace Velmora.Game;

/// <summary>Counts who uses a shared material, and takes the textures from those that nobody does.</summary>
public static class CustomMatMgr
{
    static readonly Dictionary<Material, int> mCustomMatReferenceDict = [];

    public static void AddReference(Material? mat)
    {
        if (mat is not null) mCustomMatReferenceDict[mat] = mCustomMatReferenceDict.GetValueOrDefault(mat) + 1;
    }
    public static void RemoveReference(Material? mat)
    {
        if (mat is not null && mCustomMatReferenceDict.ContainsKey(mat)) mCustomMatReferenceDict[mat]--;
    }

    /// <summary>What pages and panels ask for when they begin, and hand back at their end. None has materials of its own.</summary>
    public static Material[]? FetchCustomMat(Node parent) => null;
    public static void RemoveCustomMat(Material[]? customMatList) { }

    public static void CleanAllMats()
    {
        foreach (var (material, count) in mCustomMatReferenceDict.ToArray())
        {
            if (count > 0 || ResMgr.Instance?.ExistAssetBuild(material.Name) == true) continue;
            mCustomMatReferenceDict.Remove(material);
            var texture = material.Has("_SplitAlphaTex") ? "_SplitAlphaTex" : "_MainTex";
            if (material.Has(texture)) material.Set(texture, (Texture?)null);
        }
    }
}
