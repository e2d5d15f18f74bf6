namespace Velmora.Game;

/// <summary>
/// Everything the client knows about the player. Each feature keeps its own share in its own folder;
/// the objects it owns there are made at the first reading and never missing.
/// </summary>
[Scripted]
public sealed partial class LocalPlayerInfoData : IDisposable
{
    bool disposed;

    public LocalPlayerInfoData()
    {
        // Not known before the server has told it.
        money[stamina] = -1;
        MakeOwned();
        Listen(this, EID_Data_AllConfigLoaded, OnDataMgrInit);
        // What was bought yesterday no longer makes things dearer.
        Listen(this, EID_SERVER_TIME_NOTIFY, e => { if (e.Code == TimeInfo.GAME_RESET_HOUR) RequestStaminaStatus(); });
        ListenToService();
        ListenToVersions();
    }

    /// <summary>
    /// Forgets the session before a new login; account, currencies and progress
    /// stay until the next record. Keep no feature object across it.
    /// </summary>
    public void InitDataState()
    {
        Game.Session.End(Ending.Relogin);
        TaskMgr.Instance.IsTaskListGot = false;
        RedPointMgr.Instance.CleanData();
        CleanLuaState();
        ResetNetState();
        received = 0;
        // A question about newer content, asked only then, would end the connection on which the login asks for its harbours.
        remembered = null;
        // What is chosen from now on is for the next character.
        if (mGetGameServerLogin) KeepTutorialChoice();
        mGetGameServerLogin = IsShowStaminaOverflow = false;
    }

    /// <summary>Has the scripts forget their share of the player, and what waits for the end of the tutorial.</summary>
    public void CleanLuaState()
    {
        Clean("ArenaData", "CleanAreanData");
        Clean("ActivityData", "CleanData");
        Clean("StoryHistory", "CleanData");
        EventMgr.Instance.RemoveAllListenerByType(EID_TUTORIAL_END);

        static void Clean(string table, string function)
        {
            if (GameMgr.Instance?.LuaMgr is not { IsAlive: true } lua) return;
            try
            {
                if (lua.Get<LuaFunction>(table + ".GetInstance")?.Call() is [{ } instance, ..])
                    lua.Get<LuaFunction>($"{table}.{function}")?.Call(instance);
            }
            catch (ScriptException problem) { Journal.Exception(problem, table); }
        }
    }

    float autoTradeSeconds;

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (!IsShowDailyTaskTip && TaskMgr.Instance.DailyTaskTipsList is [var tip, ..] tips
            && UIManager.Instance is { IsOnTheWay: false, CurrentPage: not DrawPage { Drawing: true } })
        {
            tips.RemoveAt(0);
            UIManager.Instance.ShowDailyTaskTip(tip);
        }
        var trade = Ship.ShipTrade;
        if (!trade.IsAutoInBackGround) return;
        autoTradeSeconds += World.Current.Clock.Delta;
        // The voyage goes on by itself after a minute in which an island is ahead, or as soon as a slower ship can be there.
        if (autoTradeSeconds <= 60 || trade.TradeState is not (100 or 101) || !trade.CanBeThere) return;
        autoTradeSeconds = 0;
        trade.RequestShipTradeArrivedIsland(trade.TradeState - 99);
    }

    public void Dispose()
    {
        if (disposed) return;
        disposed = true;
        StopListening(this);
        CleanLuaState();
        RedPointMgr.Instance.CleanData();
        TaskMgr.Instance.DailyTaskTipsList.Clear();
        Game.Session.End(Ending.Quit);
    }
}
