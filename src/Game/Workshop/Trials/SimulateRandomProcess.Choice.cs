namespace Velmora.Game;

// Choosing, and what the tables allow.
partial class SimulateRandomProcess
{
    const double never = 0.00001;

    /// <param name="noneRate">How often it is nothing.</param>
    public int RandomSelectFromIntArray(int[] array, double noneRate, int noneValue) =>
        noneRate > never && _rand.NextShare() < noneRate ? noneValue : array[Draw(0, array.Length - 1)];

    /// <summary>From different places; all in their order when there are fewer.</summary>
    public int[] RandomSelectMultiFromIntArray(int[] array, int cnt)
    {
        if (array.Length < cnt) return [.. array];
        var places = new List<int>();
        while (places.Count < cnt)
        {
            var place = Draw(0, array.Length - 1);
            while (places.Contains(place)) place = (place + 1) % array.Length;
            places.Add(place);
        }
        return [.. places.Select(place => array[place])];
    }

    public int[][] RandomSelectPairArrayWithLimitKeys(int[][] pairArray, int[] limitKeys, int cnt)
    {
        var left = pairArray.Where(pair => limitKeys.Contains(pair[0])).ToList();
        while (left.Count > cnt) left.RemoveAt(Draw(0, left.Count - 1));
        return [.. left];
    }

    public static bool IsArrayContain(int[] array, int val) => array.Contains(val);
    /// <param name="end">Included.</param>
    public static bool IsArrayContain(int[] array, int val, int start, int end) => array.AsSpan(start, end - start + 1).Contains(val);
    public static void MergeSet(List<int> list, int[] array) => list.AddRange(array.Distinct().Except(list).ToArray());
    public static void IntersectSet(List<int> list, int[] array) => list.RemoveAll(entry => !array.Contains(entry));
    public static void SubSet(List<int> list, int[] array) => list.RemoveAll(array.Contains);

    // Level of the equipment, and how often it may be refined then.
    static readonly FromTables<(int Level, int Count)[]> equip_enchant_count_info =
        new(tables => [.. tables.Rows<EquipEnchantOpenTable>().OrderBy(row => row.id).Select(row => (row.id, row.EquipEnchantLevel))]);

    /// <summary>Below the first threshold its count holds already.</summary>
    public int GetMaxEquipRefineCountOfLevel(int level)
    {
        var steps = equip_enchant_count_info.Value;
        return steps.LastOrDefault(step => step.Level <= level, steps.FirstOrDefault()).Count;
    }

    /// <returns>The main attribute and the one for fights with their blessings; nothing where no limit is known.</returns>
    public int[][] RandomGemBlessAttr(int id, int level)
    {
        var limits = DataTableMgr.Instance.GetTreasureAttrLimitTable(id)?.data.OrderBy(entry => entry.Key).SkipLast(1) ?? [];
        var limit = limits.FirstOrDefault(entry => entry.Key >= level).Value;
        return limit is null ? [] : [.. limit.Attr.Take(2).Select(entry => new[] { entry[0], Draw(0, entry[1]) })];
    }

    public int[] GetHeroRelationFellows(int id) =>
        [.. DataTableMgr.Instance.GetHeroRelationTable(id)?.data.Keys ?? Enumerable.Empty<int>()];

    /// <returns>Partner and star; one may come more than once.</returns>
    public int[][] SelectRelationFellows(int id, int cnt)
    {
        int[] candidates = [.. GetHeroRelationFellows(id).Where(cfg.RoleIds.Contains)];
        if (candidates.Length == 0) return [];
        return [.. Enumerable.Range(0, cnt).Select(_ => Anybody())];

        int[] Anybody() => [candidates[Draw(0, candidates.Length - 1)], Draw(cfg.MinRoleStar, cfg.MaxRoleStar)];
    }
}
