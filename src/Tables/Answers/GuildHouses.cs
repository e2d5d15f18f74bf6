namespace Velmora.Tables;

// Answers about what a guild does together: the Sunken Hall, the board, the Wall of Fame, the training yard.

/// <summary>One of the halls under water.</summary>
public sealed partial class HallState
{
    /// <summary>Nothing is to be done there; it is fought for; it is won and has chests for the captain; it is the next to open.</summary>
    public const int Shut = 0, Open = 1, ChestsWait = 2, Next = 3;

    /// <summary>The depths at which it can be opened, and the one at which it is open; 0 while it is shut.</summary>
    [At(0)] public int[] Scenes = [];
    [At(1)] public int Scene;
    [At(2)] public int State;
    /// <summary>The captain's own, today.</summary>
    [At(3)] public int TriesLeft;
    [At(4)] public long Since;
    [At(5)] public int RoomsWon;
}

public sealed partial class HallInside
{
    /// <summary>A <see cref="HallRoom"/> under the number of each stage.</summary>
    [At(0)] public JsonValue Rooms = [];
    [At(1)] public int[] ChestsTaken = [];
}

public sealed partial class HallRoom
{
    /// <summary>In 1/10000.</summary>
    [At(0)] public int Left;
    [At(1)] public HallHost[][] Hosts = [];
}

public sealed partial class HallHost
{
    [At(0)] public int Host;
    [At(1)] public int Left;
}

public sealed partial class HallFought
{
    [At(0, AsNumber = true)] public bool IsWon;
    /// <summary>Of the room, in 1/10000.</summary>
    [At(1)] public int Left;
}

/// <summary>How much somebody has done in the Sunken Hall.</summary>
[Scripted]
public sealed partial class HarmRankItem
{
    [At(0)] public int Rank;
    [At(1)] public long Player;
    [At(2)] public long Harm;
    [At(3)] public string Nick = "";
    [At(4)] public int Level;
    [At(5)] public int IconId;
    [At(6)] public int FramId;
}

/// <summary>A task of the guild's board.</summary>
public sealed partial class GuildTaskLine
{
    [At(0)] public int Task;
    /// <summary>1 when it is done, 2 when its reward has been taken.</summary>
    [At(1)] public int State;
    [At(2)] public int Reached;
}

/// <summary>What all of them do together in a week, and what the captain has claimed of it.</summary>
public sealed partial class GuildWeek
{
    [At(0)] public int Score;
    [At(1)] public GuildTaskLine[] Tasks = [];
    [At(2)] public int[] Claimed = [];
    [At(3)] public int[] Chests = [];
}

/// <summary>A task of the Sunken Hall.</summary>
public sealed partial class HallTask
{
    [At(0)] public int Reached;
    [At(1, AsNumber = true)] public bool IsDone;
    [At(3, 0, AsNumber = true)] public bool IsClaimed;
}

/// <summary>How far the flag is known, and how far the guild is on the way to the next step.</summary>
public sealed partial class GuildFame
{
    [At(0)] public int Fame;
    [At(1)] public GuildAim[] Aims = [];
}

public sealed partial class GuildAim
{
    [At(0)] public int Aim;
    [At(1)] public int Reached;
}

/// <summary>A ring of the training yard.</summary>
public sealed partial class TrainingRing
{
    [At(0)] public int State;
    [At(1)] public int Ring;
    /// <summary>A <see cref="TrainingRuns"/>, a <see cref="TrainingOver"/>, or else just the partner who stands there.</summary>
    [At(2)] public JsonValue Detail = [];
}

public sealed partial class TrainingRuns
{
    [At(0)] public long Since;
    [At(1)] public long Time;
    [At(2)] public int Partner;
    [At(3)] public int Hero;
    /// <summary>What is still to be learned, and what was learned before.</summary>
    [At(4)] public ProtoItemInfo[] Gains = [];
    [At(5)] public ProtoItemInfo[] Learned = [];
}

public sealed partial class TrainingOver
{
    [At(0)] public ProtoItemInfo[] Gains = [];
    [At(1)] public int Partner;
    [At(2)] public int Hero;
}

/// <summary>Somebody else stands in a ring of the training yard.</summary>
public sealed partial class PartnerChanged
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    [At(1)] public int Partner;
}

public sealed partial class TrainingBegun
{
    [At(0)] public long Since;
    [At(1)] public long Time;
    [At(2)] public ProtoItemInfo[] Changes = [];
    /// <summary>What it will bring.</summary>
    [At(3)] public ProtoItemInfo[] Gains = [];
}

/// <summary>Help between the yards of a guild.</summary>
public sealed partial class TrainingHelp
{
    /// <summary>How often the captain has helped today.</summary>
    [At(0, 0)] public int Given;
    [At(0, 1)] public SpeedUpRecord[] Log = [];
    [At(1)] public TrainingMember[] Members = [];
    /// <summary>Of whoever has just helped.</summary>
    [At(2)] public ProtoItemInfo[]? Changes;
}

/// <summary>Who has helped whom.</summary>
[Scripted]
public sealed partial class SpeedUpRecord
{
    public const int HelpedMe = 1;
    [At(0)] public int Type;
    [At(1)] public long Cid;
    [At(2)] public string NickName = "";
}

/// <summary>Somebody else who has heroes in his yard.</summary>
public sealed partial class TrainingMember
{
    [At(0)] public long Player;
    [At(1)] public long End;
    /// <summary>Help that he has had today.</summary>
    [At(2)] public int Helped;
}
