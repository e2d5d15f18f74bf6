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
        else if (whole.Kind == ShapeKind.Map)
            value = new JsonValue { ["0"] = value.First().Copy(), [rows.WithoutId ? "1" : "-7"] = value.Last().Copy() };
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
        var (shape, whole, first) = (rows.New().Shape, rows.New().TableShape, name == nameof(BadgeTable) ? 0 : 1);
        foreach (var (bad, harmless, told) in Samples.Damaged(shape, first))
        {
            // A bad day costs only itself.
            var kept = harmless || name == nameof(QuestSevenDaysTable);
            // The good row stands first: some tables end at a bad one.
            var (good, most) = (Samples.Row(shape, first), whole == shape ? 1 : 2);
            var several = new JsonValue { ["6"] = good.Copy(), ["1"] = bad.Copy() };
            var table = whole == shape ? bad.Copy() : whole.Kind == ShapeKind.List ? JsonValue.List(good, bad.Copy())
                : whole.Of == shape ? several : new JsonValue { ["3"] = several };
            Keyed<TableBase>? converted = null;
            var log = Log.During(() => { try { converted = rows.Convert(table); } catch (TableException) { } });
            if (rows.BadRow == BadRow.FailsTable && !kept) { Assert.Null(converted); continue; }
            var what = $"{bad}: {string.Join(", ", log)}";
            Assert.True((kept ? most : most - 1) == converted?.Count, what);
            Assert.True(told == log.Count > 0, what);
            if (!kept) Assert.StartsWith(string.Format(rows.Complaint, 1, ""), log[0]);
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
