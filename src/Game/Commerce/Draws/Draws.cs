namespace Velmora.Game;

/// <param name="Known">A hero who was aboard already, and became souls.</param>
public readonly record struct Draw(VirtualItem Item, bool Known)
{
    /// <summary>Makes everything the player's that a round has brought, and tells what it was, in the order in which it was
    /// drawn.</summary>
    internal static Draw[] Take(ProtoItemInfo[] items)
    {
        // Somebody new may be drawn twice: the second time he is known.
        var crew = GameMgr.Player.FellowInventory;
        var met = new HashSet<int>();
        var had = Array.ConvertAll(items, item => item.item_type == (int)EItemType.FELLOW
            && (crew.ContainsID(item.item_id) || !met.Add(item.item_id)));
        Draw[] draws = [.. Intake.Take(items, RewardFrom.Lottery)
            .Items.Select((item, place) => new Draw(VirtualItem.Creator(item.item_id, item.item_type, item.item_num), had[place]))];
        crew.AllFellowToPeaceID.RemoveAll(id => items.Any(item => item.item_id == id));
        return draws;
    }
}

/// <summary>What a round brings, wherever it was drawn: [[record …], one more, [spent …], [favour …], …]</summary>
public abstract partial class DrawReply : ProtoBase
{
    [At(0)] public ProtoItemInfo[] items = [];
    /// <summary>Comes with each draw.</summary>
    [At(1)] public ProtoItemInfo add;
    /// <summary>Their counts are what the player has left.</summary>
    [At(2)] public ProtoItemInfo[] consumes = [];
    /// <summary>For each draw.</summary>
    [At(3)] public int[] favourableExps = [];

    /// <summary>The same once all of it is the player's.</summary>
    public Draw[] Draws { get; internal set; } = [];
}
