using System.Globalization;

namespace Velmora.Game;

public enum eNetType { NetType_None, NetType_WIFI, NetType_2G, NetType_3G, NetType_Other }

/// <summary>What this machine can carry, and what its publisher's software does with the device.</summary>
[Scripted]
public static partial class DeviceInfo
{
    public enum eDeviceState { BAD_DEVICE = 1, NORMAL_DEVICE, GOOD_DEVICE }

    const int bright = 100, dimmable = 30;
    static readonly Stored<string> identifier = new("device", "");

    static Device Device => World.Current.Platform.Device;
    public static ISdkBridge Bridge { get; set; } = new NoSdk();

    public static eDeviceState m_DeviceState => (Device.GraphicsMemory, Device.Memory) switch
    {
        ( > 1024, >= 3000) => eDeviceState.GOOD_DEVICE,
        ( > 512, >= 2000) => eDeviceState.NORMAL_DEVICE,
        _ => eDeviceState.BAD_DEVICE,
    };

    public static int m_MaxScreenWidth { get; private set; }
    public static int m_MaxScreenHeight { get; private set; }
    public static string m_CpuType { get; private set; } = "";
    public static int m_OrgBrightness { get; private set; } = bright;
    public static int m_CurrentBrightness { get; private set; } = bright;
    public static bool bWideScreen { get; private set; } = true;
    /// <summary>One line about the machine.</summary>
    public static string s_DeviceDetailStr { get; private set; } = "";
    /// <summary>By how much the picture was made smaller.</summary>
    public static float s_Ratio { get; private set; } = 1;

    /// <summary>A name of this installation that no other has.</summary>
    public static string UniqueIdentifier
    {
        get
        {
            if (!identifier.Exists) identifier.Value = Guid.NewGuid().ToString("N");
            return identifier.Value;
        }
    }

    /// <summary>Measures the machine. On handhelds a large screen is drawn smaller.</summary>
    public static void GetDeviceState()
    {
        (m_MaxScreenWidth, m_MaxScreenHeight) = (Device.Width, Device.Height);
        GetCpuType();
        s_DeviceDetailStr = $"设备信息: Name={Device.Model}, 显卡={Device.Graphics}, 内存={Device.Memory}M, "
            + $"显存={Device.GraphicsMemory}M, 分辨率={Device.Width} * {Device.Height}, CPU = {m_CpuType}";
        Journal.Info(s_DeviceDetailStr);
        var widest = IsWeak(Device.Graphics) || m_DeviceState == eDeviceState.BAD_DEVICE ? 1280 : 1920;
        // The window of a desktop has the size that the player gives it.
        if (Device.IsHandheld && Device.Width > widest)
        {
            s_Ratio = widest / (float)Device.Width;
            (Device.Width, Device.Height) = (widest, widest * 9 / 16);
        }
        m_OrgBrightness = m_CurrentBrightness = GetBrightness();
        bWideScreen = Device.Width / (float)Device.Height >= 1.5f;
    }

    /// <summary>Known by its name: every Adreno, and a Mali below 720.</summary>
    internal static bool IsWeak(string graphics)
    {
        const int good = 720;
        if (!graphics.Contains("Mali", StringComparison.Ordinal)) return graphics.Contains("Adreno", StringComparison.Ordinal);
        return graphics.Split('-') is not [_, { Length: > 0 } type, ..]
            || !int.TryParse(type[1..], CultureInfo.InvariantCulture, out var number) || number < good;
    }

    /// <summary>A desktop never pays for what it downloads.</summary>
    public static eNetType GetNetType() => Device.IsOnline ? eNetType.NetType_WIFI : eNetType.NetType_None;
    public static string GetCpuType() => m_CpuType = Bridge.Tell("cpu");
    public static int GetBrightness() =>
        float.TryParse(Bridge.Tell("brightness"), CultureInfo.InvariantCulture, out var share) ? (int)(share * 100) : bright;
    /// <summary>Whether the screen is bright enough to be dimmed.</summary>
    public static bool Dimming() => m_OrgBrightness > dimmable;
    public static void RestoreBrightness() { }
    public static void Vibrate() => Bridge.Request("vibrate");

    /// <summary>Has the system remind the player of the game.</summary>
    internal static void Notify(JsonValue notification) => Bridge.Request("notify", data: notification);
    internal static void ClearNotifications() => Bridge.Request("clearNotifications");
}
