namespace Velmora.Game;

/// <summary>What brings a ship home.</summary>
[Scripted]
public enum UnLockType { unconditionalType, normalType, consumeType, invalidType }

/// <summary>An item, and how many of it a ship asks for.</summary>
[Scripted]
public readonly record struct ConditionItemParam(int itemType, int itemId, int itemNum);

/// <summary>
/// A ship, the player's own or somebody else's. Her item is the row of the table
/// "ship"; the server has a number of its own for each owned one.
/// </summary>
[Scripted]
public sealed partial class ShipItem : VirtualItem
{
    public const int MaxLevel = 5;
    /// <summary>From a ship to the pieces that she is made of.</summary>
    public const int Pieces = 5000;
    const int value = 2;

    /// <summary>One that has not come home yet.</summary>
    public ShipItem(int id) : base(id) => ConfigShipItem(id);

    /// <summary>An owned one.</summary>
    public ShipItem(int id, int shipID, int level) : base(id)
    {
        (ShipID, this.level, IsUnLock) = (shipID, level, true);
        ConfigShipItem(id);
    }

    public int ShipID { get; }
    int level;
    /// <summary>Shown as stars; 0 for one that is not home.</summary>
    public int ShipLevel { get => level; set { level = value; ConfigShip(); } }
    /// <summary>It is the one that the player sails.</summary>
    public bool IsAction { get; set; }
    public bool IsUnLock { get; }

    public string Grade { get; private set; } = "";
    public string BackGroundDes { get; private set; } = "";
    public string ModelName { get; private set; } = "";
    public int Weight { get; private set; }
    public int Speed { get; private set; }
    /// <summary>What her next star takes of her own timber, and in money; null with the last star.</summary>
    public VirtualItem? SoulMax { get; private set; }
    public VirtualItem? LevelUpNeedMoney { get; private set; }
    public int PartLevelMax { get; private set; }

    public List<ShipPartItem> ShipParts { get; set; } = [];
    public List<ShipSkillData> ShipSkillList { get; set; } = [];
    /// <summary>What each star gives, whether it is reached or not.</summary>
    public List<ShipAttributeData> ShipAttList { get; } = [];

    public List<ConditionParam> UnLockCondition { get; } = [];
    public List<ConditionItemParam> ConditionItems { get; } = [];
    string conditions = "", items = "";
    public UnLockType unLockType => ConditionItems.Count > 0 ? UnLockType.consumeType : UnLockCondition.Count > 0 ? UnLockType.normalType
        : UnLockType.unconditionalType;
    public string UnLockConditon => unLockType switch { UnLockType.consumeType => items, UnLockType.normalType => Counted(), _ => "" };
    /// <summary>"120 stars" are "87/120 stars": nowhere else are those of all chapters counted.</summary>
    string Counted() => UnLockCondition.Aggregate(conditions, (told, wish) =>
        Game.Conditions.Held(wish) is { } held && held < wish.argument
            ? told.Replace($"{wish.argument}", $"{held}/{wish.argument}") : told);
    public bool CanUnLock => CheckUnLockCondition();
    public bool CheckUnLockCondition() => unLockType switch
    {
        UnLockType.consumeType => ConditionItems.TrueForAll(CheckUnLockConditionItems),
        _ => UnLockCondition.TrueForAll(CheckCondition),
    };
    public static bool CheckCondition(ConditionParam param) => UnLockItem.CheckCondition(param);
    public static bool CheckUnLockConditionItems(ConditionItemParam param) =>
        GameMgr.Player.Inventory.GetItemQuantity(param.itemId) >= param.itemNum;

    void ConfigShipItem(int id)
    {
        ID = id;
        if (DataTableMgr.Instance.GetShipTable(id) is { } row)
        {
            (conditions, items) = (row.UnlockRequirementsDesc ?? "", row.UnlockRequiredItemsDesc ?? "");
            (BackGroundDes, Grade) = (row.BackgroundStory ?? "", row.Grade ?? "");
            if (Name.Length == 0) Name = row.InitialName ?? "";
            ShipParts = [.. row.ShipParts.Where(part => part != 0).Select(part => new ShipPartItem(part, 1))];
            UnLockCondition.AddRange(Conditions(row.UnlockRequirements));
            ConditionItems.AddRange(row.UnlockRequiredItems.Select(item => new ConditionItemParam(item.Type, item.ID, item.Count)));
            ShipSkillList = [new(row.ShipSkillFirst, 0) { Type = ShipSkillData.SkillType_Trade }];
        }
        foreach (var (star, gifts) in (DataTableMgr.Instance.GetShipLevelupAttrTable(id)?.data ?? []).OrderBy(entry => entry.Key))
            foreach (var gift in gifts)
                if (gift.SingleAttr is [var attribute, var kind, var amount, ..])
                    ShipAttList.Add(new(id, star, gift.SpecialFellow, attribute, kind, amount, gift.Icon ?? "", gift.PackName ?? ""));
        ConfigShip();
    }

    /// <summary>An entry that names no number is none.</summary>
    internal static IEnumerable<ConditionParam> Conditions(int[][] raw) =>
        raw.Where(entry => entry.Length > 1).Select(entry => new ConditionParam { type = entry[0], argument = entry[1] });

    /// <summary>Everything that her level decides.</summary>
    public void ConfigShip()
    {
        if (DataTableMgr.Instance.GetShipLevelupConsumptionTable(ID)?.data is { } levels)
        {
            // What a level costs stands at the level itself; what it is worth too, and a ship that is not home is shown as a new one.
            var price = levels[level + 1]?.Cost ?? [];
            (SoulMax, LevelUpNeedMoney) = (price.Length > 0 ? Creator(price[0]) : null, price.Length > 1 ? Creator(price[1]) : null);
            if (levels[Math.Max(level, 1)] is { } now)
            {
                (PartLevelMax, ModelName) = (now.ShipPartLevelMax, now.ShipModel ?? "");
                (Weight, Speed) = (now.AttrBaseCarryCapacity.ElementAtOrDefault(value), now.AttrBaseSpeed.ElementAtOrDefault(value));
            }
        }
        foreach (var gift in ShipAttList) gift.IsUnLock = level >= gift.ShipLevel;
        foreach (var skill in ShipSkillList) skill.CheckUnLockCondition();
    }

    /// <summary>Takes [[part, level] …]; a part that is there already is replaced.</summary>
    public void InitShipPart(JsonValue parts) => InitShipPart([.. parts.Elements().Select(part => new[] { part.Int(0), part.Int(1) })]);
    public void InitShipPart(int[][] parts)
    {
        foreach (var part in parts)
        {
            ShipParts.RemoveAll(known => known.ID == part[0]);
            ShipParts.Add(new(part[0], part[1]));
        }
    }
    public ShipPartItem? FindShipPartByID(int ItemID) => ShipParts.Find(part => part.ID == ItemID);

    /// <summary>What she gives altogether: equal gifts are one. Of a ship that is not home it is all that she could give.</summary>
    public List<ShipAttributeData> GetCurrentShipAttribute() => [.. ShipAttList.Where(gift => gift.IsUnLock || !IsUnLock)
        .GroupBy(gift => (gift.FellowType, gift.AttrType, gift.AttrValueType))
        .Select(same => same.First().Worth(same.Sum(gift => gift.AttrValue)))];

    /// <summary>Her model, as the graphic level allows.</summary>
    public string ModelAsset => Form(ModelName);
    internal static string Form(string model) =>
        model + (GameSettings.Instance.GraphicLevel == GameSettings.GraphicLevelLow ? "_unlit" : "_lit");
}
