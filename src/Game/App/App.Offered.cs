using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class DataMgr
{
    /// <summary>A picture that scripts hand to each other.</summary>
    public Texture? TempExchangeTexture2D { get; set; }

    public void LoadDiffConfigData() { }

    /// <summary>Reads and writes the account that was used last.</summary>
    public void LoadCache() => Player?.Load();
}

partial class GameMgr
{
    /// <summary>Gives a face another expression, from 0 to 5.</summary>
    public void ChangeFaceUV(Node? face, int faceIndex)
    {
        if (faceIndex is < 0 or >= expressions || face.IfAlive()?.Get<Renderer>() is not { } renderer) return;
        renderer.Material.Offset = new Vector2(faceIndex % 2, faceIndex / 2) * step;
    }

    /// <summary>Expressions belong to the material of a face and go with it.</summary>
    public void CleanFaceUV(Node? face) { }

    public int GetSdkType() => (int)ChannelsConfig.SDK_TOOLS;
    public bool IsUseSDK => !ChannelsConfig.NoSDK;
    public bool UseQQWXSDK => ChannelsConfig.s_UseQQWXLogin;
    public void thirdLogin(string data) => KestrinSDK.Instance.LoginCustom(s_CurPlatform, data);
    public void sarvelSdkUpdateRole(int datatype) => SarvelSDKEventHandle.Instance.UpdateRole((updateRoleDataType)datatype, "");
    public void OnRegisterCallback() => bJustRegister = true;
    public bool IsRaining { get; set; }
    public string GetGameNoticeReadState(string key) => World.Platform.Preferences.Get(key, "");

    // Scripts still call these.
    public void GetOrder() { }

    public void SwitchEndPointType(int type) { }
    public void ConnectionMade() => Log.d("connection made to:{0}", rpc?.Peer);

    /// <summary>For whoever wants to know whether the connection still answers.</summary>
    public void CheckNetUpdate()
    {
        if (rpc is not { } client) return;
        if (mLostConnected && Clock.Now - mGetFocusTime >= settle && UIManager.Instance.CurrentScreen is { PageID: not (601 or 103) })
        {
            if (client.ShutDownServer) client.qivPing();
            bPopRelogin = mLostConnected = false;
        }
        if (!client.SendingPing || client.PingTime <= slowPing || bPopRelogin) return;
        bPopRelogin = true;
        client.MessageRelogin(false);
    }

    public RPCCallRecord rpcCallRecord => RPCCallRecord.Instance;
    public bool IsEditorMode { get; set; }
    public bool OfflineOver { get; set; }

    // What differs between builds of the client, and is settled here.
    public bool IsMobilePlatform => true;

    public bool UseKestrinLogin => false;
    public string UIDeviceName => "";
    public bool WideScreen => DeviceInfo.bWideScreen;
    public bool GotServerList => LocalPlayerInfo?.AllServerList.Count > 0;

    /// <summary>Between the main city and the world map.</summary>
    public void SwitchMainAndWorld()
    {
        MusicMgr.Instance?.RemoveAllSound();
        UIManager.Instance.CleanAllAnimLoading();
        MemoryUtil.CollectManagedAndLuaMem();
    }

    /// <summary>Gives back what only the old scene needed.</summary>
    public void DoSomethingBeforeChangeScene()
    {
        InStartDungeon = false;
        DoSomethingBeforeToMainScene(false);
        MemoryUtil.CleanBattleAtlas();
    }

    public void DoSomethingAfterChangeScene()
    {
        foreach (var child in (Root3D.IfAlive()?.Children ?? []).Reverse().ToArray()) child.Destroy();
    }

    public bool HasLoadedScene(string sceneName) => World.Scenes.Find(sceneName) is not null;

    public void DelayDestroyGO(Node? go, float delayTime)
    {
        if (go is null) return;
        if (delayTime == 0) go.Destroy(); else Run(Destroy());

        IEnumerator Destroy()
        {
            yield return Wait.Seconds(delayTime);
            go.Destroy();
        }
    }
}

partial class GameSettings
{
    public int ScreenType => (Device.Height / (double)Device.Width) switch
    {
        0.75 => ScreenType4_3,
        0.5625 => ScreenType16_9,
        _ => ScreenTypeOther,
    };
}

partial class LuaMethodTrans
{
    public void GetTrainingState() => Player.GuildMgr.CurGuildItem?.TrainingData.RequestTrainingState();
}

static partial class DeviceInfo
{
    public static int m_DeviceMem => Device.Memory;
    public static void SetBrightness(int val) { }
}
