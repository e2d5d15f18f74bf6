using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the crew book and the bonds.</summary>
static class SheetStops
{
    const int place = 1520;
    static UIManager Pages => UIManager.Instance;
    static PlayerActor Hero => GameMgr.Player.FellowInventory.GetAllFellow()
        .Find(hero => hero.FellowRelation?.CurRelationItems.Exists(bond => bond.IsCanActivated) == true)
        ?? GameMgr.Player.FellowInventory.GetAllFellow()[0];

    [Stop(place, "bonds")] internal static IEnumerator Bonds() => Hand.Alone(PAGE_ID_FELLOW_RELATION, new() { ["ID"] = Hero.ID });

    [Stop(place + 1, "bond-tied")]
    internal static IEnumerator Tie()
    {
        var bonds = Hero.FellowRelation!.CurRelationItems;
        if (bonds.FindIndex(bond => bond is { IsCanActivated: true, IsActivated: false }) is >= 0 and var ready)
        {
            yield return Hand.Tap($"FellowRelationUIPage/ImgFrame/GrpRight/Mask/List/Item{ready}/On");
            yield return Hand.See("RelationOnUIPage/ImgFrame/GrpAnim");
        }
        else yield return Hand.Alone(PAGE_ID_FELLOW_RELATION_ACTIVE,
            new() { ["relationItemID"] = bonds[0].RelationItemID, ["fellowID"] = Hero.ID });
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 2, "bond-grown")]
    internal static IEnumerator Grown()
    {
        yield return Hand.Alone(PAGE_ID_FELLOW_RELATION_STAR_UP_ACTIVE,
            new() { ["relationItemID"] = Hero.FellowRelation!.CurRelationItems.Find(bond => bond.IsActivated)?.RelationItemID ?? 0 });
        yield return Wait.Seconds(1);
    }

    [Stop(place + 3, "own-sheet")] internal static IEnumerator Own() => Hand.Alone(PAGE_ID_FELLOW_INFO, new() { ["fellowID"] = Hero.ID });
    [Stop(place + 4, "somebodys-sheet")] internal static IEnumerator Anybody() =>
        Hand.Alone(PAGE_ID_PUBLIC_FELLOW_INFO, new() { ["ID"] = GameMgr.Player.FellowInventory.GetAllFellowNotHave(0)[5].ID });
    [Stop(place + 5, "in-numbers")] internal static IEnumerator Numbers() =>
        Hand.Press(1, "PublicFellowInfoUIPage/ImgFrame/GrpRight/Mask/List/GrpAttribute/GrpTitle/BtnInfo",
            "PublicFellowInfoUIPage/ImgFrame/Arrow/Right");
    [Stop(place + 6, "mentioned")]
    internal static IEnumerator Mentioned()
    {
        yield return Hand.Alone(PAGE_ID_VIEW_FELLOW, new() { ["FellowId"] = 9021 });
        yield return Hand.Press(1, "ChatFellowUIPage/GrpFrame/GrpDown/GrpSkill/Skill0");
    }
    [Stop(place + 7, "hero-begins-again")]
    internal static IEnumerator Reset()
    {
        yield return Hand.Alone(PAGE_ID_FELLOW_RESET, new() { ["fellowID"] = Hero.ID });
        yield return Hand.Press(1, "FellowFreshUIPage/ImgFrame/GrpChoose/BtnQuality");
    }
    [Stop(place + 8, "grown")] internal static IEnumerator Risen() =>
        Hand.Alone(PID_FELLOW_QUALITY_UP, new() { ["fellowID"] = Hero.ID, ["oldCombatPow"] = Hero.CompareCombatPower * 9 / 10,
            ["opentype"] = UIFellowQualityUpPage.OpenStarUp });
}
