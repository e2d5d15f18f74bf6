namespace Velmora.ContentBuilder;

/// <summary>What happens while a skill is cast, frame by frame.</summary>
partial class Skills
{
    const int sound = 2, play = 4, attack = 5, cast = 7, approach = 8, shake = 9, swell = 12, hideOthers = 24, showOthers = 25,
        hideScene = 28, showScene = 29, dive = 14, ownScene = 15, lead = 17, end = 40, skillStart = 106, backdrop = 107,
        framesASecond = 30, whole = 10000;
    /// <summary>Frames from one hit of a skill to the next.</summary>
    const int between = 5;

    List<JsonValue> Course(Skill skill)
    {
        var (slot, aim) = (skill.Slot, skill.Aim);
        // Boons and ills: those that hit a few enemies close together travel with
        // the hits, one with each; the others choose for themselves.
        List<int> carried = [], thrown = [], first = [];
        var count = 0;
        foreach (var one in skill.Does)
        {
            if (one == skill.Hit || Skill.Throws(one)) continue;
            var buff = Buff(skill.Id * 10 + ++count, one, aim);
            var travels = one.Text("to") == aim && aim is "around" or "line";
            (one.Text("when", "") == "warning" ? first : travels ? carried : thrown).Add(buff);
        }
        // No hit reaches him during his ultimate, not even his own heal. His share waits as a boon until it is over.
        if (skill.Heals && slots[slot] == "ultimate" && aim == "allies")
        {
            var own = skill.Hit!.Copy();
            own["to"] = "self";
            thrown.Add(Buff(skill.Id * 10 + ++count, own, aim));
        }

        var pace = Pace.Of(slots[slot], balance);
        var (frame, last) = skill.Passive ? (0, 1) : (pace.Hit, pace.Last);
        var steps = new List<JsonValue>();
        // Whoever warns of a blow can be stopped until it falls.
        if (skill.Data.Has("warns"))
        {
            var wait = (int)(skill.Data.Real("warns") * framesASecond);
            (frame, last) = (wait, last - frame + wait);
            steps.Add(Event(0, play, new() { ["1"] = Look("warning") }));
            steps.Add(Event(0, swell, new() { ["intime"] = wait * 1000 / framesASecond, ["scale"] = 13500, ["outtime"] = 200 }));
            steps.Add(Event(0, sound, new() { ["1"] = effects.Word("warning", 1) }));
        }
        if (first.Count > 0) steps.Add(Cast(0, first));
        if (!skill.Passive && skill.Person.Row == "front" && slot >= 4 && skill.Side == enemies)
            steps.Add(Event(Math.Max(frame - 12, 1), approach, new() { ["speed"] = 2400, ["time"] = 350, ["targetx"] = 180 }));
        if (thrown.Count > 0) steps.Add(Cast(frame, thrown));
        var hits = Math.Max(skill.Hit?.Int("hits", 1) ?? 0, carried.Count);
        var damage = skill.Heals ? -whole : skill.Hit is null ? 0 : whole;
        for (var i = 0; i < hits; i++)
        {
            // The first one takes what can't be shared out, the last one throws.
            var share = damage / hits + (i == 0 ? damage % hits : 0);
            var blow = Hit(skill.Reach, share, i == hits - 1 ? skill.Impulse : null, carried.ElementAtOrDefault(i));
            if (!skill.Heals && skill.Side == enemies) Carry(blow, skill);
            steps.Add(Event(frame + i * between, attack, blow));
        }
        if (skill.Passive) return steps;
        steps.AddRange(Show(skill, frame, hits));
        steps.Add(Event(Math.Max(last, frame + hits * between), end, JsonValue.Map()));
        return steps;
    }

    static JsonValue Cast(int frame, List<int> buffs)
    {
        var map = JsonValue.Map();
        foreach (var (place, buff) in buffs.Index()) map[$"buff{place + 1}"] = buff;
        return Event(frame, cast, map);
    }

    int Look(string name, int place = 0) => effects.Has(name) && int.TryParse(effects.Word(name, place), out var id) ? id : 0;

    /// <summary>Lets a hit on one person fly there, and tells how it is seen and heard to land.</summary>
    void Carry(JsonValue blow, Skill skill)
    {
        if (effects.Word(skill.Way + " lands") is { Length: > 0 } landing) blow["hitsound"] = landing;
        if (Look(skill.Way + " on", skill.Rank) is > 0 and var effect) blow["hiteffect"] = effect;
        if (skill.Reach.IsOne && Look(skill.Way + " by", skill.Rank) is > 0 and var bullet)
            (blow["bulletid"], blow["rt"], blow["rx"], blow["ry"], blow["rz"]) = (bullet, 2, 140, 800, 140);
    }

    /// <summary>What is seen and heard beside the hits.</summary>
    IEnumerable<JsonValue> Show(Skill skill, int frame, int hits)
    {
        var (way, strikes, isUltimate) = (skill.Way, skill.Side == enemies, slots[skill.Slot] == "ultimate");
        if (isUltimate || slots[skill.Slot] == "manual") yield return One(0, play, skillStart);
        if (isUltimate) foreach (var step in Stage(skill, frame, hits)) yield return step;
        if (skill.Heals)
        {
            yield return One(frame, play, Look(skill.Reach.IsOne ? "heal one" : "heal all"));
            yield return One(frame, sound, effects.Word("heal sound"));
        }
        // What only strengthens or weakens sounds like a spell, whoever does it.
        else if (effects.Word((hits > 0 ? way : "spell") + " sound", skill.Rank) is { Length: > 0 } name)
            yield return One(frame, sound, name);
        if (!strikes || hits == 0) yield break;
        for (var i = 0; i < hits; i++)
        {
            var at = frame + i * between;
            // A blade is seen before it cuts.
            var seen = Math.Max(way == "cut" ? at - 2 : at, 0);
            if (Look(way + " from", skill.Rank) is > 0 and var effect) yield return One(seen, play, effect);
            if (isUltimate) yield return Event(at, shake, new() { ["leftright"] = 6, ["updown"] = 12, ["time"] = 250 });
        }
    }

    static JsonValue One(int at, int type, JsonValue value) => Event(at, type, new() { ["1"] = value });
    static int Milliseconds(int frames) => frames * 1000 / framesASecond;

    /// <summary>For an ultimate all eyes are on one; then the camera draws back, to him and those to whom he does it.</summary>
    IEnumerable<JsonValue> Stage(Skill skill, int frame, int hits)
    {
        const int everybody = 0, mates = 1, foes = 2, spared = 3, fast = 8, atOnce = 100;
        var (way, strikes, over) = (skill.Way, skill.Side == enemies, frame + hits * between + 8);
        // Those whom he helps stand around him. Whoever strikes all enemies looks at one of them, and the last may stand far from that one.
        var (distance, fov) = !strikes ? (1150, 44) : skill.Aim == "all" ? (1400, 44) : (900, 34);
        JsonValue See(int from, int to, int speed) => Event(from, dive, new()
        {
            ["looktype"] = strikes ? 1 : 0, ["time"] = Milliseconds(to - from), ["lookoffsety"] = 120, ["offsety"] = 60,
            ["distance"] = distance, ["fov"] = fov, ["speedrate"] = speed,
        });
        yield return One(0, hideOthers, everybody);
        if (skill.Person.Sort == "bosses")
        {
            var alone = frame * 2 / 3;
            yield return Event(0, ownScene, new() { ["prefabname"] = "skill_stage", ["time"] = Milliseconds(alone), ["follow"] = 1 });
            yield return Event(alone, showOthers, JsonValue.Map());
            if (strikes) yield return See(alone, over, fast);
            yield break;
        }
        var away = frame - 8;
        // Whom something flies to isn't known before.
        var flies = strikes && skill.Reach.IsOne && Look(way + " by", skill.Rank) > 0;
        yield return One(strikes ? away + 4 : frame - 1, hideOthers, hits > 0 && !flies ? spared : strikes ? mates : foes);
        yield return Event(0, hideScene, JsonValue.Map());
        yield return One(0, play, backdrop);
        if (way == "spell") yield return Event(0, lead, new() { ["type"] = 0, ["name"] = "camera_sweep" });
        else yield return Event(0, dive, new()
        {
            ["time"] = Milliseconds(away), ["lookoffsety"] = 105, ["offsety"] = 45, ["offsetx"] = 120, ["distance"] = 560, ["fov"] = 30,
            ["speedrate"] = 5,
        });
        // Who strikes from afar is not in the picture of his blow.
        // A camera that was led around him would come back through his mates.
        if (way == "spell") yield return See(frame - 2, over, atOnce);
        else if (strikes && way != "cut") yield return See(frame - 2, over, fast);
        yield return Event(over, showScene, JsonValue.Map());
        yield return Event(over, showOthers, JsonValue.Map());
    }

    static JsonValue Event(int frame, int type, JsonValue values) =>
        new() { ["ActionFrame"] = frame, ["EventType"] = type, ["Params"] = JsonText.Write(values) };

    JsonValue Hit(Reach reach, int damage, string? impulse, int buff)
    {
        var hit = new JsonValue { ["damage"] = damage, ["stiff"] = 200 };
        if (reach.Box is { } box)
            (hit["rt"], hit["rx"], hit["rz"], hit["ry"], hit["roffsetx"], hit["normalizerange"]) =
                (box.Around, box.Length, box.Width, 600, box.Forward, 1);
        if (impulse is not null) (hit["fly"], hit["back"]) = (effects.Int(impulse), effects.Int(impulse, 1));
        if (buff > 0) hit["buffid"] = buff;
        return hit;
    }
}
