using System.Net.Sockets;
using Velmora.Engine;

namespace Velmora.Server;

static class Listeners
{
    /// <summary>
    /// The next client, or null when the listener has been closed. A moment without free file handles keeps nobody out for good.
    /// </summary>
    public static async Task<Socket?> Next(this Socket listener)
    {
        while (true)
            try { return await listener.AcceptAsync(); }
            catch (ObjectDisposedException) { return null; }
            catch (SocketException problem) when (problem.SocketErrorCode is SocketError.OperationAborted or SocketError.Interrupted
                or SocketError.NotSocket or SocketError.InvalidArgument)
            {
                return null;
            }
            catch (SocketException problem)
            {
                Journal.Warn($"A client could not come in: {problem.Message}");
                await Task.Delay(100);
            }
    }
}
