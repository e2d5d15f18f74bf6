using System.Diagnostics;
using Velmora.Tables;
using Velmora.Tests;

namespace Velmora.Bench;

static class Tables
{
    const int rows = 100_000;

    [Bench("tables", "reading tables of 100,000 rows", Budget = true)]
    internal static void Run()
    {
        var file = File();
        // The game reads its tables once, when nothing has been compiled yet: the first run is the one that players feel.
        var start = Stopwatch.GetTimestamp();
        Load(file);
        Figure.AtMost($"all tables, {rows:N0} rows, {file.Length / 1048576.0:0.#} MB",
            Stopwatch.GetElapsedTime(start).TotalMilliseconds, 250, "ms");
        Figure.AtMost("the same once more", Figure.Milliseconds(() => Load(file)), 250, "ms");
    }

    static void Load(byte[] file)
    {
        if (TableFile.Damage(file) is not null) throw new TableException("the digest is wrong");
        var store = new DataTableMgr();
        if (store.ParseTables(file, TableFile.md5Len, common: true).Contains(false)) throw new TableException("a table is damaged");
    }

    static byte[] File()
    {
        var classes = RowClass.All.Where(row => row.Name is not null).ToArray();
        return TableFile.Write(classes.Select(row =>
        {
            var one = row.Convert(Samples.Row(row.New().TableShape, row.Type == typeof(BadgeTable) ? 0 : 1),
                bad: (_, _) => { })!.Values.First();
            // Some rows keep their id in columns of their own.
            var ids = row.Type.GetFields().Where(field => field.GetValue(one) is int number && number == one.id).ToArray();
            var table = new TableWriter();
            var count = rows / classes.Length;
            table.Variant(count);
            for (var id = 0; id < count; id++)
            {
                one.id = id;
                foreach (var field in ids) field.SetValue(one, id);
                one.Serialize(table);
            }
            return (row.Name!, table.Written.ToArray());
        }));
    }
}
