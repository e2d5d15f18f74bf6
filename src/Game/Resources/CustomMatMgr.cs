namespace Velmora.Game;

/// <summary>Counts who uses a shared material, and takes the textures from those that nobody does.</summary>
public static partial class CustomMatMgr
{
    static readonly Dictionary<Material, int> mCustomMatReferenceDict = [];
}
