namespace Velmora.Game;

/// <summary>The Back Room, where a guest waits.</summary>
[Scripted]
public sealed class ActivityLotteryData : RoomLotteryData
{
    protected override IEnumerable<LotteryRound> Rounds => Tables.Rows<ActivityLotteryTable>();
    protected override int Mark => EID_MAINSCREEN_MYSTERYPUB;

    /// <summary>Who waits there.</summary>
    public List<PlayerActor> HotFellows => Heroes(Room?.Featured ?? []);
    /// <summary>Whom that favour lets the player choose from.</summary>
    public List<PlayerActor> GetPlayerActorListByFavourable(int currentFavourable) => Heroes(Choices(currentFavourable));

    static List<PlayerActor> Heroes(ItemData[] of) => [.. of.DistinctBy(one => one.ID).Select(one => (EItemType)one.Type switch
    {
        EItemType.FELLOW => PlayerActor.CreatePlayerActor(one.ID),
        EItemType.SOUL => PlayerActor.CreatePlayerActor(one.ID - PlayerActorUtil.SoulOffset),
        _ => null,
    }).OfType<PlayerActor>()];
}
