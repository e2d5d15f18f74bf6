namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    static readonly Stored<string> storedName = new("player.name", ""), storedPassword = new("player.passwd", "") { Protected = true },
        storedSession = new("player.session", "") { Protected = true };
    static readonly Stored<int> skipTutorial = new("skipTutorial{cid}", 0);

    /// <summary>The role on the game server.</summary>
    public long ID { get; private set; }
    /// <summary>The character, by which chat and ranks know the player.</summary>
    public int Cid { get; private set; }
    public string Name { get; set; } = "";
    public string Password { get; set; } = "";
    /// <summary>The password outlives this run.</summary>
    public bool StaysSignedIn { get; set; } = true;
    /// <summary>What the account service gave out for this login.</summary>
    public string Session { get; set; } = "";
    /// <summary>The key of the session with the game server.</summary>
    public string Token { get; private set; } = "";
    public string SdkSession { get; private set; } = "";
    public string LoginExtension { get; set; } = "";
    public string PlatformId { get; private set; } = "";
    public string DeviceUid { get; private set; } = "";
    public string CurServerId { get; set; } = "100";
    internal int Harbour => int.TryParse(CurServerId, out var harbour) ? harbour : 0;
    /// <summary>The account's owner has proven who he is.</summary>
    public bool RealName { get; set; }
    public bool LoginOSSSuccess { get; set; }
    public bool IsNetworkBroken { get; internal set; }
    /// <summary>In server seconds.</summary>
    public long PlayerRegisterTime { get; internal set; }

    string nickName = "";
    public string NickName { get => nickName; set { nickName = value; Refresh(); } }
    public int ChangeNameNum { get; set; }
    public int PortraitIconID { get; set; }
    public int PortraitFrameIconID { get; set; }

    public long GuildID { get; set; }
    public string GuildName { get; set; } = "";
    /// <summary>When the player last left a guild, in server seconds; 0 when never.</summary>
    public long GuildLeaveTime { get; set; }

    // Not stored yet: it may have been chosen before the character is known.
    bool? tutorialSkipped;
    void KeepTutorialChoice()
    {
        if (tutorialSkipped is { } skipped) skipTutorial.Value = skipped ? 1 : 0;
        tutorialSkipped = null;
    }

    /// <summary>The account that was used last, before anybody has logged in.</summary>
    internal static string LastName => storedName.Value;

    /// <summary>Reads the account that was used last.</summary>
    public void Load()
    {
        Name = storedName.Value;
        Password = storedPassword.Value;
        Session = storedSession.Value;
        // Whoever is known without a password did not want it to be kept.
        StaysSignedIn = Name.Length == 0 || Password.Length > 0;
    }

    public void Save()
    {
        // A player without a server has no account.
        if (GameMgr.Instance is { IsOffline: true }) return;
        storedName.Value = Name;
        storedPassword.Value = StaysSignedIn ? Password : "";
        storedSession.Value = Session;
        SaveServer();
        TeamMgr.Save();
    }

    /// <summary>The chosen server is kept by whoever keeps the list of servers.</summary>
    partial void SaveServer();
}
