using SkiaSharp;
using static Velmora.Art.Brush;

namespace Velmora.Art;

/// <summary>
/// Draws the person of a figure recipe from the shoulders up, in a box of 200 by 200: the head stands around (100, 100),
/// the lower edge cuts the shoulders. Light falls from the upper left.
/// </summary>
public sealed class Portraits(Pieces pieces)
{
    static readonly SKColor dark = new(38, 18, 36);

    public void Draw(SKCanvas canvas, Recipe recipe, float x, float y, float scale) =>
        canvas.At(x, y, scale, () => new Sitting(canvas, recipe, pieces).Draw());

    /// <summary>One person being drawn.</summary>
    sealed class Sitting
    {
        readonly SKCanvas canvas;
        readonly Recipe recipe;
        readonly Pieces pieces;
        readonly bool woman;
        readonly float width, jaw, eyeSize;
        readonly string mood, mouth;
        readonly SKColor skin, shade;
        readonly SKPath body;

        public Sitting(SKCanvas canvas, Recipe recipe, Pieces pieces)
        {
            (this.canvas, this.recipe, this.pieces) = (canvas, recipe, pieces);
            FigureMaker.Words.Check(recipe);
            woman = recipe.Word("sex", "male") == "female";
            (width, jaw) = recipe.Word("build", "normal") switch
            {
                "giant" => (49f, 27f), "stocky" => (48, 23), "round" => (50, 20), "slim" => (43, 14), "child" => (46, 12), _ => (45, 18),
            };
            if (woman) (width, jaw) = (width * .96f, jaw * .62f);
            eyeSize = recipe.Word("build", "") == "child" ? 1.14f : 1;
            mood = recipe.Word("eyes", "calm", 1);
            mouth = recipe.Word("mouth",
                recipe.Word("manner", "") switch { "bold" => "grin", "clever" => "smirk", "lazy" => "plain", _ => "smile" });
            skin = Colour("skin");
            shade = skin.Darker(.2f).Mix(new SKColor(196, 74, 70), .14f);
            float s = woman ? 12 : recipe.Word("build", "") switch { "slim" or "child" => 9, "giant" => -8, _ => 0 };
            body = Path($"M{14 + s} 214 C{16 + s} 186 {34 + s} 178 {58 + s * .6f} 172 L{82 + s * .3f} 164 C90 178 110 178 {118 - s * .3f} 164 L{142 - s * .6f} 172 C{166 - s} 178 {184 - s} 186 {186 - s} 214 Z");
        }

        public void Draw()
        {
            var kind = recipe.Word("kind", "human");
            var hat = recipe.Word("hat", "none");
            var hair = recipe.Word("hair", "none");
            // A hat presses the hair down; bands leave it free.
            var pressed = hat is not ("none" or "headband");
            if (kind == "human")
            {
                if (hair != "bun" || !pressed) Piece("back." + hair);
                Neck();
            }
            if (kind != "golem") Piece("shirt." + recipe.Word("shirt", kind == "human" ? "plain" : "none"));
            Piece("coat." + recipe.Word("coat", "none"));
            if (recipe.Has("cape")) Piece("cape");
            if (recipe.Has("scarf")) Piece("scarf");
            Extra("bandolier");
            Extra("epaulettes");
            if (kind != "human")
            {
                Piece("kind." + kind);
                canvas.At(0, kind == "octopus" ? -30 : kind == "crab" ? 16 : -8, 1, () => Piece("hat." + hat));
                return;
            }
            Head();
            canvas.Save();
            if (pressed) canvas.ClipRect(Box(0, 62, 200, 160));
            Piece("hair." + hair);
            canvas.Restore();
            Piece("hat." + hat);
        }

        void Piece(string name) => pieces.Draw(canvas, name, Colour, body);
        void Extra(string name) { if (recipe.Lists("extras", name)) Piece(name); }

        /// <summary>A colour by the name of its line; "hat2" is the second colour of the hat.</summary>
        SKColor Colour(string name)
        {
            if (name == "eyes") return Iris;
            var place = char.IsDigit(name[^1]) ? name[^1] - '0' : 1;
            var line = name.TrimEnd('2', '3');
            // Lines that hold nothing but colours count from the first value.
            if (line is "skin" or "scarf" or "fins" or "moss" or "gloves") place--;
            var rgb = recipe.Dye(line, place).Colour * 255;
            return new((byte)(rgb.X + .5f), (byte)(rgb.Y + .5f), (byte)(rgb.Z + .5f));
        }

        SKColor Iris => SKColor.Parse(recipe.Word("eyes", "brown") switch
        {
            "blue" => "3E8FD0", "green" => "4FA05A", "grey" => "7C8FA6", "amber" => "D08A22", "violet" => "8A58C8",
            "red" => "C8433A", _ => "8A5228",
        });

        // ---- Head ----

        void Neck()
        {
            float wide = woman ? 13 : 19;
            using var neck = Path($"M{100 - wide} 132 V168 C{100 - wide} 186 {100 + wide} 186 {100 + wide} 168 V132 Z");
            Pieces.Shape(canvas, neck, skin.Darker(.05f));
            canvas.Within(neck,
                () => canvas.Fill("M70 130 H130 V156 Q100 172 70 156 Z", Flat(skin.Darker(.3f).Mix(new SKColor(196, 74, 70), .12f))));
        }

        void Head()
        {
            float w = width, chin = woman ? 149 : 152, low = woman ? .72f : .8f + jaw / 160;
            using var face = Path($"M{100 - w} 94 C{100 - w - 2} 46 {100 + w + 2} 46 {100 + w} 94 C{100 + w} 116 {100 + w * low} {chin - 16} {100 + jaw} {chin - 2} Q100 {chin + 3} {100 - jaw} {chin - 2} C{100 - w * low} {chin - 16} {100 - w} 116 {100 - w} 94 Z");
            using var ear = Path($"M{103 - w} 98 C{90 - w} 90 {87 - w} 104 {92 - w} 114 C{95 - w} 121 {102 - w} 121 {104 - w} 116 Z");
            using var other = ear.Mirror(100);
            Pieces.Shape(canvas, ear, skin);
            Pieces.Shape(canvas, other, skin);
            canvas.Fill(face, Flat(skin));
            canvas.Within(face, () =>
            {
                // Hard shade on the side away from the light, and below hat and hair.
                canvas.Fill($"M{100 + w * .72f} 60 C{100 + w * .95f} 96 {100 + w * .8f} 128 {100 + jaw * .3f} 156 H170 V60 Z",
                    Flat(shade.Clear(.75f)));
                var covered = recipe.Word("hat", "none") != "none" || recipe.Word("hair", "none") is not ("none" or "bald");
                if (covered) canvas.Fill("M40 40 H160 V88 C130 78 84 76 40 96 Z", Flat(shade.Clear(.8f)));
                var blush = skin.Mix(new SKColor(236, 84, 84), .62f);
                foreach (var x in (ReadOnlySpan<float>)[73, 127])
                    canvas.Dot(x, 126, 13, Glow(x, 126, 13, blush.Clear(woman ? .75f : .4f), blush.Clear(0)));
            });
            canvas.Fill(face, Pen(Pieces.Line(skin), 3));
            Extra("freckles");
            Extra("blush");
            var beard = recipe.Word("beard", "none");
            Piece("beard." + beard);
            if (beard is "moustache" or "full" or "long" or "braided") Piece("whiskers");
            Nose();
            Mouth();
            Eye(-1);
            if (!recipe.Lists("extras", "eyepatch")) Eye(1);
            Extra("scar");
            Extra("eyepatch");
        }

        void Nose()
        {
            var (shape, line) = recipe.Word("nose", "button") switch
            {
                "long" or "hook" => ("M101 104 L110 127 C107 133 95 132 92 126 Z", "M92 126 Q101 134 110 127"),
                "big" => ("M100 108 C112 112 114 128 102 130 C88 131 87 116 100 108 Z", "M89 123 Q93 133 103 131 Q112 129 111 121"),
                _ when woman => ("M100 117 L104 125 L98 126 Z", "M97 126 Q101 127.5 104 125"),
                _ => ("M101 110 L108 125 C106 129 97 129 95 125 Z", "M94 125 Q101 131 108 125"),
            };
            canvas.Fill(shape, Flat(shade));
            canvas.Fill(line, Pen(Pieces.Line(skin).Clear(.8f), 2));
        }

        void Eye(int side)
        {
            float x = 100 + side * 21.5f, y = 107, w = (woman ? 12.5f : 10.5f) * eyeSize;
            var (open, slant, lift) = mood switch
            {
                "stern" => (7f, 3f, -4.5f),
                "happy" => (11, 1, 3),
                "sleepy" => (6.5f, -2, 2.5f),
                "wild" => (13, 2, 1),
                _ => (9.5f, 1.5f, .5f),
            };
            var h = open * (woman ? 1.08f : .92f) * eyeSize;
            float inX = x - side * w, outX = x + side * w, inY = y + 2, outY = y - slant;
            if (mood == "happy" && (mouth == "grin" || mouth == "smile" && woman))
                canvas.Fill($"M{inX} {y + 3} Q{x} {y - 11} {outX} {y + 2}", Pen(dark, 4.4f));
            else Open();

            // The brow carries the temper: a stroke that thins outwards.
            if (mouth == "smirk" && side == 1) lift += 3;
            float brow = y - Math.Max(h, 9) - (woman ? 7.5f : 5.5f), thick = (woman ? 3 : 5.4f) * recipe.Number("brows", 1),
                inner = brow - lift * .6f + 2, outer = brow + lift * .5f;
            var colour = (recipe.Word("hair", "none") is "none" or "bald" ? new SKColor(80, 54, 48) : Colour("hair")).Darker(.38f);
            canvas.Fill($"M{x - side * (w - 1)} {inner - thick * .5f} C{x} {brow - 6 - thick * .5f} {x + side * w * .7f} {outer - 4} {x + side * (w + 3)} {outer + 1} C{x + side * w * .6f} {outer - 1} {x} {brow - 4 + thick * .5f} {x - side * (w - 1)} {inner + thick * .6f} Z", Flat(colour));

            void Open()
            {
                var upper = FormattableString.Invariant(
                    $"M{inX} {inY} C{x - side * w * .6f} {y - h * 1.25f} {x + side * w * .55f} {y - h * 1.45f} {outX} {outY}");
                using var white = Path(upper + FormattableString.Invariant(
                    $" C{x + side * w * .85f} {y + h * .95f} {x - side * w * .45f} {y + h * 1.15f} {inX} {inY} Z"));
                canvas.Fill(white, Flat(new SKColor(255, 252, 244)));
                canvas.Within(white, () =>
                {
                    float r = Math.Max(7.4f * eyeSize, h * .84f), ix = x - side * .8f, iy = y - h * .06f;
                    canvas.Oval(ix, iy, r * .9f, r, Down(Box(ix, iy - r, 1, r * 2), Iris.Darker(.45f), Iris, Iris.Lighter(.4f)));
                    canvas.Oval(ix, iy, r * .9f, r, Pen(Iris.Darker(.6f), 1.6f));
                    canvas.Oval(ix, iy - .5f, r * .42f, r * .52f, Flat(dark));
                    canvas.Fill(upper, Pen(new SKColor(60, 30, 70, 80), 8));
                    canvas.Oval(ix - 2.8f, iy - r * .42f, r * .3f, r * .36f, Flat(SKColors.White));
                    canvas.Dot(ix + 2.8f, iy + r * .5f, r * .15f, Flat(SKColors.White.Clear(.85f)));
                });
                canvas.Fill(upper, Pen(dark, woman ? 4.2f : 3.6f));
                if (woman) canvas.Fill($"M{outX - side * 2} {outY - 1} L{outX + side * 5} {outY - 6} M{outX - side * 4} {outY - 4} L{outX + side * 1.5f} {outY - 10}", Pen(dark, 2.6f));
                canvas.Fill($"M{outX - side * 2} {y + h * .35f} Q{x + side * w * .4f} {y + h * .95f} {x - side * w * .2f} {y + h * .86f}",
                    Pen(dark.Clear(.55f), 1.5f));
            }
        }

        void Mouth() => canvas.At(100, woman ? 135 : 137, woman ? .88f : 1, () =>
        {
            var ink = new SKColor(88, 24, 34);
            switch (mouth)
            {
                case "grin":
                    using (var open = Path("M-15 -3 Q0 2 15 -3 C14 9 7 12 0 12 C-7 12 -14 9 -15 -3 Z"))
                    {
                        canvas.Fill(open, Flat(ink));
                        canvas.Within(open, () =>
                        {
                            canvas.Fill("M-16 -6 H16 V3 Q0 6 -16 3 Z", Flat(new SKColor(255, 252, 244)));
                            canvas.Oval(0, 12, 8, 5, Flat(new SKColor(232, 92, 92)));
                        });
                        canvas.Fill(open, Pen(ink, 2.6f));
                    }
                    return;
                case "smile": canvas.Fill("M-12 -2 Q0 8 12 -2 M-13 -4 L-11 -1 M13 -4 L11 -1", Pen(ink, 2.8f)); break;
                case "smirk": canvas.Fill("M-9 2 Q4 5 12 -4 M10 -6 L14 -3", Pen(ink, 2.8f)); break;
                case "frown": canvas.Fill("M-10 3 Q0 -3 10 3", Pen(ink, 3.2f)); break;
                default: canvas.Fill("M-8 0 Q0 2.5 8 0", Pen(ink, 3)); break;
            }
            if (woman) canvas.Fill("M-5 6 Q0 9 5 6", Pen(new SKColor(214, 84, 88, 170), 2.6f));
        });
    }
}
