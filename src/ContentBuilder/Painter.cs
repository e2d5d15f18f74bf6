using System.Numerics;
using SkiaSharp;

namespace Velmora.ContentBuilder;

/// <summary>Draws one picture of each kind that the lists in pictures/ know. It may be used by several threads at once.</summary>
sealed class Painter
{
    static readonly SKColor rim = Palette.Ink;

    readonly Content content;
    readonly Symbols symbols;
    readonly Icons icons;
    readonly Portraits portraits;
    readonly SKTypeface letters;

    public Painter(Content content)
    {
        this.content = content;
        symbols = Symbols.Read(content.Text("symbols/symbols.txt"), "symbols/symbols.txt");
        icons = new(symbols, content.Recipe("symbols/icons.txt"));
        Signs = new(symbols, content.Recipe("symbols/signs.txt"));
        portraits = new(Pieces.Read(content.Text("portraits/pieces.txt"), symbols, "portraits/pieces.txt"));
        letters = Fonts.Find(content, "Sansita_800ExtraBold.ttf") is { } font ? SKTypeface.FromFile(font)
            : SKTypeface.FromFamilyName(null, SKFontStyle.Bold);
    }

    public Signs Signs { get; }
    /// <summary>What its words are written with; another one, as long as npm has not fetched it.</summary>
    public string Font => letters.FamilyName;

    /// <param name="value">What {} stands for.</param>
    public byte[] Draw(Recipe line, string value)
    {
        var (name, values) = line.Lines.First();
        string Word(int place) => line.Word(name, "", place).Replace("{}", value) is { Length: > 0 } word ? word
            : throw line.Wrong(name, $"{name}: a {values[0]} needs a value {place + 1}");
        int Number(int place) => int.TryParse(Word(place), out var number) ? number : throw line.Wrong(name, place, "a whole number");
        SKColor Colour(int place) =>
            SKColor.TryParse(Word(place).Length == 8 ? Word(place)[6..] + Word(place)[..6] : Word(place), out var colour) ? colour
                : throw line.Wrong(name, place, "a colour of six or eight hexadecimal digits");
        string Symbol(int place) =>
            symbols.Names.Contains(Word(place)) ? Word(place) : throw line.Wrong(name, place, "the name of a symbol");
        switch (values[0])
        {
            case "symbol": var (symbol, main, trim) = (Symbol(1), Colour(2), Colour(3)); return Brush.Png(96, 96,
                canvas => symbols.Draw(canvas, symbol, 48, 48, 90, main, trim));
            case "flat": var (flat, tone, wide) = (Symbol(1), Colour(2), values.Length > 3 ? Number(3) : 96); return Brush.Png(wide, wide,
                canvas => symbols.Flat(canvas, flat, wide / 2f, wide / 2f, wide * 0.94f, tone));
            case "thing":
                var look = new IconLook(Symbol(1), Colour(2), Colour(3), values.Length > 4 ? Symbol(4) : null);
                return Brush.Png(128, 128, canvas => icons.Draw(canvas, SKRect.Create(128, 128), look));
            case "icon": return Icon(Word(1), Number(2));
            case "disc": return Disc(Colour(1), Symbol(2));
            case "text": return Text(Word(1), Colour(2), Number(3));
            case "plate": return Plate(Colour(1), Number(2), Number(3));
            case "cell": return Cell(Number(1), values.Length > 2 ? Symbol(2) : null);
            case "ring": return Ring(Number(1));
            // Several packages show the same people and ships.
            case "person": return content.Once($"person {Word(1)}", () => Person(Word(1), 160));
            case "painting": return Painting(Word(1));
            case "speaker": return Shots.Speaker(content, Word(1));
            case "face": return Shots.Face(content, Word(1), line.Word(name, "", 2), line.Word(name, "", 3));
            case "shot": return Shots.Take(content, line, Word(1));
            case "ship": return content.Once($"ship {Word(1)}", () => Ship(Word(1)));
            default: throw line.Wrong(name, 0,
                "one of symbol, flat, thing, icon, disc, text, plate, cell, ring, person, painting, speaker, face, shot and ship");
        }
    }

    public byte[] Icon(string type, int id, int size = 128) =>
        Brush.Png(size, size, canvas => icons.Draw(canvas, SKRect.Create(size, size), icons.For(type, id)));

    /// <summary>The head and shoulders of a figure; of people whom nobody has described, some person.</summary>
    public byte[] Person(string figure, int size) =>
        Brush.Png(size, size, canvas => portraits.Draw(canvas, Figure(figure), 0, size * .06f, size / 200f));

    Recipe Figure(string name) => content.Has($"figures/{name}.txt") ? content.Recipe($"figures/{name}.txt")
        : Crowd.Person(int.TryParse(name, out var id) ? id : 0);

    /// <summary>The figure itself down to the knees, as hero pages show it.</summary>
    byte[] Painting(string figure)
    {
        var person = Figures.Shown(content, $"figures/{figure}.txt");
        var scale = person.Skeleton.Measures.Scale;
        var middle = new Vector3(0, person.Skeleton.Position(Joint.Head).Y - 0.12f * scale, 0);
        var mesh = person.At("Showidle", 0.3f);
        var eye = new Vector3(1.1f * scale, 0.15f, 3.3f * scale);
        // Whoever holds something long stands aside, and whoever doesn't fit is seen from farther away.
        const float wide = 0.162f, high = 0.208f;
        var (ahead, aside) = (Vector3.Normalize(eye), Vector3.Normalize(Vector3.Cross(Vector3.UnitY, eye)));
        var places = mesh.Vertices.ConvertAll(vertex => vertex.Position - middle);
        float Seen(Vector3 at, Vector3 way) => Vector3.Dot(at, way) / (eye.Length() - Vector3.Dot(at, ahead));
        var (left, right) = (places.Min(at => Seen(at, aside)), places.Max(at => Seen(at, aside)));
        var top = places.Max(at => Seen(at, Vector3.Cross(ahead, aside)));
        if (MathF.Max(-left, right) > wide) middle += aside * eye.Length() * (left + right) / 2;
        var away = MathF.Max((right - left) / 2 / wide, top / high);
        return Png(Photograph.Take(mesh, 384, 480, middle + eye * MathF.Max(away, 1), middle, 24));
    }

    byte[] Ship(string name)
    {
        const int width = 400, height = 360;
        var mesh = ShipMaker.Make(content.Recipe($"ships/{name}.txt"));
        var towards = Vector3.Normalize(new(1, 0.22f, 0.72f));
        var aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, towards));
        var (low, high) = Reach(mesh, Vector3.UnitY);
        var (bow, stern) = Reach(mesh, aside);
        // From its keel to its flags, and to the end of its bowsprit.
        var size = MathF.Max(high - low, (stern - bow) * height / width);
        var middle = new Vector3(0, (low + high) / 2, 0) + aside * ((bow + stern) / 2);
        return Png(Photograph.Take(mesh, width, height, middle + towards * size * 2.6f, middle, 26));

        static (float, float) Reach(ModelMesh mesh, Vector3 way)
        {
            var along = mesh.Vertices.Select(vertex => Vector3.Dot(vertex.Position, way)).ToArray();
            return (along.Min(), along.Max());
        }
    }

    static byte[] Png(SKImage picture)
    {
        using (picture)
        using (var data = picture.Encode(SKEncodedImageFormat.Png, 100)) return data.ToArray();
    }

    byte[] Disc(SKColor colour, string symbol) => Brush.Png(160, 160, canvas =>
    {
        canvas.Scale(2.5f);
        canvas.Dot(32, 32, 31, Brush.Flat(rim));
        canvas.Dot(32, 32, 28.5f, Brush.Down(SKRect.Create(64, 64), colour.Lighter(.25f), colour.Darker(.15f)));
        canvas.Dot(32, 32, 27, Brush.Pen(SKColors.White.Clear(.35f), 2));
        // Things of steel need their layers; the others read best as one shape.
        if (symbol is "sword" or "gun") symbols.Draw(canvas, symbol, 32, 32, 37, Palette.Cream, Palette.Cream, 0);
        else symbols.Flat(canvas, symbol, 32, 32, 35, Palette.Cream);
    });

    byte[] Text(string words, SKColor colour, int height)
    {
        using var font = new SKFont(letters, height * .78f) { Subpixel = true, Edging = SKFontEdging.Antialias };
        var width = (int)MathF.Ceiling(font.MeasureText(words) + height * .3f);
        return Brush.Png(width, height, canvas =>
        {
            using var edge = Brush.Pen(rim, height * .14f);
            using var fill = Brush.Down(SKRect.Create(width, height), colour.Lighter(.3f), colour, colour.Darker(.2f));
            canvas.DrawText(words, height * .15f, height * .76f, SKTextAlign.Left, font, edge);
            canvas.DrawText(words, height * .15f, height * .76f, SKTextAlign.Left, font, fill);
        });
    }

    static byte[] Plate(SKColor colour, int width, int height) => Brush.Png(width, height, canvas =>
    {
        var radius = Math.Min(14, height * .3f);
        var box = SKRect.Create(1, 1, width - 2, height - 2);
        canvas.Fill(box, radius, Brush.Flat(rim));
        box.Inflate(-1.5f, -1.5f);
        canvas.Fill(box, radius - 1.5f, Brush.Down(box, colour.Lighter(.18f), colour.Darker(.12f)));
        canvas.Fill(box, radius - 1.5f, Brush.Pen(SKColors.White.Clear(.25f), 1.5f));
    });

    byte[] Cell(int quality, string? symbol) => Brush.Png(120, 120, canvas =>
    {
        var box = SKRect.Create(5, 5, 110, 110);
        var (light, plain, _) = Palette.Quality(quality);
        Icons.Ground(canvas, box, 14, quality, 0);
        if (symbol is not null) symbols.Draw(canvas, symbol, 60, 60, 74, Palette.Cream, light);
        canvas.Fill(box, 14, Brush.Pen(rim, 9));
        canvas.Fill(box, 14, Metal(box, light, plain, 5));
    });

    static byte[] Ring(int quality) => Brush.Png(120, 120, canvas =>
    {
        var (light, plain, _) = Palette.Quality(quality);
        canvas.Dot(60, 60, 53, Brush.Pen(rim, 12));
        canvas.Dot(60, 60, 53, Metal(SKRect.Create(120, 120), light, plain, 7.5f));
    });

    static SKPaint Metal(SKRect box, SKColor light, SKColor plain, float width)
    {
        var paint = Brush.Down(box, light, plain, plain.Darker(.3f));
        (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, width);
        return paint;
    }
}
