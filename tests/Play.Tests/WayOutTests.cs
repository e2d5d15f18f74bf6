using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

/// <summary>
/// Every kind of fight, with each way out that it offers: the player comes to a page that he can use, nothing fails or is refused, and
/// game and server agree on tries and gains. The kinds are the rows of <see cref="Kinds"/>.
/// </summary>
public sealed partial class WayOutTests() : Overseen(level: 60)
{
    enum Way
    {
        Won,
        Lost,
        /// <summary>"Sail back" on the pause page.</summary>
        Left,
        /// <summary>"Skip" in the fight, to whichever end.</summary>
        Skipped,
        /// <summary>Won, and not watched at all.</summary>
        Unseen,
        /// <summary>Won, and attacked while that is told; then again on the way back from that.</summary>
        Attacked,
        /// <summary>He goes back before the server has answered, and is not called away from where he is then.</summary>
        Withdrawn,
        /// <summary>Won, though he has turned to something else before the server has answered.</summary>
        Distracted,
    }

    /// <param name="Home">The page to which every way leads.</param>
    /// <param name="Enter">From the harbour into the fight.</param>
    sealed record Kind(string Name, Way[] Ways, int Home, Func<IEnumerator> Enter)
    {
        /// <summary>What game and server count beside goods.</summary>
        public Count? Tries { get; init; }
        /// <summary>A victory brings goods at once.</summary>
        public bool Pays { get; init; } = true;
        /// <summary>Whoever leaves it half-way comes to the harbour instead.</summary>
        public bool Waits { get; init; }
        /// <summary>Where a victory leads, if elsewhere.</summary>
        public int? HomeOfVictors { get; init; }
        /// <summary>Where he went there from: it lies below that page again.</summary>
        public int? Before { get; init; }
        /// <summary>A defeat offers "Once more".</summary>
        public bool Again { get; init; }
        /// <summary>What a distracted player presses while it begins; the last of it once more as it is answered.</summary>
        public string[] Meanwhile { get; init; } = [];
    }

    sealed record Count(Func<int> Seen, Func<Server.Session, int> Kept);

    const string defeat = "BattleEndDefeatPage/GrpButton/";
    /// <summary>What a player presses on his way home.</summary>
    static readonly string[] onwards =
    [
        "BattleEndVictoryPage/BtnBack", defeat + "BtnBack", "DunResEndUIPage/ImgBackground", "AdventureEndUIPage", "TreasureRewardUIPage",
        "SailingBattleEndPage", "SeaBattleVictory/ImgBackground", "SeaBattleBoxUIPage/BtnBack", "RandomBoxUIPage/BtnBack",
        "PopupAgainOK/GrpFrame/BtnOK", "PopupGet", "QuickBattlePopupGet",
    ];

    readonly List<string> wrong = [];
    Way way;
    string now = "";
    /// <summary>From the beginning of a fight until he is home.</summary>
    volatile bool underWay;
    /// <summary>Fights that the server has begun on the way into this one.</summary>
    volatile int begun;
    /// <summary>The answer to that is late, and the player grows impatient.</summary>
    volatile bool late;
    Queue<string> meanwhile = [];

    static UIManager Pages => UIManager.Instance;
    static LogicBattle? Battle => BattleSystemNew.Instance?.Battle;
    static SeaBattleCtrl? Cannons => SeaBattleCtrl.Instance is { CurrentState: SeaBattleState.Fighting } duel ? duel : null;

    [Theory]
    [InlineData("harbour"), InlineData("today"), InlineData("sea"), InlineData("company"), InlineData("distracted")]
    public void EveryWayOutOfEveryFightLeadsHome(string where)
    {
        BeginAs("Wilma");
        Supply();
        // For a moment he still sees what he leaves.
        Listening.Listen(this, GameEventIDs.EID_BATTLE_START_DUNGEON, _ => { if (way == Way.Distracted) Press(); });
        foreach (var kind in Kinds(where))
            foreach (var next in kind.Ways)
            {
                (way, now) = (next, $"{kind.Name}, {next}");
                Try(kind);
            }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>So much wind and oil that none grows meanwhile.</summary>
    void Supply()
    {
        const int plenty = 5000;
        Change(session =>
        {
            session.Belongings.Give(Money.Wind, plenty);
            session.Belongings.Give(Money.Oil, plenty);
        });
        Meet();
    }

    void Try(Kind kind)
    {
        begun = 0;
        meanwhile = new(way == Way.Distracted ? kind.Meanwhile : []);
        Hurry(Hand.Home(), Hand.See("MainCityUIScreen/Dock"));
        var before = Look(OnServer);
        Hurry(kind.Enter());
        if (way == Way.Withdrawn)
        {
            Hurry(Until(() => begun > 0 && !late && !Haste.Waits));
            World.Step(1);
            if (Pages.IsLeaving || !GameMgr.Instance.IsInMainCity) Wrong("he is called away");
            return;
        }
        if (way != Way.Unseen) Hurry(Until(() => BattleShareData.IsFighting || Cannons is not null));
        if (meanwhile.Count > 0) Wrong($"nobody can press {meanwhile.Peek()}");
        if (begun > 0 && Battle is { StartInfo: var played } && Crew(played) is var own && Crew(Judged()) is var other && own != other)
            Wrong($"he fights with {own}, and is judged with {other}");
        // What was decided before it is shown is won, also for whoever leaves it.
        var won = way is Way.Won or Way.Unseen or Way.Attacked or Way.Distracted || way == Way.Left && Battle is { IsPlayRecord: true };
        Pass(Cannons is null ? Server.Fight.Shortest : BroadsideRules.LeastDuel);
        underWay = true;
        Hurry(TakeTheWay(), Onwards(kind, won));
        underWay = false;

        var after = Look(OnServer);
        if (Differences(after, InGame()) is { Length: > 0 } missed)
        {
            Wrong($"kept and seen: {missed}");
            Meet();
        }
        if (won && kind.Pays && !Brings(before, after)) Wrong("it has brought nothing");
        if (kind.Before is { } page && !Pages.FindPage(page)) Wrong($"page {page} isn't on his way back");
        if (kind.Tries is var (seen, kept) && seen() != Look(kept)) Wrong($"tries kept and seen: {Look(kept)}, {seen()}");
        foreach (var failure in Failures) Wrong(failure);
        Failures.Clear();
    }

    /// <summary>What the server has kept of the fight, as its referee would begin it.</summary>
    LogicBattleStartInfo Judged() => Referee.Start(new(Look(session => session.Role["fight"]["sides"].Copy())), life: 1_000_000);

    /// <summary>All that makes the player's heroes strong. His ship helps them in the expedition only.</summary>
    static string Crew(LogicBattleStartInfo fight) => string.Join(", ", fight.GetLeftStartFighters().Select(start => (start.actor.ID,
        start.isCaptain, start.startRage, start.actor.Life, start.actor.Attack, start.actor.MagicAttack, start.actor.Defense,
        start.actor.MagicDefense, fight.DungeonType == SceneTypes.SCENE_TYPE_YUANZHENG ? start.actor.Ship : null)));

    void Wrong(string what) { lock (wrong) wrong.Add($"{now}: {what}"); }

    private protected override JsonValue Answer(GameServer game, Server.Session session, string name, JsonValue args, Handler rule)
    {
        var (code, last) = (Refusal.Unknown, Token(session));
        try
        {
            var answer = name == "alliance_war_fight" ? Rigged(rule(session, args)) : rule(session, args);
            code = Code(answer);
            if (Token(session) is { Length: > 0 } next && next != last) Hesitate();
            return answer;
        }
        finally { if (code != 0 && underWay) Wrong($"\"{name}\" is refused"); }
    }

    static string Token(Server.Session session) => session.AtPlay && session.Role.Has("fight") ? session.Role["fight"].Text("token") : "";

    /// <summary>The answer comes so late that whatever is asked after it counts, and is paid, as another fight.</summary>
    void Hesitate()
    {
        if (++begun > 1) { Wrong("a second press has begun another fight"); return; }
        late = true;
        ServerTime.Ahead += TimeSpan.FromSeconds(Server.Fight.Shortest + 1);
        SpinWait.SpinUntil(() => !late, TimeSpan.FromSeconds(PlayedGame.Patience));
    }

    /// <summary>Until he fights.</summary>
    void PressOn()
    {
        const double patience = 4, pause = 0.2;
        if (way == Way.Withdrawn && late) Pages.CurrentPage?.Close();
        for (var waited = 0d; late && waited < patience; waited += pause)
        {
            Press();
            World.Step(pause);
        }
        late = false;
        if (way != Way.Distracted) Press();
    }

    void Press()
    {
        if (way == Way.Withdrawn || Hand.Find(meanwhile.FirstOrDefault(pressed))?.Get<Button>() is not { Usable: true } button) return;
        button.Click();
        if (meanwhile.TryDequeue(out var other)) pressed = other;
    }

    IEnumerator TakeTheWay() => way switch
    {
        Way.Left => SailBack(),
        Way.Skipped => Skip(),
        Way.Attacked => BeAttacked(),
        _ => Fell(own: way == Way.Lost),
    };

    /// <summary>Wave after wave. A record goes its own way.</summary>
    static IEnumerator Fell(bool own)
    {
        if (Cannons is { } duel) (own ? duel.LeftShip : duel.RightShip).Life = 0;
        while (Battle is { IsPlayRecord: false, CurrentState: < LogicBattleStateType.DungeonWin, FighterMgr: var all })
        {
            var side = own ? all.LeftGroup : all.RightGroup;
            if (BattleShareData.IsFighting) foreach (var fighter in side.ToArray()) fighter.ProcessSelfKill();
            yield return null;
        }
    }

    /// <summary>By the back key.</summary>
    static IEnumerator SailBack()
    {
        for (; Pages.CurrentPage is null && !Pages.IsOpening; Pages.GoBack()) yield return null;
        yield return Hand.Tap("GrpButton/BtnQuit");
    }

    static IEnumerator Skip()
    {
        const string skip = "BattleUIScreen/ToggleSkip";
        // Nobody falls before it is offered.
        var held = Battle!.IsPlayRecord ? [] : Battle.FighterMgr.AllFighters.ToList();
        held.ForEach(fighter => fighter.IsUndead = true);
        yield return Until(() => Hand.Find(skip)?.Get<Button>() is { Usable: true });
        held.ForEach(fighter => fighter.IsUndead = false);
        Hand.Find(skip)!.Get<Button>()!.Click();
    }

    /// <summary>Presses whatever tells of the end, until the right page has lain on top for a while and takes touches.</summary>
    IEnumerator Onwards(Kind kind, bool won)
    {
        const int calm = 3;
        var home = kind.Waits && way == Way.Left ? Workshop.Home : won ? kind.HomeOfVictors ?? kind.Home : kind.Home;
        for (var looks = 0; looks < calm;)
        {
            Hand.Sought = $"page {home}";
            yield return Wait.Seconds(0.4f);
            var top = Pages.CurrentPage ?? Pages.CurrentScreen;
            var usable = (Pages.CurrentPage?.Node ?? Pages.UIRoot).Below<Button>().Where(button => button.Usable).ToArray();
            looks = top?.PageID == home && usable.Length > 0 && !BattleShareData.IsInBattle && !Haste.Waits ? looks + 1 : 0;
            if (top?.PageID == home || Array.Find(usable, LeadsOn) is not { } next) continue;
            if (top is UIBattleLosePage)
            {
                if (won) Wrong("it is told as a defeat");
                if (Hand.Find(defeat + "BtnAgain") is not null != kind.Again) Wrong("\"Once more\" is missing, or out of place");
            }
            next.Click();
        }

        static bool LeadsOn(Button button) => onwards.Any(path => button.Node.Path.EndsWith("/" + path, StringComparison.Ordinal));
    }

    /// <summary>The server believes in no fight that is over at once.</summary>
    static void Pass(int seconds)
    {
        ServerTime.Ahead += TimeSpan.FromSeconds(seconds + 1);
        TimeSync.SetServerTime(ServerTime.Now);
    }

    /// <summary>Plays in long frames, as fast as the machine can.</summary>
    void Hurry(params ReadOnlySpan<IEnumerator> steps)
    {
        foreach (var step in steps)
            for (var (began, road) = (World.Clock.Real, World.Run(step)); !road.Ended;)
            {
                if (World.Clock.Real - began > PlayedGame.Patience)
                    Assert.Fail(string.Join('\n', [$"{now}: {PlayedGame.Missed}", .. wrong, .. Failures]));
                if (late || begun > 0 && !underWay) PressOn();
                if (Haste.Waits) Frame(); else World.Step(0.1);
            }
    }
}
