namespace Velmora.Game;

/// <summary>Which functions the player has unlocked.</summary>
[Scripted]
public sealed partial class FunctionOpenData
{
    readonly FromTables<Keyed<FunctionItem>> all = new(tables =>
    {
        var items = new Keyed<FunctionItem>();
        foreach (var row in tables.Rows<FunctionOpenTable>())
        {
            var item = new FunctionItem(row.id);
            // What is open now stays open, whatever becomes of its conditions.
            item.UnLocked();
            items.Add(row.id, item);
        }
        return items;
    });

    /// <summary>In the order of the table.</summary>
    public Keyed<FunctionItem> AllData => all.Value;

    public FunctionItem? GetFunctionItem(int type) => AllData[type];
    // A function that no table knows has no conditions.
    FunctionItem Item(int id) => AllData[id] ?? (unknown[id] ??= new(id));
    readonly Keyed<FunctionItem> unknown = [];

    public bool CheckFunction(int id) => Item(id).UnLocked();
    public bool CheckShopFunction(int type) =>
        CheckFunction(type switch { 3 => FunctionID.Arena, 4 => FunctionID.Guild, 5 => FunctionID.Gem, _ => FunctionID.Shop });
    public string FunctionSpecUnLockDes(int id) => Item(id).UnLockShortDes();
    public string FunctionUnLockDesWithFun(int id) => Item(id).UnLockShortDesWithFun();
    /// <summary>The first function that may be announced.</summary>
    public FunctionItem? TryGetShowTip() => AllData.Values.FirstOrDefault(item => item.NeedShowTip());

    public int GetFunctionID(int type) => FunctionID.OfScenes(type);
}
