namespace Velmora.Game;

/// <summary>The cabins of a hero in the line-up, in which other heroes serve as his adjutants.</summary>
[Scripted]
[Awaits("the adjutants")]
public partial class FellowAdjutant : IDisposable
{
    public FellowAdjutant(PlayerActor fellow) =>
        CurAdjutantCabinItems = [.. Enumerable.Range(1, EnumInfo.PlayerActorAdjutantInfo.MaxCabinItemCount).Select(id => new AdjutantCabinItem(id) { MainFellow = fellow })];

    public AdjutantCabinItem?[]? CurAdjutantCabinItems { get; set; }

    public float GetAttributeAddValue(int attrType) => 0;
    public float GetAttributeAddProportion(int attrType) => 0;

    public int CurrentStarMasterLevel => 0;
    public int CurrentTrainMasterLevel => 0;
    public int BeforeStarMasterLevel { get; set; }
    public int BeforeTrainMasterLevel { get; set; }
    public void SetStarMasterLevel() { }
    public void SetTrainMasterLevel() { }

    public void Dispose() => CurAdjutantCabinItems = null;
}

[Scripted]
[Awaits("the adjutants")]
public partial class AdjutantCabinItem(int cabinID)
{
    public int CabinID => cabinID;
    public int Level { get; set; } = 1;
    AdjutantCabinTable.stAdjutantCabinParam? Row => DataTableMgr.Instance.GetAdjutantCabinTable(cabinID)?.data[Level];
    public int Quailty => Row?.Quality ?? 1;
    public string Name => Row?.Name ?? "";
    public string LevelName => Row?.LevelName ?? "";
    public string FrameName => Row?.FrameName ?? "";
    public PlayerActor? MainFellow { get; set; }
    public PlayerActor? AdjutantFellow
    {
        get;
        set
        {
            field = value;
            if (value is null) return;
            value.Cabin = this;
            value.FellowState = HeroPlayerActor.FELLOW_STATE_AS_ADJUTANT;
        }
    }
}
