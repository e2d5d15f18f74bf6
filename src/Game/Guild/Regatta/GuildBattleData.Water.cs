using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// The race itself: what the server tells of the boats, and what the player's own one does.
partial class GuildBattleData
{
    // A way may be lost, for the next one follows. Fights may not.
    readonly Gate moves = new(opensOnLoss: true), acts = new(opensOnLoss: true);
    /// <summary>
    /// The fight that he is in, as both captains see it: the crews of attacker and attacked, and the chance that decides it.
    /// </summary>
    (JsonValue Ours, JsonValue Theirs, int Chance, bool IsAttacked)? duel;
    BoatAttacked? waiting;
    /// <summary>From the end of a fight until he sees the water again.</summary>
    bool isComingBack;

    /// <summary>The player is among the boats.</summary>
    internal bool IsOnWater { get; private set; }
    /// <summary>The line was cut: where everybody is now has to be asked for.</summary>
    internal bool HasMissedNews { get; private set; }
    public bool HaveNewPlayer { get; set; }
    public bool BattleFieldEnd { get; set; }
    public bool NeedOpenGuildBattleField { get; set; }
    public long FirstKillerID { get; private set; }
    /// <summary>With whom he fights.</summary>
    internal long EnemyIDUse { get; private set; }
    /// <summary>One of the two boats is down. So the fight counts, also when the race has ended with it.</summary>
    internal bool HasCounted { get; private set; }
    internal GuildBattleMemberData? Rival => EnemyGuildItem?.GetMember(EnemyIDUse);

    public int RequestEnterGuildBattleField()
    {
        MySelf.Board();
        BattleFieldEnd = HasMissedNews = false;
        // The boats are told before the answer comes.
        IsOnWater = true;
        return acts.Send("alliance_war_enter_scene", [ID, [(int)MySelf.OldPos.X, (int)MySelf.OldPos.Y], MySelf.ShipID],
            _ => { }, ended: code =>
        {
            IsOnWater = code is 0 or RegattaRules.AlreadyThere;
            // Whoever is there already has what he wanted.
            if (IsOnWater) { Refused.Say(); MyGuildData?.Boarded = true; }
            EventMgr.Raise(EID_GUILD_BATTLE_ENTER_FIELD, code);
        });
    }

    public void RequestMove()
    {
        if (moves.Busy || !MySelf.Moved) return;
        MySelf.Moved = false;
        moves.Send("alliance_war_move", [ID, [MySelf.Pos.X, MySelf.Pos.Y]], _ => { });
    }

    public void RequestStartFight(long enemyID) => acts.WhenOpen(() => Asking.Aloud(() =>
        acts.Send<RegattaDuel>("alliance_war_fight", [ID, enemyID], told =>
    {
        EnemyIDUse = enemyID;
        duel = (told.Ours.Copy(), [told.Heroes.Copy(), told.ShipInFight.Copy(), told.Captain], told.Chance, false);
    }, done: EID_GUILD_BATTLE_START)));

    /// <summary>Hands the fight over to the captain who is attacked, then begins it.</summary>
    internal void EnterFight()
    {
        var heroes = JsonValue.ListOf((Player.FightTeamData.CurrentActiveTeamPrefab?.TeamActors ?? []).OfType<PlayerActor>()
            .Select(hero => hero.ToJson()));
        acts.WhenOpen(() => acts.Send("alliance_war_transmit_fight_msg", [ID, EnemyIDUse, 0, Lives(null),
            [0, Lives(MySelf), Lives(Rival), [heroes, JsonValue.List()]]], _ => { }));
        Fight();
    }
    static JsonValue Lives(GuildBattleMemberData? member) =>
        JsonValue.ListOf((member?.TeamHP ?? new int[5]).Select(life => (JsonValue)life));

    void Fight()
    {
        HasCounted = false;
        var scene = Player.SceneMgr.GetSceneFromConfig(RegattaRules.Scene);
        Player.SceneMgr.CurSceneItem = scene;
        Player.BattleStartEndMgr.SetCurrentDungeonSpecial(0);
        Player.BattleStartEndMgr.EnterBattle();
    }
    /// <summary>Scripts call it once the fight may begin.</summary>
    public void MeetRivals()
    {
        if (duel is { } fight) BattleShareData.FightOut(fight.Ours, fight.Theirs, fight.Chance, fight.IsAttacked);
    }

    /// <summary>Both captains say when they are back. Who has won is known to the server already.</summary>
    public void RequestEndBattle(int result)
    {
        (duel, isComingBack) = (null, true);
        JsonValue args = [ID, EnemyIDUse, result, JsonValue.List(0, 0, 0, 0, 0)];
        acts.WhenOpen(() => acts.Send("alliance_war_fight_end", args, _ => { }, ended: _ => EventMgr.Raise(EID_GUILD_BATTLE_END, 0)));
    }

    IEnumerable<GuildBattleItem> Both => new[] { MyGuildData, EnemyGuildItem }.OfType<GuildBattleItem>();
    GuildBattleMemberData? Member(long id) =>
        Both.Select(guild => guild.GetMember(id)).FirstOrDefault(member => member is not null);

    public void DealServerMessage(int id, JsonValue data)
    {
        switch ((Notice)id)
        {
            case Notice.BoatState when Reading.Record<BoatState>(data) is var told && Member(told.Captain) is { } boat:
                // Others' wrecks are gone; a boat that is mended needs a new picture.
                HaveNewPlayer |= !boat.Alive;
                (boat.State, boat.Until) = (told.State, told.Until);
                Count();
                break;
            case Notice.BoatMoved when Reading.Record<BoatMoved>(data) is var way: Member(way.Captain)?.Steer(new(way.X, way.Y)); break;
            case Notice.BoatAttacked: Attacked(Reading.Record<BoatAttacked>(data)); break;
            case Notice.BoatJoined: Joined(Reading.Record<BoatJoined>(data)); break;
            case Notice.BoatSunk: Sunk(Reading.Record<BoatSunk>(data)); break;
            case Notice.Boats: Gather(data); break;
            case Notice.RaceOpen: Open(data); break;
            case Notice.RaceOver: Ended(data); break;
            case Notice.BoatLeft when Member(data.Long(1)) is { } member:
                member.State = GuildBattleMemberData.StateQuit;
                member.ShipController?.Hide();
                Count();
                break;
        }
    }
    void Count() { foreach (var guild in Both) guild.SetPeopleSurviveData(); }

    void Attacked(BoatAttacked by)
    {
        if (by.Heroes.Count == 0 || duel?.Chance == by.Chance) return;
        waiting = by;
        World.Current.Run(MeetSoon());
    }

    /// <summary>Whoever has been cut off hears of a fight and of its end in one moment, and needn't watch it any more.</summary>
    IEnumerator MeetSoon()
    {
        yield return Wait.Seconds(0.5f);
        // He is free again while he still reads how his fight went, on his way back, and when he has paused it for long.
        if (!BattleShareData.IsInBattle && !isComingBack) MeetAttacker();
    }

    /// <summary>Into the fight with whoever has come alongside, unless it is over by now.</summary>
    internal void MeetAttacker()
    {
        isComingBack = false;
        if (waiting is not { } by) return;
        waiting = null;
        if (BattleFieldEnd || MySelf.State != GuildBattleMemberData.StateFighting) return;
        EnemyIDUse = by.Captain;
        duel = ([by.Heroes.Copy(), by.ShipInFight.Copy(), by.Leader], by.Ours.Copy(), by.Chance, true);
        Fight();
    }

    void Joined(BoatJoined boat)
    {
        if (Both.FirstOrDefault(guild => guild.ID == boat.Guild) is not { } guild) return;
        // Before the start one may still change sides.
        foreach (var other in Both) if (other != guild) other.Remove(boat.Captain);
        var member = boat.Captain == MySelf.ID ? MySelf : guild.GetMember(boat.Captain) ?? new();
        member.Init(boat.Captain, boat.Name, new Vector2(boat.X, boat.Y), boat.Ship);
        member.Might = boat.Power ?? member.Might;
        guild.Add(member);
        HaveNewPlayer = true;
    }

    void Sunk(BoatSunk told)
    {
        if (Member(told.Winner) is { } winner)
        {
            (winner.Killed, winner.Contribute) = (told.Sunk, told.Honour);
            winner.TakeLife(told.Lives);
        }
        Member(told.Loser)?.State = GuildBattleMemberData.StateDie;
        HasCounted |= (told.Winner, told.Loser) == (MySelf.ID, EnemyIDUse) || (told.Loser, told.Winner) == (MySelf.ID, EnemyIDUse);
        // Whoever has not seen the fight, say because his line was cut, reads how it went.
        if (duel is null && BattleSystemNew.Instance?.Battle is null && told.Loser == MySelf.ID && Member(told.Winner) is { } by)
            UIManager.Instance.MessagePopUp(KeywordsMgr.T("REGATTA_SUNK_BY").Fill(PlayerText.Defuse(by.Name)));
        Count();
        EventMgr.Raise(EID_GUILD_BATTLE_MEMBER_DIE, JsonValue.List(told.Winner, told.Loser));
    }

    void Gather(JsonValue data)
    {
        foreach (var (place, guild) in Both.OrderBy(guild => guild.ID).Index()) guild.InitMember(data[place], MySelf);
        HaveNewPlayer = true;
    }

    void Open(JsonValue data)
    {
        (StartTime, FirstKillerID) = (data.Long(0), data.Long(1));
        foreach (var record in new[] { data[2], data[3] })
        {
            var guild = GetGuildByID(record.Long(0)) ?? new GuildBattleItem { ID = record.Long(0), ActiveNow = true };
            (guild.Name, guild.IconID, guild.ColourID, guild.Level) = (record.Text(2), record.Int(3), record.Int(4), record.Int(5));
            if (guild.ID == ID) MyGuildData = guild; else EnemyGuildItem = guild;
        }
        NeedOpenGuildBattleField |= !HasGotData;
    }

    void Ended(JsonValue data)
    {
        foreach (var guild in Both)
            if (guild.ID == data.Long(1)) guild.ActiveNow = false; else if (guild.ID == data.Long(0)) guild.VictorytCount++;
        BattleFieldEnd = true;
        SetStartTime();
        EventMgr.Raise(EID_GUILD_BATTLE_FIELD_END, 0);
    }
}
