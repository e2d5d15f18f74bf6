namespace Velmora.Game;

// What is asked of the server. Each answer brings the whole board.
partial class ExploreData
{
    internal const int Scene = CardRules.Scene, Stage = Scene * 100 + 1;

    readonly Gate gate = new(opensOnLoss: true);
    string token = "";
    JsonValue? foe;

    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>Of the next repair.</summary>
    internal int Price { get; private set; }
    /// <summary>The card to which the player wants to sail.</summary>
    internal ExploreItemData? Chosen { get; set; }
    internal bool CanTurn(ExploreItemData card) => !IsFinish && CardRules.Leads(CurExploreItem.ID, card.ID);

    void Take(CardBoard board)
    {
        SetListOfAllState();
        var cards = AllExploreItems;
        (CurExploreItem, PassExploreItems) = (cards[board.At], [.. board.Passed.Select(card => cards[card])]);
        (CurDurability, CurRepairCount, TotalRepairCount) = (board.Hull, board.RepairsLeft, CardRules.Repairs);
        (Price, IsFinish) = (board.Price, board.IsWon);
        var column = CardRules.Column(CurExploreItem.ID);
        foreach (var card in cards)
        {
            card.EventType = board.Cards[card.ID];
            card.State = card.EventType != Type_Null ? State_Visible : CardRules.Column(card.ID) <= column ? State_Ban : State_Invisible;
        }
        EventMgr.Raise(EID_UI_REFRESH, 0);
    }

    /// <summary>For what a page must know: asks as soon as nothing else is on its way.</summary>
    internal void WhenFree(Action ask) => gate.WhenOpen(ask);
    internal int RequestBoard() => gate.Send<CardBoard>("sea_cards", [], Take);

    /// <param name="turned">Gets what was on it, and what that has brought.</param>
    internal int RequestTurn(ExploreItemData card, Action<int, ProtoItemInfo[]> turned) =>
        gate.Send<CardTurned>("sea_cards_turn", [card.ID], reply =>
    {
        var gains = Intake.Take(reply.Gains).Items;
        Take(reply.Board);
        turned(reply.Card, gains);
    });

    internal int RequestRepair(Action mended) => gate.Send<CardBoardChanged>("sea_cards_mend", [], reply =>
    {
        Intake.Apply(reply.Changes);
        Take(reply.Board);
    }, ended: code => { if (code == 0) mended(); });

    // A fight for the chosen card, as the scripts begin and end it.
    public void RequestStartFight() => gate.WhenOpen(() =>
    {
        if (Chosen is not { } card || !Crews.IsReady) return;
        gate.Send<CardFight>("sea_cards_fight", [card.ID], fight => (token, foe) = (fight.Token, fight.Foe),
            done: EID_BATTLE_START_DUNGEON);
    });

    public void EnterFight()
    {
        var crew = BattleShareData.ParseTeamData(foe ?? JsonValue.List(), out var captain);
        BattleShareData.PlayBattle(Scene, Stage, crew, captain, null, forceAutoBattle: false, isOffline: false);
    }

    public void RequestEndFight(int won) => gate.WhenOpen(() =>
        gate.Send<CardBoardChanged>("sea_cards_fight_end", [Chosen?.ID ?? 0, won, token], reply =>
    {
        var gains = reply.Changes;
        if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } stage)
            Player.BattleResult.UpdateResult(stage, 3, Player.Level, Player.CurrentExp, Player.Gold, gains, [], 0, null, null);
        RewardProcess.ProcessReward(RewardFrom.EndDungeon, gains, autoShow: false);
        Take(reply.Board);
    }, done: EID_BATTLE_END_DUNGEON));
}
