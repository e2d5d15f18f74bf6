namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class FunctionOpenData
{
    /// <summary>For functions that scripts add. One that is known stays.</summary>
    public void AddFunctionItem(int id, FunctionItem item)
    {
        AllData.TryAdd(id, item);
        item.UnLocked();
    }

    public string FunctionUnLockDes(int id) => Item(id).UnLockDes();
}
