using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the heroes.</summary>
static class HeroStops
{
    const int place = 2400;

    [Stop(place, "heroes")] internal static IEnumerator List() =>
        Hand.FromHarbour("Dock/GrpButton/BtnHeroes", "NewFellowUIPage/GrpChangeFrame");
    [Stop(place + 1, "hero")] internal static IEnumerator Hero() =>
        Hand.Follow(2.5f, "ScrollRectContent/VerticalContent/actor9001/GrpFellow", "NewFellowDetailUIPage/GrpRight/CultivatePart");

    [Stop(place + 2, "tale")]
    internal static IEnumerator Tale()
    {
        for (var i = 0; i < 5; i++)
        {
            yield return Hand.Tap("CultivatePart/GrpUp/GrpPotion/GrpPotionKind1");
            yield return Wait.Seconds(0.3f);
        }
    }

    [Stop(place + 3, "quality")]
    internal static IEnumerator Quality()
    {
        yield return Wait.Seconds(2);
        Hand.IsLost |= GameMgr.Player.FellowInventory.GetFellow(9001) is not { CanQualityUp: true };
        yield return Hand.Tap("CultivatePart/GrpDown/NoMax/BtnGo");
        yield return Hand.See("QualityUpUIPage/ImgFrame");
        yield return Wait.Seconds(0.7f);
    }

    /// <summary>The next tab of his sheet, also for a captain whose hero has nothing left to rise by.</summary>
    static IEnumerator Turn(string news, string tab, string part)
    {
        if (Hand.IsLost) { yield return List(); yield return Hero(); }
        else yield return Hand.Tap(news);
        yield return Hand.Follow(1, "TabAll/" + tab, part);
    }

    [Stop(place + 4, "stars")] internal static IEnumerator Stars() => Turn("QualityUpUIPage/BtnClose", "Tab1", "GrpRight/StarUpPart");
    [Stop(place + 5, "new-star")]
    internal static IEnumerator NewStar()
    {
        Hand.IsLost |= GameMgr.Player.FellowInventory.GetFellow(9001)?.CanStarUp(false) is not true;
        return Hand.Follow(1, "StarUpPart/BtnGo", "StarUpUIPage/ImgFrame");
    }

    [Stop(place + 6, "skills")]
    internal static IEnumerator Skills()
    {
        yield return Turn("StarUpUIPage/BtnClose", "Tab2", "GrpRight/SkillPart");
        yield return Hand.Press(0.8f, "SkillPart/ImgFrameRight/GrpSkill/LblNoMax/BtnGo");
    }

    [Stop(place + 7, "potential")]
    internal static IEnumerator Potential()
    {
        yield return Hand.Tap("TabAll/Tab3");
        yield return Hand.See("GrpRight/PotentialPart");
        for (var i = 0; i < 6; i++)
        {
            yield return Hand.Tap("PotentialPart/GrpStimulate/BtnStimulate");
            yield return Wait.Seconds(0.2f);
        }
        yield return Wait.Seconds(2);
        // She has listened for weeks.
        var heard = GameMgr.Player.FellowInventory.GetFellow(9001)!.PotentialData!;
        for (var kind = PlayerActor.Attr_Life; kind <= PlayerActor.Attr_MagicDefense; kind++)
            heard.SetAttr(kind, heard.GetMaxAttr(kind) * (3 + kind * 4 % 7) / 10);
        yield return Hand.Press(3.5f, "TabAll/Tab2", "TabAll/Tab3");
    }

    [Stop(place + 8, "recruit")]
    internal static IEnumerator Recruit()
    {
        yield return Hand.Follow(1, "UIFellowAttrPage/NewFellowDetailUIPage/TopMenu/BtnBack", "ScrollRectContent/VerticalContent");
        Hand.IsLost |= Hand.Find("BtnJoin") is null;
        yield return Hand.Follow("BtnJoin", "GetHeroScrollUIPage/ImgFrame");
    }
    [Stop(place + 9, "new-hero")] internal static IEnumerator NewHero() =>
        Hand.Follow(3.5f, "GetHeroUIPage/HeroPanel");
    [Stop(place + 11, "heroes-again")] internal static IEnumerator ListAgain() => Hand.Press(1.5f, "GetHeroUIPage/HeroPanel");

    [Stop(place + 12, "everybody-listens")]
    internal static IEnumerator Listeners()
    {
        if (Hand.IsLost) yield return List();
        UIManager.Instance.OpenOverlapPage(PAGE_ID_FELLOWEXPPAGE, new() { ["itemId"] = 200 });
        yield return Hand.Tap("FellowEXPUIPage/Image/GrpChangeFrame/Mask/List/Hero1");
        yield return Wait.Seconds(1.5f);
    }
}
