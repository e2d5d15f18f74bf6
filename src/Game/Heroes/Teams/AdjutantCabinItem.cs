namespace Velmora.Game;

/// <summary>A cabin. The hero who serves in it strengthens the one to whom it belongs.</summary>
[Scripted]
public sealed class AdjutantCabinItem : IDisposable
{
    const int currency = (int)EItemType.BASE;

    readonly Gate gate = new(opensOnLoss: true);
    int level;

    public AdjutantCabinItem(PlayerActor? mainFellow, int cabinID, int level)
    {
        (MainFellow, CabinID, this.level) = (mainFellow, cabinID, level);
        ConfigData();
    }

    public int CabinID { get; }
    public PlayerActor? MainFellow { get; set; }
    public int MaxLevel { get; private set; }

    // Of this level.
    public string Name { get; private set; } = "";
    public string LevelName { get; private set; } = "";
    public string FrameName { get; private set; } = "";
    public int Quailty { get; private set; }
    public AttributeStruct CurrentAttribute { get; set; }

    // Of the next one. At the highest level they say nothing.
    public AttributeStruct NextAttribute { get; set; }
    /// <summary>The level that the player needs for it.</summary>
    public int NextNeedLevel { get; private set; }
    /// <summary>The cabin changes its quality with it.</summary>
    public bool IsEvolution { get; private set; }
    public ItemData? NeedMoney { get; private set; }
    public List<ItemData> NeedMaterial { get; private set; } = [];

    public void ConfigData()
    {
        if (DataTableMgr.Instance.GetAdjutantCabinTable(CabinID)?.data is not { } levels) return;
        MaxLevel = levels.Count;
        if (levels[level] is { } now)
        {
            (Name, LevelName, FrameName, Quailty) = (now.Name ?? "", now.LevelName ?? "", now.FrameName ?? "", now.Quality);
            CurrentAttribute = AttributeStruct.Read(now.Attr) ?? CurrentAttribute;
        }
        if (levels[level + 1] is not { } next) return;
        NeedMoney = next.LvUpCost.FirstOrDefault(cost => cost.Type == currency);
        NeedMaterial = [.. next.LvUpCost.Where(cost => cost != NeedMoney)];
        (NextNeedLevel, IsEvolution) = (next.OpenLevel, next.Quality != Quailty);
        NextAttribute = AttributeStruct.Read(next.Attr) ?? NextAttribute;
    }

    public int Level
    {
        get => level;
        set
        {
            if (value == level) return;
            level = value;
            ConfigData();
            MainFellow?.AdjutantData?.SetTrainMasterLevel();
        }
    }

    public int AdjutantFellowID => AdjutantFellow?.ID ?? 0;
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

    /// <summary>Whoever serves here has nothing to do any more.</summary>
    internal void Free()
    {
        if (AdjutantFellow is { } hero) (hero.FellowState, hero.Cabin) = (HeroPlayerActor.FELLOW_STATE_FREE, null);
        AdjutantFellow = null;
    }

    /// <summary>He is needed elsewhere.</summary>
    internal void Release(PlayerActor hero)
    {
        hero.Cabin = null;
        if (AdjutantFellow == hero) AdjutantFellow = null;
        MainFellow?.AdjutantData?.SetMasterLevels();
        MainFellow?.DataDirty = true;
    }

    /// <summary>Somebody comes in, nobody for 0. If he has served in another cabin, the two change places.</summary>
    public void SwitchAdjutant(int newFellowID)
    {
        var (comes, leaves) = (GameMgr.Player.FellowInventory.GetFellow(newFellowID), AdjutantFellow);
        if (comes is { FellowState: HeroPlayerActor.FELLOW_STATE_IN_TEAM }) return;
        if (comes is null || comes != leaves)
        {
            var other = comes?.Cabin;
            Free();
            AdjutantFellow = comes;
            if (other is not null)
            {
                other.AdjutantFellow = leaves;
                other.MainFellow?.AdjutantData?.SetMasterLevels();
            }
        }
        MainFellow?.AdjutantData?.SetMasterLevels();
    }

    // What it adds. A share is one of the adjutant's own strength.
    float Share(PlayerActor? adjutant) =>
        (adjutant?.GetOwnAttr(CurrentAttribute.AttributeType) ?? 0) * CurrentAttribute.AttributeValue / 10000;

    public float GetAddAttribute(int attrType) => AdjutantFellow is null || attrType != CurrentAttribute.AttributeType ? 0
        : CurrentAttribute.AttributeModel == FellowAdjutant.ATTRIBUTE_TYPE_PROPORTION ? Share(AdjutantFellow)
        : CurrentAttribute.AttributeValue;

    public string GetAddAttributeDes() => $"{CurrentAttribute.Name} +{GetAddAttributeCount(AdjutantFellow)}";
    /// <summary>As it would be with this adjutant.</summary>
    public string GetAddAttributeDes(PlayerActor actor) => $"{CurrentAttribute.Name} +{GetAddAttributeCount(actor)}";
    public int GetAddAttributeCount(PlayerActor? actor) =>
        CurrentAttribute.AttributeModel == FellowAdjutant.ATTRIBUTE_TYPE_PROPORTION ? (int)Share(actor) : CurrentAttribute.AttributeValue;

    /// <summary>Places are counted as in <see cref="FellowAdjutant.RequestEditCabin"/>. 0 is "sent".</summary>
    public int RequestLevelUp(int team_id, int index, int position) =>
        gate.Send<ProtoAdjutantLevelUp>("edit_fellow_adjutant_cabin_level", [team_id, index, position], reply =>
    {
        GameMgr.Player.FightPowerDirty = true;
        Level = reply.level;
        Intake.Apply(reply.items);
    }, done: EID_ADJUTANT_CABIN_LEVEL_UP);

    public void Dispose() => (NeedMaterial, NeedMoney) = ([], null);
}
