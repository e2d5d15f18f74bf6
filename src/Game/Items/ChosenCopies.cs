namespace Velmora.Game;

/// <summary>
/// Copies that the player has agreed to use up. He has agreed to them as they were: one that has changed since then falls out.
/// </summary>
/// <param name="state">What he would miss of a copy; null when it is gone or worn.</param>
sealed class ChosenCopies(Func<long, object?> state)
{
    readonly Dictionary<long, object?> agreed = [];

    public List<long> Numbers
    {
        get
        {
            field.RemoveAll(number => state(number) is not { } now || !now.Equals(agreed.GetValueOrDefault(number, now)));
            return field;
        }
        set
        {
            field = value;
            agreed.Clear();
            foreach (var number in value) agreed[number] = state(number);
        }
    } = [];
}
