namespace Velmora.Game;

/// <summary>A player as the pages of friends show him.</summary>
[Scripted]
public sealed class FriendItem
{
    const int day = 86_400, hour = 3600, minute = 60;
    readonly long mLastOnline;

    /// <summary>The player himself.</summary>
    public FriendItem()
    {
        var player = GameMgr.Player;
        (ID, Name, IconId, Level, OnLine) = (player.ID, player.NickName, player.PortraitIconID, player.Level, true);
    }

    public FriendItem(JsonValue data) : this(Reading.Record<FriendRecord>(data)) { }
    internal FriendItem(FriendRecord record)
    {
        (ID, Name, Level, IconId, FrameId) = (record.Player, record.Name, record.Level, record.Portrait, record.Frame);
        (mLastOnline, CombatPower, OnLine) = (record.Seen, record.Power, record.IsHere);
        (IsGive, IsGiveFromFriend, IsReceive, IsApply) = (record.HasHad, record.HasSent, record.IsCollected, record.IsAsked);
    }

    public long ID { get; }
    public string Name { get; }
    public int Level { get; }
    public int IconId { get; }
    public int FrameId { get; }
    public bool OnLine { get; }
    public int CombatPower { get; }
    /// <summary>His favour has been collected.</summary>
    public bool IsReceive { get; set; }
    /// <summary>He has had one from the player.</summary>
    public bool IsGive { get; set; }
    public bool IsGiveFromFriend { get; set; }
    /// <summary>The player has asked him already.</summary>
    public bool IsApply { get; set; }
    /// <summary>Who sails with him, once somebody has asked.</summary>
    public List<PlayerActor> Teams { get; } = [];

    /// <summary>His favour can be collected.</summary>
    public bool HasFavour => IsGiveFromFriend && !IsReceive;

    public string LastTimeOnLine
    {
        get
        {
            var since = (long)TimeSync.ServerTimeSeconds - mLastOnline;
            string Seen(string time) => KeywordsMgr.T("MSG_LOGIN") + time;
            return since switch
            {
                >= day => Seen($"{since / day + 1}{KeywordsMgr.T("MSG_BEFORE_DAY")}"),
                >= hour => Seen($"{since / hour}{KeywordsMgr.T("MSG_HOUR")}{since % hour / minute}{KeywordsMgr.T("MSG_BEFORE_MINUTE")}"),
                >= minute => Seen($"{since / minute}{KeywordsMgr.T("MSG_BEFORE_MINUTE")}"),
                _ => "",
            };
        }
    }
}
