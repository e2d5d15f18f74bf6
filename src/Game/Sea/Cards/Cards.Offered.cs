using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class ExploreItemData
{
    public ExploreItemData? PreviousItem { get; set; }
    public ExploreItemData? NextItem { get; set; }
}
