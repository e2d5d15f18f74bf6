/*
 * Supplies RoomPage with the fellow lottery and shows the chosen fellow on a HeroStage instead of
 * a flat picture. The featured fellows are fetched before the base initialization, and the stage
 * is taken after it.
 */
namespace Velmora.Game;

/// <summary>The Back Room: a guest stands behind the curtain.</summary>
[Page(PID_ACTIVITY_LOTTERY_PAGE, "ui/pages:MysteryPubUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIMysteryPubPage : RoomPage
{
    const int usual = 9001;
    HeroStage? stage;
    List<PlayerActor> mHotFellows = [];

    protected override RoomLotteryData Data => Player.ActivityLottery;
    protected override (int, int) Beside => (PAGE_ID_ACTIVITY_LOTTERY_BAR_VIEW, PAGE_ID_ACTIVITY_LOTTERY_S_FELLOW_REWARD);
    protected override IReadOnlyList<VirtualItem> Featured => mHotFellows;
    /// <summary>
    /// Created once with the page, unlike Featured, which reads its field at each call.
    /// </summary>
    protected override VirtualItem? Otherwise { get; } = PlayerActor.CreatePlayerActor(usual);

    protected override void InitializePage()
    {
        mHotFellows = Player.ActivityLottery.HotFellows;
        base.InitializePage();
        Template.Find("ImgHero")?.Active = false;
        // Until this line Present does nothing, because it skips a missing stage.
        stage = HeroStage.Take(this);
        if (Template.Find("GrpMid/ClickModelBtn") is { } area) stage.Handle(area);
    }

    protected override void FillGrpInfo(VirtualItem shown)
    {
        var (hero, words) = ((PlayerActor)shown, Template.Find("GrpMid/HeroImg"));
        UIUtility.FillFellowMark(hero, Template.Find<Picture>("GrpMid/GrpInfo/GrpKind/Image"));
        UIUtility.FillFellowName(hero, Template.Find<Label>("GrpMid/GrpInfo/GrpName/Text"));
        // Without featured fellows the mark and name above are still filled, but the words in
        // front stay untouched.
        if (mHotFellows.Count == 0) return;
        FillText(words, "LblFront", KeywordsMgr.T("MSG_ACTIVITY_PUB_FRONT").Fill(Gift));
        UIUtility.FillFellowMark(hero.ID, words?.Tree(inactive: true).FirstOrDefault(node => node.Name == "ImageMark")?.Get<Picture>());
    }

    /// <summary>
    /// Null passes through the cast and reaches the stage; an item that is no PlayerActor would
    /// throw.
    /// </summary>
    protected override void Present(VirtualItem? shown) => stage?.Show((PlayerActor?)shown);
}
