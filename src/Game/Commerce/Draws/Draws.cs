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

/// <summary>What pages hear of a round, wherever it was drawn: what it has brought, or why there was none.</summary>
public abstract class DrawReply
{
    /// <summary>The code of the answer.</summary>
    public int Result { get; internal init; }
    public Draw[] Draws { get; private set; } = [];
    /// <summary>Comes with each draw.</summary>
    public ProtoItemInfo More { get; private set; }
    /// <summary>For each draw.</summary>
    public int[] Favour { get; private set; } = [];

    /// <summary>Makes all of it the player's.</summary>
    internal void Take(RoundDrawn drawn)
    {
        Intake.Apply(drawn.Paid);
        Draws = Draw.Take(drawn.Items);
        Intake.Apply([drawn.More]);
        (More, Favour) = (drawn.More, drawn.Favour);
    }
}
