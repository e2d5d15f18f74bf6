namespace Velmora.Tables;

/// <summary>The sorting table: of the papers that lie there, three belong together.</summary>
public static class PaperRules
{
    public const int Dealt = 12, Kinds = 81;
    /// <summary>How many forms each property of a paper has.</summary>
    public static IReadOnlyList<int> Properties { get; } = [3, 3, 3, 3];

    /// <summary>Each property is the same on all three, or different on each.</summary>
    public static bool Match(IReadOnlyList<int> properties, int one, int two, int three)
    {
        var (a, b, c) = (one - 1, two - 1, three - 1);
        foreach (var forms in properties.Reverse())
        {
            var (first, second, third) = (a % forms, b % forms, c % forms);
            if (first == second ? second != third : third == first || third == second) return false;
            (a, b, c) = (a / forms, b / forms, c / forms);
        }
        return true;
    }
}
