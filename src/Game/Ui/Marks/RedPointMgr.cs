namespace Velmora.Game;

/// <summary>The notification marks on buttons and tabs.</summary>
[Awaits("the notification marks")]
public partial class RedPointMgr
{
    public static RedPointMgr Instance { get; } = new();

    /// <summary>Every mark of this kind is to be looked at again.</summary>
    public void CheckRedPointStatus(int id) { }
    public void CleanData() { }
}
