using Xunit;

namespace Velmora.Tests;

/// <summary>Small tables for tests, written as rows.</summary>
static class Rows
{
    public static void Put<T>(params T[] rows) where T : TableBase
    {
        var writer = new TableWriter();
        writer.Variant(rows.Length);
        foreach (var row in rows) row.Serialize(writer);
        Assert.True(DataTableMgr.Instance.ParseTable(RowClass.Of(typeof(T)).Name!, writer.Written.ToArray(),
            writer.Written.Length, 0, common: true));
    }

    public static Keyed<T> By<T>(params (int Key, T Value)[] entries)
    {
        var map = new Keyed<T>();
        foreach (var (key, value) in entries) map.Add(key, value);
        return map;
    }
}
