/*
 * Builds a ship's rigging into the shared workshop: masts with square sails, shrouds and pennant,
 * bunting for a grown ship, and the jibs. Positions come from the hull through FootOf, WidthAt,
 * EdgeAt and Bowsprit. Sails, jibs and pennants go through Hang, which notes a name and a place so
 * that MakeRig can part them from the wood; poles, ropes and bunting are plain parts and stay with
 * their mast. The parts of a mast have to be added in one run, as MakeRig cuts the list by
 * position.
 */
using System.Numerics;

namespace Velmora.Art;

// Masts, sails, and what hangs between them.
partial class ShipMaker
{
    /// <summary>Two three-cornered sails between bowsprit and first mast.</summary>
    void MakeJibs(Recipe recipe, int masts)
    {
        var (foot, tip) = Bowsprit();
        var canvas = recipe.Colour("sails", 0xF6ECD4, 0);
        // The last index is the mast nearest the bow. This point is on the mast, not at its tip,
        // as the shortest mast is 0.62 of the length.
        var mastTop = FootOf(masts - 1, masts) + new Vector3(0, shipLength * 0.54f, 0.1f);
        for (int jib = 0; jib < 2; jib++)
        {
            var low = Vector3.Lerp(foot, tip, 0.98f - jib * 0.42f);
            var high = Vector3.Lerp(low, mastTop, 0.66f - jib * 0.10f);
            var back = new Vector3(0.35f, foot.Y + 0.9f, Vector3.Lerp(low, mastTop, 0.58f).Z + 0.1f);
            // At v = 0 the points fall together in low, which makes the sheet a triangle; at v = 1
            // they run from high to back. high lies on the line from low to mastTop, so the front
            // edge follows the rope added below. The belly is 0 on both side edges.
            Vector3 Surface(float u, float v)
            {
                var point = Vector3.Lerp(low, Vector3.Lerp(high, back, u), v);
                return point + new Vector3(0.75f * MathF.Sin(u * MathF.PI) * v, 0, 0);
            }

            Hang("jibs", FootOf(masts - 1, masts), Sheet.Build(Surface, Fine(6), Fine(6), 0.03f, (_, _) => canvas));
            shop.Rope(low, mastTop, 0.025f, rope);
        }
    }

    void MakeMast(Recipe recipe, int index, int count)
    {
        // Has to match the formula in FootOf, or the shrouds would leave the hull beside another
        // spot than the mast. Three masts stand at 0.20, 0.475 and 0.75.
        float along = count == 1 ? 0.52f : 0.20f + 0.55f * index / (count - 1f);
        bool main = count == 1 || index == (count - 1) / 2 || count == 2 && index == 1;
        // With a length of 16 and three masts this gives 9.92 at the stern, 12.48 in the middle
        // and 10.88 at the bow; grown 2 adds 12 percent.
        float tall = shipLength * (main ? 0.78f : index == 0 ? 0.62f : 0.68f) * (1 + 0.06f * grown);
        var foot = FootOf(index, count);
        var top = foot + new Vector3(0, tall, -tall * 0.03f);
        shop.Pole(foot, top, 0.20f, 0.09f, wood, 10);

        var canvas = recipe.Colour("sails", 0xF6ECD4, 0);
        var second = recipe.Colour("sails", 0xB8342E, 1);
        string pattern = recipe.Word("sails", "plain", 2);
        // With more stars there is a third sail above the others.
        float[] heights = grown > 0 ? [0.20f, 0.50f, 0.76f, 0.94f] : [0.22f, 0.56f, 0.84f];
        // Neighbouring heights bound a sail, so three entries make two sails. The 0.025 leaves a
        // gap for the yards. wide is half the breadth, and loses 22 percent of the lowest sail's
        // with each step up.
        for (int sail = 0; sail + 1 < heights.Length; sail++)
        {
            float low = heights[sail] * tall, high = (heights[sail + 1] - 0.025f) * tall;
            float wide = shipLength * (main ? 0.25f : 0.20f) * (1 - 0.22f * sail);
            MakeSail(foot, low, high, wide, canvas, second, pattern, main && sail == 0);
        }

        // Crow's nest, shrouds and a pennant.
        shop.Turn(
            foot + new Vector3(0, heights[1] * tall - 0.05f, -0.1f), 10, (0, 0.30f, wood), (0.08f, 0.42f, wood),
            (0.40f, 0.50f, trim), (0.46f, 0.50f, trim), (0.46f, 0.40f, wood), (0.10f, 0.35f, wood),
            (0.10f, 0, wood));
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            for (int line = 0; line < 4; line++)
            {
                float shift = (line - 2.2f) * 0.34f;
                var deck = new Vector3(side * WidthAt(along) * 0.98f, EdgeAt(along) - 0.05f, foot.Z + shift);
                shop.Rope(deck, foot + new Vector3(side * 0.12f, heights[1] * tall, 0), 0.02f, rope);
            }

            for (int rung = 1; rung < 9; rung++)
            {
                float t = rung / 10f;
                var low = new Vector3(side * WidthAt(along) * 0.98f, EdgeAt(along) - 0.05f, foot.Z);
                var high = foot + new Vector3(side * 0.12f, heights[1] * tall, 0);
                var middle = Vector3.Lerp(low, high, t);
                // Rungs shorten as the shrouds close in. At the deck the span would run from
                // -0.785 to 0.275 around the foot, just about the outer shrouds at -0.748 and
                // 0.272.
                float half = 0.55f * (1 - t);
                shop.Rope(middle + new Vector3(0, 0, -0.07f - half * 1.3f), middle + new Vector3(0, 0, half * 0.5f), 0.014f, rope);
            }
        }

        var flag = recipe.Colour("flag", 0xB8342E, 0);
        float flagLength = main ? 2.4f : 1.5f;
        // v runs forward from the mast. The sway is 0 at v = 0, so the cloth stays fixed there,
        // and the breadth shrinks from 0.62 to a fifth of that at the tip.
        Vector3 Pennant(float u, float v) => top + new Vector3(
            0.28f * MathF.Sin(v * 5.5f) * v, -0.35f + (u - 0.5f) * 0.62f * (1 - 0.8f * v) + 0.1f * MathF.Sin(v * 4),
            flagLength * v);
        Hang("flag", top, Sheet.Build(Pennant, 2, 12, 0.03f, (_, v) => v < 0.25f ? second.Lighter(0.5f) : flag));
        shop.Pole(top, top + new Vector3(0, 0.16f, 0), 0.13f, 0.13f, trim, 8);
    }

    /// <summary>Little flags on a line from the top of a mast down to the stern.</summary>
    void MakeBunting(Recipe recipe, int index, int count)
    {
        var (flag, second) = (recipe.Colour("flag", 0xB8342E, 0), recipe.Colour("sails", 0xB8342E, 1));
        var foot = FootOf(index, count);
        Vector3 from = foot + new Vector3(0, shipLength * 0.58f, -0.2f), to = new(0, EdgeAt(0) * 1.1f, ZAt(0));
        const int flags = 14;
        for (int i = 1; i < flags; i++)
        {
            // A straight line with a sag that is 0 at both ends and 0.05 of the ship's length in
            // the middle.
            Vector3 At(float t) => Vector3.Lerp(from, to, t) - new Vector3(0, shipLength * 0.05f * MathF.Sin(t * MathF.PI), 0);
            Vector3 place = At(i / (float)flags), next = At((i + 0.7f) / flags);
            shop.Rope(At((i - 1) / (float)flags), place, 0.015f, rope);
            // At v = 1 both upper corners meet in one point 0.42 lower, so the flag is a triangle.
            // It fills 0.7 of a step and leaves a gap to the next.
            Vector3 Flag(float u, float v) =>
                Vector3.Lerp(Vector3.Lerp(place, next, u), (place + next) / 2 - new Vector3(0.08f, 0.42f, 0), v);
            shop.Add(Sheet.Build(Flag, 2, 2, 0.02f, (_, _) => i % 2 == 0 ? flag : second));
        }
    }

    /// <summary>A square sail between two yards, filled by wind from behind.</summary>
    void MakeSail(Vector3 foot, float low, float high, float half, Paint canvas, Paint second, string pattern, bool withEmblem)
    {
        float height = high - low;
        var front = foot + new Vector3(0, 0, 0.30f);
        // v runs from the upper yard down. The sail widens from 0.86 to 1.0 of half, its lower
        // edge arches up by 0.12 of the height in the middle, and the belly keeps a quarter of its
        // depth at the sides.
        Vector3 Surface(float u, float v)
        {
            float across = u * 2 - 1;
            float belly = MathF.Sin(v * MathF.PI * 0.92f + 0.12f) * (1 - across * across * 0.75f);
            float wide = half * (0.86f + 0.14f * v) * (1 - 0.05f * MathF.Sin(v * MathF.PI));
            return front + new Vector3(
                across * wide, high - v * height + 0.12f * height * v * v * (1 - across * across), belly * half * 0.42f);
        }

        var sail = Sheet.Build(Surface, Fine(withEmblem ? 18 : 12), Fine(withEmblem ? 12 : 8), 0.04f,
            (u, v) => canvas.Darker((int)(u * 6) % 2 == 0 ? 0 : 0.035f));
        // X runs from about -half to half as masts stand at X = 0; adding half * 2 keeps the
        // measure positive across the sail.
        if (pattern == "stripes") sail.Stripes(point => point.X + half * 2, half * 1.0f, half * 3.2f, half * 0.3334f, second);
        else if (pattern == "bands") sail.Stripes(point => point.Y, foot.Y + low, foot.Y + high, height * 0.25f, second);
        // Comes after the pattern so that it covers it. On a patterned sail the two colours change
        // places, which sets a canvas disc against the stripes.
        if (withEmblem)
        {
            PaintEmblem(
                sail, front + new Vector3(0, low + height * 0.52f, 0), height * 0.30f,
                pattern == "plain" ? second : canvas, pattern == "plain" ? canvas : second);
        }

        Hang("sails", front, sail);
        foreach (float y in (ReadOnlySpan<float>)[low - 0.02f, high + 0.06f])
        {
            // The lower yard is the longer one, as the sail is broadest below.
            float wide = half * (y > low ? 0.98f : 1.10f);
            shop.Pole(front + new Vector3(-wide, y, -0.06f), front + new Vector3(0, y, -0.06f), 0.055f, 0.095f, wood);
            shop.Pole(front + new Vector3(0, y, -0.06f), front + new Vector3(wide, y, -0.06f), 0.095f, 0.055f, wood);
        }
    }

    /// <summary>A compass star in a ring.</summary>
    static void PaintEmblem(Part sail, Vector3 centre, float radius, Paint disc, Paint star)
    {
        float Away(Vector3 point) => new Vector2(point.X - centre.X, point.Y - centre.Y).Length();
        // Negative inside the star. beam is 0 along the axes and 1 on the diagonals, so four
        // points reach 0.86 of the radius and the notches between them 0.258.
        float Star(Vector3 point)
        {
            float angle = MathF.Atan2(point.Y - centre.Y, point.X - centre.X);
            float beam = MathF.Abs(MathF.Sin(angle * 2));
            return Away(point) - radius * 0.86f * (0.30f + 0.70f * MathF.Pow(1 - beam, 1.6f));
        }

        sail.Colour(point => Away(point) - radius, disc);
        sail.Colour(Star, star);
        sail.Colour(point => Away(point) - radius * 0.14f, disc);
    }
}
