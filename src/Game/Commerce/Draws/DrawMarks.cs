namespace Velmora.Game;

/// <summary>Somebody at the tavern is buying.</summary>
static class DrawMarks
{
    static LocalPlayerInfoData Player => GameMgr.Player;
    static bool IsOpen => Player.FunctionOpen.CheckFunction(FunctionID.Tavern);

    [Mark(EID_DRAWCARD_GOLD)] internal static bool Gold() => IsOpen && Player.Lottery.IsGoldFree;
    [Mark(EID_DRAWCARD_DIAMOND)] internal static bool Diamond() => IsOpen && Player.Lottery.IsDiamondFree;

    [Mark(ERD_MAIN_CITY_BUILDING_PUB), Mark(EID_MAINSCREEN_DRAWCARD)]
    internal static bool Tavern() => IsOpen && (RedPointMgr.Lit(EID_DRAWCARD_GOLD) || RedPointMgr.Lit(EID_DRAWCARD_DIAMOND));

    [Mark(EID_MAINSCREEN_MYSTERYPUB)] internal static bool Activity() => Player.ActivityLottery.CanStart()
        && Player.ActivityLottery.FreeDiamondCount > 0;
    [Mark(EID_MAINSCREEN_EQUIPPUB)] internal static bool Equipment() => Player.EquipLottery.CanStart()
        && Player.EquipLottery.FreeDiamondCount > 0;
}
