/*
 * Lets scripts define a row: Deserialize, Serialize and Dispose call the functions that the
 * scripts have set, with LuaSysTable as the argument. The first two store the stream in a field
 * beforehand, so that those functions can call the row's own Read and Write methods without
 * passing one. The static twins take the stream as an argument and need no row. The Convert
 * methods at the end work on bundle values instead and log what they cannot read.
 */
using System.Numerics;

namespace Velmora.Tables;

// What the scripts use for tables of their own: a row calls their functions, and these read and write its values by name.
public partial class TableBase
{
    TableWriter? stream;
    TableReader? readStream;
    Action<object?>? deserialize, serialize, dispose;

    /// <summary>The table of the scripts behind this row, the only argument of their functions.</summary>
    public object? LuaSysTable { get; set; }
    public Action<object?>? LuaDeserializeFun { set => deserialize = value; }
    public Action<object?>? LuaSerializeFun { set => serialize = value; }
    public Action<object?>? LuaDispose { set => dispose = value; }

    /// <summary>
    /// RowClass.Parse hands one reader to its rows in turn, so the function must take exactly the
    /// bytes of its own row, or the next row starts in the wrong place. Without a function nothing
    /// is read.
    /// </summary>
    public override void Deserialize(TableReader stream) { readStream = stream; deserialize?.Invoke(LuaSysTable); }
    public override void Serialize(TableWriter stream) { this.stream = stream; serialize?.Invoke(LuaSysTable); }
    public override void Dispose()
    {
        // The function runs first, while its table is still there; only then is the table
        // released. A second call passes null to the function.
        dispose?.Invoke(LuaSysTable);
        (LuaSysTable as IDisposable)?.Dispose();
        LuaSysTable = null;
    }

    /// <summary>
    /// Throws only before the first Deserialize, since the reader stays set after it.
    /// </summary>
    TableReader From => readStream ?? throw new TableException("the row is not being read");
    TableWriter To => stream ?? throw new TableException("the row is not being written");

    public int ReadInteger() => From.Int();
    public float ReadFloat() => From.Float();
    public bool ReadBoolean() => readStream?.Flag() ?? false;
    public string? ReadString() => From.Text();
    public Vector4 ReadColor()
    {
        // Before any Deserialize the result is opaque black instead of an exception.
        if (readStream is null) return new(0, 0, 0, 1);
        ReadColor(readStream, out var r, out var g, out var b, out var a);
        return new(r, g, b, a);
    }
    public Vector2 ReadVector2() => ReadVector2(From);
    public Vector3 ReadVector3() => ReadVector3(From);
    public int[] ReadIntegerArray() => From.Ints();
    public int[][] ReadIntegerArrayArray() => ReadIntegerArrayArray(From);
    public float[] ReadFloatArray() => ReadFloatArray(From);
    public string?[] ReadStringArray() => ReadStringArray(From);

    public void WriteInteger(int value) => To.Int(value);
    public void WriteVariant(int value) => To.Variant(value);
    public void WriteFloat(float value) => To.Float(value);
    public void WriteBoolean(bool value) => To.Flag(value);
    public void WriteString(string? value) => To.Text(value);
    public void WriteColor(float r, float g, float b, float a)
    {
        // The fraction is cut off, not rounded: 0.5 gives 127.5 and goes out as 127, which reads
        // back as about 0.498.
        foreach (var channel in (ReadOnlySpan<float>)[r, g, b, a]) To.Byte((byte)(int)(channel * 255f));
    }
    public void WriteVector2(Vector2 value) => WriteVector2(To, value);
    public void WriteVector3(Vector3 value) => WriteVector3(To, value);
    public void WriteIntegerArray(int[] value) => To.Ints(value);
    public void WriteIntegerArrayArray(int[][] value) => WriteIntegerArrayArray(To, value);
    public void WriteFloatArray(float[] value) => To.List(value, static (to, one) => to.Float(one));
    public void WriteStringArray(string?[] value) => WriteStringArray(To, value);

    public static int ReadInteger(TableReader stream) => stream.Int();
    /// <summary>
    /// Takes up to five bytes, the low group first: 0xAC 0x02 is 0x2C + (2 &lt;&lt; 7) = 300.
    /// </summary>
    public static int ReadVariant(TableReader stream) => stream.Variant();
    public static float ReadFloat(TableReader stream) => stream.Float();
    public static bool ReadBoolean(TableReader stream) => stream.Flag();
    public static string? ReadString(TableReader stream) => stream.Text();
    /// <summary>
    /// The tuple is evaluated from left to right, which ties the first byte to r and the last to a.
    /// A byte of 51 gives 0.2.
    /// </summary>
    public static void ReadColor(TableReader stream, out float r, out float g, out float b, out float a) =>
        (r, g, b, a) = (stream.Byte() / 255f, stream.Byte() / 255f, stream.Byte() / 255f, stream.Byte() / 255f);
    public static Vector2 ReadVector2(TableReader stream) => stream.Vector2();
    public static Vector3 ReadVector3(TableReader stream) => stream.Vector3();
    public static int[] ReadIntegerArray(TableReader stream) => stream.Ints();
    /// <summary>
    /// [[1, 2], [3]] is read as the outer count 2, then count 2 with 1 and 2, then count 1 with 3.
    /// Each count is a variant and each number takes four bytes.
    /// </summary>
    public static int[][] ReadIntegerArrayArray(TableReader stream) => stream.List(static from => from.Ints());
    public static float[] ReadFloatArray(TableReader stream) => stream.List(static from => from.Float());
    public static string?[] ReadStringArray(TableReader stream) => stream.List(static from => from.Text());

    public static void WriteInteger(TableWriter stream, int value) => stream.Int(value);
    public static void WriteVariant(TableWriter? stream, int value) => stream?.Variant(value);
    public static void WriteFloat(TableWriter stream, float value) => stream.Float(value);
    public static void WriteString(TableWriter stream, string? value) => stream.Text(value);
    public static void WriteVector2(TableWriter stream, Vector2 value) => stream.Vector2(value);
    public static void WriteVector3(TableWriter stream, Vector3 value) => stream.Vector3(value);
    public static void WriteIntegerArray(TableWriter stream, int[] value) => stream.Ints(value);
    public static void WriteIntegerArrayArray(TableWriter stream, int[][] value) => stream.List(value, static (to, one) => to.Ints(one));
    public static void WriteStringArray(TableWriter stream, string?[] value) => stream.List(value, static (to, one) => to.Text(one));

    /// <summary>A list that cannot be read is empty, with a line in the log.</summary>
    public static int[] ConvertIntArray(JsonValue? jsonData) => Bundle.Lenient(jsonData ?? JsonValue.Null, Bundle.Ints);
    /// <summary>
    /// One element that is neither a text nor null empties the whole list. A value of kind None
    /// throws all the same, because Bundle.Lenient checks for it before its try.
    /// </summary>
    public static string?[] ConvertStringArray(JsonValue? jsonData) =>
        Bundle.Lenient(jsonData ?? JsonValue.Null, static list => Bundle.List(list, Bundle.Text));
    public static int[][] ConvertTwoDemensionIntArray(JsonValue? jsonData) =>
        Bundle.Lenient(jsonData ?? JsonValue.Null, static list => Bundle.List(list, Bundle.Ints));

    /// <summary>One bad record loses the whole table: none then, and the store keeps the rows it had.</summary>
    public static Keyed<TableBase>? ConvertTable(JsonValue? tableData, RecordConverter recordConverter)
    {
        if (tableData is null or { IsNone: true }) return null;
        try
        {
            var rows = new Keyed<TableBase>(Bundle.Record(tableData).Count);
            foreach (var (key, record) in tableData.Pairs)
            {
                var row = recordConverter(record);
                // Set after the converter has run, so the key decides the id, whatever the
                // converter put there.
                row.id = Bundle.Id(key);
                // Different keys can give the same id, such as "1" and "01"; Add then throws, and
                // the whole table is given up.
                rows.Add(row.id, row);
            }
            return rows;
        }
        catch (Exception problem)
        {
            Journal.Write(Severity.Error, $"convert table error:{problem.Message}", problem.StackTrace ?? "");
            return null;
        }
    }
}
