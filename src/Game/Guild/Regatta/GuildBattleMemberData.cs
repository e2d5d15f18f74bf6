using System.Numerics;

namespace Velmora.Game;

/// <summary>A boat of the Regatta: whose it is, where it is and where it sails to.</summary>
[Scripted]
public sealed partial class GuildBattleMemberData
{
    public const int StateFree = 0, StateDie = 1, StateFighting = 2, StateQuit = 4, StateProtect = 8,
        RangeX = RegattaRules.BeachWide, RangeY = 300;
    const int usual = 100, towed = 200, crew = 5, near = 1;
    public static readonly Vector2 StartPosA = new(RegattaRules.LeftShore, 0), StartPosB = new(RegattaRules.RightShore, 0);

    static LocalPlayerInfoData Player => GameMgr.Player;

    public long ID { get; private set; }
    public string Name { get; private set; } = "";
    public int ShipID { get; internal set; }
    public int Killed { get; internal set; }
    public int Contribute { get; internal set; }
    public long GuildID { get; internal set; }
    public int BattleRank { get; internal set; }
    public int[] TeamHP { get; } = new int[crew];
    internal int Might { get; set; }
    /// <summary>When its state ends by itself: a boat that is mended, or spared for a moment.</summary>
    internal long Until { get; set; }
    public int Speed { get; private set; } = usual;
    /// <summary>Where it is, and where it sails to.</summary>
    public Vector2 OldPos { get; private set; }
    public Vector2 Pos { get; private set; }
    public ShipCtrl? ShipController { get; internal set; }
    /// <summary>A way that the server hasn't heard of, however short it was.</summary>
    internal bool Moved { get; set; }
    bool known;

    public int State
    {
        get;
        set
        {
            field = value;
            if (value == StateDie) Speed = towed;
            ShipController?.OnStateChange();
        }
    }
    public bool Alive => State is StateFree or StateFighting or StateProtect;
    bool IsSelf => ID == Player.ID;

    internal void InitBySelf()
    {
        (ID, Name, Speed, known) = (Player.ID, Player.NickName, usual, true);
        OldPos = Pos = StartPosA;
        Board();
    }
    /// <summary>The player's own boat is the ship that he sails.</summary>
    internal void Board() { if (Player.Ship.ActiveShip is { } ship) ShipID = ship.ID; }

    internal void Init(BoatRecord boat)
    {
        (ID, Name, Speed) = (boat.Captain, boat.Name, usual);
        (State, Killed, Contribute, Might) = (boat.State, boat.Sunk, boat.Honour, boat.Power ?? Might);
        OldPos = Pos = new(boat.X, boat.Y);
        TakeLife(boat.Lives);
        Sail(boat.Ship ?? ShipID);
    }
    internal void Init(long id, string name, Vector2 place, int ship)
    {
        if (!known) OldPos = place;
        (ID, Name, Pos) = (id, name, place);
        State = StateFree;
        Sail(ship);
    }
    void Sail(int ship)
    {
        known = true;
        if (IsSelf) Board(); else ShipID = ship;
    }
    internal void TakeLife(int[] lives) { foreach (var (place, life) in lives.Take(crew).Index()) TeamHP[place] = life; }

    /// <summary>Somewhere at the shore from which its guild sails.</summary>
    public void SetPos(bool up) =>
        OldPos = Pos = (up ? StartPosB : StartPosA) + new Vector2(Random.Shared.Next(RangeX), Random.Shared.Next(RangeY));
    public void SetPos(float x, float y) => (Pos, Moved) = (new(x, y), true);
    /// <summary>Somebody else's boat: the server tells where it goes.</summary>
    internal void Steer(Vector2 to) => Pos = to;

    public bool NeedUpdatePos() => known && Math.Max(Math.Abs(Pos.X - OldPos.X), Math.Abs(Pos.Y - OldPos.Y)) > near;
    public void UpDatePos(float deltatime)
    {
        var way = Pos - OldPos;
        var longer = Math.Max(Math.Abs(way.X), Math.Abs(way.Y));
        if (known && longer > 0 && deltatime > 0) OldPos += way * Math.Min(Speed * deltatime / longer, 1);
    }
}
