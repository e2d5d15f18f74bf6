using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>The only real captain of a guild, through all that lies under its garden.</summary>
public sealed class SunkenHallTests() : Playing(level: 60)
{
    const string garden = "GuildHallUIPage/GrpBuildings/Scene", back = "GuildDungeonUIPage/BtnBack", tries = "ImgCountBG/Count";

    static GuildItem Guild => Player.GuildMgr.CurGuildItem!;

    /// <summary>The server believes these fights however soon they end, so the game needn't keep its pace.</summary>
    void Hurry(params IEnumerator[] steps)
    {
        foreach (var step in steps)
        {
            var (began, road) = (World.Clock.Real, World.Run(step));
            while (!road.Ended)
            {
                if (World.Clock.Real - began > PlayedGame.Patience) Assert.Fail(PlayedGame.Missed);
                PeacefulFrame();
            }
        }
    }

    void Fight(int type)
    {
        Hurry(Hand.Tap($"GrpLevelSet/Grplevel{Guild.HallOf(type)!.BattleIndex - 1}"), Hand.Tap("GrpPopup/GrpThreat/BtnFighting"),
            Hand.Tap("GrpHeroListBattle/BtnBattleBegain"), Hand.Fighting());
        BattleSystemNew.Instance!.Skip();
        Hurry(Hand.See("GrpPopup/GrpEniding"), Hand.Tap(back));
    }

    /// <summary>The same fight once more. It is only told: most of the time goes into the ways there and back.</summary>
    void Repeat(int type)
    {
        var (harm, hall) = (Guild.Harm, Guild.HallOf(type)!);
        Guild.RequestStartGuildDungeon();
        Hurry(Until(() => hall.RestNumbers == 0));
        hall.CurrentRoom!.EmeryInfo[hall.CurrentRoom.BossID] -= harm;
        Guild.RequestEndGuildDungeon(1);
        Hurry(Until(() => !Haste.Waits));
    }

    [Fact]
    public void ALoneCaptainWinsAllThreeHallsAndTakesTheirChests()
    {
        BeginAs("Wilma");
        Hurry(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"));
        foreach (var (type, name) in new[] { (1, "The Ballroom"), (2, "The Kitchen"), (3, "The Library") })
        {
            Hurry(Hand.Tap(garden), Hand.See(UIPageIDs.PAGE_ID_GUILD_INSTANCE_OPEN), Until(() => !Haste.Waits));
            Assert.Equal(name, Text("ImgDungeonBG/LblDungeonName"));
            Hurry(Hand.Tap("ImgOpenBG/BtnOK"), Until(() => Guild.HallOf(type)?.GuildDungeonInfo.Count > 0));
            Fight(type);
            Repeat(type);
            // The page stays open over night. It hears of the new day by the real clock, so the game must not hurry on meanwhile.
            PassTime(TimeSpan.FromDays(1));
            Play(Until(() => Text(tries) == "2"));
            Fight(type);
            Repeat(type);
            Hurry(Hand.Tap(back), Hand.See(garden));

            // The others have won the last room while she was away.
            PassTime(TimeSpan.FromDays(1));
            Hurry(Until(() => Guild.HallOf(type)!.RestNumbers == 2));
            Hurry(Hand.Tap(garden), Until(() => UIManager.Instance.CurrentPage is { PageID: not UIPageIDs.PAGE_ID_GUILD }));
            Assert.Equal(UIPageIDs.PAGE_ID_GUILD_INSTANCE_GO, UIManager.Instance.CurrentPage!.PageID);
            Hurry(Until(() => Guild.HallOf(type)!.GuildDungeonInfo.Count > 0));
            Assert.Null(Guild.HallOf(type)!.CurrentRoom);
            for (var chest = 0; chest < 3; chest++)
            {
                var knots = Player.AlliCoin;
                Hurry(Hand.Tap($"GrpLevelSet/GrpBox{chest}"), Until(() => Player.AlliCoin > knots), Hand.Tap("PopupGet"),
                    Until(() => Hand.Find("PopupGet") is null), Until(() => !Haste.Waits));
            }
            Hurry(Hand.Tap("GrpForm/BtnHarmRanking"), Hand.See("GrpHarmRanking/Mask"));
            Assert.Equal("Damage in the whole hall", Text("GrpHarmRanking/LblInstructions"));
            Hurry(Hand.Tap(back), Hand.Tap(back));
        }

        // Months later nothing is left to build, and the stores for the next hall still take her gift.
        var file = Path.Combine(Kept, "guilds", $"{Guild.Id}.json");
        WhileAway(_ =>
        {
            var kept = JsonText.Read(File.ReadAllBytes(file), file);
            for (var house = 1; house <= 6; house++) kept["buildings"][$"{house}"] = 8100;
            File.WriteAllText(file, kept.ToString());
        });
        Hurry(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GrpBuildings/BuildHall"), Hand.Tap("Building0/GrpUnlock/BtnStores"),
            Hand.Tap("item0/BtnDonate"), Until(() => Guild.BuildingData.Made == 1));
        Assert.Empty(Failures);
    }
}
