namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class ExpResourceSceneData
{
    public void RequestGetExpResourceRestCount() => RequestRestCount();
    public void RequestExpResourceEnterBattle() => RequestEnterBattle();
    public void RequestExpResourceEndDungeon(bool won) => RequestEndDungeon(won);
}

partial class GoldClashSceneData
{
    public void RequestGetGoldClashRestCount() => RequestRestCount();
    public void RequestGoldClashEnterBattle() => RequestEnterBattle();
    public void RequestGoldClashEndDungeon(bool won) => RequestEndDungeon(won);
}

partial class GoldResourceSceneData
{
    public void RequestGetGoldResourceRestCount() => RequestRestCount();
    public void RequestGoldResourceEnterBattle() => RequestEnterBattle();
    public void RequestGoldResourceEndDungeon(bool won) => RequestEndDungeon(won);
}

partial class MagicClashSceneData
{
    public void RequestGetMagicClashRestCount() => RequestRestCount();
    public void RequestMagicClashEnterBattle() => RequestEnterBattle();
    public void RequestMagicClashEndDungeon(bool won) => RequestEndDungeon(won);
}
