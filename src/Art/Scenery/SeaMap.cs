/*
 * Paints a sea chart of 1280 by 720 from a recipe onto a Skia canvas. Draw lays the water, then
 * hands the recipe's steps one by one to Thing, which reads their numbers and colours and calls
 * the painter for that word; a storm veil and the dashed route between the stages come last. Later
 * paint covers earlier paint, so an isle has to stand in the recipe before what stands on it. No
 * state is kept between calls: scatter comes from Chance, a hash of fixed seeds, so the same
 * recipe gives the same picture.
 */
using SkiaSharp;
using static Velmora.Art.Brush;

namespace Velmora.Art;

/// <summary>
/// A chapter seen from high above: islands with what stands on them, and the way through its stages. The recipe is drawn line by line:
/// <c>isle = x, y, width, height, shape, ground</c>, then <c>house</c>, <c>tower</c>, <c>lighthouse</c>,
/// <c>tree</c>, <c>palm</c>, <c>peak</c>, <c>rock</c>, <c>tent</c>, <c>wreck</c>, <c>ship</c>,
/// each with its place, size and colours; <c>stop = x, y</c> is a stage.
/// </summary>
public static class SeaMap
{
    public const int Width = 1280, Height = 720;

    /// <summary>
    /// SKColor.Parse throws on text that is no colour, so a misspelt colour in a recipe stops the
    /// drawing.
    /// </summary>
    static SKColor C(string hex) => SKColor.Parse(hex);
    /// <summary>
    /// Gives a number from 0 up to, but not including, 1: uint multiplication that wraps around
    /// mixes the seed, and the low 16 bits are divided by 65536. Equal seeds give equal numbers, so
    /// callers shift them (i + 20, i + 50, i + 70) to get unlike values for one item.
    /// </summary>
    static float Chance(int seed)
    {
        var hash = (uint)seed * 2654435761u + 374761393u;
        hash = (hash ^ hash >> 15) * 2246822519u;
        return ((hash ^ hash >> 13) & 0xffff) / 65536f;
    }

    /// <param name="storm">The same place in bad weather.</param>
    public static void Draw(SKCanvas canvas, Recipe recipe, bool storm)
    {
        SKColor Sea(int place, string usual) => C(recipe.Word("sea", usual, place));
        Water(canvas, Sea(0, "5CC9CB"), Sea(1, "34A5B8"), Sea(2, "1F7F9C"));
        // Faint lines, 142 apart. The level ones are moved up by 40, to 102, 244, 386, 528 and
        // 670; the last three, from 812 on, fall below the canvas.
        for (var i = 1; i < 9; i++) canvas.Fill($"M{i * 142} 0 V720 M0 {i * 142 - 40} H1280", Pen(SKColors.White.Clear(.08f), 1.5f));

        // Index counts the sea and stop lines too, as it runs before the filter. That count
        // becomes the seed, so a line put in above a rock can mirror the rock.
        foreach (var (place, (name, line)) in recipe.Steps.Index()) if (name is not ("sea" or "stop")) Thing(canvas, name, line, place);
        // The veil goes over land and ships but under the route, which stays bright in a storm.
        if (storm) Weather(canvas);
        Route(canvas, Stops(recipe));
    }

    /// <summary>Where the stages are, in their order.</summary>
    public static SKPoint[] Stops(Recipe recipe) =>
        [.. recipe.Each("stop").Select(stop => new SKPoint(stop.Number("stop", 0), stop.Number("stop", 0, 1)))];

    /// <summary>Light over banks, dark over the deep. Both end before the edges, where another map may follow.</summary>
    static void Water(SKCanvas canvas, SKColor high, SKColor middle, SKColor low)
    {
        canvas.Fill(Box(0, 0, Width, Height), 0, Down(Box(0, 0, 1, Height), high, middle, low));
        for (var i = 0; i < 10; i++)
        {
            // Even turns are dark deeps, odd ones light banks, with a radius from 150 to just
            // under 280.
            var (colour, radius) = (i % 2 == 0 ? low : high.Mix(C("8FF0DC"), .5f), 150 + Chance(i + 70) * 130);
            // The glow is squashed to half its height below, so it reaches radius sideways but
            // radius / 2 up and down. With a radius of 150 the middle lies between 150 and 1130
            // across and between 75 and 645 down, which keeps the glow on the map.
            var (x, y) = (radius + Chance(i + 20) * (Width - 2 * radius), radius / 2 + Chance(i + 50) * (Height - radius));
            canvas.At(x, y, 1, () =>
            {
                canvas.Scale(1, .5f);
                canvas.Dot(0, 0, radius, Glow(0, 0, radius, colour.Clear(.4f), colour.Clear(.2f), colour.Clear(0)));
            });
        }
        // Wavelets start between 20 and 1220 across and end at most 30 units further, at up to 1.5
        // times their size: 1265, short of the edge at 1280.
        for (var i = 0; i < 170; i++) canvas.At(20 + Chance(i * 2) * 1200, 60 + Chance(i * 2 + 1) * 650, .6f + Chance(i + 400) * .9f, () =>
        {
            canvas.Fill("M2 5 q7 -5 14 0 t14 0", Pen(low.Darker(.3f).Clear(.2f), 3));
            canvas.Fill("M0 0 q7 -5 14 0 t14 0", Pen(SKColors.White.Clear(.3f), 2));
        });
    }

    static void Thing(SKCanvas canvas, string name, Recipe line, int seed)
    {
        // usual is the value for a place that the line leaves out. Places count from 0 over
        // numbers and colours alike, so the colours of a house, at 4 and 5, follow x, y, width and
        // height.
        float N(int place, float usual = 0) => line.Number(name, usual, place);
        SKColor Colour(int place, string usual) => C(line.Word(name, usual, place));
        var (x, y, size) = (N(0), N(1), N(2, 40));
        switch (name)
        {
            // An isle reads its third number again without the usual 40, so a width left out is 0.
            // The shape is cut to a whole number.
            case "isle": Isle(canvas, x, y, N(2), N(3), (int)N(4), Colour(5, "86C25F")); break;
            case "tree": Tree(canvas, x, y, size, Colour(3, "5FA552")); break;
            case "palm": Palm(canvas, x, y, size, N(3, .2f)); break;
            // Height follows from width when left out: a house of 40 gets walls of 28, a tower of
            // 40 gets 68.
            case "house": House(canvas, x, y, size, N(3, size * .7f), Colour(4, "FFF1D2"), Colour(5, "D9573C")); break;
            case "tower": Tower(canvas, x, y, size, N(3, size * 1.7f), Colour(4, "CBB8B0"), Colour(5, "7A3A5A")); break;
            case "lighthouse": Lighthouse(canvas, x, y, size); break;
            case "peak": Peak(canvas, x, y, size, Colour(3, "A98B7C")); break;
            case "rock": Rock(canvas, x, y, size, Colour(3, "7D8A8E"), seed); break;
            case "tent": Tent(canvas, x, y, size, Colour(3, "E2482F")); break;
            case "wreck": Wreck(canvas, x, y, size); break;
            case "ship": Ship(canvas, x, y, size / 100, Colour(3, "A8452F"), Colour(4, "FFF2D6")); break;
            // A word without a painter ends the drawing with an error made from its recipe line,
            // rather than leaving a gap in the map.
            default: throw line.Wrong(name, $"nobody can draw a {name}");
        }
    }

    static void Route(SKCanvas canvas, SKPoint[] stops)
    {
        // Without stops there is no stops[0] to start from. A single stop gets past this, but its
        // path has a starting point and no curve, so nothing shows.
        if (stops.Length == 0) return;
        // Invariant formatting keeps the decimal point; a comma from the machine's culture would
        // spoil the path text.
        var way = FormattableString.Invariant($"M{stops[0].X} {stops[0].Y}");
        for (var i = 1; i < stops.Length; i++)
        {
            // The bend changes sides from stretch to stretch. From (100, 100) to (300, 200) with i
            // = 1 the control point is (184.4, 124), and the curve passes half as far from the
            // middle (200, 150) as that point does.
            var (from, to, bend) = (stops[i - 1], stops[i], i % 2 == 0 ? 26 : -26);
            way += FormattableString.Invariant($" Q{(from.X + to.X) / 2 + bend * .6f} {(from.Y + to.Y) / 2 + bend} {to.X} {to.Y}");
        }
        foreach (var (colour, width, down) in new[] { (C("0E4A5E").Clear(.45f), 8f, 3f), (C("FFFAD0"), 6f, 0f) })
        {
            using var path = Path(way);
            path.Offset(0, down);
            var pen = Pen(colour, width);
            pen.PathEffect = SKPathEffect.CreateDash([12, 13], 0);
            canvas.Fill(path, pen);
        }
    }

    static void Weather(SKCanvas canvas)
    {
        canvas.Fill(Box(0, 0, Width, Height), 0,
            Down(Box(0, 0, 1, Height), C("1B2747").Clear(.78f), C("22335A").Clear(.55f), C("0E1D33").Clear(.7f)));
        // Starting points run to 1340, past the right edge, as the streaks slant left while they
        // fall. Their opacity lies between .08 and .24.
        for (var i = 0; i < 260; i++)
            canvas.Fill($"M{Chance(i * 3 + 5) * 1340} {Chance(i * 3 + 6) * 720} l-8 26",
                Pen(C("BFD8F0").Clear(.08f + .16f * Chance(i)), 1.6f));
    }

    /// <summary>
    /// width and height reach from the middle to the shore, so a width of 100 is about 200 across.
    /// The three sines swing that reach by at most a quarter, and shape shifts them to give another
    /// coast. more is added after the swing, so a rim stays nearly even around the isle: 100 at a
    /// swing of 1.2 with more 8 reaches 128. The caller disposes the path.
    /// </summary>
    static SKPath Blob(float x, float y, float width, float height, int shape, float more)
    {
        using var builder = new SKPathBuilder();
        // Step 90 is a full turn and lands where step 0 began. The sines repeat 2, 3 and 5 times a
        // turn; a fraction there would leave a notch where the ends meet.
        for (var step = 0; step <= 90; step++)
        {
            var angle = step / 90f * MathF.Tau;
            var wave = 1 + .13f * MathF.Sin(angle * 2 + shape) + .08f * MathF.Sin(angle * 3 + shape * 1.7f)
                + .04f * MathF.Sin(angle * 5 + shape * 2.3f);
            var point = new SKPoint(x + (width * wave + more) * MathF.Cos(angle), y + (height * wave + more * .8f) * MathF.Sin(angle));
            if (step == 0) builder.MoveTo(point); else builder.LineTo(point);
        }
        builder.Close();
        return builder.Detach();
    }

    /// <summary>Shallows, sand and meadow.</summary>
    static void Isle(SKCanvas canvas, float x, float y, float width, float height, int shape, SKColor ground)
    {
        void Layer(float down, float more, SKPaint paint)
        {
            using var blob = Blob(x, y + down, width, height, shape, more);
            canvas.Fill(blob, paint);
        }
        // Both paints share this blur, so it has to live until their layers are drawn.
        using (var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 20))
        {
            var (bank, shade) = (Flat(C("8FF0DC").Clear(.4f)), Flat(C("0E3A5E").Clear(.35f)));
            bank.MaskFilter = shade.MaskFilter = soft;
            Layer(8, 60, bank);
            Layer(26, 6, shade);
        }
        Layer(0, 34, Flat(C("9FEBDD").Clear(.3f)));
        Layer(0, 20, Flat(C("C4F5E6").Clear(.45f)));
        // The earth has the size of the sand painted over it but sits 9 lower, so just a strip
        // along the lower shore stays visible.
        Layer(9, 8, Flat(C("A8724E")));
        Layer(0, 8, Down(Box(x, y - height, 1, height * 2), C("FFF0C8"), C("F2CF94")));
        Layer(0, 8, Pen(C("8A5A42").Clear(.6f), 1.8f));
        // The same shape number makes the grass follow the bends of the coast.
        using var meadow = Blob(x, y + 1, width * .86f, height * .82f, shape, 0);
        canvas.Fill(meadow, Down(meadow.Bounds, ground.Lighter(.12f), ground.Darker(.12f)));
        canvas.Fill(meadow, Pen(ground.Darker(.45f).Clear(.55f), 2));
        // The light patches have their middles up to .8 of the width and .75 of the height away,
        // so some can cross the edge of the grass; Within holds them to it.
        canvas.Within(meadow, () =>
        {
            for (var i = 0; i < 12; i++)
                canvas.Oval(x + (Chance(shape + i) - .5f) * width * 1.6f, y + (Chance(shape + i + 40) - .5f) * height * 1.5f, 22, 8,
                    Flat(SKColors.White.Clear(.1f)));
        });
    }

    /// <summary>
    /// Drawn about one unit high, so At scales by size itself and not by size / 100 as for the
    /// palm.
    /// </summary>
    static void Tree(SKCanvas canvas, float x, float y, float size, SKColor leaf) => canvas.At(x, y, size, () =>
    {
        canvas.Fill("M-.06 0 L-.03 -.5 H.04 L.08 0 Z", Flat(C("6B4433")));
        (float X, float Y, float Radius)[] puffs = [(-.24f, -.5f, .22f), (.24f, -.48f, .21f), (0, -.42f, .24f),
            (-.12f, -.74f, .22f), (.14f, -.72f, .2f)];
        // Three passes over the whole crown, not three for one puff after another: the dark discs
        // are .035 larger, and the second pass covers them where puffs overlap, which leaves an
        // outline around the crown.
        foreach (var puff in puffs) canvas.Dot(puff.X, puff.Y, puff.Radius + .035f, Flat(leaf.Darker(.55f)));
        foreach (var puff in puffs) canvas.Dot(puff.X, puff.Y, puff.Radius, Flat(leaf.Darker(.12f)));
        // Moved up and left by a third of the radius and .62 as large, the light spot ends at
        // about .95 of the radius, inside its puff.
        foreach (var puff in puffs)
            canvas.Dot(puff.X - puff.Radius * .22f, puff.Y - puff.Radius * .25f, puff.Radius * .62f, Flat(leaf.Lighter(.16f)));
    });

    static void Palm(SKCanvas canvas, float x, float y, float size, float lean) => canvas.At(x, y, size / 100, () =>
    {
        // lean is a share of the height: .2 puts the crown 20 to the right of the foot, 100 up.
        var top = lean * 100;
        FormattableString trunk = $"M0 0 Q{top * .15f} -60 {top} -100";
        canvas.Fill(trunk, Pen(C("4A2E2E"), 8.5f));
        canvas.Fill(trunk, Pen(C("B0764A"), 5.5f));
        foreach (var (angle, leaf) in new[] { (200, "2F7F52"), (340, "2F7F52"), (172, "3F9A55"), (8, "3F9A55"), (235, "6CC05A"),
            (305, "6CC05A"), (270, "6CC05A") })
        {
            // Angles are in degrees, with 270 pointing up. Leaves to the left are mirrored and
            // turned by angle - 180 (200 becomes 20), which keeps their notched edge below;
            // turning the frond by 200 would put it on top.
            var left = angle is > 90 and < 270;
            canvas.At(top, -100, 1, () =>
            {
                if (left) canvas.Scale(-1, 1);
                const string frond = "M0 0 C20 -22 48 -20 66 10 L56 6 L54 14 L44 6 L40 14 L30 5 L26 11 L16 3 Z";
                canvas.Fill(frond, Flat(C(leaf)));
                canvas.Fill(frond, Pen(C(leaf).Darker(.5f), 2));
            }, left ? angle - 180 : angle);
        }
        canvas.Dot(top - 3, -95, 4, Flat(C("7A4A2E")));
        canvas.Dot(top + 4, -94, 4, Flat(C("8E5A35")));
    });

    /// <summary>
    /// The line is measured in the units of the canvas at that moment: inside At it grows with the
    /// thing, while House and Tower draw in map units and keep one weight at any size. The path is
    /// a FormattableString, so even texts without numbers carry a $.
    /// </summary>
    static void Shape(SKCanvas canvas, FormattableString path, SKColor colour, float line = 1.4f)
    {
        canvas.Fill(path, Flat(colour));
        canvas.Fill(path, Pen(colour.Darker(.6f), line));
    }
    /// <summary>
    /// x is the middle of the pane, y its upper edge.
    /// </summary>
    static void Pane(SKCanvas canvas, float x, float y, float width, float height) =>
        Shape(canvas, $"M{x - width / 2} {y} h{width} v{height} h{-width} Z", C("FFE08A"), 1.2f);

    /// <summary>
    /// x and y are the lower left corner of the front wall, not the middle as for a tower. The side
    /// runs back to the right by .6 of the width, so a house 40 wide covers 64 across plus the
    /// overhang of the roof, and the gable adds 20 to the walls.
    /// </summary>
    static void House(SKCanvas canvas, float x, float y, float width, float height, SKColor wall, SKColor roof)
    {
        var (gable, deep) = (width * .5f, width * .6f);
        var up = deep * .16f;
        Shape(canvas, $"M{x + width} {y} l{deep} {-up} v{-height} l{-deep} {up} Z", wall.Darker(.24f));
        Shape(canvas, $"M{x} {y} V{y - height} L{x + width / 2} {y - height - gable} L{x + width} {y - height} V{y} Z", wall);
        Shape(canvas, $"M{x + width / 2} {y - height - gable - 2} l{deep} {-up} L{x + width + deep + 3} {y - height - up + 2} L{x + width + 3} {y - height + 2} Z", roof);
        FormattableString eaves = $"M{x - 3} {y - height + 3} L{x + width / 2} {y - height - gable} L{x + width + 3} {y - height + 3}";
        canvas.Fill(eaves, Pen(roof.Darker(.6f), width * .1f + 2.4f));
        canvas.Fill(eaves, Pen(roof.Lighter(.12f), width * .1f));
        Pane(canvas, x + width * .28f, y - height * .75f, width * .18f, height * .3f);
        Pane(canvas, x + width + deep / 2, y - height * .72f, width * .16f, height * .3f);
        Shape(canvas, $"M{x + width * .6f} {y} v{-height * .5f} q{width * .1f} {-height * .16f} {width * .2f} 0 V{y} Z", C("6A4434"), 1);
    }

    /// <summary>
    /// x is the middle, y the foot. Roof and flagpole rise 1.7 times the width above the wall, so a
    /// tower 40 wide with its usual 68 of wall is 136 tall.
    /// </summary>
    static void Tower(SKCanvas canvas, float x, float y, float width, float height, SKColor wall, SKColor roof)
    {
        Shape(canvas, $"M{x - width / 2} {y} v{-height} h{width} v{height} Z", wall);
        canvas.Fill($"M{x} {y} v{-height} h{width / 2} v{height} Z", Flat(wall.Darker(.3f).Clear(.5f)));
        for (var floor = 0; floor < 2; floor++) Pane(canvas, x, y - height * (.85f - floor * .42f), width * .22f, width * .3f);
        var top = y - height;
        Shape(canvas, $"M{x - width * .66f} {top} C{x - width * .3f} {top - width * .4f} {x - width * .08f} {top - width * .9f} {x} {top - width * 1.25f} C{x + width * .08f} {top - width * .9f} {x + width * .3f} {top - width * .4f} {x + width * .66f} {top} Z", roof, 1.8f);
        canvas.Fill($"M{x} {top - width * 1.2f} v{-width * .5f}", Pen(C("4A2E2E"), 2));
        Shape(canvas, $"M{x} {top - width * 1.7f} l{width * .55f} {width * .16f} {-width * .55f} {width * .16f} Z", C("E2482F"), 1);
    }

    static void Lighthouse(SKCanvas canvas, float x, float y, float height) => canvas.At(x, y, height / 100, () =>
    {
        canvas.Dot(0, -82, 50, Glow(0, -82, 50, C("FFF3B8").Clear(.75f), C("FFE08A").Clear(0)));
        Shape(canvas, $"M-12.4 0 L-7.2 -74 H7.2 L12.4 0 Z", C("FFFDF2"), 2);
        // wide is half the wall's width at the height low. The wall narrows from 12.4 to 7.2 over
        // 74, about .07 a unit: 11.7 at 10, 9.5 at 42, and 1.1 less over the 16 of a stripe.
        // Another wall outline needs other numbers here.
        foreach (var (low, wide) in new[] { (10f, 11.7f), (42f, 9.5f) })
            canvas.Fill($"M{-wide} {-low} h{wide * 2} l-1.1 -16 H{-wide + 1.1f} Z", Flat(C("D9432F")));
        canvas.Fill("M2 0 L1 -74 H7.2 L12.4 0 Z", Flat(C("5A3540").Clear(.22f)));
        Shape(canvas, $"M-6 -78 h12 v-12 h-12 Z", C("FFF2A8"), 2);
        Shape(canvas, $"M-11 -74 h22 v-4.5 h-22 Z", C("8A4A4F"), 1);
        Shape(canvas, $"M-9 -89.5 Q0 -108 9 -89.5 Z", C("D9432F"), 2);
        Shape(canvas, $"M-3 0 v-9 q3 -5 6 0 v9 Z", C("5A3540"), 1);
    });

    static void Peak(SKCanvas canvas, float x, float y, float size, SKColor rock) => canvas.At(x, y, size / 100, () =>
    {
        using var mountain = Path("M-62 0 L-22 -58 L-8 -50 L6 -84 L30 -36 L40 -42 L68 0 Q0 12 -62 0 Z");
        canvas.Fill(mountain, Down(mountain.Bounds, rock.Lighter(.25f), rock));
        // Shadow and snow are cut roughly, past the mountain's edge, and Within trims them. The
        // outline comes afterwards, over their ends.
        canvas.Within(mountain, () =>
        {
            canvas.Fill("M6 -84 L2 -40 L16 -20 L10 20 H100 V-100 Z", Flat(rock.Darker(.4f).Clear(.55f)));
            canvas.Fill("M-10 -60 L0 -56 L5 -66 L12 -56 L22 -60 L6 -90 Z", Flat(C("FFFBF0")));
        });
        canvas.Fill(mountain, Pen(rock.Darker(.6f), 2.2f));
    });

    /// <summary>A tooth of stone with the sea around it.</summary>
    static void Rock(SKCanvas canvas, float x, float y, float size, SKColor stone, int seed) => canvas.At(x, y, size / 100, () =>
    {
        // An even seed mirrors the stone together with its shadow side.
        if (seed % 2 == 0) canvas.Scale(-1, 1);
        canvas.Oval(0, 2, 70, 17, Flat(SKColors.White.Clear(.45f)));
        canvas.Oval(0, 4, 54, 11, Flat(C("0E4A5E").Clear(.35f)));
        using var tooth = Path("M-46 4 L-34 -36 L-14 -30 L4 -92 L22 -48 L32 -52 L46 4 Q0 14 -46 4 Z");
        canvas.Fill(tooth, Down(tooth.Bounds, stone.Lighter(.3f), stone, stone.Darker(.25f)));
        canvas.Within(tooth, () => canvas.Fill("M4 -92 L0 -40 L12 -18 L6 20 H80 V-100 Z", Flat(stone.Darker(.45f).Clear(.5f))));
        canvas.Fill(tooth, Pen(stone.Darker(.65f), 3));
    });

    /// <summary>A stall of the market.</summary>
    static void Tent(SKCanvas canvas, float x, float y, float size, SKColor cloth) => canvas.At(x, y, size / 100, () =>
    {
        canvas.Fill("M-42 0 V-48 M42 0 V-48", Pen(C("6B4433"), 6));
        Shape(canvas, $"M-40 0 V-24 H40 V0 Z", C("B07C50"), 3);
        // Stripes are 12 broad above and 20 below, and their edges meet: stripe 0 ends at -18
        // above and -30 below, where stripe 1 begins. The odd number gives both outer stripes the
        // cloth colour.
        for (var i = 0; i < 5; i++)
            Shape(canvas, $"M{-50 + i * 20} -46 L{-30 + i * 12} -84 h12 L{-30 + i * 20} -46 q-10 14 -20 0 Z",
                i % 2 == 0 ? cloth : C("FFF6E0"), 2.4f);
        foreach (var (at, good) in new[] { (-24f, "F5B335"), (0f, "6CC05A"), (24f, "E2482F") }) canvas.Dot(at, -28, 8, Flat(C(good)));
    });

    static void Wreck(SKCanvas canvas, float x, float y, float size) => canvas.At(x, y, size / 100, () =>
    {
        canvas.Oval(0, 4, 78, 14, Flat(SKColors.White.Clear(.4f)));
        canvas.Fill("M-6 -20 L20 -104 M4 -62 L44 -52", Pen(C("4A2E2A"), 8));
        canvas.Fill("M-6 -20 L20 -104 M4 -62 L44 -52", Pen(C("A87850"), 4.5f));
        Shape(canvas, $"M-70 -34 L-48 4 H40 L66 -8 L52 -24 L30 -18 L24 -30 L6 -22 L-20 -30 L-40 -24 Z", C("8E5A3A"), 3.5f);
        canvas.Fill("M-58 -14 L44 -8", Pen(C("4A2E2A").Clear(.7f), 3));
    }, -7);

    /// <summary>
    /// Takes a scale, not a size: Thing has already divided by 100.
    /// </summary>
    static void Ship(SKCanvas canvas, float x, float y, float scale, SKColor hull, SKColor cloth) => canvas.At(x, y, scale, () =>
    {
        canvas.Fill("M-62 4 C-30 14 40 14 66 4 L50 16 C10 22 -30 20 -56 14 Z", Flat(C("0E4A5E").Clear(.4f)));
        canvas.Fill("M-26 -20 V-104 M20 -20 V-118 M52 -34 L82 -52", Pen(C("4A2E2E"), 5));
        // On the first mast the upper sail is 28 broad and hangs from 98 to 68, the lower one is
        // 40 broad and hangs from 62 to 26.
        foreach (var (mast, top, wide) in new[] { (-26f, 98f, 20f), (20f, 112f, 25f) })
            for (var sail = 0; sail < 2; sail++)
                Shape(canvas, $"M{mast - wide * (.7f + sail * .3f)} {-top + sail * 36} q{wide * .9f} 7 {wide * (1.4f + sail * .6f)} 0 q{wide * .3f} 16 0 {30 + sail * 6} q{-wide * .8f} 8 {-wide * (1.4f + sail * .6f)} 0 q{wide * .24f} -16 0 {-30 - sail * 6} Z", cloth, 2.4f);
        Shape(canvas,
            $"M-66 -42 L-40 -38 L-36 -24 C-10 -18 24 -18 42 -28 L66 -36 C64 -14 56 0 46 8 H-50 C-60 0 -64 -20 -66 -42 Z", hull, 3);
        canvas.Fill("M-60 -18 C-20 -8 24 -8 62 -18", Pen(C("F5B335"), 3.5f));
        canvas.Fill("M-60 8 q14 -7 26 0 t26 0 t26 0 t26 0", Pen(SKColors.White.Clear(.85f), 4));
        // These heights repeat the mast tops of the stroke above, V-104 and V-118, and have to
        // change with them.
        foreach (var (mast, top) in new[] { (-26f, 104f), (20f, 118f) }) Shape(canvas, $"M{mast} {-top} l18 5 -18 6 Z", C("E2482F"), 1.4f);
    });
}
