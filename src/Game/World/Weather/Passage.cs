using System.Collections;

namespace Velmora.Game;

/// <summary>Ships that sail by beyond the harbour, now one way, now the other.</summary>
public sealed class Passage : Component
{
    const float takes = 130;
    const int least = 15, most = 60;
    static readonly string[] ships = ["kettle", "heron", "coat", "moon"];

    protected override void OnStart() =>
        Load.Model("ships", ships[RandUtils.Rand(0, ships.Length)] + "_lit", under: Node).For(this, ship =>
    {
        if (ship is not null) Run(Sail(ship));
    });

    IEnumerator Sail(Node ship)
    {
        var way = Node.Add(new PathRouter
        {
            PathCurve = [new(75, -1.1f, -120), new(30, -1.1f, -98), new(-25, -1.1f, -104), new(-75, -1.1f, -130)],
        });
        for (var back = RandUtils.Rand(0, 2) == 1; ; back = !back)
        {
            ship.Active = true;
            if (back) way.MoveBack(ship, takes); else way.MoveForward(ship, takes);
            yield return Wait.Seconds(takes);
            ship.Active = false;
            yield return Wait.Seconds(RandUtils.Rand(least, most));
        }
    }
}
