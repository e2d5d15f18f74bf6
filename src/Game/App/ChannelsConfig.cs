namespace Velmora.Game;

public enum eSdkTools { NONE, VantraSdk, KsSdk, Sarvelsdk }

/// <summary>How this client is published. The server-list file and the updater fill it in.</summary>
public static class ChannelsConfig
{
    /// <summary>Before the publisher has named the partner, and where he names none.</summary>
    public const string Unnamed = "1", Fallback = "000";

    public static string PARTNER_ID { get; set; } = Unnamed;
    public static string SERVER_TYPE { get; set; } = "2";
    /// <summary>The client version: three numbers of the program, one of its content.</summary>
    public static string VERSION_ASSETBUNDLE { get; set; } = "1.3.1.1";
    public static bool s_UseQQWXLogin { get; set; }
    public static bool s_CallExcharge { get; set; }
    public static eSdkTools SDK_TOOLS { get; set; }

    public static bool NoSDK => SDK_TOOLS == eSdkTools.NONE;
    public static bool VantraSdk => SDK_TOOLS == eSdkTools.VantraSdk;
    public static bool KsSdk => SDK_TOOLS == eSdkTools.KsSdk;
    public static bool SarvelSdk => SDK_TOOLS == eSdkTools.Sarvelsdk;

    /// <summary>Has the publisher name the partner, unless that is known.</summary>
    public static void AskPublisher()
    {
        if (PARTNER_ID != Unnamed) return;
        PARTNER_ID = Fallback;
        var sdk = KestrinSDK.Instance;
        if (!JsonText.TryRead(sdk.getAllPlatforms(), out var platforms)
            || platforms["platform1"] is not { Kind: JsonKind.Text } first) return;
        GameMgr.s_CurPlatform = first.Text();
        if (sdk.channelType(first.Text()) is { Length: > 0 } channel) PARTNER_ID = channel;
    }
}
