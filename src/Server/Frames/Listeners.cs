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

/// <summary>
/// Lines of people who haven't said who they are. Nobody else can come in once all file handles are in use, so there are never many: the
/// one who has been silent for longest has to go.
/// </summary>
sealed class Visitors : IDisposable
{
    const int most = 100;
    readonly List<Socket> lines = [];

    public void Come(Socket line)
    {
        Socket? first = null;
        lock (lines)
        {
            lines.Add(line);
            if (lines.Count > most) { first = lines[0]; lines.RemoveAt(0); }
        }
        first?.Dispose();
    }

    /// <summary>He has gone, or is known now.</summary>
    public void Leave(Socket line) { lock (lines) lines.Remove(line); }

    public void Dispose() { lock (lines) foreach (var line in lines) line.Dispose(); }
}
