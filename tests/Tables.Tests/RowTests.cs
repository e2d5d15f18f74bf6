namespace Velmora.Tests;

public class RowTests
{
    public static TheoryData<string> Classes => [.. RowClass.All.Select(rows => rows.Type.Name)];
    static RowClass Find(string name) => RowClass.All.Single(rows => rows.Type.Name == name);

    [Theory, MemberData(nameof(Classes))]
    public void ExtremeValuesSurviveBundleAndFile(string name)
    {
        var rows = Find(name);
        var value = Samples.Row(rows.New().TableShape, first: name == nameof(BadgeTable) ? 0 : 1);
        var whole = rows.New().TableShape;
        if (whole.Of is { Kind: ShapeKind.Map } && whole.Of != rows.New().Shape) value = new JsonValue { ["3"] = value.First().Copy() };
        else if (whole.Kind == ShapeKind.Map) value = new JsonValue { ["0"] = value.First().Copy(), [rows.WithoutId ? "1" : "-7"] = value.Last().Copy() };
        List<string> wrong = [];
        var converted = rows.Convert(value, (id, problem) => wrong.Add($"{id}: {problem}"))!;
        Assert.Empty(wrong);
        Assert.NotEmpty(converted);
        // The one column that a file has no place for.
        foreach (var row in converted.Values.OfType<FestivalEntryTable>()) row.Frame = null;

        var first = Write(converted);
        var read = rows.Parse(new(first));
        Assert.Equal(string.Join('\n', converted.Values), string.Join('\n', read.Values));
        Assert.Equal(Convert.ToHexString(first), Convert.ToHexString(Write(read)));
        foreach (var row in read.Values) row.Dispose();
        Write(read);
    }

    [Theory, MemberData(nameof(Classes))]
    public void MissingAndWrongValuesCostWhatTheyShould(string name)
    {
        var rows = Find(name);
        var shape = rows.New().Shape;
        if (shape.Kind != ShapeKind.Record) return;
        foreach (var column in shape.Columns)
        {
            var bad = Samples.Row(shape);
            var key = column.Key.Replace('#', '0');
            bad.Remove(key);
            Expect(bad, kept: column.Optional, said: !column.Optional);
            if (Samples.Wrong(column.Shape) is not { } wrong) continue;
            bad[key] = wrong;
            Expect(bad, kept: column.Lenient, said: true);
        }

        void Expect(JsonValue bad, bool kept, bool said)
        {
            // The good row stands first: some tables end at a bad one.
            var several = new JsonValue { ["6"] = Samples.Row(shape), ["1"] = bad.Copy() };
            var whole = rows.New().TableShape;
            var (table, most) = whole.Kind != ShapeKind.Map ? (bad.Copy(), 1) : whole.Of == shape ? (several, 2) : (new JsonValue { ["3"] = several }, 2);
            Keyed<TableBase>? converted = null;
            var log = Log.During(() => { try { converted = rows.Convert(table); } catch (TableException) { } });
            if (rows.BadRow == BadRow.FailsTable && !kept) { Assert.Null(converted); return; }
            Assert.Equal(kept ? most : most - 1, converted!.Count);
            Assert.Equal(said, log.Count > 0);
            if (!kept) Assert.StartsWith(rows.BadRow == BadRow.LeftOut ? $"解析 {rows.LogName} 表格失败：1, " : $"{rows.LogName} Converter Failed. ", log[0]);
        }
    }

    static byte[] Write(Keyed<TableBase> rows)
    {
        var to = new TableWriter();
        to.Variant(rows.Count);
        foreach (var row in rows.Values) row.Serialize(to);
        return to.Written.ToArray();
    }
}
