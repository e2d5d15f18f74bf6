namespace Velmora.Game;

/// <summary>How somebody's ultimate looks, from <c>config/ultimates.json</c>; whoever isn't there gets a look by his number.</summary>
/// <param name="Way">The page "Ultimate_WAY" of ui/battle.</param>
/// <param name="At">The moment of the pose, in seconds.</param>
/// <param name="Sign">One of the symbols.</param>
public sealed record UltimateLook(string Way, string Pose, float At, string Sign, Colour Ground, Colour Light)
{
    const string package = "ui/battle";
    static readonly Colour ink = new(0.03f, 0.09f, 0.13f);
    static Dictionary<int, UltimateLook> known = [];

    public static UltimateLook Of(int hero)
    {
        if (known.Count == 0) Read();
        return known.GetValueOrDefault(hero) ?? (known.Count == 0 ? new("slab", "Attack6", 0.7f, "star", new(0.2f, 0.5f, 0.6f),
            new(1, 0.85f, 0.5f)) : known.Values.ElementAt(Math.Abs(hero) % known.Count));
    }

    static void Read()
    {
        if (ResMgr.Instance?.LoadTextAsset("config", "ultimates.bytes") is not { } file) return;
        try
        {
            known = JsonText.Read(file.Text).ToDictionary(row => row.Int("id"), row =>
                new UltimateLook(row.Text("way"), row.Text("pose"), row.Float("at"), row.Text("sign"), Tint(row.Text("ground")),
                    Tint(row.Text("light"))));
        }
        catch (JsonException problem) { Log.E("The looks of ultimates cannot be read: {0}", problem.Message); }

        static Colour Tint(string text) =>
            Colour.TryParse(text, out var colour) ? colour : throw new JsonException($"\"{text}\" is no colour");
    }

    public Load<Template> Page => Load.Asset<Template>(package, "Ultimate_" + Way);

    /// <summary>Colours a page, writes his words on it and lets him strike his pose.</summary>
    /// <param name="model">Gives a new model of him for each place that shows him.</param>
    /// <param name="mirrored">He comes from the right.</param>
    /// <param name="mates">Models of those who lend a hand.</param>
    public void Fill(Node page, Func<Node?> model, string hero, string skill, string line, bool mirrored, IEnumerable<Node?> mates)
    {
        foreach (var picture in page.Below<Picture>(inactive: true))
        {
            if (picture.Node.Name == "Sign") Looks.Put(picture, "res/ultimate", "sign-" + Sign);
            if (Tint(picture.Node.Name) is { } tint) picture.Colour = tint with { A = picture.Colour.A };
        }
        foreach (var label in page.Below<Label>(inactive: true))
            label.Text = label.Node.Name switch
            {
                "Hero" => hero,
                "Skill" => skill,
                "Line" => line,
                _ when label.Node.Name.StartsWith("Wall") => skill.ToUpperInvariant(),
                _ => label.Text,
            };
        page.Find("SskillName/Says")?.Active = line.Length > 0;
        if (mirrored) Mirror(page);
        var roles = page.Find("SskillName/Mates")?.Children ?? [];
        foreach (var (mate, place) in mates.OfType<Node>().Zip(roles))
        {
            place.Active = true;
            place.Below<LivePortrait>(inactive: true).First().Show(mate, "Idle", 0.3f, AvatarFaceLook.FaceLook_Rage);
        }
        foreach (var portrait in page.Below<LivePortrait>(inactive: true).Where(portrait => !portrait.Still))
            if (model() is { } body)
                portrait.Show(body, portrait.Face && portrait.Reach < 0.2f ? "Idle" : Pose, At,
                    Pose == "Victory" ? AvatarFaceLook.FaceLook_Victory : AvatarFaceLook.FaceLook_Rage);
        if (page.Below<LivePortrait>(inactive: true).FirstOrDefault(portrait => portrait is { Still: false, Reach: > 0.2f }) is { } self)
            foreach (var picture in page.Below<Picture>(inactive: true)) if (picture.Node.Name == "Echo")
                picture.Texture = self.Node.Need<Picture>().Texture;
    }

    Colour? Tint(string name) => name.StartsWith("Deep") ? Ground.Mix(ink, 0.72f) : name.StartsWith("Ground") ? Ground
        : name.StartsWith("Light") ? Light : name.StartsWith("Pale") ? Light.Mix(Colour.White, 0.6f) : null;

    /// <summary>Everything is turned around but the words.</summary>
    static void Mirror(Node page)
    {
        page.LocalScale = page.LocalScale with { X = -page.LocalScale.X };
        foreach (var label in page.Below<Label>(inactive: true))
            label.Node.LocalScale = label.Node.LocalScale with { X = -label.Node.LocalScale.X };
    }
}
