namespace Velmora.Tests;

/// <summary>
/// <c>./test</c> plays one week. <c>VELMORA_EVENINGS=700 ./test Neighbours</c> plays a hundred, from VELMORA_SEED on, and writes down in
/// <c>built/neighbours.txt</c> which calls were answered, and which never.
/// </summary>
static class ByHand
{
    const int week = 7;

    static int Chosen(string name, int or) => int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : or;
    static readonly int evenings = Chosen("VELMORA_EVENINGS", 0);

    /// <summary>One for each week.</summary>
    public static IEnumerable<int> Seeds => Enumerable.Range(Chosen("VELMORA_SEED", 1), Math.Max(evenings / week, 1));

    /// <param name="reached">How often each method was answered, and how often refused.</param>
    public static void Tell(Dictionary<string, (int Answered, int Refused)> reached)
    {
        if (evenings == 0) return;
        var never = Calls.Methods.Keys.Where(method => reached.GetValueOrDefault(method).Answered == 0).ToArray();
        File.WriteAllLines(Path.Combine(RealTables.Checkout(AppContext.BaseDirectory), "built/neighbours.txt"),
        [
            $"{never.Length} of {Calls.Methods.Count} were never answered: {string.Join(", ", never)}", "", "answered, refused:",
            .. from method in reached
               orderby method.Value.Answered descending
               select $"{method.Value.Answered,7} {method.Value.Refused,7} {method.Key}",
        ]);
    }
}
