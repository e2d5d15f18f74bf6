namespace Velmora.Game;

// What could be better is news until the player has looked. Then its door stays dark until there is more of it.
partial class RedPointMgr
{
    static Stored<int> Seen(int id) => new($"seen_{id}_{{id}}", 0);

    public void AddNews(Node? door, int id) => Put(door, door, id, id, 1, () => Reasons(id) > Seen(id).Value);

    /// <summary>The player is back in the harbour, where all lists are known.</summary>
    /// <param name="looked">He was behind that door. Elsewhere he may have done something about it, too.</param>
    public void See(int id, bool looked)
    {
        var (seen, reasons) = (Seen(id), Reasons(id));
        if (reasons == seen.Value || reasons > seen.Value && !looked) return;
        seen.Value = reasons;
        Changed(id);
    }
}
