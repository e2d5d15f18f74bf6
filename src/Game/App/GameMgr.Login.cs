namespace Velmora.Game;

partial class GameMgr
{
    public const int Maintenance = 8, Banned = 633;
    const int accepted = 0, noRole = 2, queued = 22, unusable = -1;

    bool mbRegistering, bJustRegister;
    public bool Logined { get; private set; }
    /// <summary>
    /// The code with which the last login was refused, queued or held up; 0 after a good one. The loss dialog depends on it.
    /// </summary>
    public int LoginRefusal { get; private set; }
    /// <summary>What was wrong with it, where the text of the code doesn't say: the name of a damaged file.</summary>
    string refusedFor = "";

    /// <summary>Judges the answer to "login" or "register".</summary>
    public LoginResult checkAuthenticatation(JsonValue response)
    {
        try
        {
            var code = response.Int(0);
            Log.w("login answered with {0}", code);
            switch (code)
            {
                case accepted: return Enter(response);
                case noRole when mbRegistering: return new(LoginStatus.LOGIN);
                case noRole:
                    GameRegist();
                    return new(LoginStatus.REGISTER);
                case queued:
                    Refuse(code);
                    EventMgr.Raise(EID_ACCOUNT_LINEUP, response[1]);
                    return new(LoginStatus.LOGINWAITING);
                default:
                    refusedFor = response[1] is { Kind: JsonKind.Text } what ? what.Text() : "";
                    return Refuse(code);
            }
        }
        // The message names the key, never its value. Without an answer the client would wait for ever.
        catch (JsonException problem) { Log.e("The login record cannot be used: {0}", problem.Message); }
        return Refuse(unusable);
    }

    LoginResult Refuse(int code)
    {
        LoginRefusal = code;
        mbRegistering = Logined = false;
        return new(LoginStatus.FAILED);
    }

    LoginResult Enter(JsonValue response)
    {
        mbRegistering = false;
        LoginRefusal = 0;
        if (Logined) return new(LoginStatus.LOGIN);
        LocalPlayerInfo.OnGameServerLogin(response);
        if (ChannelsConfig.VantraSdk) vtSDKUpdateRole(bJustRegister);
        updateRoleInfo(bJustRegister ? updateRoleDataType.ROLE_CREATE : updateRoleDataType.ROLE_LOGIN, "");
        if (!bJustRegister) updateRoleInfo(updateRoleDataType.ROLE_ENTER_SERVER, "");
        bJustRegister = false;
        EventMgr.Raise(EID_GAMESERVER_LOGIN, 0);
        Logined = true;
        return new(LoginStatus.LOGIN, LocalPlayerInfo.Token, LocalPlayerInfo.Cid);
    }

    void GameRegist()
    {
        mbRegistering = bJustRegister = true;
        Client.Instance.PlayerRegister([1, LocalPlayerInfo.Name, ChannelsConfig.PARTNER_ID, LocalPlayerInfo.Session,
            LocalPlayerInfo.CurServerId]);
    }
}
