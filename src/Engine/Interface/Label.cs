using SkiaSharp;

namespace Velmora.Engine;

/// <summary>Where something stands from left to right.</summary>
[Scripted]
public enum Align { Left, Centre, Right }
/// <summary>Where something stands from top to bottom.</summary>
[Scripted]
public enum Level { Top, Middle, Bottom }

/// <summary>
/// Shows a text. Parts may be coloured ("&lt;color=#rrggbb&gt;…&lt;/color&gt;"), be links ("&lt;a href=target&gt;…&lt;/a&gt;") or pictures
/// ("&lt;quad name=… size=40 width=1 /&gt;"). A line that is too long shrinks a little and then ends in dots, unless it may wrap.
/// </summary>
[Scripted]
public sealed class Label : Graphic, IClicked
{
    string text = "", font = "text";
    float size = 16, leading = 1.5f, rim;
    bool wrap, inked, spill, plain;
    Align align;
    Level level = Level.Middle;
    Colour rimColour = new(0.03f, 0.09f, 0.13f);
    (int From, int To)? rimmed;
    int? written;
    Lettering? set;
    (float Width, float Size) setFor;

    /// <summary>Null changes nothing; an empty text clears.</summary>
    public string? Text { get => text; set { if (value is not null && value != text) { (text, written) = (value, null); Again(); } } }
    /// <summary>
    /// How many of the text's characters are seen, markup included: the others keep their places. All of them when the text is new.
    /// </summary>
    public int? Written { get => written; set => Set(ref written, value); }
    /// <summary>The name of its lettering.</summary>
    public string Font { get => font; set { if (font != value) { font = value; Again(); } } }
    public float FontSize { get => size; set { if (size != value) { size = value; Again(); } } }
    public bool Wrap { get => wrap; set { if (wrap != value) { wrap = value; Again(); } } }
    /// <summary>Shows markup as it is written, as for what players write.</summary>
    public bool Plain { get => plain; set { if (plain != value) { plain = value; Again(); } } }
    /// <summary>Lets a long line run over the edge instead of shrinking it.</summary>
    public bool Spill { get => spill; set { if (spill != value) { spill = value; Again(); } } }
    /// <summary>Height of a line as a multiple of the size.</summary>
    public float Leading { get => leading; set { if (leading != value) { leading = value; Again(); } } }
    public Align Align { get => align; set => Set(ref align, value); }
    public Level Level { get => level; set => Set(ref level, value); }
    /// <summary>Width of the dark edge around the letters.</summary>
    public float Rim { get => rim; set => Set(ref rim, value); }
    public Colour RimColour { get => rimColour; set => Set(ref rimColour, value); }
    /// <summary>Only these characters have the edge, counted in the text as given, markup included.</summary>
    public (int From, int To)? Rimmed { get => rimmed; set { if (rimmed != value) { rimmed = value; Again(); } } }
    /// <summary>Takes colour and rim from the sprite it stands on, so that it suits a button in each of its looks.</summary>
    public bool Inked { get => inked; set => Set(ref inked, value); }

    /// <summary>A link was clicked; the value is its target.</summary>
    public Signal<string> LinkClicked { get; } = new();

    void Again() { set = null; Changed(); }

    Face Face => Fonts.Find(font);

    /// <summary>The width of a text in this lettering on one line.</summary>
    public float Measure(string text) => Lettering.Measure(text, Face, size, plain);
    /// <summary>The width that the text would like to have.</summary>
    public float WantedWidth => text.Split('\n').Max(Measure);
    /// <summary>The height that the text needs in a width; without one, in that of its box.</summary>
    public float WantedHeight(float? width = null) => Math.Max(1, Compose(width ?? Box.Width).Lines.Count) * size * leading;
    /// <summary>The letters shown as one text, without markup.</summary>
    public string Shown => string.Concat(Compose(Box.Width).Pieces.Select(Seen));

    string Seen(Lettering.Piece piece) => written is not { } end || end - piece.Raw >= piece.Text.Length ? piece.Text
        : end <= piece.Raw ? "" : piece.Text[..(end - piece.Raw)];

    Lettering Compose(float width)
    {
        if (set is not null && setFor.Width == width) return set;
        setFor = (width, size);
        if (wrap) return set = new(text, Face, size, width, cut: false, plain, rimmed);
        set = new(text, Face, size, 0, cut: false, plain, rimmed);
        if (spill || width <= 0 || set.Width <= width + 0.5f) return set;
        setFor.Size = Math.Max(size * 0.85f, Math.Min(size, 13));
        return set = new(text, Face, setFor.Size, width, cut: true, plain, rimmed);
    }

    internal override bool Visible => text.Length > 0;
    internal override float Reach => Math.Max(rim, 2) + size * 0.5f + (spill ? Compose(Box.Width).Width : 0);
    internal override int Version =>
        inked && Under is { } under ? HashCode.Combine(base.Version, under.Shown?.Ink, under.Shown?.Rim) : base.Version;
    Picture? Under => Node.Parent?.Above<Picture>();

    internal override void Draw(in Stroke stroke)
    {
        var lettering = Compose(stroke.Size.Width);
        var (colour, edge, edgeColour) = (Colour, rim, rimColour);
        if (inked && Under?.Shown is { Ink: { } ink } under)
        {
            colour = ink.Fade(colour.A);
            (edge, edgeColour) = under.Rim is { } own ? (1.6f, own) : (0, edgeColour);
        }
        var line = setFor.Size * leading;
        var top = (stroke.Size.Height - line * lettering.Lines.Count) * (level switch { Level.Top => 0, Level.Middle => 0.5f, _ => 1 });
        var rise = line / 2 + setFor.Size * Face.Rise;
        using var paint = new SKPaint { IsAntialias = true };
        if (Shadow is { } shade) Letters(stroke, lettering, paint, top + rise - ShadowBy.Y, line, ShadowBy.X, _ => shade);
        if (edge > 0)
        {
            (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (SKPaintStyle.Stroke, edge * 2, SKStrokeJoin.Round);
            // The rim fades first and comes last: half faded it would be seen through the face.
            var late = stroke with { Cover = MathF.Pow(stroke.Cover, 3) };
            Letters(late, lettering, paint, top + rise + edge * 0.35f, line, 0,
                piece => rimmed is { } range && (piece.Raw < range.From || piece.Raw >= range.To) ? null : edgeColour);
            paint.Style = SKPaintStyle.Fill;
        }
        Letters(stroke, lettering, paint, top + rise, line, 0, piece => piece.Colour is { } own ? Marked(own, colour) : colour, Lower);
        foreach (var piece in lettering.Pieces)
            if (piece.Picture is not null && !(piece.Raw >= written) && Sprites.Find(piece.Picture) is { } picture)
            {
                var middle = top + line * (piece.Line + 0.5f);
                var x = piece.X + Start(lettering, piece.Line, stroke.Size.Width);
                using var tint = new SKPaint { IsAntialias = true, Color = Colour.White.Fade(Colour.A * stroke.Cover) };
                picture.Draw(stroke.Canvas,
                    new(x, middle - piece.Width / 2, x + piece.Width, middle + piece.Width / 2), tint, stroke.Scale);
            }
    }

    float Start(Lettering lettering, int line, float width) =>
        align switch { Align.Left => 0, Align.Centre => (width - lettering.Lines[line]) / 2, _ => width - lettering.Lines[line] };

    void Letters(in Stroke stroke, Lettering lettering, SKPaint paint, float baseline, float line, float aside,
        Func<Lettering.Piece, Colour?> colour, Colour? foot = null)
    {
        foreach (var piece in lettering.Pieces)
        {
            if (piece.Picture is not null || colour(piece) is not { } own) continue;
            var y = baseline + piece.Line * line;
            own = own.Fade(stroke.Cover);
            if (Grey) own = Pale(own);
            paint.Color = own;
            if (foot is { } end && piece.Colour is null)
            {
                using var shader = SKShader.CreateLinearGradient(new(0, y - setFor.Size * 0.75f), new(0, y), [own, end.Fade(own.A)],
                    SKShaderTileMode.Clamp);
                paint.Shader = shader;
            }
            stroke.Canvas.DrawText(Seen(piece), piece.X + Start(lettering, piece.Line, stroke.Size.Width) + aside, y,
                SKTextAlign.Left, piece.Font, paint);
            paint.Shader = null;
        }
    }

    /// <summary>
    /// Words in a colour of their own stand out from quiet ones. Dark letters tell of a bright ground: there they are deeper.
    /// </summary>
    static Colour Marked(Colour own, Colour around)
    {
        if (around.Tone < 0.45f && own.Tone > 0.52f) own = new(own.R * own.R * 0.62f, own.G * own.G * 0.62f, own.B * own.B * 0.62f, own.A);
        return own.Fade(Math.Min(1, around.A * 1.3f));
    }
    static Colour Pale(Colour colour) => new(colour.Tone * 0.89f, colour.Tone * 0.98f, colour.Tone, colour.A);

    void IClicked.Click(PointerEvent touch)
    {
        var lettering = Compose(Box.Width);
        if (lettering.Links.Count == 0)
        {
            // The words of a button belong to it, and those beside a switch to the row that turns it.
            Node.Parent?.Above<IClicked>()?.Click(touch);
            return;
        }
        var at = Node.ToLocal(Interface.InWorld(touch.Place));
        var (x, y) = (at.X - Box.Rect.X, Box.Rect.Top - at.Y);
        var line = setFor.Size * leading;
        var top = (Box.Height - line * lettering.Lines.Count) * (level switch { Level.Top => 0, Level.Middle => 0.5f, _ => 1 });
        foreach (var link in lettering.Links)
            foreach (var (row, from, to) in link.Places)
                if (y >= top + row * line && y < top + (row + 1) * line && x - Start(lettering, row, Box.Width) is var inside
                    && inside >= from && inside < to)
                {
                    LinkClicked.Raise(link.Target);
                    return;
                }
    }
}
