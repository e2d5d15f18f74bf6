using System.Numerics;

namespace Velmora.Game;

partial class GameMgr
{
    // The six expressions of a face lie in two columns on its texture.
    const int expressions = 6;
    const float step = 0.25f;
}
