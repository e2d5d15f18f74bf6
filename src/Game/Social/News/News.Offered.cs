namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class BroadMessageMgr
{
    public void DeleteHeadMessage() => Take(mList);
}
