using System.Collections;
using System.IO.Compression;
using Velmora.Wire;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class ConfigData
{
    /// <summary>A server has sent a table of its own since the program began.</summary>
    public bool HasChangeDynamicTbl() => changed.Any(Store.IsDynamicTable);
}
