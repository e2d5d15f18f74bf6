namespace Velmora.Game;

/// <summary>A gem: owned, worn by somebody else's hero, or only shown. A hero wears one.</summary>
[Scripted]
public sealed partial class GemItem : VirtualItem, IComparable<GemItem>
{
    public const int CommonQuality = 3, MiddleQuality = 4, MaxQuality = 5;
    const int usualMaxLevel = 8, main = 1, fight = 2;

    int level, wearer;
    bool? relation;

    public GemItem(int ItemID, int level, long GemID) : base(ItemID)
    {
        (Type, Count, this.level, this.GemID) = ((int)EItemType.GEM, 1, level, GemID);
        Configure();
    }

    public GemItem(GemRecord record) : base(record.Item)
    {
        (Count, GemID) = (1, record.Number);
        Read(record);
    }

    /// <summary>Brings it up to date. Whoever wears it goes on doing so.</summary>
    internal void Read(GemRecord record)
    {
        (level, BlessMainAttr, BlessFightAttr, BlessCount) = (record.Level, record.Main, record.Fight, record.Blessings);
        Configure();
    }

    static LocalPlayerInfoData? Player => GameMgr.Instance?.LocalPlayerInfo;
    internal GemProgress Progress => new(DataTableMgr.Instance, ID, level, BlessCount);

    /// <summary>The server's number for this gem; 0 when it is only shown.</summary>
    public long GemID { get; }
    public int MaxLevel { get; private set; } = usualMaxLevel;
    public int GemQuality { get; private set; }
    public string EffectName { get; private set; } = "";
    /// <summary>Won and not looked at yet.</summary>
    public bool IsNew { get; set; }
    public override string Name { get => level < 1 ? base.Name : $"{base.Name}+{level}"; set => base.Name = value; }
    string largeIcon = "";
    public string LargeIconName => largeIcon.Length > 0 ? largeIcon : IconName + "-a";

    /// <summary>"+3", or nothing while it sleeps.</summary>
    public string Plus => Level > 0 ? $"+{Level}" : "";
    public int Level
    {
        get => level;
        set
        {
            level = value;
            Configure();
            if (GemID != 0) Player?.GemMgr.ResetSorted();
        }
    }

    /// <summary>The hero who wears it; 0 for none.</summary>
    public int WearFellow
    {
        get => wearer;
        set
        {
            if (wearer == value) return;
            wearer = value;
            // Some of its gifts are meant for certain heroes.
            Configure();
            if (GemID != 0) Player?.GemMgr.ResetGemItemsSort();
        }
    }
    public bool Equiped => wearer != 0;

    /// <summary>Somebody in the line-up has a bond with it.</summary>
    public bool IsRelationGem => relation ??= (Player?.FightTeamData is { } teams
        ? teams.CurrentActiveTeamPrefab ?? teams.FightTeamPrefabs.FirstOrDefault() : null)?.IsContainsRelationID(ID) ?? false;
    public void ResetRelationGem() => relation = null;

    /// <summary>How it is, or will be, at another level; only to be shown.</summary>
    internal GemItem At(int level)
    {
        var other = new GemItem(ID, level, 0) { WearFellow = wearer };
        other.InitGem(BlessMainAttr, BlessFightAttr);
        return other;
    }

    /// <summary>Takes looks and attributes of its level from the tables. What a level has lost is gone.</summary>
    void Configure()
    {
        ClearAttributes();
        if (DataTableMgr.Instance.GetTreasureAttrFellowTable(ID)?.data is { } steps)
        {
            MaxLevel = steps.Count - 1;
            var gifts = steps[level] ?? [];
            (MainAttrType, FightAttrType) = (Progress.Attribute(main), Progress.Attribute(fight));
            foreach (var gift in gifts) Apply(gift);
            if (gifts is [var first, ..]) EffectName = first.EffectName ?? "";
        }
        if (DataTableMgr.Instance.GetRoleTreasureTable(ID)?.data[level] is { } row)
            (GemQuality, IconName, largeIcon) = (row.Quality, row.Icon ?? "", row.BigIcon ?? "");
        if (GemID != 0) Player?.FightPowerDirty = true;
    }

    /// <summary>Levels that open a further attribute, and what they say of it.</summary>
    public List<int> ExtraAttrStar =>
        [.. (Levels ?? []).Where(step => !string.IsNullOrEmpty(step.Value.Description)).Select(step => step.Key).Order()];
    public string GetExtraAttrDes(int star) => Levels?[star]?.Description ?? "";
    Keyed<RoleTreasureTable.stRoleTreasureParam>? Levels => DataTableMgr.Instance.GetRoleTreasureTable(ID)?.data;

    /// <summary>The parts that make one.</summary>
    public List<int> Fragment => [.. DataTableMgr.Instance.GetTreasureFragmentArrayTable(ID)?.Fragments ?? []];

    public static int GetGemQuality(int id, int level) => new GemProgress(DataTableMgr.Instance, id, level).Quality;

    /// <summary>Those that are worn come first, then the higher level.</summary>
    public int CompareTo(GemItem? other) => other is null ? -1 : Equiped != other.Equiped ? Equiped ? -1 : 1 : other.level - level;
}

/// <summary>A part of a gem. Six different ones make a whole.</summary>
[Scripted]
public sealed partial class FragmentItem : VirtualItem
{
    public const int Places = 6;

    public FragmentItem(int id) : base(id)
    {
        (ID, Type, Count) = (id, (int)EItemType.GEM_FRAGMENT, 1);
        if (DataTableMgr.Instance.GetTreasureFragmentTable(id) is { } row)
            (GemID, Pos) = (row.ItemID, Math.Clamp(row.Position, 1, Places));
    }

    /// <summary>The item that it is a part of.</summary>
    public int GemID { get; }
    public int Pos { get; } = 1;
}
