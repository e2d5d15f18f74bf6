using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// A guild: { "id", "name", "icon", "colour", "frame", "door", "from", "board", "fame", "buildings": { building:
/// built so far }, "given", "today": [day, given], "members": { player: { "chair", "given", "since" } }, "asking":
/// [player …] }. What belongs to the captain and not to his chair stands in his role, under "guild".
/// </summary>
sealed class Guild(GameServer server, JsonValue kept)
{
    /// <summary>Chairs at the table. A lower number has more to say.</summary>
    internal const int Head = 1, RightHand = 2, Keeper = 3, Member = 4;
    /// <summary>What a chair may do; the numbers stand in "alliance_authority_setting".</summary>
    internal const int SendAway = 5, Write = 6, Judge = 7, Board = 8, Open = 9, MakeHead = 11, MakeRightHand = 12,
        MakeKeeper = 13, MakeMember = 14;
    /// <summary>The door is open, somebody has to say yes, or it is shut.</summary>
    internal const int Free = 1, Asked = 2, Closed = 3;
    internal const int Table = 1, Yard = 3, Shop = 4, Fame = 5;
    public GameServer Server => server;
    public JsonValue Kept => kept;
    public DataTableMgr Tables => server.Design.Tables;
    public long Id => kept.Long("id");
    public string Name => kept.Text("name");
    public JsonValue Members => kept["members"];
    public int Level => LevelOf(Table);
    public AllianceHallTable Limits => Tables.GetAllianceHallTable(Level) ?? new();
    /// <summary>Made-up captains make room.</summary>
    public bool IsFull => Captains.Count() >= Limits.MaxMember;

    public int Built(int building) => kept["buildings"].Int($"{building}", 0);
    public int LevelOf(int building) => GuildRules.LevelOf(Tables, building, Built(building));

    public bool Has(long player) => Members.Has($"{player}");
    public JsonValue this[long player] => Members[$"{player}"] is { IsNone: false } member ? member : throw new Refusal(GuildRules.Gone);
    public IEnumerable<long> Players => Members.Pairs.Select(member => long.Parse(member.Key));
    /// <summary>Those who are played by somebody.</summary>
    public IEnumerable<long> Captains => Players.Where(player => !MadeUp.Is(player));
    public IEnumerable<long> Extras => Players.Where(MadeUp.Is);
    public int Chairs(int chair) => Members.Count(member => member.Int("chair") == chair);
    public long Leader => Players.First(player => this[player].Int("chair") == Head);

    public bool May(long player, int what) =>
        Tables.GetAllianceAuthoritySetting(this[player].Int("chair"))?.AuthorityFunc.Contains(what) == true;
    public void Need(long player, int what) { if (!May(player, what)) throw new Refusal(GuildRules.NoAccess); }
    /// <summary>Somebody real may say who comes in. Made-up captains say yes to everybody.</summary>
    public bool HasJudge => Captains.Any(player => May(player, Judge));

    /// <summary>Everything that is kept of a captain, also of one who is away.</summary>
    public JsonValue Role(long player) => MadeUp.Is(player) ? MadeUpMembers.Role(this, player) : People.Document(server, player);

    public void Seat(long player, int chair)
    {
        if (!Has(player) && Members.Count >= Limits.MaxMember && Extras.LastOrDefault() is > 0 and var gives) Rise(gives, waits: false);
        // The first real captain has something to say among made-up ones.
        if (chair == Member && !MadeUp.Is(player) && !Captains.Any() && Members.Count > 0
            && Chairs(RightHand) < Limits.ViceNumber) chair = RightHand;
        var life = Guilds.Life(Role(player));
        foreach (var other in life["asked"].ToArray())
            if (Guilds.Find(server, other.Long()) is { } asked)
            {
                asked.Forget(player);
                // They may be looking at him.
                if (asked.Id != Id) asked.Tell(player, GuildNotice.Changed, judge => asked.May(judge, Judge));
            }
        (life["id"], life["asked"]) = (Id, JsonValue.List());
        // A chair that was his all along stays as it is: it may be the head's.
        if (!Has(player)) Members[$"{player}"] = new() { ["chair"] = chair, ["given"] = 0, ["since"] = ServerTime.Now };
        Role(player)["record"]["alliance"] = JsonValue.List(Id, Name, 0, life.Long("left", 0));
    }

    /// <summary>Who waits at the door. A made-up captain who has left the tables of his kind has found a chair elsewhere.</summary>
    public long[] Asking => [.. kept["asking"].Select(asking => asking.Long())
        .Where(player => !MadeUp.Is(player) || Guilds.Company(this).Any(other => other.Has(player)))];
    public bool IsAsked(long player) => Asking.Contains(player);
    public void Forget(long player) => kept["asking"] = JsonValue.ListOf(kept["asking"].Where(other => other.Long() != player));
    /// <summary>He may ask here again, and hears of it.</summary>
    public void TurnAway(long player)
    {
        Forget(player);
        var life = Guilds.Life(Role(player));
        life["asked"] = JsonValue.ListOf(life["asked"].Where(id => id.Long() != Id));
        Notify(player, GuildNotice.Changed);
    }

    /// <param name="waits">Whoever leaves by himself finds no other chair for a day.</param>
    public void Rise(long player, bool waits)
    {
        if (!MadeUp.Is(player))
        {
            // What he has earned here follows him.
            SunkenHall.Leave(this, player);
            GuildTasks.Leave(this, player);
        }
        // After a damaged file he may have a chair here that he knows nothing of, and sit elsewhere.
        if (Role(player) is var role && Guilds.Life(role).Long("id") == Id) Unseat(role, waits);
        Members.Remove($"{player}");
        Lead();
    }
    internal static void Unseat(JsonValue role, bool waits)
    {
        var life = Guilds.Life(role);
        (life["id"], life["left"]) = (0, waits ? ServerTime.Now : 0);
        role["record"]["alliance"] = JsonValue.List(0, "", 0, life["left"]);
    }

    /// <summary>The head's chair is never empty: whoever has most to say takes it, a real captain before a made-up one.</summary>
    public void Lead()
    {
        if (Members.Count == 0 || Chairs(Head) > 0) return;
        var next = Players.OrderBy(MadeUp.Is).ThenBy(player => this[player].Int("chair"))
            .ThenByDescending(player => this[player].Int("given")).First();
        this[next]["chair"] = Head;
        Notify(next, GuildNotice.Chair);
    }

    /// <summary>Tells everybody at the table who is in the game, apart from the one who did it.</summary>
    public void Tell(long but, GuildNotice notice) => Tell(but, notice, _ => true);
    public void Tell(long but, GuildNotice notice, Func<long, bool> whom)
    {
        foreach (var player in Captains.Where(player => player != but && whom(player))) Notify(player, notice);
    }
    /// <summary>Tells one captain, also when he doesn't sit at the table any more.</summary>
    public void Notify(long player, GuildNotice notice)
    {
        const int letters = 4, sentAway = 13, letIn = 14, moved = 15;
        server.Tell(player, Notice.Guild, (int)notice);
        var letter = notice switch
        {
            GuildNotice.Expelled => sentAway, GuildNotice.LetIn => letIn, GuildNotice.Chair => moved, _ => 0,
        };
        // Whoever is away reads it when he is back.
        if (letter != 0 && !MadeUp.Is(player) && !People.Seen(server, player).Here)
            Mail.Tell(Role(player), server.Design, letters, letter);
    }

    public long Might => Players.Sum(player => MadeUp.Is(player) ? MadeUp.Might(server, player) : Role(player)["record"].Long("might", 0));

    /// <summary>As the client's own guild reads it.</summary>
    public GuildRecord Record => new()
    {
        Guild = Id, Leader = Leader, Name = Name, Emblem = kept.Int("icon"), Colour = kept.Int("colour"), Door = kept.Int("door"),
        Board = kept.Text("board"), From = kept.Int("from"), Level = Level, Fame = kept.Int("fame"),
    };

    public GuildMember Card(long player)
    {
        var (role, member, session) = (Role(player), this[player], server.Sessions.FirstOrDefault(session => session.Player == player));
        var (record, (captain, heroes), here) = (role["record"], People.Crew(role), session is { IsHere: true });
        var seen = here ? ServerTime.Now : Math.Max(session?.Heard ?? 0, role.Long("seen", member.Long("since")));
        if (MadeUp.Is(player)) (here, seen) = MadeUpMembers.Seen(player);
        return new()
        {
            Player = player, Name = record.Text("nick_name"), Level = record.Int("level"), Patron = record.Int("vip_level"),
            Portrait = record.Int("head_id"), Frame = record.Int("head_icon_id"), Harbour = (int)(player / Roles.Room),
            Power = record.Int("might"), Chair = member.Int("chair"), Honour = Guilds.Life(role).Int("honour", 0),
            Given = member.Int("given"), IsHere = here, Seen = seen, Heroes = role["heroes"].Count,
            Captain = captain, Crew = [.. heroes.Select(People.Short)],
        };
    }
}

partial class Session
{
    /// <summary>The line is open, and something has been heard on it lately. A session lives longer than that.</summary>
    internal bool IsHere => !Connection.IsClosed && !Connection.IsSilent;
    internal GameServer Server => server;
    /// <summary>The guild of the player; without one the call is refused.</summary>
    internal Guild Guild
    {
        get
        {
            if (Guilds.Of(this) is { } guild) return guild;
            // Whoever sits in one that cannot be read hears that, and so does the log.
            _ = Store[$"guilds/{Guilds.Life(Role).Long("id")}"];
            throw new Refusal(GuildRules.NoGuild);
        }
    }
}
