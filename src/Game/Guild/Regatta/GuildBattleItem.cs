namespace Velmora.Game;

/// <summary>A guild of the Regatta, and its boats when the player is on the water with them.</summary>
[Scripted]
public sealed partial class GuildBattleItem : IComparable<GuildBattleItem>
{
    readonly OrderedDictionary<long, GuildBattleMemberData> members = [];

    public long ID { get; internal set; }
    public string Name { get; internal set; } = "";
    public int Level { get; internal set; } = 1;
    /// <summary>Nobody has sent it home yet.</summary>
    public bool ActiveNow { get; internal set; }
    public int FightForce { get; private set; }
    /// <summary>The player has bet on it.</summary>
    public bool Support { get; internal set; }
    /// <summary>The player's boat has gathered with it tonight.</summary>
    internal bool Boarded { get; set; }
    public int SupportCount { get; internal set; }
    public int VictorytCount { get; internal set; }
    public int IconID { get; internal set; }
    internal int ColourID { get; set; }
    public int PeopleDie { get; internal set; }

    static DayOfWeek Today => GameMgr.Player.GuildBattleData.Date;
    /// <summary>It has won every evening so far.</summary>
    public bool Active => ActiveNow && VictorytCount >= (WarRound.Of(Today)?.Wins ?? 0);

    /// <param name="guild">Number 0 where nobody sails.</param>
    internal GuildBattleItem InitBattleInfo(RegattaGuild guild)
    {
        (ID, Name, FightForce, SupportCount, VictorytCount) = (guild.Guild, guild.Name, guild.Power, guild.Supporters, guild.Wins);
        (Support, IconID, ColourID) = (guild.IsBacked, guild.Emblem ?? IconID, guild.Colour ?? ColourID);
        (Boarded, ActiveNow) = (guild.HasBoat, guild.Guild != 0);
        return this;
    }

    public int PeopleAlive => members.Count - PeopleDie;
    public GuildBattleMemberData[] Members => [.. members.Values];
    public GuildBattleMemberData? GetMember(long id) => members.GetValueOrDefault(id);
    internal void Add(GuildBattleMemberData member)
    {
        members[member.ID] = member;
        member.GuildID = ID;
        SetPeopleSurviveData();
    }

    internal void Remove(long captain)
    {
        if (!members.Remove(captain, out var member)) return;
        member.ShipController?.Clear();
        SetPeopleSurviveData();
    }

    /// <summary>Boats that are known are filled again: markers and a fight hold on to them.</summary>
    internal void InitMember(JsonValue list, GuildBattleMemberData self)
    {
        foreach (var record in Reading.Records<BoatRecord>(list))
        {
            var member = record.Captain == self.ID ? self : GetMember(record.Captain) ?? new();
            member.Init(record);
            Add(member);
        }
    }
    public void SetPeopleSurviveData() => PeopleDie = members.Values.Count(member => !member.Alive);

    public int CompareTo(GuildBattleItem? other) => (other?.SupportCount ?? 0).CompareTo(SupportCount);
}
