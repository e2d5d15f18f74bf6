namespace Velmora.Tables;

/// <summary>
/// A typed reply: [code, payload]. Its members say with <see cref="AtAttribute"/> where in the payload they stand;
/// they are read only when the code is 0.
/// </summary>
public abstract class ProtoBase : IRecord
{
    public int result;
    public int Result => result;

    /// <summary>Reads the payload.</summary>
    public abstract void Read(JsonValue json);
    /// <summary>The payload in the form that is read, for answers that older servers give in another one.</summary>
    protected virtual JsonValue Today(JsonValue payload) => payload;

    /// <summary>False when the reply is not what it should be; what was read before keeps its value.</summary>
    public virtual bool ParseFromJSON(JsonValue json)
    {
        try
        {
            result = json.Int(0);
            if (result == 0) Read(Today(json[1]));
            return true;
        }
        catch (JsonException problem)
        {
            Journal.Warn($"protocol parse from json error : {GetType().Name}, {problem.Message}");
            return false;
        }
    }

    public static int[] IntArrayFromJson(JsonValue json) => Reading.Array(json, item => item.Int());
    public static int[][] IntArrayArrayFromJson(JsonValue json) => Reading.Array(json, IntArrayFromJson);
    public static int ArrayValue(int[]? dataArray, int idx) => (uint)idx < (uint)(dataArray?.Length ?? 0) ? dataArray![idx] : 0;
}
