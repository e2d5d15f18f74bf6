using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class ShipPartItem
{
    public int getVirtualId => ID;
}
