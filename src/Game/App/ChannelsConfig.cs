namespace Velmora.Game;

public enum eSdkTools { NONE, VantraSdk, KsSdk, Sarvelsdk }

/// <summary>How this client is published. The server-list file and the updater fill it in.</summary>
public static class ChannelsConfig
{
    /// <summary>"1": the publisher names the partner; "000" is the channel without one.</summary>
    public static string PARTNER_ID { get; set; } = "1";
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
}
