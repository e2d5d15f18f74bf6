namespace Velmora.Game;

/// <summary>Something that happened: an id of <see cref="GameEventIDs"/> and what goes with it.</summary>
[Scripted]
public class CoreEvent(int type, object? data = null) : IDisposable
{
    public delegate void EventCallback(CoreEvent e);

    public int EventType => type;
    public int EventID => type;
    public object? Data { get; private set; } = data;

    /// <summary>The result code: the data itself, or its first element when more follows. 0 when there is none.</summary>
    public int Code =>
        Number(Data is object[] list ? list.FirstOrDefault() : Data is JsonValue { Kind: JsonKind.List } values ? values[0] : Data);

    /// <summary>
    /// The server has said no. The code of what was lost on its way, or can't be read, is below 0: there asking again helps nobody.
    /// </summary>
    public bool IsRefused => Code > 0;

    /// <summary>The text in the data, also behind a code; empty when there is none.</summary>
    public string Text => Data switch
    {
        string text => text,
        JsonValue { Kind: JsonKind.Text } value => value.Text(),
        object[] list => list.OfType<string>().FirstOrDefault() ?? "",
        JsonValue { Kind: JsonKind.List } values => values.FirstOrDefault(value => value.Kind == JsonKind.Text)?.Text() ?? "",
        _ => "",
    };

    /// <summary>An element of the data where it is an array, the code being 0; null when there is none.</summary>
    public object? this[int index] => Data is object[] list && (uint)index < (uint)list.Length ? list[index] : null;

    // Scripts send every number as a double.
    static int Number(object? value) => value switch
    {
        int number => number,
        long number => (int)Math.Clamp(number, int.MinValue, int.MaxValue),
        double number => (int)Math.Clamp(number, int.MinValue, int.MaxValue),
        JsonValue { IsNumber: true } number => (int)Math.Clamp(number.Real(), int.MinValue, int.MaxValue),
        Enum name => Convert.ToInt32(name),
        _ => 0,
    };

    /// <summary>For listeners that keep it: the sender may empty or reuse the event.</summary>
    public CoreEvent Copy() => (CoreEvent)MemberwiseClone();

    public void Dispose()
    {
        Data = null;
        GC.SuppressFinalize(this);
    }
}
