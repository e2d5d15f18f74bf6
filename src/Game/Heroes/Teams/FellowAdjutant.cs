using Bonuses = System.Collections.Generic.Dictionary<int, Velmora.Game.AttributeStruct>;

namespace Velmora.Game;

/// <summary>
/// The cabins of a hero in the line-up, in which other heroes serve as his adjutants, and the two ladders that the weakest cabin climbs:
/// one by the levels of the cabins, one by the stars of the adjutants.
/// </summary>
[Scripted]
public sealed partial class FellowAdjutant : IDisposable
{
    public const int ATTRIBUTE_TYPE_VALUE = 0, ATTRIBUTE_TYPE_PROPORTION = 1, MASTER_TYPE_TRAIN = 1, MASTER_TYPE_STAR = 2;

    readonly PlayerActor fellow;
    readonly Gate gate = new(opensOnLoss: true);

    public FellowAdjutant(PlayerActor fellow)
    {
        this.fellow = fellow;
        ConfigData();
    }

    public void ConfigData()
    {
        CurAdjutantCabinItems = null;
        Furnish();
        TrainMasterList = Rungs(MASTER_TYPE_TRAIN, EnumInfo.PlayerActorAdjutantInfo.MaxTrainMasterLevel);
        StarMasterList = Rungs(MASTER_TYPE_STAR, EnumInfo.PlayerActorAdjutantInfo.MaxStarMasterLevel);
    }
    static AdjutantMaster[] Rungs(int type, int count) => [.. Enumerable.Range(1, count).Select(level => new AdjutantMaster(type, level))];

    /// <summary>Cabins belong to a place in the line-up, so they are exchanged as a whole.</summary>
    public AdjutantCabinItem?[]? CurAdjutantCabinItems { get; set; }
    IEnumerable<AdjutantCabinItem> Cabins => (CurAdjutantCabinItems ?? []).OfType<AdjutantCabinItem>();
    public AdjutantCabinItem? GetCabinByID(int id) => Cabins.FirstOrDefault(cabin => cabin.CabinID == id);

    static AdjutantCabinItem?[] NoCabins => new AdjutantCabinItem?[EnumInfo.PlayerActorAdjutantInfo.MaxCabinItemCount];

    // New cabins where none are.
    void Furnish()
    {
        var (rooms, rows) = (CurAdjutantCabinItems ?? [], DataTableMgr.Instance.GetTableByName("adjutant_cabin"));
        CurAdjutantCabinItems = rows is null ? NoCabins
            : [.. rows.Keys.Select((id, i) => rooms.ElementAtOrDefault(i) ?? new AdjutantCabinItem(fellow, id, 1))];
    }

    internal AdjutantCabinItem?[]? MoveOut()
    {
        var cabins = CurAdjutantCabinItems;
        CurAdjutantCabinItems = NoCabins;
        Settle();
        return cabins;
    }

    /// <param name="cabins">Null when the place brings none.</param>
    internal void MoveIn(AdjutantCabinItem?[]? cabins)
    {
        CurAdjutantCabinItems = cabins ?? CurAdjutantCabinItems;
        Furnish();
        foreach (var cabin in Cabins)
        {
            cabin.MainFellow = fellow;
            // Nobody serves himself.
            if (cabin.AdjutantFellow == fellow) cabin.AdjutantFellow = null;
        }
        // Whoever takes a place over has not climbed.
        Settle();
    }

    public AdjutantMaster[] TrainMasterList { get; private set; } = [];
    public AdjutantMaster[] StarMasterList { get; private set; } = [];
    public int CurrentTrainMasterLevel { get; private set; }
    public int CurrentStarMasterLevel { get; private set; }
    /// <summary>Before the last change; pages show a rise by it.</summary>
    public int BeforeTrainMasterLevel { get; set; }
    public int BeforeStarMasterLevel { get; set; }
    /// <summary>What the ladders were last measured by, 0 for every cabin that lacks it.</summary>
    public int[] MTempCabinLevel { get; private set; } = [];
    public int[] MTempAdjutantStar { get; private set; } = [];

    public void SetTrainMasterLevel()
    {
        MTempCabinLevel = [.. (CurAdjutantCabinItems ?? []).Select(cabin => cabin?.Level ?? 0)];
        (BeforeTrainMasterLevel, CurrentTrainMasterLevel) = (CurrentTrainMasterLevel, Climb(TrainMasterList, MTempCabinLevel));
    }
    public void SetStarMasterLevel()
    {
        MTempAdjutantStar = [.. (CurAdjutantCabinItems ?? []).Select(cabin => cabin?.AdjutantFellow?.Star ?? 0)];
        (BeforeStarMasterLevel, CurrentStarMasterLevel) = (CurrentStarMasterLevel, Climb(StarMasterList, MTempAdjutantStar));
    }
    static int Climb(AdjutantMaster[] ladder, int[] cabins)
    {
        var weakest = cabins.DefaultIfEmpty().Min();
        foreach (var rung in ladder) rung.IsActivate = weakest >= rung.ConditionNum;
        return ladder.Count(rung => rung.IsActivate);
    }

    internal void SetMasterLevels()
    {
        SetStarMasterLevel();
        SetTrainMasterLevel();
    }
    /// <summary>What the server has told is no rise.</summary>
    internal void Settle()
    {
        SetMasterLevels();
        (BeforeStarMasterLevel, BeforeTrainMasterLevel) = (CurrentStarMasterLevel, CurrentTrainMasterLevel);
    }

    IEnumerable<AttributeStruct> Climbed(int attribute, int model) => TrainMasterList.Concat(StarMasterList)
        .Where(rung => rung.IsActivate && rung.CurrentAttribute.AttributeType == attribute
            && rung.CurrentAttribute.AttributeModel == model).Select(rung => rung.CurrentAttribute);

    public float GetAttributeAddValue(int attrType)
    {
        var sum = 0f;
        foreach (var cabin in Cabins) sum += cabin.GetAddAttribute(attrType);
        foreach (var bonus in Climbed(attrType, ATTRIBUTE_TYPE_VALUE)) sum += bonus.AttributeValue;
        return EquipAttributeDate.IsPercent(attrType) ? sum / EquipAttributeDate.Factor : sum;
    }
    public float GetAttributeAddProportion(int attrType) =>
        Climbed(attrType, ATTRIBUTE_TYPE_PROPORTION).Sum(bonus => bonus.AttributeValue) / 10000f;

    // What a ladder adds up to at each of its levels.
    static readonly FromTables<Keyed<Bonuses>?> train = new(tables => Sum(tables, MASTER_TYPE_TRAIN)),
        star = new(tables => Sum(tables, MASTER_TYPE_STAR));
    public static Keyed<Bonuses>? TrainMasterAtt => train.Value;
    public static Keyed<Bonuses>? StarMasterAtt => star.Value;

    static Keyed<Bonuses>? Sum(DataTableMgr tables, int type)
    {
        if (tables.GetAdjutantCabinMasterTable(type) is not { } ladder) return null;
        var levels = new Keyed<Bonuses>();
        foreach (var (level, rung) in ladder.data)
        {
            if (rung.Attr is not { Length: > 0 }) continue;
            var sum = new Bonuses(levels[level - 1] ?? []);
            foreach (var bonus in rung.Attr.Select(entry => AttributeStruct.Read([entry])).OfType<AttributeStruct>())
                sum[bonus.AttributeType] =
                    bonus with { AttributeValue = sum.GetValueOrDefault(bonus.AttributeType).AttributeValue + bonus.AttributeValue };
            levels.Add(level, sum);
        }
        return levels;
    }

    /// <summary>Appoints an adjutant, or dismisses one. 0 is "sent".</summary>
    /// <param name="team_id">The line-up,</param>
    /// <param name="index">the place of this hero in it,</param>
    /// <param name="position">and the cabin, all counted from 0.</param>
    public int RequestEditCabin(int team_id, int index, int position, int fellow_id, int pre_fellow_id) =>
        gate.Send("edit_fellow_adjutant_cabin", [team_id, index, position, fellow_id, pre_fellow_id], _ =>
        {
            GameMgr.Player.FightPowerDirty = true;
            CurAdjutantCabinItems?.ElementAtOrDefault(position)?.SwitchAdjutant(fellow_id);
        }, ended: code => EventMgr.Raise(EID_ADJUTANT_FELLOW_CHANGE, new object[] { code, fellow_id, pre_fellow_id }));

    public void Dispose() => CurAdjutantCabinItems = null;
}
