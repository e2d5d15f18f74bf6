namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(65)] public partial LoftData NetLoft { get; }
    [Owned(65)] public partial GreatLoftData GreatLoft { get; }
    public bool IsInGreatLoft { get; set; }
    /// <summary>The one whose page was opened last.</summary>
    public LoftData LoftMgr => IsInGreatLoft ? GreatLoft : NetLoft;
}

/// <summary>The loft of all harbours.</summary>
[Scripted]
public sealed class GreatLoftData : LoftData
{
    public override bool IsGreat => true;
}

/// <summary>The Net Loft of the player's harbour.</summary>
[Scripted]
public class LoftData
{
    const int firstWave = 0, stars = 3, firstStage = SceneData.SCENE_ID_ARENA * 100 + 1;

    readonly Gate gate = new(opensOnLoss: true), reading = new(opensOnLoss: true);
    static LocalPlayerInfoData Player => GameMgr.Player;

    // Tries and chests are there again.
    public LoftData() => Listen(this, EID_SERVER_TIME_NOTIFY, _ => { if (Place > 0) RequestInfo(); });

    public virtual bool IsGreat => false;
    /// <summary>What a fight and a place earn.</summary>
    internal int Money => (int)(IsGreat ? EItemID.CrossServiceArenaLowCoin : EItemID.MEDAL_OF_HONOUR);
    int Which => IsGreat ? 1 : 0;

    public int Place { get; private set; }
    public int Best { get; private set; }
    public int Tries { get; private set; }
    public int Bought { get; private set; }
    public int Fights { get; private set; }
    /// <summary>Captains who came while the player was away, and of whom he hasn't read yet.</summary>
    public int Visits { get; private set; }
    public int[] Chests { get; private set; } = [];
    public int[] Claimed { get; private set; } = [];
    public LoftRung[] Shown { get; private set; } = [];
    public LoftNews[] Log { get; internal set; } = [];
    public List<LoftRung> Ladder { get; } = [];
    /// <summary>With whom the player fights, or has fought last.</summary>
    public LoftRung? Rival { get; private set; }
    public PlayerActor[] RivalTeam { get; private set; } = [];
    string token = "";

    /// <summary>Three boxes wait since the last win in the great loft, and none of them is open.</summary>
    public bool HasBoxes { get; internal set; }
    bool asked;

    /// <summary>Asks once, quietly, so that the door can tell whether something waits.</summary>
    internal void Learn()
    {
        if (asked || Place > 0) return;
        asked = true;
        RequestInfo();
    }

    void Take(LoftState state)
    {
        (Place, Best, Tries, Bought, Fights) = (state.Place, state.Best, state.TriesLeft, state.TriesBought, state.Fights);
        (Chests, Shown, Claimed) = ([.. state.Chests], [.. state.Shown], [.. state.Claimed]);
        (Visits, HasBoxes) = (state.Visits ?? Visits, state.Boxes is { } boxes ? boxes == 1 : HasBoxes);
        Light();
    }
    static void Light()
    {
        foreach (var mark in new[] { ERD_ARENA_BOX, ERD_ARENA_HOUNOUR, ERD_ARENA_RECORD, ERD_MAIN_CITY_BUILDING_ARENA })
            RedPointMgr.Changed(mark);
    }

    public int RequestInfo() => gate.Send<LoftState>("loft_info", [Which], Take, done: EID_LOFT_CHANGED);
    public int RequestOthers() => gate.Send<LoftState>("loft_others", [Which], Take, done: EID_LOFT_CHANGED);
    public int RequestBuy(int count) => gate.Send<LoftTriesBought>("loft_buy", [Which, count], reply =>
    {
        Take(reply.State);
        Player.Credit = reply.Glints;
    }, done: EID_LOFT_CHANGED);
    public int RequestChest(int chest) => Claim("loft_chest", chest);
    public int RequestBand(int band) => Claim("loft_band", band);
    int Claim(string method, int what) => gate.Send<LoftGift>(method, [Which, what], reply =>
    {
        Take(reply.State);
        RewardProcess.ProcessReward(RewardFrom.Unknown, reply.Changes);
    }, done: EID_LOFT_CHANGED);

    public int RequestLog() => reading.Send("loft_log", [Which], reply =>
    {
        Log = Reading.Records<LoftNews>(reply);
        Visits = 0;
        Light();
    }, done: EID_LOFT_CHANGED);
    public int RequestLadder(int from)
    {
        if (from == 1) Ladder.Clear();
        return reading.Send("loft_ladder", [Which, from, from + 19], reply => Ladder.AddRange(Reading.Records<LoftRung>(reply)),
            done: EID_LOFT_CHANGED);
    }

    /// <summary>Begins with the server; who meets whom is shown then, and the fight follows.</summary>
    public int RequestFight(LoftRung rival) => Fight(rival.Place, rival.Player);
    /// <summary>With somebody who has taken the player's place, wherever he stands now.</summary>
    public int RequestEven(long rival) => Fight(0, rival);
    // It has cost a try, so it comes also to whoever goes elsewhere meanwhile, and he sees that it does.
    int Fight(int place, long rival) => Asking.Aloud(() => gate.Send<LoftBegun>("loft_fight", [Which, place, rival], fight =>
    {
        (Rival, token, Tries, Fights) = (fight.Rival, fight.Token, Tries - 1, Fights + 1);
        RivalTeam = Crews.Of(fight.Heroes, fight.Ships, fight.Captain);
    }, ended: code =>
    {
        // Another page may just be on its way.
        if (code == 0) UIManager.Instance.OpenWhenIdle(PAGE_ID_ARENA_START, new() { ["overlap"] = true });
        else EventMgr.Raise(EID_LOFT_CHANGED, code);
    }));

    /// <summary>Both lofts are fought in the same scene, each on a stage of its own.</summary>
    void Board()
    {
        Player.BattleStartEndMgr.SetCurrentSceneSpecial(SceneData.SCENE_ID_ARENA);
        Player.BattleStartEndMgr.SetCurrentDungeonSpecial(Which);
    }

    /// <summary>The page of the two sides has been seen.</summary>
    internal void Enter()
    {
        Board();
        Player.BattleStartEndMgr.SetEnemy(firstWave, RivalTeam);
        Player.BattleStartEndMgr.EnterBattle();
    }

    /// <summary>The player watches a visit again, and comes back to this loft.</summary>
    internal bool IsWatching { get; set; }

    public int RequestReplay(LoftNews visit) => reading.Send("loft_replay", [visit.Fight], reply =>
    {
        PlayerActor[] theirs = BattleShareData.ParseTeamData(reply[0], out var leader),
            ours = BattleShareData.ParseTeamData(reply[1], out var captain);
        Show((theirs, leader), (ours, captain), reply.Int(2), visit.Name);
    });

    /// <summary>How somebody came, from the player's side.</summary>
    internal void Show((PlayerActor[] Heroes, int Leader) theirs, (PlayerActor[] Heroes, int Leader) ours, int chance, string name)
    {
        (IsWatching, Player.EndBattlePopPage) = (true, PAGE_ID_ARENA_MAIN);
        Board();
        BattleShareData.PlayAutoBattle(SceneData.SCENE_ID_ARENA, firstStage + Which, chance,
            theirs.Heroes, ours.Heroes, theirs.Leader, ours.Leader, null, null, swap: true, name, Player.NickName);
    }

    /// <summary>The places before and after the last fight. Somebody may have come since.</summary>
    internal (int From, int To) Climb { get; private set; }

    /// <summary>Tells how the fight went; event 112 tells the answer.</summary>
    public void RequestEnd(bool won) => gate.WhenOpen(() =>
        gate.Send<LoftFought>("loft_end", [Which, Rival?.Place ?? 0, token, won ? 1 : 0], reply =>
    {
        (Climb, Place) = ((Place, reply.Place), reply.Place);
        var items = reply.Gains;
        if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } place)
            Player.BattleResult.UpdateResult(place, stars, Player.Level, Player.CurrentExp, Player.Gold, items, [], 0, null, null);
        var gains = Intake.Take(items, RewardFrom.EndDungeon);
        // The page of a defeat has no place for them.
        if (!won) gains.Toast();
    }, done: EID_BATTLE_END_DUNGEON));

    /// <summary>Somebody has come, and may have taken the player's place.</summary>
    [Push("loft_moved")]
    internal static void Moved(JsonValue news)
    {
        var (loft, place) = (news.Int(0) == 1 ? Player.GreatLoft : Player.NetLoft, news.Int(1));
        // A friend's older server doesn't tell which rungs have changed.
        var changed = news[2].IsNone ? [] : Reading.Records<LoftRung>(news[2]);
        var moved = news[2].IsNone ? place != loft.Place : changed.Length > 0;
        // From another place he sees others above him.
        if (place != loft.Place && loft.Place > 0) loft.RequestInfo();
        (loft.Place, loft.Visits) = (place, loft.Visits + 1);
        foreach (var rung in changed)
            if (loft.Ladder.FindIndex(known => known.Place == rung.Place) is >= 0 and var at) loft.Ladder[at] = rung;
        Light();
        var where = KeywordsMgr.T(loft.IsGreat ? "LOFT_GREAT" : "LOFT_OWN");
        // Older programs take over the text, and fill in the place alone.
        if (moved) UIManager.Instance.MessagePopUp($"{where}: {KeywordsMgr.T("LOFT_MOVED").Fill(place)}");
        EventMgr.Raise(EID_LOFT_CHANGED, 0);
    }
}
