namespace Velmora.Game;

/// <summary>
/// A number from 1 to a limit: written into the field "ImgSellNumBG", or set with the buttons "BtnMinus", "BtnMinusTen", "BtnAdd" and
/// "BtnAddTen", which go on while they are held. The piece "quantity" of the kit has all of them.
/// </summary>
[Scripted]
public sealed class Quantity : Component
{
    // A usual touch is one step. Held for a moment it runs, and held for long a step of ten goes all the way.
    const float first = 0.4f, slow = 0.1f, quick = 0.01f, runs = 1, leaps = 4;

    static readonly (string Button, int Step)[] buttons = [("BtnMinusTen", -10), ("BtnMinus", -1), ("BtnAdd", 1), ("BtnAddTen", 10)];

    int step;
    float held, wait;

    public int Most { get; set { field = Math.Max(value, 1); Tell(); } } = 1;
    /// <summary>What is written, as far as it is allowed.</summary>
    public int Value
    {
        get => int.TryParse(Written?.Text, System.Globalization.CultureInfo.InvariantCulture, out var number)
            ? Math.Clamp(number, 1, Most) : 1;
        set => Written?.Text = $"{Math.Clamp(value, 1, Most)}";
    }

    Field? Written
    {
        get
        {
            if (field is null && Node.Find<Field>("ImgSellNumBG") is { } found) (field = found).Changed.Add(_ => Tell());
            return field;
        }
    }

    /// <summary>Told with each new number.</summary>
    public Signal<int> Changed { get; } = new();
    /// <summary>Somebody wants to go beyond the limits; true at the upper one.</summary>
    public Signal<bool> Refused { get; } = new();

    protected override void OnStart()
    {
        foreach (var (name, by) in buttons)
        {
            if (Node.Find(name) is not { } button) continue;
            var touch = button.Need<PointerListener>();
            touch.Pressed.Add(_ => Begin(by));
            touch.Released.Add(_ => step = 0);
        }
        Tell();
    }

    protected override void OnDisabled() => step = 0;

    // However short a touch is, it counts.
    void Begin(int by)
    {
        MusicMgr.Instance?.PlayUISound("click", noclear: true);
        (step, held) = (by, 0);
        Go();
        wait = first;
    }

    protected override void OnFrame()
    {
        if (step == 0) return;
        held += Clock.Delta;
        wait -= Clock.Delta;
        if (wait <= 0) Go();
    }

    void Go()
    {
        wait = held < runs ? slow : quick;
        var (up, before) = (step > 0, Value);
        var wanted = Math.Abs(step) > 1 && held >= leaps ? up ? Most : 1 : before + step;
        if (before != (up ? Most : 1)) Value = wanted;
        if (wanted >= 1 && wanted <= Most && before != Value) return;
        // Told once, however long it is held.
        step = 0;
        Refused.Raise(up);
    }

    void Tell()
    {
        var now = Value;
        // Nobody sells another number than is seen.
        if (Written is { Text.Length: > 0 } written && written.Text != $"{now}") { written.Text = $"{now}"; return; }
        foreach (var (name, by) in buttons) Node.Find<Picture>(name)?.Grey = by > 0 ? now >= Most : now <= 1;
        Changed.Raise(now);
    }
}
