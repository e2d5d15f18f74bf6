namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class LotteryData
{
    public int GoldFavourableExp => gold.TotalFavourableExp;
    public int PhotoFavourableExp => photo.TotalFavourableExp;
    public bool IsShowFree() => Player.FunctionOpen.CheckFunction(FunctionID.Tavern) && (IsGoldFree || IsDiamondFree);
}
