using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class AnswerTests() : Playing(level: 50)
{
    static Dictionary<string, Action> Requests => new()
    {
        ["purchases of the day"] = Player.RequestStaminaStatus,
        ["full bag"] = () => Player.TempInventory.RequestItemList(),
        ["pieces of gems"] = () => Player.GemMgr.RequestFragmentInfo(),
        ["badges"] = () => BadgeManager.Instance.RequestBadgeList(true),
        ["letters"] = Player.Mail.RequestMailList,
        ["friends"] = () => Player.Friend.RequestLists(),
        ["tasks"] = () => TaskMgr.Instance.RequestTaskList(),
        ["score of tasks"] = TaskMgr.Instance.RequestGetTaskScoreState,
        ["calendar"] = () => Player.SignIn.RequestSignInInfo(),
        ["cards of the day"] = () => UrsinaCard.Instance.RequestGetCards(),
        // The harbour may have asked already, or may be about to.
        ["trade"] = () => { Player.Ship.ShipTrade.TurnDay(); Player.Ship.ShipTrade.RequestShipTradeState(); },
        ["chart"] = () => WorldExploreData.Instance.RequestWorldExploreMap(),
        ["crossings"] = () => WorldExploreData.Instance.RequestWorldExploreCount(),
        ["letters of the sea"] = () => SeaBattleManager.Instance.RequestRefresh(-1, null),
        ["expedition"] = () => Player.ExpeditionMgr.RequestGetShipInfo(),
        ["freight"] = () => Player.CrossServiceResourceMgr.RequestGetMyFreightInfo(),
        ["freight of others"] = () => Player.CrossServiceResourceMgr.RequestGetSeaInfo(),
        ["best freighters"] = () => Player.CrossServiceResourceMgr.RequestGetTopScoreRankInfo(),
        ["dice"] = () => TreasureShipGameData.Instance.RequestTreasureShipGameInfo(),
        ["luggage"] = () => Player.TheWorldOfAdventureData.RequestGetAdventureTreasureList(),
        ["dark isles"] = () => Player.SceneMgr.TreasurePlaySceneMgr.RequestGetTreasurePlayInfo(),
        ["rooms"] = () => Player.ActivityLottery.RequestLotteryStatus(),
        ["month cards"] = () => Player.MonthCard.RequestMonthCardStatus(),
        ["loft"] = () => Player.NetLoft.RequestInfo(),
        ["captains of the loft"] = () => Player.NetLoft.RequestOthers(),
        ["visits"] = () => Player.NetLoft.RequestLog(),
        ["steps"] = () => Player.TowerMgr.RequestTowerInfo(),
        ["gem hunt"] = () => Player.SnatchMgr.RequestEnemyData(),
        ["first week"] = () => Player.SevenDaysData.RequestQuestStatus(),
        ["guild"] = () => Player.GuildMgr.RequestGuildInfo(),
        ["gift of the day"] = () => Player.SignIn.RequestSignIn(0),
        ["gulls for glints"] = Player.VIP.RequestBuyGold,
        ["gifts of all letters"] = () => Player.Mail.RequestCheckAllMail(),
        ["a mug"] = () => Player.Lottery.RequestLotterty(LotteryData.TypeGoldOne, 1),
    };

    /// <summary>What the client looks for in an answer of the server stands there, and under this name.</summary>
    [Fact]
    public void WhateverIsReadHasBeenWritten()
    {
        var (asked, missed) = ("harbour", new SortedSet<string>());
        // An answer is [state, [code, payload]].
        JsonValue.Missed = sought =>
        {
            if (sought.Path is ['[', '1', ']', '[', '1', ']', .. { Length: > 0 } place]) missed.Add($"{asked}: {place}");
        };
        BeginAs("Wilma");
        foreach (var (name, request) in Requests)
        {
            asked = name;
            request();
            if (!Client.Instance.IsWaiting) missed.Add($"{name}: is known");
            Play(Until(() => !Client.Instance.IsWaiting));
        }
        // Whoever has no captain yet gets no key.
        missed.Remove("harbour: [5]");
        Assert.True(missed.Count == 0, string.Join('\n', missed));
        Assert.Empty(Failures);
    }
}
