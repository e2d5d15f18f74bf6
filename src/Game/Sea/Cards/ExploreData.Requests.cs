namespace Velmora.Game;

// What is asked of the server. Each answer brings the whole board.
partial class ExploreData
{
    internal const int Scene = 950, Stage = 95001;

    readonly Gate gate = new(opensOnLoss: true);
    string token = "";
    JsonValue? foe;

    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>Of the next repair.</summary>
    internal int Price { get; private set; }
    /// <summary>The card to which the player wants to sail.</summary>
    internal ExploreItemData? Chosen { get; set; }
    internal bool CanTurn(ExploreItemData card) => !IsFinish && CardRules.Leads(CurExploreItem.ID, card.ID);

    /// <summary>[at, hull, repairs left, price, 1 when it is won, [passed card …], [what is on each card …]]</summary>
    void Take(JsonValue board)
    {
        SetListOfAllState();
        var cards = AllExploreItems;
        (CurExploreItem, PassExploreItems) = (cards[board.Int(0)], [.. board[5].Select(card => cards[card.Int()])]);
        (CurDurability, CurRepairCount, TotalRepairCount) = (board.Int(1), board.Int(2), CardRules.Repairs);
        (Price, IsFinish) = (board.Int(3), board.Int(4) == 1);
        var column = CardRules.Column(CurExploreItem.ID);
        foreach (var card in cards)
        {
            card.EventType = board[6].Int(card.ID);
            card.State = card.EventType != Type_Null ? State_Visible : CardRules.Column(card.ID) <= column ? State_Ban : State_Invisible;
        }
        EventMgr.Raise(EID_UI_REFRESH, 0);
    }

    /// <summary>For what a page must know: asks as soon as nothing else is on its way.</summary>
    internal void WhenFree(Action ask) => gate.WhenOpen(ask);
    internal int RequestBoard() => gate.Send("sea_cards", [], Take);

    /// <param name="turned">Gets what was on it, and what that has brought.</param>
    internal int RequestTurn(ExploreItemData card, Action<int, ProtoItemInfo[]> turned) => gate.Send("sea_cards_turn", [card.ID], reply =>
    {
        var gains = Intake.Take(ProtoItemInfo.ParseArray(reply[1])).Items;
        Take(reply[2]);
        turned(reply.Int(0), gains);
    });

    internal int RequestRepair(Action mended) => gate.Send("sea_cards_mend", [], reply =>
    {
        Intake.Apply(ProtoItemInfo.ParseArray(reply[0]));
        Take(reply[1]);
    }, ended: code => { if (code == 0) mended(); });

    // A fight for the chosen card, as the scripts begin and end it.
    public void RequestStartFight() => gate.WhenOpen(() =>
    {
        if (Chosen is not { } card || !Crews.IsReady) return;
        gate.Send("sea_cards_fight", [card.ID], reply => (token, foe) = (reply.Text(0), reply[1]), done: EID_BATTLE_START_DUNGEON);
    });

    public void EnterFight()
    {
        var crew = BattleShareData.ParseTeamData(foe ?? JsonValue.List(), out var captain);
        BattleShareData.PlayBattle(Scene, Stage, crew, captain, null, forceAutoBattle: false, isOffline: false);
    }

    public void RequestEndFight(int won) => gate.WhenOpen(() => gate.Send("sea_cards_fight_end", [Chosen?.ID ?? 0, won, token], reply =>
    {
        var gains = ProtoItemInfo.ParseArray(reply[0]);
        if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } stage)
            Player.BattleResult.UpdateResult(stage, 3, Player.Level, Player.CurrentExp, Player.Gold, gains, [], 0, null, null);
        RewardProcess.ProcessReward(RewardFrom.EndDungeon, gains, autoShow: false);
        Take(reply[1]);
    }, done: EID_BATTLE_END_DUNGEON));
}
