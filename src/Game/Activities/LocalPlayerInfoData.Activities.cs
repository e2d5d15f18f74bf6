namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(3, Eager = true)] public partial SignInMgr SignIn { get; }
    [Owned(26)] public partial SnatchData SnatchMgr { get; }
    [Owned(42, Relogin.SameRole)] public partial TowerManager TowerMgr { get; }
    [Owned(30)] public partial SevenDaysActivityData SevenDaysData { get; }
    [Owned(28)] public partial ThirdWeekActivityData ThirdWeekActivityData { get; }
    [Owned(29)] public partial FourthWeekActivityData FourthWeekActivityData { get; }
    [Owned(33)] public partial ExploreData Explore { get; }
    [Owned(31)] public partial ExpeditionData ExpeditionMgr { get; }
    [Owned(32)] public partial CrossServiceResourceData CrossServiceResourceMgr { get; }
}
