namespace Velmora.Game;

/// <summary>Lists are put in order and searched in these ways alone: which of two equals comes first decides a battle.</summary>
public static class BattleOrder
{
    public static void ExchangeSort<T>(IList<T> list, Func<T, T, bool> comesBefore)
    {
        for (var i = 0; i < list.Count - 1; i++)
            for (var j = i + 1; j < list.Count; j++)
                if (comesBefore(list[j], list[i])) (list[i], list[j]) = (list[j], list[i]);
    }

    /// <summary>Moves each element in front of the first earlier one that is greater.</summary>
    public static void SortList<T>(List<T> list, Comparison<T> comparison)
    {
        for (var place = 1; place < list.Count; place++)
        {
            var element = list[place];
            var before = 0;
            while (before < place && comparison(list[before], element) <= 0) before++;
            if (before == place) continue;
            list.RemoveAt(place);
            list.Insert(before, element);
        }
    }

    /// <summary>The accepted element nearest to a place; of two the later one. -1 when there is none.</summary>
    public static int MiddleSearch<T>(IReadOnlyList<T> list, int idx, Func<T, bool> check)
    {
        for (var distance = 0; idx - distance >= 0 || idx + distance < list.Count; distance++)
        {
            if (Accepted(idx + distance)) return idx + distance;
            if (distance > 0 && Accepted(idx - distance)) return idx - distance;
        }
        return -1;

        bool Accepted(int place) => (uint)place < (uint)list.Count && check(list[place]);
    }
}
