using System.Globalization;

namespace Velmora.Game;

// The one form in which a hero travels: into battles, to the server, and to
// other players. It holds what makes him, not what follows from it:
// [id, [level, star, angle, quality, potential, skill levels], equipment, gem, adjutants, badge, bonds]
partial class HeroPlayerActor
{
    static readonly int[] potentialOrder = [Attr_Life, Attr_Attack, Attr_Defense, Attr_MagicAttack, Attr_MagicDefense];

    public override JsonValue ToJson() =>
        JsonValue.List(ID, BaseToJson(), EquipToJson(), GemToJson(), AdjutantToJson(), BadgeToJson(), RelationDataToJson());
    public override JsonValue BaseToJson() => JsonValue.List(Level, Star, Angle, Quality, PotentialToJson(), SkillLevelsToJson());

    public JsonValue PotentialToJson() => PotentialOf(this);
    static JsonValue PotentialOf(PlayerActor hero) =>
        JsonValue.ListOf(potentialOrder.Where(id => hero.PotentialData?.GetAttr(id) > 0)
            .Select(id => JsonValue.List(id, hero.PotentialData!.GetAttr(id))));
    public JsonValue SkillLevelsToJson() => JsonValue.ListOf(SkillInSeq.Select(skill => (JsonValue)(skill?.Level ?? 0)));

    public JsonValue EquipToJson() => JsonValue.ListOf(EquipmentNew.CurEquipItem.OfType<EquipItemNew>().Select(piece => JsonValue.List(
        piece.ID, piece.EquipLevel, piece.EquipRefineCount, piece.BreakthroughLevel,
        JsonValue.ListOf(piece.EnchantData.BuffLevelDic.Select(buff => JsonValue.List(buff.Key, buff.Value))))));

    public JsonValue GemToJson() => gem is null ? JsonValue.List()
        : JsonValue.List(JsonValue.List(gem.ID, JsonValue.List(gem.BlessMainAttr, gem.BlessFightAttr), gem.Level));

    public JsonValue AdjutantToJson()
    {
        var all = JsonValue.List();
        if (AdjutantData.CurAdjutantCabinItems is not { } cabins) return all;
        for (var i = 0; i < EnumInfo.PlayerActorAdjutantInfo.MaxCabinItemCount; i++)
            all.Add(i >= cabins.Length || cabins[i] is not { } cabin ? JsonValue.List()
                : cabin.AdjutantFellow is not { } hero ? JsonValue.List(0, cabin.Level, 0, 0, 0, JsonValue.List())
                : JsonValue.List(hero.ID, cabin.Level, hero.Level, hero.Quality, hero.Star, PotentialOf(hero), cabin.Level));
        return all;
    }

    public JsonValue BadgeToJson() =>
        BadgeItem is not { } badge ? JsonValue.List() : JsonValue.List(badge.ID, badge.Level, badge.EnchantId);

    /// <summary>The partners with their stars.</summary>
    public JsonValue RelationDataToJson()
    {
        if (!IsLocalPlayerFellow)
            return JsonValue.ListOf((RemoteRelationFellowInfo ?? []).Select(partner => JsonValue.List(partner[0], partner[1])));
        var all = JsonValue.List();
        foreach (var bond in FellowRelation.CurRelationItems)
            if (bond.IsActivated && bond.CurrentRelationAttribute is { ConditionType: RelationAttributeItem.TYPE_FELLOW_STAR } step
                && GetItemType(step.ConditionItemId) == (int)EItemType.FELLOW && Roster.GetFellow(step.ConditionItemId) is { } partner)
                all.Add(JsonValue.List(partner.ID, partner.Star));
        return all;
    }

    /// <summary>
    /// What travels beside the heroes, once for a whole team: [sailed ship, [[ship, level, [[part, level] …]] …], expedition ship]
    /// </summary>
    public override JsonValue ShipDataToJson() => ShipAdd?.UnlockShips is not { } ships ? JsonValue.List() : JsonValue.List(
        ships.Find(ship => ship.IsAction)?.ID ?? 0,
        JsonValue.ListOf(ships.Select(ship => JsonValue.List(ship.ID, ship.ShipLevel,
            JsonValue.ListOf(ship.ShipParts.Select(part => JsonValue.List(part.ID, part.ShipPartLevel)))))),
        IsLocalPlayerFellow ? GameMgr.Player.ExpeditionMgr.CurrentShip?.ID ?? 0 : RemoteActorExpeditionShipId);

    public override void ParseBaseData(JsonValue data)
    {
        Initialize(ID, (int)data.Long(0));
        (Star, Angle, Quality) = ((int)data.Long(1), (int)data.Long(2), (int)data.Long(3));
        ParsePotentialData(data[4]);
        ParseSkillLevelsData(data[5]);
        FellowState = FELLOW_STATE_IN_TEAM;
    }

    public void ParsePotentialData(JsonValue data) => ReadPotential(this, data);
    /// <summary>[[attribute, value] …], or an object with the attributes as keys.</summary>
    static void ReadPotential(PlayerActor hero, JsonValue data)
    {
        if (data.IsNone) _ = data.Elements();
        if (data.Kind == JsonKind.List) foreach (var pair in data) hero.PotentialData?.SetAttr((int)pair.Long(0), (int)pair.Long(1));
        else foreach (var (key, value) in data.Pairs)
            hero.PotentialData?.SetAttr(int.TryParse(key, CultureInfo.InvariantCulture, out var id) ? id
                : throw Wrong(data, $"\"{key}\" is no attribute"), (int)value.Long());
    }

    public void ParseSkillLevelsData(JsonValue data)
    {
        var levels = data.Elements();
        for (var seq = 0; seq < Math.Min(levels.Count, AUTO_SKILL_COUNT); seq++)
            if (GetSkill(seq) is { } skill) skill.Level = (int)levels[seq].Long();
    }

    /// <summary>
    /// Each entry goes to the slot of its position, so pieces come back in other
    /// slots than they were written from; what they add stays the same.
    /// </summary>
    public override void ParseEquipData(JsonValue data)
    {
        var entries = data.Elements();
        if (entries.Count > FellowEquipNew.EQUIPMENT_MAX) throw Wrong(data, $"{entries.Count} pieces of equipment");
        EquipmentNew.Wear([.. entries.Select((entry, i) =>
        {
            EquipItemNew.SwitchEquipPos(i + 1, out var slot);
            return (slot - 1, entry.Count > 2 ? Piece(entry) : null);
        })]);
    }

    static EquipItemNew Piece(JsonValue entry)
    {
        var piece = new EquipItemNew((int)entry.Long(0), (int)entry.Long(1))
        {
            EquipRefineCount = (int)entry.Long(2), BreakthroughLevel = (int)entry.Long(3, 0),
        };
        foreach (var buff in entry[4])
            if (!piece.EnchantData.BuffLevelDic.TryAdd((int)buff.Long(0), (int)buff.Long(1))) throw Wrong(buff, "the same crystal twice");
        return piece;
    }

    public override void ParseGemData(JsonValue data)
    {
        if (data.Elements() is not [var entry, ..]) return;
        var worn = new GemItem((int)entry.Long(0), (int)entry.Long(2), 0);
        worn.InitGem((int)entry[1].Long(0), (int)entry[1].Long(1));
        EquipGem(worn);
    }

    public override void ParseAdjutantData(JsonValue data)
    {
        var entries = data.Elements();
        for (var i = 0; i < entries.Count; i++)
        {
            var entry = entries[i];
            if (entry.Elements().Count == 0) continue;
            PlayerActor? adjutant = null;
            if ((int)entry.Long(0) is not 0 and var id)
            {
                adjutant = CreatePlayerActor(id, Math.Max((int)entry.Long(2), 1));
                if (adjutant is not HeroPlayerActor { valid: true }) throw Wrong(entry, $"{id} is no hero");
                adjutant.FellowState = FELLOW_STATE_AS_ADJUTANT;
                (adjutant.Quality, adjutant.Star) = ((int)entry.Long(3), (int)entry.Long(4));
                ReadPotential(adjutant, entry[5]);
            }
            if (AdjutantData.CurAdjutantCabinItems is not { } cabins || i >= cabins.Length || cabins[i] is not { } cabin) continue;
            cabin.Level = (int)entry.Long(entry.Count > 6 ? 6 : 1);
            cabin.AdjutantFellow = adjutant;
        }
        AdjutantData.Settle();
    }

    public override void ParseBadgeData(JsonValue data)
    {
        if (data.Elements().Count == 0) return;
        BadgeItem = new((int)data.Long(0), 1, (int)data.Long(1));
        if ((int)data.Long(2, 0) is > 0 and var enchantment) BadgeItem.Update((int)data.Long(1), 0, enchantment);
    }

    /// <summary>[[hero, star] …]; a hero may also come as an object. Then every bond counts, whoever the partners are.</summary>
    public override void ParseRelationData(JsonValue data)
    {
        if (data.Elements().Count == 0) return;
        RemoteRelationFellowInfo = [.. data.Select(partner => partner is { Kind: JsonKind.Map, Count: > 0 }
            ? new[] { (int)partner.Pair(0).Value.Long(), 1 } : [(int)partner.Long(0), (int)partner.Long(1)])];
        ActivateAllBonds();
    }

    public override void ParseShipData(JsonValue data)
    {
        if (data.Elements().Count == 0) return;
        var sailed = (int)data.Long(0);
        var ships = new List<ShipItem>();
        foreach (var entry in data.Elements(1))
        {
            var id = (int)entry.Long(0);
            var ship = new ShipItem(id, id, (int)entry.Long(1)) { IsAction = id == sailed };
            ship.InitShipPart(entry[2]);
            ships.Add(ship);
        }
        RemoteActorExpeditionShipId = (int)data.Long(2, RemoteActorExpeditionShipId);
        ShipAdd!.SetAtt(ships);
    }

    static JsonException Wrong(JsonValue place, string what) => new($"{place.Path.TrimStart('.')}: {what}");
}
