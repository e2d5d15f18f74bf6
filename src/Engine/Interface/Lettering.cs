using System.Text;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>One letter, blank, line end or picture of a text.</summary>
/// <param name="Raw">Where it stands in the text as given, markup included.</param>
readonly record struct Letter(int Raw, int Code, SKFont? Font, float Width, Colour? Colour, int Link, string? Picture)
{
    public bool Blank => Parts || Code == 0xa0;
    /// <summary>Words may go apart here, onto two lines.</summary>
    public bool Parts => Code == ' ';
    // Between two of these a line may end anywhere.
    public bool Wide => Code >= 0x2e80 || Picture is not null;
    public bool Hangs => Code < 0x10000 && "，。！？、；：）》」』”’…,.!?;:)]}%".Contains((char)Code);
    public bool Opens => Code < 0x10000 && "（《「『“‘([{".Contains((char)Code);
}

/// <summary>A text set into lines: what is drawn where.</summary>
sealed partial class Lettering
{
    /// <summary>Letters of one font and colour beside each other.</summary>
    internal readonly record struct Piece(string Text, SKFont Font, float X, int Line, Colour? Colour, int Raw,
        string? Picture, float Width);
    internal readonly record struct Link(string Target, List<(int Line, float From, float To)> Places);

    public List<Piece> Pieces { get; } = [];
    public List<Link> Links { get; } = [];
    /// <summary>The width of each line. Where it begins is up to the label.</summary>
    public List<float> Lines { get; } = [];
    public float Width => Lines.Count > 0 ? Lines.Max() : 0;

    // A text may come from a stranger: no picture in it covers the page.
    const float largestPicture = 80;

    /// <summary>The markup that texts may hold; anything else in angle brackets is text.</summary>
    [GeneratedRegex("<color=(?<colour>[^>]+)>|(?<end></color>|</a>)|<a href=(?<link>[^>\\n\\s]+)>|"
        + @"<quad name=(?<picture>.+?) size=(?<size>\d{1,4}(\.\d+)?) width=\d*\.?\d+%? ?/>")]
    private static partial Regex Markup();

    static List<Letter> Read(string text, Face face, float size, bool plain, List<Link> links)
    {
        var letters = new List<Letter>(text.Length);
        var colours = new Stack<Colour?>();
        var link = -1;
        var from = 0;
        if (!plain && text.Contains('<'))
            foreach (var mark in Markup().EnumerateMatches(text))
            {
                Add(from, mark.Index);
                from = mark.Index + mark.Length;
                var found = Markup().Match(text, mark.Index, mark.Length);
                if (found.Groups["colour"] is { Success: true } colour)
                    colours.Push(Engine.Colour.TryParse(colour.ValueSpan.Trim('"'), out var known) ? known : null);
                else if (found.Groups["link"] is { Success: true } target) { link = links.Count; links.Add(new(target.Value, [])); }
                else if (found.Groups["picture"] is { Success: true } picture)
                    letters.Add(new(mark.Index, 0, null, Math.Min(largestPicture, float.Parse(found.Groups["size"].ValueSpan,
                        System.Globalization.CultureInfo.InvariantCulture)), null, link, picture.Value));
                else if (found.Value == "</a>") link = -1;
                else colours.TryPop(out _);
            }
        Add(from, text.Length);
        return letters;

        void Add(int start, int end)
        {
            for (var i = start; i < end; i++)
            {
                var code = (int)text[i];
                var raw = i;
                if (char.IsHighSurrogate(text[i]) && i + 1 < end && char.IsLowSurrogate(text[i + 1]))
                    code = char.ConvertToUtf32(text[i], text[++i]);
                if (code == '\r') continue;
                var font = Fonts.For(face, code, size);
                var width = code == '\n' ? 0 : code is ' ' or 0xa0 && face.Blank > 0 ? face.Blank * size
                    : font.MeasureText(char.ConvertFromUtf32(char.IsSurrogate((char)code) && code < 0x10000 ? 0xfffd : code));
                letters.Add(new(raw, code, font, width, colours.TryPeek(out var colour) ? colour : link >= 0 ? Linked : null, link, null));
            }
        }
    }
    static readonly Colour Linked = new(0.56f, 0.86f, 1);

    /// <summary>The width of a text on one line.</summary>
    public static float Measure(string text, Face face, float size, bool plain = false) =>
        Read(text, face, size, plain, []).Sum(letter => letter.Width);

    /// <summary>
    /// Sets a text. A width of 0 wraps nothing; "cut" ends a line that is too long in dots
    /// instead of wrapping it. A range can be kept apart in pieces of its own.
    /// </summary>
    public Lettering(string text, Face face, float size, float width, bool cut, bool plain = false, (int From, int To)? apart = null)
    {
        var letters = Read(text, face, size, plain, Links);
        for (var from = 0; from < letters.Count;)
        {
            var (end, next) = End(letters, from, cut ? 0 : width);
            Set(letters, from, end, face, size, cut ? width : 0, apart ?? (-1, -1));
            from = next;
        }
        if (letters.Count > 0 && letters[^1].Code == '\n') Lines.Add(0);
    }

    /// <summary>Where a line ends, and where the next one begins.</summary>
    static (int End, int Next) End(List<Letter> letters, int from, float width)
    {
        var (reached, stop) = (0f, -1);
        for (var i = from; i < letters.Count; i++)
        {
            var letter = letters[i];
            if (letter.Code == '\n') return (i, i + 1);
            if (i > from && !letter.Blank && !letter.Hangs && !IsUnit(letters, i)
                && (letters[i - 1].Parts || (letter.Wide || letters[i - 1].Wide) && !letters[i - 1].Opens)) stop = i;
            reached += letter.Width;
            if (width <= 0 || reached <= width + 0.5f || letter.Blank || i == from) continue;
            var next = stop > from ? stop : i;
            var end = next;
            while (end > from && letters[end - 1].Blank) end--;
            return (end, next);
        }
        return (letters.Count, letters.Count);
    }

    /// <summary>One letter after a number stays with it: "10 s".</summary>
    static bool IsUnit(List<Letter> letters, int i) => i > 1 && letters[i - 1].Blank && letters[i - 2].Code is >= '0' and <= '9'
        && letters[i].Code is >= 'a' and <= 'z' && (i + 1 == letters.Count || letters[i + 1].Blank || letters[i + 1].Hangs);

    void Set(List<Letter> letters, int from, int end, Face face, float size, float limit, (int From, int To) apart)
    {
        var width = 0f;
        for (var i = from; i < end; i++) width += letters[i].Width;
        Letter? dots = null;
        if (limit > 0 && width > limit + 0.5f)
        {
            var font = Fonts.For(face, '.', size);
            dots = new(0, '.', font, font.MeasureText("..."), null, -1, null);
            while (end > from && width + dots.Value.Width > limit) width -= letters[--end].Width;
            width += dots.Value.Width;
        }
        var x = 0f;
        var line = Lines.Count;
        var run = new StringBuilder();
        for (var i = from; i < end;)
        {
            var first = letters[i];
            var left = x;
            if (first.Picture is not null)
            {
                Pieces.Add(new("", null!, x, line, null, first.Raw, first.Picture, first.Width));
                x += first.Width;
                i++;
            }
            else if (first.Blank) { x += first.Width; i++; }
            else
            {
                run.Clear();
                for (; i < end && letters[i] is { Blank: false, Picture: null } letter && letter.Font == first.Font
                    && letter.Colour == first.Colour && letter.Link == first.Link
                    && letter.Raw >= apart.From == first.Raw >= apart.From && letter.Raw >= apart.To == first.Raw >= apart.To; i++)
                {
                    run.Append(letter.Code is >= 0xd800 and < 0xe000 ? "\ufffd" : char.ConvertFromUtf32(letter.Code));
                    x += letter.Width;
                }
                Pieces.Add(new(run.ToString(), first.Font!, left, line, first.Colour, first.Raw, null, x - left));
            }
            if (first.Link >= 0)
            {
                var places = Links[first.Link].Places;
                if (places.Count > 0 && places[^1].Line == line) places[^1] = places[^1] with { To = x }; else places.Add((line, left, x));
            }
        }
        if (dots is { } rest) Pieces.Add(new("...", rest.Font!, x, line, null, int.MaxValue, null, rest.Width));
        Lines.Add(width);
    }
}
