using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

public sealed class HeroTests : Playing
{
    const string list = "NewFellowUIPage/GrpChangeFrame/ScrollRectContent/VerticalContent/", growth = "CultivatePart/GrpUp/";

    static PlayerActor Fenna => Player.FellowInventory.GetFellow(9001)!;

    static System.Collections.IEnumerator Wait() { yield return Velmora.Engine.Wait.Seconds(1); }

    [Fact]
    public void AHeroJoinsAndAnotherGrowsInEveryWay()
    {
        BeginWellSuppliedAs("Marlo");
        Play(Hand.Tap("Dock/GrpButton/BtnHeroes"), Hand.Tap(list + "actorN9003/BtnJoin"),
            Until(() => UIManager.Instance.CurrentPage is UIFellowGetPage { IsShow: true }));
        Assert.NotNull(Player.FellowInventory.GetFellow(9003));
        Play(Until(() => Hand.Find("GetHeroUIPage/HeroPanel")?.Get<Button>() is { Interactable: true }),
            Hand.Tap("GetHeroUIPage/HeroPanel"));

        // She has a bond with somebody in the line-up, which is told before she goes.
        Play(Until(() => UIManager.Instance.CurrentPage is UIFellowRelationActivePage { IsShow: true }),
            Hand.Tap("RelationOnUIPage/ImgBackground"), Until(() => UIManager.Instance.CurrentPage is UIFellowListPage),
            // She is marked as new.
            Hand.See(list + "actor9003/New"));

        // Tales count at once. The next hero hears of them only when they have gone to the right one.
        Play(Hand.Tap(list + "actor9001/GrpFellow"), Hand.Tap(growth + "GrpPotion/GrpPotionKind1"), Until(() => Fenna.Exp == 300));
        Play(Hand.Tap(growth + "GrpPotion/GrpPotionKind1"), Until(() => Fenna.Level == 2));
        var before = (Fenna.Level, Fenna.Exp);
        Play(Hand.Tap("NewFellowDetailUIPage/ImgFrame/ScrollRectContent/List/actor1"),
            Until(() => Player.FellowInventory.GetFellow(9001)!.RequestingUsePotion), Until(() => !Fenna.RequestingUsePotion));
        Assert.Equal((before, 3), ((Fenna.Level, Fenna.Exp), Player.Inventory.GetItemQuantity(201)));
        // Whoever comes forward again stands there as at ease as the first time, and without the words of the one before.
        HeroCall.Caption(Hand.Find("GrpMid/ClickModelBtn")!, 9003, CallMoment.Tap);
        Play(Hand.See("ClickModelBtn/HeroCall"), Hand.Tap("NewFellowDetailUIPage/ImgFrame/ScrollRectContent/List/actor0"));
        Assert.Null(Hand.Find("ClickModelBtn/HeroCall"));
        Play(Until(() => UIGameObjectPool.s_HeroShowPlatform!.Below<Animator>().Any(hero => hero.Current.Is("Showidle"))));

        // The page tells her life as it is, and what a star adds to it.
        const string lives = "StarUpPart/StarIsNotFull/GrpAttribute/Item0/";
        Play(Hand.Tap("TabAll/Tab1"), Hand.See(lives + "LblNumber"));
        var (now, more) = (Fenna.Life, Text(lives + "LblUp"));
        Assert.Equal($"{now}", Text(lives + "LblNumber"));
        Play(Hand.Tap("StarUpPart/BtnGo"), Until(() => Fenna.Star == 2), Hand.Tap("StarUpUIPage/BtnClose"));
        Assert.Equal(more, $"+{Fenna.Life - now}");
        Play(Hand.Tap("TabAll/Tab2"), Hand.Tap("SkillPart/ImgFrameRight/GridContent/Btn3"),
            Hand.Tap("SkillPart/ImgFrameRight/GrpSkill/LblNoMax/BtnGo"), Until(() => Fenna.UltraSkill!.Level == 2));
        // What that has brought flies up from this skill.
        static Node? Gain() => Hand.Find("SkillPart/ImgFrameRight/UpPart")!.Children.FirstOrDefault(child => child.Active);
        Play(Until(() => Gain() is not null));
        Assert.Equal(Hand.Find("SkillPart/ImgFrameRight/GridContent/Btn3")!.Position.X, Gain()!.Position.X, 0.01f);
        var life = Fenna.PotentialData!;
        static int Risen() => MusicMgr.Instance!.Node.Find("MusicMgr_Sound")!.Components.OfType<SoundSource>()
            .Count(source => source is { IsPlaying: true, Sound.Name: "Audio_level" });
        Play(Hand.Tap("TabAll/Tab3"), Until(() => Risen() == 0), Hand.Tap("PotentialPart/GrpStimulate/BtnStimulate"),
            Until(() => life.IsNeedReset()), Until(() => Risen() == 1));

        // What waits when the page closes is sent, and the server remembers all of it.
        Play(Hand.Tap("TabAll/Tab2"), Hand.Tap("SkillPart/ImgFrameRight/GridContent/Btn0"),
            Hand.Tap("SkillPart/ImgFrameRight/GrpSkill/LblNoMax/BtnGo"), Until(() => Fenna.AdvanceSkill!.Level == 2),
            Hand.Tap("NewFellowDetailUIPage/TopMenu/BtnBack"));
        Play(Until(() => Hand.Find("NewFellowDetailUIPage") is null), Wait());
        End();
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"), Until(() => Player.FellowInventory.IsGotFellowList));
        Assert.Equal((before, 2, 2, 2, true), ((Fenna.Level, Fenna.Exp), Fenna.Star, Fenna.AdvanceSkill!.Level, Fenna.UltraSkill!.Level,
            Fenna.PotentialData!.IsNeedReset()));

        // One who was full when his captain rose still can, if nobody told him then.
        var (level, full) = (Fenna.Level, Fenna.ExpMax);
        WhileAway(kept =>
        {
            kept["heroes"].First(hero => hero.Int(0) == 9001)[1] = full;
            kept["items"].Add(JsonValue.List(2, 203, 1));
        });
        Play(Until(() => Player.FellowInventory.IsGotFellowList), Hand.Tap("Dock/GrpButton/BtnHeroes"), Hand.Tap(list + "actor9001/GrpFellow"),
            Until(() => Hand.Find(growth + "BtnGo")?.Get<Button>() is { Usable: true }));
        // The press counts also while something else is asked about heroes.
        Player.FellowInventory.ReSetSkillPointState();
        Player.FellowInventory.RequestSkillPointStatus();
        Hand.Find(growth + "BtnGo")!.Get<Button>()!.Click();
        Play(Until(() => Fenna.Level == level + 1));

        // Whoever listens to tales from the bag is seen once more when he has risen.
        UIManager.Instance.OpenOverlapPage(UIPageIDs.PAGE_ID_FELLOWEXPPAGE, new() { ["itemId"] = 203 });
        Play(Hand.Tap($"FellowEXPUIPage/Image/GrpChangeFrame/Mask/List/Hero{Player.FellowInventory.GetAllFellow().IndexOf(Fenna)}"),
            Until(() => Fenna.Level > level + 1), Hand.Tap("FellowEXPUIPage/Image/BtnClose"), Hand.See("FellowUpQualityUI/GrpUpQualityUI"));
        Assert.Empty(Failures);
    }

    /// <summary>Tales wait a moment before the server hears of them, and the player doesn't.</summary>
    [Fact]
    public void WhatTalesHaveBroughtCanBeUsedAtOnce()
    {
        const int tallTale = 201;
        const string hearers = "FellowEXPUIPage/Image/GrpChangeFrame/Mask/List/Hero";
        BeginWellSuppliedAs("Ness");
        WhileAway(kept => kept["items"].First(item => item.Int(1) == tallTale)[2] = 50);
        var (hob, skill) = (Player.FellowInventory.GetFellow(9002)!, Fenna.AdvanceSkill!);
        List<int> answers = [];
        foreach (var answer in new[] { EID_UI_SKILLUP_REFRESH, EID_UI_FELLOW_QUALITY_UP })
            Listening.Listen(this, answer, e => answers.Add(e.Code));
        void TellUntil(int level) { while (Fenna.Level < level) Play(Hand.Tap(growth + "GrpPotion/GrpPotionKind1")); }
        Play(Hand.Tap("Dock/GrpButton/BtnHeroes"), Hand.Tap(list + "actor9001/GrpFellow"), Hand.Tap("TabAll/Tab2"),
            Hand.Tap("SkillPart/ImgFrameRight/GridContent/Btn0"), Hand.Tap("TabAll/Tab0"));
        TellUntil(2);
        Play(Hand.Tap("TabAll/Tab2"), Hand.Tap("SkillPart/ImgFrameRight/GrpSkill/LblNoMax/BtnGo"), Until(() => answers.Count == 1),
            Until(() => !Fenna.RequestingUsePotion), Hand.Tap("TabAll/Tab0"));
        TellUntil(Fenna.QualityData.LevelLimit);
        Play(Hand.Tap("CultivatePart/GrpDown/NoMax/BtnGo"), Until(() => answers.Count == 2));
        Listening.StopListening(this);
        Assert.Equal((2, 2), (skill.Level, Fenna.Quality));

        // The answer for the first listener knows nothing of the tale that the second has heard.
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenOverlapPage(UIPageIDs.PAGE_ID_FELLOWEXPPAGE, new() { ["itemId"] = tallTale });
        var (held, exp) = (Player.Inventory.GetItemQuantity(tallTale), hob.Exp);
        Play(Hand.See(hearers + 0));
        var all = Player.FellowInventory.GetAllFellow();
        Play(Hand.Tap(hearers + all.IndexOf(Fenna)), Hand.Tap(hearers + all.IndexOf(hob)), Until(() => !Player.Inventory.IsRequesting));
        Assert.Equal((held - 2, true), (Player.Inventory.GetItemQuantity(tallTale), hob.Exp != exp));

        // Nor has it been told in vain when the game is closed before that moment is over.
        Play(Hand.Tap(hearers + all.IndexOf(hob)));
        var (heard, kept) = ($"[9002,{hob.Exp},{hob.Level},", Path.Combine(Kept, "players", $"{Player.ID}.json"));
        Assert.DoesNotContain(heard, File.ReadAllText(kept));
        GameMgr.Instance.QuitGame();
        Assert.True(SpinWait.SpinUntil(() => File.ReadAllText(kept).Contains(heard), TimeSpan.FromSeconds(30)));
        Assert.Empty(Failures);
    }
}
