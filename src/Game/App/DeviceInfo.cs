namespace Velmora.Game;

public enum eNetType { NetType_None, NetType_WIFI, NetType_2G, NetType_3G, NetType_Other }

/// <summary>What this machine can carry.</summary>
public static partial class DeviceInfo
{
    public enum eDeviceState { BAD_DEVICE = 1, NORMAL_DEVICE, GOOD_DEVICE }

    static Device Device => World.Current.Platform.Device;

    public static eDeviceState m_DeviceState => (Device.GraphicsMemory, Device.Memory) switch
    {
        ( > 1024, >= 3000) => eDeviceState.GOOD_DEVICE,
        ( > 512, >= 2000) => eDeviceState.NORMAL_DEVICE,
        _ => eDeviceState.BAD_DEVICE,
    };

    /// <summary>A desktop never pays for what it downloads.</summary>
    public static eNetType GetNetType() => Device.IsOnline ? eNetType.NetType_WIFI : eNetType.NetType_None;
}
