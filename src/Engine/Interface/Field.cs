namespace Velmora.Engine;

/// <summary>A line of text that the player can write.</summary>
[Scripted]
public sealed class Field : Control, IClicked, IFocused
{
    string text = "";
    int caret, from;
    bool over;
    Node? mark;
    float since;

    /// <summary>Raised with every other text, also one written by code. An equal text raises nothing.</summary>
    public Signal<string> Changed { get; } = new();
    /// <summary>Enter was pressed.</summary>
    public Signal<string> Entered { get; } = new();
    /// <summary>More was written than it takes. Not raised again before there has been room.</summary>
    public Signal<string> Overfull { get; } = new();

    public string Text
    {
        get => text;
        set
        {
            value = Cut(value ?? "", Limit);
            if (value == text) return;
            text = value;
            caret = Math.Min(caret, text.Length);
            Write();
            Changed.Raise(text);
        }
    }
    /// <summary>The most characters it takes; 0 for any number.</summary>
    public int Limit { get; set; }
    /// <summary>Takes digits only.</summary>
    public bool Digits { get; set; }
    /// <summary>The text was only offered: the first letter that somebody types takes its place.</summary>
    public bool Offered { get; set; }
    /// <summary>Shows a dot for each character.</summary>
    public bool Secret { get; set; }
    /// <summary>Shows the text; without one, the first label below.</summary>
    public Label? Label { get; set; }
    /// <summary>Seen while there is no text.</summary>
    public Node? Hint { get; set; }
    /// <summary>Seen while no further letter fits; its label tells how many do.</summary>
    public Node? Full { get; set; }
    /// <summary>The sprite of its own picture while it has the focus.</summary>
    public Sprite? Focused { get; set; }
    Sprite? calm;

    Label? Shown => Label ??= Node.Below<Label>().FirstOrDefault(label => label.Node != Hint);
    bool HasFocus => World.Interface.Pointer.Focus == this;

    string Cut(string wanted, int room)
    {
        if (Digits) wanted = string.Concat(wanted.Where(char.IsAsciiDigit));
        // What is pasted may bring ends of lines and tabs with it. They part words, too.
        wanted = string.Concat(string.Join(' ', wanted.Split(['\r', '\n', '\t'], StringSplitOptions.RemoveEmptyEntries))
            .Where(letter => !char.IsControl(letter)));
        return Limit > 0 ? wanted.Beginning(room) : wanted;
    }

    protected override void OnEnabled() { base.OnEnabled(); Write(); }
    protected override void OnDisabled() { base.OnDisabled(); if (HasFocus) World.Interface.Pointer.Focus = null; }

    string Seen => Secret ? new string('•', text.Length) : text;

    // An emoji takes several places, and nothing can be written between them.
    int Before(int place) => Letters.Start(text, place - 1);
    int Behind(int place) => Letters.End(text, place);

    /// <summary>How far the letters reach from a place that fit into a width: to the right, or back to the left.</summary>
    int Reach(Label label, int place, float width, bool back = false)
    {
        var shown = Seen;
        while (place != (back ? 0 : text.Length))
        {
            var next = back ? Before(place) : Behind(place);
            width -= label.Measure(shown[Math.Min(place, next)..Math.Max(place, next)]);
            if (width < 0) break;
            place = next;
        }
        return place;
    }

    /// <summary>Where the first letter on show stands in the label.</summary>
    static float Start(Label label) => (label.Align switch { Align.Left => 0, Align.Centre => 0.5f, _ => 1 })
        * (label.Box.Width - label.Measure(label.Text ?? ""));

    /// <summary>Shows the part of the text in which the caret stands.</summary>
    void Write()
    {
        if (!Running || Shown is not { } label) return;
        Hint?.Active = text.Length == 0 && !HasFocus;
        Full?.Active = HasFocus && Limit > 0 && text.Length >= Limit;
        if (Full is { Active: true }) Full.Below<Label>().FirstOrDefault()?.Text = $"{text.Length}/{Limit}";
        label.Spill = label.Plain = true;
        var (shown, room) = (Seen, label.Box.Width);
        from = Math.Clamp(from, Reach(label, caret, room - 4, back: true), caret);
        from = Math.Min(from, Reach(label, text.Length, room - 4, back: true));
        label.Text = shown[from..Math.Max(caret, Reach(label, from, room))];
        if (mark is null && !HasFocus) return;
        if (mark is null)
        {
            mark = new("Caret", label.Node);
            mark.Add<Picture>().Plain = true;
        }
        var x = Start(label) + label.Measure(shown[from..caret]);
        mark.Get<Picture>()!.Colour = Colour.TryParse("Brass", out var brass) ? brass : label.Colour;
        mark.NeedBox().PlaceAt(x + 1, (label.Box.Height - label.FontSize * 1.25f) / 2, 2, label.FontSize * 1.25f);
        mark.Active = HasFocus;
        since = 0;
    }

    protected override void OnFrame()
    {
        if (mark is null || !HasFocus) return;
        since += Clock.RealDelta;
        mark.Active = since % 1 < 0.6f;
    }

    void IClicked.Click(PointerEvent touch)
    {
        if (!Usable) return;
        World.Interface.Pointer.Focus = this;
        if (Shown is { } label)
        {
            var x = label.Node.ToLocal(Interface.InWorld(touch.Place)).X - label.Box.Rect.X;
            caret = Reach(label, from, x - Start(label));
        }
        Write();
    }

    void IFocused.Focus(bool has)
    {
        if (Node.Get<Picture>() is { } picture && Focused is not null)
            if (has) { calm = picture.Sprite; picture.Sprite = Focused; } else picture.Sprite = calm;
        Write();
    }

    void IFocused.Type(string typed)
    {
        if (!Usable) return;
        if (Offered) Text = "";
        Offered = false;
        var (before, length) = (text, text.Length);
        var at = caret;
        var told = over;
        over = Limit > 0 && length + typed.Length > Limit;
        // What stands there already is never pushed out at the end.
        typed = Cut(typed, Math.Max(Limit - length, 0));
        caret += typed.Length;
        Text = text.Insert(at, typed);
        if (over && !told) Overfull.Raise(text);
        if (text == before) caret = at;
        else if (text.Length != length + typed.Length) caret = Math.Min(at + Math.Max(0, text.Length - length), text.Length);
        Write();
    }

    void IFocused.Press(InputEvent.Press key)
    {
        if (!key.Down || !Usable) return;
        if (Offered && key.Key is Key.Backspace or Key.Delete) Text = "";
        // The key of a letter goes down before the letter comes.
        if (key.Key is Key.Backspace or Key.Delete or Key.Left or Key.Right or Key.Home or Key.End) Offered = false;
        switch (key.Key)
        {
            case Key.Backspace when caret > 0:
            {
                var end = caret;
                caret = Before(end);
                Text = text[..caret] + text[end..];
                break;
            }
            case Key.Delete when caret < text.Length: Text = text[..caret] + text[Behind(caret)..]; break;
            case Key.Left when caret > 0: caret = Before(caret); break;
            case Key.Right when caret < text.Length: caret = Behind(caret); break;
            case Key.Home: caret = 0; break;
            case Key.End: caret = text.Length; break;
            case Key.Enter: Entered.Raise(text); return;
            case Key.Tab: World.Interface.Pointer.Focus = Neighbour(key.Shift ? -1 : 1); return;
            case Key.Escape: World.Interface.Pointer.Focus = null; return;
        }
        Write();
    }

    /// <summary>The next field around it, from the last one back to the first.</summary>
    Field Neighbour(int by)
    {
        for (var around = Node.Parent; around is not null; around = around.Parent)
        {
            var fields = around.Below<Field>().Where(field => field.Usable).ToList();
            if (fields.Count > 1) return fields[(fields.IndexOf(this) + by + fields.Count) % fields.Count];
        }
        return this;
    }
}
