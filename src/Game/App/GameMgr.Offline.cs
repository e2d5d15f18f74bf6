using System.Collections;

namespace Velmora.Game;

// A game without a server: what it asks is answered from a file. No build begins in this way; the workshop can switch to it.
partial class GameMgr
{
    public bool IsOffline { get; private set; }

    /// <summary>Leaves the server, and begins the first fight without one.</summary>
    internal void GoOffline()
    {
        online = false;
        rpc?.Leave();
        IsOffline = true;
        LocalPlayerInfo.InitDataState();
        Run(DataMgr.Instance.LoadLocalConfig());
    }

    /// <summary>Back to the login, with the account that was used before.</summary>
    internal void GoOnline()
    {
        IsOffline = false;
        LocalPlayerInfo.Load();
        HandleLogout();
    }

    /// <summary>Once the tables are there.</summary>
    internal IEnumerator BeginOffline()
    {
        yield return PrepareBasicDataForOffline();
        var answers = OfflineRPC.Instance;
        foreach (var push in Registry.Of<PushAttribute>())
            answers.AddPushMethod(((PushAttribute)push.Attribute).Method, push.Method!.Method.CreateDelegate<VelmoraRPCCallback>());
        answers.PushMethod();
        yield return Player.SceneMgr.FirstEnterDungeon();
    }

    [Bench(85, "Without a server", "The first fight, with answers from a file; once more to come back")]
    internal static void SwitchOffline()
    {
        if (!Instance.IsOffline) { Instance.GoOffline(); return; }
        Instance.GoOnline();
        World.Current.Run(Return());
    }

    static IEnumerator Return()
    {
        while (Hand.Find(nameof(UIWorkshopScreen)) is not null) yield return null;
        yield return Workshop.Enter();
    }
}
