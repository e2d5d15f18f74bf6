namespace Velmora.ContentBuilder;

/// <summary>What players read of a skill: just what it does.</summary>
partial class Skills
{
    string Told(Skill skill)
    {
        List<string> sentences = [], parts = [];
        foreach (var (place, one) in skill.Does.Index())
        {
            // It comes before the blow.
            if (one.Text("when", "") == "warning")
            {
                sentences.Insert(0, $"Warns for {skill.Data.Int("warns")} s, {Told(one)}.");
                continue;
            }
            parts.Add(Told(one));
            if (skill.Does.ElementAtOrDefault(place + 1)?.Text("to") == one.Text("to")) continue;
            var who = effects.Word("who " + one.Text("to"));
            if (skill.Passive) who = "From the start, " + char.ToLowerInvariant(who[0]) + who[1..];
            sentences.Add($"{who}: {string.Join(", ", parts)}.");
            parts.Clear();
            if (Words("also " + one.Text("what")) is { Length: > 0 } more) sentences.Add(more);
        }
        if (skill.LastsLonger) sentences.Add("Each level makes it last longer.");
        return string.Join(' ', sentences);
    }

    string Told(JsonValue one)
    {
        var what = one.Text("what");
        var text = Words("does " + what) is { Length: > 0 } own ? own : "{strength} " + what;
        text = text.Replace("{strength}", one.Text("strength", "")).Replace("{with}", one.Text("with", ""));
        if (one.Has("against")) text += " " + effects.Word("whom " + one.Text("against"));
        if (one.Has("hits")) text += $" in {one.Int("hits")} hits";
        return one["seconds"].IsNumber ? text + $" for {one.Int("seconds")} s" : text;
    }

    string Words(string name) => string.Join(", ", effects.Lines.FirstOrDefault(line => line.Name == name).Values ?? []);
}
