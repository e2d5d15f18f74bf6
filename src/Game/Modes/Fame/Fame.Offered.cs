namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class FameList<T>
{
    public bool requesting => gate.Busy;
}
