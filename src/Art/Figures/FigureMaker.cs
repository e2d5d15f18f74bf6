
namespace Velmora.Art;

/// <summary>From a recipe to a finished figure. This is the order of work; each maker knows one thing.</summary>
public static class FigureMaker
{
    /// <summary>What the recipe of a person may say; portraits read the same words.</summary>
    internal static readonly Vocabulary Words = new("""
        kind = human|crab|fishman|octopus|shark|golem
        build = normal|slim|athletic|stocky|round|giant|child
        height legs arms shoulders girth belly limbs headsize handsize brows neckline = number
        skin = colour
        head = round|square|long|pointed|wide
        nose = button|long|big|hook
        eyes = brown|blue|green|grey|amber|violet|red, calm|stern|happy|sleepy|wild, number
        mouth = smile|grin|smirk|frown|plain
        hair = none|short|bald|shaved|swept|spiky|mohawk|curly|bob|long|braids|ponytail|bun, colour
        beard = none|goatee|moustache|full|long|braided, colour
        hat = none|bandana|headband|tricorn|bicorne|widebrim|sailor|peaked|tophat|beanie|helmet|crown|toque|diver|hood|straw|nightcap|scholar, colour, colour, number
        shirt = plain|stripes|none, colour
        sleeves = long|rolled|short|none
        coat = none|vest|jacket|long|uniform, colour
        trousers = plain|wide|short|stripes|seam|skirt, colour
        boots = short|tall|none, colour
        belt = belt|sash|none, colour
        cape = long|short, colour
        back = pack|barrel|crate|drum, colour
        scarf gloves fins moss = colour
        extras = eyepatch|scar|blush|freckles|bandolier|epaulettes|pegleg
        weapon offhand = none|sabre|cutlass|rapier|greatsword|axe|greataxe|hammer|anchor|trident|staff|pistol|blunderbuss|rifle|gauntlet|hook|lantern|ladle|pan|cleaver|broom|oar|spade|harpoon|parasol|lamppole|flag|sign|kite|rod|brush|quill|needle|drumstick|bottle|bomb|bell|trumpet|scroll|book|rope|cheese|wheel|fan|stamp|squeezebox|shield, colour, colour, number
        manner = proud|formal|bold|clever|lazy
        hands = fists|claws
        sex = male|female
        """, """
        skin = E8B48C, F4D8B0
        hair = short, 4A3022
        beard = none, 4A3022
        hat = none, 2B2F45, D9B45B
        shirt = plain, F0E6D2, 8C2F2F
        coat = none, 7C2430, D9B45B
        trousers = plain, 3D4660, C9A14A
        boots = tall, 3A2A22, 6B4A32
        belt = belt, 5B3A22, E0B84C
        cape = long, 8C2430, E0B84C
        back = pack, 9A6840, D8B47C
        scarf = C8412F
        gloves = 6B4A32
        fins = E07A3A
        moss = 6FA050
        """);

    /// <param name="detail">1 for battle; 0.6 gives about three times the triangles for large portraits.</param>
    public static (ModelMesh Mesh, Skeleton Skeleton, IReadOnlyList<(string Name,
        ModelMesh Mesh)> Faces) MakeMesh(Recipe recipe, float detail = 1)
    {
        Words.Check(recipe);
        var skeleton = new Skeleton(ReadMeasures(recipe));
        var bench = new Workbench(recipe, skeleton, detail) { SkinTone = recipe.Dye("skin", 0) };
        string kind = recipe.Word("kind", "human");
        BodyMaker.Make(bench);
        if (kind == "human")
        {
            HeadMaker.Make(bench);
            FaceMaker.Make(bench);
            HairMaker.Make(bench);
            BeardMaker.Make(bench);
        }
        else CreatureMaker.Make(bench, kind);
        HatMaker.Make(bench);
        ClothesMaker.Make(bench);
        WeaponMaker.Make(bench);
        return (ModelMesh.From(bench.Parts), skeleton, kind == "human" ? FaceLooks.Make(bench) : []);
    }

    /// <summary>From his soles to the top of what he wears on his head, in metres.</summary>
    public static float Height(Recipe recipe)
    {
        var size = ReadMeasures(recipe);
        // In parts of the head's radius.
        var hat = recipe.Word("hat", "none") switch
        {
            "tophat" or "toque" => 1,
            "sailor" or "peaked" or "crown" or "diver" or "scholar" => 0.5f,
            "none" => recipe.Word("kind", "human") == "human" ? 0 : 0.3f,
            _ => 0.3f,
        };
        return size.HipHeight + size.Torso + size.HeadRadius * (2.2f + hat);
    }

    static Measures ReadMeasures(Recipe recipe)
    {
        var start = Measures.ForBuild(recipe.Word("build", "normal"));
        return start with
        {
            Scale = start.Scale * recipe.Number("height", 1),
            Legs = start.Legs * recipe.Number("legs", 1),
            Arms = start.Arms * recipe.Number("arms", 1),
            Shoulders = start.Shoulders * recipe.Number("shoulders", 1),
            Girth = start.Girth * recipe.Number("girth", 1),
            Belly = start.Belly * recipe.Number("belly", 1),
            Limbs = start.Limbs * recipe.Number("limbs", 1),
            Head = start.Head * recipe.Number("headsize", 1),
            HandSize = start.HandSize * recipe.Number("handsize", 1),
            HasTail = recipe.Word("kind", "human") == "shark",
            Load = !recipe.Has("back") ? 0
                : recipe.Word("back", "pack") switch { "barrel" or "crate" => 0.28f, "drum" => 0.20f, _ => 0.15f },
        };
    }
}
