namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class ExpeditionSceneItem
{
    public int TypeID => typeID;
}
