using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the heroes.</summary>
static class HeroStops
{
    const int place = 2400;

    [Stop(place, "heroes")]
    internal static IEnumerator List()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("Dock/GrpButton/BtnHeroes");
        yield return Hand.See("NewFellowUIPage/GrpChangeFrame");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 1, "hero")]
    internal static IEnumerator Hero()
    {
        yield return Hand.Tap("ScrollRectContent/VerticalContent/actor9001/GrpFellow");
        yield return Hand.See("NewFellowDetailUIPage/GrpRight/CultivatePart");
        yield return Wait.Seconds(2.5f);
    }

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
        yield return Hand.Tap("CultivatePart/GrpDown/NoMax/BtnGo");
        yield return Hand.See("QualityUpUIPage/ImgFrame");
        yield return Wait.Seconds(0.7f);
    }

    [Stop(place + 4, "stars")]
    internal static IEnumerator Stars()
    {
        yield return Hand.Tap("QualityUpUIPage/BtnClose");
        yield return Hand.Tap("TabAll/Tab1");
        yield return Hand.See("GrpRight/StarUpPart");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 5, "new-star")]
    internal static IEnumerator NewStar()
    {
        yield return Hand.Tap("StarUpPart/BtnGo");
        yield return Hand.See("StarUpUIPage/ImgFrame");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 6, "skills")]
    internal static IEnumerator Skills()
    {
        yield return Hand.Tap("StarUpUIPage/BtnClose");
        yield return Hand.Tap("TabAll/Tab2");
        yield return Hand.See("GrpRight/SkillPart");
        yield return Hand.Tap("SkillPart/ImgFrameRight/GrpSkill/LblNoMax/BtnGo");
        yield return Wait.Seconds(0.8f);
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
    }

    [Stop(place + 8, "recruit")]
    internal static IEnumerator Recruit()
    {
        yield return Hand.Tap("UIFellowAttrPage/NewFellowDetailUIPage/TopMenu/BtnBack");
        yield return Hand.Tap("ScrollRectContent/VerticalContent/actorN9024/BtnJoin");
        yield return Hand.See("GetHeroScrollUIPage/ImgFrame");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 9, "new-hero")]
    internal static IEnumerator NewHero()
    {
        yield return Hand.Tap("GetHeroScrollUIPage/BtnBack");
        yield return Hand.See("GetHeroUIPage/HeroPanel");
        yield return Wait.Seconds(3.5f);
    }

    [Stop(place + 10, "heroes-again")]
    internal static IEnumerator ListAgain()
    {
        yield return Hand.Tap("GetHeroUIPage/HeroPanel");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 11, "everybody-listens")]
    internal static IEnumerator Listeners()
    {
        UIManager.Instance.OpenOverlapPage(PAGE_ID_FELLOWEXPPAGE, new() { ["itemId"] = 200 });
        yield return Hand.Tap("FellowEXPUIPage/Image/GrpChangeFrame/Mask/List/Hero1");
        yield return Wait.Seconds(1.5f);
    }
}
