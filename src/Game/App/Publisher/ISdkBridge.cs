namespace Velmora.Game;

/// <summary>
/// The software that a publishing channel brings along, behind one of the account SDKs. Requests go out by name; what becomes of them
/// comes back through the callbacks of the handler.
/// </summary>
public interface ISdkBridge
{
    /// <summary>Asks for "login", "pay" and the like. False when there is nobody who could ever answer.</summary>
    bool Request(string what, string platform = "", JsonValue? data = null);
    /// <summary>A fact such as "channelType"; empty when it is unknown.</summary>
    string Tell(string what, string platform = "");
}

/// <summary>A channel without such software, as on every desktop.</summary>
public sealed class NoSdk : ISdkBridge
{
    public bool Request(string what, string platform, JsonValue? data) => false;
    public string Tell(string what, string platform) => "";
}

/// <summary>The part of the publisher's software that may exchange the whole installed package before the game starts.</summary>
public static partial class UpdateSdk
{
    public static ISdkBridge Bridge { get; set; } = new NoSdk();
    /// <summary>Nothing is waited for.</summary>
    public static bool Answered { get; private set; } = true;

    public static void QueryUpdate()
    {
        if (ChannelsConfig.NoSDK) return;
        Answered = false;
        if (!Bridge.Request("queryUpdate")) Answered = true;
    }
}
