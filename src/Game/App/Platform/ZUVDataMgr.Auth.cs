using System.Text;
using Velmora.Wire;

namespace Velmora.Game;

// The service lets in who knows the time. It comes from time servers, one after the other, and at last from the device.
partial class ZUVDataMgr
{
    const int unreadable = -1;

    /// <summary>Asked in their order; the last one is given by its name.</summary>
    public static string[] NTPServerList { get; set; } = ["127.0.0.1"];

    int curNptServerList;
    bool sendReqNtp, bInCallingAuth, bCheckAuthSuccess;
    SNTPTimeClient? ntpSrvClient;

    void CheckAuth()
    {
        ntpSrvClient?.DisConnect();
        ntpSrvClient = null;
        if (curNptServerList >= NTPServerList.Length) { SendAuth(TimeSync.DeviceSeconds); return; }
        var server = NTPServerList[curNptServerList];
        Log.w("npcIdex:{0},ntpsrv:{1}", curNptServerList, server);
        try
        {
            // This machine answers at once or, with the time service of Windows, never.
            ntpSrvClient = new(server, "123", domain: curNptServerList == NTPServerList.Length - 1)
                { Patience = server == "127.0.0.1" ? 300 : 3000 };
            sendReqNtp = true;
            ntpSrvClient.Connect();
        }
        catch (ArgumentException problem)
        {
            Log.w("CheckAuth: {0}", problem.Message);
            SendAuth(TimeSync.DeviceSeconds);
        }
    }

    void OnNtpConnect(CoreEvent e)
    {
        if (!sendReqNtp || checkFailed) return;
        sendReqNtp = false;
        if (e.Code == 0 && ntpSrvClient is { } client) { SendAuth((long)client.OffReceiveTimestamp); return; }
        curNptServerList++;
        CheckAuth();
    }

    void SendAuth(long seconds)
    {
        if (bInCallingAuth) return;
        bInCallingAuth = true;
        Log.w("SendAuth");
        var time = seconds.ToString();
        Rpc.Send(ClientCmdsCodes.CLIENT_CHECK_AUTH, time, mVersion, Token(time, mVersion));
    }

    /// <summary>The time, encrypted with a key made of the ends of time and version: three digits for each byte.</summary>
    internal static string Token(string time, string version)
    {
        var key = Encoding.UTF8.GetBytes(time[Math.Max(0, time.Length - 5)..] + version[Math.Max(0, version.Length - 3)..]);
        return string.Concat((EncryptHelper.EncryptDES(Encoding.ASCII.GetBytes(time), key) ?? []).Select(value => $"{value:000}"));
    }

    void Accept(Packet answer)
    {
        bInCallingAuth = underWay = false;
        var code = unreadable;
        try
        {
            var told = answer.GetInt();
            LoginParams.SIGN_KEY_SERVERLIST = answer.GetString() ?? "";
            code = told;
        }
        // Without an answer the start would stand still.
        catch (Exception problem) when (problem is FrameException or ArgumentException)
        {
            Log.e("invoke error, opcode={0}: {1}", ClientCmdsCodes.SERVER_CHECK_RESULT, problem.Message);
        }
        bCheckAuthSuccess = code == 0;
        EventMgr.Raise(EID_CHECK_AUTH, code);
    }

    void StopCheckAuth()
    {
        curNptServerList = 0;
        sendReqNtp = bInCallingAuth = false;
        ntpSrvClient?.DisConnect();
        ntpSrvClient = null;
    }
}
