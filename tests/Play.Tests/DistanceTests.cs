using System.Text.RegularExpressions;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

/// <summary>A server so far away that its answers come after the pages that wait for them.</summary>
public sealed partial class DistanceTests() : Playing(level: 60)
{
    static readonly int[] asking =
    [
        PAGE_ID_FRIEND_LIST, PAGE_ID_ARENA_LADDER, PAGE_ID_EXPEDITION_CHOOSE_SHIP, PAGE_ID_EXPLORE, PAGE_ID_MAGICCLASH,
        PAGE_ID_GUILD_TASK, PAGE_GUILD_BATTLE_PREPARE, PAGE_GUILD_BATTLE_LIST, PAGE_ID_RANK, PID_SHIP_TRADE_ADD_HELPER_LIST,
    ];
    readonly ManualResetEventSlim near = new(true);

    protected override JsonValue Reach(JsonValue ports)
    {
        var (platform, game) = Relay.Before(ports);
        game.Answers = words =>
        {
            near.Wait();
            return words;
        };
        return new() { ["web"] = ports["web"], ["platform"] = platform.Port };
    }

    /// <summary>What a page tells before it knows, it doesn't have to take back.</summary>
    [Fact]
    public void NoPageTellsWhatItDoesNotKnowYet()
    {
        BeginAs("Wilma");
        var (pages, guilds, untrue) = (UIManager.Instance, Player.GuildMgr, new List<string>());
        guilds.RequestGuildList(false);
        Play(Until(() => guilds.AllGuilds.Count > 0));
        guilds.RequestJionGuild(guilds.AllGuilds.First(guild => guild.JoinType == GuildItem.JoinTypeFree).Id);
        Play(Until(() => !Client.Instance.IsWaiting));
        guilds.RequestGuildInfo();
        Play(Until(() => guilds.CurGuildItem is not null && !Client.Instance.IsWaiting));
        foreach (var id in asking)
        {
            near.Reset();
            pages.OpenPage(id);
            Play(Until(() => pages.CurrentPage is { IsShow: true }));
            var page = pages.CurrentPage!;
            Frame();
            var before = Told(page);
            if (!pages.ShowAnimLoading) untrue.Add($"{page} waits, and nobody sees it");
            near.Set();
            // One answer may lead to the next question.
            for (var quiet = 0; quiet < 5; quiet++) { Frame(); Play(Until(() => !Client.Instance.IsWaiting)); }
            var after = Told(page);
            untrue.AddRange(before.Where(one => after.GetValueOrDefault(one.Key) != one.Value)
                .Select(one => $"{one.Key}: {one.Value} -> {after.GetValueOrDefault(one.Key)}"));
            Play(Until(() =>
            {
                pages.CloseAllOpenedPages();
                return !pages.ExistPage;
            }));
        }
        Assert.True(untrue.Count == 0, string.Join('\n', untrue));
        Assert.Empty(Failures);
    }

    /// <summary>
    /// Nobody has read the answer yet: a press that comes with it was meant for what had been there. What is raised step by step is
    /// wanted again.
    /// </summary>
    [Theory]
    [InlineData(PAGE_ID_BUY_GOLD, "GrpFrame/BtnBuy", false), InlineData(PID_EQUIP_DETAIL, "GrpLevelNomax/BtnRefine", true)]
    public void WhoeverPressesOnceMoreWhileTheAnswerComesPaysOnceUnlessHeRaisesSomething(int page, string button, bool again)
    {
        BeginAs("Wilma");
        UIManager.Instance.OpenPage(page, new() { ["openPart"] = UIEquipDetailPage.OpenTypeIntensify });
        Play(Hand.See(button), Until(() => !Client.Instance.IsWaiting));
        var (pay, gulls, glints) = (Hand.Find(button)!.Need<Button>(), Player.Gold, Player.Credit);
        Play(Until(() => pay.Usable));
        near.Reset();
        pay.Click();
        var pressed = World.Clock.Real;
        Play(Until(() => World.Clock.Real - pressed > 0.3));
        near.Set();
        Play(Until(() => Player.Gold < gulls || Player.Credit < glints));
        Assert.Equal(again, pay.Usable);
        Play(Until(() => pay.Usable));
        Assert.Empty(Failures);
    }

    /// <summary>New goods are free once a day; the next ones cost.</summary>
    [Theory]
    [InlineData(PAGE_ID_BUY_GOLD, "GrpFrame/BtnBuy"), InlineData(PAGE_ID_SHOP, "ImgRefreshBG/BtnRefresh")]
    public void WhoeverDoubleClicksPaysOnce(int page, string button)
    {
        BeginAs("Wilma");
        UIManager.Instance.OpenPage(page, new() { ["shopType"] = ShopRules.Pennants });
        Play(Hand.Tap(button));
        Assert.True(Client.Instance.IsWaiting);
        Play(Until(() => !Client.Instance.IsWaiting));
        Assert.False(Hand.Find(button)!.Need<Button>().Usable);
        Assert.Empty(Failures);
    }

    /// <summary>The button that begins the first fight lies where he has just tapped.</summary>
    [Fact]
    public void WhoeverTapsOnTheWayToASeaOfTheExpeditionSeesHisShipsFirst()
    {
        const string go = "GrpBottomBar/BtnGo";
        BeginAs("Edda");
        UIManager.Instance.OpenPage(PAGE_ID_EXPEDITION_CHOOSE_BATTLEFIELD);
        Play(Until(() => Hand.Find(go)?.Get<Button>() is { Usable: true } && !Client.Instance.IsWaiting));
        Play(TapOn(Hand.Find(go)!, 12));
        Assert.Equal((PAGE_ID_EXPEDITION_CHOOSE_SHIP, false), (UIManager.Instance.CurrentPage?.PageID, BattleShareData.IsInBattle));
        Assert.Empty(Failures);
    }

    /// <summary>It has cost a try.</summary>
    [Fact]
    public void AFightInTheNetLoftComesAlsoToWhoeverJustTurnsToHisTeam()
    {
        const string ladder = "ArenaUIPage/AnimeMidRect/GrpLadder/";
        BeginAs("Wilma");
        Play(Hand.Tap("GrpBuilding/BtnArena"), Until(() => Hand.Find(ladder + "List/Item3/BtnFight")?.Get<Button>() is { Usable: true }));
        near.Reset();
        PressAtOnce(ladder + "List/Item3/BtnFight");
        Hand.Find(ladder + "GrpOwn/BtnTeam")!.Need<Button>().Click();
        near.Set();
        Play(Until(() => BattleShareData.IsFighting));
        Assert.Empty(Failures);
    }

    /// <summary>The first change is free, and the second isn't.</summary>
    [Fact]
    public void NobodyChoosesAnotherNameBeforeItsPriceIsKnown()
    {
        BeginAs("Wilma");
        UIManager.Instance.OpenPage(PAGE_ID_PLAYER_INFOR);
        Play(Hand.Tap("GrpLegionPage/BtnChangeName"), Hand.Write("GrpChangeName/InpName", "Quilla"));
        near.Reset();
        foreach (var button in (string[])["GrpChangeName/BtnCommit", "GrpLegionPage/BtnChangeName"]) PressAtOnce(button);
        near.Set();
        Play(Until(() => Player.NickName == "Quilla"));
        Assert.Equal("200", Hand.Find("GrpChangeName/BtnCommit/Price/LblNumber")?.Get<Label>()?.Text);
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverThinksOfAnotherNameTooLateIsCalledAsTheHarbourKnowsHim()
    {
        const string page = "CaptainNameUIPage/GrpFrame/";
        Play(Hand.Write("GrpAccount/InpName", "Wilma"), Hand.Write("GrpAccount/InpPassword", "red sails"),
            Hand.Tap("GrpAccount/BtnCreate"), Hand.Tap("BtnSail"), Hand.Write(page + "InpName", "Wilma"));
        var commit = Hand.Find(page + "BtnOK")!.Need<Button>();
        Play(Until(() => commit.Usable));
        near.Reset();
        foreach (var name in (string[])["BtnOK", "BtnDice", "BtnOK"]) PressAtOnce(page + name);
        near.Set();
        Play(Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal("Wilma", Player.NickName);
        Assert.Empty(Failures);
    }

    /// <summary>Whoever is impatient doesn't wait for an answer.</summary>
    void PressAtOnce(string button)
    {
        Hand.Find(button)!.Need<Button>().Click();
        var pressed = World.Clock.Now;
        Play(Until(() => World.Clock.Now - pressed > 0.2));
    }

    /// <summary>The words of each label that is seen. Clocks go on.</summary>
    static Dictionary<string, string> Told(UIBasePage page) => page.PageBody!.Below<Label>()
        .Where(label => label.Node.IsActive && label.Text is { Length: > 0 } text && !Clock().IsMatch(text))
        .GroupBy(label => label.Node.Path).ToDictionary(same => same.Key, same => string.Join(' ', same.Select(label => label.Text)));
    [GeneratedRegex(@"\d:\d\d")] private static partial Regex Clock();
}
