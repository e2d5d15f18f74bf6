namespace Velmora.Game;

/// <summary>Types a text letter by letter, with a sound, and then blinks until somebody goes on.</summary>
[Scripted]
public sealed class TextShowController : Component, ITypewriter
{
    const double hidden = 0.3, shown = 0.5;

    /// <summary>A new text begins when the component is switched on.</summary>
    public string content { get; set; } = "";
    /// <summary>Seconds for a letter.</summary>
    public float characterInterval { get; set; } = 0.03f;
    public bool repeat { get; set; }

    Label? text;
    Node? nextSign;
    NewAudioAttach? sound;
    int current, length;
    float interval;

    /// <summary>All has been shown for as long as a letter takes.</summary>
    public bool IsEnd => current > length;

    public void ShowImmediately()
    {
        if (current >= length) return;
        current = length;
        Write();
    }

    // Nobody reads the old text, or is asked to go on, while somebody comes on to say the next.
    string ITypewriter.Content
    {
        set
        {
            content = value;
            if (value.Length > 0) return;
            text?.Text = "";
            nextSign?.Active = false;
            Enabled = false;
        }
    }

    /// <summary>Begins with another text.</summary>
    public void Type(string words)
    {
        Enabled = false;
        content = words;
        Enabled = true;
    }

    protected override void OnEnabled()
    {
        (text, nextSign, sound) = (Node.Get<Label>(), Node.Find("txtNextSign"), Node.Get<NewAudioAttach>());
        (current, interval, length) = (0, 0, content.Length);
        nextSign?.Active = false;
        text?.Text = "";
        // Without a pace or a place nobody would ever see the end.
        if (characterInterval <= 0 || text is null)
        {
            current = length + 1;
            Write();
        }
        Sound();
    }
    protected override void OnDisabled() => sound?.Enabled = false;

    protected override void OnFrame()
    {
        if (characterInterval <= 0) return;
        interval += Clock.Delta;
        if (current <= length) Reveal(); else Blink();
        Sound();
    }

    void Reveal()
    {
        while (interval >= characterInterval && current <= length)
        {
            interval -= characterInterval;
            current++;
            if (repeat && current > length) current = 0;
        }
        Write();
    }

    void Blink()
    {
        if (nextSign is null || interval <= (nextSign.Active ? shown : hidden)) return;
        interval = 0;
        nextSign.Active = !nextSign.Active;
    }

    void Write()
    {
        var end = Math.Min(current, content.Length);
        // Never half a sign.
        if (end > 0 && end < content.Length && char.IsHighSurrogate(content[end - 1])) end--;
        text?.Text = content;
        text?.Written = end;
    }
    void Sound() => sound?.Enabled = characterInterval > 0 && current < length;
}
