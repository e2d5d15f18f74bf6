using System.Globalization;

namespace Velmora.Game;

/// <summary>Versions and settings that stand for a whole run.</summary>
[Scripted]
public static partial class Constants
{
    /// <summary>Where a package lies: among the built-in files, or in the patch folder.</summary>
    public const uint RES_IN_STREAMINGASSET = 0, RES_IN_PERSIST = 1;
    public const int SERVER_ROWS_PER_PAGE = 8;
    /// <summary>The update is asked for through the platform service rather than by web requests.</summary>
    public static bool NEW_CHECKINGVERSION { get; set; } = true;

    /// <summary>Set by test tools.</summary>
    public static CastSkillMode PRESET_SKILL_MODE { get; set; } = CastSkillMode.CastMode_NONE;

    static int s_AssetBundleVersion = 1;

    public static string VERSION_ASSETBUNDLE => ChannelsConfig.VERSION_ASSETBUNDLE;
    public static string SERVER_TYPE => ChannelsConfig.SERVER_TYPE;
    public static string GetPartnerId() => ChannelsConfig.PARTNER_ID;

    /// <summary>The version of the program: all but the last number.</summary>
    public static string GetVersionString() => VERSION_ASSETBUNDLE.LastIndexOf('.') is >= 0 and var end ? VERSION_ASSETBUNDLE[..end]
        : VERSION_ASSETBUNDLE;
    public static int GetMainAssetbundleVersion() => Number(VERSION_ASSETBUNDLE[(VERSION_ASSETBUNDLE.LastIndexOf('.') + 1)..], or: 1);
    /// <summary>The version of the content that is in use.</summary>
    public static int GetAssetBundleVersion() => s_AssetBundleVersion == 1 ? s_AssetBundleVersion = GetMainAssetbundleVersion()
        : s_AssetBundleVersion;
    public static void SetAssetBundleVersion(int version) => s_AssetBundleVersion = Math.Max(GetMainAssetbundleVersion(), version);
    public static string GetFullVersion() => $"{GetVersionString()}.{GetAssetBundleVersion()}";
    /// <summary>The machine, as the game server wants to know it.</summary>
    public static string GetDeviceInfo() => $"ANDROID/{World.Current.Platform.Device.Model}/{DeviceInfo.UniqueIdentifier}";
    public static int GetVersionNumber() => Number(VERSION_ASSETBUNDLE.Replace(".", ""), or: 0);
    /// <summary>Scripts call it after the version has changed; nothing is kept that could be old.</summary>
    public static void ResetVersionString() { }

    static int Number(string text, int or) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : or;
}
