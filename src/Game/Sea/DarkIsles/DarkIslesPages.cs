using System.Collections;

namespace Velmora.Game;

/// <summary>What both pages of the Dark Isles share: the oil, the odd door and its clock.</summary>
public abstract class DarkIslesPage : UIBasePage
{
    double sinceTick;

    protected static TreasurePlaySceneMgr Isles => Player.SceneMgr.TreasurePlaySceneMgr;
    /// <summary>Whose door is counted down.</summary>
    protected abstract TreasureSceneItem? Isle { get; }
    private protected OddDoorPart Door => field ??= new(this);

    protected override void OnFrame()
    {
        base.OnFrame();
        // The caves lie over the islands: whoever is there sees the door go.
        if (!IsShow || Isle is not { MystID: not 0 } isle || (sinceTick += Clock.Delta) < 1) return;
        sinceTick = 0;
        if (isle.MystLeft.Over) DoorHasGone(isle); else Tick(isle.MystLeft.Minutes);
    }
    /// <summary>Shows the clock at the next frame.</summary>
    protected void StartClock() => sinceTick = 1;
    protected abstract void Tick(string left);
    protected abstract void DoorHasGone(TreasureSceneItem isle);

    /// <summary>Whoever has too little oil is helped to more, if there is any today.</summary>
    protected static bool HasOil(int needed)
    {
        if (Player.Energy >= needed) return true;
        UITipsMgr.Instance.OfferOil(needed);
        return false;
    }

    /// <summary>Tells of a new door, once, and after whatever the last cave has brought.</summary>
    protected void TellOfDoor(TreasureSceneItem? isle)
    {
        if (isle is { IsOpenMyst: true }) Run(Tell(isle));
    }
    IEnumerator Tell(TreasureSceneItem isle)
    {
        yield return GainsSeen();
        if (!isle.IsOpenMyst) yield break;
        isle.IsOpenMyst = false;
        Door.Show(PageBody!);
    }
    protected IEnumerator GainsSeen()
    {
        const float gainsCome = 0.3f;
        yield return Wait.Seconds(gainsCome);
        yield return OnTop();
    }
}

/// <summary>A door stands where none was.</summary>
[Template("ui/treasure:TreasureBossUIPage")]
sealed class OddDoorPart(UIBasePage page) : UIBasePanel(page)
{
    [Click("BtnBack")] void OnClickBack() => Hide();
}

/// <summary>All caves have been seen.</summary>
[Template("ui/treasure:TreasureFinishUIPage")]
sealed class WayBackPart(UIBasePage page, Action leave) : UIBasePanel(page)
{
    const int tollard = 9021;

    protected override void Fill() => PlayerActorExtend.LoadHeroShowByID(tollard, Page.PageID, model =>
    {
        if (Page.IsDisposed || Body?.Find("Tollard")?.Get<LivePortrait>() is not { } portrait) model?.Destroy();
        else if (model is not null) portrait.Show(model, "Showidle", 0, before: 0);
    });

    [Click("Btn")] void OnClick() => leave();
}
