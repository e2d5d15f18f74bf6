using System.Numerics;

namespace Velmora.Game;

/// <summary>A ship among others.</summary>
public interface IGivesWay
{
    Vector2 Course { get; }
    void GiveWay(Vector2 way);
}

/// <summary>Ships that come too near to each other give way.</summary>
public static class SeaRoom
{
    /// <param name="room">The width and height of the oval that each needs for herself.</param>
    /// <param name="rounds">One while they sail. To find room for all of them takes more.</param>
    public static void KeepClear(IReadOnlyList<IGivesWay> ships, Vector2 room, int rounds = 1)
    {
        for (; rounds > 0; rounds--)
            for (var place = 1; place < ships.Count; place++)
                for (var before = 0; before < place; before++)
                {
                    var between = (ships[place].Course - ships[before].Course) / room;
                    if (between.LengthSquared() >= 1) continue;
                    if (between == default) between = new(0, 0.01f);
                    var way = (Vector2.Normalize(between) - between) / 2 * room;
                    ships[place].GiveWay(way);
                    ships[before].GiveWay(-way);
                }
    }
}
