namespace Velmora.Game;

/// <summary>
/// Numbers of skills that are being tried. They hold for every hero who is made from now on, until the program ends. The server doesn't
/// know them, and comes to other ends.
/// </summary>
static class SkillChanges
{
    const float share = 100;

    static readonly Dictionary<int, (int Hurt, int CD)> before = [];

    static SkillBaseTable.stSkillBaseItem? Row(int skill) => DataTableMgr.Instance.GetSkillBaseTable(skill)?.Items.FirstOrDefault();

    /// <summary>The damage in per cent of the attack, and the seconds until he can use it again.</summary>
    internal static (float Hurt, int Wait) Of(int skill) => Row(skill) is { } row ? (row.Hurt / share, row.CD) : default;
    internal static bool IsChanged(int skill) =>
        before.TryGetValue(skill, out var old) && Row(skill) is { } row && old != (row.Hurt, row.CD);

    internal static bool Any => before.Keys.Any(IsChanged);

    internal static void Set(int skill, float hurt, int wait)
    {
        if (Row(skill) is not { } row) return;
        before.TryAdd(skill, (row.Hurt, row.CD));
        (row.Hurt, row.CD) = ((int)MathF.Round(hurt * share), wait);
    }

    internal static void TakeBack()
    {
        foreach (var (skill, old) in before)
            if (Row(skill) is { } row) (row.Hurt, row.CD) = old;
        before.Clear();
    }
}
