namespace Velmora.Tables;

/// <summary>A hero in the line-up of another player.</summary>
public partial struct UserSummaryFellowInfo
{
    [At(0)] public int fellow_id;
    [At(1)] public int fellow_level;
    [At(2)] public int star;
    [At(3)] public int quality;
}

/// <summary>What is shown of another player, the answer to "get_digest_of_some_user".</summary>
public sealed partial class ProtoUserSummary : ProtoBase
{
    [At(0)] public int cid;
    [At(1)] public int head_id;
    [At(2)] public int head_icon_id;
    [At(3)] public string nick_name = "";
    [At(4)] public int might;
    [At(5)] public int rank_of_history_max_might;
    [At(6)] public int level;
    [At(7)] public int aid;
    [At(8)] public string alli_name = "";
    [At(9)] public UserSummaryFellowInfo[] team_fellow_info_li = [];
    [At(10)] public int chapter_index;
}

/// <summary>Whom one may meet on the quay.</summary>
public sealed partial class QuayCaptain
{
    [At(0)] public long Player;
    [At(1)] public string Name = "";
    [At(2)] public int Portrait;
}

/// <summary>What was shouted over a boss.</summary>
public sealed partial class ShoutPage
{
    /// <summary>Where the next page begins.</summary>
    [At(0)] public int Next;
    [At(1)] public Shout[] Shouts = [];
}

public sealed partial class Shout
{
    [At(0)] public int Portrait;
    [At(1)] public string Name = "";
    [At(2)] public int Patron;
    [At(3)] public string Text = "";
    /// <summary>Unknown of older ones.</summary>
    [At(4, Optional = true)] public long Player;
}

/// <summary>A captain with his line-up, as his page shows him.</summary>
public sealed partial class CaptainShown
{
    [At(0, 0)] public int Player;
    [At(0, 1, Optional = true)] public string Name = "";
    [At(0, 2, Optional = true)] public int Patron;
    [At(0, 3, Optional = true)] public int Level;
    [At(0, 4, Optional = true)] public int Power;
    [At(0, 5, Optional = true)] public int Portrait;
    [At(0, 6, Optional = true)] public string Guild = "";
    /// <summary>The hero who leads, and all who sail.</summary>
    [At(0, 7, 0, Optional = true)] public int Captain;
    [At(0, 7, 1, Optional = true)] public HeroShown[] Heroes = [];
    [At(0, 8, Optional = true)] public int Frame;
}

public sealed partial class HeroShown
{
    [At(0)] public int Hero;
    [At(1)] public int Exp;
    [At(2)] public int Level;
    [At(3)] public int Star;
    [At(4)] public int Angle;
    [At(5)] public int Quality;
}

/// <summary>Another captain's crew as it fights.</summary>
public sealed partial class CrewSeen
{
    /// <summary>Each as heroes read themselves.</summary>
    [At(0)] public JsonValue Heroes = [];
    [At(1)] public JsonValue Ship = [];
    [At(2, Optional = true)] public int Captain;
    /// <summary>The parts of all of them help the crew. In the form in which fights read them; older servers tell only of the one above.</summary>
    [At(3, Optional = true)] public JsonValue Ships = [];
}

/// <summary>A letter, as it is kept and as it is told.</summary>
public sealed partial class MailLetter
{
    [At(0)] public int Id;
    /// <summary>0 unread, 1 read, 2 when what was in it has been taken.</summary>
    [At(1)] public int State;
    /// <summary>Where "email_setting" has its words; -1 for one that somebody has written.</summary>
    [At(2)] public int Type;
    [At(3)] public int Number;
    [At(4)] public ProtoItemInfo[] Gifts = [];
    /// <summary>What the words leave open.</summary>
    [At(5)] public JsonValue Arguments = [];
    [At(6)] public long Expiry;
    [At(7, Optional = true)] public string Title = "";
    [At(8, Optional = true)] public string Text = "";
    [At(9, Optional = true)] public string Sender = "";
}
