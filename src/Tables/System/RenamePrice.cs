namespace Velmora.Tables;

/// <summary>What a captain pays for another name, in glints.</summary>
public static class RenamePrice
{
    /// <summary>The first change is free.</summary>
    public static int After(int changes) => changes == 0 ? 0 : 200;
}
