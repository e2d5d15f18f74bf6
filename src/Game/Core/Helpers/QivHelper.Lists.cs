namespace Velmora.Game;

// Searches in arrays and lists by the names that the client knows. Each calls back once for an element, in order.
partial class QivHelper
{
    public static int CheckElementCount<T>(IEnumerable<T> list, Func<T, bool> check) => list.Count(check);
    public static bool CheckAll<T>(IEnumerable<T> list, Func<T, bool> check) => list.All(check);
    public static List<T> SelectFromArray<T>(T[] array, Func<T, bool> check) => [.. array.Where(check)];
    public static List<T> SelectFromList<T>(List<T> list, Func<T, bool> check) => [.. list.Where(check)];
    public static int IndexOf<T>(T[] array, Func<T, bool> check) => Array.FindIndex(array, element => check(element));
    public static T? FindFirst<T>(IEnumerable<T> list, Func<T, bool> check) => list.FirstOrDefault(check);
    public static TDst[] ConvertArray<TSrc, TDst>(TSrc[] array, Func<TSrc, TDst> convert) => [.. array.Select(convert)];
    public static void DoForAll<T>(IEnumerable<T> list, Action<T> action) { foreach (var element in list) action(element); }
}
