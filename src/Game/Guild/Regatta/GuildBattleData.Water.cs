using System.Numerics;

namespace Velmora.Game;

// The race itself: what the server tells of the boats, and what the player's own one does.
partial class GuildBattleData
{
    // A way may be lost, for the next one follows. Fights may not.
    readonly Gate moves = new(opensOnLoss: true), acts = new(opensOnLoss: true);
    /// <summary>The fight that he is in, as both captains see it: the crews of attacker and attacked, and the chance that decides it.</summary>
    (JsonValue Ours, JsonValue Theirs, int Chance, bool IsAttacked)? duel;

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
        duel = null;
        JsonValue args = [ID, EnemyIDUse, result, JsonValue.List(0, 0, 0, 0, 0)];
        acts.WhenOpen(() => acts.Send("alliance_war_fight_end", args, _ => { }, ended: _ => EventMgr.Raise(EID_GUILD_BATTLE_END, 0)));
    }

    IEnumerable<GuildBattleItem> Both => new[] { MyGuildData, EnemyGuildItem }.OfType<GuildBattleItem>();
    GuildBattleMemberData? Member(JsonValue id) =>
        Both.Select(guild => guild.GetMember(id.Long())).FirstOrDefault(member => member is not null);

    public void DealServerMessage(int id, JsonValue data)
    {
        switch ((Notice)id)
        {
            case Notice.BoatState when Member(data[0]) is { } boat:
                // Others' wrecks are gone; a boat that is mended needs a new picture.
                HaveNewPlayer |= !boat.Alive;
                (boat.State, boat.Until) = (data.Int(1), data.Int(2, 0));
                Count();
                break;
            case Notice.BoatMoved when data[1].Count > 1:
                Member(data[0])?.Steer(new(data[1].Int(0), data[1].Int(1)));
                break;
            case Notice.BoatAttacked: Attacked(data); break;
            case Notice.BoatJoined: Joined(data); break;
            case Notice.BoatSunk: Sunk(data); break;
            case Notice.Boats: Gather(data); break;
            case Notice.RaceOpen: Open(data); break;
            case Notice.RaceOver: Ended(data); break;
            case Notice.BoatLeft when Member(data[1]) is { } member:
                member.State = GuildBattleMemberData.StateQuit;
                member.ShipController?.Hide();
                Count();
                break;
        }
    }
    void Count() { foreach (var guild in Both) guild.SetPeopleSurviveData(); }

    void Attacked(JsonValue data)
    {
        var (of, fights) = (data[1], BattleSystemNew.Instance?.Battle is not null);
        if (fights || of[3][0].Count == 0) return;
        EnemyIDUse = data.Long(0);
        duel = ([of[3][0].Copy(), of[5].Copy(), of.Int(4, 0)], of[6].Copy(), of.Int(0), true);
        Fight();
    }

    void Joined(JsonValue data)
    {
        if (Both.FirstOrDefault(guild => guild.ID == data.Long(0)) is not { } guild) return;
        var member = data.Long(1) == MySelf.ID ? MySelf : guild.GetMember(data.Long(1)) ?? new();
        member.Init(data.Long(1), data.Text(2), new Vector2(data[3].Int(0), data[3].Int(1)), data.Int(4));
        member.Might = data.Int(5, member.Might);
        guild.Add(member);
        HaveNewPlayer = true;
    }

    void Sunk(JsonValue data)
    {
        if (Member(data[0]) is { } winner)
        {
            (winner.Killed, winner.Contribute) = (data.Int(2), data.Int(3));
            winner.TakeLife(data[4]);
        }
        Member(data[1])?.State = GuildBattleMemberData.StateDie;
        // Whoever has not seen the fight, say because his line was cut, reads how it went.
        if (duel is null && BattleSystemNew.Instance?.Battle is null && data.Long(1) == MySelf.ID && Member(data[0]) is { } by)
            UIManager.Instance.MessagePopUp(KeywordsMgr.T("REGATTA_SUNK_BY").Fill(PlayerText.Defuse(by.Name)));
        Count();
        EventMgr.Raise(EID_GUILD_BATTLE_MEMBER_DIE, JsonValue.List(data.Long(0), data.Long(1)));
    }

    void Gather(JsonValue data)
    {
        foreach (var (place, guild) in Both.OrderBy(guild => guild.ID).Index()) guild.InitMember(data[place], MySelf);
        HaveNewPlayer = true;
    }

    void Open(JsonValue data)
    {
        (StartTime, FirstKillerID) = (data.Int(0), data.Long(1));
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
