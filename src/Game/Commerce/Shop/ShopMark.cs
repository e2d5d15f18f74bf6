namespace Velmora.Game;

/// <summary>What something for sale would be to the line-up.</summary>
/// <param name="Names">Whom or what it serves.</param>
public readonly record struct ShopMark(int Type, string Names)
{
    /// <summary>Made for a hero, the rest of a set, bonds of two classes, more of a hero.</summary>
    public const int TypeExclusive = 1, TypeGroup = 2, TypeRelation_A = 3, TypeRelation_S = 4, TypeTeam = 5;
    const int nothing = 0, rare = 5, mostOfSet = 3;

    public static ShopMark Of(VirtualItem good, IReadOnlyList<PlayerActor> team) => (EItemType)good.Type switch
    {
        EItemType.EQUIP => Piece(good.ID, team),
        EItemType.EQUIP_CONBINE_SCROLL => Piece(DataTableMgr.Instance.GetEquipCombineNewTable(good.ID)?.CombineTargetID ?? 0, team),
        EItemType.SOUL when Bond(team, bond => bond.RelationItemID + PlayerActorUtil.SoulOffset == good.ID
            && !bond.IsActivated) is { Type: not nothing } bond => bond,
        EItemType.SOUL when team.FirstOrDefault(hero => hero.ID + PlayerActorUtil.SoulOffset == good.ID) is { } hero =>
            new(TypeTeam, hero.Name),
        EItemType.GEM => Bond(team, bond => bond.RelationItemID == good.ID),
        _ => default,
    };

    /// <summary>The first hero who has a use for it decides.</summary>
    static ShopMark Piece(int id, IReadOnlyList<PlayerActor> team)
    {
        if (DataTableMgr.Instance.GetEquipTable(id) is null) return default;
        var piece = new EquipItemNew(id, 1);
        foreach (var hero in team)
        {
            if (hero.ID == piece.ExclusiveFellowID) return new(TypeExclusive, hero.Name);
            if (piece.GroupID != 0 && hero.EquipmentNew?.GroupNum[piece.GroupID] is { } worn
                && (worn > mostOfSet || worn > 0 && piece.Quality >= rare)
                && DataTableMgr.Instance.GetEquipGroupTable(piece.GroupID) is { } set)
                return new(TypeGroup, set.EquipGroupName ?? "");
        }
        return default;
    }

    /// <summary>All who would have it, and the class of the last one's bond.</summary>
    static ShopMark Bond(IReadOnlyList<PlayerActor> team, Predicate<RelationItem> completes)
    {
        var bonds = team.SelectMany(hero => hero.FellowRelation?.CurRelationItems.FindAll(completes) ?? []).ToArray();
        return bonds.Length == 0 ? default
            : new(Math.Max(TypeRelation_A, bonds[^1].Class + 2), string.Join(", ", bonds.Select(bond => bond.Fellow.Name)));
    }

    /// <summary>The mark that matters most. Bonds of both classes matter equally.</summary>
    internal static (ShopItem Good, ShopMark Mark)? Best(IEnumerable<ShopItem> goods, IReadOnlyList<PlayerActor> team) =>
        goods.Where(good => !good.IsSold).Select(good => (Good: good, Mark: Of(good, team))).Where(entry => entry.Mark.Type != nothing)
            .OrderBy(entry => entry.Mark.Type == TypeRelation_S ? TypeRelation_A : entry.Mark.Type)
            .Cast<(ShopItem, ShopMark)?>().FirstOrDefault();

    /// <summary>What the next steps of the line-up take, less what is there.</summary>
    internal static Dictionary<int, int> Needs(IReadOnlyList<PlayerActor> team)
    {
        var needs = new Dictionary<int, int>();
        foreach (var hero in team)
        {
            foreach (var material in hero.QualityData.Materials) Add(material.ID, material.Count);
            foreach (var material in (hero.EquipmentNew?.CurEquipItem ?? []).OfType<EquipItemNew>()
                .SelectMany(piece => piece.RefineMaterials)) Add(material.ID, material.Count);
            foreach (var material in hero.Gem is { } gem ? GemItem.GetQualityUpMaterial(gem.ID, gem.Level) ?? [] : [])
                Add(material.ID, material.Count);
        }
        foreach (var material in GameMgr.Player.Ship.ActiveShip?.ShipParts.SelectMany(part => part.Price) ?? [])
            Add(material.ID, material.Count);
        return needs;

        void Add(int id, int count) => needs[id] = needs.TryGetValue(id, out var sum) ? sum + count
            : count - GameMgr.Player.GetItemCount(id);
    }

    /// <summary>How many pieces make the next whole thing: null for what comes whole, 0 when there is nothing more to make.</summary>
    internal static int? Pieces(VirtualItem good) => (EItemType)good.Type switch
    {
        EItemType.EQUIP_CONBINE_SCROLL => DataTableMgr.Instance.GetEquipCombineNewTable(good.ID)?.Cnt ?? 0,
        EItemType.SOUL => PlayerActorUtil.GetSoulWanted(good.ID - PlayerActorUtil.SoulOffset),
        EItemType.SHIP_UP_FRAGMENT => PartsOfShip(good),
        _ => null,
    };
    static int PartsOfShip(VirtualItem good) => GameMgr.Player.Ship.GetShipItemByItemID(good.ID - ShipItem.Pieces)?.SoulMax?.Count ?? 0;

    /// <summary>Such as 12/20, red while it is too little.</summary>
    internal static string Progress(VirtualItem good)
    {
        if (Pieces(good) is not { } needed) return "";
        var held = GameMgr.Player.GetItemCount(good.ID, good.Type);
        return needed == 0 ? KeywordsMgr.T("MSG_SHOP_STAR_MAX") : Toned.Part(held, needed);
    }
}
