namespace Velmora.Game;

partial class PlayerActor
{
    /// <summary>The class that the id's item type calls for, without tables read yet.</summary>
    public static PlayerActor InnerCreatePlayerActor(int id) => (EItemType)GetItemType(id) switch
    {
        EItemType.SOUL => new HeroFragmentActor(id),
        EItemType.FELLOW => new HeroPlayerActor(id),
        _ => new PlayerActor(id),
    };

    public static PlayerActor CreatePlayerActor(int id)
    {
        var actor = InnerCreatePlayerActor(id);
        (actor.Type, actor.Count) = ((int)EItemType.FELLOW, 1);
        actor.Initialize(id, 1);
        return actor;
    }

    public static PlayerActor CreatePlayerActor(int id, int level)
    {
        var actor = InnerCreatePlayerActor(id);
        actor.Initialize(id, level);
        return actor;
    }

    public static PlayerActor CreatePlayerActor(PlayerActor fromActor)
    {
        var actor = CreatePlayerActor(fromActor.ID, fromActor.Level);
        actor.Exp = fromActor.Exp;
        return actor;
    }

    /// <summary>Reads a snapshot. One with two elements is an enemy, whatever the id.</summary>
    public static PlayerActor CreatePlayerActor(JsonValue data)
    {
        var id = (int)data.Long(0);
        var actor = data.Count == 2 ? new NpcPlayerActor(id) : InnerCreatePlayerActor(id);
        actor.ID = id;
        actor.Initialize(data);
        return actor.Role.valid ? actor : throw new JsonException($"{data[0].Path.TrimStart('.')}: nobody has the id {id}");
    }

    public static PlayerActor CreatePlayerActor(int actorId, NpcBaseData npcData)
    {
        var actor = new NpcPlayerActor(actorId);
        actor.Initialize(actorId, npcData);
        return actor;
    }

    /// <summary>Somebody of the table "npc"; null where it doesn't know him.</summary>
    public static PlayerActor? Npc(int row) =>
        new NpcBaseData(row) is { isvalid: true } data ? CreatePlayerActor(data.fellowId, data) : null;

    public static PlayerActor CreateNpcPlayerActor(int id, int level)
    {
        var actor = new NpcPlayerActor(id);
        actor.Initialize(id, level);
        return actor;
    }

    /// <summary>Only to be shown: without level, skills and growth.</summary>
    public static new PlayerActor CreateForRewardShow(int id)
    {
        var actor = new PlayerActor { role = new(id) };
        actor.ConfigForRewardShow(id);
        return actor;
    }

    public virtual void Initialize(int id, int level)
    {
        ID = id;
        this.level = level;
        IsPlayerActor = true;
        role = new(id);
    }
    public virtual void Initialize(int id, NpcBaseData npcData) { }

    /// <summary>
    /// Reads what follows the id in a snapshot: base, equipment, gem, badge and bonds, all but the first optional.
    /// Only one with seven or more elements has adjutants, before the badge.
    /// </summary>
    public void Initialize(JsonValue data)
    {
        ParseBaseData(data[1]);
        var next = 2;
        if (Next() is { } equipment) ParseEquipData(equipment);
        if (Next() is { } gem) ParseGemData(gem);
        if (data.Count > 6 && Next() is { } adjutants) ParseAdjutantData(adjutants);
        if (Next() is { } badge) ParseBadgeData(badge);
        if (Next() is { } bonds) ParseRelationData(bonds);
        EquipmentNew?.RefreshAttr(false);

        JsonValue? Next() => next < data.Count ? data[next++] : null;
    }

    public virtual JsonValue ToJson() => JsonValue.List(ID, BaseToJson());
    public virtual JsonValue BaseToJson() => JsonValue.List(Level);
    public virtual JsonValue ShipDataToJson() => JsonValue.List();
    public virtual void ParseShipData(JsonValue data) { }
    public virtual void ParseBaseData(JsonValue data) { }
    public virtual void ParseEquipData(JsonValue data) { }
    public virtual void ParseGemData(JsonValue data) { }
    public virtual void ParseBadgeData(JsonValue data) { }
    public virtual void ParseRelationData(JsonValue data) { }
    public virtual void ParseAdjutantData(JsonValue data) { }
}
