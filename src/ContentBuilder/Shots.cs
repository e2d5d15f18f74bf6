using System.Numerics;
using SkiaSharp;
using Clip = Velmora.Art.Clip;

namespace Velmora.ContentBuilder;

/// <summary>Pictures of people at a moment of a motion: as they talk, strike or stand in a comic.</summary>
static class Shots
{
    /// <summary>
    /// From where somebody is seen: degrees from top to bottom, degrees aside, and how far above the chin the middle lies.
    /// </summary>
    readonly record struct Eye(int Width, int Height, float Degrees, float Turn, float Rise);

    static readonly Eye talking = new(680, 700, 22, 14, 0.06f);
    /// <summary>Where the faces of those who talk lie over their picture.</summary>
    static readonly SKRectI face = SKRectI.Create(250, 90, 270, 260);

    /// <summary>Whoever holds these while he talks hides the face beside him: he has put them down.</summary>
    static readonly string[] tall =
    [
        "hammer", "anchor", "axe", "greataxe", "greatsword", "staff", "trident", "rifle", "broom", "oar", "spade", "harpoon", "parasol",
        "lamppole", "flag", "sign", "kite", "rod", "brush", "quill", "wheel", "fan",
    ];

    /// <summary>Everybody who says something in a dialogue.</summary>
    public static IReadOnlyList<string> Speakers(Content content) => content.Once("speakers", () =>
        (IReadOnlyList<string>)[.. TableSource.Rows(content, "dialog").SelectMany(talk => talk.Row.Pairs)
            .Select(line => $"{line.Value.Int("RoleID", 0)}")
            .Distinct().Where(who => content.Has($"figures/{who}.txt")).Order(StringComparer.Ordinal)]);

    public static byte[] Speaker(Content content, string figure)
    {
        var file = $"figures/{figure}.txt";
        var person = Figures.Shown(content, file);
        var standing = tall.Contains(content.Recipe(file).Word("weapon", "none"))
            ? With(Standing(person), Joint.WeaponR, Vector3.Zero) : Standing(person);
        using var picture = Seen();
        // What would be cut off at a side lies down too.
        var reaching = new[] { (Joint.WeaponR, 0), (Joint.WeaponL, talking.Width - 1) }
            .Where(hand => Reaches(picture, hand.Item2)).ToArray();
        if (reaching.Length == 0) return Packed(picture);
        foreach (var (hand, _) in reaching) standing = With(standing, hand, Vector3.Zero);
        using var whole = Seen();
        return Packed(whole);

        SKImage Seen() => Take(Posing.At(person.Mesh, person.Skeleton, standing, 0.3f), person.Skeleton, talking);
    }

    static bool Reaches(SKImage picture, int column)
    {
        using var pixels = SKBitmap.FromImage(picture);
        return Enumerable.Range(0, pixels.Height).Any(row => pixels.GetPixel(column, row).Alpha > 0);
    }

    /// <summary>
    /// "shot, FIGURE, motion, seconds, width, height, degrees, turn, eyes, mouth, rise". Eyes and mouth give him another face.
    /// </summary>
    public static byte[] Take(Content content, Recipe line, string figure)
    {
        var name = line.Lines.First().Name;
        float Number(int place, float usual) => line.Number(name, usual, place);
        var file = $"figures/{figure}.txt";
        var (eyes, mouth) = (line.Word(name, "", 8), line.Word(name, "", 9));
        var person = eyes.Length + mouth.Length == 0 ? Figures.Shown(content, file) : Person.Make(With(content, file, eyes, mouth), 0.8f);
        var eye = new Eye((int)Number(4, 480), (int)Number(5, 600), Number(6, 24), Number(7, 18), Number(10, 0));
        using var picture = Take(person.At(line.Word(name, "Showidle", 2), Number(3, 0.3f)), person.Skeleton, eye);
        return Packed(picture);
    }

    /// <summary>Only what is different with other eyes and another mouth; "open" opens the one he has.</summary>
    public static byte[] Face(Content content, string figure, string eyes, string mouth)
    {
        var file = $"figures/{figure}.txt";
        if (content.Recipe(file).Word("kind", "human") != "human") return Brush.Png(4, 4, _ => { });
        var before = content.Once($"face of {file}", () => Head(content, file, "", ""));
        using var after = Head(content, file, eyes, mouth);
        using var changed = new SKBitmap(new SKImageInfo(face.Width, face.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        for (var y = 0; y < face.Height; y++)
            for (var x = 0; x < face.Width; x++)
                if (after.GetPixel(x, y) is var seen && seen != before.GetPixel(x, y)) changed.SetPixel(x, y, seen);
        using var data = changed.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>The head alone is drawn much faster than everybody with each face.</summary>
    static SKBitmap Head(Content content, string file, string eyes, string mouth)
    {
        var person = Figures.Shown(content, file);
        Workbench Bench(Recipe recipe) => new(recipe, person.Skeleton, 0.8f) { SkinTone = recipe.Dye("skin", 0) };
        var (bare, clay) = content.Once($"head of {file}", () =>
        {
            var bench = Bench(content.Recipe(file));
            HeadMaker.Make(bench);
            HairMaker.Make(bench);
            BeardMaker.Make(bench);
            HatMaker.Make(bench);
            return Tuple.Create(ModelMesh.From(bench.Parts), bench.Head);
        });
        var drawn = Bench(With(content, file, eyes, mouth == "open" ? "" : mouth));
        drawn.Head = clay;
        FaceMaker.Make(drawn);
        var head = new ModelMesh();
        head.Append(bare, Matrix4x4.Identity);
        head.Append(ModelMesh.From(drawn.Parts), Matrix4x4.Identity);
        using var picture = Take(Posing.At(head, person.Skeleton,
            mouth == "open" ? With(Standing(person), Joint.Mouth, Vector3.One) : Standing(person), 0.3f), person.Skeleton, talking, face);
        return SKBitmap.FromImage(picture);
    }

    static Clip Standing(Person person) => person.Clips.First(clip => clip.Name == "Showidle");
    static Clip With(Clip clip, Joint part, Vector3 size) => new(clip.Name, clip.Length, [
        .. clip.Frames.Select(frame => frame.Select((pose, joint) => (Joint)joint == part ? pose with { Size = size } : pose).ToArray())]);

    // A line written twice counts as it stands last.
    static Recipe With(Content content, string file, string eyes, string mouth)
    {
        var own = content.Recipe(file);
        var face = (eyes.Length > 0 ? $"\neyes = {own.Word("eyes", "brown")}, {eyes}, {own.Word("eyes", "1", 2)}" : "")
            + (mouth.Length > 0 ? $"\nmouth = {mouth}" : "");
        return Recipe.Parse(content.Text(file) + face, file);
    }

    static SKImage Take(ModelMesh mesh, Skeleton skeleton, Eye eye, SKRectI? part = null)
    {
        var scale = skeleton.Measures.Scale;
        var middle = new Vector3(0, skeleton.Position(Joint.Head).Y + (eye.Rise - 0.1f) * scale, 0);
        var (sin, cos) = MathF.SinCos(eye.Turn * MathF.PI / 180);
        return Photograph.Take(mesh, eye.Width, eye.Height,
            middle + new Vector3(sin * 3.5f, 0.05f, cos * 3.5f) * scale, middle, eye.Degrees, part);
    }

    /// <summary>A fifth of the size that a picture without loss has.</summary>
    static byte[] Packed(SKImage picture)
    {
        using var data = picture.Encode(SKEncodedImageFormat.Webp, 88);
        return data.ToArray();
    }
}
