using System.Numerics;

namespace Velmora.Game;

/// <summary>The board of sea cards. The server deals one a day; a ship takes damage on her way and can be mended.</summary>
[Scripted]
public sealed partial class ExploreData
{
    public const int State_Invisible = 0, State_Visible = 1, State_Ban = 2;
    public const int Type_Null = CardRules.Nothing, Type_Start = CardRules.Berth, Type_Naval_Ship = CardRules.Navy,
        Type_Pirate_Ship = CardRules.Rogues, Type_Random_Event = CardRules.Chance, Type_Special_Event = CardRules.Special,
        Type_Chest = CardRules.Chest, Type_Bomb = CardRules.Bomb, Type_Boss = CardRules.Boss;

    public bool IsFinish { get; set; }
    public int TotalRepairCount { get; set; }
    /// <summary>Repairs that are left.</summary>
    public int CurRepairCount { get; set; }
    /// <summary>At most <see cref="ConstantInfo.EXPLORE_DURABILITY_MAX"/>.</summary>
    public int CurDurability { get; set; }
    public List<ExploreItemData> AllExploreItems { get; } = [];
    public List<ExploreItemData> PassExploreItems { get; set; } = [];
    public ExploreItemData CurExploreItem { get; set; } = new(0);

    /// <summary>Lays out the cards, face down, if none lie there.</summary>
    public void SetListOfAllState()
    {
        if (AllExploreItems.Count == 0)
            AllExploreItems.AddRange(Enumerable.Range(0, CardRules.Cards).Select(card => new ExploreItemData(card)));
    }
}

/// <summary>One card on the board. Odd columns have three of them, even ones four, half a step higher.</summary>
[Scripted]
public sealed partial class ExploreItemData
{
    public int ID { get; }
    public Vector2 Position { get; }
    public int State { get; set; }
    public int EventType { get; set; }

    /// <param name="x">The column, from 1 on.</param>
    /// <param name="y">The row, from 1 on.</param>
    public ExploreItemData(int x, int y)
    {
        ID = CardRules.At(x, y);
        Position = new(121 * x - 605, (x % 2 == 0 ? 274 : 219) - 110 * y);
    }
    public ExploreItemData(int id) : this(CardRules.Column(id), CardRules.Row(id)) { }
}

[Scripted]
public static partial class ConstantInfo
{
    public const int EXPLORE_DURABILITY_MAX = CardRules.Hull;
}
