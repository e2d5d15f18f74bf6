using System.Buffers.Binary;
using System.Text;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class SNTPTimeClient
{
    public double RootDelay => 1000 * (BinaryPrimitives.ReadInt32BigEndian(NTPData.AsSpan(4)) / 65536d);
    public DateTime ReferenceTimestamp => Local(16);
}
