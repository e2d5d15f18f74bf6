/*
 * Builds a sailing ship from a recipe, as one mesh (Make) or as a hull with separate masts and
 * cloth (MakeRig). Both go through Built, which checks the recipe, then adds hull, decks, guns,
 * stern and bow to one workshop, and after them mast by mast the rigging. That order carries
 * meaning: MakeRig takes what comes before the first mast as hull and cuts the rest at the noted
 * starts. WidthAt, EdgeAt, ZAt and HullPoint describe the hull, and the other builders place their
 * parts by them. A ShipMaker serves one ship, as its parts, muzzles and canvas notes pile up in
 * its fields.
 */
using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Sailing ships. The hull is one surface described by how wide and how high it is along its length;
/// everything else asks the hull where to stand. The bow points to +Z, the water line is at height 0.
/// </summary>
public sealed partial class ShipMaker
{
    /// <summary>
    /// The words a recipe may use and the kinds of their values; Built checks against them before
    /// anything is read.
    /// </summary>
    static readonly Vocabulary words = new("""
        length width freeboard masts cannons = number
        hull flag = colour
        sails = colour, colour, plain|stripes|bands
        """);

    readonly Workshop shop = new();
    readonly float shipLength;
    readonly float halfWidth;
    readonly float hullHeight;
    readonly Paint hullPaint;
    readonly Paint band;
    readonly Paint trim;
    readonly Paint wood = Paint.Hex(0xA87850);
    readonly Paint dark = Paint.Hex(0x4E3428);
    readonly Paint rope = Paint.Hex(0x5A4438);
    /// <summary>
    /// Adds guns, height of mast, a third sail, bunting, lanterns and at 2 the wings of the
    /// figurehead.
    /// </summary>
    readonly int grown;
    readonly bool plain;

    /// <summary>
    /// width and freeboard are factors, not lengths: with the usual length of 16 and factors of 1,
    /// half the width and the height of the hull are both 2.16.
    /// </summary>
    ShipMaker(Recipe recipe, int grown, bool plain)
    {
        (this.grown, this.plain) = (grown, plain);
        shipLength = recipe.Number("length", 16);
        halfWidth = shipLength * 0.135f * recipe.Number("width", 1);
        hullHeight = shipLength * 0.135f * recipe.Number("freeboard", 1);
        hullPaint = recipe.Colour("hull", 0x8A4A30, 0);
        band = recipe.Colour("hull", 0xF0D9A8, 1);
        trim = recipe.Colour("hull", 0xE0B04A, 2) with { Shine = 0.7f };
    }

    /// <summary>A ship that can be shot to pieces: her masts stand on their own feet, and she knows where her guns are.</summary>
    /// <param name="Guns">The muzzles of one side.</param>
    public sealed record Rig(ModelMesh Hull, (Vector3 Foot, ModelMesh Mesh, Canvas[] Canvas)[] Masts, Vector3[] Guns);
    /// <summary>What the wind moves: "sails", "jibs" or a "flag", at the place where it hangs.</summary>
    public sealed record Canvas(string Name, Vector3 Place, ModelMesh Mesh);

    /// <param name="grown">0 as she was found, 2 with everything that Greta can think of.</param>
    public static ModelMesh Make(Recipe recipe, int grown = 0)
    {
        var maker = Built(recipe, grown, plain: false, out _);
        return ModelMesh.From(maker.shop.Parts);
    }

    /// <param name="plain">With half as many triangles, for weak machines.</param>
    public static Rig MakeRig(Recipe recipe, int grown = 0, bool plain = false)
    {
        // Needs at least one mast, since starts[0] marks the end of the hull. Mast and cloth
        // meshes are moved so that their Foot or Place becomes the origin; whoever draws them has
        // to add it again, while hull and muzzles stay in the ship's own coordinates.
        var maker = Built(recipe, grown, plain, out var starts);
        var masts = starts.Select((start, mast) =>
        {
            // A mast's parts reach to the start of the next one, and the last mast takes the rest
            // of the list, which includes the jibs.
            var (foot, end) = (maker.FootOf(mast, starts.Length), mast + 1 < starts.Length ? starts[mast + 1] : maker.shop.Parts.Count);
            // Parts that were not hung get the default key and form the mast itself. Parts with
            // equal name and place fall into one group, so the sails of a mast, hung at one point,
            // become a single Canvas, and so do the two jibs.
            var parts = maker.shop.Parts[start..end].ToLookup(part => maker.canvas.GetValueOrDefault(part));
            return (foot, At(foot, parts[default]),
                parts.Where(hung => hung.Key != default).Select(hung => new Canvas(hung.Key.Name, hung.Key.Place, At(hung.Key.Place, hung)))
                    .ToArray());
        }).ToArray();
        return new(ModelMesh.From(maker.shop.Parts[..starts[0]]).Rounded(), masts, [.. maker.muzzles]);

        static ModelMesh At(Vector3 place, IEnumerable<Part> parts)
        {
            var mesh = new ModelMesh();
            mesh.Append(ModelMesh.From([.. parts]), Matrix4x4.CreateTranslation(-place));
            return mesh.Rounded();
        }
    }

    /// <summary>
    /// Filled by Hang and read by MakeRig, with the part that shop.Add returns as the key.
    /// </summary>
    readonly Dictionary<Part, (string Name, Vector3 Place)> canvas = [];
    void Hang(string name, Vector3 place, Part cloth) => canvas[shop.Add(cloth)] = (name, place);

    /// <param name="starts">Which part is the first of each mast.</param>
    static ShipMaker Built(Recipe recipe, int grown, bool plain, out int[] starts)
    {
        words.Check(recipe);
        var maker = new ShipMaker(recipe, grown, plain);
        maker.MakeHull();
        maker.MakeDecks();
        // Each step of grown adds one gun to both sides.
        maker.MakeCannons((int)recipe.Number("cannons", 5) + grown);
        maker.MakeStern();
        maker.MakeBow();
        starts = new int[(int)recipe.Number("masts", 3)];
        for (int mast = 0; mast < starts.Length; mast++)
        {
            // Taken before the mast adds its first part. Bunting follows its mast at once, so that
            // it falls into the same range.
            starts[mast] = maker.shop.Parts.Count;
            maker.MakeMast(recipe, mast, starts.Length);
            if (grown > 0) maker.MakeBunting(recipe, mast, starts.Length);
        }
        // They hang from the mast in front.
        maker.MakeJibs(recipe, starts.Length);
        return maker;
    }

    /// <summary>How many cells a surface has.</summary>
    int Fine(int cells) => plain ? (cells * 3 + 4) / 5 : cells;

    /// <summary>
    /// Mast 0 is nearest the stern. A single mast has its own place, as count - 1 would divide by
    /// zero. The foot is 0.4 of the hull's height below the edge, lower than the decks, so the pole
    /// comes up through the planks.
    /// </summary>
    Vector3 FootOf(int mast, int count)
    {
        float along = count == 1 ? 0.52f : 0.20f + 0.55f * mast / (count - 1f);
        return new(0, EdgeAt(along) - 0.4f * hullHeight, ZAt(along));
    }

    /// <summary>
    /// Filled by MakeCannons, in ship coordinates and from stern to bow.
    /// </summary>
    readonly List<Vector3> muzzles = [];

    /// <summary>Half the width at a place along the ship: 0 is the stern, 1 the bow.</summary>
    float WidthAt(float along)
    {
        // Between 0.42 and 0.52 both terms are 0 and the ship has its full width. The stern keeps
        // 0.76 of it. At the bow the root would reach 0; the floor of 0.0004 leaves 2 percent and
        // keeps it from going negative.
        float bow = MathF.Max(0, (along - 0.52f) / 0.48f);
        float stern = MathF.Max(0, (0.42f - along) / 0.42f);
        return halfWidth * MathF.Sqrt(MathF.Max(0.0004f, 1 - MathF.Pow(bow, 2.6f))) * (1 - 0.24f * stern * stern);
    }

    /// <summary>The upper edge of the hull, which rises to both ends.</summary>
    float EdgeAt(float along)
    {
        // Level from 0.40 to 0.68. With a hull height of 2.16 the edge climbs to 3.78 at the stern
        // and 3.24 at the bow.
        float stern = MathF.Max(0, 0.40f - along) / 0.40f, bow = MathF.Max(0, along - 0.68f) / 0.32f;
        return hullHeight * (1 + 0.75f * stern * stern + 0.50f * bow * bow);
    }

    float ZAt(float along) => (along - 0.5f) * shipLength;

    /// <summary>A point of the hull: across runs from the port edge over the keel to the starboard edge.</summary>
    Vector3 HullPoint(float along, float across)
    {
        // across is 0 at the keel and -1 or 1 at the edges. The side swells quickly from the keel
        // and draws in again near the top, to 0.9 of WidthAt at the edge. The keel lies 0.55 of
        // the hull's height under water, and from 0.75 on the upper bow leans forward, by up to
        // 0.06 of the length.
        float side = MathF.Abs(across);
        float round = MathF.Pow(side, 0.42f) * (1 - 0.10f * MathF.Pow(side, 6));
        float depth = -0.55f * hullHeight;
        float y = depth + (EdgeAt(along) - depth) * MathF.Pow(side, 1.5f);
        float lean = MathF.Max(0, along - 0.75f) * side * shipLength * 0.24f;
        return new Vector3(MathF.Sign(across) * WidthAt(along) * round, y, ZAt(along) + lean);
    }

    void MakeHull()
    {
        var hull = Sheet.Build((u, v) => HullPoint(u, 1 - v * 2), Fine(26), Fine(22), 0.16f, (_, _) => hullPaint,
            lining: wood.Darker(0.1f));

        // Bands follow the upper edge.
        float Down(Vector3 point) => EdgeAt(Math.Clamp(point.Z / shipLength + 0.5f, 0, 1)) - point.Y;
        // from and to are shares of the hull's height below the edge. The step is as long as the
        // span, so one full stripe is painted.
        void Band(float from, float to, Paint paint) =>
            hull.Stripes(Down, from * hullHeight, to * hullHeight, (to - from) * hullHeight, paint);

        Band(-0.2f, 0.09f, trim with { Shine = 0 });
        // The middle of this band, 0.50, is the height at which MakeCannons sets its ports.
        Band(0.34f, 0.66f, band);
        Band(0.66f, 0.70f, dark);
        Band(0.30f, 0.34f, dark);
        hull.Colour(point => point.Y - 0.10f * hullHeight, hullPaint.Darker(0.45f));
        shop.Add(hull);
    }

    void MakeDecks()
    {
        Deck(0.02f, 0.30f, 0.16f, 0.10f);
        Deck(0.28f, 0.76f, 0.34f, 0.0f);
        Deck(0.74f, 0.97f, 0.20f, 0.05f);

        void Deck(float from, float to, float below, float slope)
        {
            // The height is taken once, from the middle of the deck, so the deck does not rise
            // with the edge. slope tips it down towards the bow.
            float height = EdgeAt((from + to) / 2) - below * hullHeight;
            Vector3 Surface(float u, float v)
            {
                float along = from + (to - from) * v;
                // 0.86 keeps the planks inside the hull, whose edge stands at 0.9 of WidthAt.
                return new Vector3((u * 2 - 1) * WidthAt(along) * 0.86f, height + slope * (0.5f - v), ZAt(along));
            }

            // Twelve cells across even when plain, because the planks are coloured in twelfths.
            shop.Add(Sheet.Build(Surface, 12, plain ? 2 : 3, 0.08f,
                (u, _) => (int)(u * 12) % 2 == 0 ? wood.Lighter(0.14f) : wood.Lighter(0.05f)));
        }

        // The wall with a door below the quarterdeck.
        float wall = ZAt(0.295f), foot = EdgeAt(0.5f) - 0.34f * hullHeight, top = EdgeAt(0.16f) - 0.16f * hullHeight;
        shop.Box(new(0, (foot + top) / 2, wall), new(WidthAt(0.3f) * 0.86f, (top - foot) / 2, 0.08f), wood);
        shop.Box(new(0, (foot + top) / 2 - 0.05f, wall + 0.09f), new(0.28f, (top - foot) * 0.40f, 0.04f), dark);
    }

    void MakeCannons(int count)
    {
        var iron = Paint.Hex(0x2A2C36, 0.7f);
        // Many are smaller, so that each port keeps some wood on both sides.
        float size = MathF.Min(hullHeight * 0.11f, 0.30f * MathF.Abs(ZAt(0.80f) - ZAt(0.24f)) / count);
        for (int i = 0; i < count; i++)
        {
            // Guns spread from 0.24 to 0.80; a single one stands in the middle, at 0.52, where i /
            // (count - 1) would fail.
            float along = 0.24f + 0.56f * (count == 1 ? 0.5f : i / (count - 1f));
            foreach (float side in (ReadOnlySpan<float>)[1, -1])
            {
                float height = EdgeAt(along) - hullHeight * 0.50f;
                float x = side * WidthAt(along) * 0.97f;
                var port = new Vector3(x, height, ZAt(along));
                shop.Box(port, new(0.10f, size * 1.15f, size * 1.15f), dark);
                shop.Box(port + new Vector3(side * 0.02f, 0, 0), new(0.10f, size * 0.92f, size * 0.92f), Paint.Hex(0x17131A));
                var lid = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, side * 0.35f);
                shop.Box(
                    port + new Vector3(side * size * 1.15f, size * 1.45f, 0), new(size * 1.05f, 0.035f, size * 1.1f),
                    trim with { Shine = 0 }, turn: lid);
                shop.Pole(port, port + new Vector3(side * size * 3.0f, 0, 0), size * 0.55f, size * 0.42f, iron, plain ? 6 : 10);
                // One side is enough, as the other differs in the sign of X. The point lies a
                // little beyond the barrel's end, at 3.3 against 3.0 sizes.
                if (side > 0) muzzles.Add(port + new Vector3(size * 3.3f, 0, 0));
                if (!plain) shop.Pole(
                    port + new Vector3(side * size * 2.85f, 0, 0), port + new Vector3(side * size * 3.15f, 0, 0),
                    size * 0.56f, size * 0.56f, iron, 10);
            }
        }
    }

    /// <summary>The flat end with the captain's windows and a lantern; later with three.</summary>
    void MakeStern()
    {
        float top = EdgeAt(0) * 1.04f;
        // Closes the open end of the hull: v = 0 follows its outline at the stern, and v = 1 is a
        // level line slightly above the edge.
        Vector3 Wall(float u, float v)
        {
            var edge = HullPoint(0, 1 - 2 * u);
            return new Vector3(edge.X, edge.Y + (top - edge.Y) * v, ZAt(0) - 0.02f);
        }

        shop.Add(Sheet.Build(Wall, Fine(16), 2, 0.10f, (_, _) => hullPaint));
        float width = WidthAt(0);
        for (int row = 0; row < 2; row++)
        {
            float y = top - hullHeight * (0.42f + row * 0.50f);
            shop.Box(new(0, y - hullHeight * 0.20f, ZAt(0) - 0.12f), new(width * 0.92f, 0.05f, 0.12f), trim);
            for (int i = -2; i <= 2; i++)
            {
                var place = new Vector3(i * width * 0.34f, y, ZAt(0) - 0.09f);
                shop.Box(place, new(width * 0.14f, hullHeight * 0.15f, 0.05f), trim);
                // Lies 0.03 further out than its frame and is smaller, so a rim of trim stays
                // visible around it.
                shop.Box(place - new Vector3(0, 0, 0.03f), new(width * 0.11f, hullHeight * 0.12f, 0.05f), Paint.Hex(0xFFE49A, 0.5f, 0.8f));
            }
        }

        // Runs once, for 0, when grown is 0, and otherwise from -1 to 1. The outer two hang 0.1
        // lower.
        for (int lantern = -Math.Min(grown, 1); lantern <= Math.Min(grown, 1); lantern++) shop.Turn(
            new Vector3(lantern * width * 0.8f, top - 0.1f * Math.Abs(lantern), ZAt(0) - 0.1f), 8, (0, 0.05f, trim),
            (0.25f, 0.05f, trim), (0.27f, 0.15f, trim),
            (0.30f, 0.13f, Paint.Hex(0xFFE08A, 0.3f, 1)), (0.62f, 0.17f, trim), (0.70f, 0.20f, trim),
            (0.90f, 0, trim));
    }

    (Vector3 Foot, Vector3 Tip) Bowsprit()
    {
        // MakeBow draws the pole and MakeJibs hangs sails along it, so both ask here. The foot is
        // at half the length, the end of the keel line. With a length of 16 the tip is 3.52
        // further forward and 1.36 higher.
        var foot = new Vector3(0, EdgeAt(1) * 0.92f, ZAt(0.97f) + shipLength * 0.03f);
        return (foot, foot + new Vector3(0, shipLength * 0.085f, shipLength * 0.22f));
    }

    void MakeBow()
    {
        var (foot, tip) = Bowsprit();
        // The pole begins 0.8 behind the foot, inside the bow, so that no gap shows where it
        // leaves the hull.
        shop.Pole(foot - new Vector3(0, 0.1f, 0.8f), tip, 0.16f, 0.07f, wood);
        // Just below the edge at the very front; X is set to 0 to bring the point from the side to
        // the middle.
        var head = HullPoint(0.995f, 0.86f) with { X = 0 };
        var figure = new Sculpture();
        figure.Add(new Limb(head - new Vector3(0, 0.45f, 0.35f), head + new Vector3(0, 0.15f, 0.45f), 0.20f, 0.16f));
        figure.Add(new Ball(head + new Vector3(0, 0.45f, 0.62f), 0.20f), 0.1f);
        figure.Add(new Limb(head + new Vector3(0, 0.45f, 0.72f), head + new Vector3(0, 0.36f, 1.02f), 0.10f, 0.03f), 0.05f);
        shop.Sculpt(figure, trim, plain ? 0.13f : 0.08f);
        // With the last star she gets wings.
        if (grown > 1) foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            // v runs outwards, up and back, u down across the feathers. The wing is 0.5 deep at
            // the root and 0.3 at the tip, and its five cells across match the five coloured
            // stripes.
            Vector3 Wing(float u, float v) =>
                head + new Vector3(side * (0.12f + 0.75f * v), 0.1f + 0.75f * v - 0.5f * u * (1 - 0.4f * v), 0.1f - 0.9f * v - 0.35f * u);
            shop.Add(Sheet.Build(Wing, 5, 6, 0.05f, (u, _) => (int)(u * 5) % 2 == 0 ? trim : band));
        }
    }
}
