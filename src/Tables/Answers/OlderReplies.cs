namespace Velmora.Tables;

/// <summary>
/// Older servers tell equipment and gems apart from what stacks: [its own number, item]. Put in among the other records, their answers
/// read like those of today. Which form an answer has can be seen in it.
/// </summary>
public static class OlderReplies
{
    static IEnumerable<JsonValue> Records(EItemType type, JsonValue pairs) =>
        pairs.IsNone ? [] : pairs.Elements().Select(pair => JsonValue.List((int)type, pair.Int(1), 1, pair.Int(0)));

    public static JsonValue With(JsonValue records, JsonValue equipment) =>
        JsonValue.ListOf(records.Elements().Concat(Records(EItemType.EQUIP, equipment)));
    /// <summary>The same for each run of a sweep.</summary>
    public static JsonValue EachWith(JsonValue runs, JsonValue equipment) =>
        JsonValue.ListOf(runs.Elements().Select((records, run) => With(records, equipment[run])));

    /// <summary>Records, or [records, equipment, gems].</summary>
    public static JsonValue Items(JsonValue given)
    {
        if (given.Count == 0 || given[0] is not { Kind: JsonKind.List } first || first[0].IsNumber) return given;
        return JsonValue.ListOf(With(first, given[1]).Concat(Records(EItemType.GEM, given[2])));
    }

    /// <summary>An answer with such items at a place.</summary>
    public static JsonValue ItemsAt(int place, JsonValue payload)
    {
        var answer = payload.Copy();
        answer[place] = Items(answer[place]);
        return answer;
    }

    /// <summary>Where the equipment stands, today's answer has the tries that are left.</summary>
    public static JsonValue Sweep(JsonValue payload, Func<JsonValue, JsonValue, JsonValue> join)
    {
        const int equipment = 7, left = 8, fame = 9;
        if (payload[equipment].IsNumber) return payload;
        var answer = JsonValue.List(join(payload[0], payload[equipment]));
        for (var place = 1; place < equipment; place++) answer.Add(payload[place].Copy());
        foreach (var more in new[] { payload[left].Copy(), payload[fame].Copy(), JsonValue.List() }) answer.Add(more);
        return answer;
    }

    /// <summary>[items, next task], perhaps with equipment and gems. Today's answer tells the new level in between.</summary>
    public static JsonValue Task(JsonValue payload) => payload.Has(3)
        ? JsonValue.List(Items([payload[0].Copy(), payload[2].Copy(), payload[3].Copy()]), 0, payload[1].Copy()) : Levelled(payload);
    /// <summary>[items, next tasks], or [items, equipment, gems].</summary>
    public static JsonValue Tasks(JsonValue payload) =>
        payload.Has(2) && !payload[1].IsNumber ? JsonValue.List(Items(payload), 0, JsonValue.List()) : Levelled(payload);
    static JsonValue Levelled(JsonValue payload) =>
        payload.Has(2) ? payload : JsonValue.List(payload[0].Copy(), 0, payload[1].Copy());

    /// <summary>Its equipment comes at the end.</summary>
    public static JsonValue DayFight(JsonValue payload)
    {
        const int equipment = 7;
        if (!payload.Has(equipment)) return payload;
        return JsonValue.ListOf(payload.Take(equipment)
            .Select((value, place) => place == 0 ? With(value, payload[equipment]) : value.Copy()));
    }
}
