namespace Velmora.Game;

// Searches in arrays and lists by the names that the client knows. Each calls back once for an element, in order.
partial class QivHelper
{
    public static int IndexOf<T>(T[] array, Func<T, bool> check) => Array.FindIndex(array, element => check(element));
}
