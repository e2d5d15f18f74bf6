using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class IslePlayTests() : Playing(level: 60)
{
    const string page = "AdventureUIPage1/";

    /// <summary>Whoever goes from an island to his line-up and back hears the others again.</summary>
    [Fact]
    public void ShoutsGoOnBehindAnotherPage()
    {
        const string shout = page + "GrpDanmu/BtnDanmu";
        BeginAs("Wilma");
        // Whoever has lost there and wants more heroes comes to them first.
        Player.EndBattlePopPage = UIPageIDs.PAGE_ID_DRAW_CARD;
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_THE_WORLD_OF_ADVENTURE);
        Play(Hand.See(UIPageIDs.PAGE_ID_DRAW_CARD));
        UIManager.Instance.CurrentPage!.Close();
        Play(Hand.Tap(page + "Mask/GrpMap/Map0"), Hand.See(shout), Hand.Tap("BtnTeam"),
            Until(() => Hand.Find(shout) is null && UIManager.Instance.CurrentPage is { IsShow: true }));
        UIManager.Instance.CurrentPage!.Close();
        Play(Hand.See(shout));
        Assert.Empty(Failures);
    }

    [Fact]
    public void AChestThatIsLeftOnAFinishedIslandShowsTheWayThere()
    {
        const string island = page + "Mask/GrpMap/Map0";
        BeginAs("Wilma");
        // He has won all islands of his level, and opened nothing of what stands behind those who were beaten.
        const int islands = 7, stages = 15;
        WhileAway(kept => (kept["isles"]["open"], kept["isles"]["passed"], kept["isles"]["chests"]) =
            (islands, islands * stages, JsonValue.List()));
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_THE_WORLD_OF_ADVENTURE);
        Play(Hand.See(island + "/BtnBox"));
        // The next one says at which level he may come.
        Play(Hear(Hand.Find($"{page}Mask/GrpMap/Map{islands}")!,
            KeywordsMgr.T("ADVENTURE_NOTICE_SCENE_LEVEL").Fill(Player.TheWorldOfAdventureData.Ahead!.LowLevel)));
        Hand.Find(page + "Mask")?.Get<ScrollArea>()?.Position = default;
        Play(Hand.Tap(island + "/BtnBox"), Hand.Tap("AdventureBoxUIPage/ImgBackground"), Hand.See(island + "/Finish/redpoint"));
        // Seen from near, the chests of its stages open by themselves.
        Play(Hand.Tap(island), Until(() =>
        {
            if (Hand.Find("AdventureBoxUIPage/ImgBackground") is { } gains) gains.Get<Button>()?.Click();
            return !RedPointMgr.Lit(ERedPointIDs.EID_ADVENTURE_SCENE_BOX,
                Player.TheWorldOfAdventureData.GetAdventureSceneItemList()[0].SceneItem.Id);
        }));
        // Whoever touches one of them again reads that it is empty.
        Play(Hear(Hand.Find("Dun4/BtnBox")!, KeywordsMgr.T("ADVENTURE_NOTICE_HAD_OPEONING_SCENE_BOX")));
        Assert.Empty(Failures);

        // Touches it wherever it lies, as soon as the page listens.
        static System.Collections.IEnumerator Hear(Node widget, string words) => Until(() =>
        {
            (Hand.Find("AdventureBoxUIPage/ImgBackground") ?? widget).Get<Button>()!.Click();
            return Toasted(words) > 0;
        });
    }

    [Fact]
    public void WhoeverWasQuickestAndIsThereOnTuesdayFindsHisPrize()
    {
        const string chest = page + "BtnBox";
        BeginAs("Wilma");
        var quickest = $"{{\"ranks\":[[{Player.Cid},1000]]}}";
        WhileAway(_ => File.WriteAllText(Path.Combine(Kept, "lists", "island boss 1500115 101.json"), quickest));
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_THE_WORLD_OF_ADVENTURE);
        Play(Hand.Tap(page + "Mask/GrpMap/Map0"), Hand.See(chest + "/ImgBox0"));
        PassTime(TimeSpan.FromDays(6));
        Play(Hand.See(chest + "/ImgBox1"));
        var glints = Player.Credit;
        Play(Hand.Tap(chest), Until(() => Player.Credit > glints));
        Assert.Empty(Failures);
    }

    [Fact]
    public void LuggageThatHasWashedUpIsDugForAndOpened()
    {
        const string panel = page + "Luggage/Panel/";
        BeginAs("Wilma");
        WhileAway(kept =>
        {
            // One piece was emptied before, another is still afloat. The first island is won, and the second one is fought for.
            const int afloat = 0, emptied = 2;
            static JsonValue Piece(int state) => JsonValue.List(1, state, 40, 0, 0, JsonValue.List(JsonValue.List(2, 51, 2)));
            kept["isles"]["luggage"] = new JsonValue { ["1500101"] = Piece(emptied), ["1500102"] = Piece(afloat) };
            (kept["isles"]["open"], kept["isles"]["passed"]) = (2, 15);
        });
        var (charts, glints) = (Player.Inventory.GetItemQuantity(51), Player.Credit);
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_THE_WORLD_OF_ADVENTURE);
        Play(Hand.Tap(page + "BtnLuggage"));
        for (var spent = 10; spent <= 30; spent += 10) Play(Hand.Tap(panel + "BtnDig"), Until(() => Player.Credit == glints - spent));
        Play(Hand.Tap(panel + "BtnOpen"), Hand.See("AdventureBoxUIPage"));
        Assert.Equal(charts + 2, Player.Inventory.GetItemQuantity(51));
        Assert.Null(Hand.Find(page + "BtnLuggage"));
        // Whatever is won can be swept meanwhile.
        Play(Hand.Tap("AdventureBoxUIPage/ImgBackground"), Hand.Tap(page + "GrpBottom/BtnSweep"), Hand.Tap("BtnOK"),
            Until(() => Player.TheWorldOfAdventureData.GetCurrentSweepRemainTime(-1) > 0));
        Assert.Empty(Failures);
    }
}
