using System.Net;
using System.Net.Sockets;

namespace Velmora.Game;

/// <summary>From the name or address of a server to the address that can be dialled.</summary>
static class Hosts
{
    /// <summary>Blocks while the name is looked up. Null when nothing is found.</summary>
    public static IPAddress? Find(string host, int tries = 1)
    {
        if (IPAddress.TryParse(host, out var literal)) return literal;
        for (; tries > 0 && host.Length > 0; tries--)
        {
            try { return Dns.GetHostAddresses(host).FirstOrDefault(); }
            catch (SocketException problem) { Journal.Warn($"GetHostEntry Failed: {host}, {problem.Message}"); }
        }
        return null;
    }
}
