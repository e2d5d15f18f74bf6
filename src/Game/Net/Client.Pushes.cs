using Velmora.Wire;

namespace Velmora.Game;

/// <summary>
/// On a static method that takes the data of a server push: <c>[Push("sync_send_item_list")] static void Take(JsonValue data)</c>.
/// The handlers are registered at the login; one that a script has registered before stays.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class PushAttribute(string method) : RegisterAttribute
{
    public string Method => method;
}

partial class Client
{
    readonly Dictionary<string, VelmoraRPCCallback> pushes = [];
    // The server may number its pushes, so that one which is repeated after a reconnect is heard once.
    int lastPush;
    // Of a list that comes in parts.
    readonly List<JsonValue> begun = [];

    /// <summary>Handles the pushes of a name. The first handler stays.</summary>
    public void AddRemoteMethod(string method, VelmoraRPCCallback callback) => pushes.TryAdd(method, callback);

    /// <summary>Registers every method that bears a <see cref="PushAttribute"/>.</summary>
    public void AddRemoteMethods()
    {
        foreach (var found in Registry.Of<PushAttribute>())
        {
            var method = ((PushAttribute)found.Attribute).Method;
            var handler = found.Method!.Method.CreateDelegate<VelmoraRPCCallback>();
            AddRemoteMethod(method, data =>
            {
                try { handler(data); }
                catch (JsonException problem) { Journal.Warn($"The push \"{method}\" cannot be read: {problem.Message}"); }
            });
        }
    }

    void TakePush(Frame frame)
    {
        if (frame.Sequence != 0)
        {
            if (frame.Sequence <= lastPush) return;
            lastPush = frame.Sequence;
        }
        if (frame.Body[0].Kind != JsonKind.Text || frame.Extended) throw new BadReply("a push that cannot be read");
        var (method, data) = (frame.Body.Text(0), frame.Body[1]);
        if (method == Frames.Beginning) { begun.AddRange(data.Elements()); return; }
        if (begun.Count > 0)
        {
            data = JsonValue.ListOf(begun.Concat(data.Elements()));
            begun.Clear();
        }
        if (pushes.TryGetValue(method, out var handler)) handler(data);
        else Journal.Warn($"[ VelmoraRPC.Received ]No such callback:{method} registered.");
    }
}
